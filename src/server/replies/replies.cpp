/*
 * Holds the steps that several kinds of battles share: reading and checking a line-up, checking
 * the way to a stage, opening and closing a battle, and spending or buying tries. openBattle sends
 * the game a record id, which closeBattle expects back.
 */
#include "server/replies/replies.h"

#include "game/core/config/game_config.h"
#include "game/tables/stages/stage_info.h"

// ---- battles

LineUp lineUpOf(Turn& turn)
{
    return {turn.numbers("CharInfoIds"), turn.numbers("PilotInfoIds"), turn.number("ShipId")};
}

void refuseUnlessOwn(Turn& turn, const std::vector<int>& units)
{
    std::set<int> chosen;
    // The insertion fails for a unit that was chosen before: in 5, 0, 5 the empty seat passes and
    // the second 5 is refused.
    for (int unit : units) refuseUnless(!unit || (turn.me.holds("CHAR", unit) && chosen.insert(unit).second));
}

bool isWayOpen(const Account& me, int stageBefore, const ChapterInfo* chapter, int hardMode)
{
    if (chapter)
        for (const StageInfo* stage : chapter->stagesEasierThan(hardMode))
            if (!me.hasWon(stage->stageId)) return false;
    return stageBefore == 0 || me.hasWon(stageBefore);
}

Json openBattle(Turn& turn, int stage)
{
    return object({{"BattleRecordId", std::to_string(turn.realm.openBattle(turn.me, stage))}});
}

void closeBattle(Turn& turn, const std::vector<StageType>& kinds)
{
    const auto* stage = StaticResManager::GetInfoByID<StageInfo>(turn.me.stage);
    refuseUnless(stage && std::ranges::count(kinds, stage->stageType), Refusal::NO_BATTLE);
    // A missing or unreadable id is passed on as 0.
    turn.realm.closeBattle(turn.me, turn.data["BattleRecordId"].as<uint32_t>().value_or(0));
}

void useTry(Turn& turn, const char* left)
{
    refuseUnless(turn.me.about("PlayerDailyInfo").number(left) > 0);
    turn.me.record("PlayerDailyInfo").add(left, -1);
}

Reply recharge(const char* left, int tries, int price, const char* refills)
{
    return [=](Turn& turn) {
        // Comes before the payment, so that a player without purchases left is refused before any
        // coins are taken.
        if (refills) useTry(turn, refills);
        turn.me.pay({"PIBOCOIN", 0, price});
        turn.me.record("PlayerDailyInfo").add(left, tries);
        return object();
    };
}
