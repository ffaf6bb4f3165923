#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

class SwipeController;

// Shows one member of a roster at a time. One browses with arrows or a finger, round and round.
class MemberBrowser : public Component {
public:
    // Without a list one browses through the screen's own one.
    void Select(int id) { Select(id, OwnList()); }
    void Select(int id, const std::vector<int>& browseList);
    int SelectedId() const { return m_SelectedId; }

    void OnLeftBtnPress() { Browse(-1); }
    void OnRightBtnPress() { Browse(1); }

protected:
    // ---- what a screen adds
    virtual std::vector<int> OwnList() const = 0;
    virtual void ShowSelected(bool isBrowsing) = 0; // else he was chosen elsewhere

    void created() override;

private:
    void Browse(int step);

    std::vector<int> m_BrowseList;
    int m_Place = 0;
    int m_SelectedId = 0;
    Ref<SwipeController> m_SwipeController;

    DESCRIBED(MemberBrowser, Component)
};
