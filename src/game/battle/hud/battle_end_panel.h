#pragma once
#include "engine/object/component.h"
#include "game/account/battles/client_battle_result.h"
#include "game/account/runtime_data_manager.h"

class UILabel;
class UIResourceItemSlot;

// What the end panels of the modes have in common: each is authored shown, listens to the end of the battle, hides, and
// comes back when the battle was one of its own and the server has told what it brought.
class BattleEndPanel : public Component {
public:
    void StartWinningAnimation();

protected:
    void created() override;
    virtual bool comesAfterDefeat() const { return false; } // as well
    // False when this battle is not for it; then it stays hidden.
    virtual bool fill() = 0;
    virtual void play() {} // once it is shown

    // The finished record of the battle, when it is of this kind.
    template<class Result>
    static std::shared_ptr<Result> finished()
    {
        const auto record = std::dynamic_pointer_cast<Result>(state().battleRecord);
        return record && record->isFinished ? record : nullptr;
    }
    void addRewards(const ClientBattleResult& record);
    void addListed(); // without a server nothing is drawn: then it shows what the stage may give

    Ref<UIResourceItemSlot> m_ItemPrefab;
    Ref<SceneObject> m_RewardItemGroup;

private:
    DESCRIBED(BattleEndPanel, Component)
};
