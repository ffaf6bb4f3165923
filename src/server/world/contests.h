#pragma once
#include "server/world/timetable.h"
#include "server/world/turn.h"

// Bosses and wars in which everybody takes part, round after round. Neighbours fight from the first minute to the last,
// each as well as his level lets him; players have what their notes say. When a round is over, the post brings prizes.

struct Standing {
    int friendCode = 0;
    int score = 0;
};
using Standings = std::vector<Standing>; // the best first

// A row of the table of contests.
struct Contest {
    const char* name;
    StageType stages;
    int fights;                    // in this phase of its round
    int tries;                     // for each round; 0: it has an energy of its own
    int prize;                     // Pibo coins for the first place
    const char *chinese, *english; // the letter that brings the prizes

    Round round(const Realm& realm) const { return roundOf(name, realm.now()); }
    bool isOn(const Realm& realm) const { return round(realm).phase == fights; }
    bool isFoughtAt(int stage) const;
    double progress(const Realm& realm) const; // of the fights, 0 to 1
    std::vector<Gift> drops() const;           // of each fight, as the cards of its stages show them
    std::string note(const char* what) const { return std::string(name) + what; }
};
const Contest& contestOf(std::string_view name);
// One more try in this round, which must not be over: the next one brings its own.
void addTry(Turn& turn, const Contest& contest);

// Pays everybody's prizes for what is over, and begins for this player what has come since.
void keepUpWithContests(Realm& realm, Account& account);

// `side` 1 or 2 are those of one faction only.
Standings standings(const Realm& realm, const Contest& contest, int side = 0);
Standings lastStandings(const Realm& realm, const Contest& contest, int side); // as the round before this one ended
Json strongerUnits(const char* bonus);         // the machines that are asked for, with that column
int bonusOf(const std::vector<int>& units);    // per cent on top of the score, for the machines that are asked for
Standings seasonStandings(const Realm& realm); // of the world boss
extern const std::vector<Gift> SEASON_PRIZE;   // for its first place
int sideOf(int friendCode, int round);

// Players of other servers at the boss of several servers, whom nobody here meets otherwise.
struct Stranger {
    int server, id, level, guild, score;
};
std::vector<Stranger> strangersAt(const Account& player, int round, double progress);
int serverOf(const Account& player);

int placeIn(const Standings& standings, int friendCode); // from 0; -1: none
// By mail: what this place wins, or so much of it.
void sendPrizes(const Realm& realm, Account& account, const std::string& letter, const Json& prizes, int place,
                int percent = 100);
// By mail, each kind of thing in one letter.
void sendAll(const Realm& realm, Account& account, const std::string& letter, const std::vector<Row>& gifts);
// The same with what the goals above `before` bring that are reached by now.
void sendGoals(const Realm& realm, Account& account, const std::string& letter, const std::vector<Row>& goals,
               const char* column, int before, int reached);
// The same for goals that stand for long: the player's notes hold how far they are paid.
void keepUpWithGoals(const Realm& realm, Account& account, const std::string& letter, const std::vector<Row>& goals,
                     const char* column, const std::string& note, int reached);

// As the game reads it; most count the first place as 0.
Json boardOf(const Realm& realm, const Standings& standings, int first = 0);

// How far somebody gets by luck, 0 to 99; always the same for the same deed.
int luckOf(int friendCode, int deed);

// What the game keeps of them between its visits.
Json worldBossOffer(const Realm& realm);
Json crossBossOffer(const Realm& realm);
Json factionWarOffer(const Realm& realm, const Account* account);
