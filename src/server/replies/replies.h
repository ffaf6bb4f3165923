#pragma once
#include "server/world/turn.h"

extern const Replies SIGN_IN_REPLIES;
extern const Replies PLAYER_REPLIES;
extern const Replies SOCIAL_REPLIES;
extern const Replies TALK_REPLIES;
extern const Replies UPGRADE_REPLIES;
extern const Replies STAGE_REPLIES;
extern const Replies EXPEDITION_REPLIES;
extern const Replies ARENA_REPLIES;
extern const Replies BOSS_REPLIES;
extern const Replies EVENT_BATTLE_REPLIES;
extern const Replies OFFER_REPLIES;
extern const Replies CLAIM_REPLIES;
extern const Replies DRAW_REPLIES;
extern const Replies RED_PACKET_REPLIES;
extern const Replies WELCOME_BACK_REPLIES;
extern const Replies PAYMENT_REPLIES;
extern const Replies SHOP_REPLIES;
extern const Replies GUILD_REPLIES;
extern const Replies GUILD_EVENT_REPLIES;
extern const Replies GUILD_WAR_REPLIES;

Json challengeChests();
Json offersFor(const Realm& realm, const Account& account); // events and shops: everything that changes daily

// ---- battles
LineUp lineUpOf(Turn& turn);
void refuseUnlessOwn(Turn& turn, const std::vector<int>& units); // or when one comes twice; an empty seat is 0
// Whether he has won the stage before this one (0: there is none), and all of the chapter that are easier than this
// mode.
bool isWayOpen(const Account& me, int stageBefore, const ChapterInfo* chapter, int hardMode);
Json openBattle(Turn& turn, int stage);
// Refuses a battle that is not in progress, or whose stage is of another kind.
void closeBattle(Turn& turn, const std::vector<StageType>& kinds);
// Takes one of the day's tries; `left` names their count in PlayerDailyInfo.
void useTry(Turn& turn, const char* left);
// A reply that sells more tries; `refills` names the count of purchases that are left today.
Reply recharge(const char* left, int tries, int price, const char* refills = nullptr);
