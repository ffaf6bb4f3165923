/*
 * Shows a unit and its pilot in one seat of a team and keeps their ids. UpdateDetails and
 * UpdatePilotDetails each store an id and then call UpdateForceDisplay, which looks both records
 * up in the account and writes what worthOf makes of them. UpdateCoopDisplay runs the same two and
 * then writes a strength from the records it was given. The rest answers a drag or takes the unit
 * out of the party.
 */
#include "game/team/ui_char_detail_box.h"

#include "engine/audio/sound_source.h"
#include "engine/time/clocks.h"
#include "game/account/inventory_net.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/team/party.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_char_element_type.h"
#include "game/ui/widgets/ui_tarvex_name_text.h"

#include <cmath>
#include <numbers>

DESCRIBE(UICharDetailBox)
{
    FIELDS(m_ElementType, m_TextLevel, m_CharNameText, m_CharIcon, m_PilotIcon, m_ForceText, m_Index);
    OPTIONAL_FIELDS(m_SummonTransform, m_SelectPilotText, m_BtnRemoveMember, m_Aim, m_LandingSound);
    OPERATIONS(RemovePartyMember);
}

void UICharDetailBox::UpdateDetails(const NetUnitInfo* unit)
{
    const CharInfo* info = unit ? unit->charInfo() : nullptr;
    show(m_PilotIcon, false);
    show(m_ElementType, info);
    show(m_CharIcon, unit);
    show(m_SummonTransform, !unit);
    show(m_BtnRemoveMember, unit);
    if (info) m_ElementType->SetByElementType(info->defaultDamageElementType);
    write(m_TextLevel, unit ? "LV " + std::to_string(unit->Level) : "");
    m_CharNameText->SetTarvexName(info ? info->DisplayName() : "", unit ? unit->Quality : 0);
    m_CharInfoId = unit ? unit->CharInfoId : 0;
    // With a unit the old pilot id stays, so the strength written below still counts that pilot
    // until UpdatePilotDetails stores the next one.
    if (!unit) m_PilotInfoId = 0;
    UpdateForceDisplay();
}

void UICharDetailBox::UpdatePilotDetails(const NetPilotInfo* pilot)
{
    const PilotInfo* info = pilot ? pilot->pilotInfo() : nullptr;
    show(m_PilotIcon, info);
    show(m_SelectPilotText, !pilot);
    if (info) m_PilotIcon->Show(info->headIconRef);
    m_PilotInfoId = pilot ? pilot->PilotInfoId : 0;
    UpdateForceDisplay();
}

void UICharDetailBox::UpdateForceDisplay()
{
    const auto unit = account().GetUnitInfo(m_CharInfoId);
    const auto pilot = account().GetPilotInfo(m_PilotInfoId);
    // A unit that is not unlocked counts as none, which worthOf turns into 0.
    write(m_ForceText, worthOf(unit && unit->isUnlocked() ? unit.get() : nullptr, pilot.get()));
}

std::string UICharDetailBox::worthOf(const NetUnitInfo* unit, const NetPilotInfo* pilot) const
{
    return std::to_string(unit ? unit->GetBattlePoint(pilot) : 0);
}

// ---- dragging

void UICharDetailBox::ShowAim(bool isAimedAt) { show(m_Aim, isAimedAt); }

void UICharDetailBox::Land()
{
    if (m_LandingSound) m_LandingSound->play();
}

void UICharDetailBox::Nod() { start(Nodding()); }

Task UICharDetailBox::Nodding()
{
    constexpr double LENGTH = 0.25;
    const double begin = clocks().unscaled();
    for (double time = 0; time < LENGTH; time = clocks().unscaled() - begin) {
        // Half a sine wave: the scale is 1 at the start, 0.96 after 0.125 seconds, and back near 1
        // at 0.25.
        object().setLocalScale(Vector3(1 - 0.04f * float(std::sin(time / LENGTH * std::numbers::pi))));
        co_await nextFrame();
    }
    // The last frame of the loop falls before the end, so the scale may still be a little under 1.
    object().setLocalScale(Vector3(1));
}

void UICharDetailBox::UpdateCoopDisplay(const NetUnitInfo* unit, const NetPilotInfo* pilot)
{
    if (!unit) return;
    UpdateDetails(unit);
    UpdatePilotDetails(pilot);
    show(m_PilotIcon, true);
    // Must come last: both updates above have written a strength looked up by id among the
    // player's own records.
    write(m_ForceText, unit->GetBattlePoint(pilot));
}

void UICharDetailBox::RemovePartyMember()
{
    const auto party = account().GetCurrentPartyInfo();
    const int seat = party ? seatOfUnit(*party, m_CharInfoId) : -1;
    if (seat < 0) return;
    clearSeat(*party, seat);
    replaceParty(party);
}
