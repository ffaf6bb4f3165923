/*
 * Reads sign-in replies. ReadLogin hands the account part to CmdHelper, and the two stores with a
 * method here also copy what they need later into ServerState.
 */
#include "game/net/commands/login_commands.h"

#include "engine/text/format_error.h"
#include "game/account/server_state.h"
#include "game/net/replies/cmd_helper.h"
#include "game/net/reply_reading.h"

bool ReadLogin::read(const Json& member, IHttpCommandBase&) { return CmdHelper::ReadPlayerLoginInfo(member); }

bool CmdQiHu360Login::ReadJsonResult(const Json& member)
{
    ReadFields::read(member, *this);
    // ServerState is written only after the account was read, so a refused sign-in does not reach
    // the store values below.
    if (!ReadLogin::read(member, *this)) return false;
    ServerState& state = *ServerState::I();
    state.QiHuNotifyUrl = needed(member, "QiHuNotifyUrl").text();
    state.QiHuUserId = needed(member, "QiHuUserId").text();
    state.QiHuUsername = needed(member, "QiHuUsername").text();
    return true;
}

bool CmdUCLogin::ReadJsonResult(const Json& member)
{
    ReadFields::read(member, *this);
    if (!ReadLogin::read(member, *this)) return false;
    const std::optional<int64_t> createdOn = needed(member, "UCPlayerCreateOn").as<int64_t>();
    // The optional is tested, not the number, so a day of 0 is accepted while an unreadable one
    // throws.
    if (!createdOn) throw FormatError("a sign-in without the day of the account");
    ServerState::I()->UCPlayerCreateOn = *createdOn;
    return true;
}
