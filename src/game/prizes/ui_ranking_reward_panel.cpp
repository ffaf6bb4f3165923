/*
 * Shows the prizes of a ranking in a popup, one row per band of places or per goal. SetupPanel
 * looks up title, subtitle and list by the ranking's type, opens the popup and fills it;
 * SetupFactionWarReward does the same with a list from its caller. Rows are drawn from
 * m_RankPrizeDataList and m_ServerBonusCount, so a change to either shows only after SetupList.
 * Guild prizes of the cross-server boss add toggles that change the bonus, and timed egg draws add
 * pages that change the list.
 */
#include "game/prizes/ui_ranking_reward_panel.h"

#include "engine/text/format.h"
#include "engine/ui/toggle.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/ranking_records.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_status_data.h"
#include "game/net/guild_manager.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/place_mark.h"
#include "game/ui/widgets/tab_bar.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PanelTitleText.h"
#include "texts/UIText.h"

DESCRIBE(UIRankingRewardSlot) { FIELDS(m_RankIcon, m_ScoreText, m_ItemIconList); }
DESCRIBE(UIRankingRewardPanel)
{
    FIELDS(m_RankingRewardList, m_RankingTitle, m_RefreshTimeText, m_ServerBossRankObj, m_NoPrizes,
           m_ServerBossRewardTextList, m_RewardToggleList, m_TimedDrawEggRankObj);
    OPERATIONS(OnRewardTogglePress);
}

// ---- a row

void UIRankingRewardSlot::SetupSlot(const RankPrizeData& prize, int qtyBonusCount)
{
    // A row shows either a band of places or a goal. Each setup clears the other's part, since the
    // list may use a row again.
    write(m_ScoreText, "");
    m_RankIcon->ShowBand(prize.RankFrom, prize.RankTo);
    SetupItemIconList(prize.ResourceDataList, qtyBonusCount);
}

void UIRankingRewardSlot::SetupGoal(const std::vector<ResourceData>& rewards, const std::string& goal)
{
    m_RankIcon->Hide();
    write(m_ScoreText, goal);
    SetupItemIconList(rewards, 0);
}

void UIRankingRewardSlot::SetupItemIconList(const std::vector<ResourceData>& rewards, int qtyBonusCount)
{
    m_ItemIconList->Fill<UIInvItemSlot>(rewards, [=](UIInvItemSlot& slot, const ResourceData& reward) {
        // The bonus is only handed on to the item slot; the quantities in the reward stay as they
        // are.
        slot.SetItemInfo(&reward, true, false, false, qtyBonusCount);
    });
}

// ---- where prizes stand, and what is said over them

static std::string eventPrizes()
{
    const auto event = state().SpecialEventStageData;
    // Without an event the title is still written, with an empty name in it.
    return say(UIText::EVENT_PRIZES, event ? event->Name : "");
}

static std::vector<RankPrizeData> frontPrizes()
{
    const auto front = GuildManager::I()->BattleFrontSetting;
    if (!front) return {};
    std::vector<RankPrizeData> prizes(3);
    int place = 0;
    for (const auto* rewards :
         {&front->m_DamageRankRewardOne, &front->m_DamageRankRewardTwo, &front->m_DamageRankRewardThree}) {
        // The index is taken before the increment and the place after it: the first list goes to
        // prizes[0] with place 1, the third to prizes[2] with place 3. Each band is a single
        // place.
        RankPrizeData& prize = prizes[size_t(place++)];
        prize.RankFrom = prize.RankTo = place;
        prize.ResourceDataList = *rewards;
    }
    return prizes;
}

// The pointer to member chooses between the guild list and the solo list of the same event. No
// event gives an empty list, for which the panel shows m_NoPrizes.
static std::vector<RankPrizeData> crossPrizes(std::vector<RankPrizeData> XServerBossEventData::*list)
{
    const auto event = state().XServerBossEventData;
    return event ? (*event).*list : std::vector<RankPrizeData>();
}

namespace {
// The subtitle has a default, so an entry with two values says that prizes come by mail. An entry
// that wants no subtitle must pass "" itself.
struct Prizes {
    std::string title;
    std::vector<RankPrizeData> list;
    std::string subtitle = say(UIText::PRIZES_BY_MAIL);
};
}

static Prizes prizesOf(RankingType type)
{
    const RuntimeDataManager& now = state();
    switch (type) {
    case RankingType::DrawEggRank: return {say(UIText::DOCKYARD_EGG_PRIZES), now.DrawEggRankPrizeList, ""};
    case RankingType::TimedDrawEggRank: return {say(UIText::EGG_PRIZES), now.TimedDrawEggRankPrizeList, ""};
    case RankingType::PvpRank: return {say(UIText::ARENA_PRIZES), now.PvpRankPrizeList};
    case RankingType::FortressRank: return {say(UIText::FORTRESS_PRIZES), now.FortressRankPrizeList};
    case RankingType::RmbRank: return {say(UIText::RECHARGE_PRIZES), now.RmbRankPrizeList, say(UIText::BY_RECHARGE)};
    case RankingType::GBFRank: return {say(UIText::GUILD_FRONT_PRIZES), frontPrizes(), say(UIText::TOP_THREE_DAMAGE)};
    case RankingType::SpecialEventRank:
        return {eventPrizes(), now.SpecialEventRankPrizeList, say(UIText::PRIZES_AFTER_EVENT)};
    case RankingType::SpecialEventHighDamageRank:
        return {eventPrizes(), now.SpecialEventHighDamageRankPrizeList, say(UIText::PRIZES_AFTER_EVENT)};
    case RankingType::ServerBossGuildRank:
        return {say(UIText::CROSS_BOSS_GUILD_PRIZES), crossPrizes(&XServerBossEventData::m_GuildRankRewardList),
                say(UIText::PRIZES_WHEN_OVER)};
    case RankingType::ServerBossPlayerRank:
        return {say(UIText::CROSS_BOSS_PLAYER_PRIZES), crossPrizes(&XServerBossEventData::m_SoloRankRewardList),
                say(UIText::PRIZES_WHEN_OVER)};
    case RankingType::StarWarSpeedRank: return {say(UIText::SORTIE_PRIZES), now.StarWarSpeedRankPrizeList};
    // An unlisted ranking gets no title and no rows, but still the default subtitle.
    default: return {};
    }
}

// Members of the first, second and third guild get these percentages.
static int modifierOf(size_t place)
{
    const auto event = state().XServerBossEventData;
    if (!event) return 0;
    // Places count from 0, and every place after the second gets the third guild's percentage.
    return place == 0   ? event->GuildRankOneModifier
           : place == 1 ? event->GuildRankTwoModifier
                        : event->GuildRankThreeModifier;
}

// ---- the popup

void UIRankingRewardPanel::Open(const std::string& title, const std::string& subtitle)
{
    object().need<UIPopupFadePanel>()->FadeInPanel();
    write(m_RankingTitle, title);
    write(m_RefreshTimeText, subtitle);
}

void UIRankingRewardPanel::SetupPanel(RankingType type, int serverBonus)
{
    const Prizes prizes = prizesOf(type);
    // The login settings may be missing, or may have no entry for this ranking; then the subtitle
    // from prizesOf is used.
    const DisplayRankSetting* setting =
        state().GameLoginSetting ? state().GameLoginSetting->GetDisplayRankSetting(type) : nullptr;
    const bool hasOwnWords = setting && setting->IsDisplay && !setting->PrizeTitle.empty();
    const bool isOfGuilds = type == RankingType::ServerBossGuildRank, isOfEggs = type == RankingType::TimedDrawEggRank;
    Open(prizes.title, hasOwnWords ? setting->PrizeTitle : prizes.subtitle);
    m_RankPrizeDataList = prizes.list;
    // For most rankings this is the bonus that the rows pass to their item slots. For timed egg
    // draws the same argument is the number of the page to open, and OpenEggPage sets the member
    // again.
    m_ServerBonusCount = serverBonus;
    show(m_TimedDrawEggRankObj, isOfEggs);
    show(m_ServerBossRankObj, isOfGuilds);
    show(m_RefreshTimeText, !isOfGuilds);
    if (isOfGuilds)
        for (size_t place = 0; place < m_RewardToggleList.size(); ++place) {
            // Starts with no guild chosen. The texts are indexed along with the toggles, so there
            // must be at least as many of them.
            m_RewardToggleList[place]->setOn(false);
            write(m_ServerBossRewardTextList[place], say(UIText::GUILD_PLACE_SHARE, int(place) + 1, modifierOf(place)));
        }
    // Egg draws don't fill the list here, because OpenEggPage chooses what goes into it.
    if (!isOfEggs) return SetupList();
    // The tabs report their presses to OpenEggPage, the same method that opens the first page
    // below.
    m_TimedDrawEggRankObj->Name({say(PanelTitleText::EGG_PRIZES_BY_PLACE), say(PanelTitleText::EGG_PRIZES_OWN_DRAWS),
                                 say(PanelTitleText::EGG_PRIZES_ALL_DRAWS)},
                                {this, &UIRankingRewardPanel::OpenEggPage});
    OpenEggPage(serverBonus);
}

void UIRankingRewardPanel::SetupFactionWarReward(const std::vector<RankPrizeData>& list)
{
    Open(say(UIText::FACTION_WAR_PRIZES), say(UIText::PRIZES_WHEN_OVER));
    m_RankPrizeDataList = list;
    m_ServerBonusCount = 0;
    // The popup may have shown another ranking before, so its extra parts are hidden and the line
    // that the guild prizes hide is brought back.
    show(m_TimedDrawEggRankObj, false);
    show(m_ServerBossRankObj, false);
    show(m_RefreshTimeText, true);
    SetupList();
}

void UIRankingRewardPanel::SetupList()
{
    // Shown or hidden on each fill, so the notice goes away again when a later list has prizes.
    show(m_NoPrizes, m_RankPrizeDataList.empty());
    m_RankingRewardList->Fill<UIRankingRewardSlot>(
        m_RankPrizeDataList,
        [this](UIRankingRewardSlot& row, const RankPrizeData& prize) { row.SetupSlot(prize, m_ServerBonusCount); });
}

void UIRankingRewardPanel::OnRewardTogglePress()
{
    // Takes the first toggle that is on. The second one has index 1 and gives the second guild's
    // percentage; with none on, the bonus is 0. The prizes stay the same and only their bonus
    // changes.
    const auto chosen = std::ranges::find_if(m_RewardToggleList, [](const auto& toggle) { return toggle->isOn(); });
    m_ServerBonusCount =
        chosen == m_RewardToggleList.end() ? 0 : modifierOf(size_t(chosen - m_RewardToggleList.begin()));
    SetupList();
}

// ---- egg draws have three lists: by place, by own draws, by all players' draws

void UIRankingRewardPanel::OpenEggPage(int page)
{
    // Marks the tab here as well, since SetupPanel also calls this without a press.
    m_TimedDrawEggRankObj->Open(page);
    if (page == 0) {
        m_ServerBonusCount = 0;
        m_RankPrizeDataList = state().TimedDrawEggRankPrizeList;
        return SetupList();
    }
    const auto& events = state().TimedDrawEggDataList;
    const auto event = std::ranges::find_if(events, [](const auto& one) { return one->IsRunning(); });
    if (event == events.end()) return;
    m_ServerBonusCount = page;
    // Page 1 has the prizes for the player's own draws, page 2 those for the draws of all players.
    // Each list comes with the group that applies to it.
    if (page == 1)
        SetupList((*event)->PlayerDrawCountBonusPrizes, (*event)->PlayerDrawCountBonusGroupId);
    else
        SetupList((*event)->ServerDrawCountBonusPrizes, (*event)->ServerDrawCountBonusGroupId);
}

void UIRankingRewardPanel::SetupList(const std::vector<TimedDrawEggBonusPrizeData>& prizes, int groupId)
{
    // Gathers prizes with the same draw count into one row. Counts 10, 50, 10 with prizes A, B, C
    // give two rows: 10 with A and C, then 50 with B.
    std::vector<std::pair<int, std::vector<ResourceData>>> steps; // in the order in which they first come
    for (const TimedDrawEggBonusPrizeData& prize : prizes) {
        if (prize.GroupId != groupId) continue;
        auto step = std::ranges::find(steps, prize.DrawCount, &decltype(steps)::value_type::first);
        // Uses the iterator that insert returns, because growing the vector makes the old one
        // invalid.
        if (step == steps.end()) step = steps.insert(steps.end(), {prize.DrawCount, {}});
        step->second.push_back(prize);
    }
    show(m_NoPrizes, steps.empty());
    // Goes straight to SetupGoal, so these rows get no bonus and m_RankPrizeDataList is left
    // alone.
    m_RankingRewardList->Fill<UIRankingRewardSlot>(steps, [](UIRankingRewardSlot& row, const auto& step) {
        row.SetupGoal(step.second, format("{0}{1}", step.first, say(UIText::DRAWS_AFTER)));
    });
}
