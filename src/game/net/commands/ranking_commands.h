#pragma once
#include "game/account/net_object_group.h"
#include "game/account/social/social_records.h"
#include "game/net/reply_reading.h"

// Rankings: who leads, and what a place is worth. Which ranking is asked for names the operation of the server, so it
// must stay as it is until the reply has come.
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

struct RankingData : LogonCommandData {
    RankingType Type = RankingType::DrawEggRank;
    WIRE(RankingData, LogonCommandData, Type)
};

struct GetRankInfoResult {
    NetObjectGroup<NetRankInfo> RankNetGroup; // by place
    NetObjectGroup<NetGuildRankInfo> GuildRankNetGroup;
    NetRankInfo MyRank; // the player's own, also among guilds
};
struct CmdGetRankInfo : HttpCommandBase<"Ranking", "", RankingData, GetRankInfoResult> {
    std::string MethodName() const override { return "get" + nameOf(Data().Type); }
    bool ReadJsonResult(const Json& member) override;
};

// The prizes come into RuntimeDataManager; not every ranking has some.
struct CmdGetRankPrizeInfo : HttpCommandBase<"Ranking", "", RankingData> {
    std::string MethodName() const override { return "get" + nameOf(Data().Type) + "Prize"; }
    bool ReadJsonResult(const Json& member) override;
};

// The places of a ranking, anew. Of two that claim the same place the first keeps it.
template<class Place>
void readBoard(const Json& places, NetObjectGroup<Place>& board)
{
    board.InitList();
    if (!places.isArray()) return;
    for (const Json& json : places) {
        auto place = std::make_shared<Place>();
        place->ReadFromJson(neededObject(json));
        board.AddNetObject(place);
    }
}
