/*
 * Reads the red packet replies and puts lists and counts straight into ActivityState, where they
 * replace what was there.
 */
#include "game/net/commands/event_commands.h"

#include "game/account/events/activity_records.h"
#include "game/account/events/activity_state.h"

DESCRIBE(RedPackData) { FIELDS(Mode); }

bool CmdRedPack::ReadJsonResult(const Json& member)
{
    using enum RedPackData::CmdMode;
    ReadAccount::read(member, *this);
    ActivityState& state = *ActivityState::I();
    // The same member, Result, is a table or a number depending on the mode that was sent, so the
    // request decides how to read it.
    switch (Data().Mode) {
    case GetServerRecordList: state.RedPackServerRecordList = readTable<RedPackRecordData>(member["Result"]); break;
    case GetGuildRecordList: state.RedPackGuildRecordList = readTable<RedPackRecordData>(member["Result"]); break;
    case GetPickedRecordList:
        state.RedPackPickedRecordList = readTable<RedPackPickedRecordData>(member["Result"]);
        break;
    // Sending a packet changes nothing here beyond the account read above.
    case SendRedPack: break;
    case GetDayPickedCount: state.RedPackDayPickedCount = neededNumber(member, "Result"); break;
    }
    return true;
}

bool CmdRedPackPick::ReadJsonResult(const Json& member)
{
    ReadAccount::read(member, *this);
    ReadRows<"Rewards", &RedPackPickResult::Rewards>::read(member, *this);
    // The new total for the day and not an increase, so it is assigned and not added.
    ActivityState::I()->RedPackDayPickedCount = neededNumber(member, "PickCount");
    return true;
}
