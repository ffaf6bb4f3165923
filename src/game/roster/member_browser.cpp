/*
 * Keeps a list of ids with a place in it, and has the derived screen redraw when the choice or the
 * account changes. Select() sets list, place and id and calls Chosen() before the redraw, while
 * Browse() moves place and id within the list. Remember() returns a function that puts all three
 * back without drawing.
 */
#include "game/roster/member_browser.h"

#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/team/member_records.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/widgets/swipe_controller.h"

DESCRIBE(MemberBrowser)
{
    OPTIONAL_FIELDS(m_SwipeController);
    OPERATIONS(OnLeftBtnPress, OnRightBtnPress);
    OVERLOAD(Select, int);
    OVERLOAD(Select, int, const std::vector<int>&);
}

void MemberBrowser::created()
{
    follow(this, &MemberBrowser::Follow, account().unitGroup, account().pilotGroup, account().shipGroup,
           account().shipCaptainGroup, account().itemGroup, player());
    if (!m_SwipeController) return;
    // Crossed over: the left callback steps forward like the right arrow, and the right one steps
    // back.
    m_SwipeController->OnLeftCallFunc.add(this, &MemberBrowser::OnRightBtnPress);
    m_SwipeController->OnRightCallFunc.add(this, &MemberBrowser::OnLeftBtnPress);
}

// Skips hidden screens; they redraw when shown.
void MemberBrowser::Update(bool byAccount)
{
    if (isActiveAndEnabled()) Redraw(byAccount);
}

void MemberBrowser::Select(int id, const std::vector<int>& browseList)
{
    m_BrowseList = browseList;
    const auto found = std::ranges::find(m_BrowseList, id);
    // An id that is not in the list is still selected; browsing then counts from the first place.
    m_Place = found == m_BrowseList.end() ? 0 : int(found - m_BrowseList.begin());
    m_SelectedId = id;
    Chosen();
    Update();
}

void MemberBrowser::Browse(int step)
{
    const int count = int(m_BrowseList.size());
    // Adding count keeps the remainder from going below 0: with 4 members, a step of -1 from place
    // 0 gives 3. An empty list selects id 0.
    m_Place = count ? (m_Place + step + count) % count : 0;
    m_SelectedId = count ? m_BrowseList[size_t(m_Place)] : 0;
    Update();
}

std::function<void()> MemberBrowser::Remember()
{
    return [this, list = m_BrowseList, place = m_Place, id = m_SelectedId] {
        m_BrowseList = list;
        m_Place = place;
        m_SelectedId = id;
    };
}

void openMember(CharacterPanelType kind, int id, const std::vector<int>& browseList)
{
    UIMiddlePanel& screens = *UIMiddlePanel::Instance();
    const std::string screen = screenOf(kind, id);
    screens.ShowFadePanelByName(screen);
    if (!screens.ShowingPanel() || screens.ShowingPanel()->object().name() != screen) return; // it could not be opened
    if (auto* browser = screens.ShowingPanel()->object().getFirstBelow<MemberBrowser>())
        browseList.empty() ? browser->Select(id) : browser->Select(id, browseList);
}
