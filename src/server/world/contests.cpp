/*
 * Runs the contests that go in rounds, from scoring and ranking to prizes, and builds the tables
 * that tell players about them. keepUpWithContests() is the way in: it pays for rounds that are
 * over, moves the account on to the running round, then does the same for the weekly season. A
 * player's progress lives in his notes, under names made by Contest::note(), and realm.closed
 * remembers which round was last paid for. Neighbours and strangers have no stored scores:
 * luckOf() derives them from code and round, so rankings come out the same however often they are
 * computed. Paying has to come before moving on, because the notes hold only two rounds.
 */
#include "server/world/contests.h"

#include "engine/text/format.h"
#include "game/core/config/game_config.h"
#include "game/tables/stages/stage_info.h"
#include "server/world/rankings.h"

// `fights` is the number of the phase in which fighting takes place; phases up to it count as the
// running round. With 0 `tries`, begin() leaves energy and best score alone.
static constexpr Contest CONTESTS[] = {
    // name, where, fights, tries, prize: small ones, since several rounds fit into an evening
    {"WorldBoss", StageType::WorldBossStage, 1, 0, 80, "世界首领这一场的名次奖励。",
     "Your prize for the last round of the world boss."},
    {"XServerBoss", StageType::XServerBossStage, 1, 3, 150, "跨服首领的名次奖励。",
     "Your prize for the cross-server boss."},
    {"FactionWar", StageType::FactionWarStage, 1, GameConfig::FACTION_WAR_MAX_ENERGY, 100, "上场阵营战的名次奖励。",
     "Your prize for the last Faction War."},
};

const Contest& contestOf(std::string_view name)
{
    // The name has to be one of those in CONTESTS, as the result of the search is dereferenced
    // directly.
    return *std::ranges::find_if(CONTESTS, [&](const Contest& contest) { return contest.name == name; });
}

void addTry(Turn& turn, const Contest& contest)
{
    // Phases before the fighting are accepted too, so a try can be added while a round is still
    // being prepared.
    refuseUnless(contest.round(turn.realm).phase <= contest.fights, Refusal::ROUND_OVER);
    giveUpFight(turn.realm, turn.me); // or the try would belong to the round before
    // This must follow giveUpFight(): when that begins a new round, it sets the energy to the
    // usual number of tries and would wipe out the added one.
    turn.me.notes.add(contest.note("Energy"), 1);
}

// How much of the fighting phase has passed: 0 before it, 1 after it. Neighbours' scores are
// scaled by this, so they grow while players fight.
double Contest::progress(const Realm& realm) const
{
    const Round now = round(realm);
    const double begin = now.begin(fights), end = now.begin(fights + 1);
    return std::clamp((realm.contestTime() - begin) / (end - begin), 0.0, 1.0);
}

std::vector<Gift> Contest::drops() const
{
    const auto* stage = StaticResManager::GetInfoByID<StageInfo>(Realm::stageOf(stages));
    return stage ? giftsOf(stage->rewardRandomItems) : std::vector<Gift>();
}

// A number from 0 to 99 that looks random but depends on nothing but the two arguments. The
// arithmetic is unsigned so that it may wrap around. Any change to the constants changes the
// scores, sides and guilds derived from it, also in the middle of a round.
int luckOf(int friendCode, int deed)
{
    uint32_t number = uint32_t(friendCode) * 2654435761u ^ uint32_t(deed) * 40503u;
    number = (number ^ number >> 15) * 2246822519u;
    return int((number ^ number >> 13) % 100);
}

// Side 1 or 2, drawn anew for each round. Since it is computed and not stored, pay() finds the
// same sides after the round as the rankings did during it.
int sideOf(int friendCode, int round) { return 1 + luckOf(friendCode, round) % 2; }

// ---- who stands where

static int neighbourScore(const Neighbour& one, int round, double progress)
{
    // Luck stays fixed for a round, so the score only rises with progress. At level 40 with a luck
    // of 35, half way through: 40 * (20 + 35) * 0.5 = 1100.
    return int(one.level * (20 + luckOf(one.friendCode, round)) * progress);
}

static Standings sorted(Standings all)
{
    // Whoever has no score has no place. The sort is stable, so equal scores keep the order in
    // which they were added, which puts neighbours before players.
    std::erase_if(all, [](const Standing& one) { return one.score <= 0; });
    std::ranges::stable_sort(all, std::greater(), &Standing::score);
    return all;
}

// The score in this round. Players who have begun the next one keep it as their last score, as others may still be
// fighting in this round.
static int scoreOf(const Account& player, const Contest& contest, int round)
{
    if (player.notes.number(contest.note("Round")) == round) return player.notes.number(contest.note("Score"));
    // The notes reach back one round before the latest; for other rounds the score reads as 0.
    return player.notes.number(contest.note("LastRound")) == round ? player.notes.number(contest.note("LastScore")) : 0;
}

static Standings standingsAt(const Realm& realm, const Contest& contest, int round, double progress, int side)
{
    // Only neighbours depend on `progress`; players bring the scores they have really made.
    Standings all;
    for (const Neighbour& one : realm.neighbours())
        all.push_back({one.friendCode, neighbourScore(one, round, progress)});
    for (const Account* player : realm.players())
        all.push_back({player->friendCode(), scoreOf(*player, contest, round)});
    // Side 0 keeps everybody.
    if (side) std::erase_if(all, [&](const Standing& one) { return sideOf(one.friendCode, round) != side; });
    return sorted(std::move(all));
}

Standings standings(const Realm& realm, const Contest& contest, int side)
{
    return standingsAt(realm, contest, contest.round(realm).number, contest.progress(realm), side);
}

Standings lastStandings(const Realm& realm, const Contest& contest, int side)
{
    // A progress of 1 gives neighbours their full score, as that round is over.
    return standingsAt(realm, contest, contest.round(realm).number - 1, 1, side);
}

// Neighbours fight one round at once when the season begins, and one more each day.
static Standings seasonStandingsAt(const Realm& realm, int season, double rounds)
{
    Standings all;
    for (const Neighbour& one : realm.neighbours())
        all.push_back({one.friendCode, neighbourScore(one, season, rounds)});
    // The season score of somebody whose record still names another season belongs to that one, so
    // he is left out.
    for (const Account* player : realm.players())
        if (player->own("WorldBossSeasonId") == season)
            all.push_back({player->friendCode(), player->notes.number("WorldBossSeasonScore")});
    return sorted(std::move(all));
}

Standings seasonStandings(const Realm& realm)
{
    const Round season = roundOf("WorldBossSeason", realm.now());
    const Contest& boss = contestOf("WorldBoss");
    // True while the boss round that was running when the season began still goes on. Neighbours
    // then climb from 0 with its progress; later their first round counts in full.
    const bool isFirst = boss.round(realm).begin(0) <= season.begin(0);
    const double days = (realm.now() - season.begin(0)) / 86400;
    // Days count with their fraction: two and a half days into the season, neighbours have 3.5
    // rounds' worth of score.
    return seasonStandingsAt(realm, season.number, (isFirst ? boss.progress(realm) : 1) * (1 + days));
}

// Places count from 0 here, while prize tables count from 1; sendPrizes() makes up for the
// difference. The result is -1 for somebody without a place.
int placeIn(const Standings& standings, int friendCode)
{
    const auto found = std::ranges::find(standings, friendCode, &Standing::friendCode);
    return found == standings.end() ? -1 : int(found - standings.begin());
}

Json boardOf(const Realm& realm, const Standings& standings, int first)
{
    constexpr size_t SHOWN = 100; // enough for any list in the game
    Json places = Json::array();
    // `first` is the number shown for the first entry. It goes up only when a profile is found, so
    // entries without one leave no gap in the numbering.
    for (const Standing& one : standings) {
        if (places.size() == SHOWN) break;
        if (const Json profile = realm.profileOf(one.friendCode))
            places.append(realm.rank(profile, first++, one.score));
    }
    return places;
}

int serverOf(const Account& player) { return std::max(player.own("ServerId"), 1); }

// Foreign guilds are numbered by server, three each: 101 to 103 for server 1, up to 119 to 121 for
// server 7. NAMES below has one entry for each.
static constexpr int SERVERS = 7, GUILDS_OF_SERVER = 3, FIRST_FOREIGN_GUILD = 101, FIRST_STRANGER = 300'000'001;

std::string guildOfStrangers(int id)
{
    static constexpr const char* NAMES[SERVERS * GUILDS_OF_SERVER][2] = {
        {"盐路行", "Salt Road Crew"},  {"三更茶", "Midnight Tea"},    {"旧帆布", "Old Canvas"},
        {"铁算盘", "Iron Abacus"},     {"潮汐表", "Tide Table"},      {"慢半拍", "Half a Beat Late"},
        {"望山锚", "Hilltop Anchor"},  {"风筝线", "Kite String"},     {"七号码头", "Pier Seven"},
        {"炉边", "By the Forge"},      {"第九道折", "Ninth Crease"},  {"磨刀石", "Whetstones"},
        {"早班船", "First Boat Out"},  {"月背邮局", "Far Side Post"}, {"不打烊", "Never Closed"},
        {"雾里灯", "Lamp in the Fog"}, {"梯田会", "Terrace Folk"},    {"空船坞", "Empty Berth"},
        {"老缆绳", "Old Ropes"},       {"铜哨子", "Brass Whistle"},   {"借伞的人", "Borrowed Umbrellas"}};
    // The id must be at least FIRST_FOREIGN_GUILD, or the subtraction turns negative and the cast
    // makes a huge number of it. Ids past the last name start over.
    const auto& [chinese, english] = NAMES[size_t(id - FIRST_FOREIGN_GUILD) % std::size(NAMES)];
    return words(chinese, english);
}

std::string nameOfStranger(int id)
{
    static constexpr const char* NAMES[][2] = {{"罗恩", "Roen"},  {"沙夏", "Shaya"},  {"图拉", "Tura"},
                                               {"维卡", "Veka"},  {"莫林", "Morrin"}, {"贝洛", "Bello"},
                                               {"尤娜", "Yunna"}, {"卡什", "Kash"},   {"丹戈", "Dango"}};
    static constexpr const char* FORMS[][2] = {
        {"{0}", "{0}"},         {"老{0}", "Old {0}"},    {"{0}的猫", "{0}'s Cat"}, {"舵手{0}", "Helm {0}"},
        {"{0}不在", "Not {0}"}, {"半个{0}", "Half {0}"}, {"{0}九号", "{0} IX"},    {"大{0}", "Big {0}"}};
    // The name changes with each step and the form after every nine, so 9 names in 8 forms give
    // the 72 strangers different names. Place 10 takes name 1 and form 1: "Old Shaya".
    const size_t place = size_t(id - FIRST_STRANGER);
    const auto& [chinese, english] = NAMES[place % std::size(NAMES)];
    const auto& [inChinese, inEnglish] = FORMS[place / std::size(NAMES) % std::size(FORMS)];
    return format(words(inChinese, inEnglish), words(chinese, english));
}

// Rivals from other servers, computed on the spot and returned unsorted. Level and guild don't
// depend on the round, only the score does.
std::vector<Stranger> strangersAt(const Account& player, int round, double progress)
{
    constexpr int STRANGERS = 72;
    std::vector<Stranger> all;
    for (int place = 0; place < STRANGERS; ++place) {
        const int id = FIRST_STRANGER + place, level = 10 + luckOf(id, 0) / 2;
        // The offset runs from 0 to 5, which skips the player's own server. For server 3 the
        // results are 4, 5, 6, 7, 1 and 2, then 4 again.
        const int server = 1 + (serverOf(player) + place % (SERVERS - 1)) % SERVERS;
        // The same formula as in neighbourScore(), so both kinds of rivals are equally strong at
        // the same level.
        const int score = int(level * (20 + luckOf(id, round)) * progress);
        if (score > 0)
            all.push_back({server, id, level,
                           FIRST_FOREIGN_GUILD + (server - 1) * GUILDS_OF_SERVER + luckOf(id, 1) % GUILDS_OF_SERVER,
                           score});
    }
    return all;
}

// ---- from round to round

const std::vector<Gift> SEASON_PRIZE{{"CHAR_SHARD", 1064, 60}, {"PIBOCOIN", 0, 500}};

// Each row of `prizes` holds the first and last place it is for, then type, id and quantity. Every
// row that fits the place brings a letter of its own.
void sendPrizes(const Realm& realm, Account& account, const std::string& letter, const Json& prizes, int place,
                int percent)
{
    // Row 0 holds the names of the columns.
    for (size_t row = 1; row < prizes.size(); ++row) {
        const auto cell = [&](size_t column) { return readNumber<int>(prizes[row][column].text()).value_or(0); };
        if (place + 1 < cell(0) || place + 1 > cell(1)) continue;
        // The percentage is applied in whole numbers and rounds down: 25 pieces at 150 percent
        // become 37.
        account.post(letter, {prizes[row][2].text(), cell(3), cell(4) * percent / 100}, realm.date());
    }
}

void sendAll(const Realm& realm, Account& account, const std::string& letter, const std::vector<Gift>& gifts)
{
    // Gifts of the same type and id are added up first, so that several goals met at once bring
    // one letter for each thing, not one for each goal.
    std::map<std::pair<std::string, int>, int> things;
    for (const Gift& gift : gifts) things[{gift.type, gift.id}] += gift.qty;
    for (const auto& [thing, qty] : things) account.post(letter, {thing.first, thing.second, qty}, realm.date());
}

void sendGoals(const Realm& realm, Account& account, const std::string& letter, const std::vector<Row>& goals,
               const char* column, int before, int reached)
{
    std::vector<Row> met = goals;
    // Keeps goals above `before` and up to `reached`, both compared with the same column. Calls
    // that pass the last `reached` as the next `before` therefore pay each goal once: after 100, a
    // rise to 300 pays the goals at 200 and 300, not the one at 100.
    std::erase_if(met, [=](const Row& goal) { return goal.number(column) <= before || goal.number(column) > reached; });
    sendAll(realm, account, letter, giftsOf(met));
}

void keepUpWithGoals(const Realm& realm, Account& account, const std::string& letter, const std::vector<Row>& goals,
                     const char* column, const std::string& note, int reached)
{
    const int before = account.notes.number(note);
    if (reached <= before) return; // a clock that was set back undoes what neighbours have done
    sendGoals(realm, account, letter, goals, column, before, reached);
    // The note is what keeps goals from being paid again, so it has to move up whenever letters
    // were sent.
    account.notes.set(note, reached);
}

// What the guild has done together counts for each who fought: by its damage, and by his place in it, more for the
// three best guilds.
static void closeForGuild(const Realm& realm, Account& account, int round, const std::map<int, Standings>& guilds)
{
    const int code = account.own("FriendCode"), own = realm.guildOf(code);
    // 0 means that he is in no guild.
    if (!own) return;
    std::map<int, int> damage;
    for (const auto& [guild, members] : guilds)
        for (const Standing& one : members) damage[guild] += one.score;
    for (const Stranger& one : strangersAt(account, round, 1)) damage[one.guild] += one.score;
    // Counts the guilds with more damage; those with equal damage share a rank. Number 0 collects
    // the fighters without a guild and is no rival.
    const auto better =
        std::ranges::count_if(damage, [&](const auto& guild) { return guild.first && guild.second > damage[own]; });
    const Json offer = crossBossOffer(realm);
    const char* const MORE[] = {"GuildRankOneModifier", "GuildRankTwoModifier", "GuildRankThreeModifier"};
    // The modifiers are percentages. They sit in the same offer that players are shown, so what is
    // promised and what is paid agree.
    const int percent = better < 3 ? offer["EventInfo"][MORE[better]].as<int>().value_or(100) : 100;
    const std::string LETTER = words("跨服首领的公会奖励。", "What your guild has won from the cross-server boss.");
    // at() finds the guild because pay() calls this only for fighters with a score, and these are
    // in the standings that `guilds` was filled from.
    sendPrizes(realm, account, LETTER, offer["GuildRankRewardGroup"], placeIn(guilds.at(own), code), percent);

    // Starts from 0, as the damage is that of one round and the round is paid for once.
    sendGoals(realm, account, LETTER, rowsOf(offer["AccDamageRewardGroup"]), "AccDamage", 0, damage[own]);
}

bool Contest::isFoughtAt(int stage) const
{
    // An unknown stage belongs to no contest.
    const auto* info = StaticResManager::GetInfoByID<StageInfo>(stage);
    return info && info->stageType == stages;
}

// The round for which he has begun a fight that he has not reported yet; 0: none.
static int fightsFor(const Contest& contest, const Account& account)
{
    // The note still names the round of the fight, since begin() doesn't move an account on while
    // its fight is open.
    return account.battle && contest.isFoughtAt(account.stage) ? account.notes.number(contest.note("Round")) : 0;
}

// A fight may be reported for so long, then it counts as given up. The next round ends later than that, so there is
// never more than one round that waits for its last fights.
static bool isInTime(const Realm& realm, const Account& account)
{
    constexpr int LONGEST_FIGHT = 15; // minutes
    // The distance counts in both directions: when the clock is set back, a fight that seems to
    // lie far in the future must not hold up the prizes.
    return std::abs(int(realm.contestTime() / 60) - account.notes.number("FightMinute")) < LONGEST_FIGHT;
}

// Pays players for a round that is over.
static void pay(Realm& realm, const Contest& contest, int round, const std::vector<int>& players)
{
    std::vector<Account*> fighters;
    for (int id : players) {
        Account& account = *realm.account(id);
        if (fightsFor(contest, account) == round) account.battle = 0; // what he might still tell comes too late
        // Also for those without a score, or unpaidRounds() would list them again.
        account.notes.set(contest.note("Paid"), round);
        if (scoreOf(account, contest, round) > 0) fighters.push_back(&account);
    }
    if (fighters.empty()) return;
    const std::string_view name = contest.name;
    // Contests without sides put everybody on side 0, so the code below needs no second way.
    const auto sideAt = [&](int friendCode) { return name == "FactionWar" ? sideOf(friendCode, round) : 0; };
    std::map<int, Standings> sides, guilds;
    // The standings come sorted, so each list split off from them is sorted too and placeIn() can
    // be used on it.
    for (const Standing& one : standingsAt(realm, contest, round, 1, 0)) {
        sides[sideAt(one.friendCode)].push_back(one);
        if (name == "XServerBoss") guilds[realm.guildOf(one.friendCode)].push_back(one);
    }
    for (Account* account : fighters) {
        const int score = scoreOf(*account, contest, round), code = account->friendCode();
        int place = placeIn(sides[sideAt(code)], code);
        // Strangers are not in the standings, so each one with a higher score moves the player
        // down: place 3 with five better strangers becomes 8, which is the ninth.
        if (name == "XServerBoss")
            for (const Stranger& one : strangersAt(*account, round, 1)) place += one.score > score;
        sendPrizes(realm, *account, words(contest.chinese, contest.english), realm.prizes(contest.prize), place);
        if (name == "XServerBoss") closeForGuild(realm, *account, round, guilds);
    }
}

// The rounds that a player has come to and was not paid for, without the running one. His notes know two: the latest
// and the one before it, which has the larger number when the clock was set back.
static std::vector<int> unpaidRounds(const Contest& contest, const Account& player, int running)
{
    const auto note = [&](const char* what) { return player.notes.number(contest.note(what)); };
    const int latest = note("Round"), paid = note("Paid");
    if (latest == paid) return {};
    std::vector<int> rounds;
    // With Round 12, LastRound 11 and Paid 10, the result is 11 and 12, or 11 alone while 12 is
    // running.
    if (const int before = note("LastRound"); before && before != paid) rounds.push_back(before);
    if (latest != running) rounds.push_back(latest);
    return rounds;
}

// All at once, when the last fight that began in time is over: until then it may change everybody's place.
static void closeForAll(Realm& realm, const Contest& contest)
{
    const Round now = contest.round(realm);
    // With fighting in phase 1 of round 7: in phases 0 and 1, 7 is running and 6 is over; from
    // phase 2 on, nothing is running and 7 is over.
    const int running = now.phase <= contest.fights ? now.number : 0, over = running ? running - 1 : now.number;
    // This runs with every visit, so it stops here once the round was dealt with. Comparing for
    // equality lets it run again when the clock was set back.
    if (realm.closed[contest.name] == over) return;
    std::map<int, std::vector<int>> unpaid; // players by round
    for (const Account* player : realm.players())
        for (const int round : unpaidRounds(contest, *player, running)) unpaid[round].push_back(player->id);
    for (const auto& [round, players] : unpaid) {
        const auto isAwaited = [&](int id) {
            const Account& player = *std::as_const(realm).account(id);
            return fightsFor(contest, player) == round && isInTime(realm, player);
        };
        // Leaves `closed` as it is, so the next visit tries again. Rounds paid earlier in this
        // loop are noted with their players and don't come up twice.
        if (std::ranges::any_of(players, isAwaited)) return;
        pay(realm, contest, round, players);
    }
    realm.closed[contest.name] = over;
}

static void begin(const Realm& realm, const Contest& contest, Account& account)
{
    Row& notes = account.notes;
    const int now = contest.round(realm).number, before = notes.number(contest.note("Round"));
    // An open fight keeps the account in its old round, so that its result is still counted there.
    if (before == now || fightsFor(contest, account)) return;
    // The old round and score have to be copied before they are overwritten below; scoreOf() and
    // unpaidRounds() rely on the copies.
    notes.set(contest.note("LastRound"), before);
    notes.set(contest.note("LastScore"), notes.number(contest.note("Score")));
    notes.set(contest.note("Round"), now);
    notes.set(contest.note("Score"), 0);
    // The world boss stops here: its energy and best score last for the season and are reset by
    // closeSeasons().
    if (!contest.tries) return;
    notes.set(contest.note("MaxScore"), 0);
    notes.set(contest.note("Energy"), contest.tries);
}

// Of the world boss, and of all rankings that are paid once a week.
static void closeSeasons(Realm& realm, Account& visitor)
{
    const Round now = roundOf("WorldBossSeason", realm.now());
    const int season = now.number;
    std::vector<const Account*> players{&visitor};
    // The first visit after a season has changed goes through all players; later ones look at the
    // visitor only.
    if (std::exchange(realm.closed["WorldBossSeason"], season - 1) != season - 1) players = realm.players();
    std::vector<Account*> over;
    std::set<int> paid;
    for (const Account* player : players) {
        const int before = player->own("WorldBossSeasonId");
        // `begin` is when the player's own season began, counted back in whole weeks: with season
        // 10 running and him in 8, two weeks before this one.
        const double week = now.next() - now.begin(0), begin = now.begin(0) - (season - before) * week;
        if (before == season) continue;
        // Neither newcomers nor those who stayed away have been there last week, and the week in which somebody was
        // before the clock was set back is still to come. They begin this one when they come. So does whoever had his
        // prizes for the last one already, when the clock was ahead.
        const bool wasThere =
            before > 1 && before < season && player->seen() >= begin && player->notes.number("PaidSeason") != before;
        if (wasThere) paid.insert(player->id);
        // The visitor moves on to the new season even when he gets no prizes.
        if (wasThere || player == &visitor) over.push_back(realm.account(player->id));
    }
    std::map<int, int> leaders; // by season
    for (Account* account : over) {
        const int before = account->own("WorldBossSeasonId"), code = account->own("FriendCode");
        if (!paid.contains(account->id) || account->notes.number("WorldBossSeasonScore") <= 0) continue;
        // A full week gives neighbours 8 rounds, one at the start and one for each of 7 days. The
        // list can't be empty, as this player has a score in it himself. Leaders are looked up
        // once for each season.
        if (!leaders.contains(before)) leaders[before] = seasonStandingsAt(realm, before, 8).at(0).friendCode;
        for (const Gift& gift : leaders[before] == code ? SEASON_PRIZE : std::vector<Gift>())
            account->post(words("世界首领赛季第一名！", "You came first in the world boss season!"), gift,
                          realm.date());
    }
    if (!paid.empty()) sendRankingPrizes(realm, paid);
    // Resetting waits until now, because the standings and ranking prizes above need the old
    // season and scores of all players, not just of the one being paid.
    for (Account* account : over) {
        Row& player = account->record("PlayerInfo");
        // Must be read before the next line overwrites the season.
        if (paid.contains(account->id)) account->notes.set("PaidSeason", player.number("WorldBossSeasonId"));
        player.set("WorldBossSeasonId", season);
        player.set("WorldBossEnergy", player.number("MaxWorldBossEnergy"));
        account->notes.set("WorldBossSeasonScore", 0);
        account->notes.set("WorldBossMaxScore", 0);
    }
}

void keepUpWithContests(Realm& realm, Account& account)
{
    for (const Contest& contest : CONTESTS) {
        // Closing goes first: it pays for the round that begin() is about to push out of the
        // notes, and drops fights that are too late and would hold begin() back.
        closeForAll(realm, contest);
        begin(realm, contest, account);
    }
    closeSeasons(realm, account);
}

// Moves the account on without paying anybody. The fight has to be cleared first, as begin() does
// nothing while one is open.
void giveUpFight(const Realm& realm, Account& account)
{
    account.battle = 0;
    for (const Contest& contest : CONTESTS) begin(realm, contest, account);
}

// ---- what signing in tells of them

static const char* const STRONGER[] = {"1003 20", "1004 10", "1009 10", "1021 30", "1031 20"};
// `bonus` names the second column, since the tables for score and for damage differ in nothing
// else.
Json strongerUnits(const char* bonus)
{
    return lines(std::string("CharInfoId ") + bonus, {std::begin(STRONGER), std::end(STRONGER)});
}

int bonusOf(const std::vector<int>& units)
{
    int bonus = 0;
    // Uses the table that players are shown. A unit that appears twice counts once; 1003 and 1021
    // together give 20 + 30 = 50.
    for (const Row& stronger : rowsOf(strongerUnits("BonusScore")))
        if (std::ranges::count(units, stronger.number("CharInfoId"))) bonus += stronger.number("BonusScore");
    return bonus;
}

Json worldBossOffer(const Realm& realm)
{
    const Round season = roundOf("WorldBossSeason", realm.now());
    const Contest& boss = contestOf("WorldBoss");
    // It wakes every quarter of an hour. Players who don't look at it know its times for an hour; a screen has room for
    // no more of them.
    std::vector<std::vector<std::string>> hours;
    double now = realm.now();
    for (int round = 0; round < 5; ++round) {
        const Round next = roundOf(boss.name, now);
        // Takes five characters after the date and its separator, the hours and minutes, so it
        // depends on the layout that dateAt() writes.
        hours.push_back({realm.dateAt(next.begin(boss.fights)).substr(11, 5),
                         realm.dateAt(next.begin(boss.fights + 1)).substr(11, 5)});
        // Steps to the start of the following round, so the list begins with the current one and
        // has no gaps.
        now = next.next();
    }
    return object({{"SeasonDetail", object({{"Id", season.number},
                                            {"StartTime", realm.dateAt(season.begin(0))},
                                            {"EndTime", realm.dateAt(season.next())},
                                            {"BonusScoreUnitGroup", strongerUnits("BonusScore")}})},
                   {"TimeSlotDetail", table("StartTime EndTime", hours)}});
}

Json crossBossOffer(const Realm& realm)
{
    const Round round = contestOf("XServerBoss").round(realm);
    std::vector<std::string> goals;
    // Thresholds grow with the square, from 2000 to 288000, and both prizes of a goal carry the
    // same one. Goal 1 takes gifts 1 and 2: one ITEM 3033 and 5 PIBOCOIN. Goal 8 takes gifts 0 and
    // 1: 16000 CASH and two ITEM 3033.
    for (int goal = 1; goal <= 12; ++goal) { // each brings two of these, and later ones bring more
        const std::string gifts[] = {"CASH 0 " + std::to_string(2000 * goal),
                                     "ITEM 3033 " + std::to_string(1 + goal / 8),
                                     "PIBOCOIN 0 " + std::to_string(5 * goal), "ITEM 3016 " + std::to_string(2 * goal)};
        for (int prize = 0; prize < 2; ++prize)
            goals.push_back(std::to_string(goal * goal * 2000) + " " + gifts[size_t(goal + prize) % std::size(gifts)]);
    }
    // closeForGuild() reads the modifiers, AccDamageRewardGroup and GuildRankRewardGroup from here
    // by name, so renaming one or changing its columns also changes what is paid.
    return object({{"EventInfo", object({{"Id", round.number},
                                         {"StartTime", realm.dateAt(round.begin(1))},
                                         {"DieTime", realm.dateAt(round.begin(2))},
                                         {"EndTime", realm.dateAt(round.begin(3))},
                                         {"Name", "默潮 The Hush"},
                                         {"StageId", Realm::stageOf(StageType::XServerBossStage)},
                                         {"GuildRankOneModifier", 300},
                                         {"GuildRankTwoModifier", 200},
                                         {"GuildRankThreeModifier", 150}})},
                   {"DropRewardDetail", resources(contestOf("XServerBoss").drops())},
                   {"BonusUnitGroup", strongerUnits("BonusDamage")},
                   {"AccDamageRewardGroup", lines("AccDamage ResourceType ResourceId Qty", goals)},
                   {"SoloRankRewardGroup", realm.prizes(contestOf("XServerBoss").prize)},
                   {"GuildRankRewardGroup", realm.prizes(60)}});
}

// `account` may be null, which reads as not joined. Joining is noted with the number of the war,
// so it lapses by itself when the next one comes.
Json factionWarOffer(const Realm& realm, const Account* account)
{
    const Contest& contest = contestOf("FactionWar");
    const Round war = contest.round(realm);
    return object({{"Id", war.number},
                   {"PrepareTime", realm.dateAt(war.begin(0))},
                   {"StartTime", realm.dateAt(war.begin(1))},
                   {"EndTime", realm.dateAt(war.begin(2))},
                   {"NextPrepareTime", realm.dateAt(war.next())},
                   {"Joined", int(account && account->notes.number("FactionWarJoined") == war.number)},
                   {"StageIdA", Realm::stageOf(StageType::FactionWarStage)},
                   {"StageIdB", Realm::stageOf(StageType::FactionWarStage, 1)},
                   {"RewardSent", int(war.phase > contest.fights)},
                   {"BonusScoreUnitGroup", strongerUnits("BonusScore")}});
}
