#pragma once
#include "game/account/guild/guild_records.h"
#include "game/core/config/game_config.h"
#include "server/world/json_parts.h"

#include <array>
#include <map>
#include <set>

class Realm;

inline constexpr int MEMBER = 0, OFFICER = GameConfig::GUILD_OFFICER_RANK, MASTER = GameConfig::GUILD_MASTER_RANK;

// A guild as the server keeps it. Its computer players act in guild_life.h.
struct Guild {
    int id;
    std::string name;
    std::string desc;
    int level = 3;
    int icon = 1003;
    int resource = 20000;
    int recruitSetting = GuildOverview::TAKES_ALL;
    int recruitLevel = 1;
    std::map<int, int> members;     // rank by friend code
    std::map<int, int> merit;       // resources that each member has brought
    std::map<int, double> seen;     // when neighbours were last active, in seconds since 1970
    std::map<int, double> requests; // who wants to join, and since when
    std::set<int> invited, declined;
    std::vector<std::vector<std::string>> log; // the oldest first, as in the chat
    std::vector<std::vector<std::string>> chat;
    double lived = 0; // until when its neighbours have acted; see liveOn
    double questBonusEnd = 0, frontBonusEnd = 0;

    // ---- of the present quest, front and war; see roundOf
    int questRound = 0, frontRound = 0;
    std::map<int, int> questPoints;
    int frontBonuses = 0;
    std::array<int, 9> bosses{};                // of the front, their health in per cent
    std::array<std::map<int, int>, 9> damage{}; // by member
    int warPlanet = 0, warApplies = 0, warScore = 0;
    int heldPlanet = 0; // the moon that it won in the last war; 0: none

    Json overview() const;
    Json status(const Realm& realm) const;
    template<class Page>
    void keep(Page& page)
    {
        page("id", id), page("name", name), page("desc", desc), page("level", level), page("icon", icon);
        page("resource", resource), page("recruitSetting", recruitSetting), page("recruitLevel", recruitLevel);
        page("members", members), page("merit", merit), page("seen", seen), page("asking", requests);
        page("invited", invited), page("declined", declined), page("log", log), page("chat", chat);
        page("questBonusEnd", questBonusEnd), page("frontBonusEnd", frontBonusEnd);
        page("questRound", questRound), page("frontRound", frontRound), page("questPoints", questPoints);
        page("frontBonuses", frontBonuses), page("bosses", bosses), page("damage", damage);
        page("warPlanet", warPlanet), page("warApplies", warApplies), page("warScore", warScore);
        page("heldPlanet", heldPlanet);
        page.aside("lived", lived);
    }
};
