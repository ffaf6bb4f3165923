/*
 * Edits a team in place, with one template for the party and for duel teams. The small overloads
 * at the top hide how the two member types differ, so the template code works through unitOf,
 * pilotOf, setUnit and setPilot. Duel members store copies of the unit's values and a battle
 * point, so changes to them are followed by weigh, which does nothing for party members. Removing
 * a member closes the gap, and whoever then sits in seat 0 leads.
 */
#include "game/team/team_list.h"

#include "game/account/inventory_net.h"
#include "game/tables/units/unit_info.h"
#include "game/team/party.h"

#include <algorithm>

// ---- the fields of both kinds of members

static int unitOf(const UnitPilotObj& member) { return member.tarvexId; }
static int unitOf(const PvpTeamUnitSlot& member) { return member.CharInfoId; }
static int pilotOf(const UnitPilotObj& member) { return member.pilotId; }
static int pilotOf(const PvpTeamUnitSlot& member) { return member.PilotInfoId; }

// False for a machine that cannot sit there.
static bool setUnit(UnitPilotObj& member, int unitId)
{
    member.tarvexId = unitId;
    return true;
}
// Copies the unit's values into the slot. It changes nothing when the account lacks the machine,
// so callers can give up without undoing anything.
static bool setUnit(PvpTeamUnitSlot& member, int unitId)
{
    const auto unit = account().GetUnitInfo(unitId);
    if (!unit) return false;
    member.CharInfoId = unitId;
    member.Level = unit->Level;
    member.Star = unit->Star;
    member.Quality = unit->Quality;
    member.Element = unit->charInfo() ? int(unit->charInfo()->defaultDamageElementType) : 0;
    return true;
}

static void setPilot(UnitPilotObj& member, int pilotId) { member.pilotId = pilotId; }
static void setPilot(PvpTeamUnitSlot& member, int pilotId)
{
    const auto pilot = account().GetPilotInfo(pilotId);
    member.PilotInfoId = pilotId;
    member.PilotStar = pilot ? pilot->Star : 0;
}

template<class Member>
static int strengthOf(const Member& member)
{
    const auto unit = account().GetUnitInfo(unitOf(member));
    return unit ? unit->GetBattlePoint(account().GetPilotInfo(pilotOf(member)).get()) : 0;
}

static void weigh(std::vector<UnitPilotObj>&, size_t) {}
// The leader's share hangs on seat 0, so a member has to be weighed again when it moves there, and
// also when its machine or pilot changes.
static void weigh(std::vector<PvpTeamUnitSlot>& members, size_t seat)
{
    if (seat >= members.size()) return;
    const bool leads = seat == 0 && account().GetUnitInfo(members[0].CharInfoId);
    members[seat].BattlePoint = strengthOf(members[seat]) + (leads ? account().GetCharUnionBattlePoint() : 0);
}

static bool has(const std::vector<int>& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }

// ---- machines

template<class Member>
void TeamList<Member>::Choose(int unitId, int seat)
{
    // Looked up before the seat is overwritten, since afterwards the machine could be found twice.
    // Dropping A onto seat 2 of A, B, C gives A, B, A for a moment; removing seat 0 then leaves B,
    // A, with C's pilot now flying A. A newcomer has -1 here, which Remove ignores.
    const int before = SeatOf(unitId);
    if (seat >= 0 && size_t(seat) < m_Members.size()) {
        if (before == seat) return Remove(seat);
        if (!setUnit(m_Members[size_t(seat)], unitId)) return;
        weigh(m_Members, size_t(seat));
        return Remove(before);
    }
    // Reached by a tap or a drop beyond the last member. Such a drop adds a new machine but leaves
    // one that already has a seat where it is.
    if (before < 0)
        Add(unitId);
    else if (seat < 0)
        Remove(before);
}

template<class Member>
void TeamList<Member>::Add(int unitId)
{
    Member member;
    if (m_Members.size() >= m_Room || !setUnit(member, unitId)) return;
    m_Members.push_back(member);
    weigh(m_Members, m_Members.size() - 1);
}

template<class Member>
void TeamList<Member>::Remove(int seat)
{
    if (seat < 0 || size_t(seat) >= m_Members.size()) return;
    m_Members.erase(m_Members.begin() + seat);
    if (seat == 0) weigh(m_Members, 0); // there is a new leader
}

template<class Member>
void TeamList<Member>::ChooseBest(const std::vector<int>& unitIds, const std::vector<int>& busyPilots)
{
    m_Members.clear();
    for (int unitId : unitIds) Add(unitId);

    std::vector<int> used = busyPilots;
    const auto pilots = pilotsByStrength();
    // Two passes keep a strong pilot for the machine he is trained with. If P1 is trained with B
    // only and P2 with none, the first pass gives P1 to B and the second gives P2 to A, although A
    // sits in front.
    for (const bool onlyTrained : {true, false}) // trained pilots for all machines, then any others
        for (Member& member : m_Members) {
            if (unitOf(member) < 1 || pilotOf(member) > 0) continue;
            const auto best = std::ranges::find_if(pilots, [&](const auto& pilot) {
                return !has(used, pilot->PilotInfoId) && (!onlyTrained || isTrainedWith(*pilot, unitOf(member)));
            });
            if (best == pilots.end()) continue;
            setPilot(member, (*best)->PilotInfoId);
            used.push_back((*best)->PilotInfoId);
        }
    // Add weighed the machines before they had pilots.
    for (size_t seat = 0; seat < m_Members.size(); ++seat) weigh(m_Members, seat);
}

// ---- pilots

template<class Member>
void TeamList<Member>::GivePilot(int seat, int pilotId)
{
    const auto pilots = Pilots();
    // If nobody has this pilot, this equals the size and no seat is cleared. With pilots 7, 0, 9,
    // giving 7 to seat 1 makes 0, 7, 9, while giving 7 to seat 0 again makes 0, 0, 9.
    const auto before = std::ranges::find(pilots, pilotId) - pilots.begin();
    if (size_t(before) < pilots.size()) setPilot(m_Members[size_t(before)], 0);
    if (before != seat && seat >= 0 && size_t(seat) < m_Members.size()) setPilot(m_Members[size_t(seat)], pilotId);
    for (size_t member = 0; member < m_Members.size(); ++member) weigh(m_Members, member);
}

template<>
bool TeamList<UnitPilotObj>::LacksPilots(const std::vector<int>& busyPilots) const
{
    return account().CheckTeamPilotFunction(m_Members, {busyPilots.begin(), busyPilots.end()});
}

template<>
bool TeamList<PvpTeamUnitSlot>::LacksPilots(const std::vector<int>& busyPilots) const
{
    const auto seated = Pilots();
    const auto empty = std::ranges::count(seated, 0);
    const auto isFree = [&](const auto& pilot) {
        return pilot->isUnlocked() && !has(seated, pilot->PilotInfoId) && !has(busyPilots, pilot->PilotInfoId);
    };
    // With two empty seats and one free pilot this is false.
    return empty > 0 && std::ranges::count_if(account().pilotGroup.GetNetObjectList(), isFree) >= empty;
}

// ---- what it is

template<class Member>
int TeamList<Member>::SeatOf(int unitId) const
{
    const auto found = std::ranges::find_if(m_Members, [&](const Member& member) { return unitOf(member) == unitId; });
    return found == m_Members.end() ? -1 : int(found - m_Members.begin());
}

template<class Member>
std::vector<int> TeamList<Member>::Units() const
{
    std::vector<int> units;
    for (const Member& member : m_Members)
        if (unitOf(member) > 0) units.push_back(unitOf(member));
    return units;
}

template<class Member>
std::vector<int> TeamList<Member>::Pilots() const
{
    std::vector<int> pilots;
    for (const Member& member : m_Members) pilots.push_back(pilotOf(member));
    return pilots;
}

template<>
int TeamList<UnitPilotObj>::BattlePoint() const
{
    int sum = 0;
    for (const UnitPilotObj& member : m_Members) sum += strengthOf(member);
    return sum;
}

template<>
int TeamList<PvpTeamUnitSlot>::BattlePoint() const
{
    int sum = 0;
    for (const PvpTeamUnitSlot& member : m_Members) sum += member.BattlePoint;
    return sum;
}

// The template's bodies are in this file, so other files can link only against the member types
// instantiated here.
template class TeamList<UnitPilotObj>;
template class TeamList<PvpTeamUnitSlot>;
