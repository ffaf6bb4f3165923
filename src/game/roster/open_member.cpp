#include "game/roster/open_member.h"

#include "game/account/inventory_net.h"
#include "game/roster/member_browser.h"
#include "game/team/member_records.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"

static bool isThere(CharacterPanelType kind, int id)
{
    switch (kind) {
    case CharacterPanelType::Pilot: return isOwned(account().GetPilotInfo(id));
    case CharacterPanelType::Ship: return isOwned(account().GetShipInfo(id));
    case CharacterPanelType::ShipCaptain: return isOwned(account().GetShipCaptainInfo(id));
    default: return isOwned(account().GetUnitInfo(id));
    }
}

void openMember(CharacterPanelType kind, int id, const std::vector<int>& browseList)
{
    UIMiddlePanel& screens = *UIMiddlePanel::Instance();
    const std::string screen = nameOf(kind) + (isThere(kind, id) ? "Panel" : "UnlockPanel");
    screens.ShowFadePanelByName(screen);
    if (!screens.ShowingPanel() || screens.ShowingPanel()->object().name() != screen) return; // it cannot come now
    if (auto* browser = screens.ShowingPanel()->object().getFirstBelow<MemberBrowser>())
        browseList.empty() ? browser->Select(id) : browser->Select(id, browseList);
}
