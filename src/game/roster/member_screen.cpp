#include "game/roster/member_screen.h"

#include "engine/ui/toggle.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_toggle_button.h"

DESCRIBE(MemberScreen) { FIELDS(m_PanelToggleBtnPrefab, m_ToggleGroup, m_TabBodies); }

void MemberScreen::MakeTabs()
{
    if (!m_PanelToggleBtnList.empty()) return;
    const std::vector<Tab> tabs = Tabs();
    for (int tab = 0; tab < int(tabs.size()); ++tab) {
        UIToggleButton& button = SceneObject::copy(*m_PanelToggleBtnPrefab, m_ToggleGroup->object());
        button.object().setOn(true);
        m_PanelToggleBtnList.push_back(&button);
        button.InitToggleBtn(tabs[size_t(tab)].label, m_ToggleGroup.get(),
                             {this, [this, tab](bool isOn) { OnTabSwitched(tab, isOn); }});
    }
}

void MemberScreen::ShowTab(int tab)
{
    m_Tab = tab;
    Update();
}

std::function<void()> MemberScreen::Remember()
{
    return [this, tab = m_Tab, bringBack = MemberBrowser::Remember()] {
        bringBack();
        m_Tab = tab;
    };
}

// Showing a tab switches its button on, too: that is no press.
void MemberScreen::OnTabSwitched(int tab, bool isOn)
{
    if (!isOn || tab == m_Tab) return;
    if (MayOpen(tab))
        ShowTab(tab);
    else
        for (int i = 0; i < int(m_PanelToggleBtnList.size()); ++i)
            m_PanelToggleBtnList[size_t(i)]->SetToggleOn(i == m_Tab);
}

void MemberScreen::ShowDot(int tab, bool isShown)
{
    if (size_t(tab) < m_PanelToggleBtnList.size()) m_PanelToggleBtnList[size_t(tab)]->ShowRedPoint(isShown);
}

void MemberScreen::Redraw(bool byAccount)
{
    MakeTabs();
    for (int i = 0; i < int(m_PanelToggleBtnList.size()); ++i) m_PanelToggleBtnList[size_t(i)]->SetToggleOn(i == m_Tab);
    if (!ShowMember(SelectedId())) return;
    for (int i = 0; i < int(m_TabBodies.size()); ++i) show(m_TabBodies[size_t(i)], i == m_Tab);
    FillTab(m_Tab, byAccount);
    if (UIMiddlePanel* screens = UIMiddlePanel::Instance()) screens->ShowPanelTitle(true, Tabs()[size_t(m_Tab)].title);
}
