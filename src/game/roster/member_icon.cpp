/*
 * Works out whether a member counts as reached and how many stars its icon gets, and keeps kind
 * and id so that a tap can open the right screen.
 */
#include "game/roster/member_icon.h"

#include "game/roster/member_browser.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/team/member_records.h"
#include "game/ui/widgets/ui_tarvex_icon.h"

#include <algorithm>

DESCRIBE(MemberIcon)
{
    FIELDS(m_Icon);
    OPERATIONS(OnPress);
}

template<class Info, class Record>
void MemberIcon::Show(CharacterPanelType kind, int id, Info& info, const Record& record, int star)
{
    m_Kind = kind;
    m_Id = id;
    const bool isHere = isOwned(record);
    // The record is read only for an owned member.
    const int stars = isHere ? record->Star : 0;
    constexpr int NONE = -1;
    // With `star` 3, an owned member of 2 stars is grey with 2 of 3, and one of 5 stars gets 3 of
    // 3.
    m_Icon->SetupBtn(&info, isHere && stars >= star, star ? std::min(stars, star) : NONE, star ? star : NONE);
}

void MemberIcon::Show(CharInfo& unit, int star)
{
    Show(CharacterPanelType::Tarvex, unit.charInfoId, unit, recordOf(unit), star);
}
void MemberIcon::Show(PilotInfo& pilot, int star)
{
    Show(CharacterPanelType::Pilot, pilot.pilotInfoId, pilot, recordOf(pilot), star);
}

void MemberIcon::OnPress() { openMember(m_Kind, m_Id); }
