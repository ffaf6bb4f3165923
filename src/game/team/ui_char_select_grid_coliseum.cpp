/*
 * Fills the list with the player's machines and then ticks those whose id stands in the given
 * team.
 */
#include "game/team/ui_char_select_grid_coliseum.h"

#include "game/account/roster/party_records.h"

#include <algorithm>

DESCRIBE(UICharSelectGrid_Coliseum) {}

void UICharSelectGrid_Coliseum::UpdateCharDragBox(const std::vector<PvpTeamUnitSlot>& team)
{
    UpdateResTarvexList();
    for (UIFaceIcon* icon : GetFaceIconList())
        icon->setInParty(std::ranges::count(team, icon->GetCharInfoId(), &PvpTeamUnitSlot::CharInfoId) > 0);
}
