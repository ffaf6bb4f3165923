/*
 * Answers the requests of two kinds of battle: special event fights, which cost event energy, and
 * battles fought by a team in a room. The start handlers open a battle; the finish handlers close
 * it, clamp what the player reports and turn it into gifts. A sweep opens no battle and repeats
 * the best damage noted so far. A room's line-up waits in lineUps["Together"] from start to
 * finish, where its bonus is worked out.
 */
#include "engine/math/numbers.h"
#include "game/core/config/game_config.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "server/replies/replies.h"
#include "server/world/contests.h"
#include "server/world/guild_life.h"

// ---- the special event

static Json startSpecialEvent(Turn& turn)
{
    turn.me.pay({"EVENT_ENERGY", 0, 1});
    Json started = openBattle(turn, Realm::stageOf(StageType::SpecialEventStage));
    started.add("StageId", turn.me.stage);
    return started;
}

static const std::vector<Gift> EVENT_SPOILS{{"CASH", 0, 3000}, {"ITEM", 3016, 3}};

// Keeps the best damage of one fight and the sum of all, and mails the prizes of the goals that these reach.
static void noteDamage(Turn& turn, int damage)
{
    // The goals and their prizes come from the running activity's settings, under the group names
    // in COUNTS.
    const Json event = turn.realm.activities()["SpecialEventStage"];
    const struct {
        Feature feature;
        bool isSum;
        const char *goals, *column;
    } COUNTS[] = {{Feature::SPECIAL_EVENT_MAX_DAMAGE, false, "HighDamageRewardGroup", "HighDamage"},
                  {Feature::SPECIAL_EVENT_ACC_DAMAGE, true, "AccDamageRewardGroup", "AccDamage"}};
    for (const auto& [feature, isSum, goals, column] : COUNTS) {
        Row& note = turn.me.noted(feature);
        const int held = note.number("RewardedFlag");
        // The sum is added as double, so it can't overflow int before toInt converts it. With 500
        // held and a hit of 300, the best stays 500 and the sum becomes 800.
        const int now = isSum ? toInt(double(held) + damage) : std::max(held, damage);
        note.set("RecordFlag", 1);
        note.set("RewardedFlag", now);
        keepUpWithGoals(turn.realm, turn.me,
                        words("长夜里打出的伤害，换来了这个。", "Your damage in the long night has won this."),
                        rowsOf(event[goals]), column, std::string("Paid") + column, now);
    }
    turn.me.did("SPECIAL_EVENT_STAGE_COUNT");
}

static Json finishEvent(Turn& turn)
{
    closeBattle(turn, {StageType::SpecialEventStage});
    // The damage is the player's own report, so it is held between 0 and 100 million before it
    // reaches the records and the score.
    const int damage = std::clamp(turn.number("TotalDamage"), 0, 100'000'000);
    noteDamage(turn, damage);
    return object(
        {{"ScoreGain", 100 + damage / 100}, {"DamageDeal", damage}, {"RewardItemArray", turn.me.give(EVENT_SPOILS)}});
}

static Json sweepEvent(Turn& turn)
{
    refuseUnless(turn.me.own("VipLevel") >= GameConfig::SPECIAL_EVENT_AUTO_PLAY_VIP_LEVEL, Refusal::LEVEL_TOO_LOW);
    // A sweep needs an earlier fight with damage above 0. The test for null must come first,
    // because the note may not exist yet.
    const Row* best = turn.me.findNoted(Feature::SPECIAL_EVENT_MAX_DAMAGE);
    refuseUnless(best && best->number("RewardedFlag") > 0, Refusal::NO_SCORE);
    turn.me.pay({"EVENT_ENERGY", 0, 1});
    const int damage = best->number("RewardedFlag");
    // The best damage can't change here, but the sum grows by it, so a sweep can still reach goals
    // of the accumulated kind.
    noteDamage(turn, damage);
    earnQuest(turn.realm, turn.me.own("FriendCode"), QUEST_POINTS_OF_A_FIGHT);
    return object({{"ScoreGain", damage}, // what counts there
                   {"RewardItemArray", turn.me.give(EVENT_SPOILS)}});
}

// ---- battles in a room

static Json startTogether(Turn& turn)
{
    refuseUnless(turn.number("StageId") == turn.realm.coopStage());
    refuseUnlessOwn(turn, turn.numbers("CharInfoIds"));
    useTry(turn, "CoopPlayRemainCount");
    // Kept for finishTogether, which takes the machines' bonus from this line-up and not from the
    // final report.
    turn.me.lineUps["Together"] = lineUpOf(turn);
    return openBattle(turn, turn.realm.coopStage());
}

// A player can buy one revival in each battle.
static Json reviveTogether(Turn& turn)
{
    Row& battle = turn.me.notes;
    refuseUnless(turn.me.battle != 0 && turn.data["BattleRecordId"].as<uint32_t>() == turn.me.battle,
                 Refusal::NO_BATTLE);
    // The note holds the number of the battle in which the revival was bought, so a new battle
    // allows one again without any reset.
    refuseUnless(turn.number("ReviveCount") == 1 && battle.number("RevivedInBattle") != int(turn.me.battle),
                 Refusal::TAKEN);
    turn.me.pay({"PIBOCOIN", 0, GameConfig::PIBO_TO_COOPBATTLE_REVIVE});
    battle.set("RevivedInBattle", int(turn.me.battle));
    return object();
}

// The reward depends on how far the team came and on the player's machine, and is doubled for its best player.
static Json finishTogether(Turn& turn)
{
    closeBattle(turn, Realm::COOP_KINDS);
    refuseUnless(turn.number("StageId") == turn.me.stage, Refusal::NO_BATTLE);
    constexpr int MOST_WAVES = 50, MOST_TURRETS = 25, TARGET_WAVES = 9, PLAYERS = 5;
    // -1 is let through and goes back in the reply as it came; the 0 in the maximum below keeps it
    // out of the reward.
    const int waves = std::clamp(turn.number("WaveCount"), -1, MOST_WAVES);
    const int turrets = std::clamp(turn.number("OccupyCount"), -1, MOST_TURRETS);
    const int rank = std::clamp(turn.number("CoopRank"), 0, PLAYERS);
    // A target that falls in time ends the fight early, so it counts as all its waves.
    const StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(turn.me.stage);
    // An unknown stage gives a null pointer and simply counts as no fallen target.
    const bool isTargetDown =
        stage && stage->stageType == StageType::NetworkTargetStage && turn.number("BattleDuration") < stage->timeLimit;
    // A turret is worth three waves, and the best of the three measures counts, not their sum. 7
    // waves and 4 turrets give max(7, 12, 0) = 12, thus 1000 + 500 * 12 = 7000 cash and 1 + 12 / 3
    // = 5 of each item.
    const int reached = std::max({waves, 3 * turrets, isTargetDown ? TARGET_WAVES : 0});
    std::vector<Gift> gifts{{"CASH", 0, 1000 + 500 * reached}};
    if (reached > 0) {
        gifts.push_back({"ITEM", 3016, 1 + reached / 3});
        for (int item : turn.realm.coopFinds()) gifts.push_back({"ITEM", item, 1 + reached / 3});
    }
    const int bonus = bonusOf(turn.me.lineUps["Together"].units);
    // Integer division drops fractions: a bonus of 10 turns 7000 cash into 7700 but leaves 5 items
    // at 5.
    for (Gift& gift : gifts) gift.qty += gift.qty * bonus / 100;
    // The extra item joins after the machines' bonus, so it is not raised by that, but it is
    // doubled with the rest and arrives as 2.
    if (rank == 1) {
        gifts.push_back({"ITEM", 3033, 1});
        for (Gift& gift : gifts) gift.qty *= 2; // the result screen shows them as doubled
    }
    return object(
        {{"WaveCount", waves}, {"OccupyCount", turrets}, {"CoopRank", rank}, {"RewardItemArray", turn.me.give(gifts)}});
}

const Replies EVENT_BATTLE_REPLIES{
    {"Activity GetCoopStageDetail",
     [](Turn& turn) {
         return object({{"CoopBattleEvent", turn.realm.activities()["CoopBattleEvent"]}});
     }},
    {"Activity startCoopStage", startTogether},
    {"Activity CoopRevive", reviveTogether},
    {"Activity FinishCoopFight", finishTogether},
    {"Activity StartSpecialEventStageBattle", startSpecialEvent},
    {"Activity StartSpecialEventStageBattleAuto", sweepEvent},
    {"Activity FinishSpecialEventStageBattle", finishEvent},
};
