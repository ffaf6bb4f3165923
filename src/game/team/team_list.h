#pragma once
#include "game/core/config/unit_pilot_obj.h"

#include <vector>

// Edits a team that a screen puts together: machines in a row without gaps, of which the first one leads. The list
// stays the owner's:
//
//     TeamList team(m_Team);                       // three seats; TeamList(m_Team, 4) has four
//     team.Choose(unitId, seat);                   // what a pick grid answers
//     team.ChooseBest(unitIds, busyPilots(kind));  // with the best pilots that are left
//     team.GivePilot(seat, pilotId);               // what the pilot picker answers
//
// Members of duels store their battle point; the leader's includes that of all unions.
template<class Member> // UnitPilotObj or PvpTeamUnitSlot
class TeamList {
public:
    explicit TeamList(std::vector<Member>& members, size_t room = 3) : m_Members(members), m_Room(room) {}

    // For a machine that was dropped onto a seat, or tapped (seat below 0). Dropped onto its own seat it leaves the
    // team. A machine whose seat is taken also leaves, but its pilot stays. New ones always get the next free seat.
    void Choose(int unitId, int seat);
    void Remove(int seat); // the others close up
    // Replaces the team by the first of these machines, as many as there are seats.
    void ChooseBest(const std::vector<int>& unitIds, const std::vector<int>& busyPilots = {});
    // A pilot who sits here already leaves the seat; one from another seat of the team moves here.
    void GivePilot(int seat, int pilotId);

    // Whether a machine has no pilot although one is free, so that the player should be asked. In duels only when there
    // are pilots for all machines.
    bool LacksPilots(const std::vector<int>& busyPilots = {}) const;
    int SeatOf(int unitId) const;    // -1 if it has no seat
    std::vector<int> Units() const;  // without empty seats
    std::vector<int> Pilots() const; // seat by seat, 0 where nobody flies
    int BattlePoint() const;         // of all together

private:
    void Add(int unitId);

    std::vector<Member>& m_Members;
    const size_t m_Room;
};
