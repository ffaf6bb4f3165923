/*
 * Presents one prize in two steps. Invite() fills in picture and texts while the stand is still
 * hidden; Appear() then reveals the stand and waits for the time to run out or for OnSeen() to set
 * m_IsSeen.
 */
#include "game/events/draw_egg_guest.h"

#include "engine/time/clocks.h"
#include "game/account/resource_data.h"
#include "game/events/draw_egg_scene_controller.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/ui_tarvex_name_text.h"

DESCRIBE(DrawEggGuest)
{
    FIELDS(m_Stand, m_Machine, m_Pilot);
    OPERATIONS(OnSeen);
}

bool DrawEggGuest::isOne(const ResourceData& prize)
{
    const ResourceDataEnum kind = prize.GetTypeEnum();
    return (kind == ResourceDataEnum::CHAR || kind == ResourceDataEnum::PILOT) && brightnessOf(prize) >= 5;
}

void DrawEggGuest::Invite(const ResourceData& prize)
{
    m_Stand->setOn(false);
    object().setOn(true);
    // A missing CharInfo is what marks a pilot. The pilot's data is then used without a check, so
    // the prize must have passed isOne().
    const CharInfo* unit = prize.GetCharInfo();
    m_Machine->setOn(unit);
    m_Pilot->setOn(!unit);
    if (unit) return SetCardDetail(*unit);
    const PilotInfo* pilot = prize.GetPilotInfo();
    ShowPicture(pilot->cardGraphicRef);
    ShowRare(pilot->rareForDrawEgg, pilot->pilotSeriesIndex);
    m_CharName->SetPilotName(pilot->DisplayName(), pilot->rare);
}

Task DrawEggGuest::Appear()
{
    constexpr float STAYS = 3; // seconds
    // Cleared for each guest, or the tap that dismissed the last one would dismiss this one at
    // once.
    m_IsSeen = false;
    m_Stand->setOn(true);
    for (float left = STAYS; left > 0 && !m_IsSeen; left -= float(clocks().step())) co_await nextFrame();
    object().setOn(false);
}
