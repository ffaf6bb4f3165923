/*
 * Builds the replies that describe guilds to a player: the data of one guild, the state of its
 * bonuses, and the table of guilds that invite him. The table takes its member counts from the
 * overview, so both replies agree.
 */
#include "server/world/guild.h"

#include "game/tables/guild_info.h"
#include "game/tables/static_res_manager.h"
#include "server/world/guild_life.h"

Json Guild::overview() const
{
    // A level without a row in the table falls back to room for 20 members.
    const auto* rights = StaticResManager::GetInfoByID<GuildLevelInfo>(level);
    return object({{"Id", id},
                   {"Name", name},
                   {"Level", level},
                   {"IconId", icon},
                   {"MemberCount", int(members.size())},
                   {"MemberMaxCount", rights ? rights->memberMaxCount : 20},
                   {"Desc", desc},
                   {"GuildResource", resource},
                   {"RecruitSetting", recruitSetting},
                   {"RecruitLimitLevel", recruitLevel},
                   {"Createon", "2026-01-01 08:00:00"}});
}

// Times go out as dates, reckoned in hours from now. A bonus that was never started has the end 0
// and is shown as having ended a minute ago.
Json Guild::status(const Realm& realm) const
{
    const auto until = [&](double end) { return realm.date((end - realm.now()) / 3600); };
    return object({{"GuildQuestBonusEndTime", until(questBonusEnd ? questBonusEnd : realm.now() - 60)},
                   {"GuildBattleFrontBonusCount", frontBonuses},
                   {"GuildBattleFrontBonusEndTime", until(frontBonusEnd ? frontBonusEnd : realm.now() - 60)}});
}

Json Realm::invitations(const Account& account) const
{
    std::vector<std::vector<std::string>> rows;
    for (const auto& [id, guild] : guilds) {
        // Whether a guild shows up is decided in guild_life.cpp, by `invites`.
        if (!invites(*this, guild, account)) continue;
        const Json told = guild.overview();
        rows.push_back({std::to_string(id), guild.name, std::to_string(guild.level), std::to_string(guild.icon),
                        told["MemberCount"].text(), told["MemberMaxCount"].text(), guild.desc, "1",
                        std::to_string(guild.recruitLevel), "0"});
    }
    return table("Id Name Level IconId MemberCount MemberMaxCount Desc RecruitSetting RecruitLimitLevel "
                 "RecruitLimitBattlePoint",
                 rows);
}
