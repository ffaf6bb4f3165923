#pragma once
#include "engine/object/component.h"
#include "engine/reflect/ref.h"
#include "game/account/battles/client_battle_result.h"
#include "game/account/runtime_data_manager.h"

class SceneObject;
class UILabel;
class UIResourceItemSlot;

// The base of the end panels of all modes. A panel is visible in its layout, so that it is created; it hides at once
// and returns after a battle of its own kind, when the server has answered.
class BattleEndPanel : public Component {
public:
    void StartWinningAnimation();

protected:
    void created() override;
    virtual bool comesAfterDefeat() const { return false; } // as well
    // False for battles of another kind; then the panel stays hidden.
    virtual bool fill() = 0;
    virtual void play() {} // once it is shown

    // The finished record of the battle, or none if it is of another kind.
    template<class Result>
    static std::shared_ptr<Result> finished()
    {
        const auto record = std::dynamic_pointer_cast<Result>(state().battleRecord);
        return record && record->isFinished ? record : nullptr;
    }
    void addRewards(const ClientBattleResult& record);
    void addSample(); // in games without a server: a cell that only shows what rewards look like

    Ref<UIResourceItemSlot> m_ItemPrefab;
    Ref<SceneObject> m_RewardItemGroup;

private:
    DESCRIBED(BattleEndPanel, Component)
};

// Adds a cell with a reward. A finger that rests on it opens its description. A closed box opens after the delay.
void addRewardCell(const UIResourceItemSlot& prefab, SceneObject& group, const ResourceData& reward,
                   bool isDoubleReward = false, float boxDelay = 0);
