/*
 * Takes apart the replies about rankings. A board goes into the result of its command, on the side
 * of the players or of the guilds, while prizes go into the list that ContestState keeps for that
 * ranking. Both choose by the type in the request, which is read again when the reply comes.
 */
#include "game/net/commands/ranking_commands.h"

#include "game/account/battles/contest_state.h"
#include "game/account/battles/ranking_records.h"

bool CmdGetRankInfo::ReadJsonResult(const Json& member)
{
    GetRankInfoResult& result = Result();
    const bool ofGuilds = isOfGuilds(Data().Type);
    const Json places = member["TopRank"];
    // The board that was not asked for gets an empty Json, which makes readBoard clear it and
    // stop. So a reply about guilds leaves no players of an earlier one behind.
    readBoard(ofGuilds ? Json() : places, result.RankNetGroup);
    readBoard(ofGuilds ? places : Json(), result.GuildRankNetGroup);
    result.MyRank.Reset();
    if (const Json mine = member["MyRank"]; mine.isObject()) result.MyRank.ReadFromJson(mine);
    return true;
}

bool CmdGetRankPrizeInfo::ReadJsonResult(const Json& member)
{
    using enum RankingType;
    static constexpr std::pair<RankingType, std::vector<RankPrizeData> ContestState::*> LISTS[] = {
        {DrawEggRank, &ContestState::DrawEggRankPrizeList},
        {PvpRank, &ContestState::PvpRankPrizeList},
        {FortressRank, &ContestState::FortressRankPrizeList},
        {RmbRank, &ContestState::RmbRankPrizeList},
        {GBFRank, &ContestState::GBFRankPrizeList},
        {SpecialEventRank, &ContestState::SpecialEventRankPrizeList},
        {SpecialEventHighDamageRank, &ContestState::SpecialEventHighDamageRankPrizeList},
        {StarWarSpeedRank, &ContestState::StarWarSpeedRankPrizeList},
        {TimedDrawEggRank, &ContestState::TimedDrawEggRankPrizeList},
    };
    const Json prizes = member["RankPrize"];
    // Without an array the stored list keeps what it had, and the command still succeeds. A type
    // that LISTS does not name changes nothing either.
    if (!prizes.isArray()) return true;
    for (const auto& [type, list] : LISTS)
        if (type == Data().Type)
            ContestState::I()->*list = RankPrizeRawDataToRankPrizeData(readTable<RankPrizeRawData>(prizes));
    return true;
}
