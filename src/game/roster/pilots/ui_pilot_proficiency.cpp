/*
 * Shows how well a pilot knows his machines, either as rows of machines that share one percentage
 * or as single machines with the power gained together. The popup fills one row for each machine
 * in the pilot's table entry, and each row works out its gain from the player's own records where
 * he has them.
 */
#include "game/roster/pilots/ui_pilot_proficiency.h"

#include "game/core/text/say.h"
#include "game/roster/member_icon.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/team/member_records.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

DESCRIBE(UIPilotProficiencySlot)
{
    FIELDS(m_PilotProficiencyText, m_TarvexIconList);
    OPTIONAL_FIELDS(m_BuffText);
}
DESCRIBE(UIPilotProficiencyPopup) { FIELDS(m_SlotList); }

// Gives null for a machine that the player lacks, which sends gainTogether to its second way of
// counting.
static std::shared_ptr<NetUnitInfo> ownedUnit(const CharInfo& machine)
{
    const NetUnit unit = recordOf(machine);
    return isOwned(unit) ? unit : nullptr;
}

// How much more power the pair has than the machine alone, or than the pilot alone if the player lacks the machine.
static int gainTogether(const PilotInfo& info, CharInfo& machine)
{
    const NetPilot owned = recordOf(info);
    // A pilot not owned yet is judged by a fresh record built from his table entry.
    const NetPilotInfo pilot = isOwned(owned) ? *owned : fresh(info);
    // A machine worth 1000 alone and 1200 with the pilot gives 200.
    if (const auto unit = ownedUnit(machine)) return unit->GetBattlePoint(&pilot) - unit->GetBattlePoint();
    return pilot.GetUnitAttrib(&machine).GetTotalBattlePoint() - pilot.GetBattlePoint();
}

void UIPilotProficiencySlot::SetupSlot(int displayPercent, const std::vector<PilotSkilledInfo>& skilled)
{
    m_PilotProficiencyText->setText(format("{0}%", displayPercent));
    write(m_BuffText, "");
    m_TarvexIconList->Fill<MemberIcon>(
        skilled, [](MemberIcon& icon, const PilotSkilledInfo& known) { icon.Show(*known.targetChar); });
}

void UIPilotProficiencySlot::SetupSlot(const PilotInfo& pilot, const PilotSkilledInfo& skilled)
{
    // This call clears m_BuffText, so the gain has to be written after it.
    SetupSlot(skilled.displayPercent, {skilled});
    write(m_BuffText, format("+{0}{1}", gainTogether(pilot, *skilled.targetChar), say(UIText::POWER_GAIN)));
}

void UIPilotProficiencyPopup::SetupList(const PilotInfo& pilot)
{
    m_SlotList->Fill<UIPilotProficiencySlot>(
        pilot.skilledInfo,
        [&](UIPilotProficiencySlot& slot, const PilotSkilledInfo& skilled) { slot.SetupSlot(pilot, skilled); });
}
