/*
 * Checks the two ends of a command without a network: the exact text it serializes and signs, and
 * how it reads a reply. Two small commands declared here, one with data and one without, stand for
 * the general case.
 */
#include "game/net/http_command.h"

#include "engine/app/engine.h"
#include "engine/net/address.h"
#include "game/account/inventory_net.h"
#include "game/account/server_state.h"
#include "game/core/config/game_config.h"
#include "game/core/util/hash.h"

#include <gtest/gtest.h>

namespace {
struct SendNoteData : LogonCommandData {
    std::string Text;
    uint64_t InviteCode = 0;
    DESCRIBED(SendNoteData, LogonCommandData)
};
struct SendNoteResult {
    // Not zero, so that a field missing from the reply can be seen to keep its default.
    int Left = 7;
    uint64_t NoteId = 0;
    DESCRIBED(SendNoteResult)
};
DESCRIBE(SendNoteData) { FIELDS(Text, InviteCode); }
DESCRIBE(SendNoteResult) { FIELDS(Left, NoteId); }

struct CmdSendNote : HttpCommandBase<"Community", "sendNote", SendNoteData, SendNoteResult> {};
struct CmdPing : HttpCommandBase<"Community", "ping", NoData, NoData> {};

// What the server finds behind "p=".
std::string unwrapped(const std::string& url)
{
    std::string p = url.substr(url.find("p=") + 2);
    Bytes bytes = *fromBase64(unescape(p, true));
    return std::string(bytes.begin(), bytes.end());
}
}

TEST(Command, IsSignedOverItsPlainText)
{
    Engine engine;
    InventoryNet::I()->playerInfo.Id = 12;
    ServerState::I()->loginToken = "t0ken";
    CmdSendNote note;
    note.Data().Text = "a&b=风灯";
    // This is 2^53 + 1, which a double can't hold, so a detour through floating point would change
    // the last digit.
    note.Data().InviteCode = 9007199254740993;
    note.TransactionId = 16;

    std::string request = unwrapped(note.Serialize());
    const std::string data = R"({"PlayerId":12,"Token":"t0ken","Text":"a&b=风灯","InviteCode":9007199254740993})";
    // The signature covers the data before escaping, and the number sent is one above
    // TransactionId: 16 becomes 17.
    const std::string sign = Hash::md5("CommunitysendNote17" + data + *GameConfig::MD5_SALT);
    EXPECT_EQ(request, "c=Community&m=sendNote&t=17&d=" + escapeForm(data) + "&sign=" + sign);

    // A command without data leaves out "d" altogether, and a fresh one counts from 0 to 1.
    EXPECT_EQ(unwrapped(CmdPing().Serialize()),
              "c=Community&m=ping&t=1&sign=" + Hash::md5("Communityping1" + *GameConfig::MD5_SALT));
}

TEST(Command, ReadsItsMemberOverTheResult)
{
    CmdSendNote note;
    // The result is read from the member named after the method. 4000000000 is too large for a
    // signed 32-bit number.
    EXPECT_TRUE(note.HandleCommandResult(Json::parse(R"({"sendNote":{"NoteId":4000000000},"PlayerInfoSync":{}})")));
    EXPECT_EQ(note.Result().NoteId, 4000000000u);
    EXPECT_EQ(note.Result().Left, 7);
    EXPECT_TRUE(note.SyncInfoData);
    // A reply without that member fails even if its status is Ok. For a failed command, true means
    // that account updates came along.
    EXPECT_FALSE(note.HandleCommandResult(Json::parse(R"({"Status":"Ok"})")));
    EXPECT_FALSE(note.HandleCommandFailResult(Json::parse("{}")));
    EXPECT_TRUE(note.HandleCommandFailResult(Json::parse(R"({"PlayerInfoSync":{}})")));
}
