/*
 * Lists the rankings as numbers and as text, and tells those of guilds from the rest.
 */
#pragma once
#include "engine/reflect/type.h"

// All rankings there are. Servers speak of them by these names.
enum class RankingType {
    DrawEggRank,
    PvpRank,
    FortressRank,
    RmbRank,
    LevelRank,
    StageStarRank,
    BattlePointRank,
    GBFRank,              // of guilds
    GuildBattlePointRank, // of guilds
    ExpeditionStrikeRank,
    SpecialEventRank,
    ServerBossGuildRank,
    ServerBossPlayerRank,
    ServerBossGuildMemberRank,
    SpecialEventHighDamageRank,
    StarWarSpeedRank,
    TimedDrawEggRank,
};
// The names stand here a second time, so a new ranking has to be added to both lists.
ENUM_NAMES(RankingType, DrawEggRank, PvpRank, FortressRank, RmbRank, LevelRank, StageStarRank, BattlePointRank, GBFRank,
           GuildBattlePointRank, ExpeditionStrikeRank, SpecialEventRank, ServerBossGuildRank, ServerBossPlayerRank,
           ServerBossGuildMemberRank, SpecialEventHighDamageRank, StarWarSpeedRank, TimedDrawEggRank)

inline bool isOfGuilds(RankingType type)
{
    // ServerBossGuildRank and ServerBossGuildMemberRank give false here; only the two compared
    // values count.
    return type == RankingType::GBFRank || type == RankingType::GuildBattlePointRank;
}
