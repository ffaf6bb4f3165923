#pragma once
#include "game/prizes/ui_event_bf_reward_slot.h"

class UIScrollView;

// What the damage in an event brings: that of the best battle, or of all together. Ten tiers on a page.
class UIEventBFRewardPanel : public Component {
public:
    static constexpr int MAX_DISPLAY_SLOT_COUNT = 10;

    void SetupPanel(bool isMax);
    void OnLeftBtnPress() { Turn(-1); }
    void OnRightBtnPress() { Turn(1); }
    void Close();

private:
    void Turn(int way);
    void UpdatePage();

    bool m_IsHighDamage = false;
    std::vector<DamageTier> m_Tiers;
    int m_PageIndex = 0;
    int m_MaxPage = 1;
    Ref<RowList> m_BfRewardList;
    Ref<UIScrollView> m_BfRewardScrollRect;
    Ref<UILabel> m_RewardTitle, m_CurCountText, m_DescText, m_PageNum;
    Ref<SceneObject> m_PageObj; // to turn the pages

    DESCRIBED(UIEventBFRewardPanel, Component)
};
