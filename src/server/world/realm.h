#pragma once
#include "engine/data/date.h"
#include "engine/math/random.h"
#include "game/tables/stages/stage_info.h"
#include "server/world/account.h"
#include "server/world/guild.h"
#include "server/world/shelf.h"
#include "server/world/teams.h"
#include "server/world/timetable.h"

#include <memory>

// A computer player.
struct Neighbour {
    int friendCode;
    std::string name;
    int level;
    int guild; // 0: none
};

// What others see of somebody, be he a neighbour or a player.
struct Person {
    int friendCode = 0;
    std::string name;
    int level = 0, vip = 0, face = 0, rankExp = 0;
    int guild = 0;       // 0: none
    double lastSeen = 0; // seconds since 1970
};

// Picks one of the two by the language in which the server runs.
std::string words(const char* chinese, const char* english);

constexpr int SHOP_REFRESH = 20;       // Pibo coins for other goods at once
constexpr int GUILD_BOSS_SUPPLY = 200; // guild resources for one more try against the boss of several servers
constexpr int FIRST_BOSS_SCORE = 4200; // against the world boss, in a well-stocked account and in its mail

// Everything that lives on the server.
class Realm {
public:
    explicit Realm(std::string address);

    double now() const; // seconds since 1970
    // The same for contests. When the clock is set back by some minutes, it stands still until then, so that no round
    // begins anew.
    double contestTime() const;
    // The time in China as the game expects dates, so many hours from now.
    std::string date(double hours = 0) const;
    Date clock() const;
    // The number of the game's day, which begins at 03:00. One that began too early, by a clock that was ahead, stays.
    int day() const;
    static double beginOf(int day);              // in seconds since 1970
    bool hasCome(const std::string& date) const; // dates start with the month, so their texts can't be compared
    bool isBetween(const std::string& start, const std::string& end) const { return hasCome(start) && !hasCome(end); }
    static std::string dateAt(double seconds); // the same, of seconds since 1970
    std::string url(const std::string& path) const { return m_Address + path; }
    static std::string anyNumber(); // that nobody can guess

    // Signs in the player with this identifier; makes him when he is new.
    Account& player(const std::string& identifier, const std::string& nickname);
    bool hasPlayer(const std::string& identifier) const { return m_Identifiers.contains(identifier); }
    Account* account(int id); // to change it
    const Account* account(int id) const;
    std::vector<const Account*> players() const; // no neighbours
    // Everybody has a code with which he invites others. Returns the friend code behind it.
    static int whoInvites(int64_t inviteCode);
    static std::string inviteCodeOf(int friendCode);
    // For RealmFile: it reads the realm first, then the players. takeVisitors() answers who may have changed since the
    // last call.
    template<class Page>
    void keep(Page& page)
    {
        page("players", m_Identifiers), page("battles", m_Battles), page("guilds", guilds), page("ladder", ladder);
        page("chat", chat), page("contests", contests), page("eventsDay", eventsDay), page("seasons", seasons);
        page("warRound", warRound), page("warLog", warLog), page("lastGuild", lastGuild);
    }
    void bringBackPlayers();
    std::set<int> takeVisitors() { return std::exchange(m_Visitors, {}); }
    void pass(Account& account); // brings him up to now: new days, ended events and contests
    void grantVip(Account& account) const;
    bool payOrder(const std::string& order); // a store says that it has the money
    uint32_t openBattle(Account& account, int stage);
    void closeBattle(Account& account, uint32_t battle); // refuses any but the one in progress

    const std::vector<Neighbour>& neighbours() const { return m_Neighbours; }
    const Neighbour* neighbour(int friendCode) const;
    // A neighbour or a player; none when nobody has this code.
    std::optional<Person> person(int friendCode) const;
    static int faceOf(int number);       // a machine; the same number always gives the same
    Account* playerWith(int friendCode); // to change him; none for a neighbour
    const Account* playerWith(int friendCode) const { return account(Account::idOf(friendCode)); }
    // The team that defends him. `lineUp` names one of Account::lineUps; without it his party fights.
    Team teamWith(int friendCode, const std::string& lineUp = {}) const;
    int strengthOf(int friendCode, const std::string& lineUp = {}) const; // of that team
    Team teamForFriends(int friendCode) const;                            // led by the machine that he lends them
    Json profileOf(int friendCode) const;                                 // with his party
    Json friendOf(int friendCode) const;                                  // the same, as his friends see him
    Json rank(const Json& profile, int place, int score) const;
    std::vector<int> ladder; // friend codes, the best in the arena first
    int placeOf(int friendCode);
    Json friends(const Account& account) const;     // with the requests to him
    Json invitations(const Account& account) const; // from guilds
    Json records() const;                           // counts of all players together
    Shelf<Guild> guilds;
    int lastGuild = 0; // number of the latest that was founded; notes of players still name those that are gone
    std::string guildName(int id) const; // none: no name
    int warRound = 0;                    // of guilds over moons
    std::vector<std::vector<std::string>> warLog;
    int eventsDay = 0;                     // the last day on which ended events were closed; see keepUpWithEvents
    std::map<std::string, Season> seasons; // the latest of each event; they last as long as they have said
    Row contests;                          // damage to the world boss
    Guild* guildOf(Account& account);
    int guildOf(int friendCode) const; // 0: none

    // What is on offer, for signing in and for shops that are refreshed.
    Json activities() const { return activities(day()); }
    Json activities(int day) const; // as the events were on that day
    // The season of an event that ran on that day or, in a pause, the one before.
    Season season(const std::string& event, int day) const;
    Season season(const std::string& event) const { return season(event, day()); }
    Json eventStages() const;
    Json eventDrops() const;
    Json shops(const Account& account) const; // what lies there today
    Json itemmall() const;
    Json itemmallGifts() const;
    Json guildWar() const;
    Json guildWarTeam(const Account& account) const;
    Json guildFront() const;
    Json welcomeBack() const; // for players who were away for long
    Json news() const;
    Json guildWarRewards(int group) const;
    // The prizes of a ranking: `best` Pibo coins for the first place and `most` of the thing, less for the others.
    Json prizes(int best, const std::string& thing = "CASH 0", int most = 0) const;
    static constexpr int PAID_PLACES = 50; // those behind get none
    static int stageOf(StageType type, size_t place = 0);
    static const std::vector<StageType> COOP_KINDS;
    int coopStage() const;              // today's stage for rooms
    std::optional<StageType> coopType;  // fixes the kind; otherwise it changes daily
    std::vector<int> coopFinds() const; // items that it drops today
    int roomPort = 8200, roomActionPort = 8100;

    struct LoginKey {
        std::string text;
        std::string usedBy; // the signature of the request
        int player = 0;     // whom it has signed in
    };
    std::map<std::string, LoginKey> loginKeys; // of guests, by identifier; good for one sign-in
    std::vector<std::vector<std::string>> chat;
    std::map<std::string, int> closed; // the last round of each contest that was paid, to look for no others
    Random dice;                       // for what comes by luck; main() begins it anew, tests always get the same
    double livedOnAt = 0;              // when guilds last lived on; see liveOn
    bool newbies = false;              // players begin from nothing; otherwise with a well-stocked hangar
    // Newcomers have all shards of this machine, and it has a seat in the second of their teams. They build it in their
    // lessons; whoever skips those begins with it.
    static constexpr int SECOND_MACHINE = 1096, TEAM_OF_TWO = 1;
    bool hasNews = true;
    void sendFirstLetters(Account& account) const;

private:
    void welcome(Account& account) const;
    void newDay(Account& account) const;
    void judgeTitle(Account& account) const;
    void equip(Account& account);
    Json profile(int friendCode, const Team& team) const;

    const std::string m_Address;
    std::vector<Neighbour> m_Neighbours;
    Shelf<int, std::string> m_Identifiers;
    std::map<int, std::unique_ptr<Account>> m_Accounts;
    std::set<int> m_Visitors;
    mutable double m_ContestTime = 0;
    mutable std::map<int, std::map<std::string, int>> m_Strengths; // of the teams of players who have not changed since
    uint32_t m_Battles = 4'000'000'000; // more than an int holds, so that the game is tested with such numbers
};
