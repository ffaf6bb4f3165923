#pragma once
#include "server/world/timetable.h"
#include "server/world/turn.h"

// Bosses and wars that all players fight in rounds. The scores of neighbours grow with time and level, those of players
// are in their notes. Prizes come by mail after each round.

struct Standing {
    int friendCode = 0;
    int score = 0;
};
using Standings = std::vector<Standing>; // the best first

struct Contest {
    const char* name;
    StageType stages;
    int fights;                    // the phase of its round in which one can fight
    int tries;                     // fights per round; 0: fights cost WORLDBOSS_ENERGY
    int prize;                     // Pibo coins for the first place
    const char *chinese, *english; // the text of the letter with the prizes

    Round round(const Realm& realm) const { return roundOf(name, realm.contestTime()); }
    bool isOn(const Realm& realm) const { return round(realm).phase == fights; }
    bool isFoughtAt(int stage) const;
    double progress(const Realm& realm) const; // of the fighting phase, 0 to 1
    std::vector<Gift> drops() const;           // what each fight brings
    std::string note(const char* what) const { return std::string(name) + what; }
};
const Contest& contestOf(std::string_view name);
// Adds a fight for this round. Refuses after its end, since the next round brings new ones.
void addTry(Turn& turn, const Contest& contest);

// Pays all players for rounds that have ended, and starts the present rounds for this player.
void keepUpWithContests(Realm& realm, Account& account);
// His fight will not be reported any more, so that others need not wait for it and he can join the present rounds.
void giveUpFight(const Realm& realm, Account& account);

// `side`: 1 or 2 for one faction only.
Standings standings(const Realm& realm, const Contest& contest, int side = 0);
Standings lastStandings(const Realm& realm, const Contest& contest, int side); // the final ones of the round before
Json strongerUnits(const char* bonus);         // machines with a bonus; `bonus` names its column
int bonusOf(const std::vector<int>& units);    // in per cent of the score, for those machines
Standings seasonStandings(const Realm& realm); // of the world boss
extern const std::vector<Gift> SEASON_PRIZE;   // of the first place in the world boss season
int sideOf(int friendCode, int round);

// A made-up player of another server, for the cross-server boss.
struct Stranger {
    int server, id, level, guild, score;
};
std::vector<Stranger> strangersAt(const Account& player, int round, double progress);
std::string nameOfStranger(int id);
std::string guildOfStrangers(int id); // its name
int serverOf(const Account& player);

int placeIn(const Standings& standings, int friendCode); // from 0; -1: none
// Mails the prizes of a place, or a percentage of them.
void sendPrizes(const Realm& realm, Account& account, const std::string& letter, const Json& prizes, int place,
                int percent = 100);
// Mails gifts, with one letter for each kind of thing.
void sendAll(const Realm& realm, Account& account, const std::string& letter, const std::vector<Gift>& gifts);
// Mails the prizes of all goals above `before` and up to `reached`.
void sendGoals(const Realm& realm, Account& account, const std::string& letter, const std::vector<Row>& goals,
               const char* column, int before, int reached);
// The same, with `before` kept in the player's notes.
void keepUpWithGoals(const Realm& realm, Account& account, const std::string& letter, const std::vector<Row>& goals,
                     const char* column, const std::string& note, int reached);

// In the form of a reply. `first` is the number of the first place: 0 in most lists, 1 in some.
Json boardOf(const Realm& realm, const Standings& standings, int first = 0);

// A pseudo-random number from 0 to 99, always the same for the same arguments.
int luckOf(int friendCode, int deed);

// The parts of the activities that describe each contest.
Json worldBossOffer(const Realm& realm);
Json crossBossOffer(const Realm& realm);
Json factionWarOffer(const Realm& realm, const Account* account);
