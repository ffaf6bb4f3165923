#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"
#include "game/core/config/character_kinds.h"
#include "game/ui/framework/ui_middle_panel.h"

#include <algorithm>
#include <vector>

class SwipeController;

// Shows one member of a roster at a time, as he is now: whatever changes in the account is seen at once. One browses
// with arrows or a finger, round and round.
class MemberBrowser : public Component, public IReturning {
public:
    // Without a list one browses through the screen's own one.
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

// An own list. `rankOf` answers what counts, the most important first and the higher the better; it ends with the id,
// below 0 so that low ones come first. It answers nothing for whom to leave out.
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

// Goes to the screen of a machine, pilot, ship or captain; for one whom the player does not have, to the view that
// leads to him. With a list one browses through that.
void openMember(CharacterPanelType kind, int id, const std::vector<int>& browseList = {});
