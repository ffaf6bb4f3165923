/*
 * Describes the fields of parties and opponents' units and passes the loading of an opponent's
 * unit on to its static record. PvpTeamUnitSlot keeps no pointer: each call looks the record up by
 * CharInfoId, so a changed id takes effect at once.
 */
#include "game/account/roster/party_records.h"

#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

DESCRIBE(NetPartyInfo)
{
    FIELDS(PartyGroupId, LeaderCharInfoId, MemberOneCharInfoId, MemberTwoCharInfoId, LeaderPilotInfoId,
           MemberOnePilotInfoId, MemberTwoPilotInfoId);
    // Kept apart from the fields above because it is local state of the client.
    CLIENT_ONLY_FIELDS(IsDirty);
}

DESCRIBE(PvpTeamUnitSlot) { FIELDS(CharInfoId, Level, Star, Quality, Element, PilotInfoId, PilotStar, BattlePoint); }

CharInfo* PvpTeamUnitSlot::charInfo() const { return StaticResManager::GetInfoByID<CharInfo>(CharInfoId); }
PilotInfo* PvpTeamUnitSlot::pilotInfo() const { return StaticResManager::GetInfoByID<PilotInfo>(PilotInfoId); }

Task PvpTeamUnitSlot::loadRes()
{
    if (CharInfo* unit = charInfo()) co_await unit->loadRes();
}

void PvpTeamUnitSlot::freeRes()
{
    if (CharInfo* unit = charInfo()) unit->freeRes();
}

void PvpTeamUnitSlot::addLoadResRefCount()
{
    if (CharInfo* unit = charInfo()) unit->addLoadResRefCount();
}

bool PvpTeamUnitSlot::isLoadResSuccess() const
{
    const CharInfo* unit = charInfo();
    return unit && unit->isLoadResSuccess();
}

// Without a static record this is true while isLoadResSuccess() is false. Whoever waits for the
// end is not held up by a unit that cannot load.
bool PvpTeamUnitSlot::isLoadResFinish() const
{
    const CharInfo* unit = charInfo();
    return !unit || unit->isLoadResFinish();
}

bool PvpTeamUnitSlot::isLoadResInProgress() const
{
    const CharInfo* unit = charInfo();
    return unit && unit->isLoadResInProgress();
}

void PvpTeamUnitSlot::collectLoadResProgress(ReportProgressResult& result) const
{
    if (const CharInfo* unit = charInfo()) unit->collectLoadResProgress(result);
}
