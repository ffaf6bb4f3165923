/*
 * Shows the screen that screenOf() names, then selects the member in the browser found below it.
 */
#include "game/roster/open_member.h"

#include "game/roster/member_browser.h"
#include "game/team/member_records.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"

void openMember(CharacterPanelType kind, int id, const std::vector<int>& browseList)
{
    UIMiddlePanel& screens = *UIMiddlePanel::Instance();
    const std::string screen = screenOf(kind, id);
    screens.ShowFadePanelByName(screen);
    if (!screens.ShowingPanel() || screens.ShowingPanel()->object().name() != screen) return; // it could not be opened
    // An empty list takes the one-argument Select(), so the screen's own list is browsed. A view
    // without a browser is just shown.
    if (auto* browser = screens.ShowingPanel()->object().getFirstBelow<MemberBrowser>())
        browseList.empty() ? browser->Select(id) : browser->Select(id, browseList);
}
