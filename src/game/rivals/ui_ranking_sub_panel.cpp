/*
 * Fetches and shows the list of one ranking, together with the player's own place and the buttons
 * that suit it. SetPanelType is the way in: it shows what is held for the type, or clears the
 * list, and then requests what is needed. A reply passes through Receive, which stores it and
 * redraws. The guild variant replaces how rows are kept and drawn, while requests, own place and
 * prizes stay with the base class.
 */
#include "game/rivals/ui_ranking_sub_panel.h"

#include "engine/text/format.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/ranking_commands.h"
#include "game/net/sending.h"
#include "game/prizes/ui_ranking_reward_panel.h"
#include "game/rivals/ui_ranking_slot.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(UIRankingSubPanel)
{
    FIELDS(m_DisplayRankingSlot, m_ScoreColumnText, m_GoPlayText, m_MyRankTxt, m_MyScoreTxt, m_RewardBtn, m_GoPlayBtn,
           m_NoRanking);
    OPTIONAL_FIELDS(m_RankingRewardPanel);
    OPERATIONS(OnRefreshBtn, OnPrizeBtn);
}
DESCRIBE(UIRankingGuildSubPanel) {}

// ---- what differs from ranking to ranking

namespace {
struct Column {
    RankingType type;
    const TextName<>& name;
    const TextName<>* goPlay = nullptr; // label of the button that leads to the mode; null hides it
    bool hasPrizes = false;
};
}

// Null for a type without a row; the panel then has no column title and hides both the play and
// the prize button.
static const Column* columnOf(RankingType type)
{
    using enum RankingType;
    static const Column COLUMNS[] = {
        {DrawEggRank, UIText::COLUMN_EGGS, &UIText::GO_OPEN_EGGS, true},
        {PvpRank, UIText::COLUMN_GUILD_POWER, &UIText::GO_TAKE_IT_ON, true},
        {FortressRank, UIText::COLUMN_BEST_WAVE, &UIText::GO_TAKE_IT_ON, true},
        {RmbRank, UIText::COLUMN_RECHARGED, &UIText::GO_TO_SHOP, true},
        {LevelRank, UIText::COLUMN_LEVEL},
        {StageStarRank, UIText::COLUMN_STARS},
        {BattlePointRank, UIText::COLUMN_POWER},
        {GBFRank, UIText::COLUMN_DAMAGE},
        {GuildBattlePointRank, UIText::COLUMN_POWER},
        {ExpeditionStrikeRank, UIText::COLUMN_RAIDS_WON, &UIText::GO_TAKE_IT_ON},
        {SpecialEventRank, UIText::COLUMN_DAMAGE, &UIText::GO_JOIN_IN, true},
        {SpecialEventHighDamageRank, UIText::COLUMN_BEST_BATTLE, &UIText::GO_JOIN_IN, true},
        {StarWarSpeedRank, UIText::COLUMN_TIME, nullptr, true},
    };
    const auto found = std::ranges::find(COLUMNS, type, &Column::type);
    return found == std::end(COLUMNS) ? nullptr : found;
}

std::string UIRankingSubPanel::GetNameByRankingType(RankingType type)
{
    const Column* column = columnOf(type);
    return column ? say(column->name) : "";
}

// The pattern that a row puts its score into. An empty one leaves the bare number.
static std::string scoreFormat(RankingType type)
{
    if (type == RankingType::StarWarSpeedRank) return "{0}" + say(UIText::SORTIE_SECONDS);
    if (type == RankingType::RmbRank) return say(UIText::YUAN_BEFORE) + "{0}";
    return "";
}

// ---- fetching

void UIRankingSubPanel::SetPanelType(RankingType type)
{
    m_PanelType = type;
    // Rows of the same ranking are shown at once. If they are kept that is all; otherwise they
    // stay visible while a new request runs.
    if (m_CacheType == type) {
        ReloadDisplay();
        if (m_IsKept) return;
    } else {
        // The old rows belong to another ranking and would be misread under the new column title,
        // so they go before the reply arrives.
        m_DisplayRankingSlot->Fill<UIRankingSlot>(std::vector<int>(), [](UIRankingSlot&, int) {});
        show(m_NoRanking, !GameConfig::EnableOnlineMode); // without a server no list will follow
        show(m_MyRankTxt, false);
        show(m_MyScoreTxt, false);
        UpdateOwnerData();
    }
    // Finished requests are removed first. One still in the list would make the check below
    // believe that a reply for this type is on its way, and nothing would be sent.
    std::erase_if(m_Fetches, [](const auto& fetch) { return !HttpCommandExecuter::IsRunning(*fetch); });
    // Going from ranking A to B and back to A while the first request still runs sends no second
    // one for A; its reply is accepted, since the type matches again.
    if (std::ranges::none_of(m_Fetches, [type](const auto& fetch) { return fetch->Data().Type == type; }))
        FetchServerData();
}

void UIRankingSubPanel::FetchServerData()
{
    if (!GameConfig::EnableOnlineMode) return;
    const auto fetch = std::make_shared<CmdGetRankInfo>();
    // The type travels with the request, so that Receive can tell which ranking the reply is for.
    // The refresh button comes here directly and skips the check for a running request.
    fetch->Data().Type = m_PanelType;
    m_Fetches.push_back(fetch);
    HttpCommandExecuter::ExcuteCmd(fetch, {this, [this, fetch] { Receive(*fetch); }});
}

// Drops the reply when the player has changed to another ranking meanwhile.
void UIRankingSubPanel::Receive(CmdGetRankInfo& fetch)
{
    if (fetch.Data().Type != m_PanelType) return;
    // Type, own rank and rows must all be stored before the redraw: UpdateOwnerData leaves out the
    // own place as long as the cached type differs from the shown one.
    m_CacheType = m_PanelType;
    m_CacheMyRank = fetch.Result().MyRank;
    m_IsKept = KeepRows(fetch.Result());
    ReloadDisplay();
}

bool UIRankingSubPanel::KeepRows(const GetRankInfoResult& result)
{
    m_CacheList = result.RankNetGroup;
    // An empty list isn't kept, so the next visit asks again.
    return m_CacheList.GetNetObjectCount() > 0;
}

// ---- what is shown

void UIRankingSubPanel::ReloadDisplay()
{
    UpdateRankList();
    UpdateOwnerData();
}

void UIRankingSubPanel::UpdateRankList()
{
    const auto places = inOrder(m_CacheList);
    const std::string score = scoreFormat(m_PanelType);
    m_DisplayRankingSlot->Fill<UIRankingSlot>(
        places, [&](UIRankingSlot& row, const auto& place) { row.SetupSlot(*place, score); });
    show(m_NoRanking, places.empty());
}

void UIRankingSubPanel::UpdateOwnerData()
{
    const Column* column = columnOf(m_PanelType);
    const std::string name = GetNameByRankingType(m_PanelType);
    write(m_ScoreColumnText, name);
    show(m_GoPlayBtn, column && column->goPlay);
    if (column && column->goPlay) write(m_GoPlayText, say(*column->goPlay));
    show(m_RewardBtn, column && column->hasPrizes);
    // The title and buttons depend on the type alone, but the place and score come from the reply.
    // Until it arrives, those of the former ranking must not be written.
    if (m_CacheType != m_PanelType) return;

    constexpr int MOST = 1000;
    // The server counts from 0, and -1 gives place 0, which hides both texts. Rank 999 is shown as
    // 1000, and rank 1000 as "1000+".
    const int place = m_CacheMyRank.Rank + 1;
    show(m_MyRankTxt, place > 0);
    show(m_MyScoreTxt, place > 0 && m_PanelType != RankingType::PvpRank && m_PanelType != RankingType::LevelRank);
    write(m_MyRankTxt, say(UIText::MY_RANK, place > MOST ? "1000+" : std::to_string(place)));
    write(m_MyScoreTxt, format("{0}: <color=#ffff00>{1}</color>", name, m_CacheMyRank.Score));
}

// ---- prizes

void UIRankingSubPanel::OnPrizeBtn()
{
    if (m_RankingRewardPanel) start(ShowPrizes());
}

Task UIRankingSubPanel::ShowPrizes()
{
    // Copied before the wait, because the player may turn to another ranking before the reply
    // comes. The prizes shown are those that were asked for.
    const RankingType type = m_PanelType;
    Sending<CmdGetRankPrizeInfo> prizes;
    prizes->Type = type;
    co_await prizes.send([] {});
    if (!prizes.failed())
        m_RankingRewardPanel->SetupPanel(type, 0);
    else if (prizes.code())
        popups().Confirm(say(PopupText::SERVER_REFUSED));
}

// ---- guilds

bool UIRankingGuildSubPanel::KeepRows(const GetRankInfoResult& result)
{
    m_GuildCacheList = result.GuildRankNetGroup;
    // Returning false makes SetPanelType send a request on each visit. The stored rows are still
    // shown until the reply replaces them.
    return false;
}

void UIRankingGuildSubPanel::UpdateRankList()
{
    const auto places = inOrder(m_GuildCacheList);
    // The shared pointer itself is passed on, which selects the guild overload of SetupSlot; the
    // base class passes the record behind it.
    m_DisplayRankingSlot->Fill<UIRankingSlot>(places,
                                              [](UIRankingSlot& row, const auto& place) { row.SetupSlot(place); });
    show(m_NoRanking, places.empty());
}
