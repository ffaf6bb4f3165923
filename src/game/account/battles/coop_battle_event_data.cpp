/*
 * Reads the coop stage from the server's JSON, single values by readRecord and the two lists from
 * tables of their own, and works out from the server's time whether it is open.
 */
#include "game/account/battles/coop_battle_event_data.h"

#include "engine/render/texture.h"
#include "game/account/packed_records.h"
#include "game/account/server_clock.h"

DESCRIBE(CoopBattleEventData)
{
    FIELDS(Id, StageId, EventStartTime, EventEndTime, TodayStartTime, TodayEndTime, ImgUrl, ServerIP, TCPPort, UDPPort);
}

int CoopBattleEventData::isEventOpen(Date serverTime) const
{
    // Only today's hours count here; the dates of the whole event are not tested.
    return windowState(TodayStartTime, TodayEndTime, serverTime);
}

void CoopBattleEventData::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    readRows(json["BonusUnitGroup"], m_BonusUnitList);
    readRows(json["PrizeDisplay"], m_PrizeDisplayList);
}
