/*
 * Shows the rankings of the boss event across servers in three lists, and the rewards for total
 * damage on a fourth tab. The main panel turns the tab number into a ranking type and hands it to
 * the list panel, or sets up the reward panel instead. The list panel holds one result per tab and
 * sends one request at a time, redrawing after each reply. The guild ranking is also put in the
 * shared state, where the reward panel reads the guild's score. A change of boss must empty both
 * before a list is shown.
 */
#include "game/rivals/ui_server_boss_ranking_panel.h"

#include "engine/text/format.h"
#include "engine/ui/scroll_view.h"
#include "game/account/battles/ranking_records.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/boss_commands.h"
#include "game/net/guild_manager.h"
#include "game/net/sending.h"
#include "game/prizes/ui_ranking_reward_panel.h"
#include "game/rivals/ui_ranking_slot.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/tab_bar.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(UIServerBossRankingSubPanel)
{
    FIELDS(m_DisplayRankingSlot, m_ScoreColumnText, m_MyRankTxt, m_MyScoreTxt, m_RewardBtn, m_PlayerTitle, m_GuildTitle,
           m_NoRanking);
    OPTIONAL_FIELDS(m_RankingRewardPanel);
    OPERATIONS(OnRefreshBtn, OnPrizeBtn);
}
DESCRIBE(UIServerBossRewardPanel)
{
    FIELDS(m_BfRewardList, m_BfRewardScrollRect, m_CurScoreText, m_PageNum);
    OPERATIONS(OnLeftBtnPress, OnRightBtnPress);
}
DESCRIBE(UIServerBossRankingPanel) { FIELDS(m_ToggleBtnList, m_SubPanel, m_RewardPanel); }

// Null without a guild and also while its overview is absent. The pointer leads into data owned
// elsewhere, so use it at once and don't store it.
static const GuildOverview* myGuild()
{
    const auto& guild = GuildManager::I()->MyGuild();
    return guild && guild->m_GuildOverview ? &*guild->m_GuildOverview : nullptr;
}

// ---- tabs

static std::vector<std::string> pageNames()
{
    // The order has to follow ServerBossRankingType: the tab number is an index here and is cast
    // to that type as well.
    return {say(PanelTitleText::CROSS_BOSS_GUILDS), say(PanelTitleText::CROSS_BOSS_PLAYERS),
            say(PanelTitleText::CROSS_BOSS_MY_GUILD), say(PanelTitleText::CROSS_BOSS_REWARDS)};
}

void UIServerBossRankingPanel::enabled()
{
    m_ToggleBtnList->Name(pageNames(), {this, &UIServerBossRankingPanel::ChangeRankingPage});
    ChangeRankingPage(m_PageType);
}

void UIServerBossRankingPanel::ChangeRankingPage(int rT)
{
    m_PageType = rT;
    const int boss = state().XServerBossEventData ? state().XServerBossEventData->Id : 0;
    // Runs before the list is given its type, so that it can't show the results of the former
    // boss. When the id goes from 7 to 8 everything held is dropped and SetPanelType has to fetch;
    // with the same id the lists survive. No event counts as id 0.
    if (std::exchange(m_BossId, boss) != boss) m_SubPanel->Forget();
    m_ToggleBtnList->Open(rT);
    UIMiddlePanel::ShowPanelTitle(true, pageNames()[size_t(rT)]);
    const bool isReward = rT == int(ServerBossRankingType::ServerBossGuildScoreReward);
    show(m_RewardPanel, isReward);
    show(m_SubPanel, !isReward);
    if (isReward)
        m_RewardPanel->SetupPanel();
    else
        m_SubPanel->SetPanelType(ServerBossRankingType(rT));
}

// ---- a list

bool UIServerBossRankingSubPanel::isHeld() const
{
    // Tells whether the current tab has had a result, even an empty one. This separates a list
    // still awaited from a ranking without entries.
    switch (m_PanelType) {
    case Type::ServerBossGuildRanking: return bool(m_XServerGuildRankResult);
    case Type::ServerBossPlayerRanking: return bool(m_XServerPlayerRankResult);
    default: return bool(m_XServerGuildMemberRankResult);
    }
}

void UIServerBossRankingSubPanel::Forget()
{
    // The shared copy goes too; otherwise the reward panel would find it, skip its own request and
    // show the score against the former boss.
    m_XServerGuildRankResult = state().XServerBossGuildRank = nullptr;
    m_XServerPlayerRankResult = nullptr;
    m_XServerGuildMemberRankResult = nullptr;
}

void UIServerBossRankingSubPanel::SetPanelType(ServerBossRankingType type)
{
    // The exchange returns the former type. Turning to another tab shows what is held and asks for
    // it again; choosing the same tab once more asks only if nothing is held.
    const bool isSame = std::exchange(m_PanelType, type) == type;
    ReloadDisplay();
    if (!isSame || !isHeld()) FetchServerData();
}

// Sends one request at a time. When the player has changed the tab meanwhile, the new tab's list is requested next.
template<class Command, class Keep>
void UIServerBossRankingSubPanel::Fetch(Keep keep)
{
    const auto command = std::make_shared<Command>();
    // Keeps the type as it was at sending. If the guild list is requested and the player turns to
    // the players' tab, m_PanelType differs when the reply comes, and the players' list is
    // requested unless it is held. After a failure on an unchanged tab nothing is sent again from
    // here, so a failing server isn't asked in a loop.
    const auto goOn = [this, type = m_PanelType] {
        if (m_PanelType != type && !isHeld()) FetchServerData();
        ReloadDisplay();
    };
    m_Fetching = command;
    HttpCommandExecuter::ExcuteCmd(command,
                                   {this,
                                    [this, command, keep, goOn] {
                                        // The result is stored first, so that the redraw finds it,
                                        // and under the tab it was requested for, whichever is
                                        // open now. m_Fetching is cleared before goOn, which may
                                        // start the next request and set it again.
                                        keep(command->Result());
                                        m_Fetching = nullptr;
                                        goOn();
                                    }},
                                   {this, [this, goOn](int) {
                                        m_Fetching = nullptr;
                                        goOn();
                                    }});
}

void UIServerBossRankingSubPanel::FetchServerData()
{
    // Without a server the open tab gets a made-up result with one row, so the screen can still be
    // seen filled.
    if (!GameConfig::EnableOnlineMode) {
        MakeLocalRows();
        return ReloadDisplay();
    }
    // The running request isn't cancelled. Its goOn takes care of the tab that is open by then.
    if (m_Fetching && HttpCommandExecuter::IsRunning(*m_Fetching)) return;
    if (m_PanelType == Type::ServerBossGuildRanking)
        Fetch<CmdGetXServerBossGuildRank>([this](const auto& result) {
            m_XServerGuildRankResult = std::make_shared<GetXServerBossGuildRankResult>(result);
            // Both places share one object, so the reward panel needs no request of its own after
            // this.
            state().XServerBossGuildRank = m_XServerGuildRankResult;
        });
    else if (m_PanelType == Type::ServerBossPlayerRanking)
        Fetch<CmdGetXServerBossPlayerRank>([this](const auto& result) {
            m_XServerPlayerRankResult = std::make_shared<GetXServerBossPlayerRankResult>(result);
        });
    else if (myGuild())
        Fetch<CmdGetXServerBossGuildInternalRank>([this](const auto& result) {
            m_XServerGuildMemberRankResult = std::make_shared<GetXServerBossGuildInternalRankResult>(result);
        });
}

void UIServerBossRankingSubPanel::MakeLocalRows()
{
    switch (m_PanelType) {
    case Type::ServerBossGuildRanking:
        m_XServerGuildRankResult = std::make_shared<GetXServerBossGuildRankResult>();
        m_XServerGuildRankResult->GuildScore = 10;
        m_XServerGuildRankResult->m_GuildRankList = {{1, 1, "Name", 1, 1004, 1, 2}};
        state().XServerBossGuildRank = m_XServerGuildRankResult;
        return;
    case Type::ServerBossPlayerRanking:
        m_XServerPlayerRankResult = std::make_shared<GetXServerBossPlayerRankResult>();
        m_XServerPlayerRankResult->PlayerRank = m_XServerPlayerRankResult->PlayerScore = 1;
        m_XServerPlayerRankResult->m_PlayerRankList = {{1, 1, "Name", 1, 1, 1004, 1, "Guild", 1, 10}};
        return;
    default:
        m_XServerGuildMemberRankResult = std::make_shared<GetXServerBossGuildInternalRankResult>();
        m_XServerGuildMemberRankResult->m_PlayerRankList = {{"Name", 1, 1, 1004, 10, 1, 1}};
    }
}

// ---- what is shown

void UIServerBossRankingSubPanel::ReloadDisplay()
{
    UpdateRankList();
    UpdateOwnerData();
}

void UIServerBossRankingSubPanel::UpdateRankList()
{
    const auto fill = [this](const auto& rows) {
        m_DisplayRankingSlot->Fill<UIRankingSlot>(rows,
                                                  [](UIRankingSlot& row, const auto& one) { row.SetupSlot(one); });
        // The note about an empty ranking appears only after a result has come, not while one is
        // awaited.
        show(m_NoRanking, rows.empty() && isHeld());
    };
    if (!isHeld())
        fill(std::vector<XServerGuildRankingSlot>());
    else if (m_PanelType == Type::ServerBossGuildRanking)
        fill(m_XServerGuildRankResult->m_GuildRankList);
    else if (m_PanelType == Type::ServerBossPlayerRanking)
        fill(m_XServerPlayerRankResult->m_PlayerRankList);
    else
        fill(m_XServerGuildMemberRankResult->m_PlayerRankList);
}

// The first row that `isMine` accepts, or null.
template<class Rows, class IsMine>
static const typename Rows::value_type* mineOf(const Rows& rows, IsMine isMine)
{
    const auto found = std::ranges::find_if(rows, isMine);
    return found == rows.end() ? nullptr : &*found;
}

// Looks for the own place in three steps: the row in the list gives the exact rank; failing that,
// a score of at least 1 gives a place beyond the list or the one the server reports; otherwise
// dashes are shown. The members' list has no middle step.
void UIServerBossRankingSubPanel::UpdateOwnerData()
{
    const bool isGuild = m_PanelType == Type::ServerBossGuildRanking;
    show(m_GuildTitle, isGuild);
    show(m_PlayerTitle, !isGuild);
    show(m_RewardBtn, m_PanelType != Type::ServerBossGuildMemberRanking);
    write(m_ScoreColumnText, say(UIText::COLUMN_SCORE));
    if (!isHeld()) return ShowNoRank(isGuild);
    const GuildOverview* guild = myGuild();
    if (isGuild) {
        const auto& rows = m_XServerGuildRankResult->m_GuildRankList;
        const auto* mine = mineOf(rows, [&](const XServerGuildRankingSlot& row) {
            // Guild ids may repeat on other servers, so the server is compared too.
            return guild && row.GuildId == guild->Id && row.ServerId == player().ServerId;
        });
        if (mine) return updateMyRankText(mine->Rank, mine->Score, int(rows.size()), true);
        const int score = m_XServerGuildRankResult->GuildScore;
        // The guild has scored but isn't listed, so it stands somewhere behind the last row.
        // Passing the number of rows as rank and as limit gives "100+" for a list of 100.
        if (score >= 1) return updateMyRankText(int(rows.size()), score, int(rows.size()), true);
    } else if (m_PanelType == Type::ServerBossPlayerRanking) {
        constexpr int COUNTED = 2000; // places
        const GetXServerBossPlayerRankResult& result = *m_XServerPlayerRankResult;
        const auto* mine = mineOf(result.m_PlayerRankList, [](const auto& row) { return row.PlayerId == player().Id; });
        if (mine) return updateMyRankText(mine->Rank, mine->Score, int(result.m_PlayerRankList.size()), false);
        if (result.PlayerScore >= 1)
            return updateMyRankText(result.PlayerRank < 1 ? COUNTED : result.PlayerRank, result.PlayerScore, COUNTED,
                                    false);
    } else {
        const auto& rows = m_XServerGuildMemberRankResult->m_PlayerRankList;
        const auto* mine = mineOf(rows, [](const auto& row) { return row.FriendCode == player().FriendCode; });
        if (mine) return updateMyRankText(mine->Rank, mine->Score, int(rows.size()), false);
    }
    ShowNoRank(isGuild);
}

void UIServerBossRankingSubPanel::ShowNoRank(bool isGuild)
{
    // Two of the three lists concern the guild. Without one they say so and hide the score; with
    // one they show dashes for the guild's place. The players' list shows dashes for the player's
    // own.
    const bool isOfGuild = m_PanelType != Type::ServerBossPlayerRanking, lacksGuild = isOfGuild && !myGuild();
    show(m_MyRankTxt, true);
    show(m_MyScoreTxt, !lacksGuild);
    write(m_MyScoreTxt, "---");
    write(m_MyRankTxt, lacksGuild             ? say(PopupText::NO_GUILD)
                       : isGuild || isOfGuild ? say(UIText::GUILD_PLACE, "---")
                                              : say(UIText::MY_RANK, "---"));
}

void UIServerBossRankingSubPanel::updateMyRankText(int rank, int score, int maxRankCount, bool isGuild)
{
    show(m_MyRankTxt, rank >= 0);
    show(m_MyScoreTxt, rank >= 0);
    // Ranks count from 0 and places from 1: with a limit of 50, rank 49 gives "50" and rank 50
    // gives "50+". A negative rank hides both texts above.
    const std::string place = rank < maxRankCount ? std::to_string(rank + 1) : std::to_string(maxRankCount) + "+";
    write(m_MyRankTxt, isGuild ? say(UIText::GUILD_PLACE, place) : say(UIText::MY_RANK, place));
    write(m_MyScoreTxt, format("{0}: <color=#ffff00>{1}</color>", say(UIText::COLUMN_SCORE), score));
}

void UIServerBossRankingSubPanel::OnPrizeBtn()
{
    if (!m_RankingRewardPanel) return;
    // The sum works because the boss types in RankingType have to start at ServerBossGuildRank and
    // follow the order of ServerBossRankingType. Reordering either would open the wrong prizes.
    m_RankingRewardPanel->SetupPanel(RankingType(int(RankingType::ServerBossGuildRank) + int(m_PanelType)), 0);
}

// ---- what damage brings

void UIServerBossRewardPanel::SetupPanel()
{
    m_AccDamageList.clear();
    if (const auto event = state().XServerBossEventData)
        for (const AccDamageReward& reward : event->m_AccDamageRewardList) {
            // Rewards for the same damage become one goal with several prizes. Damages of 100, 200
            // and 100 give two goals, the first with two rewards. Goals keep the order in which
            // the event first names them.
            auto goal = std::ranges::find(m_AccDamageList, reward.AccDamage, [](const auto& one) { return one.first; });
            if (goal == m_AccDamageList.end())
                goal = m_AccDamageList.insert(m_AccDamageList.end(), {reward.AccDamage, {}});
            goal->second.push_back(reward);
        }
    // Rounds up, so that a last page that isn't full still counts: with 4 rows to a page, 9 goals
    // make (9 + 3) / 4 = 3 pages. An empty list still has one page, which TurnTo needs for a valid
    // range.
    m_MaxPage = std::max(1, (int(m_AccDamageList.size()) + MAX_DISPLAY_SLOT_COUNT - 1) / MAX_DISPLAY_SLOT_COUNT);
    ShowScore();
    // The score is requested only for a guild and only when no list has brought it yet. ShowScore
    // has already written dashes, which stay if the request fails.
    if (myGuild() && !state().XServerBossGuildRank) start(LoadScore());
    TurnTo(0);
}

void UIServerBossRewardPanel::ShowScore()
{
    const auto ranking = state().XServerBossGuildRank;
    write(m_CurScoreText, say(UIText::GUILD_SCORE, !myGuild() ? say(PopupText::NO_GUILD)
                                                   : ranking  ? std::to_string(ranking->GuildScore)
                                                              : "---"));
}

Task UIServerBossRewardPanel::LoadScore()
{
    Sending<CmdGetXServerBossGuildRank> ranking;
    co_await ranking.send();
    if (ranking.failed()) co_return;
    // Stored in the shared state and not just shown, so the next visit needs no request until
    // Forget clears it.
    state().XServerBossGuildRank = std::make_shared<GetXServerBossGuildRankResult>(ranking.result());
    ShowScore();
}

void UIServerBossRewardPanel::TurnTo(int page)
{
    // A page before the first or after the last becomes the nearest one, so callers may pass the
    // neighbouring number without a check.
    m_PageIndex = std::clamp(page, 0, m_MaxPage - 1);
    UpdatePage();
}

void UIServerBossRewardPanel::UpdatePage()
{
    // Both values are limited to what exists, as the span must not reach past the end. With 9
    // goals and 4 to a page, the third page starts at 8 and takes 1; with no goals it is an empty
    // span at 0.
    const size_t first = std::min(size_t(m_PageIndex * MAX_DISPLAY_SLOT_COUNT), m_AccDamageList.size());
    const size_t count = std::min<size_t>(MAX_DISPLAY_SLOT_COUNT, m_AccDamageList.size() - first);
    m_BfRewardList->Fill<UIRankingRewardSlot>(
        std::span(m_AccDamageList).subspan(first, count), [](UIRankingRewardSlot& row, const auto& goal) {
            row.SetupGoal(goal.second, say(UIText::GOAL_TOTAL_DAMAGE, goal.first));
        });
    // Back to the top, since the new page would otherwise open where the former one was scrolled
    // to.
    m_BfRewardScrollRect->setPosition({0, 1});
    write(m_PageNum, format("{0}/{1}", m_PageIndex + 1, m_MaxPage));
}
