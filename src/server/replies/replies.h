#pragma once
#include "server/world/turn.h"

extern const Replies SIGN_IN_REPLIES;
extern const Replies PLAYER_REPLIES;
extern const Replies SOCIAL_REPLIES;
extern const Replies TALK_REPLIES;
extern const Replies UPGRADE_REPLIES;
extern const Replies STAGE_REPLIES;
extern const Replies DUEL_REPLIES;
extern const Replies BOSS_REPLIES;
extern const Replies EVENT_BATTLE_REPLIES;
extern const Replies ACTIVITY_REPLIES;
extern const Replies PAYMENT_REPLIES;
extern const Replies SHOP_REPLIES;
extern const Replies GUILD_REPLIES;
extern const Replies GUILD_EVENT_REPLIES;
extern const Replies GUILD_WAR_REPLIES;

Json challengeChests();
Json activitiesFor(const Realm& realm, const Account& account); // with what he has bought of them
Json offersFor(const Realm& realm, const Account& account);     // those and shops: all that a day brings

// ---- battles
LineUp lineUpOf(Turn& turn);
void refuseUnlessOwn(Turn& turn, const std::vector<int>& units); // nor may one come twice; an empty seat is 0
Json openBattle(Turn& turn, int stage);
// Refuses any but the one in progress, and a report of another kind of fight than was begun.
void closeBattle(Turn& turn, const std::vector<StageType>& kinds);
// One of the tries that a day allows.
void useTry(Turn& turn, const char* left);
// Sells more of them; `refills` counts how often that is still allowed.
Reply recharge(const char* left, int tries, int price, const char* refills = nullptr);
