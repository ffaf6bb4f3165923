/*
 * Holds the reading steps that need no template: passing members on to the account, fetching what
 * a reply must have, and beginning or reading a battle. Missing or misshapen parts throw, but a
 * missing battle gives null, which ReadBattle turns into a refusal.
 */
#include "game/net/reply_reading.h"

#include "engine/text/format_error.h"
#include "game/account/battles/next_battle.h"
#include "game/account/battles/pvp_battle_result.h"
#include "game/net/replies/cmd_helper.h"

bool ReadAccount::read(const Json& member, IHttpCommandBase&) { return CmdHelper::ReadJsonUpdatePlayerInfo(member); }
bool ReadActivities::read(const Json& member, IHttpCommandBase&) { return CmdHelper::ReadJsonActivityData(member); }

Json needed(const Json& parent, std::string_view name)
{
    Json member = parent[name];
    if (!member) throw FormatError("a reply without " + std::string(name));
    return member;
}

int neededNumber(const Json& parent, std::string_view name)
{
    // needed() has already thrown for a missing member, so the error below means one that is there
    // but doesn't read as an int.
    const std::optional<int> number = needed(parent, name).as<int>();
    if (!number) throw FormatError("a reply whose " + std::string(name) + " is no number");
    return *number;
}

const Json& neededObject(const Json& element)
{
    if (!element.isObject()) throw FormatError("a list of records with something else in it");
    return element;
}

void beginBattle(std::shared_ptr<ClientBattleResult> battle, uint32_t battleRecordId)
{
    // Set before the move, which leaves battle empty.
    battle->battleRecordId = battleRecordId;
    NextBattle::I()->battleRecord = std::move(battle);
}

std::shared_ptr<PvpBattleResult> readBattle(const Json& battle)
{
    if (!battle) return nullptr;
    auto result = std::make_shared<PvpBattleResult>();
    result->ReadJsonResult(battle);
    return result;
}
