/*
 * Draws the tab bar and title, then the member, then the body of the open tab, with m_Tab deciding
 * which one that is.
 */
#include "game/roster/member_screen.h"

#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"

DESCRIBE(MemberScreen) { FIELDS(m_Tabs, m_TabBodies); }

void MemberScreen::ShowTab(int tab)
{
    m_Tab = tab;
    Update();
}

std::function<void()> MemberScreen::Remember()
{
    return [this, tab = m_Tab, bringBack = MemberBrowser::Remember()] {
        // Chosen() is not called on this way back, so the remembered tab is not reset to 0.
        bringBack();
        m_Tab = tab;
    };
}

void MemberScreen::OnTabPress(int tab)
{
    if (MayOpen(tab)) ShowTab(tab);
}

void MemberScreen::Redraw(bool byAccount)
{
    std::vector<std::string> names;
    for (const Tab& tab : Tabs()) names.push_back(tab.label);
    m_Tabs->Name(names, {this, &MemberScreen::OnTabPress});
    m_Tabs->Open(m_Tab);
    UIMiddlePanel::ShowPanelTitle(true, Tabs()[size_t(m_Tab)].title);
    // Without the member the tab bodies stay as they were.
    if (!ShowMember(SelectedId())) return;
    for (int i = 0; i < int(m_TabBodies.size()); ++i) show(m_TabBodies[size_t(i)], i == m_Tab);
    FillTab(m_Tab, byAccount);
}
