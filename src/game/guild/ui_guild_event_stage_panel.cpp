/*
 * Shows the battle front's paths, chests, damage ranking and bonus from the records that
 * GuildManager holds; apart from the player's rank, the page keeps no game data of its own.
 * SetupPanel redraws it all: on enabling, when news of a front that is not over arrives, and after
 * a reset. Choosing a boss requests his record and hands it to the detail panel. A bonus or a
 * reset is first checked here, then sent or, without online mode, applied to the local records.
 * The bosses' health is one flat list, path after path, on which the tests for cleared paths rest.
 */
#include "engine/text/format.h"
#include "game/account/guild/guild_activity_records.h"
#include "game/account/inventory_net.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/guild/guild_bonus.h"
#include "game/guild/guild_ranking.h"
#include "game/guild/own_guild.h"
#include "game/guild/ui_guild_event_stage_detail_panel.h"
#include "game/guild/ui_guild_event_stage_slot.h"
#include "game/net/commands/guild_activity_commands.h"
#include "game/net/commands/ranking_commands.h"
#include "game/net/guild_manager.h"
#include "game/net/refusal.h"
#include "game/net/refusal_code.h"
#include "game/net/renew_every.h"
#include "game/net/sending.h"
#include "game/prizes/ui_ranking_reward_panel.h"
#include "game/tables/guild_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_char_rare_image.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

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
    void OnGiftBtnPress();
    // True stands for pibocoin here, while the method of the same name in UIGuildEventGiftPanel
    // passes false; do not wire the two alike.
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
    void AskForNews();
    void StartBonus(bool usePibocoin);
    void RaiseBosses();
    // Takes the stage by value: the coroutine goes on after the answer, when an argument
    // referenced from the callback may be gone.
    Task OnSelectStageBtnPress(Ref<StageInfo> stage, int boss, GuildEventStageType type);

    int m_MyRank = 0;

    // ---- authored; of each path, the easiest first
    std::vector<Ref<RowList>> m_EventStageSlotList;
    // SetupPanel indexes both lists up to PATHS without a check, so each needs an entry for every
    // path. m_RewardList may be shorter.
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

DESCRIBE(UIGuildEventStageRewardSlot) { FIELDS(m_ItemList, m_GiftIcon, m_GiftIcon_Open); }
DESCRIBE(UIGuildEventStagePanel)
{
    FIELDS(m_TarvexSeriesIcon, m_EventStageSlotList, m_PathGiftIcon_Close, m_PathGiftIcon_Open, m_RewardList,
           m_GuildEventStageRewardPanel, m_Clock, m_Bonus, m_ResetBtn, m_ResetPriceText, m_RankSlotList,
           m_StageDetailPanel, m_RankingRewardPanel);
    OPERATIONS(OnGiftBtnPress, OnDoubleBtnPress, OnDouble_ResBtnPress, OnResetBtnPress, OnRankingBtnPress,
               OnRankingRewardBtnPress);
}

static constexpr int PATHS = GuildBattleFrontInfo::TOTAL_BOSS_COUNT / FRONT_BOSSES_OF_PATH;

static std::vector<int> health()
{
    const auto overview = GuildManager::I()->BattleOverviewRecord;
    return overview ? overview->BossHPDisplay : std::vector<int>();
}
static bool isClearAll()
{
    // Also true for an empty list, so the front counts as cleared while there is no overview.
    // SetupPanel therefore tests for the record before it offers a reset.
    return std::ranges::none_of(health(), [](int left) { return left > 0; });
}
static bool isCleared(int path)
{
    // Only the last boss of the path is looked at, and 2 is his place among three: path 1 reads
    // index 1 * 3 + 2 = 5. While health is unknown, the size test below keeps the path uncleared.
    const size_t last = size_t(path) * FRONT_BOSSES_OF_PATH + 2;
    return last < health().size() && health()[last] < 1;
}
static WindowState frontState()
{
    const auto setting = GuildManager::I()->BattleFrontSetting;
    return setting ? setting->IsEventOpen(serverTime()) : WINDOW_OVER;
}

// ---- what is shown

void UIGuildEventStageRewardSlot::SetupSlot(bool isGot, const std::vector<ResourceData>& rewards)
{
    show(m_GiftIcon, !isGot);
    show(m_GiftIcon_Open, isGot);
    m_ItemList->Fill<UIInvItemSlot>(
        rewards, [](UIInvItemSlot& slot, const ResourceData& reward) { slot.SetItemInfo(&reward, true); });
}

void UIGuildEventStagePanel::enabled()
{
    SetupPanel();
    start(UpdateTimeLoop());
    // The server announces neither what members do nor the next front, so the page asks.
    start(renewEvery(60, {this, &UIGuildEventStagePanel::AskForNews}));
    // Shortens the wait for the next front: once this one is over, the page asks at the smaller
    // interval.
    start(renewEvery(10, {this, [this] {
                              if (frontState() == WINDOW_OVER) AskForNews();
                          }}));
}

Task UIGuildEventStagePanel::UpdateTimeLoop()
{
    while (true) {
        // Read again on each turn, so the times of a new front appear without restarting the loop;
        // with no setting the clock gets empty times.
        const auto setting = GuildManager::I()->BattleFrontSetting;
        m_Clock->Show(setting ? setting->StartTime : "", setting ? setting->EndTime : "");
        co_await realSeconds(1);
    }
}

void UIGuildEventStagePanel::AskForNews()
{
    GuildManager& guild = *GuildManager::I();
    // Nothing is asked without a setting. If the front is still over after the answer, the last
    // display stays.
    if (guild.BattleFrontSetting)
        guild.GetGuildBattleFrontDetail({this, [this](bool) {
                                             if (frontState() != WINDOW_OVER) SetupPanel();
                                         }});
}

void UIGuildEventStagePanel::SetupPanel()
{
    using enum GuildEventStageType;
    updateOwnRank(m_MyRank);
    const auto setting = GuildManager::I()->BattleFrontSetting;
    // Icon and paths are filled only when the front's own data is found; otherwise they stay as
    // they were, while chests, ranking and buttons are still redrawn.
    if (const GuildBattleFrontInfo* front = setting ? setting->battleFrontInfo() : nullptr) {
        m_TarvexSeriesIcon->SetByRare(front->TitleSpriteId);
        SetupPath(Easy, front->EasyStageInfos);
        SetupPath(Normal, front->NormalStageInfos);
        SetupPath(Hard, front->HardStageInfos);
    }
    for (int path = 0; path < PATHS; ++path) {
        show(m_PathGiftIcon_Open[size_t(path)], isCleared(path));
        show(m_PathGiftIcon_Close[size_t(path)], !isCleared(path));
    }
    show(m_ResetBtn, GuildManager::I()->BattleOverviewRecord && isClearAll());
    write(m_ResetPriceText, format("{0}{1}", FRONT_RESET_PRICE, say(UIText::GUILD_STORES)));
    SetupRankingList();
    UpdateBtnGroup();
}

void UIGuildEventStagePanel::SetupPath(GuildEventStageType type, const std::vector<Ref<StageInfo>>& stages)
{
    // Counts the rows while Fill calls back. It is captured by reference and gone after this
    // method, so the slot's own callback must not use it and takes the boss from its arguments.
    int index = 0;
    m_EventStageSlotList[size_t(type)]->Fill<UIGuildEventStageSlot>(
        stages, [&](UIGuildEventStageSlot& slot, const Ref<StageInfo>& stage) {
            slot.SetupSlot(stage, type, index + 1 == int(stages.size()), index);
            slot.m_BtnCallBack = {this, [this](const Ref<StageInfo>& chosen, int boss, GuildEventStageType path) {
                                      start(OnSelectStageBtnPress(chosen, boss, path));
                                  }};
            ++index;
        });
}

void UIGuildEventStagePanel::SetupRankingList()
{
    std::vector<GuildMerit> merits;
    if (const auto overview = GuildManager::I()->BattleOverviewRecord)
        for (const GuildBattleFrontMemberRecord& record : overview->m_GuildDamageRecord)
            merits.push_back({record.MemberFriendCode, record.DamageDeal});
    m_RankSlotList->Show(merits);
}

void UIGuildEventStagePanel::UpdateBtnGroup()
{
    const GuildManager& manager = *GuildManager::I();
    const auto guild = manager.MyGuild();
    // Also taken while no overview is loaded, because isClearAll() holds for an empty list.
    if (isClearAll()) return m_Bonus->Hide();
    if (!guild || !guild->m_GuildOverview) return;
    const std::string end = manager.ActivityStatus ? manager.ActivityStatus->GuildBattleFrontBonusEndTime : "";
    const Date begin =
        manager.BattleFrontSetting ? dateOrPast(manager.BattleFrontSetting->StartTime) : Date::now().midnight();
    // The stored count enters the price only if the last bonus ended after this front began; a
    // count from an earlier front would otherwise affect the price of the first bonus. An end one
    // hour before the start gives 0, an end one hour after it gives the stored count.
    const int count = dateOrPast(end) > begin ? manager.ActivityStatus->GuildBattleFrontBonusCount : 0;
    const auto* rights = StaticResManager::GetInfoByID<GuildLevelInfo>(guild->m_GuildOverview->Level);
    m_Bonus->Show({end, rights ? rights->GBFBonusPrice(rights->activityGBFBonusResourceCost, count) : 0,
                   rights ? rights->GBFBonusPrice(rights->activityGBFBonusPiboCost, count) : 0});
}

// ---- a boss

Task UIGuildEventStagePanel::OnSelectStageBtnPress(Ref<StageInfo> stage, int boss, GuildEventStageType type)
{
    if (!stage) co_return;
    Sending<CmdGuildGetBattleFrontSingleBossDetail> ask{{.BossIndex = boss}};
    co_await ask.send([&] {
        ask.result().m_SingleRecord.BossHPDisplay = 50;
        ask.result().m_SingleRecord.m_PlayerUnitHistory = {{.CharInfoId = 1004, .ResCount = 10, .IsDead = 1}};
    });
    // After a refusal the player stays on the paths; the detail panel opens only when there is a
    // record to show.
    if (ask.refused()) co_return;
    UIMiddlePanel::Instance()->ShowPanel(m_StageDetailPanel->object().getAbove<UIFadePanel>());
    m_StageDetailPanel->SetupPanel(stage, ask.result().m_SingleRecord, boss, type);
}

// ---- buttons

void UIGuildEventStagePanel::StartBonus(bool usePibocoin)
{
    if (m_Bonus->isRunning() || !m_Bonus->isPayable(usePibocoin, m_MyRank)) return;
    if (frontState() != WINDOW_OPEN) {
        popups().Confirm(say(PopupText::EVENT_OVER));
        return;
    }
    GuildManager& guild = *GuildManager::I();
    // Online, the buttons are redrawn only once the answer confirms the bonus.
    if (GameConfig::EnableOnlineMode)
        return guild.StartGuildBattleFrontBonus(usePibocoin,
                                                {this, [this](bool isDone) {
                                                     if (isDone)
                                                         UpdateBtnGroup();
                                                     else
                                                         popups().Confirm(say(PopupText::GUILD_BONUS_FAILED));
                                                 }});
    // Without online mode the status is written here and may have to be created first. The bonus
    // then ends 1 hour from now if paid with pibocoin, otherwise 3 hours from now.
    if (!guild.ActivityStatus) guild.ActivityStatus = std::make_shared<GuildActivityStatus>();
    guild.ActivityStatus->GuildBattleFrontBonusEndTime = (serverTime() + Span::ofHours(usePibocoin ? 1 : 3)).text();
    UpdateBtnGroup();
}

void UIGuildEventStagePanel::RaiseBosses()
{
    // Changes GuildManager's record in place, so the redraw below already reads full health
    // through health(). The number of bosses stays the same, and 100 is a percentage.
    if (const auto overview = GuildManager::I()->BattleOverviewRecord) std::ranges::fill(overview->BossHPDisplay, 100);
    SetupPanel();
}

void UIGuildEventStagePanel::OnResetBtnPress()
{
    const auto guild = GuildManager::I()->MyGuild();
    const int stores = guild && guild->m_GuildOverview ? guild->m_GuildOverview->GuildResource : 0;
    // The first test that fails decides the popup: rank, then stores, then the time window. Only
    // when all pass is the reset carried out or sent.
    if (m_MyRank < GameConfig::GUILD_MASTER_RANK)
        popups().Confirm(say(PopupText::GUILD_MASTER_ONLY));
    else if (stores < FRONT_RESET_PRICE)
        popups().Confirm(say(PopupText::GUILD_STORES_SHORT));
    else if (frontState() != WINDOW_OPEN)
        popups().Confirm(say(PopupText::EVENT_OVER));
    else if (!GameConfig::EnableOnlineMode)
        RaiseBosses();
    else
        GuildManager::I()->GuildBattleFrontReset(
            {this, [this](int code) {
                 // 0 means that the reset was done; health is then raised locally, without asking
                 // for the front again.
                 if (code == 0)
                     RaiseBosses();
                 else if (code == RefusalCode::LEVEL_TOO_LOW)
                     popups().Confirm(say(PopupText::GUILD_LEVEL, GameConfig::CREATE_GUILD_LEVEL_LIMIT));
                 else if (code == RefusalCode::GUILD_EVENT_OVER)
                     popups().Confirm(say(PopupText::EVENT_OVER));
                 else
                     tellRefusal(code);
             }});
}

void UIGuildEventStagePanel::OnGiftBtnPress()
{
    // Opened before the setting is tested, so the panel appears even when its chests cannot be
    // filled.
    show(m_GuildEventStageRewardPanel, true);
    const auto setting = GuildManager::I()->BattleFrontSetting;
    if (!setting) return;
    // The order must match the path numbers that isCleared takes. PATHS must not exceed these
    // three entries, or the rest would be null pointers for the loop to dereference.
    const std::vector<ResourceData>* chests[PATHS] = {&setting->m_StageRewardEasy, &setting->m_StageRewardNormal,
                                                      &setting->m_StageRewardHard};
    for (size_t path = 0; path < std::min(m_RewardList.size(), std::size(chests)); ++path)
        m_RewardList[path]->SetupSlot(isCleared(int(path)), *chests[path]);
}

void UIGuildEventStagePanel::OnRankingBtnPress() { UIMiddlePanel::Instance()->ShowRankingPanel(RankingType::GBFRank); }
void UIGuildEventStagePanel::OnRankingRewardBtnPress() { m_RankingRewardPanel->SetupPanel(RankingType::GBFRank, 0); }
