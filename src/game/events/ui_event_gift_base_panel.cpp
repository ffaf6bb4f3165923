/*
 * Joins two gift pages under one tab bar and keeps the screen title and the dots in step with
 * them. ChangePage is both the callback of the tabs and the way the panel opens, so each path sets
 * the title, the tab and the dots.
 */
#include "game/account/events/event_marks.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/tab_bar.h"
#include "texts/PanelTitleText.h"

// Level gifts and the growth fund, on two tabs.
class UIEventGiftBasePanel : public Component {
public:
    void ChangePage(int page)
    {
        UIMiddlePanel::ShowPanelTitle(true, say(page == 0 ? PanelTitleText::LEVEL_GIFTS : PanelTitleText::GROWTH_FUND));
        m_Tabs->Open(page);
        CheckRedPoint();
    }

protected:
    void created() override
    {
        m_Tabs->Name({say(PanelTitleText::TAB_LEVEL_GIFTS), say(PanelTitleText::TAB_GROWTH_FUND)},
                     {this, &UIEventGiftBasePanel::ChangePage});
        follow(this, &UIEventGiftBasePanel::CheckRedPoint, account().recordSimpleGroup);
    }
    // Goes through ChangePage with the tab that is already open, because the title must be set
    // again on each opening.
    void enabled() override { ChangePage(m_Tabs->OpenTab()); }

private:
    void CheckRedPoint()
    {
        m_Tabs->ShowDot(0, EventMarks::levelGifts());
        m_Tabs->ShowDot(1, EventMarks::depositGifts());
    }

    Ref<TabBar> m_Tabs;

    DESCRIBED(UIEventGiftBasePanel, Component)
};
DESCRIBE(UIEventGiftBasePanel) { FIELDS(m_Tabs); }
