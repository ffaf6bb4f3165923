/*
 * Runs the world boss screen: the boss and its health, two rankings, energy, the season's hours
 * and the ways to fight. Enabling it draws what is already known and then gets the detail, from
 * the server in online mode or made up locally. The detail is kept in m_CachedResult, which
 * ShowDetail draws and the checks before a fight read. Online, it is loaded again at intervals.
 * Two countdowns, for energy and for the round, call themselves again each second until they are
 * cancelled. The season itself is read from the shared state and may be missing.
 */
#include "engine/data/date.h"
#include "engine/object/component.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/boss_commands.h"
#include "game/net/commands/ranking_commands.h"
#include "game/net/renew_every.h"
#include "game/net/sending.h"
#include "game/people/ui_world_boss_rank_slot.h"
#include "game/rivals/boss_buying.h"
#include "game/rivals/boss_card.h"
#include "game/rivals/ui_world_boss_popups.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/team/ui_event_bf_tarvex_panel.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/tab_bar.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

#include <memory>

class UILabel;

// The world boss, which all players of the server fight. During a season it comes at fixed hours.
class UIWorldBossStagePanel : public Component {
public:
    void OnStartBtnPress();
    void OnAddPlayCountBtnPress();
    void OnFullPowerBtnPress();
    void OnSeasonHeroBtnPress();
    void OnRankingRewardBtnPress();
    void OnEventInfoBtnPress();

protected:
    void enabled() override;
    void disabled() override;

private:
    void SetupPanel();
    // A renewal that fails leaves the page as it is; any other failed load closes the screen.
    Task LoadDetail(bool isRenewal = false);
    void FollowOthers();
    void ShowDetail();
    void ShowLocalDetail();
    bool ShowBoss(int stageId); // false closes the screen: the stage doesn't exist
    void SetupBossHp(int hp);
    void UpdateEnergy();
    void UpdateEventTime();
    void SetupSeasonTime();
    void UpdateSeasonTime();
    void OpenRanking(int page) const;
    bool CheckCanFightWorldBoss() const;
    void BuyEnergy();
    Task StrikeAtFullPower();
    Task ShowHeroes();

    // Replaced as a whole by each load, never changed piece by piece once it has been shown.
    std::shared_ptr<GetWorldBossDetailResult> m_CachedResult; // none before the first reply
    Date m_NextSeasonStartTime, m_NextSeasonEndTime;          // of the round that the countdown shows
    // Holds the answer of the last tick, so that UpdateSeasonTime can notice the moment when
    // waiting turns into fighting.
    bool m_Waits = false;                                     // the round has not begun yet

    // ---- authored
    Ref<BossCard> m_Boss;
    Ref<TabBar> m_Rankings;
    Ref<RowList> m_RankSlotList, m_RankSlotList_Season, m_ItemList, m_IconList;
    Ref<SceneObject> m_Nobody, m_Nobody_Season; // stand in for an empty ranking
    Ref<UILabel> m_CurRank, m_CurScore, m_CurRank_Season, m_CurScore_Season, m_BestScoreText;
    Ref<UILabel> m_PlayCountText, m_RefreshTime, m_EventDateText, m_EventOpenTimeText, m_EventSeasonTimeText;
    Ref<UIButton> m_StartBtn, m_PayBtn;
    Ref<UIWorldBossSeasonHeroPanel> m_SeasonHeroPanel;
    Ref<UIWorldBossRankRewardPanel> m_RankingRewardPanel;

    DESCRIBED(UIWorldBossStagePanel, Component)
};

DESCRIBE(UIWorldBossStagePanel)
{
    FIELDS(m_Boss, m_Rankings, m_RankSlotList, m_RankSlotList_Season, m_Nobody, m_Nobody_Season, m_ItemList, m_IconList,
           m_CurRank, m_CurScore, m_CurRank_Season, m_CurScore_Season, m_BestScoreText, m_PlayCountText, m_RefreshTime,
           m_EventDateText, m_EventOpenTimeText, m_EventSeasonTimeText, m_StartBtn, m_PayBtn, m_SeasonHeroPanel,
           m_RankingRewardPanel);
    OPERATIONS(OnStartBtnPress, OnAddPlayCountBtnPress, OnFullPowerBtnPress, OnSeasonHeroBtnPress,
               OnRankingRewardBtnPress, OnEventInfoBtnPress);
}

// False as well while no season is known, so callers that get true may use the season's detail
// without a check of their own.
static bool isSeasonOn()
{
    const auto season = state().WorldBossSeasonDetail;
    return season && season->IsOn(serverTime());
}

// ---- coming and going

void UIWorldBossStagePanel::enabled()
{
    UIMiddlePanel::ShowPanelTitle(true, say(PanelTitleText::WORLD_BOSS));
    m_Rankings->Name({say(UILabelText::THIS_ROUND), say(UILabelText::THIS_SEASON)},
                     {this, &UIWorldBossStagePanel::OpenRanking});
    m_Rankings->Open(m_Rankings->OpenTab());
    // Without a season nothing is loaded here. m_CachedResult may then still be empty, which
    // FollowOthers and CheckCanFightWorldBoss allow for.
    if (state().WorldBossSeasonDetail) SetupPanel();
    if (GameConfig::EnableOnlineMode) start(renewEvery(60, {this, &UIWorldBossStagePanel::FollowOthers}));
}

void UIWorldBossStagePanel::disabled()
{
    // Each countdown schedules its own next call, so cancelling the pending one breaks the chain.
    // SetupPanel starts both again: energy at once, the round after the detail is shown.
    cancelCalls(&UIWorldBossStagePanel::UpdateEnergy);
    cancelCalls(&UIWorldBossStagePanel::UpdateSeasonTime);
}

// Also serves as the refresh after a full power strike and as the callback for buying energy.
// Energy and hours need no reply, so they are drawn before the load.
void UIWorldBossStagePanel::SetupPanel()
{
    UpdateEnergy();
    UpdateEventTime();
    if (GameConfig::EnableOnlineMode)
        start(LoadDetail());
    else
        ShowLocalDetail();
}

Task UIWorldBossStagePanel::LoadDetail(bool isRenewal)
{
    Sending<CmdGetWorldBossDetail> detail;
    co_await detail.send();
    if (detail.failed()) {
        if (!isRenewal) UIMiddlePanel::LeavePanel(object().getAbove<UIFadePanel>());
        co_return;
    }
    // Copies the reply into an object of its own, since detail ends with this coroutine while the
    // page and its checks go on reading the reply.
    m_CachedResult = std::make_shared<GetWorldBossDetailResult>(detail.result());
    ShowDetail();
}

// The whole server fights the boss while the page is open.
void UIWorldBossStagePanel::FollowOthers()
{
    // Before the first reply there is nothing to renew, and the load begun by SetupPanel may still
    // be running.
    if (m_CachedResult) start(LoadDetail(true));
}

// ---- what is shown

bool UIWorldBossStagePanel::ShowBoss(int stageId)
{
    const StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(stageId);
    if (!stage) UIMiddlePanel::LeavePanel(object().getAbove<UIFadePanel>());
    m_Boss->Show(stage);
    return stage;
}

void UIWorldBossStagePanel::SetupBossHp(int hp)
{
    m_Boss->ShowHealth(hp / 100.0, std::to_string(hp) + "%");
    m_Boss->ShowKilled(hp < 1);
    m_StartBtn->setInteractable(hp >= 1);
    m_PayBtn->setInteractable(hp >= 1);
}

// Stands in for the server's reply when offline: full health, level 1, and a round that has
// already begun. On the 10th, at whatever hour, it runs from the 10th at 0:00 to the 13th at 0:00.
// The times are written as text because the readers of the result parse them.
void UIWorldBossStagePanel::ShowLocalDetail()
{
    constexpr int STAGE = 90001;
    const Date today = serverTime().midnight();
    m_CachedResult = std::make_shared<GetWorldBossDetailResult>();
    m_CachedResult->CurHP = 100;
    m_CachedResult->Level = 1;
    m_CachedResult->StageId = STAGE;
    m_CachedResult->StatTime = today.text();
    m_CachedResult->EndTime = (today + Span::ofDays(3)).text();
    ShowDetail();
}

// Needs m_CachedResult to be set; LoadDetail and ShowLocalDetail both fill it just before they
// call this.
void UIWorldBossStagePanel::ShowDetail()
{
    const GetWorldBossDetailResult& boss = *m_CachedResult;
    UpdateEnergy();
    UpdateEventTime();
    std::vector<ResourceData> units;
    if (const auto season = state().WorldBossSeasonDetail)
        for (const BonusScoreUnitGroup& unit : season->m_BonusScoreUnitList)
            units.push_back(ResourceData::of(ResourceDataEnum::CHAR, unit.CharInfoId, 1));
    m_IconList->Fill<UIInvItemSlot>(
        units, [](UIInvItemSlot& slot, const ResourceData& unit) { slot.SetItemInfo(&unit, false); });
    m_Boss->ShowLevel(boss.Level, "Lv. {0}");
    SetupBossHp(boss.CurHP);
    // With no such stage the screen is closing, so rankings, rewards and the countdown are not
    // touched.
    if (!ShowBoss(boss.StageId)) return;
    m_ItemList->Fill<UIInvItemSlot>(boss.m_DropRewardList, [](UIInvItemSlot& slot, const ResourceData& reward) {
        slot.SetItemInfo(&reward, true);
    });

    const auto showList = [](const Ref<RowList>& list, const Ref<SceneObject>& nobody, const auto& group) {
        const auto places = inOrder(group);
        list->Fill<UIWorldBossRankSlot>(places,
                                        [](UIWorldBossRankSlot& row, const auto& place) { row.SetupSlot(*place); });
        nobody->setOn(places.empty());
    };
    // Ranks count from 0, and a score below 1 means no place yet. Rank 0 with 1200 points shows 1
    // and 1200; rank 0 with no points shows -- and an empty score, not first place.
    const auto showOwn = [](const Ref<UILabel>& place, const Ref<UILabel>& points, int rank, int score) {
        write(place, score < 1 ? "--" : std::to_string(rank + 1));
        write(points, score < 1 ? "" : std::to_string(score));
    };
    showList(m_RankSlotList, m_Nobody, boss.RankNetGroup);
    showOwn(m_CurRank, m_CurScore, boss.MyRank, boss.MyScore);
    showList(m_RankSlotList_Season, m_Nobody_Season, boss.SeasonRankGroup);
    showOwn(m_CurRank_Season, m_CurScore_Season, boss.MySeasonRank, boss.MySeasonScore);
    write(m_BestScoreText, boss.MaxScore);
    m_RankingRewardPanel->SetupRewardPanel(boss.m_RankRewardList, boss.m_LuckDropRewardList, boss.m_LastHitRewardList,
                                           boss.m_SeasonRewardList);
    // Must follow the storing of the new result, whose start and end times it reads.
    SetupSeasonTime();
}

void UIWorldBossStagePanel::OpenRanking(int page) const { m_Rankings->Open(page); }

// ---- energy, which comes back every four hours

void UIWorldBossStagePanel::UpdateEnergy()
{
    // SetupPanel and ShowDetail call this too, besides its own timer. Without the cancel each of
    // those calls would start a further chain of ticks.
    cancelCalls(&UIWorldBossStagePanel::UpdateEnergy);
    const NetPlayerInfo& me = player();
    const int current = me.DisplayWorldBossEnergy();
    write(m_PlayCountText,
          format("<color={0}>{1}</color>/{2}", current > 0 ? "lime" : "red", current, me.MaxWorldBossEnergy));
    show(m_RefreshTime, current < me.MaxWorldBossEnergy);
    if (current >= me.MaxWorldBossEnergy) return;
    // Counts from the last recorded recovery: four hours for each point shown beyond the recorded
    // number, and four more for the next one. With 1 recorded, 2 shown and a recovery at 08:00,
    // that is (2 - 1) * 4 + 4 = 8 hours, so the next point comes at 16:00.
    const Date next = me.dtLastRecoverWorldBossEnergyTime + Span::ofHours((current - me.WorldBossEnergy) * 4 + 4);
    const Span left = next - serverTime();
    if (left <= Span()) return;
    write(m_RefreshTime, format("{0:D2}:{1:D2}:{2:D2}", left.hours(), left.minutes(), left.seconds()));
    // Reached only while energy is below its maximum and time is left, so a full count ends the
    // ticking.
    callLater(&UIWorldBossStagePanel::UpdateEnergy, 1);
}

// ---- season and windows

void UIWorldBossStagePanel::UpdateEventTime()
{
    const auto season = state().WorldBossSeasonDetail;
    if (!season) return;
    const Date start = dateOrPast(season->StartTime), end = dateOrPast(season->EndTime);
    write(m_EventDateText, say(UIText::SEASON, start.month(), start.day(), end.month(), end.day()));
    std::string hours;
    // Keeps the first five characters of each start time: 12:00:00 and 20:00:00 become "12:00,
    // 20:00".
    for (const WorldBossTimeSlot& slot : season->m_TimeSlotList)
        hours += (hours.empty() ? "" : ", ") + slot.StartTime.substr(0, 5);
    write(m_EventOpenTimeText, say(UIText::WORLD_BOSS_HOURS, hours));
}

// Chooses the round for the countdown. The season's next hours are the starting point, but a round
// from the loaded detail that is running now takes their place. With neither, the label says that
// the boss is away, and no tick is scheduled because the old one was cancelled first.
void UIWorldBossStagePanel::SetupSeasonTime()
{
    cancelCalls(&UIWorldBossStagePanel::UpdateSeasonTime);
    const Date now = serverTime();
    auto hours = isSeasonOn() ? state().WorldBossSeasonDetail->NextHours(now) : std::nullopt;
    if (isSeasonOn() && m_CachedResult) {
        const Date start = dateOrPast(m_CachedResult->StatTime), end = dateOrPast(m_CachedResult->EndTime);
        if (start <= now && now <= end) hours = {start, end};
    }
    if (!hours) return write(m_EventSeasonTimeText, say(PopupText::WORLD_BOSS_AWAY));
    std::tie(m_NextSeasonStartTime, m_NextSeasonEndTime) = *hours;
    UpdateSeasonTime();
}

void UIWorldBossStagePanel::UpdateSeasonTime()
{
    cancelCalls(&UIWorldBossStagePanel::UpdateSeasonTime);
    const Date now = serverTime();
    const bool isToCome = m_NextSeasonStartTime >= now;
    // The round shown is over, so SetupSeasonTime picks the next one and calls back here if there
    // is one.
    if (!isToCome && m_NextSeasonEndTime < now) return SetupSeasonTime();
    // Counts to the start while waiting and to the end afterwards. For a round from 12:00 to
    // 13:00, both 11:30 and 12:30 show 00:30:00, with a different text behind it.
    const Span left = (isToCome ? m_NextSeasonStartTime : m_NextSeasonEndTime) - now;
    write(m_EventSeasonTimeText, format("{0:D2}:{1:D2}:{2:D2}{3}", left.hours(), left.minutes(), left.seconds(),
                                        say(isToCome ? UIText::STARTS_IN : UIText::ENDS)));
    callLater(&UIWorldBossStagePanel::UpdateSeasonTime, 1);
    // Loads the new boss when its round begins while the page is open.
    const bool begins = std::exchange(m_Waits, isToCome) && !isToCome && isSeasonOn();
    // True for one tick only. For a start at 12:00:00, the tick at 11:59:59 stores true in
    // m_Waits; the one at 12:00:01 gets that true back, stores false and loads; the next gets
    // false. The exchange stands first in its condition so that it happens on each tick that gets
    // this far, whatever the other parts say.
    if (begins && GameConfig::EnableOnlineMode) start(LoadDetail());
}

// ---- fighting

bool UIWorldBossStagePanel::CheckCanFightWorldBoss() const
{
    const TextName<>* no = nullptr;
    if (!m_CachedResult || !isSeasonOn())
        no = &PopupText::WORLD_BOSS_AWAY;
    else if (serverTime() < dateOrPast(m_CachedResult->StatTime))
        no = &PopupText::WORLD_BOSS_NOT_OUT;
    else if (serverTime() > dateOrPast(m_CachedResult->EndTime))
        no = &PopupText::WORLD_BOSS_ROUND_OVER;
    if (no) popups().Confirm(say(*no));
    return !no;
}

void UIWorldBossStagePanel::BuyEnergy()
{
    offerBossEnergy(*this, BossPurchase::WORLD_BOSS, {this, &UIWorldBossStagePanel::SetupPanel});
}

void UIWorldBossStagePanel::OnStartBtnPress()
{
    if (!CheckCanFightWorldBoss()) return;
    // Health comes before energy, so that nobody is offered energy for a boss that is already
    // down. The value is that of the last load.
    if (m_CachedResult->CurHP < 1)
        popups().Confirm(say(PopupText::WORLD_BOSS_JUST_DOWN));
    else if (player().DisplayWorldBossEnergy() > 0)
        UIEventBFTarvexPanel::Open(EventBfTarvexPanelType::WorldBoss);
    else
        BuyEnergy();
}

void UIWorldBossStagePanel::OnAddPlayCountBtnPress()
{
    // At full energy the press does nothing, without a message.
    if (CheckCanFightWorldBoss() && player().DisplayWorldBossEnergy() < player().MaxWorldBossEnergy) BuyEnergy();
}

void UIWorldBossStagePanel::OnFullPowerBtnPress()
{
    if (!CheckCanFightWorldBoss()) return;
    if (m_CachedResult->CurHP < 1)
        popups().Confirm(say(PopupText::WORLD_BOSS_JUST_DOWN));
    else if (m_CachedResult->MaxScore <= 0)
        popups().Confirm(say(PopupText::FULL_POWER_NEEDS_SCORE));
    else if (player().Pibocoin < GameConfig::WorldBossPayAttackReqPibocoin)
        popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT_FOR_ENERGY));
    else
        start(StrikeAtFullPower());
}

Task UIWorldBossStagePanel::StrikeAtFullPower()
{
    // Gives the server's refusals the same texts as the checks made on this side before sending.
    static constexpr std::pair<int, const TextName<>*> REFUSALS[] = {
        {610, &PopupText::WORLD_BOSS_AWAY},        {611, &PopupText::WORLD_BOSS_NOT_OUT},
        {612, &PopupText::WORLD_BOSS_ROUND_OVER},  {613, &PopupText::WORLD_BOSS_JUST_DOWN},
        {614, &PopupText::FULL_POWER_NEEDS_SCORE},
    };
    Sending<CmdPayWorldBossFight> strike;
    co_await strike.send();
    const auto refusal = std::ranges::find(REFUSALS, strike.code(), &std::pair<int, const TextName<>*>::first);
    // A code outside the table leads past this branch. If the request was refused all the same, no
    // message is shown here.
    if (refusal != std::end(REFUSALS))
        popups().Confirm(say(*refusal->second));
    else if (!strike.refused())
        popups().ConfirmBuyResources(strike.result().RewardItemArray);
    // Runs after a refusal too: a boss that has just fallen or a round that has ended means that
    // the page is out of date.
    SetupPanel();
}

// ---- more about it

void UIWorldBossStagePanel::OnSeasonHeroBtnPress() { start(ShowHeroes()); }

Task UIWorldBossStagePanel::ShowHeroes()
{
    Sending<CmdGetWorldBossSeasonHeroList> heroes;
    co_await heroes.send();
    // The popup opens only once there is a list to put into it.
    if (heroes.refused()) co_return;
    m_SeasonHeroPanel->object().need<UIPopupFadePanel>()->FadeInPanel();
    m_SeasonHeroPanel->ReloadDisplay(heroes.result().RankNetGroup);
}

void UIWorldBossStagePanel::OnRankingRewardBtnPress()
{
    // Nothing is loaded here, because ShowDetail has already filled this panel from the last
    // reply.
    m_RankingRewardPanel->object().need<UIPopupFadePanel>()->FadeInPanel();
}

void UIWorldBossStagePanel::OnEventInfoBtnPress()
{
    popups().Confirm(say(UIText::WORLD_BOSS_RULES), {}, false, 24, TextAlignment::Left);
}
