#pragma once
#include "account.h"

#include <memory>

// Who else plays on this server.
struct Neighbour {
    int friendCode;
    std::string name;
    int level;
    int guild; // 0: none
};

struct Guild {
    int id;
    std::string name;
    std::string desc;
    int level = 3;
    int icon = 1001;
    int resource = 5000;
    int recruitSetting = 1;
    std::map<int, int> members; // friend codes with their ranks; 3 is the master
    std::vector<std::vector<std::string>> log;
    std::vector<std::vector<std::string>> chat;
};

// Everything that lives on the server.
class Realm {
public:
    explicit Realm(std::string address);

    double now() const; // seconds since 1970
    // As the server writes dates: what clocks in China show, so many hours from now.
    std::string date(double hours = 0) const;
    std::string url(const std::string& path) const { return m_Address + path; }
    static std::string anyNumber(); // that nobody can guess

    // The player who signs in this way; made when he comes for the first time.
    Account& player(const std::string& identifier, const std::string& nickname);
    bool hasPlayer(const std::string& identifier) const { return m_Identifiers.contains(identifier); }
    Account* account(int id);
    uint32_t openBattle(Account& account);
    void closeBattle(Account& account, uint32_t battle); // refuses any but the one in progress

    const std::vector<Neighbour>& neighbours() const { return m_Neighbours; }
    const Neighbour* neighbour(int friendCode) const;
    Json profile(const Neighbour& neighbour) const; // with the party that he lends
    Json rank(const Neighbour& neighbour, int place) const;
    Json team(const Neighbour& neighbour) const; // for fights that the server decides
    std::map<int, Guild> guilds;
    Guild* guildOf(Account& account);

    // What is on offer, for signing in and for shops that are refreshed.
    Json activities() const;
    Json shops() const;
    Json itemmall() const;
    Json guildWar() const;
    Json news() const;

    std::map<std::string, std::string> loginKeys; // of guests, by identifier; good for one sign-in
    std::vector<std::vector<std::string>> chat;
    bool newbies = false; // players begin at the very start, not with a well-stocked hangar

private:
    void welcome(Account& account) const;
    void equip(Account& account) const;

    const std::string m_Address;
    std::vector<Neighbour> m_Neighbours;
    std::map<std::string, int> m_Identifiers;
    std::map<int, std::unique_ptr<Account>> m_Accounts;
    uint32_t m_Battles = 4'000'000'000; // beyond what a signed number holds
};
