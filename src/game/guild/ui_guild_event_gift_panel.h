#pragma once
#include "engine/object/component.h"
#include "game/account/guild/guild_activity_records.h"
#include "game/account/resource_data.h"

class GuildBonusButtons;
class GuildEventClock;
class GuildMerits;
class RowList;
class UILabel;
class UISlider;

// The guild quest: all members collect points together. Each goal unlocks a chest, which every member who has helped
// can claim.
class UIGuildEventGiftPanel : public Component {
public:
    void OnLeftBtnPress() { Step(-1); }
    void OnRightBtnPress() { Step(1); }
    void OnGetBtnPress();
    void OnDoubleBtnPress() { StartBonus(false); }
    void OnDoubleBtnPress_Pibo() { StartBonus(true); }

protected:
    void enabled() override;

private:
    void SetupPanel();
    void UpdatePanel();
    void UpdateTier(const GuildQuestRewardSlot& tier);
    void UpdateBonus();
    void Step(int way);
    void StartBonus(bool usePibocoin);
    Task UpdateTimeLoop();

    int m_Index = 0; // of the shown chest
    std::vector<GuildQuestRewardSlot> m_DummyRewardList;
    int m_MyRank = 0;

    // ---- authored
    Ref<GuildEventClock> m_Clock;
    Ref<UILabel> m_GiftTitle, m_GiftInfo, m_StartPointText, m_EndPointText, m_CurPointText;
    Ref<SceneObject> m_LeftBtn, m_RightBtn, m_GetGiftBtn, m_OpenGiftIcon, m_CloseGiftIcon;
    Ref<UISlider> m_ProgresBar;
    Ref<SceneObject> m_StartPointObj,
        m_EndPointObj; // ends of the bar: shown once there are points; shown until the goal is reached
    Ref<RowList> m_ItemList;
    Ref<GuildMerits> m_RankSlotList;
    Ref<GuildBonusButtons> m_Bonus;

    DESCRIBED(UIGuildEventGiftPanel, Component)
};
