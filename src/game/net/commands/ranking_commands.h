#pragma once
#include "game/account/battles/ranking_records.h"
#include "game/account/net_object_group.h"
#include "game/account/social/social_records.h"
#include "game/net/reply_reading.h"

// Rankings: who leads, and what a place is worth. Which ranking is asked for names the operation of the server, so it
// must stay as it is until the reply has come.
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

// The places of a board in their order, without those that nobody has.
template<class Place>
std::vector<std::shared_ptr<Place>> inOrder(const NetObjectGroup<Place>& board)
{
    std::vector<std::shared_ptr<Place>> places;
    for (int rank = 0; rank < int(board.GetNetObjectCount()); ++rank)
        if (const auto place = board.GetNetObject(rank)) places.push_back(place);
    return places;
}
