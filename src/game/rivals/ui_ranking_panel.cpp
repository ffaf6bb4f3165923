/*
 * Shows one ranking at a time on a screen with a column of tabs. Each change of page starts from
 * the authored list, applies the server's settings and the state of the special event, and falls
 * back to the first tab when the wanted one is absent. The result decides the tabs, the screen
 * title and which of two lists, for players or for guilds, is told its type and shown. Opening the
 * screen and pressing a tab both go through ChangeRankingPage, so the tabs are worked out afresh
 * each time. The play button looks up the same table that names the pages, checks level and event
 * dates, and then goes to the mode's screen.
 */
#include "engine/device/log.h"
#include "engine/object/static.h"
#include "engine/ui/scroll_view.h"
#include "game/account/battles/ranking_records.h"
#include "game/account/events/activity_records.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/account/server_status_data.h"
#include "game/core/config/game_config.h"
#include "game/rivals/ui_ranking_sub_panel.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/tab_bar.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"

#include <set>

// All rankings, with a tab for each. The server can add and remove tabs; the special event's rankings are only there
// during the event.
class UIRankingPanel : public Component, public IRankingPages {
public:
    void ChangeRankingPage(RankingType rT) override;
    static std::string GetNameByRankingType(RankingType type);

    void OnGoPlayBtnPressed();
    void OnUpBtnPress();
    void OnDownBtnPress();
    void OnScrollMove(const Vector2& pos);

protected:
    void enabled() override;

private:
    void UpdateToggleBtn();
    void OpenTab(int tab);
    void Scroll(float steps);

    RankingType m_PageType = RankingType::PvpRank; // remembered for the next visit
    // The tabs as now shown, in their order. OpenTab uses the number of the pressed tab as an
    // index here, so the tab bar must be named again whenever this changes.
    std::vector<RankingType> m_RealDisplayPanelArray;

    // ---- authored
    std::vector<RankingType> m_ShowPanelArray;
    Ref<TabBar> m_ToggleBtnList;
    Ref<UIRankingSubPanel> m_SubPanel, m_GuildSubPanel;
    Ref<UIScrollView> m_ScrollRect;
    Ref<SceneObject> m_UpBtn, m_DownBtn;

    DESCRIBED(UIRankingPanel, Component)
};

DESCRIBE(UIRankingPanel)
{
    FIELDS(m_ShowPanelArray, m_PageType, m_ToggleBtnList, m_SubPanel, m_GuildSubPanel, m_ScrollRect, m_UpBtn,
           m_DownBtn);
    OPERATIONS(OnGoPlayBtnPressed, OnUpBtnPress, OnDownBtnPress, OnScrollMove);
}

// ---- what differs from ranking to ranking

namespace {
struct Page {
    RankingType type;
    const TextName<>* name; // null: the event's name
    // Empty for rankings that lead nowhere; OnGoPlayBtnPressed then does nothing.
    const char* screen = "";
    int level = 0; // required to go there
};
}

// Finds the fixed facts about a ranking. The pointer leads into a static table and so stays valid;
// it is null for a type without a row, which callers have to check.
static const Page* pageOf(RankingType type)
{
    using enum RankingType;
    constexpr int EVENT = GameConfig::EVENT_BATTLE_FRONT_LV_LIMIT;
    static const Page PAGES[] = {
        {DrawEggRank, &PanelTitleText::EGG_RANKING, "DrawEggPanel"},
        {PvpRank, &PanelTitleText::ARENA, "ColiseumPanel", GameConfig::PVP_LV_LIMIT},
        {FortressRank, &PanelTitleText::FORTRESS, "FortressPanel", GameConfig::FORTRESS_LV_LIMIT},
        {RmbRank, &PanelTitleText::RECHARGE_RANKING, "ShopPanel.UpdateDisplay 0"},
        {LevelRank, &PanelTitleText::LEVEL_RANKING},
        {StageStarRank, &PanelTitleText::STAR_RANKING},
        {BattlePointRank, &PanelTitleText::POWER_RANKING},
        {GBFRank, &PanelTitleText::GUILD_FRONT_RANKING},
        {GuildBattlePointRank, &PanelTitleText::GUILD_POWER_RANKING},
        {ExpeditionStrikeRank, &PanelTitleText::RAID_RANKING, "ExpeditionPanel"},
        {SpecialEventRank, nullptr, "EventBattleFrontPanel", EVENT},
        {SpecialEventHighDamageRank, &PanelTitleText::BEST_BATTLE_RANKING, "EventBattleFrontPanel", EVENT},
        {StarWarSpeedRank, &PanelTitleText::STAR_SORTIE, "StarWarPanel"},
    };
    const auto found = std::ranges::find(PAGES, type, &Page::type);
    return found == std::end(PAGES) ? nullptr : found;
}

static bool isOfEvent(RankingType type)
{
    return type == RankingType::SpecialEventRank || type == RankingType::SpecialEventHighDamageRank;
}

std::string UIRankingPanel::GetNameByRankingType(RankingType type)
{
    const Page* page = pageOf(type);
    if (!page) return "";
    if (page->name) return say(*page->name);
    // The event can be gone while its type is still asked for, which gives an empty name.
    return state().SpecialEventStageData ? state().SpecialEventStageData->Name : "";
}

// The layout's pages with those that the server adds or removes.
static std::vector<RankingType> visiblePages(std::vector<RankingType> pages)
{
    // Without login settings the loop runs over an empty list and the authored pages stay as they
    // are.
    const auto settings = state().GameLoginSetting;
    for (const DisplayRankSetting& setting : settings ? settings->RankSettingList : std::vector<DisplayRankSetting>()) {
        // The server sends rankings by their enumerator names, so a newer server may send one that
        // has no value here. Such a setting is skipped and the rest still count.
        const std::optional<int64_t> value = enumerationOf(RankingType()).valueOf(setting.RankingType);
        if (!value) {
            // The set outlives the call because the tabs are worked out at each page change;
            // without it the same warning would be logged again every time.
            static Static<std::set<std::string>> s_Told;
            if (s_Told->insert(setting.RankingType).second)
                Log::warning("The server speaks of a ranking that this game does not know: " + setting.RankingType);
            continue;
        }
        // The search runs on the list as the earlier settings left it. A page that is already
        // there isn't added twice, a new one goes to the end, and hiding an absent one changes
        // nothing.
        const auto page = std::ranges::find(pages, RankingType(*value));
        if (setting.IsDisplay && page == pages.end()) pages.push_back(RankingType(*value));
        if (!setting.IsDisplay && page != pages.end()) pages.erase(page);
    }
    const auto event = state().SpecialEventStageData;
    // This comes after the settings, so that the server's wish to display an event ranking can't
    // bring its tab back while there is no event.
    if (!event || event->Id == 0) std::erase_if(pages, isOfEvent);
    return pages;
}

// ---- pages

void UIRankingPanel::enabled() { ChangeRankingPage(m_PageType); }

// The tabs come first, because the choice of page, the highlighted tab and the title all depend on
// them. If the remembered page has lost its tab, the first one is taken and remembered instead.
// With no pages at all m_PageType is left alone, the title is empty and both lists stay hidden.
void UIRankingPanel::ChangeRankingPage(RankingType rT)
{
    m_RealDisplayPanelArray = visiblePages(m_ShowPanelArray);
    const auto& pages = m_RealDisplayPanelArray;
    if (!pages.empty()) m_PageType = std::ranges::count(pages, rT) ? rT : pages[0];
    UpdateToggleBtn();
    if (object().isActive()) // the page may be chosen before the screen opens
        UIMiddlePanel::ShowPanelTitle(true, pages.empty() ? "" : GetNameByRankingType(m_PageType));
    show(m_SubPanel, false);
    show(m_GuildSubPanel, false);
    if (pages.empty()) return;
    const Ref<UIRankingSubPanel>& list = isOfGuilds(m_PageType) ? m_GuildSubPanel : m_SubPanel;
    list->SetPanelType(m_PageType);
    show(list, true);
}

void UIRankingPanel::UpdateToggleBtn()
{
    std::vector<std::string> names;
    for (RankingType type : m_RealDisplayPanelArray) names.push_back(GetNameByRankingType(type));
    // ChangeRankingPage has already made sure that m_PageType is among the tabs. With no tabs the
    // search ends at the beginning, which gives 0.
    const auto chosen = std::ranges::find(m_RealDisplayPanelArray, m_PageType) - m_RealDisplayPanelArray.begin();
    m_ToggleBtnList->Open(int(chosen));
    m_ToggleBtnList->Name(names, {this, &UIRankingPanel::OpenTab});
}

void UIRankingPanel::OpenTab(int tab) { ChangeRankingPage(m_RealDisplayPanelArray[size_t(tab)]); }

// ---- the column of tabs

void UIRankingPanel::Scroll(float steps)
{
    // One press moves by one tab's share of the range from 0 to 1: with 5 tabs that is 0.2, so 0.9
    // goes up to 1 and not to 1.1. The minimum of 1 avoids a division by zero when there are no
    // tabs.
    const float step = steps / float(std::max<size_t>(m_RealDisplayPanelArray.size(), 1));
    m_ScrollRect->setPosition({0, std::clamp(m_ScrollRect->position().y + step, 0.0f, 1.0f)});
}

void UIRankingPanel::OnUpBtnPress() { Scroll(1); }
void UIRankingPanel::OnDownBtnPress() { Scroll(-1); }

void UIRankingPanel::OnScrollMove(const Vector2& pos)
{
    // Position 1 is the top and 0 the bottom, so an arrow disappears once there is nothing further
    // in its direction.
    show(m_UpBtn, pos.y < 1);
    show(m_DownBtn, pos.y > 0);
}

// ---- where one earns a place

// Why the special event can't be entered; null when it can.
static const TextName<>* eventIsClosed()
{
    const auto event = state().SpecialEventStageData;
    if (!event) return &PopupText::EVENT_NOT_STARTED;
    // An event without a start time has no limits at all, and its end time isn't looked at. With a
    // start time, a missing end time counts as not started. Both limits are inclusive.
    if (event->StartTime.empty()) return nullptr;
    const Date now = serverTime();
    if (readServerDate(event->StartTime).value_or(Date()) > now || event->EndTime.empty())
        return &PopupText::EVENT_NOT_STARTED;
    return readServerDate(event->EndTime).value_or(Date()) < now ? &PopupText::EVENT_OVER : nullptr;
}

void UIRankingPanel::OnGoPlayBtnPressed()
{
    const Page* page = pageOf(m_PageType);
    if (!page || !*page->screen) return;
    const TextName<>* closed = nullptr;
    // The level is checked before the event's dates, so a player below the level is told about the
    // level even when the event is closed.
    if (player().Level < page->level)
        popups().Confirm(say(PopupText::OPENS_AT_LEVEL, page->level));
    else if (isOfEvent(m_PageType) && (closed = eventIsClosed()))
        popups().Confirm(say(*closed));
    else
        UIMiddlePanel::Instance()->GoTo(page->screen);
}
