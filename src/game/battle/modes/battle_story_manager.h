#pragma once
#include "game/battle/modes/battle_manager.h"

// Stages for one player: story, cash and shard stages, fortress, challenges.
class BattleStoryManager : public BattleManager {
public:
    // ---- for the buttons of the result
    void ReplayGame();
    void PlayNextStageGame();
    void OnBackBtnPress();
    void OnTarvexUpgradeBtnPress();
    void OnPilotUpgradeBtnPress();

    // Revives the team after a defeat and continues the battle.
    bool ResAllUnit();
    void PayCrystalToRes() { ResAllUnit(); }
    void PayMoneyToRes() { battleGiveupResEvent(); }
    void PayGiftToRes(const std::string&) { battleGiveupResEvent(); }
    Event<> battleGiveupResEvent;

protected:
    void started() override;

private:
    template<class Command>
    void beginAgain(const StageInfo& stage);

    Ref<SceneObject> WaveTimer;
    Ref<SceneObject> CountDownTimer;

    DESCRIBED(BattleStoryManager, BattleManager)
};
