#pragma once
#include "engine/event/event.h"
#include "engine/object/scene_object.h"

class SwipeController;
class UIToggleButton;
class UIToggleGroup;

// One member of a roster at a time, with tabs beside it: the screens of machines, pilots, ships and captains. One browses
// through a list with arrows or a finger, round and round, and the tab stays. A screen says what its tabs are called and
// fills them; a change of the account redraws whatever is open.
class MemberScreen : public Component {
public:
    // Opens the first tab. Without a list one browses all that the player owns.
    void Select(int id);
    void Select(int id, const std::vector<int>& browseList);
    int SelectedId() const { return m_SelectedId; }
    int OpenTab() const { return m_Tab; }
    void ShowTab(int tab);
    const std::vector<Ref<UIToggleButton>>& PanelToggleBtnList() const { return m_PanelToggleBtnList; } // in the order of the tabs

    void OnLeftBtnPress() { Browse(-1); }
    void OnRightBtnPress() { Browse(1); }

protected:
    struct Tab {
        std::string label;
        std::string title; // of the whole screen while it is open
    };
    // ---- what a screen adds
    virtual std::vector<Tab> Tabs() const = 0;
    virtual std::vector<int> OwnList() const = 0;
    // Card, name, dots; false when the account has nobody of this id: then all stays as it was.
    virtual bool ShowMember(int id) = 0;
    virtual void FillTab(int tab, bool byAccount) = 0; // `byAccount`: something has changed, nobody has pressed
    virtual bool MayOpen(int) { return true; }         // else it says why not

    void ShowDot(int tab, bool isShown);
    void Redraw(bool byAccount = false);
    void OnAccountChanged() { Redraw(true); } // for the events of the collections that the screen shows

    void created() override;
    void enabled() override { Redraw(); }

private:
    void Browse(int step);
    void MakeTabs();
    void OnTabSwitched(int tab, bool isOn);

    std::vector<int> m_BrowseList;
    int m_Place = 0;
    int m_SelectedId = 0;
    int m_Tab = 0;
    std::vector<Ref<UIToggleButton>> m_PanelToggleBtnList;

    // ---- authored
    Ref<UIToggleButton> m_PanelToggleBtnPrefab;
    Ref<UIToggleGroup> m_ToggleGroup;
    Ref<SwipeController> m_SwipeController;
    std::vector<Ref<SceneObject>> m_TabBodies; // one for each tab, in their order

    DESCRIBED(MemberScreen, Component)
};
