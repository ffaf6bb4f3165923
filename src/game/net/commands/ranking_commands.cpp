#include "game/net/commands/ranking_commands.h"

#include "game/account/runtime_data_manager.h"
#include "game/account/battles/rank_prize_data.h"

bool CmdGetRankInfo::ReadJsonResult(const Json& member)
{
    GetRankInfoResult& result = Result();
    const bool ofGuilds = Data().Type == RankingType::GBFRank || Data().Type == RankingType::GuildBattlePointRank;
    const Json places = member["TopRank"];
    readBoard(ofGuilds ? Json() : places, result.RankNetGroup);
    readBoard(ofGuilds ? places : Json(), result.GuildRankNetGroup);
    result.MyRank.Reset();
    if (const Json mine = member["MyRank"]; mine.isObject()) result.MyRank.ReadFromJson(mine);
    return true;
}

bool CmdGetRankPrizeInfo::ReadJsonResult(const Json& member)
{
    using enum RankingType;
    static constexpr std::pair<RankingType, std::vector<RankPrizeData> RuntimeDataManager::*> LISTS[] = {
        {DrawEggRank, &RuntimeDataManager::DrawEggRankPrizeList},
        {PvpRank, &RuntimeDataManager::PvpRankPrizeList},
        {FortressRank, &RuntimeDataManager::FortressRankPrizeList},
        {RmbRank, &RuntimeDataManager::RmbRankPrizeList},
        {GBFRank, &RuntimeDataManager::GBFRankPrizeList},
        {SpecialEventRank, &RuntimeDataManager::SpecialEventRankPrizeList},
        {SpecialEventHighDamageRank, &RuntimeDataManager::SpecialEventHighDamageRankPrizeList},
        {StarWarSpeedRank, &RuntimeDataManager::StarWarSpeedRankPrizeList},
        {TimedDrawEggRank, &RuntimeDataManager::TimedDrawEggRankPrizeList},
    };
    const Json prizes = member["RankPrize"];
    if (!prizes.isArray()) return true;
    for (const auto& [type, list] : LISTS)
        if (type == Data().Type)
            RuntimeDataManager::I()->*list = RankPrizeRawDataToRankPrizeData(readTable<RankPrizeRawData>(prizes));
    return true;
}
