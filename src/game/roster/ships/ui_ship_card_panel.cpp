/*
 * Draws ship and captain cards with the helpers of MemberCard. A ship from the tables is first
 * turned into a NetShipInfo by fresh(), so both SetCardDetail overloads share one path.
 */
#include "game/roster/ships/ui_ship_card_panel.h"

#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/team/member_records.h"
#include "game/ui/widgets/ui_tarvex_name_text.h"

DESCRIBE(UIShipCardPanel) {}
DESCRIBE(ShipCaptainCard) {}

void UIShipCardPanel::SetCardDetail(const ShipInfo& ship) { SetCardDetail(fresh(ship)); }

void UIShipCardPanel::SetCardDetail(const NetShipInfo& ship)
{
    const ShipInfo* info = ship.shipInfo();
    // Without a table row the card keeps what it showed before.
    if (!info) return;
    ShowPicture(info->cardGraphicRef);
    ShowRare(info->rare, info->shipSeriesIndex);
    m_CharName->SetShipName(info->DisplayName(), ship.Quality);
    // Frames start one above quality: quality 0 takes frame 1.
    ShowFrame(ship.Quality + 1);
    ShowLevel(ship.Level, "LV {0}");
}

void ShipCaptainCard::Show(const ShipCaptainInfo& captain, int star)
{
    ShowPicture(captain.cardGraphicRef);
    ShowRare(0, captain.shipCaptainSeriesIndex);
    // A captain's frame follows his series, not his star: series 2 takes frame 3.
    ShowFrame(captain.shipCaptainSeriesIndex + 1);
    m_CharName->SetShipCaptainName(captain.DisplayName(), star);
    ShowStars(star, captain.maxStar);
}
