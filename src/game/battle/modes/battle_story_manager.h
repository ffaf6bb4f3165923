#pragma once
#include "game/battle/modes/battle_manager.h"

// A stage that one player fights alone: the story by day and by night, cash and shard runs, the fortress, challenges.
class BattleStoryManager : public BattleManager {
public:
    // ---- for the buttons of the result
    void ReplayGame();
    void PlayNextStageGame();
    void OnBackBtnPress();
    void OnTarvexUpgradeBtnPress();
    void OnPilotUpgradeBtnPress();

    // Brings everybody back after a defeat, and the fight goes on.
    bool ResAllUnit();
    void PayCrystalToRes() { ResAllUnit(); }
    void PayMoneyToRes() { battleGiveupResEvent(); }
    void PayGiftToRes(const std::string&) { battleGiveupResEvent(); }
    Event<> battleGiveupResEvent;

protected:
    void started() override;

private:
    bool refuseByDailyPlays(const StageInfo& stage);
    template<class Command>
    void beginAgain(const StageInfo& stage);

    Ref<SceneObject> WaveTimer;
    Ref<SceneObject> CountDownTimer;

    DESCRIBED(BattleStoryManager, BattleManager)
};
