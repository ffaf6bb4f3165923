/*
 * Turns the replies about boss fights and the faction war into results for the screens and into
 * the state of the next battle. The detail commands gather boards, prize lists and account
 * sections in their Result. The two start commands for the world boss and the faction war also
 * apply the account, then begin a battle under the BattleRecordId from the reply and put the stage
 * into NextBattle.
 */
#include "game/net/commands/boss_commands.h"

#include "engine/math/numbers.h"
#include "game/account/battles/next_battle.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/ranking_commands.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"

static std::vector<RankPrizeData> readPrizes(const Json& rows)
{
    return RankPrizeRawDataToRankPrizeData(readTable<RankPrizeRawData>(rows));
}

// ---- the boss of this server

bool CmdGetWorldBossDetail::ReadJsonResult(const Json& member)
{
    GetWorldBossDetailResult& result = Result();
    readRecord(member, result);
    // The fields of the time slot go into the same result as those of the reply itself, so the
    // screen has one record to read. This section is fetched as a needed one, unlike the lists
    // below.
    readRecord(needed(member, "TimeSlotDetail"), result);
    result.m_DropRewardList = readTable<ResourceData>(member["DropRewardDetail"]);
    result.m_RankRewardList = readPrizes(member["RankRewardDetail"]);
    readBoard(member["TopRank"], result.RankNetGroup);
    readBoard(member["TopSeasonRank"], result.SeasonRankGroup);
    readRows(member["LuckDropRewardDetail"], result.m_LuckDropRewardList);
    readRows(member["LastHitRewardDetail"], result.m_LastHitRewardList);
    readRows(member["SeasonRewardDetail"], result.m_SeasonRewardList);
    ReadActivities::read(member, *this); // its next hours
    return ReadAccount::read(member, *this);
}

bool CmdGetWorldBossSeasonHeroList::ReadJsonResult(const Json& member)
{
    // The group is set up even when TopRank is missing or is no array, so the caller then finds a
    // list without heroes.
    Result().RankNetGroup.InitList();
    if (const Json heroes = member["TopRank"]; heroes.isArray())
        for (const Json& hero : heroes) {
            auto place = std::make_shared<NetRankInfo>();
            place->ReadFromJson(neededObject(hero));
            // Ranks are kept from zero here: a 1 as read becomes 0. Subtracting 1.0 does the sum
            // in double, where even the lowest int can't overflow.
            place->Rank = toInt(place->Rank - 1.0);
            Result().RankNetGroup.AddNetObject(place);
        }
    return ReadAccount::read(member, *this);
}

bool CmdStartWorldBossFight::ReadJsonResult(const Json& member)
{
    ReadFields::read(member, *this);
    ReadAccount::read(member, *this);
    const StartWorldBossFightResult& result = Result();
    auto battle = std::make_shared<WorldBossResult>();
    // The strength of the boss and its mobs comes from the reply, not from the stage table, which
    // only supplies the stage.
    battle->bossHP = result.BossHP;
    battle->bossAtk = result.BossAtk;
    battle->mobHP = result.MobHP;
    battle->mobAtk = result.MobAtk;
    // The stage is in place before the battle begins.
    NextBattle::I()->battleStageInfo = StaticResManager::GetInfoByID<StageInfo>(result.StageId);
    beginBattle(battle, result.BattleRecordId);
    return true;
}

// ---- the boss of several servers

bool CmdPayXServerBossFight::ReadJsonResult(const Json& member)
{
    ReadFight::read(member, *this);
    // The score is read on its own, after the part that ReadFight covers, and as a needed number.
    Result().PlayerScore = neededNumber(member, "PlayerScore");
    return true;
}

// ---- the war of two factions

int GetFactionWarDetailResult::GetMaxHp(int curLevel)
{
    // Grows evenly from FACTION_WAR_HP_INIT at level 0: level 3 gives that plus three times
    // FACTION_WAR_HP_INC. The product is formed in double, so a high level can't overflow an int
    // before toInt.
    return toInt(double(curLevel) * GameConfig::FACTION_WAR_HP_INC + GameConfig::FACTION_WAR_HP_INIT);
}

bool CmdGetFactionWarDetail::ReadJsonResult(const Json& member)
{
    GetFactionWarDetailResult& result = Result();
    readRecord(member, result);
    result.m_RankRewardList = readPrizes(member["RankRewardDetail"]);
    readBoard(member["TeamATopRank"], result.TeamARankNetGroup);
    readBoard(member["TeamBTopRank"], result.TeamBRankNetGroup);
    readRows(member["LastHitRewardDetail"], result.m_LastHitRewardList);
    return ReadAccount::read(member, *this);
}

bool CmdStartFactionWarFight::ReadJsonResult(const Json& member)
{
    ReadFields::read(member, *this);
    ReadAccount::read(member, *this);
    const StartFactionWarFightResult& result = Result();
    // A fight without characters can't begin. This returns before NextBattle is touched, so no
    // half-made battle is left there, though the account sections are applied by then.
    if (result.CharInfoIds.empty()) return false;
    NextBattle& state = *NextBattle::I();
    beginBattle(std::make_shared<FactionWarResult>(), result.BattleRecordId);
    state.battleStageInfo = StaticResManager::GetInfoByID<StageInfo>(result.StageId);
    // The line-up is taken from the reply, so the battle is fought with the characters, pilots and
    // ship that the server named.
    state.SetFactionWarBattleInfo(result.CharInfoIds, result.PilotInfoIds, result.ShipId);
    return true;
}
