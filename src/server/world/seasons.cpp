/*
 * Measures what players have reached in the seasonal events, pays what they claim and settles each
 * event when its season changes. The list EVENTS says where an event keeps its count, its claims
 * and its notes; claim() and keepUpWithEvents() both work from it. When the day has moved on, the
 * latter compares the old seasons with the new ones, pays rankings and shared goals, mails what
 * was earned but not claimed, and only then clears the counts. Progress on payments is not stored
 * but worked out from the recharges since the event began.
 */
#include "server/world/seasons.h"

#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/events/tier_activity.h"
#include "game/account/roster/net_unit_info.h"
#include "game/account/server_clock.h"
#include "server/world/contests.h"
#include "server/world/offers.h"
#include "server/world/rankings.h"
#include "server/world/timetable.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"

#include <set>

using enum Feature;

// Whether it still runs on this day.
static bool isThere(const Season& season, int day) { return Realm::beginOf(day) < season.end; }

// The season is looked up only for an event that the offers list among the seasons; any other is
// refused as over.
void refuseUnlessOpen(const Turn& turn, const std::string& event)
{
    refuseUnless(offered("seasons").member(event) && isThere(turn.realm.season(event), turn.realm.day()),
                 PopupText::EVENT_OVER);
}

std::string seasonOf(const char* section)
{
    // An activity may name a season, so several can share one. Without that, its own name is tried
    // among the seasons, and what is found nowhere follows EachDay.
    const Authored* offer = offered("activities").member(section);
    const Authored* season = offer ? offer->member("season") : nullptr;
    if (season) return season->word;
    return offered("seasons").member(section) ? section : "EachDay";
}

// ---- progress that no record counts, in the unit of the steps

static std::vector<Row> recharges(const Account& me, const Date& since)
{
    std::vector<Row> found;
    // A recharge at the very moment of `since` counts. The rows come in the order of the table,
    // which need not be that of time.
    for (const auto& [id, recharge] : me.rows("DayShiftedGoldcoinRechargeList"))
        if (Date::parse(recharge.text("Createon")) >= since) found.push_back(recharge);
    return found;
}
static Date beginOf(const Json& event) { return Date::parse(event["Info"]["StartTime"].text()); }

int paidInAll(const Account& account)
{
    int sum = 0;
    for (const Row& recharge : recharges(account, {})) sum += recharge.number("Rmb");
    return sum;
}

static Json daysOfRecharge(const Account& me, const Date& since)
{
    // A set, so that several payments between two daily resets count as one day, and the days come
    // out in order.
    std::set<Date> days; // the end of each day with a payment
    for (const Row& recharge : recharges(me, since))
        days.insert(nextDailyReset(Date::parse(recharge.text("Createon"))));
    int longest = 0, run = 0;
    Date last;
    for (const Date& day : days) {
        // Payments on days 1, 2 and 4 give runs of 1, 2 and 1, so the longest is 2 and the current
        // one 1.
        run = day == last + Span::ofDays(1) ? run + 1 : 1;
        longest = std::max(longest, run);
        last = day;
    }
    // The current run is the one that ends with the last payment. It does not fall to 0 when days
    // without payment follow.
    return object({{"LastMaxContinueDays", longest}, {"CurContinueDays", run}});
}
Json daysOfRecharge(const Realm& realm, const Account& account)
{
    // Starts from the season in the realm, while the progress functions below start from the
    // StartTime of the event they are given.
    return daysOfRecharge(account, Date::parse(Realm::dateAt(realm.season(seasonOf("DayContinueRecharge")).begin)));
}

// These functions have the signature of Seasonal::progress. The last argument is the step in
// question; this one needs no step, as it counts all payments since the event began.
static int timesPaid(const Account& me, const Json& event, int) { return int(recharges(me, beginOf(event)).size()); }
// Answers for one step: the sum itself if a single payment was exactly that much, otherwise 0.
// After payments of 6 and 30, step 30 gives 30 but step 36 gives 0, as payments are not added up.
static int paidAtOnce(const Account& me, const Json& event, int sum)
{
    const std::vector<Row> all = recharges(me, beginOf(event));
    return std::ranges::any_of(all, [=](const Row& recharge) { return recharge.number("Rmb") == sum; }) ? sum : 0;
}
static int daysPaid(const Account& me, const Json& event, int)
{
    // The longest run, not the current one, so that a goal once reached is not lost by a day
    // without payment.
    return daysOfRecharge(me, beginOf(event))["LastMaxContinueDays"].as<int>().value_or(0);
}
// As with paidAtOnce(), the answer is the step itself or 0. With a Counter of 3, two wins give 0
// and three give the group, whichever of the mission's stages they were won in.
static int stagesWon(const Account& me, const Json& event, int group)
{
    const auto mission = as<DailyStageMissionData>(rowOf(event["Missions"], "GroupId", group));
    const char* count = mission.IsByNight() ? "ActHardModeDayWinCount" : "ActNormalModeDayWinCount";
    int wins = 0;
    for (const auto& [id, row] : me.rows("PlayerStageInfo"))
        if (mission.CountsWinsOf(id)) wins += row.number(count);
    return wins >= mission.Counter ? group : 0;
}

// ---- stars: whoever has grown enough of them gets the prizes by mail, as often as the goal allows

static constexpr char STARS[] = "Stars";

// Posts what has become due and returns a table with a line for each goal, also for those not yet
// paid. What was paid is kept in the player's notes, so calling it again posts only what has been
// added since.
Json payForStars(const Realm& realm, Account& me, const Json& event)
{
    std::vector<NetUnitInfo> units;
    for (const auto& [id, row] : me.rows("PlayerUnitInfo")) units.push_back(as<NetUnitInfo>(row));
    std::vector<std::string> records;
    for (const Row& goal :
         rowsOf(event["Settings"], "SettingGroupId", event["Info"]["SettingGroupId"].as<int>().value_or(0))) {
        const auto wanted = as<UnitStarRewardSettingData>(goal);
        const auto count = std::ranges::count_if(units, [&](const auto& unit) { return wanted.Counts(unit); });
        const std::string key = goal.text("ReqStar") + " " + goal.text("ReqQty");
        // The note is named by stars and quantity, after the prefix by which beginAnew() finds and
        // clears it.
        const int before = me.notes.number(STARS + key);
        int given = before;
        // Units are not used up by a prize; each further one needs ReqQty more of them. With 5
        // units and a ReqQty of 2, the goals are 2, 4 and 6, so two prizes are due. If one was
        // paid before, only the second is posted.
        for (; given < goal.number("MaxRewardQty") && count >= (given + 1) * goal.number("ReqQty"); ++given)
            for (const Gift& gift : giftsOf(rowsOf(event["Prizes"], "GroupId", goal.number("PrizeGroupId"))))
                me.post(words("“UR养成”的奖励：星光闪闪的机甲！", "UR stars: what a sight! Here is your prize."), gift,
                        realm.date());
        if (given > before) me.notes.set(STARS + key, given);
        records.push_back(goal.text("SettingGroupId") + " " + key + " " + std::to_string(given));
    }
    return lines("SettingGroupId ReqStar ReqQty RewardedCount", records);
}

// ---- eggs: neighbours open some, too, so a goal of all may be reached while nobody looks

static void payForDraws(Realm& realm, const Json& event, int ofAll)
{
    for (const Account* one : realm.players()) {
        const Row* drawn = one->findNoted(TIMED_DRAW_EGG);
        // Whoever has drawn nothing gets nothing, not even for the goal of all.
        if (!drawn || drawn->number("RecordCounter") == 0) continue;
        // Fetched for writing only now, so that players without draws are not saved for nothing.
        Account& player = *realm.account(one->id);
        // Group 1 has the goals for the player's own draws, group 2 those for the draws of all.
        // The names made from them begin with the section, which is also the prefix of the event's
        // notes.
        for (const auto& [group, draws] : {std::pair(1, drawn->number("RecordCounter")), {2, ofAll}})
            keepUpWithGoals(
                realm, player, words("“扭蛋活动·冲榜”开够了数，这是奖励。", "A prize from Egg event: race!"),
                rowsOf(event["Bonus"], "GroupId", group), "DrawCount", "TimedDrawEgg" + std::to_string(group), draws);
    }
}
// For the event as it is today; keepUpWithEvents() calls the other one with the offer and the
// total of the season that has ended.
void payForDraws(Realm& realm) { payForDraws(realm, realm.activities()["TimedDrawEgg"], drawsOfAll(realm)); }

// ---- all that have something to count or to claim

namespace {
// Some defaults copy an earlier member: `required` is `key` and `notes` is `section` unless given.
// An event with a `key` must have a `feature`, as claim() and addUncollected() use it without a
// test.
struct Seasonal {
    const char* section;              // of the activities
    std::optional<Feature> feature{}; // that keeps the claims
    const char* key = nullptr;        // column that names the step; nullptr: nothing to claim
    const char* required = key;       // column with the goal of a step
    CountedDeed counted{};
    int (*progress)(const Account& me, const Json& event, int step) = nullptr; // when nothing is counted
    const char* notes = section;             // what the player's notes about it start with
    std::optional<RankingType> ranking = {}; // pays its places when the event ends
    TextName<> title = {};                   // of its tab, for the letter that brings what was not claimed there

    std::string season() const { return seasonOf(section); }
    int count(const Account& me) const
    {
        // A count kept in a record goes first; otherwise it is the RecordCounter beside the
        // claims. An event without such a record needs a feature before this may be called.
        if (counted.record) return me.about(counted.record).number(counted.field);
        const Row* noted = me.findNoted(*feature);
        return noted ? noted->number("RecordCounter") : 0;
    }
    bool isReached(const Account& me, const Json& event, const Row& step) const
    {
        // An own progress function is asked about this very step, while a count is the same for
        // all steps and only the goal differs.
        return (progress ? progress(me, event, step.number(key)) : count(me)) >= step.number(required);
    }
};

// Must stand above EVENTS, which reads it while it is being built at the start of the program.
const std::map<Feature, decltype(Seasonal::progress)> OWN_PROGRESS{
    {DAY_SINGLE_RECHARGE, paidAtOnce}, {DAY_CONTINUE_RECHARGE, daysPaid}, {DAILY_STAGE, stagesWon}};

// Events with a `key` can be claimed. The others are here so that their rankings are paid and
// their counts and notes cleared when the season changes.
const std::vector<Seasonal> EVENTS = [] {
    std::vector<Seasonal> all;
    for (const TierActivity& event : TierActivity::all()) {
        const auto own = OWN_PROGRESS.find(event.feature);
        all.push_back({.section = event.section,
                       .feature = event.feature,
                       .key = event.rules.key,
                       .required = event.rules.required,
                       .counted = event.counted,
                       .progress = own == OWN_PROGRESS.end() ? nullptr : own->second,
                       .title = event.title});
    }
    // Without `required` the id is also the goal: step 2 needs a second payment since the event
    // began.
    all.push_back({.section = "DayFirstRecharge",
                   .feature = DAY_FIRST_RECHARGE,
                   .key = "DayFirstRechargeId",
                   .progress = timesPaid,
                   .title = PanelTitleText::FIRST_RECHARGE_TODAY});
    all.push_back({"EventCollect", COLLECT});
    all.push_back({"EventPibocoinTreasure", PIBOCOIN_TREASURE});
    all.push_back({.section = "TimedDrawEgg",
                   .feature = TIMED_DRAW_EGG,
                   .counted = {"", CountedDeed::IN_ALL, "PibocoinTimedDrawEggCount"},
                   .ranking = RankingType::TimedDrawEggRank});
    all.push_back({"ComboGift"});
    // One event with two rankings, so it has two entries. Each has its own feature and its own
    // prefix for notes, and they are paid and cleared apart.
    all.push_back({.section = "SpecialEventStage",
                   .feature = SPECIAL_EVENT_ACC_DAMAGE,
                   .notes = "PaidAccDamage",
                   .ranking = RankingType::SpecialEventRank});
    all.push_back({.section = "SpecialEventStage",
                   .feature = SPECIAL_EVENT_MAX_DAMAGE,
                   .notes = "PaidHighDamage",
                   .ranking = RankingType::SpecialEventHighDamageRank});
    // Has neither feature nor key: its state is in the notes alone, and payForStars() brings the
    // prizes by mail.
    all.push_back({.section = "UnitStarReward", .notes = STARS});
    return all;
}();
}

static Json claim(Turn& turn, const Seasonal& event)
{
    refuseUnlessOpen(turn, event.season());
    const Json offer = turn.realm.activities()[event.section];
    refuseUnless(bool(offer), PopupText::EVENT_OVER);
    // The step comes from the request, so it counts only if the offer has prizes for it. They may
    // be several rows, and the first tells the goal for all of them.
    const int step = turn.number(event.key);
    const std::vector<Row> prizes = rowsOf(offer["Prizes"], event.key, step);
    refuseUnless(!prizes.empty() && event.isReached(turn.me, offer, prizes[0]));
    // Follows all the tests above, so a refusal there leaves no mark. addUncollected() reads the
    // same flag and leaves out what was claimed here.
    turn.me.mark(*event.feature, "RewardedFlag", step);
    return won(turn, giftsOf(prizes));
}

const Replies EVENT_CLAIMS = [] {
    Replies claims;
    // The replies keep references into EVENTS, which is const, so its elements stay where they
    // are. It must be built before this map.
    for (const Seasonal& event : EVENTS)
        if (event.key)
            claims[std::string("Activity reward") + event.section] = [&event](Turn& turn) {
                return claim(turn, event);
            };
    return claims;
}();

// ---- from season to season

static void addUncollected(std::vector<Row>& all, const Account& me, const Seasonal& event, const Json& offer,
                           const std::vector<Row>& prizes)
{
    const Row* noted = me.findNoted(*event.feature);
    // The claims are a list such as 1,3. If steps 1 to 3 of 4 are reached, only 2 is added.
    // Nothing is marked here: beginAnew() empties the list afterwards.
    const std::vector<std::string> taken = split(noted ? noted->text("RewardedFlag") : "", ",");
    for (const Row& prize : prizes)
        if (!std::ranges::count(taken, prize.text(event.key)) && event.isReached(me, offer, prize))
            all.push_back(prize);
}

void closeReturnEvent(const Realm& realm, Account& me)
{
    if (me.rows("PlayerOldHandReturnMissionInfo").empty()) return; // he was never away for long
    const Row status = me.about("PlayerOldHandStatusInfo");
    const std::string end = status.text("ValidPeriodEndTime");
    if (end.empty() || !realm.hasCome(end)) return;
    // The empty date also makes the next call return early, so nothing is sent twice. `status` is
    // a copy from before and still has the counts used below.
    me.record("PlayerOldHandStatusInfo").set("ValidPeriodEndTime", ""); // for good, even if the clock is set back
    std::vector<Row> earned;
    bool hasReachedAll = true;
    // Sorts each prize into what is owed and notes whether anything is missing. A prize already
    // taken is not owed, but its goal still counts towards having reached all.
    const auto add = [&](const Row& prize, bool isReached, bool isTaken) {
        if (isReached && !isTaken) earned.push_back(prize);
        hasReachedAll &= isReached;
    };
    const Json lists = realm.welcomeBack();
    const auto addSteps = [&](Feature feature, const char* list, const char* key, const char* required, int count) {
        const Row* noted = me.findNoted(feature);
        const std::vector<std::string> taken = split(noted ? noted->text("RewardedFlag") : "", ",");
        for (const Row& prize : rowsOf(lists[list]))
            add(prize, count >= prize.number(required), std::ranges::count(taken, prize.text(key)) > 0);
    };
    addSteps(OLD_HAND_LOGIN, "DayGift", "LoginDay", "LoginDay", status.number("LoginCount"));
    addSteps(OLD_HAND_PAYMENT, "Payment", "GroupId", "ReqMoney", status.number("PaymentCount"));
    for (const Row& prize : rowsOf(lists["MissionGift"])) {
        // A mission without a row counts as not reached, which also rules out the gift for
        // completing everything.
        const Row* mission = me.find("PlayerOldHandReturnMissionInfo", prize.number("MissionId"));
        add(prize, mission && mission->number("CurCount") > 0, mission && mission->number("Rewarded") > 0);
    }
    if (hasReachedAll && status.number("RewardedCompleteGift") == 0)
        for (const Row& prize : rowsOf(lists["CompleteGift"])) earned.push_back(prize);
    sendAll(realm, me,
            words("回归活动结束了。你挣到的这些奖励还没领，给你寄来了。",
                  "Your welcome-back event is over. You had earned this, but not collected it."),
            giftsOf(earned));
}

// Whether anything is counted or claimed.
static bool hasBegun(const Account& me, const Seasonal& event)
{
    // Looks in the three places that beginAnew() clears: claims and counter, the counted record,
    // and the notes. Lets the caller leave an account alone, and so unsaved, when there is nothing
    // to clear.
    const Row* noted = event.feature ? me.findNoted(*event.feature) : nullptr;
    if (noted && (!noted->text("RewardedFlag").empty() || noted->number("RecordCounter"))) return true;
    if (event.counted.record && me.about(event.counted.record).number(event.counted.field)) return true;
    const auto& notes = me.notes.values();
    // The notes are sorted by name, so those with the prefix stand together, and the search can
    // begin at the first and stop after the last.
    for (auto note = notes.lower_bound(event.notes); note != notes.end() && note->first.starts_with(event.notes);
         ++note)
        if (!note->second.empty()) return true;
    return false;
}

static void beginAnew(Account& me, const Seasonal& event)
{
    if (event.feature && me.findNoted(*event.feature)) {
        me.noted(*event.feature).set("RewardedFlag", "");
        me.noted(*event.feature).set("RecordCounter", 0);
    }
    if (event.counted.record) me.record(event.counted.record).set(event.counted.field, 0);
    // Goes through a copy, as set() changes the values. Notes are emptied rather than removed, and
    // hasBegun() takes an empty one for none.
    for (const auto& [note, value] : Row::Values(me.notes.values()))
        if (note.starts_with(event.notes)) me.notes.set(note, "");
}

void keepUpWithEvents(Realm& realm)
{
    // A day of 0 means that this world has not been through here before.
    const int before = realm.eventsDay, today = realm.day();
    if (before == today && !realm.seasons.empty()) return;
    // What one event's change needs for all players: the bounds of the old season, whether it was
    // still running when last looked at, and its offer with the prizes, fetched once.
    struct Change {
        const Seasonal* event;
        double since, until;
        bool wasThere;
        Json offer = {};
        std::vector<Row> prizes = {};
    };
    std::vector<Change> changes;
    for (const Seasonal& event : EVENTS) {
        // Worlds of older versions had no seasons. What they paid for recharges stays noted, as the recharges of the
        // present season may be among them.
        if (before == 0 && event.progress) continue;
        const Season last = realm.season(event.season(), before), now = realm.season(event.season(), today);
        // When a season runs out, it has the same begin but is no longer there: a change, with
        // wasThere true, that pays what is left. When the next one begins, that is a second
        // change, with wasThere false, and the unclaimed prizes are not sent again.
        const bool wasThere = before == 0 || isThere(last, before);
        if (last.begin != now.begin || wasThere != isThere(now, today))
            changes.push_back({&event, last.begin, last.end, wasThere});
    }
    realm.eventsDay = today; // not before each event has found its season in offers.yaml, or prizes would be lost
    const auto players = realm.players();
    std::set<int> all;
    for (const Account* player : players) all.insert(player->id);
    for (const Change& change : changes) { // before anybody's count is reset
        // Ranked by the day last handled, so that the places are those of the season that has
        // ended.
        if (before && change.event->ranking) sendRankingPrizes(realm, all, *change.event->ranking, before);
        if (before && change.event->feature == TIMED_DRAW_EGG)
            payForDraws(realm, realm.activities(before)["TimedDrawEgg"], drawsOfAll(realm, true));
    }
    // The offers of the old day: prizes and goals are those the players were working towards,
    // which today's offers may no longer have.
    const Json offers = realm.activities(before);
    for (const auto& [event, days] : offered("seasons").members) realm.seasons[event] = realm.season(event, today);
    for (Change& change : changes) {
        change.offer = offers[change.event->section];
        change.prizes = rowsOf(change.offer["Prizes"]);
    }
    for (const Account* player : players) {
        // Players are looked at through const pointers; calling this is what fetches one for
        // writing.
        const auto me = [&]() -> Account& { return *realm.account(player->id); }; // only those who change are saved
        std::vector<Row> earned;
        std::string titles;
        for (const auto& [event, since, until, wasThere, offer, prizes] : changes) {
            // Whoever was seen later has had his prizes already: the clock has been set back since.
            const bool tookPart = player->seen() >= since && (before == 0 || player->seen() < until);
            // Tells whether this event has added anything, so that the letter names only those
            // with prizes in it.
            const size_t held = earned.size();
            if (tookPart && wasThere && event->key) addUncollected(earned, *player, *event, offer, prizes);
            if (earned.size() > held) titles += (titles.empty() ? "" : words("、", ", ")) + say(event->title);
            // This compares pointers, not texts: the entry in EVENTS must use STARS itself, as
            // another string with the same letters might not match.
            if (tookPart && event->notes == STARS) payForStars(realm, me(), offer);
            // Comes after the two lines that pay, as it empties the claims and notes they read. It
            // is done for those who took no part as well, or old counts would go into the new
            // season.
            if (hasBegun(*player, *event)) beginAnew(me(), *event);
        }
        // One letter for all events that ended. The rows in `earned` are copies, so clearing the
        // counts has not touched them.
        if (!earned.empty())
            sendAll(
                realm, me(),
                format(words("活动结束了，你还有奖励没领：{0}。", "Over, with prizes that you had not collected: {0}."),
                       titles),
                giftsOf(earned));
    }
}
