/*
 * Fills two shows, one that sets a refitted ship beside its earlier state and one for a ship just
 * won. Both start their base class with Begin before they fill a card.
 */
#include "game/roster/ships/ship_shows.h"

#include "game/account/resource_data.h"
#include "game/account/roster/net_ship_info.h"
#include "game/roster/ships/ui_ship_card_panel.h"

DESCRIBE(UIShipAdvancedAnimPanel) { FIELDS(m_CardPanel_After, m_CardPanel_Before); }
DESCRIBE(UIShipCombinePanel) { FIELDS(m_ShipCardPanel); }

void UIShipAdvancedAnimPanel::SetupPanel(const NetShipInfo& afterChar, const NetShipInfo& beforeChar,
                                         Callback<> okHandler)
{
    Begin(std::move(okHandler));
    m_CardPanel_After->SetCardDetail(afterChar);
    m_CardPanel_Before->SetCardDetail(beforeChar);
}

void UIShipCombinePanel::SetupPanel(const NetShipInfo& ship, Callback<> okHandler)
{
    // of() gets the id and a count of 1; level and quality are added before Begin receives the
    // resource.
    ResourceData joined = ResourceData::of(ResourceDataEnum::SHIP, ship.ShipInfoId, 1);
    joined.Level = ship.Level;
    joined.Quality = ship.Quality;
    Begin(joined, std::move(okHandler));
    m_ShipCardPanel->SetCardDetail(ship);
}
