#pragma once
#include "engine/reflect/type.h"
#include "game/account/resource_data.h"

// All rankings. The server uses the same names.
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

// A prize of a ranking, as the server sends it.
struct RankPrizeRawData : ResourceData {
    int RankFrom = 0;
    int RankTo = 0;
    DESCRIBED(RankPrizeRawData, ResourceData)
};

// All prizes for the places RankFrom to RankTo.
struct RankPrizeData : ResourceData {
    int RankFrom = 0;
    int RankTo = 0;
    std::vector<ResourceData> ResourceDataList;
};

// Groups rows by RankFrom. RankTo is taken from the first row of a group.
std::vector<RankPrizeData> RankPrizeRawDataToRankPrizeData(const std::vector<RankPrizeRawData>& rows);
