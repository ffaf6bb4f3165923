/*
 * Shows up to four payment and spending activities as tabs of one screen. timedPages builds a new
 * snapshot from state() at each call, and the order of its entries is the tab index that
 * ChangePage, AutoPage and UpdatePage share. On creation the panel names the tabs, has UpdatePage
 * follow the records and the day, and chooses a first page; each enabling then opens the page kept
 * in m_PageType. When nothing runs any more, UpdatePage leaves the screen.
 */
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/tab_bar.h"
#include "game/ui/widgets/ui_toggle_button.h"
#include "texts/PanelTitleText.h"

// ---- payments and spending, in all and today

struct TimedPage {
    TextName<> title;
    bool isRunning = false, canReward = false;
};

template<class Activity>
static TimedPage pageOf(const TextName<>& title, const std::shared_ptr<Activity>& activity)
{
    // A missing activity counts as neither running nor claimable, so its tab is hidden and has no
    // dot.
    return {title, activity && activity->IsRunning(), activity && activity->CanReward()};
}

static std::vector<TimedPage> timedPages()
{
    return {pageOf(PanelTitleText::RECHARGE_IN_ALL, state().AccumulatePaymentData),
            pageOf(PanelTitleText::RECHARGE_TODAY, state().DailyPaymentData),
            pageOf(PanelTitleText::SPENDING_IN_ALL, state().AccumulatePibocoinUsageData),
            pageOf(PanelTitleText::SPENDING_TODAY, state().DailyPibocoinUsageData)};
}

// Four activities on a screen of their own, each with a tab while it runs.
class UITimedEventBasePanel : public Component {
public:
    void ChangePage(int type)
    {
        m_PageType = type;
        UIMiddlePanel::ShowPanelTitle(true, say(timedPages()[size_t(type)].title));
        UpdatePage();
    }

protected:
    void created() override
    {
        std::vector<std::string> names;
        for (const TimedPage& page : timedPages()) names.push_back(say(page.title));
        m_Tabs->Name(names, {this, &UITimedEventBasePanel::ChangePage});
        follow(this, &UITimedEventBasePanel::UpdatePage, account().recordSimpleGroup, today());
        AutoPage();
    }
    void enabled() override { ChangePage(m_PageType); }

private:
    // Opens a running activity; those over several days before those of one day.
    void AutoPage()
    {
        const std::vector<TimedPage> pages = timedPages();
        // Positions 0 and 2 are the totals, 1 and 3 the pages of today: if only 1 and 2 run, 2
        // opens. If none runs, m_PageType keeps its value.
        for (const int type : {0, 2, 1, 3})
            if (pages[size_t(type)].isRunning) return void(m_PageType = type);
    }
    void UpdatePage()
    {
        const std::vector<TimedPage> pages = timedPages();
        const bool isAnyRunning = std::ranges::any_of(pages, &TimedPage::isRunning);
        for (size_t i = 0; i < pages.size(); ++i) {
            // Needs a button in the tab bar for each entry of timedPages, in the same order.
            m_Tabs->Buttons()[i]->object().setOn(pages[i].isRunning);
            m_Tabs->ShowDot(int(i), pages[i].canReward);
        }
        m_Tabs->Open(isAnyRunning ? m_PageType : -1);
        if (!isAnyRunning) UIMiddlePanel::LeavePanel(object().getAbove<UIFadePanel>());
    }

    int m_PageType = 0;

    Ref<TabBar> m_Tabs;

    DESCRIBED(UITimedEventBasePanel, Component)
};
DESCRIBE(UITimedEventBasePanel) { FIELDS(m_Tabs); }
