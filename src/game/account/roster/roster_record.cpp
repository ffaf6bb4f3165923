/*
 * Connects a player's record with its static record and passes resource loading on to it. info()
 * finds the static record by id and remembers it.
 */
#include "game/account/roster/roster_record.h"

#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

template<class Info>
Info* RosterRecord<Info>::info() const
{
    // Looks up again when the id has changed since the last call, or when nothing was found
    // before.
    if (!m_Info || m_Info->InfoId() != ObjectId()) m_Info = StaticResManager::GetInfoByID<Info>(ObjectId());
    return m_Info.get();
}

template<class Info>
void RosterRecord<Info>::force(Info* info)
{
    // Lasts only while its InfoId() equals ObjectId(); otherwise the next info() replaces it.
    m_Info = info;
}

template<class Info>
Task RosterRecord<Info>::loadRes()
{
    // Noted before the wait, so isLoadResFinish() can report the end when there is nothing to
    // load.
    m_LoadedNothing = !info();
    if (!m_LoadedNothing) co_await m_Info->loadRes();
}

template<class Info>
void RosterRecord<Info>::freeRes()
{
    if (known()) known()->freeRes();
}

template<class Info>
void RosterRecord<Info>::addLoadResRefCount()
{
    if (info()) info()->addLoadResRefCount();
}

template<class Info>
bool RosterRecord<Info>::isLoadResSuccess() const
{
    return known() && known()->isLoadResSuccess();
}

template<class Info>
bool RosterRecord<Info>::isLoadResFinish() const
{
    return known() ? known()->isLoadResFinish() : m_LoadedNothing;
}

template<class Info>
bool RosterRecord<Info>::isLoadResInProgress() const
{
    return known() && known()->isLoadResInProgress();
}

template<class Info>
void RosterRecord<Info>::collectLoadResProgress(ReportProgressResult& result) const
{
    if (info()) info()->collectLoadResProgress(result);
}

// The method bodies are in a .cpp, so each record type needs its own line here or it will not
// link.
template class RosterRecord<CharInfo>;
template class RosterRecord<PilotInfo>;
template class RosterRecord<ShipInfo>;
template class RosterRecord<ShipCaptainInfo>;
