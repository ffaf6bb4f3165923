#pragma once
#include "engine/reflect/type.h"
#include "game/account/resource_data.h"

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
ENUM_NAMES(RankingType, DrawEggRank, PvpRank, FortressRank, RmbRank, LevelRank, StageStarRank, BattlePointRank, GBFRank,
           GuildBattlePointRank, ExpeditionStrikeRank, SpecialEventRank, ServerBossGuildRank, ServerBossPlayerRank,
           ServerBossGuildMemberRank, SpecialEventHighDamageRank, StarWarSpeedRank, TimedDrawEggRank)

inline bool isOfGuilds(RankingType type)
{
    return type == RankingType::GBFRank || type == RankingType::GuildBattlePointRank;
}

// One prize of a ranking, as it is sent.
struct RankPrizeRawData : ResourceData {
    int RankFrom = 0;
    int RankTo = 0;
    DESCRIBED(RankPrizeRawData, ResourceData)
};

// All that the places from one to another win.
struct RankPrizeData : ResourceData {
    int RankFrom = 0;
    int RankTo = 0;
    std::vector<ResourceData> ResourceDataList;
};

// Rows that begin at the same place belong together, whatever their last place says.
std::vector<RankPrizeData> RankPrizeRawDataToRankPrizeData(const std::vector<RankPrizeRawData>& rows);
