/*
 * Fills an account with machines, progress and half-finished events, so that the screens have
 * something to show. Realm::equip leads: it sets the player's level and money, then calls the
 * three helpers for the hangar, the stages and the activities, and at last looks for a guild. The
 * amounts follow from the ids in the static tables and not from chance, so the same tables give
 * the same stock.
 */
#include "game/account/events/return_tracks.h"
#include "game/tables/item_info.h"
#include "game/tables/mission_info.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "server/world/turn.h"

// An account with which one can see everything without playing for weeks.

static void fillHangar(Account& account)
{
    // The machine is given first and its row changed afterwards, so the level set here is the one
    // that stays. Levels run from 20 to 39 by id: machine 47 gets 27.
    for (int unit : idsOf<CharInfo>(40)) {
        account.give({{"CHAR", unit, 1}});
        account.row("PlayerUnitInfo", unit).set({{"Level", 20 + unit % 20}, {"ShardCount", 60}});
    }
    for (int pilot : idsOf<PilotInfo>(20)) {
        account.give({{"PILOT", pilot, 1}});
        Row& row = account.row("PlayerPilotInfo", pilot);
        row.set({{"Level", 15}, {"ShardCount", 60}});
        for (const std::string skill : {"1", "2", "3", "4"}) {
            // The comparison of texts gives 1 for skills 1 and 2 and 0 for 3 and 4. The first two
            // can thus still grow, up to level 5, and the others remain at 0 of 0.
            row.set("SkillLevel" + skill, skill < "3");
            row.set("SkillMaxLevel" + skill, skill < "3" ? 5 : 0);
        }
    }
    // Shards of some that are not unlocked yet; for a few of them there are enough.
    for (int unit : idsOf<CharInfo>(52))
        if (!account.holds("CHAR", unit)) account.give({{"CHAR_SHARD", unit, unit % 3 ? 25 : 120}});
    // The first 20 pilots are held already, so this reaches at most the ten after them. An id that
    // divides by 3 gets 120 shards, the others 25.
    for (int pilot : idsOf<PilotInfo>(30))
        if (!account.holds("PILOT", pilot)) account.give({{"PILOT_SHARD", pilot, pilot % 3 ? 25 : 120}});
    for (int ship : idsOf<ShipInfo>(4)) account.give({{"SHIP", ship, 1}});
    for (int captain : idsOf<ShipCaptainInfo>(6))
        account.give({{"SHIP_CAPTAIN", captain, 1}, {"CAP_SHARD", captain, 60}});
    // Consumables for energy are left out. No item goes above its own maxQty, even where 300, or
    // 2000 for tokens, would be more.
    for (const Ref<ItemInfo>& item : StaticResManager::GetInfoList<ItemInfo>())
        if (item->itemSubClass != ItemSubClass::CONSUMABLE_ENERGY)
            account.give(
                {{"ITEM", item->itemInfoId, std::min(item->maxQty, item->itemClass == ItemClass::TOKEN ? 2000 : 300)}});
}

static void passStages(Account& account)
{
    // Normal stages count as passed up to required level 25, without hard mode, and cash and shard
    // stages up to 30. Equip sets the player to level 40, so stages between these limits and his
    // level are left for him to play.
    for (const Ref<StageInfo>& stage : StaticResManager::GetInfoList<StageInfo>()) {
        const bool isPassed = stage->stageType == StageType::Normal && !stage->hardMode && stage->reqKingLevel <= 25;
        const bool isRun = stage->stageType == StageType::CashStage || stage->stageType == StageType::CharShardStage;
        if (isPassed || (isRun && stage->reqKingLevel <= 30))
            account.row("PlayerStageInfo", stage->stageId)
                .set({{"StarOne", 1}, {"StarTwo", 1}, {"StarThree", 1}, {"PlayCount", 1}, {"WinCount", 1}});
        // The size is asked anew for each stage, so rows are added only until there are four, in
        // the order of the static table.
        if (stage->stageType == StageType::ChallengeStage && account.rows("PlayerChallengeStageInfo").size() < 4)
            account.row("PlayerChallengeStageInfo", stage->stageId)
                .set({{"StarOne", 1}, {"StarTwo", 1}, {"StarThree", 1}, {"WinCount", 1}, {"DayPlayRemainCount", 1}});
    }
    std::string lessons;
    // Makes the text "0,1,2" and so on up to 43, with no comma in front of the first step.
    for (int step = 0; step <= 43; ++step) lessons += (step ? "," : "") + std::to_string(step);
    account.noted(Feature::TUTORIAL).set("RecordFlag", lessons);
}

// Some missions and events have prizes to claim, others are in progress.
static void beginActivities(const Realm& realm, Account& account)
{
    // The remainder by 3 decides: 0 gives the full count, 2 gives half and 1 gives nothing. With a
    // reqCount of 10, mission 6 stands at 10, mission 8 at 5 and mission 7 at 0. Missions of the
    // type DAILY_FINISH_COUNT start at 0 whatever their id.
    for (const Ref<DailyMissionInfo>& mission : StaticResManager::GetInfoList<DailyMissionInfo>())
        account.row("PlayerDailyMissionInfo", mission->missionId)
            .set("CurCount", mission->missionId % 3 == 1 || mission->missionType == DailyMissionType::DAILY_FINISH_COUNT
                                 ? 0
                                 : mission->reqCount / (1 + mission->missionId % 3 / 2));
    // Unlike the daily ones, each of these has its full count.
    for (const Ref<NewbieDailyMissionInfo>& mission : StaticResManager::GetInfoList<NewbieDailyMissionInfo>())
        account.row("PlayerNewbieDailyMissionInfo", mission->missionId).set("CurCount", mission->reqCount);
    account.record("PlayerStatusInfo")
        .set({{"AccumulateLoginCount", 4},
              {"PermanentLoginCount", 12},
              {"AccumulatePaymentCount", 3500},
              {"AccumulatePibocoinUsageCount", 1200},
              {"ActPibocoinDrawEggCount", 12},
              {"DayGiftPickCount", 3},
              {"FortressCurWaveNum", 3},
              {"FortressMaxWaveNum", 7}});
    account.record("PlayerDailyInfo")
        .set({{"PaymentCount", 600},
              {"PibocoinUsageCount", 120},
              {"CashUsageCount", 60000},
              {"EnergyPurchaseCount", 1}});
    Row& recharge = account.row("DayShiftedGoldcoinRechargeList", 1);
    recharge.set("Createon", realm.date(-2));
    recharge.set("Rmb", 600);
    Row& back = account.record("PlayerOldHandStatusInfo");
    back.set("ValidPeriodEndTime", realm.date(14 * 24));
    back.set({{"OldHandReturnId", 1}, {"LoginCount", 2}, {"PaymentCount", 600}});
    // The comparison serves as the count: 1 for missions 1 and 2, 0 for the rest.
    for (int mission = 1; mission <= ReturnMission::COUNT; ++mission)
        account.row("PlayerOldHandReturnMissionInfo", mission).set("CurCount", mission < 3);
    // He has met the world boss this season, as his mail tells.
    account.record("PlayerInfo").set("WorldBossSeasonId", roundOf("WorldBossSeason", realm.now()).number);
    for (const char* score : {"WorldBossSeasonScore", "WorldBossMaxScore"}) account.notes.set(score, FIRST_BOSS_SCORE);
}

// The player's own record is filled before the helpers run. The guild comes last, because the
// search for it may end the function early; whatever is added after that search does not happen
// when no guild is free.
void Realm::equip(Account& account)
{
    account.record("PlayerInfo")
        .set({{"Level", 40},
              {"AccumulateGoldcoin", 8280},
              {"Energy", 200},
              {"MaxEnergy", 200},
              {"Cash", 5000000},
              {"Pibocoin", 50000},
              {"Goldcoin", 5000},
              {"RankExp", 900}});
    account.notes.set("VipGifts", 8); // gifts up to this VIP level are claimed
    grantVip(account);
    fillHangar(account);
    passStages(account);
    beginActivities(*this, account);

    // He leads the first guild that no other player leads.
    const auto free = std::ranges::find_if(guilds, [this](const auto& one) {
        // A guild is free when neighbour() finds somebody for each of its members. One without
        // members passes too.
        return std::ranges::all_of(one.second.members, [this](const auto& member) { return neighbour(member.first); });
    });
    if (free == guilds.end()) return;
    Guild& guild = guilds.at(free->first);
    // The old master steps down to OFFICER, while lower ranks keep theirs; this relies on MASTER
    // being greater than OFFICER. It has to happen before the player is entered, or he would be
    // lowered as well.
    for (auto& [code, rank] : guild.members) rank = std::min(rank, OFFICER);
    guild.members[account.own("FriendCode")] = MASTER;
}
