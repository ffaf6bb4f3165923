/*
 * Reads the event replies that need more than the ready-made readers: the stage details, the end
 * of a fight together and the start of a special battle.
 */
#include "game/net/commands/event_battle_commands.h"

bool CmdGetCoopStageDetail::ReadJsonResult(const Json& member)
{
    Result().m_EventData.ReadJsonResult(needed(member, "CoopBattleEvent"));
    return true;
}

bool CmdFinishCoopFight::ReadJsonResult(const Json& member)
{
    ReadAccount::read(member, *this);
    Result().WaveCount = neededNumber(member, "WaveCount");
    Result().OccupyCount = neededNumber(member, "OccupyCount");
    Result().CoopRank = neededNumber(member, "CoopRank");
    return ReadRows<"RewardItemArray", &FinishCoopFightResult::RewardItemArray>::read(member, *this);
}

bool CmdStartSpecialEventStageBattle::ReadJsonResult(const Json& member)
{
    // Must come first, since beginBattle needs the BattleRecordId it brings. The event's id is
    // taken from the request.
    ReadFields::read(member, *this);
    auto battle = std::make_shared<SpecialEventResult>();
    battle->eventId = Data().EventId;
    beginBattle(battle, Result().BattleRecordId);
    return ReadAccount::read(member, *this);
}
