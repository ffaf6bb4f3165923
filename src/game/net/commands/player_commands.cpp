/*
 * Passes profile and invitation replies on to the shared account and activity state, leaving
 * nothing in the commands.
 */
#include "game/net/commands/player_commands.h"

#include "game/account/events/activity_records.h"
#include "game/account/events/activity_state.h"
#include "game/account/inventory_net.h"

bool CmdChangeFaceIcon::ReadJsonResult(const Json& member)
{
    // A reply without a PlayerInfo object still succeeds and leaves the player as he was.
    if (const Json player = member["PlayerInfo"]; player.isObject()) account().playerInfo.ReadFromJson(player);
    return true;
}

bool CmdLoadInviteCodeDetail::ReadJsonResult(const Json& member)
{
    ReadAccount::read(member, *this);
    readRows(member["Records"], ActivityState::I()->InviteCodeRecordList);
    return true;
}
