/*
 * Fills a pilot's card from his record and its table entry. A pilot given without a record gets a
 * fresh one first, so both ways share one path.
 */
#include "game/roster/pilots/ui_pilot_card_panel.h"

#include "game/tables/units/pilot_info.h"
#include "game/team/member_records.h"
#include "game/ui/widgets/ui_tarvex_name_text.h"

DESCRIBE(UIPilotCardPanel) {}

void UIPilotCardPanel::SetCardDetail(const PilotInfo& pilot) { SetCardDetail(fresh(pilot)); }

void UIPilotCardPanel::SetCardDetail(const NetPilotInfo& pilot)
{
    const PilotInfo* info = pilot.pilotInfo();
    // Without a table entry the card keeps its former content.
    if (!info) return;
    ShowPicture(info->cardGraphicRef);
    ShowRare(info->rareForDrawEgg, info->pilotSeriesIndex);
    m_CharName->SetPilotName(info->DisplayName(), info->rare);
    ShowFrame(info->rare);
    ShowStars(pilot.Star, info->maxStar);
    ShowBattlePoint(pilot.GetBattlePoint());
}
