#pragma once
#include "game/account/guild/guild_activity_records.h"
#include "server/world/realm.h"

// The neighbours in guilds run supplies, fight at the front and over moons, and talk. They catch up before each command
// about guilds. What they do depends on the time alone, not on chance.
void liveOn(Realm& realm);
// A front, a quest or a war has ended, neighbours fight at a front beside players, or a player who had asked can be let
// in: liveOn sees to it and writes to them.
bool owesLetters(const Realm& realm);

int powerOf(const Realm& realm, const Guild& guild);         // the strength of all members together
bool isLedByPlayers(const Realm& realm, const Guild& guild); // otherwise its neighbours decide
// This player may join, even if the guild takes nobody else.
bool invites(const Realm& realm, const Guild& guild, const Account& account);
void enter(Realm& realm, Guild& guild, int friendCode);
void letIn(Realm& realm, Guild& guild, int friendCode); // accepts a request
// Sends each kind of letter only once for each guild, or players could join and leave to collect the gifts.
void writeOnce(Realm& realm, const Guild& guild, int friendCode, Letter reason, const Gift& gift);
void note(const Realm& realm, Guild& guild, GuildLogRawData::LogType type, int friendCode, int target = 0);

// ---- the quest
// Points for the quest of his guild, if he has one and it is on.
void earnQuest(Realm& realm, int friendCode, int points);
inline constexpr int QUEST_POINTS_OF_A_FIGHT = 4; // fought or swept
struct QuestChest {
    int points; // with which it opens
    std::vector<Gift> gifts;
};
extern const std::vector<QuestChest> QUEST_CHESTS;                // members who have points open them in this order
int questPointsOf(const Guild& guild);                            // of all members, with the bonus of its level
int lastQuestChestOf(const Guild& guild, const Account& account); // its points; 0: he has opened none of this quest
void noteQuestChest(const Guild& guild, Account& account, int points); // he has opened the one with these points

// ---- the battle front
inline constexpr int GUILD_EVENT_ON = 1; // the phase in which a front or a quest takes place
const StageInfo& frontStage(int boss);   // refuses an unknown boss
void hitBoss(Realm& realm, Guild& guild, int boss, int friendCode, int damage);

// A line of this guild's chat or, without a guild, of the world chat.
std::vector<std::string> chatLine(const Realm& realm, const Guild* guild, int friendCode, const std::string& words,
                                  double time, int coopRoom = 0);

// ---- the war over moons
enum WarPhase { COMING, SIGNING_UP, DRAWING_LOTS, WAR, PRIZES };
inline constexpr int MOONS = 12;
int serverOf(const Guild& guild);
int planetOf(const Realm& realm, const Guild& guild);        // the moon that it fights for; 0: none
const Guild* holderOf(const Realm& realm, int planet);       // nullptr: nobody
std::vector<Gift> moonPrize(const Realm& realm, int planet); // for each member of the guild that holds it
// `attacker` is a member of `attack`.
void fightForMoon(Realm& realm, Guild& attack, int attacker, const Guild& defend, int defender, bool isWon);
