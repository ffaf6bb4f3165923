#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"
#include "game/core/config/character_kinds.h"
#include "game/ui/framework/ui_middle_panel.h"

#include <algorithm>
#include <vector>

class SwipeController;

// Shows one member of a roster at a time, and redraws when the account changes. Arrows and swipes browse through a
// list; after its end they continue at the beginning.
class MemberBrowser : public Component, public IReturning {
public:
    // Without a list the player browses through OwnList().
    void Select(int id) { Select(id, OwnList()); }
    void Select(int id, const std::vector<int>& browseList);
    int SelectedId() const { return m_SelectedId; }

    void OnLeftBtnPress() { Browse(-1); }
    void OnRightBtnPress() { Browse(1); }

    std::function<void()> Remember() override;

protected:
    // ---- what a screen adds
    virtual std::vector<int> OwnList() const = 0;
    virtual void Redraw(bool byAccount) = 0; // `byAccount`: called because the account has changed
    virtual void Chosen() {}                 // the member was chosen on another screen, not by browsing

    void Update(bool byAccount = false);
    void created() override;
    void enabled() override { Update(); }

private:
    void Browse(int step);
    void Follow() { Update(true); }

    std::vector<int> m_BrowseList;
    int m_Place = 0;
    int m_SelectedId = 0;
    Ref<SwipeController> m_SwipeController;

    DESCRIBED(MemberBrowser, Component)
};

// For OwnList(): the sorted ids of a collection. `rankOf` returns the values to sort by, the most important first;
// higher ones come first. The last value is the negative id. It is empty for members to leave out.
template<class Things, class Rank>
std::vector<int> rankedIds(const Things& things, const Rank& rankOf)
{
    std::vector<std::vector<int>> ranks;
    for (const auto& thing : things)
        if (std::vector<int> rank = thing ? rankOf(*thing) : std::vector<int>(); !rank.empty())
            ranks.push_back(std::move(rank));
    std::ranges::sort(ranks, std::ranges::greater());
    std::vector<int> ids;
    for (const std::vector<int>& rank : ranks) ids.push_back(-rank.back());
    return ids;
}

// Opens the screen of a machine, pilot, ship or captain; for one that the player doesn't have, the view that tells how
// to get it. With a list the player browses through that.
void openMember(CharacterPanelType kind, int id, const std::vector<int>& browseList = {});
