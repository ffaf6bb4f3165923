/*
 * Switches between the pages of the player's profile and keeps the tab bar, the customer service
 * panel and the title in step. Every way of choosing a page ends in OpenPage(), which stores the
 * page and redraws only if the panel is active. A page chosen beforehand is therefore kept and
 * drawn by enabled().
 */
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/tab_bar.h"
#include "texts/PanelTitleText.h"

// The first four values double as tab indexes and as indexes into TITLES, so their order must
// match. NON_TAB_CS lies beyond them.
enum class PlAYER_DETAIL_PANEL_TYPE { DETAIL, VIP, OPTION, GIFT_CODE, MAX, NON_TAB_CS };
ENUM_NAMES(PlAYER_DETAIL_PANEL_TYPE, DETAIL, VIP, OPTION, GIFT_CODE, MAX, NON_TAB_CS)

// The player's profile with its tabs: details, VIP rights, options and gift codes. Customer service has no tab.
class UIPlayerDetailPanel : public Component {
public:
    void OpenPage(PlAYER_DETAIL_PANEL_TYPE page)
    {
        m_PanelType = page;
        if (isActiveAndEnabled()) RefreshDetail();
    }
    void SwitchToDetailPanel() { OpenPage(PlAYER_DETAIL_PANEL_TYPE::DETAIL); }
    void SwitchToOptionPanel() { OpenPage(PlAYER_DETAIL_PANEL_TYPE::OPTION); }
    void SwitchToCSPanel() { OpenPage(PlAYER_DETAIL_PANEL_TYPE::NON_TAB_CS); }

protected:
    void enabled() override { RefreshDetail(); }

private:
    void RefreshDetail()
    {
        constexpr TextName<> TITLES[] = {PanelTitleText::MY_PROFILE, PanelTitleText::VIP_RIGHTS,
                                         PanelTitleText::OPTIONS, PanelTitleText::GIFT_CODE};
        std::vector<std::string> names;
        for (const TextName<>& title : TITLES) names.push_back(say(title));
        // The tab index is cast straight to the page: tab 2 opens OPTION.
        m_Tabs->Name(names, {this, [this](int tab) { OpenPage(PlAYER_DETAIL_PANEL_TYPE(tab)); }});
        m_Tabs->Open(int(m_PanelType));
        const bool isHelp = m_PanelType == PlAYER_DETAIL_PANEL_TYPE::NON_TAB_CS;
        m_CSPanel->setOn(isHelp);
        // The help page must be told apart before names is indexed: NON_TAB_CS is 5, while names
        // has only four entries. Any other page has to be one of the four tabs.
        UIMiddlePanel::ShowPanelTitle(true,
                                      isHelp ? say(PanelTitleText::CUSTOMER_SERVICE) : names[size_t(m_PanelType)]);
    }

    PlAYER_DETAIL_PANEL_TYPE m_PanelType = PlAYER_DETAIL_PANEL_TYPE::DETAIL;
    Ref<TabBar> m_Tabs;
    Ref<SceneObject> m_CSPanel;

    DESCRIBED(UIPlayerDetailPanel, Component)
};
DESCRIBE(UIPlayerDetailPanel)
{
    FIELDS(m_Tabs, m_CSPanel);
    OPERATIONS(OpenPage, SwitchToDetailPanel, SwitchToOptionPanel, SwitchToCSPanel);
}
