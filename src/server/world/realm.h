#pragma once
#include "engine/data/date.h"
#include "game/tables/stages/stage_info.h"
#include "server/world/account.h"
#include "server/world/guild.h"
#include "server/world/shelf.h"
#include "server/world/teams.h"

#include <memory>

// Somebody whom the server plays.
struct Neighbour {
    int friendCode;
    std::string name;
    int level;
    int guild; // 0: none
};

// Whoever plays here, as others see him: a neighbour, or the player of another game.
struct Person {
    int friendCode = 0;
    std::string name;
    int level = 0, vip = 0, face = 0, rankExp = 0;
    int guild = 0;       // 0: none
    double lastSeen = 0; // seconds since 1970
};

class Round;

// What a server for players of one language would write, in the language of this run.
std::string words(const char* chinese, const char* english);

constexpr int SHOP_REFRESH = 20; // Pibo coins for other goods at once
constexpr int RAIDS_A_DAY = 5;
constexpr int GUILD_BOSS_SUPPLY = 200; // guild resources for one more try against the boss of several servers

// Everything that lives on the server.
class Realm {
public:
    explicit Realm(std::string address);

    double now() const; // seconds since 1970
    // As the server writes dates: what clocks in China show, so many hours from now.
    std::string date(double hours = 0) const;
    Date clock() const;
    int day() const;                             // counts those of the game, which begin at 03:00
    static double beginOf(int day);              // in seconds since 1970
    bool hasCome(const std::string& date) const; // such texts can't be compared: the month stands in front
    bool isBetween(const std::string& start, const std::string& end) const { return hasCome(start) && !hasCome(end); }
    static std::string dateAt(double seconds); // the same, of seconds since 1970
    std::string url(const std::string& path) const { return m_Address + path; }
    static std::string anyNumber(); // that nobody can guess

    // The player who signs in this way; made when he comes for the first time.
    Account& player(const std::string& identifier, const std::string& nickname);
    bool hasPlayer(const std::string& identifier) const { return m_Identifiers.contains(identifier); }
    Account* account(int id); // to change it
    const Account* account(int id) const;
    std::vector<const Account*> players() const; // no neighbours
    // Everybody has a code by which he invites others. Answers whose it is.
    static int whoInvites(int64_t inviteCode);
    static std::string inviteCodeOf(int friendCode);
    // For whoever keeps the realm: it comes back first, then all its players; and who was there since the last call.
    template<class Page>
    void keep(Page& page)
    {
        page("players", m_Identifiers), page("battles", m_Battles), page("guilds", guilds), page("ladder", ladder);
        page("chat", chat), page("timedDraws", timedDraws), page("contests", contests);
        page("eventsDay", eventsDay);
        page("warRound", warRound), page("warLog", warLog);
    }
    void bringBackPlayers();
    std::set<int> takeVisitors() { return std::exchange(m_Visitors, {}); }
    void pass(Account& account); // time, since he was last here
    void grantVip(Account& account) const;
    bool payOrder(const std::string& order); // a store says that it has the money
    uint32_t openBattle(Account& account, int stage);
    void closeBattle(Account& account, uint32_t battle); // refuses any but the one in progress

    const std::vector<Neighbour>& neighbours() const { return m_Neighbours; }
    const Neighbour* neighbour(int friendCode) const;
    // Of neighbours and players alike; nobody has other codes.
    std::optional<Person> person(int friendCode) const;
    static int faceOf(int number);       // some machine, always the same
    Account* playerWith(int friendCode); // to change him; none for a neighbour
    const Account* playerWith(int friendCode) const { return account(friendCode - Account::FIRST_CODE); }
    // Those who fight for him when he is not there; `lineUp` names one that a player has set.
    Team teamWith(int friendCode, const std::string& lineUp = {}) const;
    Json profileOf(int friendCode) const; // with the party that he lends
    Json rank(const Json& profile, int place, int score) const;
    std::vector<int> ladder; // friend codes, the best in the arena first
    int placeOf(int friendCode);
    Json friends(const Account& account) const;     // with those who would like to be some
    Json invitations(const Account& account) const; // from guilds
    Json records() const;                           // what all players have done together
    Shelf<Guild> guilds;
    std::string guildName(int id) const; // none: no name
    int warRound = 0;                    // of guilds over moons
    std::vector<std::vector<std::string>> warLog;
    static constexpr int DRAWS_OF_OTHERS = 1200;
    int timedDraws = DRAWS_OF_OTHERS; // eggs of the season
    int eventsDay = 0;                // until when the seasons of events are closed
    Row contests;                     // what all together have done to the world boss
    Guild* guildOf(Account& account);
    int guildOf(int friendCode) const; // 0: none

    // What is on offer, for signing in and for shops that are refreshed.
    Json activities() const { return activities(day()); }
    Json activities(int day) const;          // what events brought on that one
    double endOf(const Round& season) const; // of an event; in a well-stocked world none is ever away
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
    // Of a ranking: so many Pibo coins for the first place, and another thing beside them.
    Json prizes(int best, const std::string& thing = "CASH 0", int most = 0) const;
    static int stageOf(StageType type, size_t place = 0);
    static const std::vector<StageType> COOP_KINDS;
    int coopStage() const;              // that players fight together today
    std::optional<StageType> coopType;  // else each kind has its day
    std::vector<int> coopFinds() const; // items that lie there today
    int roomPort = 8200, roomActionPort = 8100;

    std::map<std::string, std::string> loginKeys; // of guests, by identifier; good for one sign-in
    std::vector<std::vector<std::string>> chat;
    // Which rounds of contests were closed, and for whom that must wait.
    struct Looked {
        int at = 0;
        std::set<int> waiting;
    };
    std::map<std::string, Looked> looked;
    double livedOnAt = 0; // when time last passed for the guilds
    bool newbies = false; // players begin at the very start, not with a well-stocked hangar
    bool hasNews = true;

private:
    void welcome(Account& account) const;
    void sendFirstLetters(Account& account) const;
    void newDay(Account& account) const;
    void judgeTitle(Account& account) const;
    void equip(Account& account);

    const std::string m_Address;
    std::vector<Neighbour> m_Neighbours;
    Shelf<int, std::string> m_Identifiers;
    std::map<int, std::unique_ptr<Account>> m_Accounts;
    std::set<int> m_Visitors;
    uint32_t m_Battles = 4'000'000'000; // beyond what a signed number holds
};
