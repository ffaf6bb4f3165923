/*
 * Starts the celebration for a pilot and fills its card.
 */
#include "game/roster/pilots/ui_pilot_combine_panel.h"

#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/roster/pilots/ui_pilot_card_panel.h"
#include "game/tables/units/pilot_info.h"

DESCRIBE(UIPilotCombinePanel) { FIELDS(m_PilotCardPanel); }

void UIPilotCombinePanel::SetupPanel(const PilotInfo& pilot, Callback<> okHandler)
{
    ResourceData joined = ResourceData::of(ResourceDataEnum::PILOT, pilot.pilotInfoId, 1);
    // For a pilot already in the account, the popup gets the level and stars of his record.
    if (const auto record = account().GetPilotInfo(pilot.pilotInfoId)) {
        joined.Level = record->Level;
        joined.Star = record->Star;
        joined.Quality = pilot.rare;
    }
    Begin(joined, std::move(okHandler));
    // Drawn from the table entry, so the card has the initial stars.
    m_PilotCardPanel->SetCardDetail(pilot);
}
