#pragma once
#include "engine/data/records.h"
#include "game/tables/static_res_manager.h"
#include "game_server.h"

extern const Replies SIGN_IN_REPLIES;
extern const Replies PLAYER_REPLIES;
extern const Replies UPGRADE_REPLIES;
extern const Replies BATTLE_REPLIES;
extern const Replies ACTIVITY_REPLIES;
extern const Replies GUILD_REPLIES;

Json challengeChests();

// ---- for all of them
inline void refuseUnless(bool isAllowed, int code = Refusal::NOT_THERE)
{
    if (!isAllowed) throw Refusal{code};
}
inline Json nothing(Turn&) { return object(); }

// The static record that the player names.
template<class Info>
const Info& infoOf(Turn& turn, const char* field)
{
    const Info* info = StaticResManager::GetInfoByID<Info>(turn.number(field));
    refuseUnless(info);
    return *info;
}
// A row of the account as the game holds it, which knows what the next step costs.
template<class Record>
Record as(const Row& row)
{
    Record record;
    readRecord(recordOf(row), record);
    return record;
}

// Gifts from the tables of the game.
template<class Rows>
std::vector<Gift> giftsOf(const Rows& rows)
{
    std::vector<Gift> gifts;
    for (const auto& row : rows)
        if constexpr (requires { row.ResourceType; })
            gifts.push_back({nameOf(row.ResourceType), row.ResourceId, row.Qty});
        else
            gifts.push_back({nameOf(row.resourceType), row.resourceId, row.qty});
    return gifts;
}
