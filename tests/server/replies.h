#pragma once
#include "game_server.h"

extern const Replies SIGN_IN_REPLIES;
extern const Replies PLAYER_REPLIES;
extern const Replies BATTLE_REPLIES;
extern const Replies ACTIVITY_REPLIES;
extern const Replies GUILD_REPLIES;

// ---- for all of them
inline Json nothing(Turn&) { return object(); }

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
