#pragma once
#include "game/account/guild/guild_activity_records.h"
#include "server/world/realm.h"

// Guilds live also while nobody looks: neighbours run supplies, fight at the front and over moons, and talk. Before
// each command about guilds the time passes. What happens follows from the time alone.
void liveOn(Realm& realm);

int powerOf(const Realm& realm, const Guild& guild);         // of all members together
bool isLedByPlayers(const Realm& realm, const Guild& guild); // else neighbours decide, also for its players
bool invites(const Realm& realm, const Guild& guild, const Account& account); // him, whatever it says to others
void enter(Realm& realm, Guild& guild, int friendCode);
void letIn(Realm& realm, Guild& guild, int friendCode); // who has asked
// A player gets a letter of each kind once from each guild: what is enclosed is nothing to come and go for.
void writeOnce(Realm& realm, const Guild& guild, int friendCode, Letter reason, const Gift& gift);
void note(const Realm& realm, Guild& guild, GuildLogRawData::LogType type, int friendCode, int target = 0);
void earnQuest(Realm& realm, int friendCode, int points); // for the player's guild, if he has one
// ---- the battle front
const StageInfo& frontStage(int boss); // refuses when there is none
void hitBoss(Realm& realm, Guild& guild, int boss, int friendCode, int damage);

// The game takes blanks and the signs of English out of what is said; these blanks are none for it.
std::string spoken(std::string words);
// In the talk of this guild or, without one, of everybody.
std::vector<std::string> chatLine(const Realm& realm, const Guild* guild, int friendCode, const std::string& words,
                                  double time, int coopRoom = 0);

// ---- the war over moons
enum WarPhase { COMING, SIGNING_UP, DRAWING_LOTS, WAR, PRIZES };
inline constexpr int MOONS = 12;
int serverOf(const Guild& guild);
int planetOf(const Realm& realm, const Guild& guild);        // that it fights for; 0: none
const Guild* holderOf(const Realm& realm, int planet);       // none: nobody
std::vector<Gift> moonPrize(const Realm& realm, int planet); // for each member of the guild that holds it
// By a member of `attack`.
void fightForMoon(Realm& realm, Guild& attack, int attacker, const Guild& defend, int defender, bool isWon);
