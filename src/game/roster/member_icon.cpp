#include "game/roster/member_icon.h"

#include "game/account/inventory_net.h"
#include "game/roster/open_member.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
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
    const bool isOwned = record && record->isUnlocked();
    const int stars = isOwned ? record->Star : 0;
    constexpr int NONE = -1;
    m_Icon->SetupBtn(&info, isOwned && stars >= star, star ? std::min(stars, star) : NONE, star ? star : NONE);
}

void MemberIcon::Show(CharInfo& unit, int star)
{
    Show(CharacterPanelType::Tarvex, unit.charInfoId, unit, InventoryNet::I()->GetUnitInfo(unit.charInfoId), star);
}
void MemberIcon::Show(PilotInfo& pilot, int star)
{
    Show(CharacterPanelType::Pilot, pilot.pilotInfoId, pilot, InventoryNet::I()->GetPilotInfo(pilot.pilotInfoId), star);
}

void MemberIcon::OnPress() { openMember(m_Kind, m_Id); }
