/*
 * Turns a command into a signed address and takes the reply apart again. Serialize asks the
 * derived command for its names and data; the two Handle methods look up the reply member named
 * after the method and pass it to the derived readers. Account sections are kept in SyncInfoData
 * for the caller to apply.
 */
#include "game/net/http_command.h"

#include "engine/data/records.h"
#include "engine/net/address.h"
#include "engine/text/format.h"
#include "game/account/inventory_net.h"
#include "game/account/server_state.h"
#include "game/core/config/game_config.h"
#include "game/core/util/hash.h"

DESCRIBE(NoData) {}
DESCRIBE(LogonCommandData) { FIELDS(PlayerId, Token); }

LogonCommandData::LogonCommandData() : PlayerId(player().Id), Token(ServerState::I()->loginToken) {}

std::string HttpCommandCore::GetHttpUrl() const { return ServerState::I()->HttpServerUrl; }
std::string HttpCommandCore::GetMD5Salt() const { return GameConfig::MD5_SALT; }

// Commands in the background have no number.
std::string HttpCommandCore::Serialize()
{
    // Counts on from the number that the caller has set, so a command that holds 6 sends 7. A
    // second call would give another number and so another signature.
    const std::string number = IsBGRequest() ? "" : std::to_string(++TransactionId);
    const std::string data = dataText().value_or("");
    std::string request = "c=" + CtrlName() + "&m=" + MethodName();
    if (!number.empty()) request += "&t=" + number;
    if (!data.empty()) request += "&d=" + escapeForm(data);
    // Signs the raw pieces, joined without separators and before any escaping; a missing number or
    // missing data adds nothing.
    request += "&sign=" + Hash::md5(CtrlName() + MethodName() + number + data + GetMD5Salt());
    return GetHttpUrl() + "p=" + escapeForm(toBase64(request));
}

bool HttpCommandCore::HandleCommandResult(const Json& reply)
{
    const Json member = reply[MethodName()];
    if (!member) return false;
    SyncInfoData = syncInfoOf(reply);
    return ReadJsonResult(member);
}

bool HttpCommandCore::HandleCommandFailResult(const Json& reply)
{
    SyncInfoData = syncInfoOf(reply);
    const Json member = reply[MethodName()];
    return member ? ReadJsonFailResult(member) : bool(SyncInfoData);
}

Json HttpCommandCore::syncInfoOf(const Json& reply) const { return IsBGRequest() ? Json() : reply["PlayerInfoSync"]; }

void readResult(const Json& member, const Type& type, void* result) { readRecord(member, type, result); }

std::string writeData(const Type& type, const void* data)
{
    std::string text;
    appendRecord(text, type, data);
    return text;
}
