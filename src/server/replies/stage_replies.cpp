/*
 * Runs stages from entry to reward: starting, winning, losing, sweeping, daily resets and the
 * chests for stars. startStage passes through enter, which checks and takes the costs, and then
 * opens the battle; winStage closes it and hands over to win, which pays and counts. Sweeps skip
 * the battle but end in the same win, so rewards and counters have one source. The player's rows
 * are the shared state: count moves the fortress wave that enter and sweepFortress read, and the
 * stars that win sets decide on sweeps and chests. STAGE_REPLIES at the end ties the commands to
 * the handlers.
 */
#include "game/account/battles/event_stage_data.h"
#include "game/account/battles/fortress.h"
#include "game/account/battles/stage_plays.h"
#include "game/core/config/game_config.h"
#include "game/tables/gift_info.h"
#include "game/tables/ships/ship_captain_info.h"
#include "server/replies/replies.h"
#include "server/world/guild_life.h"
#include "server/world/rankings.h"
#include "texts/PopupText.h"

// ---- stages

static constexpr const char* STARS[] = {"StarOne", "StarTwo", "StarThree"};

// Looks up the day's fights and bought resets of one stage, machine or pilot and leaves the
// verdict to the overload with two numbers. What has no row yet has not fought and is not tired.
static bool isTired(Turn& turn, const char* table, int id)
{
    const Row* row = turn.me.find(table, id);
    return row && isTired(row->number("DayPlayCount"), row->number("DayResetCount"));
}

static void enterChallenge(Turn& turn, int stage)
{
    // No row means that the stage was never entered, so it is open. The test must come before row,
    // which is used below to get a row even for a first visit.
    refuseUnless(!turn.me.find("PlayerChallengeStageInfo", stage) ||
                 turn.me.find("PlayerChallengeStageInfo", stage)->number("DayPlayRemainCount") > 0);
    Row& history = turn.me.row("PlayerChallengeStageInfo", stage);
    history.add("PlayCount", 1);
    history.add("DayPlayCount", 1);
    // One entry uses up the day's fight; resetChallenge sets this to 1 again.
    history.set("DayPlayRemainCount", 0);
    for (const auto& [table, field] :
         {std::pair("PlayerChallengeUnitInfo", "CharInfoIds"), std::pair("PlayerChallengePilotInfo", "PilotInfoIds")})
        for (int id : turn.numbers(field)) {
            // A zero in the list names no machine or pilot, and no row must be made for it.
            if (!id) continue;
            refuseUnless(!isTired(turn, table, id));
            turn.me.row(table, id).add("DayPlayCount", 1);
        }
}

// The kinds that startStage opens; bosses and rooms have commands of their own.
static const std::vector<StageType> KINDS{StageType::Normal,        StageType::Tutorial,       StageType::FortressStage,
                                          StageType::CashStage,     StageType::CharShardStage, StageType::StarWarStage,
                                          StageType::ChallengeStage};
static constexpr ptrdiff_t ALWAYS_OPEN = 3; // the first of them; the others are open only during events

// The event that is running on this stage, with its bonuses.
static std::optional<Row> eventOf(Turn& turn, const StageInfo& stage)
{
    // Takes the first event on this stage whose time has come and not run out, and returns a copy
    // of its row, so the caller doesn't depend on the realm's table.
    for (const Row& event : rowsOf(turn.realm.eventStages(), "EventStageId", stage.stageId))
        if (turn.realm.isBetween(event.text("StartTime"), event.text("EndTime"))) return event;
    return {};
}

static bool isOpen(Turn& turn, const StageInfo& stage)
{
    const auto kind = std::ranges::find(KINDS, stage.stageType);
    if (kind == KINDS.end()) return false;
    // The order of KINDS matters here: Normal, Tutorial and FortressStage stand at 0 to 2 and
    // pass, while CashStage at 3 and those after it need a running event. A new kind that is open
    // at all times goes in front, and ALWAYS_OPEN grows with it.
    if (kind - KINDS.begin() < ALWAYS_OPEN) return true;
    return eventOf(turn, stage).has_value();
}

// Checks whether the player may enter, and takes energy and tries; for battles and sweeps.
static void enter(Turn& turn, const StageInfo& stage)
{
    const bool isForAll = stage.stageType == StageType::ChallengeStage; // they ask for no level
    refuseUnless(isForAll || turn.me.own("Level") >= stage.reqKingLevel, Refusal::LEVEL_TOO_LOW);
    refuseUnless(isOpen(turn, stage), PopupText::CLOSED_NOW);
    // Looks at the stage and the chapter that have to be done first, in the same mode as the stage
    // itself.
    refuseUnless(isWayOpen(turn.me, stage.reqStageId, StaticResManager::GetInfoByID<ChapterInfo>(stage.reqChapterId),
                           stage.hardMode));
    refuseUnless(turn.me.holds("ENERGY") >= stage.energyCost, PopupText::NO_ENERGY_FOR_FIGHT);
    turn.me.pay({"ENERGY", 0, stage.energyCost});
    // captainsBonus reads this note when the stage is won. A sweep notes it as well, since it
    // comes through here before each win.
    turn.me.notes.set("ShipAlong", turn.number("ShipInfoId")); // a report only names a ship that has struck
    switch (stage.stageType) {
    case StageType::CashStage: return useTry(turn, "StageCashPlayRemainCount");
    case StageType::CharShardStage: return useTry(turn, "StageCharShardPlayRemainCount");
    case StageType::StarWarStage: return useTry(turn, "StageStarWarPlayRemainCount");
    case StageType::ChallengeStage: return enterChallenge(turn, stage.stageId);
    case StageType::FortressStage:
        // Just the next wave may be entered: with FortressCurWaveNum at 6 that is the stage
        // FIRST_FORTRESS_WAVE + 6. The number moves on in count, after a win.
        return refuseUnless(stage.stageId ==
                            FIRST_FORTRESS_WAVE + turn.me.about("PlayerStatusInfo").number("FortressCurWaveNum"));
    default: break;
    }
    // Of the kinds that isOpen lets through, Normal and Tutorial get here; the others have
    // returned above. Hard mode has its own limit of fights a day, which resetNight clears.
    Row& history = turn.me.row("PlayerStageInfo", stage.stageId);
    if (!stage.hardMode) return;
    refuseUnless(history.number("HardModeDayPlayCount") < GameConfig::HardModeDefaultPlayCount, Refusal::NIGHT_SPENT);
    history.add("HardModeDayPlayCount", 1);
}

static Json startStage(Turn& turn)
{
    const StageInfo& stage = infoOf<StageInfo>(turn, "StageId");
    refuseUnlessOwn(turn, turn.numbers("CharInfoIds"));
    enter(turn, stage);
    // Counted after enter, so a refused entry is not taken for a play. Challenge stages are
    // counted here, too, besides their own row in enterChallenge.
    turn.me.row("PlayerStageInfo", stage.stageId).add("PlayCount", 1);
    return openBattle(turn, stage.stageId);
}

// Tells the counters of the day which kind of stage was won. It is called from win, so a sweep
// counts like a fight.
static void count(Turn& turn, const StageInfo& stage, Row& history)
{
    switch (stage.stageType) {
    case StageType::Normal:
        history.add(stage.hardMode ? "ActHardModeDayWinCount" : "ActNormalModeDayWinCount", 1);
        return turn.me.did(stage.hardMode ? "STAGE_HARD_COUNT" : "STAGE_NORMAL_COUNT");
    case StageType::CashStage:
    case StageType::CharShardStage: return turn.me.did("STAGE_EVENT_COUNT");
    case StageType::StarWarStage:
        // A win can be reported here without all enemies killed; a duration is noted just for a
        // result of 1.
        if (turn.number("BattleResult") == 1) noteSortie(turn.me, turn.number("BattleDuration"));
        return turn.me.did("STAR_WAR_COUNT");
    case StageType::FortressStage: {
        Row& status = turn.me.record("PlayerStatusInfo");
        // First the wave, then the record, so that the record sees the new number. From 6 and 6
        // both go to 7; after a reset the wave goes from 0 to 1 and the record stays at 7.
        status.add("FortressCurWaveNum", 1);
        status.set("FortressMaxWaveNum",
                   std::max(status.number("FortressMaxWaveNum"), status.number("FortressCurWaveNum")));
        return turn.me.did("FORTRESS_COUNT");
    }
    default: break;
    }
}

// The rewards of a star war stage: some for enemies killed, some for killing all in time, some for the boss.
static std::vector<Gift> payOfSortie(Turn& turn, std::vector<Gift> most)
{
    constexpr int CROWD = 10;
    // The code below relies on exactly two drops: the first for enemies killed, the second for the
    // time.
    refuseUnless(most.size() == 2);
    // The third entry, for the boss, repeats the second one's type and id, with a quantity of 1 if
    // the boss fell and 0 if not.
    most.push_back({most[1].type, most[1].id, turn.number("BattleBossKilled") > 0});
    if (turn.number("BattleResult") == 1) return most; // all enemies are killed
    // Multiplies before dividing, so that whole numbers lose little: 500 for 7 enemies is 500 * 7
    // / 10 = 350. The clamp keeps a reported count outside 0 to 10 from paying less than nothing
    // or more than the full sum.
    most[0].qty = most[0].qty * std::clamp(turn.number("BattleEnemyKilled"), 0, CROWD) / CROWD;
    most[1].qty = 0;
    return most;
}

// What the captain of the ship that came along adds to the experience, in per cent.
static int captainsBonus(Turn& turn)
{
    using Effect = ShipCaptainPassiveSkillInfo::EffectType;
    // Follows the chain from ship to captain to the captain's info. If a link is missing, for
    // instance a ship without a captain, the bonus is 0.
    const Row* ship = turn.me.find("PlayerShipInfo", turn.me.notes.number("ShipAlong"));
    const Row* captain =
        ship ? turn.me.find("PlayerShipCaptainInfo", ship->number("EquippedShipCaptainInfoId")) : nullptr;
    const auto* info =
        captain ? StaticResManager::GetInfoByID<ShipCaptainInfo>(captain->number("ShipCaptainInfoId")) : nullptr;
    int percent = 0;
    if (info)
        for (const auto* effect : info->ActiveEffects(captain->number("Star")))
            if (effect->effectType == Effect::STAGE_EXP) percent += effect->effectPara;
    return percent;
}

// Gives the rewards of one victory and records it.
static Json win(Turn& turn, const StageInfo& stage, int stars)
{
    const bool isChallenge = stage.stageType == StageType::ChallengeStage;
    Row& history = turn.me.row(isChallenge ? "PlayerChallengeStageInfo" : "PlayerStageInfo", stage.stageId);
    // Read before WinCount is raised below; 0 means that this is the first win and brings the
    // first-pass rewards.
    const int wins = history.number("WinCount");
    // Without an event this is an empty row, whose modifiers count as less than 100, so raised
    // returns the pay unchanged. With a modifier of 150, 1000 becomes 1500; the product is made in
    // 64 bits so that large sums don't overflow.
    const Row event = eventOf(turn, stage).value_or(Row());
    const auto raised = [&event](int pay, const char* modifier) { // in per cent; below 100 there is no bonus
        return int(int64_t(pay) * std::max(event.number(modifier), 100) / 100);
    };
    std::vector<Gift> first, found;
    if (wins == 0) first = giftsOf(stage.firstPassRewardItems);
    // Two of the stage's drops, by chance, and one of the event's on top.
    const std::vector<Gift> all = giftsOf(stage.rewardRandomItems);
    // A sortie pays by what was reported, not by chance. Elsewhere the number of drops is raised
    // as well: a modifier of 150 makes 3 out of 2, while 140 leaves 2, as the fraction is cut off.
    if (stage.stageType == StageType::StarWarStage)
        found = payOfSortie(turn, all);
    else
        found = someOf(turn.realm.dice, all, size_t(raised(2, "ExtraDropCountModifier")));
    std::vector<Gift> extra;
    for (const Row& drop : rowsOf(turn.realm.eventDrops(), "GroupId", event.number("ExtraDropGroupId")))
        extra.push_back(giftOf(drop));
    std::ranges::copy(someOf(turn.realm.dice, extra, 1), std::back_inserter(found));
    // Multiplied after the event's drop has joined and before the cash bonus, so the bonus is
    // rounded once, on the whole sum.
    if (stage.stageType == StageType::CashStage)
        for (Gift& gift : found) gift.qty *= CASH_RUN_DROPS - 1;
    for (Gift& gift : found)
        if (gift.type == "CASH") gift.qty = raised(gift.qty, "ExtraCashModifier");
    const int cash = raised(stage.rewardCash, "ExtraCashModifier");
    // The event comes first, the captain's share on top of it: 200 with a modifier of 150 is 300,
    // and 10 per cent from the captain make 330.
    const int exp = raised(stage.rewardExp, "ExtraExpModifier") * (100 + captainsBonus(turn)) / 100;
    history.add("WinCount", 1);
    int bit = 1;
    for (const char* star : STARS) {
        // The first star is bit 1, the second 2, the third 4, so a flag of 5 sets StarOne and
        // StarThree. Stars are set and not cleared: a poorer win later leaves the earlier ones.
        if (stars & bit) history.set(star, 1);
        bit <<= 1;
    }
    count(turn, stage, history);
    turn.me.give({{"CASH", 0, cash}, {"EXP", 0, exp}});
    return object({{"RewardCash", cash},
                   {"RewardExp", exp},
                   {"RewardItemArray", turn.me.give(found)},
                   {"FirstPassRewardItemArray", turn.me.give(first)}});
}

static Json winStage(Turn& turn)
{
    constexpr int LETTERS_COME = 10105; // so that no lesson but that of the mail waits at home
    closeBattle(turn, KINDS);
    // The rewards are looked up by the StageId of this request, so it has to be the stage that the
    // battle was opened for.
    refuseUnless(turn.number("StageId") == turn.me.stage, Refusal::NO_BATTLE);
    if (turn.me.stage == LETTERS_COME && turn.me.notes.number("AwaitsLetters")) {
        // Cleared together with sending, so that another win of this stage doesn't send the
        // letters again.
        turn.me.notes.set("AwaitsLetters", 0);
        turn.realm.sendFirstLetters(turn.me);
    }
    return win(turn, infoOf<StageInfo>(turn, "StageId"), turn.number("BattleStarFlag"));
}

static Json loseStage(Turn& turn)
{
    closeBattle(turn, KINDS);
    return object({{"Result", "Ok"}});
}

static int starsOf(const Row& history)
{
    return int(std::ranges::count_if(STARS, [&](const char* star) { return history.number(star) > 0; }));
}

// ---- sweeps

static Json winSweep(Turn& turn, const StageInfo& stage)
{
    // A sweep earns quest points here, and then passes 0 as stars to win: no star is added, and
    // none is lost.
    earnQuest(turn.realm, turn.me.own("FriendCode"), QUEST_POINTS_OF_A_FIGHT);
    return win(turn, stage, 0);
}

static Json sweep(Turn& turn)
{
    const StageInfo& stage = infoOf<StageInfo>(turn, "StageId");
    // Looks without making a row: a stage that was never played has no history and cannot be
    // swept.
    const Row* history = turn.me.find("PlayerStageInfo", stage.stageId);
    refuseUnless(history && canBeSwept(history->number("WinCount"), starsOf(*history)), Refusal::NO_SWEEP);
    const int runs = std::clamp(turn.number("PlayCount"), 1, SWEEPS_AT_ONCE);
    // The tickets must last for all runs. With a cost of 1, 5 runs and 4 tickets count as having
    // none, and one price, settled here, holds for the whole sweep; tickets and coins are not
    // mixed.
    const bool hasTickets = turn.me.holds("ITEM", stage.autoTicketItemId) >= stage.autoTicketCost * runs;
    const int price = sweepPrice(stage, starsOf(*history), hasTickets);
    // Refuses coins that the player has not agreed to pay.
    refuseUnless(price == 0 || turn.number("UsePibocoin") > 0, Refusal::NOT_ENOUGH);
    std::vector<Json> results;
    for (int run = 0; run < runs; ++run) {
        if (price)
            turn.me.pay({"PIBOCOIN", 0, price});
        else
            turn.me.pay({"ITEM", stage.autoTicketItemId, stage.autoTicketCost});
        // Each run enters anew, so energy and the day's tries are taken per run, with the same
        // checks as for a fight.
        enter(turn, stage);
        results.push_back(winSweep(turn, stage));
    }
    return object({{"AutoResultArray", list(results)}});
}

// Wins all waves up to the player's record.
static Json sweepFortress(Turn& turn)
{
    std::vector<Json> results;
    const Row& status = turn.me.about("PlayerStatusInfo");
    // The loop ends because winSweep leads to count, which raises FortressCurWaveNum in the row
    // that status refers to; a copy of the row would keep it running. From wave 2 with a record of
    // 5 it wins three waves. As enter is not called, no energy is taken.
    while (status.number("FortressCurWaveNum") < status.number("FortressMaxWaveNum")) {
        const auto* wave =
            StaticResManager::GetInfoByID<StageInfo>(FIRST_FORTRESS_WAVE + status.number("FortressCurWaveNum"));
        refuseUnless(wave);
        results.push_back(winSweep(turn, *wave));
    }
    return object({{"AutoResultArray", list(results)}});
}

static Json resetFortress(Turn& turn)
{
    const bool isPaid = turn.data["IsPayReset"].flag();
    // Free and paid resets have separate counters, and the try is taken before the coins.
    useTry(turn, isPaid ? "FortressPayResetRemainCount" : "FortressFreeResetRemainCount");
    if (isPaid) turn.me.pay({"PIBOCOIN", 0, FORTRESS_RESET_PRICE});
    // Just the current wave goes back to 0. The record stays, for it is the mark up to which
    // sweepFortress may run.
    turn.me.record("PlayerStatusInfo").set("FortressCurWaveNum", 0);
    turn.me.did("FORTRESS_RESET_COUNT");
    return object();
}

static Json resetNight(Turn& turn)
{
    Row& history = turn.me.row("PlayerStageInfo", turn.number("StageId"));
    const int resets = history.number("HardModeDayResetCount");
    const auto* rights = StaticResManager::GetInfoByID<VIPInfo>(turn.me.own("VipLevel"));
    // The VIP level limits the resets of a day; without an entry for the level there are none.
    refuseUnless(rights && resets < rights->stageHardModeResetLimit);
    refuseUnless(turn.number("CurResetCount") == resets); // otherwise he has seen another price
    // The price depends on the resets made so far, so it is paid before the counter goes up.
    turn.me.pay({"PIBOCOIN", 0, nightResetPrice(resets)});
    history.set("HardModeDayPlayCount", 0);
    history.add("HardModeDayResetCount", 1);
    return object();
}

// ---- chests

static bool opensBox(Turn& turn, const ChapterInfo& chapter, int hardMode, int box)
{
    int stars = 0, stages = 0;
    for (const ChapterInfo::ChapterModeGroup& mode : chapter.stageModeArray) {
        if (mode.hardMode != hardMode) continue;
        // Counts the stages of the mode whether they were played or not, because the chest's
        // threshold is measured by the whole chapter. Unplayed ones have no row and add no stars.
        stages += int(mode.stageInfoArray.size());
        for (const Ref<StageInfo>& stage : mode.stageInfoArray)
            if (const Row* row = stage ? turn.me.find("PlayerStageInfo", stage->stageId) : nullptr)
                stars += starsOf(*row);
    }
    return stars >= starsForChest(box, stages);
}

static Json chapterReward(Turn& turn)
{
    const ChapterInfo& chapter = infoOf<ChapterInfo>(turn, "ChapterId");
    const int hardMode = turn.number("HardMode"), box = turn.number("RewardIndex");
    const RewardItemRec* reward = chapter.GetRewardItem(hardMode, box);
    // A mode and box without a reward in the table end here, before box is used as a shift below.
    refuseUnless(reward);
    refuseUnless(opensBox(turn, chapter, hardMode, box));
    const char* flags = hardMode ? "HardRewardFlag" : "NormalRewardFlag";
    Row& boxes = turn.me.row("PlayerChapterInfo", chapter.chapterId);
    // One bit for each box: a flag of 5 says that boxes 0 and 2 are taken and 1 is still there.
    // The two modes have separate flags.
    refuseUnless(!(boxes.number(flags) >> box & 1), Refusal::TAKEN);
    boxes.set(flags, boxes.number(flags) | 1 << box);
    return won(turn, giftsOf(std::vector{*reward}));
}

// The place in the array is the RewardIndex. challengeChests prints the same array, so what is
// shown and what is paid agree.
static const Gift CHESTS[CHALLENGE_CHESTS] = {{"CASH", 0, 50000}, {"ITEM", 3033, 1}, {"PIBOCOIN", 0, 200}};

static Json challengeChest(Turn& turn)
{
    const int chest = turn.number("RewardIndex");
    // Must come first, since chest is used below as a shift and as an index into CHESTS.
    refuseUnless(chest >= 0 && chest < int(std::size(CHESTS)));
    int stars = 0;
    // Adds the stars of all the player's challenge stages, unlike opensBox, which stays within one
    // chapter.
    for (const auto& [stage, row] : turn.me.rows("PlayerChallengeStageInfo")) stars += starsOf(row);
    refuseUnless(stars >= starsForChest(chest, STARS_PER_CHALLENGE_CHEST));
    Row& today = turn.me.record("PlayerDailyInfo");
    refuseUnless(!(today.number("ChallengeChestFlag") >> chest & 1), Refusal::TAKEN);
    today.set("ChallengeChestFlag", today.number("ChallengeChestFlag") | 1 << chest);
    return won(turn, {CHESTS[chest]});
}

// Lists the chests as lines of index, type, id and quantity; the first one reads "0 CASH 0 50000".
Json challengeChests()
{
    std::vector<std::string> rows;
    int chest = 0;
    for (const auto& [type, id, qty] : CHESTS)
        rows.push_back(std::to_string(chest++) + " " + type + " " + std::to_string(id) + " " + std::to_string(qty));
    return lines("chestIndex ResourceType ResourceId Qty", rows);
}

static Json challengeDrops(Turn& turn)
{
    std::vector<std::string> rows;
    for (int id : turn.numbers("StageIds"))
        if (const auto* stage = StaticResManager::GetInfoByID<StageInfo>(id))
            for (const auto& [type, thing, qty] : giftsOf(stage->rewardRandomItems))
                rows.push_back(std::to_string(rows.size() + 1) + " " + std::to_string(id) + " " + type + " " +
                               std::to_string(thing) + " " + std::to_string(qty));
    return object({{"ChallengeDropInfo", lines("Id EventStageId ResourceType ResourceId Qty", rows)}});
}

// Buys one more fight today for a challenge stage, machine or pilot.
static Reply resetChallenge(const char* table, const char* key)
{
    // The reply outlives this call and keeps the two pointers, not the texts, so table and key
    // must be literals or last as long.
    return [=](Turn& turn) {
        // Nobody pays for a reset that isn't needed. It also makes sure that the row exists, since
        // isTired is false without one.
        refuseUnless(isTired(turn, table, turn.number(key)));
        turn.me.pay({"GOLDCOIN", 0, GameConfig::ChallengeResetReqGoldcoin});
        Row& row = turn.me.row(table, turn.number(key));
        row.add("DayResetCount", 1);
        // Sets the remaining fight for rows that name a stage, which is what enterChallenge
        // checks. Machines and pilots have no such field and get by with the raised DayResetCount.
        if (row.text("StageId") != "") row.set("DayPlayRemainCount", 1);
        return object();
    };
}

// Several commands share startStage and winStage, because the kind of stage is read from the
// stage's own info and not from the command.
const Replies STAGE_REPLIES{
    {"Stage startStage", startStage},
    {"Stage startChallengeStage", startStage},
    {"Stage startEventStage", startStage},
    {"Stage startFortressStage", startStage},
    {"Stage winStage", winStage},
    {"Stage winStarWarStage", winStage},
    {"Stage loseStage", loseStage},
    {"Stage startStageAuto", sweep},
    {"Stage startFortressAuto", sweepFortress},
    {"Stage rechargeStarWarCount",
     recharge("StageStarWarPlayRemainCount", SORTIES_REFILLED, GameConfig::RESET_STARWAR_COUNT_COST)},
    {"Stage incrStageDayResetCount", resetNight},
    {"Chapter getChapterReward", chapterReward},
    {"Stage getChallengeChest", challengeChest},
    {"Stage getChallengeChestInfo",
     [](Turn&) {
         return object({{"ChallengeChestInfo", challengeChests()}});
     }},
    {"Stage getChallengeStageDrop", challengeDrops},
    {"Stage resetChallengeStage", resetChallenge("PlayerChallengeStageInfo", "stageId")},
    {"Stage resetChallengeUnit", resetChallenge("PlayerChallengeUnitInfo", "charInfoId")},
    {"Stage resetChallengePilot", resetChallenge("PlayerChallengePilotInfo", "pilotInfoId")},
    {"Stage resetFortressProgress", resetFortress},
};
