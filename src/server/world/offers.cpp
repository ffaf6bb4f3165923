/*
 * Builds the replies about shops, news, prizes, guild events and activities. What is fixed stands
 * in offers.yaml, which is read once; a Teller turns its parts into JSON and fills in dates,
 * pictures and the entries whose turn it is. The methods of Realm then add what follows from the
 * clock, the rounds of the timetable and the tables of stages and items. Nothing is stored here:
 * the same time, settings and account give the same offer again. Dates rest on day(), beginOf()
 * and season(), so a change there moves the offers everywhere.
 */
#include "server/world/offers.h"

#include "engine/data/date.h"
#include "engine/device/files.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/tables/item_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "server/world/contests.h"
#include "server/world/guild_life.h"
#include "server/world/realm.h"
#include "server/world/timetable.h"

#include <cstring>

static const std::string GOODS = "ResourceType ResourceId Qty";
// That is three days back and two weeks ahead. Both move along with the clock, so offers that use
// them never run out.
static constexpr double BEGAN = -72, ENDS = 14 * 24; // hours from now, for everything without rounds or seasons

// ---- reading offers.yaml

const Authored& offered(std::string_view part)
{
    static constexpr const char* PATH = "content/server/offers.yaml";
    // Read at the first call and kept until the program ends, so callers may hold on to references
    // into it. An unreadable file counts as an empty text. If this throws, nothing is kept and the
    // next call reads the file again.
    static const std::shared_ptr<const AuthoredFile> FILE = [] {
        auto file = AuthoredFile::read(PATH, readFile(PATH).value_or(""));
        if (!file->problems.empty()) throw std::runtime_error(file->problems[0].full());
        return file;
    }();
    const Authored* found = FILE->root.member(part);
    if (!found) throw std::runtime_error(std::string(PATH) + " says nothing about " + std::string(part));
    return *found;
}

namespace {
// Turns parts of the file into parts of a reply. The head of the file explains marks such as <start>.
class Teller {
public:
    explicit Teller(const Realm& realm) : Teller(realm, realm.day()) {}
    // Without a season, parts run from BEGAN to ENDS and lists are read from their first entry.
    Teller(const Realm& realm, int day)
        : m_Realm(realm), m_Day(day), m_Start(realm.date(BEGAN)), m_End(realm.date(ENDS)),
          m_Pictures(realm.url("/pictures"))
    {
    }

    // A part that names a season is written with the dates and number of that season, and so is
    // all inside it, until an inner part names another one.
    Json tell(const Authored& part) const
    {
        const Authored* season = part.member("season");
        return season ? during(season->word).written(part) : written(part);
    }

private:
    Teller during(const std::string& event) const
    {
        // The change is made to a copy, so that parts beside this one keep their own dates. It
        // asks for the season on m_Day, which need not be today.
        const Season season = m_Realm.season(event, m_Day);
        Teller teller = *this;
        teller.m_Start = Realm::dateAt(season.begin);
        teller.m_End = Realm::dateAt(season.end);
        teller.m_Season = size_t(season.number);
        return teller;
    }
    // An entry of a list, which each season reads from another place on.
    const std::string& next(std::string_view list, size_t place = 0) const
    {
        // With 5 entries, season 7 starts at place 2 and goes round after the last one. The list
        // needs at least one entry, because its size is the divisor.
        const std::vector<Authored>& all = offered(list).items;
        return all[(place + m_Season) % all.size()].word;
    }

    Json written(const Authored& part) const
    {
        // The order of these checks matters: a table is a map as well, so its columns must be
        // looked for before it is taken for a record. A list in this position is one text in two
        // languages; lists of records have to be written as tables.
        if (part.form == Authored::Form::List) return text(part);
        if (part.member("columns")) return table(part);
        if (part.form == Authored::Form::Map) return record(part);
        // A plain 12 becomes a number, while a quoted "12" stays a text, for members that the game
        // reads as text.
        const std::optional<int> number = readNumber<int>(part.word);
        return number && !part.quoted ? Json(*number) : Json(filled(part.word));
    }
    std::string filled(std::string word) const
    {
        // Each mark is replaced once in a word, at its first place. The values are gathered on
        // each call, so the file needs its list of machines even if no word mentions <machine>.
        for (const auto& [mark, value] : {std::pair("<start>", &m_Start),
                                          {"<end>", &m_End},
                                          {"<machine>", &next("machines")},
                                          {"<pictures>", &m_Pictures}})
            if (const size_t at = word.find(mark); at != word.npos) word.replace(at, std::strlen(mark), *value);
        return word;
    }
    std::string text(const Authored& pair) const
    {
        // at() throws if one of the two languages is missing, rather than reading past the end.
        return filled(words(pair.items.at(0).word.c_str(), pair.items.at(1).word.c_str()));
    }
    std::vector<std::string> row(const Authored& line) const
    {
        // A line may have a season of its own: it is then a map with `season` and `row`, and the
        // marks in that row get the dates of this season instead of those of the table.
        if (const Authored* season = line.member("season")) return during(season->word).row(*line.member("row"));
        std::vector<std::string> cells;
        const auto add = [&](const Authored& part) {
            // A text in two languages becomes a single cell, whatever blanks it contains.
            if (part.form == Authored::Form::List) return cells.push_back(text(part));
            // Splits before it fills in the marks, so that a value with a blank in it remains one
            // cell and the later columns do not shift.
            for (const std::string& cell : split(part.word, " ")) cells.push_back(filled(cell));
        };
        // A line that is one plain text is its own only part; a line that is a list gives its
        // parts one after the other.
        if (line.form != Authored::Form::List) add(line);
        for (const Authored& part : line.items) add(part);
        return cells;
    }
    // "8 20000 x10" pays ten times the prize.
    static std::vector<std::string> stepRow(const std::string& step, const std::string& prize)
    {
        // "8 20000 x10" with the prize "ITEM 3035 5" gives the cells 8, 20000, ITEM, 3035 and 50.
        // The quantity must therefore be the last word of a prize. Without " x" the prize is paid
        // as it stands, and a factor or quantity that is no number throws.
        const size_t mark = step.find(" x");
        std::vector<std::string> cells = split(step.substr(0, mark) + " " + prize, " ");
        if (mark != step.npos)
            cells.back() =
                std::to_string(readNumber<int>(cells.back()).value() * readNumber<int>(step.substr(mark + 2)).value());
        return cells;
    }
    Json table(const Authored& part) const
    {
        std::vector<std::vector<std::string>> rows;
        // A table can have written rows, steps or both; the rows come first.
        if (const Authored* lines = part.member("rows"))
            for (const Authored& line : lines->items) rows.push_back(row(line));
        // Each step gives two rows, one for each of two prizes in turn. The number of rows so far
        // is the place in the list: with 5 prizes in season 1, the first step gets places 1 and 2,
        // the second 3 and 4, the third 0 and 1. Written rows above the steps shift this as well.
        if (const Authored* steps = part.member("steps"))
            for (const Authored& step : steps->items)
                for (int prize = 0; prize < 2; ++prize) rows.push_back(stepRow(step.word, next("prizes", rows.size())));
        // The colons lead to the helper for replies; without them the name would mean this method.
        return ::table(part.member("columns")->word, rows);
    }
    Json record(const Authored& part) const
    {
        Json made = object();
        for (const auto& [key, member] : part.members) {
            // tell() has already used it to choose the dates, and the game is not sent it.
            if (key == "season") continue;
            if (key != "banner") {
                // Goes through tell() instead of written(), so that a member can have a season of
                // its own.
                made.add(key, tell(member));
                continue;
            }
            // One `banner` in the file stands for three members of the reply: the time in which
            // the offer runs, and its picture.
            made.add("StartTime", m_Start);
            made.add("EndTime", m_End);
            made.add("ImgUrl", m_Pictures + "/" + member.word + ".png");
        }
        return made;
    }

    // Only a reference, so a Teller must not outlive its realm; here each one lasts for a single
    // reply.
    const Realm& m_Realm;
    int m_Day; // for which this is the offer
    // The number of the season, by which next() shifts its lists.
    size_t m_Season = 0;
    std::string m_Start, m_End, m_Pictures;
};
}

Json Realm::itemmall() const { return Teller(*this).tell(offered("itemmall")); }
Json Realm::itemmallGifts() const { return Teller(*this).tell(offered("itemmallGifts")); }
Json Realm::welcomeBack() const { return Teller(*this).tell(offered("welcomeBack")); }
// The same part that activities() sends along with the others, here on its own.
Json Realm::eventDrops() const { return Teller(*this).tell(*offered("activities").member("EventStageDrop")); }
Json Realm::news() const { return hasNews ? Teller(*this).tell(offered("news")) : nullptr; }

// ---- the exchange shops

// `count` goods from `first` on; after the last one it starts over. The same goods always have the same id.
static Json goodsOf(const Authored& shop, size_t first, size_t count)
{
    // With 10 goods, first 8 and count 4, the ids are 9, 10, 1 and 2, and OrderIndex runs from 1
    // to 4. The id is the place in the file, so inserting goods in the middle changes the ids of
    // those behind them; new ones belong at the end.
    const std::vector<Authored>& goods = shop.member("rows")->items;
    std::vector<std::string> rows;
    for (size_t place = 0; place < count; ++place) {
        const size_t next = (first + place) % goods.size();
        rows.push_back(std::to_string(next + 1) + " " + goods[next].word + " " + std::to_string(place + 1));
    }
    return lines("Id " + shop.member("columns")->word + " OrderIndex", rows);
}

Json goodsOf(std::string_view shop)
{
    // All goods with the same ids as on the pages that shops() shows. The shop must be one that
    // the file names.
    const Authored& whole = *offered("shops").member(shop);
    return goodsOf(whole, 0, whole.member("rows")->items.size());
}

Json Realm::shops(const Account& account) const
{
    Json all = object();
    for (const auto& [name, shop] : offered("shops").members) {
        // Each reset moves the shop on by one page, and so does each count in the note under its
        // name. With 6 shown, a ResetCount of 3 and a note of 1, the page starts at 18: of 20
        // goods it has the ids 19, 20 and 1 to 4. Before the first reset the sum can be -1, which
        // would become a huge place without the max below.
        const int deal = account.about("PlayerDailyInfo").number("ResetCount") - 1 + account.notes.number(name);
        const size_t shown = readNumber<size_t>(shop.member("shown")->word).value();
        all.add(name, goodsOf(shop, size_t(std::max(deal, 0)) * shown, shown));
    }
    return all;
}

// ---- what depends on the time

// The stages of a kind, in the order of the table.
static std::vector<int> stagesOf(StageType type)
{
    std::vector<int> ids;
    for (const Ref<StageInfo>& stage : StaticResManager::GetInfoList<StageInfo>())
        if (stage->stageType == type) ids.push_back(stage->stageId);
    return ids;
}

int Realm::stageOf(StageType type, size_t place)
{
    const std::vector<int> ids = stagesOf(type);
    // 0 if there are not that many stages of this kind.
    return place < ids.size() ? ids[place] : 0;
}

Json Realm::prizes(int best, const std::string& thing, int most) const
{
    // Without an amount of its own, the second prize is 200 times the first.
    if (most == 0) most = best * 200;
    std::vector<std::string> rows;
    // Two rows for each range of ranks. A best of 100 pays 100, 50, 33, 20 and 10. `thing` is a
    // type and an id, such as "ITEM 3035", as the columns need both. Its quantity stays at least
    // 1: a most of 3 gives 3, 1, 1, 1 and 1, though 3 / 5 is 0.
    for (const auto& [from, to, share] : {std::array{1, 1, 1}, {2, 2, 2}, {3, 3, 3}, {4, 10, 5}, {11, PAID_PLACES, 10}})
        for (const std::string& prize :
             {"PIBOCOIN 0 " + std::to_string(best / share), thing + " " + std::to_string(std::max(most / share, 1))})
            rows.push_back(std::to_string(from) + " " + std::to_string(to) + " " + prize);
    return lines("RankFrom RankTo " + GOODS, rows);
}

// ---- guilds

Json Realm::guildFront() const
{
    // The dates come from the round and not from the Teller: the front is open in phase 1,
    // GUILD_EVENT_ON, which ends where phase 2 begins.
    const Round round = roundOf("GuildFront", now());
    Json front = Teller(*this).tell(offered("guildFront"));
    front.add("StartTime", dateAt(round.begin(1)));
    front.add("EndTime", dateAt(round.begin(2)));
    return front;
}

// Six moons for small guilds, four for those in the middle, two for the strong ones.
Json Realm::guildWar() const
{
    const Round round = roundOf("GuildWar", now());
    std::vector<std::string> moons;
    // The cells are the id, rank, least and greatest strength and the group of prizes. The first
    // two ranks overlap: a strength of 80000 lies within both.
    for (int id = 1; id <= MOONS; ++id)
        moons.push_back(std::to_string(id) + (id <= 6    ? " 1 0 99999 1"
                                              : id <= 10 ? " 2 60000 249999 2"
                                                         : " 3 250000 0 3"));
    // Each end is the beginning of the next phase. Between the end of signing up and the start of
    // the war lies the drawing of lots.
    return object({
        {"XServerGuildWarEventDetail",
         object({{"EventInfo", object({{"Id", round.number},
                                       {"PlanetGroupId", 1},
                                       {"ApplyStartTime", dateAt(round.begin(SIGNING_UP))},
                                       {"ApplyEndTime", dateAt(round.begin(DRAWING_LOTS))},
                                       {"WarStartTime", dateAt(round.begin(WAR))},
                                       {"WarEndTime", dateAt(round.begin(PRIZES))}})}})},
        {"XServerGuildWarPlanetList", lines("Id Rank MinBattlePoint MaxBattlePoint RewardGroupId", moons)},
        {"XServerGuildWarRewardGroup", guildWarRewards(1)},
    });
}

// A war comes three times an hour, so its prize is no more than a few stages pay.
Json Realm::guildWarRewards(int group) const
{
    // The group multiplies each amount: group 3 gets 30, 120 and 18000. Each text ends with a
    // blank, since the number is put right behind it.
    const auto gift = [group](const char* what, int worth) { return what + std::to_string(worth * group); };
    return object(
        {{"Info", object({{"RewardGroupId", group}})},
         {"RewardList", lines(GOODS, {gift("PIBOCOIN 0 ", 10), gift("ITEM 3035 ", 40), gift("CASH 0 ", 6000)})}});
}

// ---- activities

static Json calendar(const Date& today)
{
    const Date first(today.year(), today.month(), 1);
    const std::vector<Authored>& gifts = offered("calendar").items;
    std::vector<std::string> days;
    // Runs until the date falls into the next month, so the length of each month and leap years
    // need no table.
    for (int day = 1; (first + Span::ofDays(day - 1)).month() == today.month(); ++day) {
        const std::string number = std::to_string(day);
        // Odd days get 2, 4 or 6 for VipLevelDouble (day 1 gives 2, day 3 gives 4, day 7 gives 2
        // again), even days 0. If the file has fewer gifts than the month has days, they start
        // over.
        days.push_back(number + " " + number + " " + (day % 2 ? std::to_string(1 + day % 6) : "0") + " " +
                       gifts[size_t(day - 1) % gifts.size()].word);
    }
    return lines("Id Day VipLevelDouble " + GOODS, days);
}

// All stages of these kinds are always open, except those with shards of the last machine: these open now and then. The
// last stage of each chapter pays more at times, so that there is one for everybody that is worth it.
Json Realm::eventStages() const
{
    const std::string start = date(BEGAN), end = date(ENDS);
    std::vector<std::vector<std::string>> rows;
    if (offered("seasons").member("DoublePay")) {
        // Stages get these rows only if offers.yaml has this season. Modes without stages are
        // passed over, as they have no last one.
        const Season pay = season("DoublePay");
        for (const Ref<ChapterInfo>& chapter : StaticResManager::GetInfoList<ChapterInfo>())
            for (const ChapterInfo::ChapterModeGroup& mode : chapter->stageModeArray) // by day and by night
                if (!mode.stageInfoArray.empty())
                    rows.push_back({std::to_string(mode.stageInfoArray.back()->stageId), dateAt(pay.begin),
                                    dateAt(pay.end), "1", "200", "0", "0"});
    }
    // Stages with odd ids also get 150 as ExtraCashModifier, the even ones 0.
    const auto open = [&](int stage, const std::string& from, const std::string& until) {
        rows.push_back({std::to_string(stage), from, until, "0", stage % 2 ? "150" : "0", "0", "0"});
    };
    constexpr int DIFFICULTIES = 3, ROUNDS = 12;
    std::vector<int> shards = stagesOf(StageType::CharShardStage);
    // The last three shard stages of the table are the guest, one for each difficulty; with fewer
    // stages it is all there are. They must be copied before they are cut from `shards`, or they
    // would be listed as always open too.
    const std::vector<int> guest(shards.end() - std::min(DIFFICULTIES, int(shards.size())), shards.end());
    shards.resize(shards.size() - guest.size());
    for (const auto& stages : {stagesOf(StageType::CashStage), shards, stagesOf(StageType::StarWarStage),
                               stagesOf(StageType::ChallengeStage)})
        for (int stage : stages) open(stage, start, end);

    // Lists the current visit and the eleven after it, so that the game knows them in advance.
    // Each lasts from phase 1 to the end of its round, and asking for the round at next() gives
    // the following one.
    Round visit = roundOf("EventStage", now());
    for (int round = 0; round < ROUNDS; ++round, visit = roundOf("EventStage", visit.next()))
        for (int stage : guest) open(stage, dateAt(visit.begin(1)), dateAt(visit.next()));
    return table(
        "EventStageId StartTime EndTime ExtraDropGroupId ExtraCashModifier ExtraExpModifier ExtraDropCountModifier",
        rows);
}

int Realm::day() const
{
    // Counts days that change at the daily reset, on a clock eight hours ahead of now(). beginOf()
    // is the inverse, so both must change together.
    const int day = int((now() + 8 * 3600 - GameConfig::DAILY_RESET_TIME) / 86400);
    // The events can be one day ahead, but no more: any other value is ignored, and once that day
    // has come the two agree again.
    return eventsDay == day + 1 ? eventsDay : day;
}
// 86400.0 keeps this in doubles; as an int the product would overflow from day 24856 on.
double Realm::beginOf(int day) { return day * 86400.0 - 8 * 3600 + GameConfig::DAILY_RESET_TIME; }

Season Realm::season(const std::string& event, int day) const
{
    // Looks at the beginning of the day, so that a season does not change in the middle of one.
    const double time = beginOf(day);
    const Round round = roundOf(event, time);
    // In a well-stocked world the next one follows at once; one that counts what was done today still lasts a day.
    Season season{round.number, round.begin(0), newbies ? round.begin(1) : round.next()};
    // A round whose first phase lasts one day is cut into days here: if round 10 began three days
    // before, this is season 13 and lasts for this day alone. As the number grows daily, the lists
    // of the file move on too.
    constexpr double DAY = 86400;
    if (!newbies && round.begin(1) - round.begin(0) == DAY)
        season = {round.number + int((time - round.begin(0)) / DAY), time, time + DAY};
    const auto known = seasons.find(event);
    // A season noted in `seasons` goes before the calculated one while it lasts, and also
    // afterwards if the calculated one ended no later. Otherwise the new one starts no earlier
    // than the noted one ended: after one that ended on day 20, a season from 15 to 25 begins on
    // 20, so that they do not overlap.
    if (known == seasons.end() || time < known->second.begin) return season;
    if (time < known->second.end || season.end <= known->second.end) return known->second;
    season.begin = std::max(season.begin, known->second.end); // offers.yaml has moved it
    return season;
}

const std::vector<StageType> Realm::COOP_KINDS{StageType::NetworkInfiniteStage, StageType::NetworkProtectStage,
                                               StageType::NetworkOccupyStage, StageType::NetworkTargetStage};

// Unless a kind is set, the kinds take turns by day: day 20001 leaves 1 and so gives the second
// one. Their order in COOP_KINDS decides which it is today.
int Realm::coopStage() const { return stageOf(coopType.value_or(COOP_KINDS[size_t(day()) % COOP_KINDS.size()])); }

// Items that are marked as finds of rooms take turns, so that each of them has its days.
std::vector<int> Realm::coopFinds() const
{
    constexpr size_t EACH_DAY = 2; // the card has room for them
    std::vector<int> all, today;
    for (const Ref<ItemInfo>& item : StaticResManager::GetInfoList<ItemInfo>())
        if (item->showCoop) all.push_back(item->itemInfoId);
    // Each day takes the next two: of 5 items, day 7 shows places 4 and 0. A single item is shown
    // once and not twice, and without items the loop does not run, so nothing is divided by zero.
    for (size_t place = 0; place < std::min(EACH_DAY, all.size()); ++place)
        today.push_back(all[(size_t(day()) * EACH_DAY + place) % all.size()]);
    return today;
}

static Json coopBattle(const Realm& realm, const Json& units)
{
    // Types and ids without quantities, since these are only shown.
    std::vector<std::string> prizes{"CASH 0", "ITEM 3016", "ITEM 3033"};
    for (int item : realm.coopFinds()) prizes.push_back("ITEM " + std::to_string(item));
    // Today is the time between two daily resets, not from midnight to midnight.
    const Date tomorrow = nextDailyReset(realm.clock());
    return object({{"Id", 1},
                   {"StageId", realm.coopStage()},
                   {"EventStartTime", realm.date(BEGAN)},
                   {"EventEndTime", realm.date(ENDS)},
                   {"TodayStartTime", (tomorrow - Span::ofDays(1)).text()},
                   {"TodayEndTime", tomorrow.text()},
                   {"ImgUrl", realm.url("/pictures/together.png")},
                   {"ServerIP", "127.0.0.1"},
                   {"TCPPort", realm.roomPort},
                   {"UDPPort", realm.roomActionPort},
                   {"BonusUnitGroup", units},
                   {"PrizeDisplay", lines("ResourceType ResourceId", prizes)}});
}

Json Realm::activities(int day) const
{
    // `day` decides only the seasons of what the file says. It is not passed to the parts that are
    // added below.
    Json all = Teller(*this, day).tell(offered("activities"));
    const Json units = strongerUnits("BonusDamage");
    // This relies on `night` sharing its content with `all`; with a copy, the reply would lack the
    // stage and the units. The stage id is a text here, but a number in the battle for rooms.
    if (Json night = all["SpecialEventStage"]) {
        night["SpecialEventSetting"].add("StageId", std::to_string(stageOf(StageType::SpecialEventStage)));
        night.add("BonusUnitGroup", units);
    }
    all.add("DayGift", calendar(clock()));
    all.add("EventStage", eventStages());
    all.add("CoopBattleEvent", coopBattle(*this, units));
    all.add("WorldBossDetail", worldBossOffer(*this));
    all.add("XServerBossEvent", crossBossOffer(*this));
    // The three parts of the war stand beside the other activities, not in a member of their own.
    addAll(all, guildWar());
    return all;
}
