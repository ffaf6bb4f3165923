#pragma once
#include "game/core/config/unit_pilot_obj.h"

#include <vector>

struct PvpTeamUnitSlot;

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

    // A drop onto a seat, or with a seat below 0 a tap. Whoever is dropped onto his own seat leaves it; one whose seat
    // is taken leaves the team, his pilot stays. New ones come last, wherever they are dropped.
    void Choose(int unitId, int seat);
    void Remove(int seat); // the others close up
    // The first ones that have room, in place of all who were there.
    void ChooseBest(const std::vector<int>& unitIds, const std::vector<int>& busyPilots = {});
    // A pilot who sits here already leaves the seat; one from another seat of the team moves here.
    void GivePilot(int seat, int pilotId);

    // Whether to ask before the team goes: somebody flies without a pilot who could have one. Duels ask only when there
    // are pilots for all.
    bool LacksPilots(const std::vector<int>& busyPilots = {}) const;
    int SeatOf(int unitId) const;    // -1 for whom no seat has
    std::vector<int> Units() const;  // without empty seats
    std::vector<int> Pilots() const; // seat by seat, 0 where nobody flies
    int BattlePoint() const;         // of all together

private:
    void Add(int unitId);

    std::vector<Member>& m_Members;
    const size_t m_Room;
};
