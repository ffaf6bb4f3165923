#include "game/roster/member_screen.h"

#include "engine/ui/toggle.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/swipe_controller.h"
#include "game/ui/widgets/ui_toggle_button.h"

#include <algorithm>

DESCRIBE(MemberScreen)
{
    FIELDS(m_PanelToggleBtnPrefab, m_ToggleGroup, m_TabBodies);
    OPTIONAL_FIELDS(m_SwipeController);
    OPERATIONS(OnLeftBtnPress, OnRightBtnPress);
}

void MemberScreen::created()
{
    if (!m_SwipeController) return;
    m_SwipeController->OnLeftCallFunc.add(this, &MemberScreen::OnRightBtnPress);
    m_SwipeController->OnRightCallFunc.add(this, &MemberScreen::OnLeftBtnPress);
}

// ---- who is shown

void MemberScreen::Select(int id) { Select(id, OwnList()); }

void MemberScreen::Select(int id, const std::vector<int>& browseList)
{
    m_BrowseList = browseList;
    const auto found = std::ranges::find(m_BrowseList, id);
    m_Place = found == m_BrowseList.end() ? 0 : int(found - m_BrowseList.begin());
    m_SelectedId = id;
    ShowTab(0);
}

void MemberScreen::Browse(int step)
{
    const int count = int(m_BrowseList.size());
    m_Place = count ? (m_Place + step + count) % count : 0;
    m_SelectedId = count ? m_BrowseList[size_t(m_Place)] : 0;
    Redraw();
}

// ---- tabs

void MemberScreen::MakeTabs()
{
    if (!m_PanelToggleBtnList.empty()) return;
    const std::vector<Tab> tabs = Tabs();
    for (int tab = 0; tab < int(tabs.size()); ++tab) {
        UIToggleButton& button = SceneObject::copy(*m_PanelToggleBtnPrefab, m_ToggleGroup->object());
        button.object().setOn(true);
        m_PanelToggleBtnList.push_back(&button);
        button.InitToggleBtn(tabs[size_t(tab)].label, m_ToggleGroup.get(), {this, [this, tab](bool isOn) { OnTabSwitched(tab, isOn); }});
    }
}

void MemberScreen::ShowTab(int tab)
{
    m_Tab = tab;
    Redraw();
}

// Showing a tab switches its button on, too: that is no press.
void MemberScreen::OnTabSwitched(int tab, bool isOn)
{
    if (!isOn || tab == m_Tab) return;
    if (MayOpen(tab))
        ShowTab(tab);
    else
        for (int i = 0; i < int(m_PanelToggleBtnList.size()); ++i) m_PanelToggleBtnList[size_t(i)]->SetToggleOn(i == m_Tab);
}

void MemberScreen::ShowDot(int tab, bool isShown)
{
    if (size_t(tab) < m_PanelToggleBtnList.size()) m_PanelToggleBtnList[size_t(tab)]->ShowRedPoint(isShown);
}

void MemberScreen::Redraw(bool byAccount)
{
    MakeTabs();
    for (int i = 0; i < int(m_PanelToggleBtnList.size()); ++i) m_PanelToggleBtnList[size_t(i)]->SetToggleOn(i == m_Tab);
    if (!ShowMember(m_SelectedId)) return;
    for (int i = 0; i < int(m_TabBodies.size()); ++i) show(m_TabBodies[size_t(i)], i == m_Tab);
    FillTab(m_Tab, byAccount);
    if (UIMiddlePanel* screens = UIMiddlePanel::Instance()) screens->ShowPanelTitle(true, Tabs()[size_t(m_Tab)].title);
}
