/*
 * Runs the faction war page through its phases: waiting, team forming and fighting. Each visit
 * resets the page, then takes the war's details from the server or, offline, from a made-up war,
 * and SetupPanel draws everything from that one result. The phase is worked out there by comparing
 * server time with the war's dates, and the drawing methods rely on it. A count-down asks for the
 * details again when its date has passed, which moves the page to the next phase, while a slower
 * repeat keeps scores fresh during a war. The buttons lead to team setup, purchases, a paid strike
 * or the loading scene.
 */
#include "engine/data/date.h"
#include "engine/object/component.h"
#include "engine/scene/scenes.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/client_battle_result.h"
#include "game/account/inventory_net.h"
#include "game/account/net_object_group.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/core/config/game_config_manager.h"
#include "game/net/commands/boss_commands.h"
#include "game/net/commands/ranking_commands.h"
#include "game/net/renew_every.h"
#include "game/net/sending.h"
#include "game/people/ui_world_boss_rank_slot.h"
#include "game/prizes/ui_ranking_reward_panel.h"
#include "game/rivals/boss_buying.h"
#include "game/rivals/boss_card.h"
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
#include "texts/UIText.h"

#include <memory>

class UILabel;
struct NetRankInfo;

// The faction war. Players who join in time are put into the blue or the red team, and each team fights its own boss.
class UIFactionWarPanel : public Component {
public:
    void OnRankingRewardBtnPress();
    void OnJoinGameBtnPress();
    void OnSetTeamBtnPress();
    void OnEventInfoBtnPress();
    void OnAddCountBtnPress();
    void OnFullPowerBtnPress();
    void OnStartBtnPress();
    void OnRankShopBtnPress(Ref<UIFadePanel> panel);

protected:
    void enabled() override;
    void disabled() override;

private:
    // The values double as tab indexes and equal the server's team number minus 1.
    enum Side { BLUE, RED }; // team A is blue

    void Reset();
    void UpdateEventDetail();
    // A renewal fails silently and keeps the tab the player has open; a first load reports the
    // failure and leaves the page.
    Task LoadDetail(bool isRenewal = false);
    void FollowOthers();
    void SetTestData();
    void SetupPanel();
    void ShowWar();
    void ShowTimeBetween(Date prepare, Date start);
    void ShowBosses();
    void UpdateTime();
    void OpenRanking(int side);
    bool isInTeam() const;
    int OwnSide() const; // below 0 without a team
    Task StrikeAtFullPower();
    Task Fight();
    void FightAlone();
    static void BeginBattle();

    std::shared_ptr<GetFactionWarDetailResult> m_CurDetailResult; // none before the first reply
    // Holds the war's end while it is on, its start while teams form, and otherwise the next
    // preparation date.
    Date m_EndTime;                                               // of the count-down
    bool m_IsStartEvent = false;                                  // the war is on

    // ---- authored
    Ref<BossCard> m_BlueTeamTarvex, m_RedTeamTarvex; // each team's boss is shown on the other team's side
    Ref<UILabel> m_CurTeamText_Blue, m_CurTeamText_Red;
    Ref<UILabel> m_RankingTitle, m_CurRank, m_CurScore, m_EndTimeText, m_TopScoreText, m_CountText, m_FullPowerCostText,
        m_MissedText;
    Ref<RowList> m_RankingSlotList, m_ItemList, m_BonusUnitList;
    Ref<TabBar> m_Sides;
    Ref<SceneObject> m_StartObj, m_PrepareObj, m_CurRankObj, m_OtherTeamObj, m_NoRanking, m_MoreBtn;
    Ref<UIButton> m_JoinBtn, m_SetTeamBtn, m_FullPowerBtn, m_StartBtn;
    Ref<UIRankingRewardPanel> m_RankingRewardPanel;

    DESCRIBED(UIFactionWarPanel, Component)
};

DESCRIBE(UIFactionWarPanel)
{
    FIELDS(m_BlueTeamTarvex, m_RedTeamTarvex, m_CurTeamText_Blue, m_CurTeamText_Red, m_RankingTitle, m_CurRank,
           m_CurScore, m_EndTimeText, m_TopScoreText, m_CountText, m_FullPowerCostText, m_RankingSlotList, m_ItemList,
           m_BonusUnitList, m_Sides, m_StartObj, m_PrepareObj, m_CurRankObj, m_OtherTeamObj, m_MissedText, m_NoRanking,
           m_JoinBtn, m_SetTeamBtn, m_FullPowerBtn, m_StartBtn, m_MoreBtn, m_RankingRewardPanel);
    OPERATIONS(OnRankingRewardBtnPress, OnJoinGameBtnPress, OnSetTeamBtnPress, OnEventInfoBtnPress, OnAddCountBtnPress,
               OnFullPowerBtnPress, OnStartBtnPress, OnRankShopBtnPress);
}

static std::string dayAndHour(const std::string& text)
{
    // An empty date means that none is known, so it must not be parsed and shown as a date in the
    // past.
    if (text.empty()) return "---";
    const Date date = dateOrPast(text);
    return format("{0:D4}-{1:D2}-{2:D2} {3:D2}:{4:D2}", date.year(), date.month(), date.day(), date.hour(),
                  date.minute());
}

// Needs both a team number and a joined count. Like OwnSide, it may be called only once
// m_CurDetailResult is set.
bool UIFactionWarPanel::isInTeam() const { return m_CurDetailResult->MyTeam >= 1 && m_CurDetailResult->Joined > 0; }
// Team 1 gives BLUE (0), team 2 gives RED (1) and no team gives -1.
int UIFactionWarPanel::OwnSide() const { return m_CurDetailResult->MyTeam - 1; }

// ---- coming and going

void UIFactionWarPanel::enabled()
{
    // The names must stay in the order of Side, because OpenRanking takes the tab's index as a
    // side.
    m_Sides->Name({say(UIText::BLUE_TEAM), say(UIText::RED_TEAM)}, {this, &UIFactionWarPanel::OpenRanking});
    // Puts neutral values on the page until the reply arrives. It must come before the load, as
    // offline the real values are drawn at once.
    Reset();
    // Must precede UpdateEventDetail, which offline goes straight to SetupPanel and needs a result
    // to draw.
    if (!GameConfig::EnableOnlineMode) SetTestData();
    UpdateEventDetail();
    if (GameConfig::EnableOnlineMode) start(renewEvery(60, {this, &UIFactionWarPanel::FollowOthers}));
}

// A tick left pending could start a reload for a closed page. The next visit sets up the
// count-down again.
void UIFactionWarPanel::disabled() { cancelCalls(&UIFactionWarPanel::UpdateTime); }

// As each war begins.
static void ShowFresh(BossCard& boss)
{
    boss.ShowLevel(1);
    boss.ShowHealth(1, "100%");
}

void UIFactionWarPanel::Reset()
{
    UIMiddlePanel::ShowPanelTitle(true, say(PanelTitleText::FACTION_WAR));
    show(m_OtherTeamObj, false);
    show(m_MissedText, false);
    show(m_CurRankObj, true);
    show(m_StartObj, false);
    show(m_PrepareObj, true);
    show(m_JoinBtn, true);
    show(m_SetTeamBtn, false);
    // Takes away the last visit's bosses together with their level and health.
    for (const Ref<BossCard>& boss : {m_BlueTeamTarvex, m_RedTeamTarvex}) {
        boss->Show(nullptr);
        ShowFresh(*boss);
    }
    write(m_CurRank, "---");
    write(m_CurScore, "---");
    // The lists are filled from nothing, so the element type is only a placeholder and the
    // callbacks have no row to set up.
    for (const Ref<RowList>& list : {m_ItemList, m_BonusUnitList})
        list->Fill<UIInvItemSlot>(std::vector<int>(), [](UIInvItemSlot&, int) {});
    m_RankingSlotList->Fill<UIWorldBossRankSlot>(std::vector<int>(), [](UIWorldBossRankSlot&, int) {});
}

void UIFactionWarPanel::UpdateEventDetail()
{
    if (GameConfig::EnableOnlineMode)
        start(LoadDetail());
    else
        SetupPanel();
}

Task UIFactionWarPanel::LoadDetail(bool isRenewal)
{
    Sending<CmdGetFactionWarDetail> detail;
    co_await detail.send();
    if (detail.failed()) {
        // A failed renewal leaves the page as it was, with the last good result, instead of
        // interrupting the player.
        if (!isRenewal)
            popups().Confirm(say(PopupText::EVENT_NOT_STARTED),
                             {this, [] { UIMiddlePanel::Instance()->BackToLastPanel(); }});
        co_return;
    }
    // Copied into an object of its own, because the reply belongs to `detail`, which ends with
    // this coroutine.
    m_CurDetailResult = std::make_shared<GetFactionWarDetailResult>(detail.result());
    // Has to be read before SetupPanel, which switches a member of a team back to their own side.
    const int side = m_Sides->OpenTab();
    SetupPanel();
    if (isRenewal) OpenRanking(side); // the player may look at the other one
}

// Both sides fight on while the page is open.
void UIFactionWarPanel::FollowOthers()
{
    // Between wars the count-down does the reloading, and before the first reply there is nothing
    // to renew.
    if (m_CurDetailResult && m_IsStartEvent) start(LoadDetail(true));
}

// A war for games without a server. It lasts 24 seconds; after that, the next visit starts a new one.
void UIFactionWarPanel::SetTestData()
{
    const Date now = serverTime();
    // Keeps a running war across visits, along with the energy spent or bought and the joined
    // team.
    if (m_CurDetailResult && m_CurDetailResult->Id >= 1 && now <= dateOrPast(m_CurDetailResult->EndTime)) return;
    auto war = std::make_shared<GetFactionWarDetailResult>();
    war->Id = 1;
    war->PrepareTime = now.text();
    // 0.2 minutes is 12 seconds and 0.4 is 24, so 12 seconds of team forming are followed by 12
    // seconds of war. NextPrepareTime is not set here, so after the end the page shows "---" as
    // the next date.
    war->StartTime = (now + Span::ofMinutes(0.2)).text();
    war->EndTime = (now + Span::ofMinutes(0.4)).text();
    war->Energy = 4;
    // A score of at least 1 makes the rank and score appear in place of "---" and allows the
    // full-power strike.
    war->MaxScore = war->MyScore = 300;
    war->MyRank = 1;
    war->StageIdA = 90301, war->StageIdB = 90302;
    war->TeamBScore = 5500;
    war->m_LastHitRewardList = {ResourceData::of(ResourceDataEnum::CASH, 0, 100)};
    war->m_RankRewardList.resize(1);
    war->m_RankRewardList[0].RankFrom = war->m_RankRewardList[0].RankTo = 1;
    war->m_RankRewardList[0].ResourceDataList = war->m_LastHitRewardList;
    const auto add = [](NetObjectGroup<NetRankInfo>& team, int code, const char* name, int score) {
        auto one = std::make_shared<NetRankInfo>();
        one->FaceIconId = 1004;
        one->FriendCode = code;
        one->Nickname = name;
        one->Score = score;
        one->Rank = 0;
        team.AddNetObject(one);
    };
    // One player in each team, so that neither ranking tab is empty.
    add(war->TeamARankNetGroup, 1, "BlueTeamTest1", 2);
    add(war->TeamBRankNetGroup, 2, "RedTeamTest1", 100);
    m_CurDetailResult = war;
    // Filled in advance because SetupPanel creates this object only when it is missing.
    state().FactionWarDetailData = std::make_shared<FactionWarDetailData>();
    state().FactionWarDetailData->m_BonusScoreUnitList = {{1004, 100}};
}

// ---- what is shown

void UIFactionWarPanel::SetupPanel()
{
    if (!m_CurDetailResult) return;
    const GetFactionWarDetailResult& war = *m_CurDetailResult;
    // Must exist before ShowBosses, which reads the bonus units from it. It lives in the shared
    // state and is updated with each drawing.
    if (!state().FactionWarDetailData) state().FactionWarDetailData = std::make_shared<FactionWarDetailData>();
    state().FactionWarDetailData->UpdateData(war);
    const Date now = serverTime(), begin = dateOrPast(war.StartTime);
    // Set before the drawing below, since ShowBosses, OpenRanking and UpdateTime all choose by it.
    m_IsStartEvent = begin <= now && now <= dateOrPast(war.EndTime); // start and end included
    show(m_StartObj, m_IsStartEvent);
    show(m_PrepareObj, !m_IsStartEvent);
    write(m_RankingTitle, say(m_IsStartEvent ? UIText::RANKING_THIS_WAR : UIText::RANKING_LAST_WAR));
    // The rank counts from 0, so 0 is shown as 1. Without any score yet, a rank would mean nothing
    // and dashes are shown.
    write(m_CurRank, war.MaxScore < 1 ? "---" : std::to_string(war.MyRank + 1));
    write(m_CurScore, war.MaxScore < 1 ? "---" : std::to_string(war.MyScore));
    if (m_IsStartEvent)
        ShowWar();
    else
        ShowTimeBetween(dateOrPast(war.PrepareTime), begin);
    ShowBosses();
}

void UIFactionWarPanel::ShowWar()
{
    const GetFactionWarDetailResult& war = *m_CurDetailResult;
    // isBlue is also false for a player without a team, so the red case further down has to test
    // isIn as well.
    const bool isIn = isInTeam(), isBlue = isIn && OwnSide() == BLUE;
    m_StartBtn->setInteractable(isIn && war.Energy > 0);
    show(m_MoreBtn, war.Joined > 0 && war.Energy < GameConfig::FACTION_WAR_MAX_ENERGY);
    m_FullPowerBtn->setInteractable(war.MaxScore >= 1 && war.Joined > 0);
    // A reference, so the assignment below records the war's id in the config. The greeting then
    // appears once for each war, although this method runs again on every renewal.
    auto& greeted = GameConfigManager::I()->JoinedFactionWarId;
    if (isIn && greeted != war.Id) {
        greeted = war.Id;
        popups().Confirm(say(UIText::YOU_ARE_WITH, say(isBlue ? UIText::BLUE_TEAM : UIText::RED_TEAM)));
    }
    // Only the text is written here; OpenRanking decides whether it is visible.
    write(m_MissedText, say(UIText::WAR_MISSED, dayAndHour(war.NextPrepareTime)));
    write(m_FullPowerCostText, GameConfig::FACTION_WAR_FULL_POWER_COST);
    write(m_TopScoreText, war.MaxScore);
    write(m_CountText, format("{0}/{1}", war.Energy, GameConfig::FACTION_WAR_MAX_ENERGY));
    // The boss of the blue team stands with the red one.
    write(m_CurTeamText_Red, isBlue ? say(UIText::YOUR_TARGET) : "");
    write(m_CurTeamText_Blue, isIn && !isBlue ? say(UIText::YOUR_TARGET) : "");
    // Members are taken to their own ranking, while others stay on the tab they have open.
    OpenRanking(isIn ? OwnSide() : m_Sides->OpenTab());
    // UpdateTime counts down to this date, so it must be set first.
    m_EndTime = dateOrPast(war.EndTime);
    UpdateTime();
}

void UIFactionWarPanel::ShowTimeBetween(Date prepare, Date start)
{
    const GetFactionWarDetailResult& war = *m_CurDetailResult;
    const Date now = serverTime();
    const bool isPreparing = prepare <= now && now <= start;
    // A tick from the previous phase may still be pending, and not every path below replaces it
    // through UpdateTime.
    cancelCalls(&UIFactionWarPanel::UpdateTime);
    // While teams form, one of two buttons shows: join for newcomers, set team for those who have
    // joined. Outside that time both are hidden.
    show(m_JoinBtn, isPreparing && war.Joined == 0);
    show(m_SetTeamBtn, isPreparing && war.Joined > 0);
    write(m_CurTeamText_Red, "");
    write(m_CurTeamText_Blue, "");
    // Looks at the team number alone, so a player with Joined at 0 still sees the side they are
    // assigned to.
    OpenRanking(OwnSide() >= 0 ? OwnSide() : m_Sides->OpenTab());
    m_EndTime = start;
    if (isPreparing) return UpdateTime();
    // Before the preparation this war's own date is still ahead; once the war is over, only the
    // following one is left to announce.
    const std::string& next = now < prepare ? war.PrepareTime : war.NextPrepareTime;
    write(m_EndTimeText, say(UIText::NEXT_WAR, dayAndHour(next)));
    m_EndTime = dateOrPast(next);
    // Wakes up once, when the date comes, instead of ticking every second. A date already past
    // sets no timer, which keeps the page from reloading over and over.
    if (m_EndTime > now) callLater(&UIFactionWarPanel::UpdateTime, (m_EndTime - now).totalSeconds());
}

void UIFactionWarPanel::ShowBosses()
{
    const GetFactionWarDetailResult& war = *m_CurDetailResult;
    const struct {
        const Ref<BossCard>& card;
        int stage, level;
        // A fraction of full health: 0.5 is written as "50.00%".
        float left;
    } BOSSES[] = {{m_RedTeamTarvex, war.StageIdA, war.TeamALevel, war.TeamAPercent()},
                  {m_BlueTeamTarvex, war.StageIdB, war.TeamBLevel, war.TeamBPercent()}};
    for (const auto& boss : BOSSES) {
        const StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(boss.stage);
        boss.card->Show(stage);
        // Outside the war the bosses are still shown, but with starting values, so figures from a
        // finished war don't appear.
        if (!m_IsStartEvent) {
            ShowFresh(*boss.card);
            continue;
        }
        // Without stage data the card keeps no boss, so level and health are left alone.
        if (!stage) continue;
        boss.card->ShowLevel(std::max(boss.level, 1));
        // Never shows 0: a boss is beaten only when the server sends the next one.
        boss.card->ShowHealth(std::max(boss.left, 0.01f), format("{0:F2}%", std::min(boss.left * 100, 100.0f)), 0.2);
    }
    // The reward list is taken from the blue team's stage only, whichever side the player is on.
    if (const StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(war.StageIdA))
        m_ItemList->Fill<UIInvItemSlot>(stage->rewardRandomItems, [](UIInvItemSlot& slot, const RewardItemRec& reward) {
            slot.SetItemInfo(&reward);
        });
    // Each bonus unit is wrapped as a single character resource, so that the ordinary item slot
    // can draw it.
    m_BonusUnitList->Fill<UIInvItemSlot>(
        state().FactionWarDetailData->m_BonusScoreUnitList, [](UIInvItemSlot& slot, const BonusScoreUnitGroup& unit) {
            const auto head = ResourceData::of(ResourceDataEnum::CHAR, unit.CharInfoId, 1);
            slot.SetItemInfo(&head, false);
        });
}

void UIFactionWarPanel::OpenRanking(int side)
{
    // Comes before the check, so the tabs respond even while the first reply is awaited.
    m_Sides->Open(side);
    if (!m_CurDetailResult) return;
    const auto places =
        inOrder(side == BLUE ? m_CurDetailResult->TeamARankNetGroup : m_CurDetailResult->TeamBRankNetGroup);
    m_RankingSlotList->Fill<UIWorldBossRankSlot>(
        places, [](UIWorldBossRankSlot& row, const auto& place) { row.SetupSlot(*place); });
    show(m_NoRanking, places.empty());
    // During a war a blue player on the red tab sees the other-team part and not their own rank;
    // on the blue tab it is the reverse. A player without a team gets neither, as -1 matches no
    // side. Between wars the own rank shows on both tabs.
    show(m_OtherTeamObj, m_IsStartEvent && OwnSide() >= 0 && OwnSide() != side);
    show(m_CurRankObj, !m_IsStartEvent || OwnSide() == side);
    show(m_MissedText, m_IsStartEvent && !isInTeam());
}

// At the end of the countdown it loads the next phase.
void UIFactionWarPanel::UpdateTime()
{
    // Renewals call this directly while a tick is pending; without the cancel, each would start a
    // further chain of ticks.
    cancelCalls(&UIFactionWarPanel::UpdateTime);
    const Span left = m_EndTime - serverTime();
    // Exactly zero still counts as running, because a phase includes its last moment. Once the
    // difference is negative, a reload finds the clock past the date and can enter the next phase.
    if (left < Span()) return UpdateEventDetail();
    std::string time;
    // With 90 seconds left it shows 00:01:30 and ticks each second. With a day or more left it
    // shows the target date, which doesn't change, so no tick is needed.
    if (left < Span::ofDays(1)) {
        time = format("{0:D2}:{1:D2}:{2:D2}", left.hours(), left.minutes(), left.seconds());
        callLater(&UIFactionWarPanel::UpdateTime, 1);
    } else {
        time = format("{0:D2}/{1:D2} {2:D2}:{3:D2}", m_EndTime.month(), m_EndTime.day(), m_EndTime.hour(),
                      m_EndTime.minute());
    }
    write(m_EndTimeText, say(m_IsStartEvent ? UIText::WAR_ON : UIText::WAR_TEAMS_FORM, time));
}

// ---- joining

void UIFactionWarPanel::OnJoinGameBtnPress()
{
    // Without a server the player always joins team 1, the blue one. Online, nothing is marked as
    // joined here; both cases go on to the team screen.
    if (!GameConfig::EnableOnlineMode && m_CurDetailResult) m_CurDetailResult->Joined = m_CurDetailResult->MyTeam = 1;
    OnSetTeamBtnPress();
}

void UIFactionWarPanel::OnSetTeamBtnPress() { UIEventBFTarvexPanel::Open(EventBfTarvexPanelType::FactionWar); }

// ---- fighting

void UIFactionWarPanel::OnAddCountBtnPress()
{
    // The same conditions hide the button in ShowWar, but the press is checked again because the
    // details may have changed since the last drawing.
    if (!m_CurDetailResult || m_CurDetailResult->Joined <= 0 ||
        m_CurDetailResult->Energy >= GameConfig::FACTION_WAR_MAX_ENERGY)
        return;
    // The first callback loads the details afresh. The second makes the purchase on the local
    // data: one more energy, the price taken from the player, then a redraw.
    offerBossEnergy(*this, BossPurchase::FACTION_WAR, {this, &UIFactionWarPanel::UpdateEventDetail},
                    {this, [this] {
                         ++m_CurDetailResult->Energy;
                         player().Pibocoin -= GameConfig::FACTION_WAR_BUY_ENERGY_COST;
                         player().infoUpdated();
                         SetupPanel();
                     }});
}

void UIFactionWarPanel::OnFullPowerBtnPress()
{
    if (!m_CurDetailResult) return;
    // The strike is worth the player's best score, so without one there is nothing to repeat.
    if (m_CurDetailResult->MaxScore < 1)
        popups().Confirm(say(PopupText::FULL_POWER_NEEDS_SCORE));
    else if (canPayFullPower())
        start(StrikeAtFullPower());
}

Task UIFactionWarPanel::StrikeAtFullPower()
{
    Sending<CmdPayFactionWarFight> strike;
    co_await strike.send([&] { // without a server: sample rewards
        strike.result().RewardItemArray = m_CurDetailResult->m_LastHitRewardList;
        // In the made-up war this gives the preset best score of 300.
        strike.result().ScoreGain = m_CurDetailResult->MaxScore;
    });
    if (strike.refused()) co_return;
    popups().ConfirmGotResources(strike.result().RewardItemArray, {}, true, "",
                                 say(PopupText::FULL_POWER_SCORE, strike.result().ScoreGain));
    // The server's details have changed with the strike, so they are fetched again; offline there
    // is nothing to fetch.
    if (GameConfig::EnableOnlineMode) UpdateEventDetail();
}

void UIFactionWarPanel::OnStartBtnPress()
{
    // Energy is tested here as well as on the button, so a press without any left does nothing.
    if (!m_CurDetailResult || m_CurDetailResult->Energy < 1) return;
    if (GameConfig::EnableOnlineMode)
        start(Fight());
    else
        FightAlone();
}

void UIFactionWarPanel::BeginBattle() { Scenes::current().open("Tarvex_LoadingScene"); }

Task UIFactionWarPanel::Fight()
{
    Sending<CmdStartFactionWarFight> fight;
    co_await fight.send();
    // The scene changes only once the server has accepted the start.
    if (!fight.refused()) BeginBattle();
}

void UIFactionWarPanel::FightAlone()
{
    const auto party = account().GetCurrentPartyInfo();
    // Uses team A's stage, in line with the offline join, which puts the player into team 1.
    StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(m_CurDetailResult->StageIdA);
    if (!party || !stage) return;
    const auto units = party->EnumCharInfoId(), pilots = party->EnumPilotInfoId();
    // The ids are copied out of the party into lists of their own. When this call rejects them,
    // the player is told and no scene opens.
    if (!state().SetFactionWarBattleInfo({units.begin(), units.end()}, {pilots.begin(), pilots.end()},
                                         GameConfigManager::I()->FactionWarShipId)) {
        popups().Confirm(say(PopupText::NO_PARTY));
        return;
    }
    // Set only after the team was accepted, so a rejected start leaves the previous stage and
    // record in place. Both must be ready before the loading scene opens.
    state().battleStageInfo = stage;
    state().battleRecord = std::make_shared<FactionWarResult>();
    BeginBattle();
}

// ---- more about it

void UIFactionWarPanel::OnRankingRewardBtnPress()
{
    // The rewards come with the details, so the button does nothing before the first reply.
    if (m_CurDetailResult) m_RankingRewardPanel->SetupFactionWarReward(m_CurDetailResult->m_RankRewardList);
}

void UIFactionWarPanel::OnRankShopBtnPress(Ref<UIFadePanel> panel)
{
    if (panel) UIMiddlePanel::Instance()->ShowPanel(panel.get());
}

void UIFactionWarPanel::OnEventInfoBtnPress()
{
    popups().Confirm(say(UIText::FACTION_WAR_RULES), {}, false, 24, TextAlignment::Left);
}
