/*
 * Keeps the account's current data on bosses, wars, fights between players and rank prizes as
 * public members that other code reads and replaces directly. The records are only declared here,
 * so code that looks inside one must include the header of that record too. Whoever holds a
 * shared_ptr to an older record keeps it alive when the member is set to a new one.
 */
#pragma once
#include <memory>
#include <vector>

struct CoopBattleEventData;
struct FactionWarDetailData;
struct GetXServerBossGuildRankResult;
struct PvpBattleResult;
struct PvpTeamDetail;
struct RankPrizeData;
struct SpecialEventStageData;
struct WorldBossSeasonDetail;
struct XServerBossEventData;
struct XServerGuildWarEventDetail;
struct XServerGuildWarGuildDetail;
struct XServerGuildWarPlanet;
struct XServerGuildWarPlayerDetail;
struct XServerGuildWarPlayerSimpleInfo;
struct XServerGuildWarRewardGroup;

// Bosses, wars and rankings. Pointers are null until the server sends something, except the first two and
// PvpAttackTeam.
class ContestState {
public:
    ContestState();
    // Defined in the source file, where the records are complete; the vectors of records below
    // could not destroy their elements here.
    ~ContestState();
    static ContestState* I(); // the live one, see RuntimeDataManager

    // The leading :: names the type outside the class, because the member has the same name and
    // hides it in here.
    std::shared_ptr<::SpecialEventStageData> SpecialEventStageData;
    std::shared_ptr<::FactionWarDetailData> FactionWarDetailData;
    std::shared_ptr<::WorldBossSeasonDetail> WorldBossSeasonDetail;
    std::shared_ptr<::CoopBattleEventData> CoopBattleEventData;
    std::shared_ptr<::XServerBossEventData> XServerBossEventData;
    std::shared_ptr<GetXServerBossGuildRankResult> XServerBossGuildRank;
    std::shared_ptr<::XServerGuildWarEventDetail> XServerGuildWarEventDetail;
    std::vector<XServerGuildWarPlanet> XServerGuildWarPlanetList;
    std::vector<XServerGuildWarRewardGroup> XServerGuildWarRewardGroupList;
    std::shared_ptr<XServerGuildWarPlayerDetail> m_XServerGuildWarTeam;
    std::shared_ptr<XServerGuildWarPlanet> m_XServerGuildWarSelectPlanet;
    // The guilds are held by pointer, so one that is still in use outlives a replaced list.
    std::vector<std::shared_ptr<XServerGuildWarGuildDetail>> m_OccupationGuildList;
    std::vector<XServerGuildWarPlayerSimpleInfo> m_GuildWarDisplayPlayerList;
    std::shared_ptr<PvpBattleResult> GuildWarResult;
    std::shared_ptr<PvpTeamDetail> PvpAttackTeam;
    std::shared_ptr<PvpBattleResult> PvpShowBattleResult;
    std::shared_ptr<PvpBattleResult> ExpeditionAttackResult;
    // Unlike a null pointer, an empty list does not tell whether nothing has come yet or the
    // ranking has no prizes.
    std::vector<RankPrizeData> DrawEggRankPrizeList;
    std::vector<RankPrizeData> FortressRankPrizeList;
    std::vector<RankPrizeData> PvpRankPrizeList;
    std::vector<RankPrizeData> GBFRankPrizeList;
    std::vector<RankPrizeData> RmbRankPrizeList;
    std::vector<RankPrizeData> SpecialEventRankPrizeList;
    std::vector<RankPrizeData> SpecialEventHighDamageRankPrizeList;
    std::vector<RankPrizeData> StarWarSpeedRankPrizeList;
    std::vector<RankPrizeData> TimedDrawEggRankPrizeList;
};
