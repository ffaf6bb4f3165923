#pragma once
#include "server/with_server.h"

#include <map>
#include <optional>
#include <set>

// What a player has and has done, by name.
using Goods = std::map<std::string, int>;
Goods operator+(Goods goods, const Goods& change);
std::string difference(Goods found, const Goods& expected); // in words

// A player without a screen, who knows what he must have.
struct Captain {
    std::string name;
    int id = 0;          // 0: he has never signed in
    int friendsCode = 0; // of another one
    std::string token;   // none: he has to sign in
    int number = 0;      // of his latest request

    Goods owned;          // as his confirmed commands say
    std::set<Goods> past; // all that he can have had at some time
    struct Asked {
        std::string what, url;
        Goods change;
        int transfer = 0; // 0: not under way, since its reply was lost
    };
    std::optional<Asked> asked;

    std::vector<int> parcels; // letters that he can open
    uint32_t battle = 0;

    int friendCode() const { return FIRST_FRIEND_CODE + id; }
    void closeGame() { asked.reset(), token.clear(); }
    void comeBackTo(const Realm& realm);
};
Goods goodsOf(const Realm& realm, const Captain& who);

// Something that players do. It always changes what they have by the same amounts.
struct Deed {
    const char* name;
    Goods change;
    std::shared_ptr<IHttpCommandBase> (*command)(Captain& who);

    // Nobody does what would leave him with less than nothing.
    bool isPossible(const Captain& who) const;
};
extern const std::vector<Deed> DEEDS;

// What the next day brings: letters, a friend, the energy for many fights and the level for a guild.
void beginDay(const Realm& realm, Account& account, int friendCode);
