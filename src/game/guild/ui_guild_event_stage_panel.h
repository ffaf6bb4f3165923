/*
 * Declares the battle front screen, which keeps one set of widgets for each path next to the
 * clock, the bonus buttons, the reset and the ranking. The paid and the free-standing parts share
 * private helpers: both bonus buttons end in StartBonus and differ only in its flag. A press on a
 * boss arrives with the stage, the boss number and the path that the slot hands to its callback.
 */
#pragma once
#include "game/guild/ui_guild_event_stage_slot.h"

// StageInfo, UILabel and GuildEventStageType are not listed because the slot header brings them
// in.
class GuildBonusButtons;
class GuildEventClock;
class GuildMerits;
class RowList;
class UICharRareImage;
class UIGuildEventStageDetailPanel;
class UIRankingRewardPanel;
struct GuildBattleFrontSingleBossRecord;
struct ResourceData;

// A chest behind the last boss of a path.
class UIGuildEventStageRewardSlot : public Component {
public:
    void SetupSlot(bool isGot, const std::vector<ResourceData>& rewards);

private:
    Ref<RowList> m_ItemList;
    Ref<SceneObject> m_GiftIcon, m_GiftIcon_Open;

    DESCRIBED(UIGuildEventStageRewardSlot, Component)
};

// The battle front: three paths (easy, normal, hard) of three bosses each. All members fight the same bosses.
class UIGuildEventStagePanel : public Component {
public:
    static constexpr int RESET_COST_RES = 8000;

    void OnGiftBtnPress();
    void OnDoubleBtnPress() { StartBonus(true); }
    void OnDouble_ResBtnPress() { StartBonus(false); }
    void OnResetBtnPress();
    void OnRankingBtnPress();
    void OnRankingRewardBtnPress();

protected:
    void enabled() override;

private:
    void SetupPanel();
    void SetupPath(GuildEventStageType type, const std::vector<Ref<StageInfo>>& stages);
    void SetupRankingList();
    void UpdateBtnGroup();
    Task UpdateTimeLoop();
    void StartBonus(bool usePibocoin);
    void RaiseBosses();
    // Takes the stage by value: a task can outlive the call that started it, and a reference could
    // dangle by then.
    Task OnSelectStageBtnPress(Ref<StageInfo> stage, int boss, GuildEventStageType type);

    int m_MyRank = 0;

    // ---- authored; of each path, the easiest first
    std::vector<Ref<RowList>> m_EventStageSlotList;
    // Entries follow GuildEventStageType, so index 2 is the hard path.
    std::vector<Ref<SceneObject>> m_PathGiftIcon_Close, m_PathGiftIcon_Open;
    std::vector<Ref<UIGuildEventStageRewardSlot>> m_RewardList;
    Ref<SceneObject> m_GuildEventStageRewardPanel;
    Ref<UICharRareImage> m_TarvexSeriesIcon; // this front's own
    Ref<GuildEventClock> m_Clock;
    Ref<GuildBonusButtons> m_Bonus;
    Ref<SceneObject> m_ResetBtn;
    Ref<UILabel> m_ResetPriceText;
    Ref<GuildMerits> m_RankSlotList;
    Ref<UIGuildEventStageDetailPanel> m_StageDetailPanel;
    Ref<UIRankingRewardPanel> m_RankingRewardPanel;

    DESCRIBED(UIGuildEventStagePanel, Component)
};
