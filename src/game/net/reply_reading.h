#pragma once
#include "game/account/battles/client_battle_result.h"
#include "game/account/packed_records.h"
#include "game/account/resource_data.h"
#include "game/net/http_command.h"

struct PvpBattleResult;

// The steps in which commands read their member of a reply, named by the command in the order in which they go. One
// that answers false ends the reading, and the reply counts as refused; an error ends the command.
//
//     struct CmdUseKeycode : HttpCommandBase<"Keycode", "useKeycode", UseKeycodeData, ResourcesResult, ReadResources>
//     {};

struct ReadNothing {
    static bool read(const Json&, IHttpCommandBase&) { return true; }
};

// The result, by the names of its fields.
struct ReadFields {
    static bool read(const Json& member, auto& cmd)
    {
        auto& result = cmd.Result();
        readResult(member, result.type(), &result);
        return true;
    }
};

// What the member says about the account, and about activities, goes straight there.
struct ReadAccount {
    static bool read(const Json& member, IHttpCommandBase& cmd);
};
struct ReadActivities {
    static bool read(const Json& member, IHttpCommandBase& cmd);
};

// A list of the result from the table of that name: ReadRows<"Resources", &ResourcesResult::Resources>. Without a table
// it is empty.
template<FixedText TABLE, auto LIST>
struct ReadRows {
    static bool read(const Json& member, auto& cmd)
    {
        (cmd.Result().*LIST).clear();
        readRows(member[std::string_view(TABLE)], cmd.Result().*LIST);
        return true;
    }
};

// Like ReadRows, but without a table the list stays as it is.
template<FixedText TABLE, auto LIST>
struct ReadNewRows {
    static bool read(const Json& member, auto& cmd)
    {
        readRows(member[std::string_view(TABLE)], cmd.Result().*LIST);
        return true;
    }
};

// Several steps that many commands share.
template<class... STEPS>
struct ReadAll {
    static bool read(const Json& member, auto& cmd) { return (STEPS::read(member, cmd) && ...); }
};

// What a purchase, a claim or a draw has brought, for the screen to show; the account has it already.
struct ResourcesResult {
    std::vector<ResourceData> Resources;
};
using ReadResources = ReadAll<ReadRows<"Resources", &ResourcesResult::Resources>, ReadAccount>;

// The server has opened a battle: it is the one in progress from now on, whatever became of the last.
struct StartBattleResult {
    uint32_t BattleRecordId = 0;
    WIRE(StartBattleResult, void, BattleRecordId)
};
void beginBattle(std::shared_ptr<ClientBattleResult> battle, uint32_t battleRecordId);
template<std::derived_from<ClientBattleResult> Battle>
struct BeginBattle {
    static bool read(const Json&, auto& cmd)
    {
        beginBattle(std::make_shared<Battle>(), cmd.Result().BattleRecordId);
        return true;
    }
};
// A fight that the server has decided; without one the reading fails.
std::shared_ptr<PvpBattleResult> readBattle(const Json& battle);
struct ReadBattle {
    static bool read(const Json& member, auto& cmd)
    {
        cmd.Result().m_BattleResult = readBattle(member["BattleResult"]);
        return bool(cmd.Result().m_BattleResult);
    }
};

// What a reply must have: without it the reading ends in an error.
Json needed(const Json& parent, std::string_view name);
int neededNumber(const Json& parent, std::string_view name);
const Json& neededObject(const Json& element);
template<FixedText NAME>
struct Needs {
    static bool read(const Json& member, IHttpCommandBase&) { return bool(needed(member, NAME)); }
};
