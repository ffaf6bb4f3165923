#include "game/net/stores/role_reports.h"

#include "engine/data/json.h"
#include "game/account/guild/guild_records.h"
#include "game/account/inventory_net.h"
#include "game/account/server_state.h"
#include "game/account/server_status_data.h"
#include "game/channels/store.h"
#include "game/channels/store_receiver.h"
#include "game/net/guild_manager.h"
#include "texts/UIText.h"

#include <algorithm>

using Target = GameConfig::BuildTarget;

static std::string nameIn(const auto& servers, const std::string& missing)
{
    // Works on any list whose entries have an Id and a Name, as ServerList and ServerNameList do;
    // the caller chooses what to return when the player's server is not in it.
    const auto server = std::ranges::find_if(servers, [](const auto& one) { return one.Id == player().ServerId; });
    return server == servers.end() ? missing : server->Name;
}

std::string RoleReports::ServerName()
{
    // Falls back to the number, so a player on server 12 that is not listed gets the name "12".
    return nameIn(ServerState::I()->ServerList, std::to_string(player().ServerId));
}

// ---- the values that most of them want

static std::string id() { return std::to_string(player().Id); }
static std::string server() { return std::to_string(player().ServerId); }
static std::string level() { return std::to_string(player().Level); }
static std::string vip() { return std::to_string(player().VipLevel); }

// None also for a guild of which nothing is known yet.
static const GuildOverview* guild()
{
    // The pointer leads into the guild manager's own data, so the helpers ask for it anew with
    // each report instead of keeping it.
    const auto& mine = GuildManager::I()->MyGuild();
    return mine && mine->m_GuildOverview ? &*mine->m_GuildOverview : nullptr;
}

// ---- Qihoo 360 wants to know everything

static const std::string NOBODY = "无";

static std::string friendsOf360()
{
    Json friends = Json::array();
    for (const auto& one : account().friendInfoGroup.GetNetObjectList()) {
        Json entry = Json::object();
        entry.add("roleId", one->FriendCode);
        entry.add("intimacy", 0);
        entry.add("nexusid", 0);
        entry.add("nexusname", NOBODY);
        friends.append(entry);
    }
    // An empty list is sent as NOBODY, not as an empty JSON array.
    return friends.size() ? friends.write() : NOBODY;
}

static void tell360(const char* event)
{
    int rank = 0;
    std::string rankName = NOBODY;
    // The member list is a separate optional, so the guild may be known while its members are not;
    // rank then stays 0 and rankName NOBODY.
    if (guild() && GuildManager::I()->MyGuild()->m_GuildMemberList)
        for (const GuildMemberSlot& member : *GuildManager::I()->MyGuild()->m_GuildMemberList) {
            if (member.FriendCode != player().FriendCode) continue;
            const TextName<> RANKS[] = {UIText::GUILD_MEMBER, UIText::GUILD_VETERAN, UIText::GUILD_OFFICER,
                                        UIText::GUILD_MASTER};
            // Turns the order round: GuildRank 0, a plain member, is sent as 4, and GuildRank 3,
            // the master, as 1.
            rank = 4 - member.GuildRank;
            // The cast turns a negative rank into a huge number, so this one comparison guards
            // both ends of RANKS; outside them the name stays NOBODY.
            if (size_t(member.GuildRank) < std::size(RANKS)) rankName = say(RANKS[member.GuildRank]);
            break;
        }
    Store::Call("uploadData", {event, player().ServerId, nameIn(ServerState::I()->ServerNameList, NOBODY),
                               std::to_string(player().FriendCode), player().Nickname, player().Level,
                               account().GetTotalBattlePoint(), player().VipLevel, guild() ? guild()->Id : 0,
                               guild() ? guild()->Name : NOBODY, rank, rankName, friendsOf360()});
}

// ---- the others

static void tellUC()
{
    // Nothing is queued: a report that comes before the store is ready is dropped, and the next
    // sign-in or level sends the values of that time.
    if (!StoreReceiver::IsInitOk()) return;
    Store::Call("submitLoginGameRole", {id(), player().Nickname, server(), RoleReports::ServerName(),
                                        ServerState::I()->UCPlayerCreateOn, int64_t(player().Level)});
}
static void tellPptv(bool isCreated)
{
    Store::Call("setRoleInfo", {server(), player().Nickname, id(), level(), vip(), std::to_string(player().Pibocoin),
                                guild() ? std::to_string(guild()->Id) : "NONE", isCreated});
}
static void tellKaopu()
{
    // Calls the given function only when there is a guild, and otherwise yields an empty string,
    // so none of the three guild values touches a null pointer.
    const auto ofGuild = [](auto value) { return guild() ? value(*guild()) : std::string(); };
    Store::Call("upLoadUserGameData",
                {server(), RoleReports::ServerName(), std::to_string(player().Goldcoin), vip(), id(), player().Nickname,
                 player().Level, ofGuild([](const GuildOverview& guild) { return std::to_string(guild.Id); }),
                 ofGuild([](const GuildOverview& guild) { return std::to_string(guild.Level); }),
                 ofGuild([](const GuildOverview& guild) { return guild.Name; })});
}
// The numbers themselves are sent to the store, CREATED as 1 and ENTERED as 2, so the order here
// must stay.
enum DiYiYouEvent { CREATED = 1, ENTERED };
static void tellDiYiYou(DiYiYouEvent event)
{
    Store::Call("submitRoleInfo", {int(event), id(), player().Nickname, player().ServerId, RoleReports::ServerName(),
                                   player().Level, player().VipLevel});
}

// ---- when

void RoleReports::SignedIn(bool isCreated)
{
    switch (*GameConfig::GameBuildTarget) {
    case Target::QIHU:
        // Entering is reported before the creation here, while IQIYI and DIYIYOU hear of the
        // creation first.
        tell360("enterServer");
        if (isCreated) tell360("createRole");
        break;
    case Target::UC: tellUC(); break;
    case Target::HUAWEI: Store::Call("addPlayerInfo", {player().Nickname, level(), server(), ""}); break;
    case Target::VIVO: Store::Call("reportRoleInfo", {id(), level(), server(), ServerName(), player().Nickname}); break;
    case Target::OPPO: Store::Call("reportRoleInfo", {level(), server(), player().Nickname}); break;
    case Target::IQIYI:
        if (isCreated) Store::Call("createRole", {server()});
        Store::Call("enterGame", {server()});
        break;
    case Target::KAOPU:
        // This store hears of a new role only; later sign-ins and levels are not reported to it.
        if (isCreated) tellKaopu();
        break;
    case Target::PPTV: tellPptv(isCreated); break;
    case Target::DIYIYOU:
        if (isCreated) tellDiYiYou(CREATED);
        tellDiYiYou(ENTERED);
        break;
    default: break;
    }
}

// Sends the same full set of values as at sign-in, read after the change. PPTV gets false, since
// no role was created; targets not named here hear nothing.
void RoleReports::LevelUp()
{
    switch (*GameConfig::GameBuildTarget) {
    case Target::QIHU: return tell360("levelUp");
    case Target::UC: return tellUC();
    case Target::PPTV: return tellPptv(false);
    default: return;
    }
}

void RoleReports::LeavesServer()
{
    // Depends on the EnableQiHu360 switch, not on the build target as the two methods above do.
    // PluginManager calls it through OnLeaveServerEvent.
    if (GameConfig::EnableQiHu360) tell360("exitServer");
}
