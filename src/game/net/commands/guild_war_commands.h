/*
 * Ties each request of the guild war to its method name, its data, its result type and the readers
 * that take the reply apart. The commands with NoData leave nothing in their Result(), so a caller
 * learns from them only whether they succeeded and finds the news in the shared game state. The
 * others keep lists, energy or a battle in Result(), which lives as long as the command or a copy
 * of it. Only the guild detail reads its reply with a method of its own.
 */
#pragma once
#include "game/account/battles/pvp_battle_result.h"
#include "game/account/guild/guild_war_records.h"
#include "game/net/reply_reading.h"

// The war of guilds from several servers over moons, which the server calls planets.

template<FixedText METHOD, class D, class R, class... READING>
using GuildWarCommand = HttpCommandBase<"Guild", METHOD, D, R, READING...>;

// ---- what comes into RuntimeDataManager
struct CmdGuildXServerWarQueryEventDetail
    : GuildWarCommand<"GuildXServerWarQueryEventDetail", LogonCommandData, NoData, ReadActivities> {};
struct CmdGuildXServerWarQueryPlanetList
    : GuildWarCommand<"GuildXServerWarQueryPlanetList", LogonCommandData, NoData, ReadActivities> {};
REQUEST(GuildXServerWarQueryRewardGroupData, RewardGroupId);
// The method name ends in RewardList although the type says RewardGroup; the string is the name
// that goes to the server, so renaming the type is harmless and changing the string is not.
struct CmdGuildXServerWarQueryRewardGroup
    : GuildWarCommand<"GuildXServerWarQueryRewardList", GuildXServerWarQueryRewardGroupData, NoData, ReadActivities> {};
struct CmdGuildXServerWarGetTeam
    : GuildWarCommand<"GuildXServerWarGetPlayerTeam", LogonCommandData, NoData, ReadActivities> {};
struct GuildXServerWarSetTeamData : LogonCommandData {
    // The parentheses matter: they make four zeros, an empty team, while braces would make a
    // single element with the value 4.
    std::vector<int> CharInfoIds = std::vector<int>(4); // one for each place; 0 is an empty one
    std::vector<int> PilotInfoIds = std::vector<int>(4);
    WIRE(GuildXServerWarSetTeamData, LogonCommandData, CharInfoIds, PilotInfoIds)
};
// Takes its reply through the same reader as CmdGuildXServerWarGetTeam, so the team is not found
// in this command's Result().
struct CmdGuildXServerWarSetTeam
    : GuildWarCommand<"GuildXServerWarSetPlayerTeam", GuildXServerWarSetTeamData, NoData, ReadActivities> {};

REQUEST(GuildXServerWarApplyData, PlanetId);
// Unlike the commands above, this one goes through ReadAccount and not ReadActivities.
struct CmdGuildXServerWarApply
    : GuildWarCommand<"GuildXServerWarApply", GuildXServerWarApplyData, NoData, ReadAccount> {};

// ---- guilds, players and battles
struct GuildXServerWarGuildDetailResult {
    // Null until a reply has brought a MyGuild object, so test it before use even after the
    // command succeeded.
    std::shared_ptr<XServerGuildWarGuildDetail> MyGuild;
    std::vector<std::shared_ptr<XServerGuildWarGuildDetail>> m_guildList; // that fight for a moon
};
struct CmdGuildXServerWarGuildDetail
    : GuildWarCommand<"GuildXServerWarGetGuildDetail", LogonCommandData, GuildXServerWarGuildDetailResult> {
    bool ReadJsonResult(const Json& member) override;
};
struct GuildXServerWarOccupationGuildResult {
    std::vector<std::shared_ptr<XServerGuildWarGuildDetail>> m_guildList;
    int HasResult = 0; // not 0: the war is decided
    // Only HasResult is a plain field for ReadFields. The list is left out because the ReadRows of
    // the command fills it from PlanetGuild, a key that differs from the member's name.
    WIRE(GuildXServerWarOccupationGuildResult, void, HasResult)
};
struct CmdGuildXServerWarOccupationGuild
    : GuildWarCommand<"GuildXServerWarGetOccupationGuildDetail", LogonCommandData, GuildXServerWarOccupationGuildResult,
                      ReadFields, ReadAccount,
                      ReadRows<"PlanetGuild", &GuildXServerWarOccupationGuildResult::m_guildList>> {};
struct GuildXServerWarQueryGuildListResult {
    // Filled through the member pointer in the ReadRows below; the string there is the key in the
    // reply, so the member can be renamed without touching the key.
    std::vector<std::shared_ptr<XServerGuildWarGuildDetail>> GuildList;
};
struct CmdGuildXServerWarQueryGuildList
    : GuildWarCommand<"GuildXServerWarQueryGuildList", LogonCommandData, GuildXServerWarQueryGuildListResult,
                      ReadRows<"GuildList", &GuildXServerWarQueryGuildListResult::GuildList>, ReadAccount> {};
struct GuildXServerWarQueryPlanetPlayerResult {
    // Holds the players by value, unlike the guild lists, which share their entries through
    // pointers.
    std::vector<XServerGuildWarPlayerSimpleInfo> PlayerList;
};
struct CmdGuildXServerWarQueryPlanetPlayer
    : GuildWarCommand<"GuildXServerWarQueryPlanetPlayerList", LogonCommandData, GuildXServerWarQueryPlanetPlayerResult,
                      ReadRows<"PlanetPlayerList", &GuildXServerWarQueryPlanetPlayerResult::PlayerList>, ReadAccount> {
};
struct GuildXServerWarQueryPlanetBattleLogResult {
    std::vector<XServerGuildWarBattleLog> BattleLog;
};
struct CmdGuildXServerWarQueryBattleLog
    : GuildWarCommand<"GuildXServerWarQueryPlanetBattleLog", LogonCommandData,
                      GuildXServerWarQueryPlanetBattleLogResult,
                      ReadRows<"PlanetBattleLog", &GuildXServerWarQueryPlanetBattleLogResult::BattleLog>, ReadAccount> {
};

// ---- the player's own war
RESULT(GuildXServerWarQueryPlayerEnergyResult, PlayerEnergy);
struct CmdGuildXServerWarQueryPlayerEnergy
    : GuildWarCommand<"GuildXServerWarQueryPlayerEnergy", LogonCommandData, GuildXServerWarQueryPlayerEnergyResult,
                      ReadFields, ReadAccount> {};
REQUEST(GuildXServerWarAttackData, TargetServerId, TargetPlayerId);
struct GuildXServerWarAttackResult {
    int PlayerEnergy = 0; // what is left
    std::shared_ptr<PvpBattleResult> m_BattleResult;
    // PlayerEnergy comes through ReadFields; the battle is not listed, as ReadBattle supplies it,
    // and the pointer is null until then.
    WIRE(GuildXServerWarAttackResult, void, PlayerEnergy)
};
struct CmdGuildXServerWarAttack : GuildWarCommand<"GuildXServerWarAttack", GuildXServerWarAttackData,
                                                  GuildXServerWarAttackResult, ReadFields, ReadAccount, ReadBattle> {};
// Uses the general ResourcesResult, as the keycode and invitation rewards do, so the same handling
// of gained resources fits here.
struct CmdGuildXServerWarGetReward
    : GuildWarCommand<"GuildXServerWarGetReward", LogonCommandData, ResourcesResult, ReadResources> {};
