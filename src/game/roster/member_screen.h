#pragma once
#include "engine/object/scene_object.h"
#include "game/roster/member_browser.h"
#include "game/ui/widgets/tab_bar.h"

// One of the player's machines, pilots, ships or captains at a time, with tabs beside it. Selecting opens the first
// tab, browsing keeps it. A screen says what its tabs are called and fills them.
class MemberScreen : public MemberBrowser {
public:
    int OpenTab() const { return m_Tab; }
    void ShowTab(int tab);
    std::function<void()> Remember() override;
    const std::vector<Ref<UIToggleButton>>& PanelToggleBtnList() const { return m_Tabs->Buttons(); }

protected:
    struct Tab {
        std::string label;
        std::string title; // of the whole screen while it is open
    };
    // ---- what a screen adds
    virtual std::vector<Tab> Tabs() const = 0;
    // Shows card, name and dots. False when the account has no such member; then nothing changes.
    virtual bool ShowMember(int id) = 0;
    virtual void FillTab(int tab, bool byAccount) = 0;
    virtual bool MayOpen(int) { return true; } // false after telling the player why not

    SceneObject& TabBody(int tab) const { return *m_TabBodies[size_t(tab)]; }
    void ShowDot(int tab, bool isShown) { m_Tabs->ShowDot(tab, isShown); }

    void Redraw(bool byAccount) override;
    void Chosen() override { m_Tab = 0; }

private:
    void OnTabPress(int tab);

    int m_Tab = 0;

    // ---- authored
    Ref<TabBar> m_Tabs;
    std::vector<Ref<SceneObject>> m_TabBodies; // one for each tab, in their order

    DESCRIBED(MemberScreen, MemberBrowser)
};
