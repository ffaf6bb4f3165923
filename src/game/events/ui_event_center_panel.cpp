/*
 * Runs the event centre: it lists the offered pages as tabs, shows one page at a time and reacts
 * when events begin or end. Tab presses and openings go through ChangeEventPage, which settles the
 * page type, notes its season, switches the page on and redraws the tabs. A task then compares the
 * offered pages with m_Listed and the season with m_Season once a second. Both members must
 * therefore be updated whenever tabs or pages are drawn.
 */
#include "game/events/ui_event_center_panel.h"

#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/events/prize_game.h"
#include "game/net/net_request_manager.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PanelTitleText.h"

DESCRIBE(EventTab)
{
    FIELDS(m_Name, m_Dot, m_Mark, m_Button);
    OPERATIONS(OnPress);
}
DESCRIBE(UIEventCenterPanel::Page) { FIELDS(types, page); }
DESCRIBE(UIEventCenterPanel)
{
    FIELDS(m_EventTitle, m_Over, m_Tabs, m_Pages);
    OPERATIONS(setPageType, SetRestrictedPanelType, Close, GoTo);
}

// ---- a tab

void EventTab::Show(const EventPage& page, bool isOpen, bool isLocked)
{
    m_Type = page.type;
    // Two pages are called "Egg event". Their tabs must be told apart.
    write(m_Name, say(page.type == EventCenterPanelType::TimedDrawEggEvent   ? PanelTitleText::EGG_EVENT_RACE
                      : page.type == EventCenterPanelType::DrawEggEventPanel ? PanelTitleText::EGG_EVENT_DOCK
                                                                             : page.title));
    m_Dot->setOn(page.hasDot);
    m_Mark->setOn(isOpen);
    m_Button->setInteractable(!isLocked);
}

// The tab finds its centre among the objects above it, so it must lie below one in the layout.
void EventTab::OnPress() { object().getAbove<UIEventCenterPanel>()->ChangeEventPage(m_Type); }

// ---- the centre

void UIEventCenterPanel::created()
{
    follow(this, &UIEventCenterPanel::ShowTabs, account().recordSimpleGroup, today(), account().statusInfo, player(),
           account().itemGroup, account().oldHandStatusInfo, account().oldHandReturnMissionGroup);
}

void UIEventCenterPanel::enabled()
{
    // Taking the restriction resets it to Max, so it holds for this opening only. m_OnlyPage keeps
    // it until the next one.
    m_OnlyPage = std::exchange(m_restrictedPanel, EventCenterPanelType::Max);
    ChangeEventPage(m_PageType);
    // Scrolls to the open tab, which may be far down the list.
    const std::vector<EventPage> pages = offered();
    // Searched after ChangeEventPage, which may have replaced m_PageType by the first offered
    // page.
    const auto open = std::ranges::find(pages, m_PageType, &EventPage::type) - pages.begin();
    // Position 1 is the top and 0 the bottom: the third of five tabs gives 1 - 2/4 = 0.5. A single
    // tab is left out, as it would divide by zero.
    if (pages.size() > 1)
        m_Tabs->object().getAbove<UIScrollView>()->setPosition({0, 1 - float(open) / float(pages.size() - 1)});
    start(WatchTheClock());
}

void UIEventCenterPanel::disabled()
{
    for (const Page& page : m_Pages) show(page.page, false);
}

const UIEventCenterPanel::Page* UIEventCenterPanel::pageOf(EventCenterPanelType type) const
{
    // A type with tiers belongs to the page whose type list is empty; any other type must be
    // listed by its page. The first match wins.
    const auto found = std::ranges::find_if(m_Pages, [=, hasTiers = tierActivityOf(type) != nullptr](const Page& page) {
        return hasTiers ? page.types.empty() : std::ranges::count(page.types, type) > 0;
    });
    return found == m_Pages.end() ? nullptr : &*found;
}

std::vector<EventPage> UIEventCenterPanel::offered() const
{
    std::vector<EventPage> pages = eventPages();
    std::erase_if(pages, [this](const EventPage& page) { return !pageOf(page.type); });
    return pages;
}

// A page that is not there (any more) gives way to the first one.
void UIEventCenterPanel::ChangeEventPage(EventCenterPanelType type)
{
    const std::vector<EventPage> pages = offered();
    if (pages.empty()) return;
    const auto wanted = std::ranges::find(pages, type, &EventPage::type);
    const EventPage& chosen = wanted == pages.end() ? pages.front() : *wanted;
    m_PageType = chosen.type;
    m_Season = runningSince(chosen.type);
    write(m_EventTitle, say(chosen.title));
    const Page* page = pageOf(chosen.type);
    // The other pages go off before the chosen one comes on, so two are not shown at once.
    for (const Page& other : m_Pages)
        if (&other != page) other.page->setOn(false);
    m_Over->setOn(false);
    page->page->setOn(true);
    // Sent after the page is on, so a page that serves several types learns which one to show.
    page->page->send("SetupPage", int(chosen.type));
    ShowTabs();
}

void UIEventCenterPanel::ShowTabs()
{
    const std::vector<EventPage> pages = offered();
    // Remembers the types in tab order; the watch redraws the tabs when this list no longer
    // matches.
    m_Listed.clear();
    for (const EventPage& page : pages) m_Listed.push_back(page.type);
    m_Tabs->Fill<EventTab>(pages, [this](EventTab& tab, const EventPage& page) {
        // Max stands for no restriction. Otherwise every tab but the permitted one is locked.
        const bool isLocked = m_OnlyPage != EventCenterPanelType::Max && m_OnlyPage != page.type;
        tab.Show(page, page.type == m_PageType, isLocked);
    });
}

// A show, or an answer that the page itself tells, must not be cut off.
static bool isBusy(const SceneObject& page)
{
    const auto* game = page.get<PrizeGame>();
    return (game && game->IsPlaying()) || NetRequestManager::I()->isWaitingRequest();
}

// Events begin and end while their page is open. One that is over is covered; one that has begun anew, perhaps with
// other prizes, is set up again.
Task UIEventCenterPanel::WatchTheClock()
{
    for (;; co_await realSeconds(1)) {
        if (!std::ranges::equal(offered(), m_Listed, {}, &EventPage::type)) ShowTabs();
        const std::string season = runningSince(m_PageType);
        SceneObject& page = *pageOf(m_PageType)->page;
        // While the page is busy m_Season stays as it was, so the change is noticed again a second
        // later and handled once the page is free.
        if (season == m_Season || isBusy(page)) continue;
        // Switched off even if the event has begun anew: ChangeEventPage then switches it on
        // again, which makes the page set itself up with the new data.
        page.setOn(false);
        m_Season = season;
        // An empty season means the event is over, and the cover takes the page's place. A new
        // season reopens the page instead.
        m_Over->setOn(season.empty());
        if (!season.empty()) ChangeEventPage(m_PageType);
    }
}

void UIEventCenterPanel::GoTo(const std::string& way)
{
    Close();
    UIMiddlePanel::Instance()->GoTo(way);
}
