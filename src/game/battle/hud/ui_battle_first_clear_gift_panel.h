#pragma once
#include "engine/object/component.h"
#include "game/account/resource_data.h"
#include "game/battle/modes/displays.h"

class UIInvItemSlot;
class UIShardBar;

// The gift for the first victory in a stage, shown before the victory's panel. In the early chapters a bar first shows
// the player's progress through them.
class UIBattleFirstClearGiftPanel : public Component, public IFirstClearGift {
public:
    static constexpr int PROGRESS_STEPS = 24;
    static constexpr int STAGES_EACH = 6; // stages of each chapter that count for the bar

    void ShowPanel(std::vector<ResourceData> dataList) override;
    void ShowGroup1();
    void OnCloseBtnPressed(); // opens the victory's panel
    void OnGroup2CloseBtnPressed();

protected:
    void created() override;

private:
    Task Group2Animation(int progress);

    Ref<SceneObject> m_Group1; // the gift
    Ref<UIInvItemSlot> m_ItemSlotPrefab;
    std::vector<Ref<SceneObject>> m_ItemPos;
    std::vector<Ref<UIInvItemSlot>> m_ItemSlot;
    Ref<SceneObject> m_Group2; // the progress
    Ref<UIShardBar> m_ShardBar;
    bool AnimationFinish = false;
    std::vector<ResourceData> m_DataList;

    DESCRIBED(UIBattleFirstClearGiftPanel, Component)
};
