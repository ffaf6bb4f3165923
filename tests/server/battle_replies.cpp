/*
 * Runs the player's fights in stages, the arena, expeditions and boss events, and the rankings
 * beside them. A stage takes two requests: startStage checks and charges through enter and opens a
 * battle, then winStage closes it and has win hand out the rewards, while a sweep does enter and
 * win in one request. Boss fights are split in the same way, with scores kept in turn.me.notes.
 * Tries for the day lie in PlayerDailyInfo, and turn.realm holds what players share, such as the
 * ladder and the boss's health. BATTLE_REPLIES ties the method names to their handlers.
 */
#include "engine/math/numbers.h"
#include "game/core/config/game_config.h"
#include "game/tables/expedition_info.h"
#include "game/tables/gift_info.h"
#include "replies.h"
#include "teams.h"

// One of the tries that a day allows.
static void useTry(Turn& turn, const char* left)
{
    // Refusing at 0 keeps the counter from going negative here. recharge adds to the same
    // counters, so the names given to both must agree.
    refuseUnless(turn.me.about("PlayerDailyInfo").number(left) > 0);
    turn.me.record("PlayerDailyInfo").add(left, -1);
}

static Json opened(Turn& turn, int stage)
{
    // winStage, startBoss and startWar read turn.me.stage after a battle was opened, so they rely
    // on openBattle to set it.
    return object({{"BattleRecordId", std::to_string(turn.realm.openBattle(turn.me, stage))}});
}

static void close(Turn& turn)
{
    turn.realm.closeBattle(turn.me, turn.data["BattleRecordId"].as<uint32_t>().value_or(0));
}

// ---- stages

static constexpr int FIRST_FORTRESS = 60101, NIGHTS_A_DAY = 3, STARS_A_BOX = 6;

static void enterChallenge(Turn& turn, int stage)
{
    // A stage never entered has no row and is allowed. Entering sets DayPlayRemainCount to 0, so
    // the next try is refused until resetChallenge puts it to 1. The test must come before row,
    // which yields a row for a new stage too.
    refuseUnless(!turn.me.find("PlayerChallengeStageInfo", stage) ||
                 turn.me.find("PlayerChallengeStageInfo", stage)->number("DayPlayRemainCount") > 0);
    Row& history = turn.me.row("PlayerChallengeStageInfo", stage);
    history.add("PlayCount", 1);
    history.add("DayPlayCount", 1);
    history.set("DayPlayRemainCount", 0);
    // Empty seats are sent as 0 and skipped. Each unit and pilot taken along has a count of its
    // own for the day, which resetChallenge can clear.
    for (const auto& [table, field] :
         {std::pair("PlayerChallengeUnitInfo", "CharInfoIds"), std::pair("PlayerChallengePilotInfo", "PilotInfoIds")})
        for (int id : turn.numbers(field))
            if (id) turn.me.row(table, id).add("DayPlayCount", 1);
}

// What a battle or a sweep takes.
static void enter(Turn& turn, const StageInfo& stage)
{
    refuseUnless(turn.me.own("Level") >= stage.reqKingLevel, Refusal::LEVEL_TOO_LOW);
    // A reqStageId of 0 means that nothing has to be won first. Otherwise the earlier stage needs
    // a row with at least one win; before is null when it was never played.
    const Row* before = turn.me.find("PlayerStageInfo", stage.reqStageId);
    refuseUnless(stage.reqStageId == 0 || (before && before->number("WinCount") > 0));
    turn.me.pay({"ENERGY", 0, stage.energyCost});
    // Each case returns, so the hard mode rules after the switch apply only to types without a
    // case, such as Normal.
    switch (stage.stageType) {
    case StageType::CashStage: return useTry(turn, "StageCashPlayRemainCount");
    case StageType::CharShardStage: return useTry(turn, "StageCharShardPlayRemainCount");
    case StageType::StarWarStage: return useTry(turn, "StageStarWarPlayRemainCount");
    case StageType::ChallengeStage: return enterChallenge(turn, stage.stageId);
    case StageType::FortressStage:
        // Only the wave that is next may be fought: with FortressCurWaveNum at 4 that is stage
        // 60105.
        return refuseUnless(stage.stageId ==
                            FIRST_FORTRESS + turn.me.about("PlayerStatusInfo").number("FortressCurWaveNum"));
    default: break;
    }
    Row& history = turn.me.row("PlayerStageInfo", stage.stageId);
    if (!stage.hardMode) return;
    // The counts 0, 1 and 2 pass, so a stage can be played three times in hard mode; at 3 it is
    // refused until resetNight clears the count.
    refuseUnless(history.number("HardModeDayPlayCount") < NIGHTS_A_DAY, Refusal::NIGHT_SPENT);
    history.add("HardModeDayPlayCount", 1);
}

static Json startStage(Turn& turn)
{
    const StageInfo& stage = infoOf<StageInfo>(turn, "StageId");
    const std::vector<int> units = turn.numbers("CharInfoIds");
    // A 0 is an empty seat and passes; any other unit must be one that the player holds.
    refuseUnless(std::ranges::all_of(units, [&](int unit) { return !unit || turn.me.holds("CHAR", unit) > 0; }));
    enter(turn, stage);
    // Sweeps call enter but not this function, so their runs don't raise PlayCount in
    // PlayerStageInfo.
    turn.me.row("PlayerStageInfo", stage.stageId).add("PlayCount", 1);
    return opened(turn, stage.stageId);
}

static void count(Turn& turn, const StageInfo& stage, Row& history)
{
    // history is the row that win has chosen, and only a Normal stage uses it here. Types without
    // a case, such as ChallengeStage, count toward nothing.
    switch (stage.stageType) {
    case StageType::Normal:
        history.add(stage.hardMode ? "ActHardModeDayWinCount" : "ActNormalModeDayWinCount", 1);
        return turn.me.did(stage.hardMode ? "STAGE_HARD_COUNT" : "STAGE_NORMAL_COUNT");
    case StageType::CashStage:
    case StageType::CharShardStage: return turn.me.did("STAGE_EVENT_COUNT");
    case StageType::StarWarStage: return turn.me.did("STAR_WAR_COUNT");
    case StageType::FortressStage: {
        Row& status = turn.me.record("PlayerStatusInfo");
        // Raised first so that the comparison below sees the new wave: from 4 and 4 both become 5.
        // After a reset, 0 becomes 1 while the maximum stays at 5, the mark up to which
        // sweepFortress may climb again.
        status.add("FortressCurWaveNum", 1);
        status.set("FortressMaxWaveNum",
                   std::max(status.number("FortressMaxWaveNum"), status.number("FortressCurWaveNum")));
        return turn.me.did("FORTRESS_COUNT");
    }
    default: break;
    }
}

// What one victory brings, and what it leaves in the account.
static Json win(Turn& turn, const StageInfo& stage, int stars)
{
    const bool isChallenge = stage.stageType == StageType::ChallengeStage;
    Row& history = turn.me.row(isChallenge ? "PlayerChallengeStageInfo" : "PlayerStageInfo", stage.stageId);
    // Read before WinCount is raised below. A 0 means the first victory, which alone brings the
    // first pass reward, and the number also chooses the finds.
    const int wins = history.number("WinCount");
    std::vector<Gift> first, found;
    if (wins == 0) first = giftsOf(stage.firstPassRewardItems);
    // Two of what may be found there, in turn.
    const std::vector<Gift> all = giftsOf(stage.rewardRandomItems);
    // The start moves on by two with each win: of five items, wins of 0, 1 and 2 bring places 0
    // and 1, then 2 and 3, then 4 and 0. An empty list skips the loop, so nothing is divided by
    // zero, and a list of one brings its item once.
    for (size_t place = 0; place < std::min<size_t>(all.size(), 2); ++place)
        found.push_back(all[(size_t(wins) * 2 + place) % all.size()]);
    history.add("WinCount", 1);
    int bit = 1;
    for (const char* star : {"StarOne", "StarTwo", "StarThree"}) {
        // Bit 0 stands for StarOne, bit 1 for StarTwo and bit 2 for StarThree, so a flag of 5 sets
        // the first and the third. Stars are set but not cleared here: a poorer win takes none
        // away, and sweeps pass 0 to leave them as they are.
        if (stars & bit) history.set(star, 1);
        bit <<= 1;
    }
    count(turn, stage, history);
    // What give returns is dropped because cash and experience are reported as plain numbers
    // below; the two item lists report its result instead.
    turn.me.give({{"CASH", 0, stage.rewardCash}, {"EXP", 0, stage.rewardExp}});
    return object({{"RewardCash", stage.rewardCash},
                   {"RewardExp", stage.rewardExp},
                   {"RewardItemArray", turn.me.give(found)},
                   {"FirstPassRewardItemArray", turn.me.give(first)}});
}

static Json winStage(Turn& turn)
{
    close(turn);
    // The stage named must be the one that was opened, or the player could be paid for another. It
    // is compared after close, so closeBattle has to leave turn.me.stage in place.
    refuseUnless(turn.number("StageId") == turn.me.stage, Refusal::NO_BATTLE);
    return win(turn, infoOf<StageInfo>(turn, "StageId"), turn.number("BattleStarFlag"));
}

static Json loseStage(Turn& turn)
{
    close(turn);
    return object({{"Result", "Ok"}});
}

// ---- sweeps. Three stars are paid with tickets, fewer with Pibo coins; so are three when the tickets run out.

static int sweepPrice(const Row& history, bool isEvent)
{
    const int stars =
        (history.number("StarOne") > 0) + (history.number("StarTwo") > 0) + (history.number("StarThree") > 0);
    // Without a win or a star there is nothing to repeat, so from here on the stars are 1, 2 or 3.
    refuseUnless(stars > 0 && history.number("WinCount") > 0, Refusal::NO_SWEEP);
    if (stars == 1)
        return isEvent ? GameConfig::AUTO_PLAY_MODE_ONE_STAR_COST_EVENT_STAGE
                       : GameConfig::AUTO_PLAY_MODE_ONE_STAR_COST;
    if (stars == 2)
        return isEvent ? GameConfig::AUTO_PLAY_MODE_TWO_STAR_COST_EVENT_STAGE
                       : GameConfig::AUTO_PLAY_MODE_TWO_STAR_COST;
    // This 0 doesn't mean free: sweep takes it as a sign to charge tickets, or the ticket price in
    // coins.
    return 0;
}

static Json sweep(Turn& turn)
{
    const StageInfo& stage = infoOf<StageInfo>(turn, "StageId");
    const Row* history = turn.me.find("PlayerStageInfo", stage.stageId);
    refuseUnless(history, Refusal::NO_SWEEP);
    // Every type but Normal is priced as an event stage.
    const bool isEvent = stage.stageType != StageType::Normal;
    int price = sweepPrice(*history, isEvent);
    const int runs = std::clamp(turn.number("PlayCount"), 1, 10);
    // Tickets must cover all the runs, or none are used: at one ticket a run, five runs with four
    // tickets are all paid in coins. With one or two stars the price is already set, and tickets
    // play no part.
    const bool hasTickets = turn.me.holds("ITEM", stage.autoTicketItemId) >= stage.autoTicketCost * runs;
    if (price == 0 && !hasTickets)
        price = isEvent ? GameConfig::AUTO_PLAY_TICKET_COST_EVENT_STAGE : GameConfig::AUTO_PLAY_TICKET_COST;
    std::vector<Json> results;
    for (int run = 0; run < runs; ++run) {
        // The price is for one run, so it is paid inside the loop. enter runs each time as well,
        // so every run costs energy and uses up tries as a fight by hand would.
        if (price)
            turn.me.pay({"PIBOCOIN", 0, price});
        else
            turn.me.pay({"ITEM", stage.autoTicketItemId, stage.autoTicketCost});
        enter(turn, stage);
        // win raises WinCount on each run, so the finds move on from run to run.
        results.push_back(win(turn, stage, 0));
    }
    return object({{"AutoResultArray", list(results)}});
}

// All waves that were held before.
static Json sweepFortress(Turn& turn)
{
    std::vector<Json> results;
    // The loop ends because win, through count, raises FortressCurWaveNum, so status has to refer
    // to the live record and not to a copy. From wave 2 with a maximum of 5 it wins stages 60103,
    // 60104 and 60105. enter isn't called, so these waves cost no energy.
    const Row& status = turn.me.about("PlayerStatusInfo");
    while (status.number("FortressCurWaveNum") < status.number("FortressMaxWaveNum")) {
        const auto* wave =
            StaticResManager::GetInfoByID<StageInfo>(FIRST_FORTRESS + status.number("FortressCurWaveNum"));
        refuseUnless(wave);
        results.push_back(win(turn, *wave, 0));
    }
    return object({{"AutoResultArray", list(results)}});
}

static Json resetFortress(Turn& turn)
{
    const bool isPaid = turn.data["IsPayReset"].flag();
    useTry(turn, isPaid ? "FortressPayResetRemainCount" : "FortressFreeResetRemainCount");
    if (isPaid) turn.me.pay({"PIBOCOIN", 0, 50});
    // Only the current wave goes back. The maximum stays, which is what lets sweepFortress take
    // the waves again.
    turn.me.record("PlayerStatusInfo").set("FortressCurWaveNum", 0);
    turn.me.did("FORTRESS_RESET_COUNT");
    return object();
}

static Json resetNight(Turn& turn)
{
    Row& history = turn.me.row("PlayerStageInfo", turn.number("StageId"));
    const int resets = history.number("HardModeDayResetCount");
    const auto* rights = StaticResManager::GetInfoByID<VIPInfo>(turn.me.own("VipLevel"));
    // The limit comes from the static row of the player's VIP level; a level without a row gets no
    // reset.
    refuseUnless(rights && resets < rights->stageHardModeResetLimit);
    // The price rises with the resets already made: the first costs the base price, the third
    // three times as much.
    turn.me.pay({"PIBOCOIN", 0, GameConfig::HardModeDefaultResetReqPibocoin * (resets + 1)});
    history.set("HardModeDayPlayCount", 0);
    history.add("HardModeDayResetCount", 1);
    return object();
}

// ---- chests

static int chapterStars(Turn& turn, const ChapterInfo& chapter, int hardMode)
{
    int stars = 0;
    // Each stage of the mode asked for adds 0 to 3 stars. An empty stage reference and a stage
    // never played both leave row null and add nothing.
    for (const ChapterInfo::ChapterModeGroup& mode : chapter.stageModeArray)
        for (const Ref<StageInfo>& stage : mode.stageInfoArray)
            if (const Row* row =
                    stage && mode.hardMode == hardMode ? turn.me.find("PlayerStageInfo", stage->stageId) : nullptr)
                for (const char* star : {"StarOne", "StarTwo", "StarThree"}) stars += row->number(star) > 0;
    return stars;
}

static Json chapterReward(Turn& turn)
{
    const ChapterInfo& chapter = infoOf<ChapterInfo>(turn, "ChapterId");
    const int hardMode = turn.number("HardMode"), box = turn.number("RewardIndex");
    const RewardItemRec* reward = chapter.GetRewardItem(hardMode, box);
    refuseUnless(reward);
    // Boxes 0, 1 and 2 need 6, 12 and 18 stars, counted in the mode that the box belongs to.
    refuseUnless(chapterStars(turn, chapter, hardMode) >= STARS_A_BOX * (box + 1));
    const char* flags = hardMode ? "HardRewardFlag" : "NormalRewardFlag";
    Row& boxes = turn.me.row("PlayerChapterInfo", chapter.chapterId);
    // Each box has one bit, in a separate field for each mode. Shifts bind tighter than & and |,
    // so with flags of 3 box 2 is still free, and taking it makes them 7.
    refuseUnless(!(boxes.number(flags) >> box & 1), Refusal::TAKEN);
    boxes.set(flags, boxes.number(flags) | 1 << box);
    return object({{"Resources", turn.me.give(giftsOf(std::vector{*reward}))}});
}

// A chest's place in this array is its RewardIndex and its bit in ChallengeChestFlag, so a new
// order would change which chests count as taken. Each needs at least one gift, since
// challengeChests shows the first.
static const std::vector<Gift> CHESTS[] = {{{"CASH", 0, 50000}, {"ITEM", 3027, 10}},
                                           {{"ITEM", 3033, 1}, {"ITEM", 3021, 10}},
                                           {{"PIBOCOIN", 0, 200}, {"CHAR_SHARD", 1064, 10}}};

static Json challengeChest(Turn& turn)
{
    const int chest = turn.number("RewardIndex");
    // Must come before the shifts and CHESTS[chest], which need an index inside the array.
    refuseUnless(chest >= 0 && chest < int(std::size(CHESTS)));
    int stars = 0;
    for (const auto& [stage, row] : turn.me.rows("PlayerChallengeStageInfo"))
        for (const char* star : {"StarOne", "StarTwo", "StarThree"}) stars += row.number(star) > 0;
    // Stars are summed over all challenge stages with a row; the three chests need 10, 20 and 30.
    refuseUnless(stars >= 10 * (chest + 1));
    Row& today = turn.me.record("PlayerDailyInfo");
    refuseUnless(!(today.number("ChallengeChestFlag") >> chest & 1), Refusal::TAKEN);
    today.set("ChallengeChestFlag", today.number("ChallengeChestFlag") | 1 << chest);
    return object({{"Resources", turn.me.give(CHESTS[chest])}});
}

// Not static, unlike the functions around it, so it can be called from outside. Each chest makes
// one row with its index in front, the first being "0 CASH 0 50000".
Json challengeChests()
{
    std::vector<std::string> rows;
    int chest = 0;
    for (const std::vector<Gift>& gifts : CHESTS) {
        rows.push_back(std::to_string(chest++) + " " + gifts[0].type + " " + std::to_string(gifts[0].id) + " " +
                       std::to_string(gifts[0].qty));
    }
    return lines("chestIndex ResourceType ResourceId Qty", rows);
}

static Json challengeDrops(Turn& turn)
{
    std::vector<std::string> rows;
    // The Id is the number of rows made so far plus 1, so it runs on over all stages: the second
    // stage's drops get 4, 5 and 6.
    for (int stage : turn.numbers("StageIds"))
        for (const char* drop : {"ITEM 3033 1", "ITEM 3022 5", "CHAR_SHARD 1064 5"})
            rows.push_back(std::to_string(rows.size() + 1) + " " + std::to_string(stage) + " " + drop);
    return object({{"ChallengeDropInfo", lines("Id EventStageId ResourceType ResourceId Qty", rows)}});
}

// One more go for a stage, a machine or a pilot that has done its work for today.
static Reply resetChallenge(const char* table, const char* key)
{
    return [=](Turn& turn) {
        // row yields a row even for a key that has none, so find is asked first and only something
        // already played can be reset.
        refuseUnless(turn.me.find(table, turn.number(key)));
        turn.me.pay({"GOLDCOIN", 0, GameConfig::ChallengeResetReqGoldcoin});
        Row& row = turn.me.row(table, turn.number(key));
        row.set("DayPlayCount", 0);
        row.add("DayResetCount", 1);
        // This function serves three tables, and a filled StageId shows a row of the stage table.
        // Only there does enterChallenge look at DayPlayRemainCount; for units and pilots clearing
        // the count is enough.
        if (row.text("StageId") != "") row.set("DayPlayRemainCount", 1);
        return object();
    };
}

// One more try for today; `refills` counts how often that is still allowed.
static Reply recharge(const char* left, int tries, int price, const char* refills = nullptr)
{
    return [=](Turn& turn) {
        // Without refills there is no limit on buying, as for rechargeStarWarCount. One price and
        // one refill bring all the tries at once, five of them for rechargePvpCount.
        if (refills) useTry(turn, refills);
        turn.me.pay({"PIBOCOIN", 0, price});
        turn.me.record("PlayerDailyInfo").add(left, tries);
        return object();
    };
}

// ---- the arena

static LineUp lineUpOf(Turn& turn)
{
    return {turn.numbers("CharInfoIds"), turn.numbers("PilotInfoIds"), turn.number("ShipId")};
}

static Team ranked(Turn& turn, Team team)
{
    // Ranks count from 1, so code that indexes the ladder or reports places from 0 takes 1 off.
    team.rank = turn.realm.placeOf(team.friendCode);
    return team;
}
static Team defenders(Turn& turn) { return ranked(turn, teamOf(turn.me, turn.me.lineUps["Arena"])); }

static void remember(Turn& turn, const char* kind, const Team& other, bool isWon, int rankDifference)
{
    // A team may have no fighters; a default Fighter then fills the leader's place.
    const Fighter first = other.fighters.empty() ? Fighter() : other.fighters[0];
    std::vector<Json>& fights = turn.me.histories[kind];
    // New fights go in front, so the list runs from the latest back. The player is the attacker
    // here, and WinSide 0 means that he won.
    fights.insert(fights.begin(),
                  object({{"WinSide", isWon ? 0 : 1},
                          {"IsAttacker", 1},
                          {"HistoryTime", std::to_string(int64_t(turn.realm.now()))},
                          {"TargetName", other.name},
                          {"RankDiff", rankDifference},
                          {"LeaderUnit", object({{"CharInfoId", first.unit}, {"Level", first.level}})}}));
}

// His own fights, and some in which others came to him.
static Json historyOf(Turn& turn, const char* kind)
{
    // A copy, so the visits added below aren't stored among the player's own fights.
    std::vector<Json> fights = turn.me.histories[kind];
    // Opponent, outcome and rank change follow from the hours, so they don't jump about between
    // requests: 5 gives WinSide 1 and RankDiff 1, 20 gives 0 and 0. At least one neighbour must
    // exist for the modulo, and each one picked needs a fighter for at(0).
    for (int hours : {5, 9, 20, 30, 44}) {
        const Neighbour& other = turn.realm.neighbours()[size_t(hours) % turn.realm.neighbours().size()];
        fights.push_back(object(
            {{"WinSide", hours % 2},
             {"IsAttacker", 0},
             {"HistoryTime", std::to_string(int64_t(turn.realm.now()) - hours * 3600)},
             {"TargetName", other.name},
             {"RankDiff", hours % 4},
             {"LeaderUnit", object({{"CharInfoId", teamOf(other).fighters.at(0).unit}, {"Level", other.level}})}}));
    }
    return list(fights);
}

// Five who stand above him; asked again, five others.
static Json arena(Turn& turn)
{
    // board calls placeOf just to have the player on the ladder; here too his rank is looked up
    // before the ladder is measured.
    const Team mine = defenders(turn);
    const int others = int(turn.realm.ladder.size());
    if (turn.method == "refreshPvpEnemy") turn.me.notes.add("ArenaLook", 1);
    std::vector<Json> enemies;
    for (int step = 1; enemies.size() < 5 && step < others; ++step) {
        // Places here count from 0. At rank 20 of 100 the first look takes places 18 down to 14,
        // and with ArenaLook at 1 it takes 13 down to 9. Step and shift are each below others, so
        // adding 2 * others keeps the sum positive, and above the top it goes on from the bottom.
        const int place = (mine.rank - 1 - step - 5 * turn.me.notes.number("ArenaLook") % others + 2 * others) % others;
        // neighbour gives null for the player's own code, so his place is passed over and the
        // search goes on until five are found or the steps run out.
        if (const Neighbour* other = turn.realm.neighbour(turn.realm.ladder[size_t(place)]))
            enemies.push_back(ranked(turn, teamOf(*other)).json());
    }
    return object(
        {{"DefendTeam", mine.json()}, {"EnemyData", list(enemies)}, {"BattleHistory", historyOf(turn, "Arena")}});
}

static Json attack(Turn& turn)
{
    const Neighbour* other = turn.realm.neighbour(turn.number("TargetFriendCode"));
    refuseUnless(other);
    useTry(turn, "PvpBattleRemainCount");
    // The game waits for five minutes; here most of them are over at once.
    turn.me.record("PlayerDailyInfo").set("PvpBattleLastTime", turn.realm.date(-4.5 / 60));
    // Both ranks are taken before the ladder changes, because the gain, the swap and the report
    // all need the old places.
    const Team mine = ranked(turn, teamOf(turn.me, lineUpOf(turn))), theirs = ranked(turn, teamOf(*other));
    refuseUnless(!mine.fighters.empty());
    auto [json, isWon] = decide(mine, theirs);
    // Whoever beats a better one takes his place.
    const int gained = isWon ? std::max(mine.rank - theirs.rank, 0) : 0;
    // A smaller rank is better, and the ladder counts from 0. Rank 12 beating rank 8 gains 4,
    // swaps places 11 and 7 and is reported as the new rank 8. A defeat, or a win over someone
    // lower, gains 0 and moves nobody.
    if (gained) std::swap(turn.realm.ladder[size_t(mine.rank) - 1], turn.realm.ladder[size_t(theirs.rank) - 1]);
    json.add("NewRank", mine.rank - gained);
    json.add("RankDifference", gained);
    remember(turn, "Arena", theirs, isWon, gained);
    turn.me.give({{"ITEM", GameConfig::PVP_POINT_ITEMID, isWon ? 20 : 10}});
    turn.me.did("PVP_FIGHT_COUNT");
    return object({{"BattleResult", json}});
}

static Json setDefenders(Turn& turn)
{
    // This stored line-up is the one that arena shows; attack fights with the one sent in its own
    // request.
    turn.me.lineUps["Arena"] = lineUpOf(turn);
    return object({{"DefendTeam", defenders(turn).json()}});
}

// ---- expeditions. Here an hour of them is a minute.

static Json startExpedition(Turn& turn)
{
    const ExpeditionInfo& info = infoOf<ExpeditionInfo>(turn, "ExpeditionId");
    int out = 0;
    // Progress is 0 before the start, 1 under way and 2 when finished. Only journeys under way
    // count toward the limit.
    for (const auto& [id, journey] : turn.me.rows("PlayerExpeditionInfo")) out += journey.number("Progress") == 1;
    refuseUnless(out < GameConfig::GetExpeditionMissionCount(turn.me.own("Level"), turn.me.own("VipLevel")));
    Row& journey = turn.me.row("PlayerExpeditionInfo", info.expeditionId);
    // A finished expedition stands at 2 and is refused as well, while an aborted one is back at 0
    // and may start again.
    refuseUnless(journey.number("Progress") == 0, Refusal::TAKEN);
    LineUp team;
    // Each seat goes both into team, from which the battle points are reckoned, and into the row's
    // own columns, such as CharInfoIdA and PilotInfoIdA.
    for (const std::string seat : {"A", "B", "C"}) {
        team.units.push_back(turn.number(("CharInfoId" + seat).c_str()));
        team.pilots.push_back(turn.number(("PilotInfoId" + seat).c_str()));
        journey.set("CharInfoId" + seat, team.units.back());
        journey.set("PilotInfoId" + seat, team.pilots.back());
    }
    journey.set("HelperFriendCode", turn.number("HelperFriendCode"));
    journey.set("BattlePoint", teamOf(turn.me, team).points());
    // date takes hours and timeCost is in seconds: 3600 make one hour, and the last division turns
    // that into one minute.
    journey.set("ArriveTime", turn.realm.date(info.timeCost / 3600.0 / 60));
    journey.set("Progress", 1);
    journey.set("Robbed", info.expeditionId % 2); // somebody waits on every other way
    turn.me.did("EXPEDITION_COUNT");
    return object();
}

static Row& journeyOf(Turn& turn)
{
    Row& journey = turn.me.row("PlayerExpeditionInfo", infoOf<ExpeditionInfo>(turn, "ExpeditionId").expeditionId);
    // Finishing twice is refused here, and so is aborting something that isn't under way.
    refuseUnless(journey.number("Progress") == 1);
    return journey;
}

static Json finishExpedition(Turn& turn)
{
    const ExpeditionInfo& info = infoOf<ExpeditionInfo>(turn, "ExpeditionId");
    Row& journey = journeyOf(turn);
    // The dates are compared as text, which works only while date writes them in a fixed width
    // with the largest unit first.
    refuseUnless(journey.text("ArriveTime") <= turn.realm.date());
    journey.set("Progress", 2);
    // A robbed journey brings half the cash and experience, rounded down, but the whole item: 101
    // cash become 50.
    const int share = journey.number("Robbed") ? 2 : 1;
    std::vector<Gift> pay = giftsOf(std::vector{info.rewardItem});
    pay.push_back({"CASH", 0, info.rewardCash / share});
    pay.push_back({"EXP", 0, info.rewardExp / share});
    return object({{"RewardItemArray", turn.me.give(pay)}});
}

static Json strikeList(Turn& turn)
{
    std::vector<std::string> rows;
    const auto& errands = StaticResManager::GetInfoList<ExpeditionInfo>();
    // Each request moves the list on to other targets. With StrikeLook at 1 and 40 neighbours they
    // are places 7, 12, 17, 22, 27 and 32. A neighbour without fighters is left out, so there may
    // be fewer than six.
    turn.me.notes.add("StrikeLook", 1);
    for (int row = 0; row < 6 && !errands.empty(); ++row) {
        const size_t who = size_t(turn.me.notes.number("StrikeLook") * 7 + row * 5) % turn.realm.neighbours().size();
        const Team team = teamOf(turn.realm.neighbours()[who]);
        if (team.fighters.empty()) continue;
        // The Id is the neighbour's place plus 1, and strike takes the 1 off again.
        rows.push_back(std::to_string(who + 1) + " " + std::to_string(errands[who % errands.size()]->expeditionId) +
                       " " + std::to_string(team.fighters[0].unit) + " " + std::to_string(team.points()));
    }
    return object({{"ExpeditionStrikeList", lines("Id ExpeditionId CharInfoIdA BattlePoint", rows)}});
}

static Json strike(Turn& turn)
{
    // An Id of 0 or less wraps round to a huge unsigned number, so the single comparison below
    // refuses it along with those that are too large.
    const size_t who = size_t(turn.number("ExpeditionUID")) - 1;
    refuseUnless(who < turn.realm.neighbours().size());
    useTry(turn, "ExpeditionStrikeRemainCount");
    const Team mine = teamOf(turn.me, lineUpOf(turn)), theirs = teamOf(turn.realm.neighbours()[who]);
    const auto [json, isWon] = decide(mine, theirs);
    remember(turn, "Strikes", theirs, isWon, 0);
    if (isWon) turn.me.give({{"CASH", 0, 4000}, {"EXP", 0, 40}});
    turn.me.did("EXPEDITION_STRIKE_COUNT");
    return object({{"BattleResult", json}});
}

// ---- rankings: the first place is 0

static Json profileOf(Turn& turn, int friendCode)
{
    const Neighbour* neighbour = turn.realm.neighbour(friendCode);
    // A code that isn't a neighbour's is taken for the player himself, so callers must sort out
    // other codes first, as board does.
    return neighbour ? turn.realm.profile(*neighbour) : turn.realm.profile(turn.me);
}

static Json board(Turn& turn, int first = 0)
{
    turn.realm.placeOf(turn.me.own("FriendCode")); // he stands there, too
    Json places = Json::array();
    int place = first;
    // Codes that belong to neither a neighbour nor this player are skipped without using up a
    // place, so the numbers have no gaps.
    for (int code : turn.realm.ladder)
        if (turn.realm.neighbour(code) || code == turn.me.own("FriendCode"))
            places.append(turn.realm.rank(profileOf(turn, code), place++));
    return places;
}

static Json ranking(Turn& turn)
{
    const int mine = turn.realm.placeOf(turn.me.own("FriendCode")) - 1;
    if (turn.method != "getGBFRank" && turn.method != "getGuildBattlePointRank")
        return object({{"TopRank", board(turn)}, {"MyRank", turn.realm.rank(turn.realm.profile(turn.me), mine)}});
    Json places = Json::array();
    int place = 0;
    // The two methods tested above rank guilds, in the order in which the realm keeps them. The
    // score is made from the place: 9000, 4500, 3000 and so on.
    for (const auto& [id, guild] : turn.realm.guilds) {
        Json row = guild.overview();
        row.add("RankInfo", object({{"Rank", place}, {"Score", 9000 / (place + 1)}}));
        places.append(row);
        ++place;
    }
    return object({{"TopRank", places}});
}

// ---- bosses whom everybody fights

static void addScore(Turn& turn, const std::string& boss, int gain)
{
    Row& notes = turn.me.notes;
    // Added as double because the sum of two ints could overflow; toInt brings it back to a whole
    // number.
    notes.set(boss + "Score", toInt(double(notes.number(boss + "Score")) + gain));
    notes.set(boss + "MaxScore", std::max(notes.number(boss + "MaxScore"), gain));
}

static Json brought(Turn& turn, const std::string& boss, int gain)
{
    addScore(turn, boss, gain);
    // All bosses that end in this function share one health. Each fight takes 5, and from 10 or
    // less it starts again at 100: 15, 10, 100.
    turn.realm.bossHealth = turn.realm.bossHealth > 10 ? turn.realm.bossHealth - 5 : 100;
    return object({{"ScoreGain", gain},
                   {"PlayerScore", turn.me.notes.number(boss + "Score")},
                   {"RewardItemArray", turn.me.give({{"CASH", 0, 3000}, {"ITEM", 3016, 2}})},
                   {"LastHitRewardItemArray", resources({})}});
}

static Reply finishBoss(const std::string& boss)
{
    // The capture copies the string itself, although boss is a reference, so the reply may outlive
    // the argument. payBoss and startBoss do the same.
    return [=](Turn& turn) {
        close(turn);
        // Negative damage counts as 0, so a finished fight is worth at least 100; damage of 2500
        // makes 350.
        return brought(turn, boss, 100 + std::max(turn.number("DamageDeal"), 0) / 10);
    };
}

// One of the tries against a boss; the world boss has an energy of its own.
static void useBossTry(Turn& turn, const std::string& boss)
{
    if (boss == "WorldBoss") return turn.me.pay({"WORLDBOSS_ENERGY", 0, 1});
    // The boss's name is the prefix of its notes, as in FactionWarEnergy, FactionWarScore and
    // FactionWarMaxScore, so it must be spelt alike wherever a boss is started, paid for or
    // finished.
    refuseUnless(turn.me.notes.number(boss + "Energy") > 0, Refusal::NOT_ENOUGH);
    turn.me.notes.add(boss + "Energy", -1);
}

// A fight at full strength, without fighting: worth as much as the player's best.
static Reply payBoss(const std::string& boss, int price)
{
    return [=](Turn& turn) {
        // Without an earlier score there is no best to repeat. As the gain equals MaxScore, the
        // total grows while the best stays as it was.
        refuseUnless(turn.me.notes.number(boss + "MaxScore") > 0, Refusal::NO_SCORE);
        turn.me.pay({"PIBOCOIN", 0, price});
        useBossTry(turn, boss);
        return brought(turn, boss, turn.me.notes.number(boss + "MaxScore"));
    };
}

static Reply startBoss(const std::string& boss, StageType type)
{
    return [=](Turn& turn) {
        useBossTry(turn, boss);
        // Must come before the list below, which reads turn.me.stage.
        Json started = opened(turn, Realm::stageOf(type));
        for (const auto& [name, value] : std::initializer_list<std::pair<const char*, int>>{{"Id", 1},
                                                                                            {"Level", 4},
                                                                                            {"StageId", turn.me.stage},
                                                                                            {"BossHP", 80000},
                                                                                            {"BossAtk", 300},
                                                                                            {"MobHP", 2000},
                                                                                            {"MobAtk", 80}})
            started.add(name, value);
        return started;
    };
}

static Json worldBoss(Turn& turn)
{
    const int mine = turn.realm.placeOf(turn.me.own("FriendCode")) - 1;
    // The window runs from an hour ago to three hours ahead, so the fight is open whenever it is
    // asked about. The season shows the same board, place and score as the current fight.
    return object(
        {{"SeasonId", 1},
         {"TimeSlotDetail", object({{"StatTime", turn.realm.date(-1)},
                                    {"EndTime", turn.realm.date(3)},
                                    {"StageId", Realm::stageOf(StageType::WorldBossStage)},
                                    {"Level", 4},
                                    {"CurHP", turn.realm.bossHealth}})},
         {"DropRewardDetail", lines("ResourceType ResourceId Qty", {"CASH 0 1000", "ITEM 3016 2", "ITEM 3001 2"})},
         {"RankRewardDetail", turn.realm.prizes(300)},
         {"LuckDropRewardDetail", lines("ResourceType ResourceId Qty", {"ITEM 3054 1", "CHAR_SHARD 1064 5"})},
         {"LastHitRewardDetail", lines("ResourceType ResourceId Qty", {"ITEM 3033 1"})},
         {"SeasonRewardDetail", lines("ResourceType ResourceId Qty", {"CHAR_SHARD 1064 60", "PIBOCOIN 0 500"})},
         {"TopRank", board(turn)},
         {"TopSeasonRank", board(turn)},
         {"MaxScore", turn.me.notes.number("WorldBossMaxScore")},
         {"MyRank", mine},
         {"MyScore", turn.me.notes.number("WorldBossScore")},
         {"MySeasonRank", mine},
         {"MySeasonScore", turn.me.notes.number("WorldBossScore")}});
}

// ---- the boss of several servers

static Json xServerPlayers(Turn& turn)
{
    std::vector<std::vector<std::string>> rows;
    for (int code : turn.realm.ladder) {
        const Neighbour* other = turn.realm.neighbour(code);
        if (!other) continue;
        // Taken from the rows made so far, so skipped codes leave no gap. It also sets the score:
        // 50000, 25000, 16666.
        const int place = int(rows.size());
        rows.push_back({std::to_string(1 + place % 7), std::to_string(code), other->name,
                        std::to_string(other->level / 5), std::to_string(other->level),
                        std::to_string(1003 + place % 20), std::to_string(other->guild),
                        other->guild ? turn.realm.guilds[other->guild].name : "", std::to_string(place),
                        std::to_string(50000 / (place + 1))});
    }
    // The player isn't in the list himself; the number of rows, counted from 0, puts him right
    // behind its last entry.
    return object({{"PlayerRank", int(rows.size())},
                   {"PlayerScore", turn.me.notes.number("XServerBossScore")},
                   {"PlayerRankDetail",
                    table("ServerId PlayerId Nickname VipLevel Level FaceIconId GuildId GuildName Rank Score", rows)}});
}

static Json xServerGuilds(Turn& turn)
{
    std::vector<std::vector<std::string>> rows;
    for (const auto& [id, guild] : turn.realm.guilds) {
        const std::string place = std::to_string(rows.size());
        // The score divides by the guild's id, so an id of 0 must not occur; xServerPlayers takes
        // 0 to mean no guild.
        rows.push_back({std::to_string(1 + id % 7), std::to_string(id), guild.name, std::to_string(guild.level),
                        std::to_string(guild.icon), place, std::to_string(90000 / id)});
    }
    return object(
        {{"GuildScore", 90000}, {"GuildRankDetail", table("ServerId GuildId Name Level IconId Rank Score", rows)}});
}

static Json xServerMembers(Turn& turn)
{
    std::vector<std::vector<std::string>> rows;
    // A player without a guild gets an empty table. Only members who are neighbours are listed,
    // and the rank counts those.
    if (const Guild* guild = turn.realm.guildOf(turn.me))
        for (const auto& [code, rank] : guild->members)
            if (const Neighbour* other = turn.realm.neighbour(code))
                rows.push_back({other->name, std::to_string(other->level / 5), std::to_string(other->level), "1003",
                                std::to_string(5000 / (rows.size() + 1)), std::to_string(rows.size()),
                                std::to_string(code)});
    return object(
        {{"GuildInternalRankDetail", table("Nickname VipLevel Level FaceIconId Score Rank FriendCode", rows)}});
}

// ---- the war of two factions. The line-up stays with the server until the fight.

static Json lineUpJson(const LineUp& lineUp)
{
    const auto numbers = [](const std::vector<int>& ids) {
        Json made = Json::array();
        for (int id : ids) made.append(id);
        return made;
    };
    return object(
        {{"CharInfoIds", numbers(lineUp.units)}, {"PilotInfoIds", numbers(lineUp.pilots)}, {"ShipId", lineUp.ship}});
}

static Json factionWar(Turn& turn)
{
    const Row& notes = turn.me.notes;
    // Having a stored line-up is what counts as having joined; prepareWar stores it.
    const bool isIn = !turn.me.lineUps["FactionWar"].units.empty();
    return object({{"Id", 1},
                   {"PrepareTime", turn.realm.date(-2)},
                   {"StartTime", turn.realm.date(-1)},
                   {"EndTime", turn.realm.date(5)},
                   {"Joined", int(isIn)},
                   {"StageIdA", Realm::stageOf(StageType::FactionWarStage)},
                   {"StageIdB", Realm::stageOf(StageType::FactionWarStage, 1)},
                   {"TeamALevel", 2},
                   {"TeamAScore", 2750},
                   {"TeamBLevel", 1},
                   {"TeamBScore", 100},
                   {"MyTeam", isIn ? 1 : 0},
                   {"MyRank", 9},
                   {"MyScore", notes.number("FactionWarScore")},
                   {"MaxScore", notes.number("FactionWarMaxScore")},
                   {"Energy", notes.number("FactionWarEnergy")},
                   {"NextPrepareTime", turn.realm.date(48)},
                   {"TeamATopRank", board(turn)},
                   {"TeamBTopRank", board(turn)},
                   {"RankRewardDetail", turn.realm.prizes(100)},
                   {"LastHitRewardDetail", lines("ResourceType ResourceId Qty", {"PIBOCOIN 0 100", "ITEM 3033 1"})}});
}

static Json prepareWar(Turn& turn)
{
    const LineUp lineUp = lineUpOf(turn);
    // The first seat must be filled. The test comes before the assignment, so a refused line-up
    // doesn't replace the one stored earlier.
    refuseUnless(!lineUp.units.empty() && lineUp.units[0]);
    return lineUpJson(turn.me.lineUps["FactionWar"] = lineUp);
}

static Json startWar(Turn& turn)
{
    const LineUp& lineUp = turn.me.lineUps["FactionWar"];
    // Refuses before useBossTry, so no energy is spent without a prepared line-up.
    refuseUnless(!lineUp.units.empty());
    useBossTry(turn, "FactionWar");
    turn.me.did("FACTION_WAR_COUNT");
    Json started = opened(turn, Realm::stageOf(StageType::FactionWarStage));
    const Json fighters = lineUpJson(lineUp);
    // Copies the fields of the line-up one by one, so that they stand beside BattleRecordId and
    // not in an object of their own.
    for (size_t i = 0; i < fighters.size(); ++i) started.add(fighters.key(i), fighters[i]);
    started.add("StageId", turn.me.stage);
    return started;
}

// The functions that build replies run once, when this table is made, so prices taken from
// GameConfig are fixed from then on. Several start methods share startStage because the stage's
// own type, not the method name, decides what enter asks for.
const Replies BATTLE_REPLIES{
    {"Stage startStage", startStage},
    {"Stage startChallengeStage", startStage},
    {"Stage startEventStage", startStage},
    {"Stage startFortressStage", startStage},
    {"Stage winStage", winStage},
    {"Stage winStarWarStage", winStage},
    {"Stage loseStage", loseStage},
    {"Stage startStageAuto", sweep},
    {"Stage startFortressAuto", sweepFortress},
    {"Stage rechargeStarWarCount", recharge("StageStarWarPlayRemainCount", 3, GameConfig::RESET_STARWAR_COUNT_COST)},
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
    {"Stage startExpedition", startExpedition},
    {"Stage abortExpedition",
     [](Turn& turn) {
         // Back to 0, so the same expedition can be started again; nothing is paid out.
         journeyOf(turn).set("Progress", 0);
         return object();
     }},
    {"Stage finishExpedition", finishExpedition},
    {"Stage getExpeditionStrikeList", strikeList},
    {"Stage getExpeditionStrikeRevengeList", strikeList},
    {"Stage getExpeditionStrikeHistory",
     [](Turn& turn) {
         return object({{"BattleHistory", historyOf(turn, "Strikes")}});
     }},
    {"Stage startExpeditionStrike", strike},
    {"Stage rechargeExpeditionStrikeCount",
     recharge("ExpeditionStrikeRemainCount", 3, GameConfig::RESET_EXPEDITION_COUNT_COST,
              "ExpeditionStrikeResetRemainCount")},
    {"PvpAction getPvpDetail", arena},
    {"PvpAction refreshPvpEnemy", arena},
    {"PvpAction startPvpBattle", attack},
    {"PvpAction rechargePvpCount",
     recharge("PvpBattleRemainCount", 5, GameConfig::RESET_PVP_COUNT_COST, "PvpBattleResetRemainCount")},
    {"PvpAction setPvpDefendTeam", setDefenders},
    {"WorldBoss GetWorldBossDetail", worldBoss},
    {"WorldBoss GetWorldBossSeasonHeroList",
     [](Turn& turn) {
         return object({{"TopRank", board(turn, 1)}}); // this one counts from 1
     }},
    {"WorldBoss StartWorldBossFight", startBoss("WorldBoss", StageType::WorldBossStage)},
    {"WorldBoss PayWorldBossFight", payBoss("WorldBoss", GameConfig::WorldBossPayAttackReqPibocoin)},
    {"WorldBoss FinishWorldBossFight", finishBoss("WorldBoss")},
    {"XServerBoss GetXServerBossPlayerDetail",
     [](Turn& turn) {
         return object({{"CurEnergy", turn.me.notes.number("XServerBossEnergy")},
                        {"CurMaxScore", turn.me.notes.number("XServerBossMaxScore")},
                        {"GuildSupplyCost", GUILD_BOSS_SUPPLY}});
     }},
    {"XServerBoss GetXServerBossPlayerRank", xServerPlayers},
    {"XServerBoss GetXServerBossGuildRank", xServerGuilds},
    {"XServerBoss GetXServerBossGuildInternalRank", xServerMembers},
    {"XServerBoss RechargeXServerBossEnergy",
     [](Turn& turn) {
         // Energy is bought one at a time, and the number of purchases isn't limited here.
         turn.me.pay({"PIBOCOIN", 0, GameConfig::PIBO_TO_SERVER_BOSS_ENERGY_COST});
         turn.me.notes.add("XServerBossEnergy", 1);
         return object({{"CurEnergy", turn.me.notes.number("XServerBossEnergy")}});
     }},
    {"XServerBoss StartXServerBossFight", startBoss("XServerBoss", StageType::XServerBossStage)},
    {"XServerBoss PayXServerBossFight", payBoss("XServerBoss", GameConfig::SERVER_BOSS_FULL_POWER_COST)},
    {"XServerBoss FinishXServerBossFight", finishBoss("XServerBoss")},
    {"FactionWar GetFactionWarDetail", factionWar},
    {"FactionWar PrepareFactionWarFight", prepareWar},
    {"FactionWar StartFactionWarFight", startWar},
    {"FactionWar PayFactionWarFight", payBoss("FactionWar", GameConfig::FACTION_WAR_FULL_POWER_COST)},
    {"FactionWar FinishFactionWarFight", finishBoss("FactionWar")},
    {"Ranking *Prize",
     [](Turn& turn) {
         return object({{"RankPrize", turn.realm.prizes(500)}});
     }},
    {"Ranking *Rank", ranking},
};
