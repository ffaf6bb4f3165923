/*
 * Runs three recurring contests: it ranks players among neighbours whose scores are computed, pays
 * prizes by letter once the fighting is over, and builds the offers that describe the rounds. A
 * player's part sits in his notes, under keys made by contest.note such as Round, Score and Paid.
 * keepUpWithContests drives the change of rounds: it settles the old one through close,
 * standingsAt and sendPrizes, then opens the new one. Standings are not stored but worked out
 * again from the round number, so a round must be closed before the notes are reset.
 */
#include "contests.h"

#include "engine/math/numbers.h"
#include "game/tables/stages/stage_info.h"
#include "rankings.h"

// fights is the phase in which the contest is fought, from begin(fights) to begin(fights + 1).
// With tries at 0, keepUpWithContests leaves Energy and MaxScore alone; the world boss has its
// energy refilled by season instead. The names are compared as text in close and contestOf, so a
// rename has to reach those places too.
static constexpr Contest CONTESTS[] = {
    // name, where, fights, tries, prize
    {"WorldBoss", StageType::WorldBossStage, 1, 0, 300, "世界首领这一场的名次奖励。",
     "Your prize for the last round of the world boss."},
    {"XServerBoss", StageType::XServerBossStage, 1, 3, 500, "跨服首领的名次奖励。",
     "Your prize for the cross-server boss."},
    {"FactionWar", StageType::FactionWarStage, 1, 10, 100, "上场阵营战的名次奖励。",
     "Your prize for the last Faction War."},
};

// The name must be one of those in CONTESTS, since what is found is dereferenced at once.
const Contest& contestOf(std::string_view name)
{
    return *std::ranges::find_if(CONTESTS, [&](const Contest& contest) { return contest.name == name; });
}

// The share of the fighting phase that has gone by. If it runs from 1000 to 1600, the time 1150
// gives 0.25; the clamp holds it at 0 before the phase and at 1 after it.
double Contest::progress(const Realm& realm) const
{
    const Round now = round(realm);
    const double begin = now.begin(fights), end = now.begin(fights + 1);
    return std::clamp((realm.now() - begin) / (end - begin), 0.0, 1.0);
}

// A hash that gives 0 to 99, the same for the same pair. So neighbours' scores need no storage and
// a past round can be worked out again. The arithmetic is unsigned so that overflow wraps; other
// constants would reshuffle scores and sides in rounds already running.
int luckOf(int friendCode, int deed)
{
    uint32_t number = uint32_t(friendCode) * 2654435761u ^ uint32_t(deed) * 40503u;
    number = (number ^ number >> 15) * 2246822519u;
    return int((number ^ number >> 13) % 100);
}

// An even luck gives side 1 and an odd one side 2, which leaves 0 free to mean both sides in
// standingsAt.
int sideOf(int friendCode, int round) { return 1 + luckOf(friendCode, round) % 2; }

// ---- who stands where

static int neighbourScore(const Neighbour& one, int round, double progress)
{
    // The factor runs from 20 to 119. Level 10 with a luck of 30 makes 10 * 50 = 500 at full
    // progress and 250 halfway.
    return int(one.level * (20 + luckOf(one.friendCode, round)) * progress);
}

static Standings sorted(Standings all)
{
    // Who has scored nothing is left out, so placeIn answers -1 for him. The sort is stable: on
    // equal scores neighbours, who are added first, stay ahead of players.
    std::erase_if(all, [](const Standing& one) { return one.score <= 0; });
    std::ranges::stable_sort(all, std::greater(), &Standing::score);
    return all;
}

// Progress scales the neighbours alone, while players bring the score from their notes. A progress
// of 1 gives the final table of a round.
static Standings standingsAt(const Realm& realm, const Contest& contest, int round, double progress, int side)
{
    Standings all;
    for (const Neighbour& one : realm.neighbours())
        all.push_back({one.friendCode, neighbourScore(one, round, progress)});
    // A player counts only while his notes still name this round. This is why close has to run
    // before Round moves on.
    for (const Account* player : realm.players())
        if (player->notes.number(contest.note("Round")) == round)
            all.push_back({player->own("FriendCode"), player->notes.number(contest.note("Score"))});
    if (side) std::erase_if(all, [&](const Standing& one) { return sideOf(one.friendCode, round) != side; });
    return sorted(std::move(all));
}

Standings standings(const Realm& realm, const Contest& contest, int side)
{
    return standingsAt(realm, contest, contest.round(realm).number, contest.progress(realm), side);
}

// The neighbours grow by a full score for each day on top of the first: one worth 500 at the start
// of the season stands at 4000 after seven days.
static Standings seasonStandingsAt(const Realm& realm, int season, double days)
{
    Standings all;
    for (const Neighbour& one : realm.neighbours())
        all.push_back({one.friendCode, neighbourScore(one, season, 1 + days)});
    for (const Account* player : realm.players())
        if (player->own("WorldBossSeasonId") == season)
            all.push_back({player->own("FriendCode"), player->notes.number("WorldBossSeasonScore")});
    return sorted(std::move(all));
}

Standings seasonStandings(const Realm& realm)
{
    const Round season = roundOf("WorldBossSeason", realm.now());
    return seasonStandingsAt(realm, season.number, (realm.now() - season.begin(0)) / 86400);
}

// Places count from 0, and -1 means that he is not in the standings.
int placeIn(const Standings& standings, int friendCode)
{
    const auto found = std::ranges::find(standings, friendCode, &Standing::friendCode);
    return found == standings.end() ? -1 : int(found - standings.begin());
}

// The number goes up only when a profile is found, so a missing one leaves no gap: if the second
// of three has none, the third is shown as first + 1.
Json boardOf(const Realm& realm, const Standings& standings, int first)
{
    Json places = Json::array();
    for (const Standing& one : standings)
        if (const Json profile = realm.profileOf(one.friendCode))
            places.append(realm.rank(profile, first++, one.score));
    return places;
}

// ---- from round to round

const std::vector<Gift> SEASON_PRIZE{{"CHAR_SHARD", 1064, 60}, {"PIBOCOIN", 0, 500}};

// Row 0 is passed over. In the others the columns are first place, last place, type, id and
// quantity, and a cell that is no number counts as 0. The quantity is scaled in whole numbers: 30
// at 150 percent becomes 45.
void sendPrizes(const Realm& realm, Account& account, const std::string& letter, const Json& prizes, int place,
                int percent)
{
    for (size_t row = 1; row < prizes.size(); ++row) {
        const auto cell = [&](size_t column) { return readNumber<int>(prizes[row][column].text()).value_or(0); };
        // The table counts places from 1 with both ends included, while place counts from 0. More
        // than one row may match, and each sends its own letter.
        if (place + 1 < cell(0) || place + 1 > cell(1)) continue;
        account.post(letter, {prizes[row][2].text(), cell(3), cell(4) * percent / 100}, realm.date());
    }
}

// What the guild has done together counts for each who fought: by its damage, and by his place in it, more for the
// three best guilds.
static void closeForGuild(const Realm& realm, Account& account, int round)
{
    const int code = account.own("FriendCode"), own = realm.guildOf(code);
    if (!own) return;
    std::map<int, int> damage;
    Standings members;
    // The standings come sorted by score, so members is in order too and placeIn can give his
    // place within the guild.
    for (const Standing& one : standingsAt(realm, contestOf("XServerBoss"), round, 1, 0)) {
        const int guild = realm.guildOf(one.friendCode);
        damage[guild] += one.score;
        if (guild == own) members.push_back(one);
    }
    // Guild 0 gathers those without a guild and must not outrank anybody. Only strictly greater
    // damage counts, so guilds with equal damage share a rank.
    const auto better =
        std::ranges::count_if(damage, [&](const auto& guild) { return guild.first && guild.second > damage[own]; });
    const Json offer = crossBossOffer(realm);
    const char* const MORE[] = {"GuildRankOneModifier", "GuildRankTwoModifier", "GuildRankThreeModifier"};
    // One better guild makes his the second, which reads GuildRankTwoModifier, 200, and doubles
    // the quantities. From the fourth guild on they stay at 100 percent. MORE has three entries,
    // hence the bound.
    const int percent = better < 3 ? offer["EventInfo"][MORE[better]].as<int>().value_or(100) : 100;
    const std::string LETTER = words("跨服首领的公会奖励。", "What your guild has won from the cross-server boss.");
    sendPrizes(realm, account, LETTER, offer["GuildRankRewardGroup"], placeIn(members, code), percent);

    // Gifts of the same type and id are added up, so that one letter brings them all. With 8000
    // damage the goals at 2000 and 8000 are reached, and their two lots of 30 PIBOCOIN arrive as
    // 60.
    std::map<std::pair<std::string, int>, int> reached;
    const Json goals = offer["AccDamageRewardGroup"];
    for (size_t row = 1; row < goals.size(); ++row) {
        const auto cell = [&](size_t column) { return readNumber<int>(goals[row][column].text()).value_or(0); };
        if (cell(0) <= damage[own]) reached[{goals[row][1].text(), cell(2)}] += cell(3);
    }
    for (const auto& [thing, qty] : reached) account.post(LETTER, {thing.first, thing.second, qty}, realm.date());
}

// The round that the player's notes speak of is over.
static void close(const Realm& realm, const Contest& contest, Account& account)
{
    // Reads Round and Score as the old round left them, so the caller resets them only afterwards.
    // Without a score there is neither a prize of his own nor one for the guild.
    const int round = account.notes.number(contest.note("Round")), code = account.own("FriendCode");
    if (account.notes.number(contest.note("Score")) <= 0) return;
    // In the faction war he is ranked among his own side only; elsewhere side 0 ranks him among
    // all.
    const bool hasSides = std::string_view(contest.name) == "FactionWar";
    const int place = placeIn(standingsAt(realm, contest, round, 1, hasSides ? sideOf(code, round) : 0), code);
    if (place >= 0)
        sendPrizes(realm, account, words(contest.chinese, contest.english), realm.prizes(contest.prize), place);
    if (std::string_view(contest.name) == "XServerBoss") closeForGuild(realm, account, round);
}

bool Contest::isFoughtAt(int stage) const
{
    // A stage that the tables don't know belongs to no contest.
    const auto* info = StaticResManager::GetInfoByID<StageInfo>(stage);
    return info && info->stageType == stages;
}

// He began in time and has not come back yet. His round waits for him, though not for ever: he may have given up.
static bool isStillFighting(const Realm& realm, const Contest& contest, const Account& account)
{
    constexpr int LONGEST_FIGHT = 15; // minutes
    // Counted in whole minutes: a fight begun in minute 1000 holds the round open through minute
    // 1014.
    return account.battle && contest.isFoughtAt(account.stage) &&
           int(realm.now() / 60) < account.notes.number("FightMinute") + LONGEST_FIGHT;
}

// Brings the notes up to the present round and may be called again at will: Paid and the new Round
// keep a round from being closed twice.
void keepUpWithContests(const Realm& realm, Account& account)
{
    Row& notes = account.notes;
    for (const Contest& contest : CONTESTS) {
        if (isStillFighting(realm, contest, account)) continue;
        const Round now = contest.round(realm);
        const int before = notes.number(contest.note("Round"));
        if (before == now.number) {
            // Within the same round there is something to do only once the fighting phase has
            // passed and Paid doesn't name the round yet.
            if (now.phase <= contest.fights || notes.number(contest.note("Paid")) == now.number) continue;
            close(realm, contest, account);
            notes.set(contest.note("Paid"), now.number);
            continue;
        }
        // He missed the end of his last round, so it is settled now, before Round and Score are
        // overwritten. A Round of 0 means that he had none.
        if (before && notes.number(contest.note("Paid")) != before) close(realm, contest, account);
        notes.set(contest.note("Round"), now.number);
        notes.set(contest.note("Score"), 0);
        if (!contest.tries) continue;
        notes.set(contest.note("MaxScore"), 0);
        notes.set(contest.note("Energy"), contest.tries);
    }
    const int season = roundOf("WorldBossSeason", realm.now()).number;
    if (account.own("WorldBossSeasonId") == season) return;
    Row& player = account.record("PlayerInfo");
    const int before = player.number("WorldBossSeasonId"), code = player.number("FriendCode");
    if (before > 1) sendRankingPrizes(realm, account); // newcomers have not been there last week
    // The old season is ranked at its full seven days. This must come before the new
    // WorldBossSeasonId is set, as seasonStandingsAt finds players by that field.
    if (notes.number("WorldBossSeasonScore") > 0 && placeIn(seasonStandingsAt(realm, before, 7), code) == 0)
        for (const Gift& gift : SEASON_PRIZE)
            account.post(words("世界首领赛季第一名！", "You lead the season of the world boss!"), gift, realm.date());
    player.set("WorldBossSeasonId", season);
    player.set("WorldBossEnergy", player.number("MaxWorldBossEnergy"));
    notes.set("WorldBossSeasonScore", 0);
    notes.set("WorldBossMaxScore", 0);
}

// ---- what signing in tells of them

static const char* const STRONGER[] = {"1003 20", "1004 10", "1009 10", "1021 30", "1031 20"};
static Json strongerUnits(const char* bonus)
{
    return lines(std::string("CharInfoId ") + bonus, {std::begin(STRONGER), std::end(STRONGER)});
}

Json worldBossOffer(const Realm& realm)
{
    const Round season = roundOf("WorldBossSeason", realm.now());
    const Contest& boss = contestOf("WorldBoss");
    // It wakes so often that a screen names only this time and the next one.
    std::vector<std::vector<std::string>> hours;
    double now = realm.now();
    for (int round = 0; round < 2; ++round) {
        // The second pass starts from the end of the first round, so it finds the round after it.
        const Round next = roundOf(boss.name, now);
        hours.push_back({realm.dateAt(next.begin(boss.fights)).substr(11, 5),
                         realm.dateAt(next.begin(boss.fights + 1)).substr(11, 5)});
        now = next.next();
    }
    return object({{"SeasonDetail", object({{"Id", season.number},
                                            {"StartTime", realm.dateAt(season.begin(0))},
                                            {"EndTime", realm.dateAt(season.next())},
                                            {"BonusScoreUnitGroup", strongerUnits("BonusScore")}})},
                   {"TimeSlotDetail", table("StartTime EndTime", hours)}});
}

// closeForGuild reads the modifiers and two of the reward tables back from here, so their keys and
// column order must change in both places. The solo prizes have to match the prize of XServerBoss
// in CONTESTS, which is what close pays.
Json crossBossOffer(const Realm& realm)
{
    const Round round = contestOf("XServerBoss").round(realm);
    std::vector<std::string> goals;
    const char* const GIFTS[] = {"CASH 0 10000", "ITEM 3033 1", "PIBOCOIN 0 30", "ITEM 3016 10"};
    // The goals rise with the square, from 2000 over 8000 to 288000. Each has two neighbouring
    // gifts, turning with the goal: the first gives entries 1 and 2 of GIFTS, the third entries 3
    // and 0.
    for (int goal = 1; goal <= 12; ++goal)
        for (int prize = 0; prize < 2; ++prize)
            goals.push_back(std::to_string(goal * goal * 2000) + " " + GIFTS[size_t(goal + prize) % std::size(GIFTS)]);
    return object({{"EventInfo", object({{"Id", round.number},
                                         {"StartTime", realm.dateAt(round.begin(1))},
                                         {"DieTime", realm.dateAt(round.begin(2))},
                                         {"EndTime", realm.dateAt(round.begin(3))},
                                         {"Name", "默潮 The Hush"},
                                         {"StageId", Realm::stageOf(StageType::XServerBossStage)},
                                         {"GuildRankOneModifier", 300},
                                         {"GuildRankTwoModifier", 200},
                                         {"GuildRankThreeModifier", 150}})},
                   {"DropRewardDetail", resources({{"CASH", 0, 1000}, {"ITEM", 3001, 2}, {"ITEM", 3016, 2}})},
                   {"BonusUnitGroup", strongerUnits("BonusDamage")},
                   {"AccDamageRewardGroup", lines("AccDamage ResourceType ResourceId Qty", goals)},
                   {"SoloRankRewardGroup", realm.prizes(500)},
                   {"GuildRankRewardGroup", realm.prizes(300)}});
}

// The account may be null, and then Joined is 0. RewardSent turns to 1 with the phase after the
// fighting, the same bound at which keepUpWithContests closes the war.
Json factionWarOffer(const Realm& realm, const Account* account)
{
    const Round war = contestOf("FactionWar").round(realm);
    return object({{"Id", war.number},
                   {"PrepareTime", realm.dateAt(war.begin(0))},
                   {"StartTime", realm.dateAt(war.begin(1))},
                   {"EndTime", realm.dateAt(war.begin(2))},
                   {"NextPrepareTime", realm.dateAt(war.next())},
                   {"Joined", int(account && account->notes.number("FactionWarJoined") == war.number)},
                   {"StageIdA", Realm::stageOf(StageType::FactionWarStage)},
                   {"StageIdB", Realm::stageOf(StageType::FactionWarStage, 1)},
                   {"RewardSent", int(war.phase > 1)},
                   {"BonusScoreUnitGroup", strongerUnits("BonusScore")}});
}
