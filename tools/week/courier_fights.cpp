/*
 * Decides what is played next and books the result. play() goes through the modes in a fixed
 * order; each checks level, energy, remaining tries and strength, and returns true once something
 * has been done. Most stages end in fight(), which chooses the team, lets the time pass and
 * records defeats, or in sweep(), which repeats a stage without fighting. playRoad() also leaves
 * the reason for a halt in m_Obstacle, and later modes read it to decide whether sweeping or
 * buying energy helps.
 */
#include "courier.h"
#include "crew.h"
#include "engine/text/format.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/payment_commands.h"
#include "game/net/commands/pvp_commands.h"
#include "game/net/commands/stage_commands.h"
#include "game/story/event_stages.h"
#include "game/tables/cost_groups.h"
#include "game/tables/item_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"

bool Courier::fight(StageInfo& stage, const char* why)
{
    const int before = power(); // as dares() will see it; who leads changes it
    chooseTeam(&stage);
    m_Purse.note("time");
    const LanternReach::Fight fight = m_Reach.fight(stage);
    // Nothing is counted for a fight that did not begin. From here on the method returns true,
    // even after a defeat, because time has been spent.
    if (!fight.began) return false;
    m_Reach.pass(25); // choosing, loading, looking at the result
    // The 0.4 minutes stand for the 25 seconds above: a fight of 90 seconds is noted as 1.9.
    m_Did.emplace_back(format("{0} {1}{2}", why, stage.stageId, fight.isWon ? "" : " lost"), fight.seconds / 60 + 0.4);
    m_Purse.note(why);
    ++m_Fights;
    m_Won += fight.isWon;
    if (stage.bossModelInfo) tellOnce(stage.bossModelInfo->DisplayName() + " against him");
    // Kept for dares(): a defeat demands more strength than before, and a win clears that demand
    // with 0.
    m_LostWith[stage.stageId] = fight.isWon ? 0 : before;
    const int tries = ++m_Tries[stage.stageId];
    const auto history = mine().GetStageHistory(stage.stageId);
    // Read after the fight, so the first win, with a count of 1, is still new. From the second win
    // on, a fight only adds to the replays and gets no line of its own.
    const bool isNew = !history || history->WinCount <= 1;
    if (!isNew) {
        ++m_Replays[why];
        return true;
    }
    if (fight.isWon && stage.stageType != StageType::FortressStage)
        waitEnds(); // another wave of the fortress doesn't count as new
    lookRound();
    std::string what =
        std::to_string(stage.stageId) + (fight.isWon ? " won " + std::string(size_t(fight.stars), '*') : " lost");
    if (fight.isWon && tries > 1) what += " at try " + std::to_string(tries);
    tell(what + format(" in {0:F0} s", fight.seconds), &stage);
    return true;
}

StageInfo* Courier::nextOnTheRoad()
{
    // The first match is returned, so the order of the table is the order of the road. Null means
    // that all of it is won.
    for (const auto& stage : StaticResManager::GetInfoList<StageInfo>()) {
        if (stage->stageType != StageType::Normal || stage->hardMode) continue;
        const auto history = mine().GetStageHistory(stage->stageId);
        if (!history || history->WinCount == 0) return stage.get();
    }
    return nullptr;
}

// After a defeat he comes back with 5 per cent more strength.
bool Courier::dares(const StageInfo& stage, int percent)
{
    // Whole numbers: 70 per cent of 1250 is 875, and after a defeat with 1000 he needs 1050. A
    // stage without a defeat gets the entry 0, which any strength satisfies.
    return power() >= stage.recommandBattlePoint * percent / 100 && power() >= m_LostWith[stage.stageId] * 21 / 20;
}

bool Courier::playRoad()
{
    StageInfo* stage = nextOnTheRoad();
    // The first words of these texts are more than output: sweepForTheRoad() looks for "level" and
    // "more", buyEnergy() for "energy". Whoever rewords one must change those tests too.
    m_Obstacle = "";
    if (!stage) return false;
    if (me().Level < stage->reqKingLevel)
        m_Obstacle = format("level {0} for {1}", stage->reqKingLevel, stage->stageId);
    else if (!dares(*stage, 70))
        m_Obstacle = format("more than {0} for {1}", power(), stage->stageId);
    else if (me().DisplayEnergy() < stage->energyCost)
        m_Obstacle = format("energy for {0}", stage->stageId);
    return m_Obstacle.empty() && fight(*stage, "road");
}

// He wants shards for his team, and the last ones for a new machine.
static int worthOfShards(int machine)
{
    constexpr int IN_REACH = 8;
    const auto unit = mine().GetUnitInfo(machine);
    if (std::ranges::any_of(bestMachines(), [&](const auto& member) { return member->CharInfoId == machine; }))
        return 2;
    // Gives 1 or 0: at a cost of 30 a locked machine counts from 22 shards on.
    return unit && !unit->isUnlocked() && unit->charInfo()->GetShardUnlockCost() - unit->ShardCount <= IN_REACH;
}

bool Courier::playNights(bool again)
{
    StageInfo* best = nullptr;
    int most = 0;
    for (const auto& stage : StaticResManager::GetInfoList<StageInfo>()) {
        if (stage->stageType != StageType::Normal || !stage->hardMode || mine().IsStageRequirementPass(*stage) <= 0 ||
            me().DisplayEnergy() < stage->energyCost)
            continue;
        const auto history = mine().GetStageHistory(stage->stageId);
        const bool isWon = history && history->WinCount > 0;
        // Leaves out stages that are used up for today and those of the other group: again selects
        // the won ones, otherwise only unwon ones pass. A new stage needs 80 per cent of the
        // recommended strength, a won one 90.
        if ((history && history->HardModeDayPlayCount >= GameConfig::HardModeDefaultPlayCount) || isWon != again ||
            !dares(*stage, isWon ? 90 : 80))
            continue;
        // An unwon stage starts at 3 and is taken even without useful shards. A won one needs
        // some, since worth must exceed the 0 in most.
        int worth = isWon ? 0 : 3;
        for (const auto& found : stage->rewardRandomItems)
            if (found.resourceType == ResourceDataEnum::CHAR_SHARD) worth += worthOfShards(found.resourceId);
        if (worth > most) most = worth, best = stage.get();
    }
    // Sweeping comes first as it takes less time; where it is not possible, he fights.
    return best && (sweep(*best, "nights") || fight(*best, "nights"));
}

bool Courier::playRuns()
{
    if (m_RoadAlone) return false;
    StageInfo* best = nullptr;
    const auto team = bestMachines();
    auto open = EventStages::open(EventStagePanelType::GCoin);
    for (const auto& run : EventStages::open(EventStagePanelType::Tarvex)) open.push_back(run);
    for (const auto& [stage, window] : open) {
        const bool isCash = stage->stageType == StageType::CashStage;
        const int opens = isCash ? GameConfig::OPEN_EVENT_STAGE_COIN_LEVEL : GameConfig::OPEN_EVENT_STAGE_TARVEX_LEVEL;
        const int left = isCash ? mine().dailyStatusInfo.StageCashPlayRemainCount
                                : mine().dailyStatusInfo.StageCharShardPlayRemainCount;
        if (left == 0 || me().Level < std::max(opens, stage->reqKingLevel) ||
            me().DisplayEnergy() < stage->energyCost || !dares(*stage))
            continue;
        const bool isWanted = isCash || std::ranges::any_of(team, [&](const auto& unit) {
                                  return unit->CharInfoId == stage->rewardRandomItems[0].resourceId;
                              });
        // The last wanted run wins; an unwanted one is taken only as long as there is nothing
        // else.
        if (!best || isWanted) best = stage.get();
    }
    return best && (sweep(*best, "runs") || fight(*best, "runs"));
}

// Starts again from the first wave each day and sweeps the waves that he has won before.
bool Courier::playFortress()
{
    if (m_RoadAlone || me().Level < GameConfig::FORTRESS_LV_LIMIT) return false;
    const NetStatusInfo& status = mine().statusInfo;
    if (mine().dailyStatusInfo.FortressFreeResetRemainCount > 0 && status.FortressCurWaveNum > 0 && m_Day > 1) {
        does<CmdFortressResetProgress>("fortress", [](auto&) {});
        does<CmdStartFortressStageAuto>("fortress", [](auto&) {});
    }
    // Reads the wave after the commands above, since a reset changes it. With 4 the stage is
    // 60105; no stage under that number means no fight.
    StageInfo* wave = StaticResManager::GetInfoByID<StageInfo>(60101 + status.FortressCurWaveNum);
    return wave && dares(*wave) && fight(*wave, "fortress");
}

bool Courier::playArena()
{
    if (m_RoadAlone || me().Level < GameConfig::PVP_LV_LIMIT || mine().dailyStatusInfo.PvpBattleRemainCount < 1)
        return false;
    Sending<CmdPvpGetDetail> look;
    if (!m_Reach.ask(look) || look.result().m_EnemyData.empty()) return false;
    const bool isFought = does<CmdPvpActionAttack>("arena", [&](auto& attack) {
        attack.TargetFriendCode = look.result().m_EnemyData[0].PlayerFriendCode;
        const auto machines = bestMachines();
        const auto pilots = bestPilots();
        for (size_t seat = 0; seat < machines.size(); ++seat) attack.CharInfoIds[seat] = machines[seat]->CharInfoId;
        for (size_t seat = 0; seat < pilots.size(); ++seat) attack.PilotInfoIds[seat] = pilots[seat]->PilotInfoId;
    });
    m_Reach.pass(45);
    // The 45 seconds and a press of 3 make 0.8 minutes.
    m_Did.emplace_back("arena", 0.8);
    m_Replays["arena"] += isFought;
    return isFought;
}

// A stage that he has won before, for experience, money and stock that his next refits need.
StageInfo* Courier::bestToRepeat()
{
    StageInfo* best = nullptr;
    // Starts below 0 so that even a stage worth 0 can be chosen.
    int most = -1;
    const std::map<int, int> missing = missingStock();
    for (const auto& stage : StaticResManager::GetInfoList<StageInfo>()) {
        const auto history = mine().GetStageHistory(stage->stageId);
        if (stage->stageType != StageType::Normal || stage->hardMode || !history || history->WinCount == 0 ||
            me().DisplayEnergy() < stage->energyCost)
            continue;
        // A needed item usually outweighs the stars: stage 10203 with three stars is worth 203 +
        // 5000 = 5203, stage 20101 with two stars and one missing item 101 + 10000 = 10101.
        // Otherwise the higher number within 10000 decides.
        int worth = stage->stageId % 10000 + 5000 * (history->StarCount() == 3);
        for (const auto& found : stage->rewardRandomItems) worth += 10000 * int(missing.count(found.resourceId));
        if (worth > most) most = worth, best = stage.get();
    }
    return best;
}

// Needs three stars and a ticket.
bool Courier::sweep(const StageInfo& stage, const char* why)
{
    // The command comes last in the condition, so nothing is sent without stars and tickets.
    // Callers take false as a sign to fight or to try something else.
    const auto history = mine().GetStageHistory(stage.stageId);
    if (!history || history->StarCount() < 3 || mine().GetItemQty(stage.autoTicketItemId) < stage.autoTicketCost ||
        !does<CmdStartStageAuto>(why, [&](auto& sweep) { sweep.StageId = stage.stageId, sweep.PlayCount = 1; }))
        return false;
    m_Did.emplace_back("sweep", 0.05);
    ++m_Replays["sweeps"];
    return true;
}

bool Courier::sweepAgain()
{
    const StageInfo* best = bestToRepeat();
    return best && sweep(*best, "sweeps");
}

// For experience or stock that the road waits for. Keeps enough energy for a few fights.
bool Courier::sweepForTheRoad()
{
    constexpr int KEPT = 60;
    // Strength comes from sweeping only if some stock is missing; an empty obstacle or one about
    // energy gives false.
    const bool helps = m_Obstacle.starts_with("level") || (m_Obstacle.starts_with("more") && !missingStock().empty());
    return !m_RoadAlone && helps && me().DisplayEnergy() > KEPT && sweepAgain();
}

// Without tickets he repeats only a few stages.
bool Courier::playAgain()
{
    constexpr int PATIENCE = 3;
    if (sweepAgain()) return true;
    // m_Repeated starts at 0 with each visit. Sweeps don't add to it, only the attempts to fight
    // below.
    StageInfo* best = m_Repeated < PATIENCE ? bestToRepeat() : nullptr;
    return best && ++m_Repeated && fight(*best, "replays");
}

bool Courier::buyEnergy()
{
    // The purchase count must still be 0, so he buys only if none has been made, and only when
    // energy is what stops the road.
    if (m_RoadAlone || !m_Obstacle.starts_with("energy") || me().Pibocoin < 200 ||
        mine().dailyStatusInfo.ExchangeEnergyRemainCount < 1 || mine().dailyStatusInfo.EnergyPurchaseCount > 0)
        return false;
    return does<CmdExchangePibo>("exchange",
                                 [](auto& ask) { ask.RequestType = ExchangePiboData::ExchangeType::ENERGY; });
}

// The road first, but every third fight is something else.
bool Courier::play()
{
    // True after 2, 5 or 8 fights of the day. sweep() and playArena() leave m_Fights alone, so the
    // other modes keep their turn until a fight() moves the count on.
    if (m_Fights % 3 == 2 && (playRuns() || playFortress() || playArena() || playOutings())) return true;
    // playRoad() has to come first because it sets the m_Obstacle that sweepForTheRoad() and
    // buyEnergy() read. Bought energy goes straight into another try at the road.
    return playRoad() || sweepForTheRoad() || playRuns() || playNights(false) || playFortress() || playArena() ||
           playOutings() || playNights(true) || playAgain() || (buyEnergy() && playRoad());
}

// Before he leaves, he uses energy that would otherwise exceed the maximum until he comes back.
void Courier::useUp()
{
    // With a maximum of 100 he stops at 50, or earlier when no sweep is possible; he starts no
    // fights here.
    while (me().DisplayEnergy() > me().MaxEnergy / 2 && sweepAgain()) {
    }
}
