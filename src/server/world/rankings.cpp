/*
 * Ranks the players of a realm together with its neighbours, and the guilds among themselves, and
 * pays prizes for places. The method name of a request becomes a ranking type, and standingsOf
 * turns a type into an ordered list of friend codes and scores. The replies, the prize letters,
 * the raid rank and the count of drawn eggs all read that list. Types with a row in BOARDS bring
 * their own score functions and prizes; the others use the ladder and the strength of teams.
 * Places count from 0, except that raidRankOf adds one.
 */
#include "server/world/rankings.h"

#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"
#include "server/world/contests.h"
#include "server/world/guild_life.h"
#include "server/world/seasons.h"
#include "server/world/timetable.h"
#include "texts/PanelTitleText.h"

namespace {
// One ranking. The score of neighbours comes from their level and a luck of 0 to 99, that of players from the account.
struct Board {
    RankingType type;
    int (*ofNeighbour)(int level, int luck);
    int (*ofPlayer)(const Account& account);
    int prize = 0; // Pibo coins for the first place; 0: none
    const char* thing = "CASH 0";
    int things = 0; // for the first place; 0: depends on `prize`
};
}

// Adds up to three per stage: the comparison gives 0 or 1, so a star field counts once however
// large its number is.
static int starsOf(const Account& account)
{
    int stars = 0;
    for (const auto& [id, stage] : account.rows("PlayerStageInfo"))
        for (const char* star : {"StarOne", "StarTwo", "StarThree"}) stars += stage.number(star) > 0;
    return stars;
}

// Older versions did not count them; there the history tells of the latest ones.
static int raidsWon(const Account& account)
{
    // A count of 0 looks the same as no count, so the history is asked then too. noteRaid stores
    // this result plus one: with 4 wins in the history and no count, the next win writes 5, and
    // from then on the history is not read.
    if (const int counted = account.notes.number("RaidsWon")) return counted;
    const auto raids = account.histories.find("Strikes");
    if (raids == account.histories.end()) return 0;
    return int(std::ranges::count_if(raids->second, [](const Json& raid) { return raid["WinSide"].as<int>() == 0; }));
}

// Damage in the special event: the best fight, or the sum.
template<Feature FEATURE>
static int eventDamage(const Account& account)
{
    const Row* note = account.findNoted(FEATURE);
    return note ? note->number("RewardedFlag") : 0;
}

// The names are template arguments so that each instance is a plain function that fits the pointer
// in Board. Such arguments must be named arrays with static storage, hence the constants below; a
// string literal would not compile here.
template<const char* RECORD, const char* FIELD>
static int numberOf(const Account& account)
{
    return account.about(RECORD).number(FIELD);
}
static constexpr char STATUS[] = "PlayerStatusInfo", PLAYER[] = "PlayerInfo", EGGS[] = "PibocoinDrawEggCount",
                      SEASON_EGGS[] = "PibocoinTimedDrawEggCount", WAVES[] = "FortressMaxWaveNum", LEVEL[] = "Level";

// Whole-number arithmetic runs from left to right: ExpeditionStrikeRank at level 41 and luck 99
// gives 41 / 2 = 20, times 99 = 1980, over 50 = 39. A score of 0 keeps a neighbour off the list,
// as with RmbRank below a luck of 40. In SpecialEventRank the sum is at least 2000 a level, while
// a best fight is at most 600 + 990 = 1590 a level, so no total is smaller than the fight that it
// contains.
static constexpr Board BOARDS[] = {
    {RankingType::DrawEggRank, [](int level, int luck) { return level + luck / 4; }, numberOf<STATUS, EGGS>, 300,
     "ITEM 3033", 10},
    {RankingType::FortressRank, [](int level, int luck) { return level / 4 + luck / 20; }, numberOf<STATUS, WAVES>, 300,
     "ITEM 3016", 60},
    {RankingType::RmbRank, [](int level, int luck) { return luck < 40 ? 0 : level * 6; },
     [](const Account& account) { return paidInAll(account) / 100; }, 500, "CHAR_SHARD 1062", 60},
    {RankingType::LevelRank, [](int level, int) { return level; }, numberOf<PLAYER, LEVEL>},
    {RankingType::StageStarRank, [](int level, int luck) { return level * 4 + luck / 10; }, starsOf},
    {RankingType::ExpeditionStrikeRank, [](int level, int luck) { return level / 2 * luck / 50; }, raidsWon},
    {RankingType::SpecialEventRank, [](int level, int luck) { return level * (2000 + 90 * luck); },
     eventDamage<Feature::SPECIAL_EVENT_ACC_DAMAGE>, 400, "ITEM 3075", 5},
    {RankingType::SpecialEventHighDamageRank, [](int level, int luck) { return level * (600 + 10 * luck); },
     eventDamage<Feature::SPECIAL_EVENT_MAX_DAMAGE>, 400, "ITEM 3075", 5},
    {RankingType::StarWarSpeedRank, [](int level, int luck) { return level < 16 ? 0 : 150 - level + luck / 2; },
     [](const Account& account) { return account.notes.number("FastestSortie"); }, 300, "ITEM 3030", 200},
    {RankingType::TimedDrawEggRank, [](int level, int luck) { return level + luck; }, numberOf<STATUS, SEASON_EGGS>,
     500, "CHAR_SHARD 1058", 60},
};

// The type must have a row in BOARDS, because the search result is used at once. It also goes into
// the luck, so one neighbour can stand high in one ranking and low in another.
static int scoreOf(const Neighbour& one, RankingType type)
{
    return std::ranges::find(BOARDS, type, &Board::type)->ofNeighbour(one.level, luckOf(one.friendCode, int(type)));
}

int vipLevelOf(const Neighbour& one)
{
    constexpr int COINS_FOR_A_YUAN = 10;
    // At level 40 and a luck of 40 or more the score is 240, which makes 2400 coins. The loop
    // takes the highest level that these reach, whatever the order of the table.
    const int coins = scoreOf(one, RankingType::RmbRank) * COINS_FOR_A_YUAN;
    int reached = 0;
    for (const Ref<VIPInfo>& level : StaticResManager::GetInfoList<VIPInfo>())
        if (coins >= level->reqAccGoldcoin) reached = std::max(reached, level->vipLevel);
    return reached;
}

// What a neighbour has reached so long after the event began. Each one's best fight is the first, at an hour of the
// first day that is his own; the sums grow until the event ends.
static int scoreSoFar(const Neighbour& one, RankingType type, const Season& event, double now)
{
    using enum RankingType;
    constexpr double DAY = 24 * 3600;
    const int score = scoreOf(one, type),
              first = type == SpecialEventRank ? scoreOf(one, SpecialEventHighDamageRank) : 0;
    // Both damage rankings use the luck of the best fight here, so a neighbour appears in them at
    // the same moment. A luck of 50 means 12 hours after the beginning.
    const double start = event.begin + DAY * luckOf(one.friendCode, int(SpecialEventHighDamageRank)) / 100;
    if (now < start) return 0;
    if (type == SpecialEventHighDamageRank) return score;
    // With a best fight of 11000 and a final sum of 65000, half of the remaining time gives 11000
    // + 27000 = 38000. The limit of 1.0 holds the sum at its final value once the event is over.
    return first + int((score - first) * std::min((now - start) / (event.end - start), 1.0));
}

// The section of the activities whose ranking this is; null for those that always run.
static const char* eventOf(RankingType type)
{
    using enum RankingType;
    if (type == TimedDrawEggRank) return "TimedDrawEgg";
    return type == SpecialEventRank || type == SpecialEventHighDamageRank ? "SpecialEventStage" : nullptr;
}

// At the end of an event it pays by what was reached in all.
static Standings boardOf(const Realm& realm, const Board& board, bool isAtEnd)
{
    Standings all;
    // Without an event the full scores of the neighbours count, so prizes at the end do not depend
    // on the minute at which they are sent.
    const char* event = isAtEnd ? nullptr : eventOf(board.type);
    const Season season = event ? realm.season(seasonOf(event)) : Season();
    for (const Neighbour& one : realm.neighbours())
        all.push_back(
            {one.friendCode, event ? scoreSoFar(one, board.type, season, realm.now()) : scoreOf(one, board.type)});
    for (const Account* player : realm.players()) all.push_back({player->friendCode(), board.ofPlayer(*player)});
    // Must come before the order is reversed below: a player without a victory in Star Sortie has
    // 0 seconds and would otherwise lead.
    std::erase_if(all, [](const Standing& one) { return one.score <= 0; });
    // Equal scores keep the order of insertion, neighbours before players. The reversal for Star
    // Sortie turns that round as well.
    std::ranges::stable_sort(all, std::greater(), &Standing::score);
    if (board.type == RankingType::StarWarSpeedRank) std::ranges::reverse(all); // the fewest seconds lead
    return all;
}

static Standings standingsOf(const Realm& realm, RankingType type, bool isAtEnd = false)
{
    if (const auto board = std::ranges::find(BOARDS, type, &Board::type); board != std::end(BOARDS))
        return boardOf(realm, *board, isAtEnd);
    Standings all; // by strength; the arena in the order of its ladder
    const bool isLadder = type == RankingType::PvpRank;
    // The ladder may hold codes that belong to nobody in the realm; they get no place.
    for (int code : realm.ladder)
        if (realm.neighbour(code) || realm.playerWith(code))
            all.push_back({code, realm.strengthOf(code, isLadder ? "Arena" : "")});
    if (!isLadder) std::ranges::stable_sort(all, std::greater(), &Standing::score);
    return all;
}

int drawsOfAll(const Realm& realm, bool isAtEnd)
{
    int draws = 0;
    for (const Standing& one : standingsOf(realm, RankingType::TimedDrawEggRank, isAtEnd)) draws += one.score;
    return draws;
}

// ---- guilds

static Json guildRanking(Turn& turn, RankingType type)
{
    // The pointers lead into the guilds of the realm, so no guild may be added or removed while
    // this list is in use.
    std::vector<std::pair<int, const Guild*>> all;
    for (const auto& [id, guild] : turn.realm.guilds) {
        int score = 0;
        if (type == RankingType::GBFRank)
            for (const auto& boss : guild.damage)
                for (const auto& [code, dealt] : boss) score += dealt;
        else
            score = powerOf(turn.realm, guild);
        if (score > 0) all.emplace_back(score, &guild);
    }
    std::ranges::stable_sort(all, std::greater(), &std::pair<int, const Guild*>::first);
    Json places = Json::array();
    Json reply = object();
    // Null for a player without a guild. No row matches then and the reply has no MyRank, as when
    // his guild has a score of 0.
    const Guild* own = turn.realm.guildOf(turn.me);
    int place = 0;
    for (const auto& [score, guild] : all) {
        Json row = guild->overview();
        row.add("RankInfo", object({{"Rank", place}, {"Score", score}}));
        places.append(row);
        if (guild == own)
            reply.add("MyRank", turn.realm.rank(turn.realm.profileOf(turn.me.own("FriendCode")), place, score));
        ++place;
    }
    reply.add("TopRank", places);
    return reply;
}

// ---- replies

static RankingType typeOf(const Turn& turn)
{
    // "getLevelRankPrize" loses "get" and then "Prize", which leaves "LevelRank", the same name
    // that "getLevelRank" gives. A name that is no ranking type is refused before the value is
    // used.
    std::string name = turn.method.substr(3);
    if (name.ends_with("Prize")) name.resize(name.size() - 5);
    const std::optional<int64_t> type = enumerationOf(RankingType()).valueOf(name);
    refuseUnless(type.has_value());
    return RankingType(*type);
}

static Json ranking(Turn& turn)
{
    const RankingType type = typeOf(turn);
    if (isOfGuilds(type)) return guildRanking(turn, type);
    const int code = turn.me.own("FriendCode");
    // Has to precede standingsOf, which reads the ladder for the arena and for rankings by
    // strength.
    turn.realm.placeOf(code); // adds him to the ladder if he is new
    const Standings all = standingsOf(turn.realm, type);
    Json reply = object({{"TopRank", boardOf(turn.realm, all)}});
    // The place is negative for a player who is not in the list, for example because his score is
    // 0.
    if (const int place = placeIn(all, code); place >= 0)
        reply.add("MyRank", turn.realm.rank(turn.realm.profileOf(code), place, all[size_t(place)].score));
    return reply;
}

// None for a ranking without prizes. The race for eggs pays with the machine that it is about on that day.
static Json prizesOf(const Realm& realm, RankingType type, int day)
{
    if (type == RankingType::PvpRank) return realm.prizes(500, "ITEM 3034", 600);
    const auto board = std::ranges::find(BOARDS, type, &Board::type);
    if (board == std::end(BOARDS) || !board->prize) return {};
    std::string thing = board->thing;
    // The last row of the day's event decides. On a day without one the thing from BOARDS stays.
    if (type == RankingType::TimedDrawEggRank)
        for (const Row& season : rowsOf(realm.activities(day)["TimedDrawEgg"]["Infos"]))
            thing = "CHAR_SHARD " + season.text("PromoteCharInfoId");
    return realm.prizes(board->prize, thing, board->things);
}

static Json rankingPrizes(Turn& turn)
{
    const Json prizes = prizesOf(turn.realm, typeOf(turn), turn.realm.day());
    refuseUnless(bool(prizes));
    return object({{"RankPrize", prizes}});
}

const Replies RANKING_REPLIES{
    {"Ranking *Prize", rankingPrizes},
    {"Ranking *Rank", ranking},
};

// For the letter with the prize.
static std::string titleOf(RankingType type)
{
    using enum RankingType;
    // Each ranking that pays prizes needs a case here, or its letter names no ranking.
    switch (type) {
    case PvpRank: return say(PanelTitleText::ARENA);
    case DrawEggRank: return say(PanelTitleText::EGG_RANKING);
    case FortressRank: return say(PanelTitleText::FORTRESS);
    case RmbRank: return say(PanelTitleText::RECHARGE_RANKING);
    case StarWarSpeedRank: return say(PanelTitleText::STAR_SORTIE);
    case TimedDrawEggRank: return say(PanelTitleText::EGG_EVENT_RACE);
    case SpecialEventRank: return words("活动前线累计伤害", "Event Front, total damage");
    case SpecialEventHighDamageRank: return words("活动前线单场伤害", "Event Front, best battle");
    default: return {};
    }
}

void sendRankingPrizes(Realm& realm, const std::set<int>& players, RankingType type, int day)
{
    const Json prizes = prizesOf(realm, type, day);
    int place = 0;
    // The standings are a copy, so sending prizes cannot disturb the loop. Neighbours take up
    // places too: a player behind two of them gets the prize for place 2, counted from 0. The set
    // holds account ids, each of which must belong to a player of the realm.
    for (const Standing& one : standingsOf(realm, type, true)) {
        if (place == Realm::PAID_PLACES) break;
        if (players.contains(Account::idOf(one.friendCode)))
            sendPrizes(realm, *realm.playerWith(one.friendCode),
                       format(words("排行榜的名次奖励：{0}。", "Your ranking prize: {0}."), titleOf(type)), prizes,
                       place);
        ++place;
    }
}

void sendRankingPrizes(Realm& realm, const std::set<int>& players)
{
    // The arena has no row in BOARDS, so the loop below would miss it.
    sendRankingPrizes(realm, players, RankingType::PvpRank, realm.day());
    using enum RankingType;
    for (const Board& board : BOARDS) // those of events pay when their event ends
        if (board.prize && board.type != TimedDrawEggRank && board.type != SpecialEventRank &&
            board.type != SpecialEventHighDamageRank)
            sendRankingPrizes(realm, players, board.type, realm.day());
}

// When the weekly prizes come; see closeSeasons.
static std::string payDay(const Realm& realm)
{
    constexpr const char* DAYS[][2] = {{"四", "Thursday"}, {"五", "Friday"},  {"六", "Saturday"}, {"日", "Sunday"},
                                       {"一", "Monday"},   {"二", "Tuesday"}, {"三", "Wednesday"}}; // as 1970 began
    constexpr double DAY = 24 * 3600, CHINA = 8 * 3600;
    // Day 0 was a Thursday: day 20000 leaves 1 when divided by 7, a Friday. Without the eight
    // hours, 03:00 in China would still fall on the day before.
    const auto& [chinese, english] = DAYS[int((roundOf("WorldBossSeason", realm.now()).next() + CHINA) / DAY) % 7];
    return format(words("每周{0}3点按名次结算，奖励邮件送到。", "Sent by mail each {0} at 03:00, by your place then."),
                  words(chinese, english));
}

Json rankingSettings(const Realm& realm)
{
    using enum RankingType;
    std::vector<Json> settings;
    for (RankingType type : {PvpRank, LevelRank, BattlePointRank, StageStarRank, FortressRank, DrawEggRank, RmbRank,
                             GBFRank, GuildBattlePointRank, StarWarSpeedRank}) {
        // BattlePointRank and the two guild rankings have no row in BOARDS, so they are shown
        // without a prize button.
        const auto board = std::ranges::find(BOARDS, type, &Board::type);
        const bool hasPrizes = type == PvpRank || (board != std::end(BOARDS) && board->prize);
        settings.push_back(object({{"RankingType", nameOf(type)}, {"IsDisplay", true}, {"PrizeButton", hasPrizes}}));
        if (hasPrizes) settings.back().add("PrizeTitle", payDay(realm));
    }
    return object({{"RankSettingList", list(settings)}});
}

int raidRankOf(const Realm& realm, const Account& account)
{
    const Standings all = standingsOf(realm, RankingType::ExpeditionStrikeRank);
    const int place = placeIn(all, account.own("FriendCode"));
    // A player without a win comes after everybody who has one: with 59 in the list he is number
    // 60.
    return 1 + (place < 0 ? int(all.size()) : place);
}

void noteRaid(Account& account) { account.notes.set("RaidsWon", raidsWon(account) + 1); }

void noteSortie(Account& account, int seconds)
{
    const int fastest = account.notes.number("FastestSortie");
    // Since 0 stands for no victory yet, a time of 0 or less is not kept. The first real time is
    // taken as it is, later ones if they are faster.
    if (seconds > 0 && (!fastest || seconds < fastest)) account.notes.set("FastestSortie", seconds);
}
