/*
 * Handles the guild's quest with its chests, the timed bonuses, and the battle front, where
 * members wear down shared bosses. roundOf() supplies the timetable that limits bonuses, new
 * fights, repairs and resets. Boss health and damage belong to the guild, while each player's
 * notes hold his broken machines ("Down" plus the id), their repairs ("Mended" plus the id) and
 * the front they belong to. startFront leaves the line-up and the guild's id for finishFront,
 * which needs them to book the result.
 */
#include "game/tables/guild_info.h"
#include "game/tables/stages/stage_info.h"
#include "server/replies/guild_turns.h"
#include "server/world/timetable.h"

// The guild's quest and battle front.

// ---- the quest

static std::string stepColumns()
{
    // The names must match the cells built in activity(): two leading columns and five groups of
    // three, 17 in all, such as ResourceType1, ResourceId1 and Qty1.
    std::string names = "GroupId ReqQuestPoint";
    for (const char* place : {"1", "2", "3", "4", "5"})
        for (const char* part : {"ResourceType", "ResourceId", "Qty"}) names += std::string(" ") + part + place;
    return names;
}

static Json activity(Turn& turn)
{
    const Guild& guild = own(turn);
    const Round round = roundOf("GuildQuest", turn.realm.now());
    std::vector<std::vector<std::string>> rows;
    for (const auto& [points, gifts] : QUEST_CHESTS) {
        std::vector<std::string>& row = rows.emplace_back(std::vector<std::string>{"1", std::to_string(points)});
        for (const Gift& gift : gifts)
            row.insert(row.end(), {gift.type, std::to_string(gift.id), std::to_string(gift.qty)});
        while (row.size() < 2 + 3 * 5) row.insert(row.end(), {"", "0", "0"});
    }
    return object({{"ActivityStatus", guild.status(turn.realm)},
                   {"QuestSetting", object({{"Id", round.number},
                                            {"StartTime", Realm::dateAt(round.begin(1))},
                                            {"EndTime", Realm::dateAt(round.begin(2))},
                                            {"GuildQuestPoint", questPointsOf(guild)},
                                            {"GuildQuestRewardList", table(stepColumns(), rows)}})}});
}

// Steps are claimed in order, by members who have points in this quest. The note keeps the quest's number and the last
// claimed step.
static Json questReward(Turn& turn)
{
    const Guild& guild = own(turn);
    const int points = turn.number("TargetQuestPoint");
    // The request names a step by its exact points; a number between two steps finds none and is
    // refused.
    const auto step = std::ranges::find(QUEST_CHESTS, points, &QuestChest::points);
    refuseUnless(step != QUEST_CHESTS.end() && points <= questPointsOf(guild) &&
                 guild.questPoints.contains(turn.me.own("FriendCode")));
    const int before = lastQuestChestOf(guild, turn.me);
    refuseUnless(before < points, Refusal::TAKEN);
    // Only the step right after the last claimed one is open. With steps at 100, 200 and 300 and
    // 100 claimed, 200 is given and 300 refused. The first step has no predecessor, and std::prev
    // must not be called on it.
    refuseUnless(step == QUEST_CHESTS.begin() || before == std::prev(step)->points);
    noteQuestChest(guild, turn.me, points);
    return won(turn, step->gifts);
}

static void refuseUnlessOn(const Turn& turn, const char* event)
{
    refuseUnless(roundOf(event, turn.realm.now()).phase == GUILD_EVENT_ON, Refusal::GUILD_EVENT_OVER);
}

static Json bonus(Turn& turn)
{
    Guild& guild = own(turn, OFFICER);
    const GuildLevelInfo& rights = rightsOf(guild);
    // Two requests share this handler, and the method's name tells which of the bonuses is meant.
    const bool isQuest = turn.method == "StartGuildActivityQuestBonus", isPaid = turn.number("UsePibocoin");
    refuseUnlessOn(turn, isQuest ? "GuildQuest" : "GuildFront");
    // A reference, so that the new end set below lands in the guild. A bonus that still runs can't
    // be extended or bought twice.
    double& end = isQuest ? guild.questBonusEnd : guild.frontBonusEnd;
    refuseUnless(end <= turn.realm.now(), Refusal::TAKEN);
    // The price of a front bonus depends on how many the guild has started, so the count goes up
    // only after the payment.
    const auto price = [&](const std::vector<int>& prices) { return rights.GBFBonusPrice(prices, guild.frontBonuses); };
    // The officer pays with his own PIBOCOIN, or the guild pays from its resources.
    if (isPaid)
        turn.me.pay(
            {"PIBOCOIN", 0, isQuest ? rights.activityQuestBonusPiboCost : price(rights.activityGBFBonusPiboCost)});
    else
        spend(guild, isQuest ? rights.activityQuestBonusResourceCost : price(rights.activityGBFBonusResourceCost));
    // In seconds, like now(): ten minutes.
    constexpr double LENGTH = 600;
    end = turn.realm.now() + LENGTH;
    // Adds 1 for a front bonus and 0 for a quest bonus.
    guild.frontBonuses += !isQuest;
    note(turn, guild,
         isQuest  ? isPaid ? LogType::QUEST_BONUS_START_PIBO : LogType::QUEST_BONUS_START_RES
         : isPaid ? LogType::GBF_BONUS_START_PIBO
                  : LogType::GBF_BONUS_START_RES);
    Json made = detailOf(turn, guild);
    made.add("ActivityStatus", guild.status(turn.realm));
    return made;
}

// ---- the battle front

static Json damages(const std::map<int, int>& damage)
{
    std::vector<std::string> rows;
    for (const auto& [code, dealt] : damage) rows.push_back(std::to_string(code) + " " + std::to_string(dealt));
    return lines("MemberFriendCode DamageDeal", rows);
}

static Json front(Turn& turn)
{
    const Guild& guild = own(turn);
    std::map<int, int> damage;
    // Adds up a member's damage over the bosses: 300 on one and 200 on another show as 500.
    for (const auto& boss : guild.damage)
        for (const auto& [code, dealt] : boss) damage[code] += dealt;
    const std::vector<Json> health(guild.bosses.begin(), guild.bosses.end());
    return object({{"ActivityStatus", guild.status(turn.realm)},
                   {"GuildBattleFrontSetting", turn.realm.guildFront()},
                   {"GuildBattleFrontOverviewRecord",
                    object({{"BossHPDisplay", list(health)}, {"GuildDamageRecord", damages(damage)}})}});
}

// A new front repairs all machines.
static void restCrew(Turn& turn, const Guild& guild)
{
    // Must run before the notes on damage are read, or machines broken in an earlier front would
    // still count as broken. Within the same front it does nothing.
    if (turn.me.notes.number("FrontRound") == guild.frontRound) return;
    turn.me.notes.set("FrontRound", guild.frontRound);
    // Walks a copy of the values, because set() writes to the originals during the loop.
    for (const auto& [name, count] : Row::Values(turn.me.notes.values()))
        if (name.starts_with("Down") || name.starts_with("Mended")) turn.me.notes.set(name, 0);
}

// The player's damaged machines; each must be repaired before it fights here again.
static Json wearOf(Turn& turn)
{
    std::vector<std::string> rows;
    // The id follows the four letters of "Down". With Down1005 at 1 and Mended1005 at 2, the row
    // is "1005 2 1".
    for (const auto& [name, count] : turn.me.notes.values())
        if (name.starts_with("Down"))
            rows.push_back(name.substr(4) + " " + std::to_string(turn.me.notes.number("Mended" + name.substr(4))) +
                           " " + count);
    return lines("CharInfoId ResCount IsDead", rows);
}

static size_t bossOf(Turn& turn, const Guild& guild)
{
    const int boss = turn.number("BossIndex");
    refuseUnless(boss >= 0 && size_t(boss) < guild.bosses.size());
    return size_t(boss);
}

static Json bossDetail(Turn& turn)
{
    const Guild& guild = own(turn);
    const size_t boss = bossOf(turn, guild);
    restCrew(turn, guild);
    return object({{"BossHPDisplay", guild.bosses[boss]},
                   {"BossDamageRecord", damages(guild.damage[boss])},
                   {"PlayerUnitHistory", wearOf(turn)}});
}

static Json startFront(Turn& turn)
{
    Guild& guild = own(turn);
    const size_t boss = bossOf(turn, guild);
    const int health = guild.bosses[boss];
    restCrew(turn, guild);
    refuseUnlessOn(turn, "GuildFront");
    // Besides having health left, the boss must be open, which depends on the state of the guild's
    // bosses.
    refuseUnless(health > 0 && isFrontBossOpen(guild.bosses, int(boss)), Refusal::FRONT_BOSS_DOWN);
    refuseUnlessOwn(turn, turn.numbers("CharInfoIds"));
    // One broken machine in the line-up refuses the whole fight.
    for (int unit : turn.numbers("CharInfoIds")) refuseUnless(turn.me.notes.number("Down" + std::to_string(unit)) == 0);
    turn.me.did("GUILD_BATTLE_FRONT_COUNT");
    const uint32_t battle = turn.realm.openBattle(turn.me, frontStage(turn.number("BossIndex")).stageId);
    turn.me.lineUps["Front"] = {turn.numbers("CharInfoIds"), {}};
    // finishFront books the damage for this guild, even if the player has joined another by then.
    turn.me.notes.set("FrontGuild", guild.id);
    return object({{"BattleRecordId", std::to_string(battle)},
                   {"BossHPDisplay", health},
                   {"StageId", turn.me.stage},
                   {"BonusDamage", guild.frontBonusEnd > turn.realm.now() ? 100 : 0}}); // twice as much
}

static Json finishFront(Turn& turn)
{
    closeBattle(turn, {StageType::GuildBattleFrontStage});
    // He may have left the guild for which he fought, or it may be gone. The drops are his all the same.
    const int foughtFor = turn.me.notes.number("FrontGuild");
    Guild gone{.id = 0};
    Guild& guild = turn.realm.guilds.contains(foughtFor) ? turn.realm.guilds.at(foughtFor) : gone;
    const size_t boss = bossOf(turn, guild);
    const StageInfo& stage = frontStage(int(boss));
    // The boss named now must be the one whose stage was opened at the start, since the damage
    // limit and the drops come from that stage.
    refuseUnless(stage.stageId == turn.me.stage, Refusal::NO_BATTLE);
    const int me = turn.me.own("FriendCode"), damage = std::clamp(turn.number("DamageRecord"), 0, stage.bossMaxHP);
    // The quest points are earned for finishing, whatever the damage and even if the front has
    // changed meanwhile.
    earnQuest(turn.realm, me, 8);
    if (turn.me.notes.number("FrontRound") == guild.frontRound) { // a fight from an earlier front changes nothing here
        hitBoss(turn.realm, guild, int(boss), me, damage);
        if (const auto& units = turn.me.lineUps["Front"].units; !units.empty()) // only the first machine is damaged
            turn.me.notes.set("Down" + std::to_string(units[0]), 1);
    }
    return object({{"BossHPDisplay", guild.bosses[boss]},
                   {"ScoreGain", damage}, // as the lists of the front say
                   {"RewardItemArray", turn.me.give(giftsOf(stage.rewardRandomItems))}});
}

static Json mend(Turn& turn)
{
    const std::string unit = std::to_string(turn.number("CharInfoId"));
    refuseUnless(turn.me.notes.number("Down" + unit) > 0);
    // The next front repairs them for free.
    refuseUnlessOn(turn, "GuildFront");
    // The first repair of a machine in a front costs CASH, later ones PIBOCOIN, at a price that
    // depends on the count. restCrew sets the count back to 0 for a new front.
    const int times = turn.me.notes.number("Mended" + unit);
    turn.me.pay({times ? "PIBOCOIN" : "CASH", 0, GameConfig::GetGuildEventStageReviveCost(times)});
    turn.me.notes.set("Down" + unit, 0);
    turn.me.notes.add("Mended" + unit, 1);
    return object({{"PlayerUnitHistory", wearOf(turn)}});
}

static Json resetFront(Turn& turn)
{
    Guild& guild = own(turn, MASTER);
    refuseUnlessOn(turn, "GuildFront");
    spend(guild, FRONT_RESET_PRICE);
    // Restores the health of the bosses only. The damage that members have dealt stays on record.
    guild.bosses.fill(100);
    return detailOf(turn, guild);
}

const Replies GUILD_EVENT_REPLIES{
    {"Guild GetGuildActivityDetail", activity},
    {"Guild GetGuildActivityQuestReward", questReward},
    {"Guild StartGuildActivityQuestBonus", bonus},
    {"Guild StartGuildBattleFrontBonus", bonus},
    {"Guild GetBattleFrontDetail", front},
    {"Guild GetGBFSingleBossRecord", bossDetail},
    {"Guild StartGBFBattle", startFront},
    {"Guild FinishGBFBattle", finishFront},
    {"Guild GBFGuildMasterActiveReset", resetFront},
    {"Guild GBFPlayerUnitRevive", mend},
};
