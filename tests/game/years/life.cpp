/*
 * Lets a crowd of made-up players live through the seasons of a server that runs inside the test,
 * and holds laws against what happens to them. One player at a time is signed in as m_Me. For each
 * of his commands isDone() works out what he should own from what he had, gained and paid, and
 * compares that with his account on the server. Letters, contest places, events and dots are
 * checked along the way. What is known of a player, such as counts, owed prizes and refusals,
 * stays with him in m_People until his next visit. A broken law is reported with the seed and his
 * latest deeds.
 */
#include "life.h"

#include "engine/object/single.h"
#include "engine/render/image.h"
#include "engine/text/number.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/event_marks.h"
#include "game/account/events/event_records.h"
#include "game/account/events/return_tracks.h"
#include "game/account/events/tier_activity.h"
#include "game/account/mission_progress.h"
#include "game/account/roster/improvements.h"
#include "game/account/server_clock.h"
#include "game/account/shop_records.h"
#include "game/hub/hub_dots.h"
#include "game/net/guild_manager.h"
#include "game/prizes/guild_prizes.h"
#include "game/tables/cost_groups.h"
#include "game/tables/gift_info.h"
#include "game/tables/item_info.h"
#include "game/tables/mission_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

#include <cmath>
#include <cstdlib>

DESCRIBE(Dialog) {}

// ---- the laws

static std::string differences(const Things& is, const Things& should)
{
    std::string all;
    // The sum serves to visit the things of both sides; its numbers aren't used. A thing that one
    // side lacks counts as 0 there, so 5 held against 7 expected gives "5 instead of 7", and a
    // thing held against nothing expected is reported too.
    Things both = is;
    both += should;
    for (const auto& [thing, sum] : both) {
        const auto of = [&](const Things& things) { return things.contains(thing) ? things.at(thing) : 0; };
        if (of(is) != of(should))
            all += "\n  " + thing + ": " + std::to_string(of(is)) + " instead of " + std::to_string(of(should));
    }
    return all;
}

// What a player owns is what he got less what he paid, and nobody else changes it.
void Life::ownsWhatHeGot(const Things& expected)
{
    if (const std::string wrong = differences(me().owned, expected); !wrong.empty())
        broken("He owns what he got less what he paid", wrong);
    // A debt that was also expected would pass the comparison above, so negative numbers are
    // looked for on their own.
    for (const auto& [thing, qty] : me().owned)
        if (qty < 0) broken("Nobody owes anything", thing);
}

// Nothing that was paid for, or written in a letter, is missing.
void Life::getsWhatWasPromised(const Things& got, const Things& promised)
{
    if (const std::string wrong = differences(got, promised); !wrong.empty())
        broken("He gets what the card has promised", wrong);
}

// Each prize comes once ...
void Life::isFirst(const std::string& prize)
{
    // insert() tells whether the name is new. A prize that comes back with each season has to
    // carry the season in its name, or its second season would be taken for a second payment.
    if (!me().taken.insert(prize).second) broken("Each prize comes once", prize);
}

// ... and to the right one: a round of a contest pays the places that the players' own scores give.
void Life::isPlacedRight(Somebody& one, const std::string& contest, int prize)
{
    auto& rounds = m_Scores[contest];
    // Searched from the newest round backwards: the prize is held against the latest round in
    // which he has a score, and later ones that he missed are passed over.
    const auto fought = std::ranges::find_if(rounds.rbegin(), rounds.rend(),
                                             [&](const auto& round) { return round.second.contains(one.id); });
    if (fought == rounds.rend()) return broken("A prize goes to who has fought for it", one.name + ", " + contest);
    const int number = fought->first;
    // The faction war gives places within a side. The other contests have no sides, so everybody
    // gets 0 and competes with all.
    const auto sideOfOne = [&](int id) {
        return contest == "FactionWar" ? sideOf(server.realm.account(id)->friendCode(), number) : 0;
    };
    int place = 1;
    // His place is one more than the number of players on his side with a higher score. Scores of
    // 900, 700 and 700 give the places 1, 2 and 2.
    for (const auto& [id, score] : fought->second)
        place += score > fought->second.at(one.id) && sideOfOne(id) == sideOfOne(one.id);
    const int first = contest == "WorldBoss" ? 80 : contest == "XServerBoss" ? 150 : 100;
    // The first prize is divided by the place for the first three, by 5 down to place 10 and by 10
    // after that. From 80 the places 1, 2 and 3 get 80, 40 and 26, the fourth gets 16 and the
    // eleventh 8; fractions are dropped.
    const int share = place <= 3 ? place : place <= 10 ? 5 : 10;
    const std::string round = contest + " " + std::to_string(number);
    if (prize != first / share)
        broken("Each place has its own prize",
               one.name + " has " + std::to_string(prize) + " for place " + std::to_string(place) + " of " + round);
    if (!one.taken.insert(round).second) broken("Each prize comes once", one.name + ", " + round);
    // The side belongs to the key, because each side of a faction war has its own first three.
    if (place <= 3) isOnlyWinner(one, round + " " + std::to_string(sideOfOne(one.id)) + " " + std::to_string(place));
}
void Life::isOnlyWinner(const Somebody& one, const std::string& place)
{
    // try_emplace() keeps the name that came first, so the report can name both who were paid.
    const auto [winner, isNew] = m_Winners.try_emplace(place, one.name);
    if (!isNew) broken("Each place has one winner", place + " is paid to " + winner->second + " and to " + one.name);
}

// Every season begins clean: an event counts what the player did since it began, and nothing else.
void Life::beginsClean()
{
    for (const Event& event : events()) {
        // An event whose deed isn't counted here has an empty text. One that began before he first
        // came is left out too, because his own counts reach no further back.
        if (!*event.what || event.start < me().cameFirst) continue;
        const int sum = me().did(event.what, event.start);
        if (sum != event.count)
            broken("An event counts what he did since it began",
                   event.name + std::string(": ") + std::to_string(event.count) + " instead of " + std::to_string(sum));
    }
}

int Life::Somebody::did(const std::string& what, double since) const
{
    int sum = 0;
    // A deed at the very moment when an event begins belongs to it.
    for (const Count& one : counts)
        if (one.what == what && one.time >= since) sum += one.much;
    return sum;
}

// What he could have taken when an event ended comes by mail, and nothing else.
void Life::getsWhatHeLeft()
{
    Things left;
    // Walks through a copy, because entries are erased from the original on the way. An event that
    // hasn't ended yet keeps its entry for a later visit.
    for (const auto& [event, owed] : std::map(me().owed)) {
        if (owed.first > server.realm.now()) continue;
        left += owed.second;
        me().owed.erase(event);
    }
    if (const std::string wrong = differences(me().mailed, left); !wrong.empty())
        broken("What he has not taken of an event comes by mail", wrong);
    // readPost() has collected these since the last check, so it has to run before this method;
    // emptied here, or the next check would count them again.
    me().mailed.clear();
}

// Every dot leads to something that can be claimed or done, as long as it is lit.
void Life::followDots()
{
    const auto mustLead = [this](const char* name, bool isDone) {
        if (!isDone) broken("A dot leads to something that can be done", name);
        return isDone;
    };
    // An event with a dot but no open prize breaks the law at once. Not every open prize is taken:
    // what chance() leaves over has to come by mail later, which getsWhatHeLeft() checks.
    for (const Event& event : events())
        if (event.hasDot && mustLead(event.name, !event.open.empty()) && chance(70))
            for (const PrizeTier& tier : event.open) mustLead(event.name, event.take(tier.GroupId));
    // A dot may need several steps before it goes out, so it is asked again before each one. A
    // step that fails is reported and ends the loop; the number of steps is limited, as a dot may
    // stay lit for long. All the work is in the condition.
    for (const Dot& dot : dots())
        for (int steps = any(30); steps > 0 && dot.isLit() && mustLead(dot.name, dot.follow()); --steps) {
        }
}

// What a screen offers works sooner or later.
void Life::isNotRefusedForEver(const std::string& command, const std::string& outcome)
{
    // Both limits must be passed: more than three refusals in a row, and more than seven days
    // since the first of them. Refusals on days 0, 1, 2 and 8 are reported with the fourth, while
    // ten in one afternoon are not. A success in between forgets them all.
    constexpr int TIMES = 3, DAYS = 7;
    if (outcome == "ok") {
        me().refused.erase(command);
        return;
    }
    const auto [refused, isNew] = me().refused.try_emplace(command, 0, server.realm.now());
    auto& [times, since] = refused->second;
    if (++times > TIMES && server.realm.now() - since > DAYS * 86400.0)
        broken("Nobody is refused for ever", command + " " + outcome);
}

void Life::broken(const std::string& law, const std::string& why)
{
    std::string deeds;
    for (const std::string& deed : me().deeds) deeds += "\n  " + deed;
    // The failure is noted and the run goes on. The seed makes the same choices again, so it is
    // what is needed to repeat the case.
    ADD_FAILURE() << law << ": " << why << "\nSEED=" << setting("SEED", 7) << ", " << server.realm.date() << ", "
                  << me().name << " after" << deeds;
}

// ---- what the laws are held against

static const struct {
    const char *type, *table, *column; // a whole machine counts as one
} KINDS[] = {{"ITEM", "PlayerItemInfo", "Qty"},
             {"CHAR_SHARD", "PlayerUnitInfo", "ShardCount"},
             {"CHAR", "PlayerUnitInfo", ""},
             {"PILOT_SHARD", "PlayerPilotInfo", "ShardCount"},
             {"PILOT", "PlayerPilotInfo", ""},
             {"CAP_SHARD", "PlayerShipCaptainInfo", "ShardCount"},
             {"SHIP_CAPTAIN", "PlayerShipCaptainInfo", ""},
             {"SHIP", "PlayerShipInfo", ""}};
static const char* const COINS[] = {"CASH", "PIBOCOIN", "GOLDCOIN"};

// Energy and experience change with time and levels and stay out of it, as do drinks, which turn into energy at once.
static Things ownedBy(const Account& one)
{
    Things owned;
    for (const char* coin : COINS) owned[std::string(coin) + " 0"] = one.holds(coin);
    // The keys are the type, a blank and the id, such as "ITEM 3033"; coins have the id 0, as in
    // "CASH 0". Where a column is named, the row's number counts. Where it is empty, what he holds
    // is cut to 1, so a row for a machine that he doesn't have yet still gives 0.
    for (const auto& [type, table, column] : KINDS)
        for (const auto& [id, row] : one.rows(table))
            owned[std::string(type) + " " + std::to_string(id)] =
                *column ? row.number(column) : std::min(one.holds(type, id), 1);
    return owned;
}
// Strikes out of an expected sum what ownedBy() doesn't count. Cards and replies can name such
// things, and without this they would be missing from the account each time.
static void keepCounted(Things& things)
{
    std::erase_if(things, [](const auto& thing) {
        const std::string type = thing.first.substr(0, thing.first.find(' '));
        const auto* item =
            type == "ITEM" ? StaticResManager::GetInfoByID<ItemInfo>(std::stoi(thing.first.substr(5))) : nullptr;
        if (item && item->itemSubClass == ItemSubClass::CONSUMABLE_ENERGY) return true;
        return std::ranges::find(COINS, type) == std::end(COINS) &&
               std::ranges::none_of(KINDS, [&](const auto& kind) { return kind.type == type; });
    });
}

// Whoever has a machine already gets 30 of its shards.
static Things asGiven(const Things& promised, const Things& owned)
{
    Things given;
    for (const auto& [thing, qty] : promised) {
        const size_t blank = thing.find(' ');
        // The id keeps its blank in front, so that "CHAR_SHARD" and " 12" join to the key
        // "CHAR_SHARD 12".
        const std::string type = thing.substr(0, blank), id = thing.substr(blank);
        const char* shards = type == "CHAR"           ? "CHAR_SHARD"
                             : type == "PILOT"        ? "PILOT_SHARD"
                             : type == "SHIP_CAPTAIN" ? "CAP_SHARD"
                                                      : nullptr;
        const bool isOwned = owned.contains(thing) && owned.at(thing) > 0;
        if (!shards || qty == 0) {
            given[thing] += qty;
            continue;
        }
        // Three of machine 12 for somebody without it give the machine and 30 * 2 = 60 shards;
        // whoever has it gets 30 * 3 = 90 shards and no machine. One machine for a new owner gives
        // no shards, and the sum gets no entry for them.
        if (!isOwned) given[thing] = 1;
        if (const int more = isOwned ? qty : qty - 1) given[shards + id] += 30 * more;
    }
    return given;
}

// What a reply says that he has got.
static Things toldIn(const Json& member)
{
    static const std::set<std::string> LISTS{"Resources",
                                             "Reward",
                                             "Rewards",
                                             "RewardItemArray",
                                             "ConsumeItem",
                                             "FirstPassRewardItemArray",
                                             "LastHitRewardItemArray"};
    Things told;
    // Goes through the members of an object; any other kind of reply tells of no gain. An
    // automatic battle answers with a result for each run, which has lists of its own, so the
    // function calls itself for them and adds up the runs.
    for (size_t place = 0; place < member.size() && member.isObject(); ++place) {
        const std::string key = member.key(place);
        if (LISTS.contains(key))
            for (const Row& row : rowsOf(member[place]))
                told += of(row.text("ResourceType"), row.number("ResourceId"), row.number("Qty"));
        if (key == "RewardCash") told += cash(member[place].as<int>().value_or(0));
        if (key == "AutoResultArray")
            for (const Json& run : member[place]) told += toldIn(run);
    }
    return told;
}

// Sends one command and settles his books, win or lose. The gain is what the reply tells, or the
// card when the reply tells nothing; when both speak, they have to agree. After a refusal nothing
// is added or taken off, so the account must be as it was before.
bool Life::isDone(const std::shared_ptr<IHttpCommandBase>& command, const Deal& deal)
{
    noteDay();
    const std::string name = command->CtrlName() + " " + command->MethodName();
    const std::string outcome = send(command);
    if (Dialog::live()) Dialog::press(true);
    me().deeds.push_back(server.realm.date() + " " + name + " " + outcome);
    if (me().deeds.size() > 12) me().deeds.erase(me().deeds.begin());

    Things expected = me().owned;
    // The JSON begins at the first brace, and what stands before it is skipped. Without a brace
    // there is no gain to read and no score to note.
    const size_t begin = m_Reply.find('{');
    if (outcome == "ok" && begin != std::string::npos) {
        // Worked out before his things are read anew, because it depends on what he had before the
        // command whether a card brings a machine or its shards.
        const Things promised = asGiven(deal.card, me().owned);
        const Json reply = Json::parse(std::string_view(m_Reply).substr(begin))[command->MethodName()];
        Things told = toldIn(reply);
        if (!told.empty() && !promised.empty()) getsWhatWasPromised(told, promised);
        expected += told.empty() ? promised : told;
        noteScore(command->CtrlName(), command->MethodName(), reply);
    }
    if (chance(5)) server.play(m_Request); // the reply was lost, and the game asks again
    keepCounted(expected);
    // Read after the repeated request, so that a command which is carried out a second time shows
    // up as a difference.
    me().owned = ownedBy(mine());
    if (outcome == "ok") {
        for (auto& [thing, qty] : expected) {
            // Without a price, whatever has gone counts as paid: 500 expected and 380 held make
            // 120. With 510 held it is 0 and not -10, so a gain that nobody promised is still
            // found below. A price in the deal takes the place of this guess, and then the account
            // has to match it exactly.
            int paid = std::max(qty - me().owned[thing], 0);
            if (deal.price) paid = deal.price->contains(thing) ? deal.price->at(thing) : 0;
            qty -= paid;
            // What was paid is noted under the key of the thing itself, such as "CASH 0". events()
            // uses the same texts, so spending is held against the events that count it.
            if (paid) count(thing, paid);
        }
    }
    ownsWhatHeGot(expected);
    if (deal.isOffered) isNotRefusedForEver(name, outcome);
    readPost();
    return outcome == "ok";
}

bool Life::canPay(const Things& price) const
{
    return std::ranges::all_of(price, [this](const auto& thing) {
        // What he doesn't have counts as 0, so an empty price can always be paid.
        const auto held = m_Me->owned.find(thing.first);
        return thing.second <= (held == m_Me->owned.end() ? 0 : held->second);
    });
}

void Life::count(const std::string& what, int much) { me().counts.push_back({server.realm.now(), what, much}); }

// A fight counts for the round in which it began.
void Life::noteScore(const std::string& contest, const std::string& method, const Json& reply)
{
    if (contest != "WorldBoss" && contest != "XServerBoss" && contest != "FactionWar") return;
    // The round is kept with the player when a fight begins, and a score that comes later is added
    // to it, even if the next round has begun by then. One number serves all three contests, so a
    // fight's score has to come in before he begins one in another contest.
    if (reply["BattleRecordId"] || method.starts_with("Pay"))
        me().round = contestOf(contest).round(server.realm).number;
    if (const Json gain = reply["ScoreGain"]) m_Scores[contest][me().round][me().id] += gain.as<int>().value_or(0);
}

// Letters come to everybody at any time.
void Life::readPost()
{
    static const std::pair<const char*, std::string> CONTESTS[] = {
        {"WorldBoss", words("世界首领这一场的名次奖励。", "Your prize for the last round of the world boss.")},
        {"XServerBoss", words("跨服首领的名次奖励。", "Your prize for the cross-server boss.")},
        {"FactionWar", words("上场阵营战的名次奖励。", "Your prize for the last Faction War.")}};
    static const std::set<std::string> FIRST_PLACES{"ITEM 3033 10", "ITEM 3016 60", "ITEM 3030 200", "ITEM 3034 600"};
    // Goes through everybody's letters and not just those of the player who is signed in. The
    // number of the last letter read is kept, and upper_bound() starts right after it, so a letter
    // is judged once.
    for (Somebody& one : m_People) {
        const Account& account = *std::as_const(server.realm).account(one.id);
        const auto& letters = account.rows("PlayerMailInfo");
        for (auto letter = letters.upper_bound(one.letter); letter != letters.end(); ++letter) {
            one.letter = letter->first;
            const std::string text = letter->second.text("DescContent"), type = letter->second.text("ResourceType");
            const int id = letter->second.number("ResourceId"), qty = letter->second.number("Qty");
            // Prizes of events that are over are gathered here until the player signs in, when
            // getsWhatHeLeft() compares them with what he was owed.
            if (text.starts_with(words("活动结束", "Over, with"))) one.mailed += of(type, id, qty);
            for (const auto& [contest, prize] : CONTESTS)
                if (text == prize && type == "PIBOCOIN") isPlacedRight(one, contest, qty);
            if (text == words("“扭蛋活动·冲榜”开够了数，这是奖励。", "A prize from Egg event: race!")) {
                // What was reached at the end of a season is paid when the next one has begun.
                const double now = roundOf("TimedDrawEgg", server.realm.now()).begin(0);
                // Here now is the beginning of the present round, so one second earlier lies in
                // the round before. He must have opened an egg since that one began.
                if (!one.did("EGGS OF THE SEASON", roundOf("TimedDrawEgg", now - 1).begin(0)))
                    broken("A prize goes to who has earned it", one.name + " has opened no egg of this season");
            }
            if (!text.starts_with(words("排行榜的名次奖励", "Your ranking prize"))) continue;
            const std::string prize = type + " " + std::to_string(id) + " " + std::to_string(qty);
            // The week is part of the key, so the same prize can have a new winner in the next
            // week.
            if (FIRST_PLACES.contains(prize))
                isOnlyWinner(one, prize + " of week " +
                                      std::to_string(roundOf("WorldBossSeason", server.realm.now()).number));
            // Two rankings pay with a machine, at times with the same one, but not on the same day.
            if (type == "CHAR_SHARD" && qty == 60) isOnlyWinner(one, prize + " of " + letter->second.text("CreateOn"));
        }
    }
}

// ---- events and dots

std::vector<Life::Event> Life::events()
{
    // Leads from the deed that an event counts to the text under which count() notes it. An event
    // with a deed that isn't listed gets neither text nor number here, and beginsClean() passes it
    // over.
    static const std::map<std::string_view, const char*> COUNTS{
        {"PAYMENT", "MONEY"},      {"PIBOCOIN_CONSUME", "PIBOCOIN 0"}, {"CASH_CONSUME", "CASH 0"},
        {"DAILY_CHECK_IN", "DAY"}, {"PIBO_DRAWEGG_COUNT", "EGGS"},     {"PIBO_EXCHANGE_ENERGY_COUNT", "ENERGY"}};
// Makes an entry that claims a step with the event's own command. TAKE(DailyStage, GroupId) stands
// under "DailyStage", sends CmdActivityRewardDailyStage and puts the step into its GroupId; the
// field differs because some commands ask for a day or an id instead.
#define TAKE(name, field)                                                                                              \
    {                                                                                                                  \
#name, [this](int step, const std::string& season) {                                                          \
            using Command = CmdActivityReward##name;                                                                   \
            return claims<Command>(&DataOf<Command>::field, step, season);                                             \
        }        \
    }
    const std::map<std::string, std::function<bool(int step, const std::string& season)>> takes{
        TAKE(AccumulatePayment, GroupId), TAKE(AccumulatePibocoinUsage, GroupId),
        TAKE(AccumulateLogin, LoginDay),  TAKE(ActPibocoinDrawEgg, GroupId),
        TAKE(DaySingleRecharge, GroupId), TAKE(DayContinueRecharge, ContinueDays),
        TAKE(DailyPayment, GroupId),      TAKE(DailyPibocoinUsage, GroupId),
        TAKE(DailyCashUsage, GroupId),    TAKE(EnergyPurchase, GroupId),
        TAKE(DailyStage, GroupId),        TAKE(DayFirstRecharge, DayFirstRechargeId)};
    const auto takesLater = [this](const std::string& name) { // events without a command of their own
        return [=, this](int step, const std::string& season) {
            const auto which = [&](auto& take) { take.Section = name, take.GroupId = step; };
            if (!does<CmdActivityRewardTier>(which)) return false;
            // The season is the event's end time. It keeps the same step apart from the one in the
            // next season.
            isFirst(name + " " + std::to_string(step) + " " + season);
            return true;
        };
    };
    std::vector<Event> all;
    // The reference is good until the next add(), which may move the events in the vector, so an
    // event has to be filled in before another one is added.
    const auto add = [&](const char* name, const TimedActivity& event) -> Event& {
        // The dates are 8 hours ahead of the clock of the realm, so 08:00 in the table becomes
        // 00:00 here. Without this the counts and the owed prizes would be cut at the wrong
        // moment.
        const auto timeOf = [](const std::string& date) { return dateOrPast(date).toUnix() - 8 * 3600; };
        const auto own = takes.find(name);
        const auto take = own == takes.end() ? takesLater(name) : own->second;
        return all.emplace_back(Event{.name = name,
                                      .start = timeOf(event.StartTime),
                                      .end = timeOf(event.EndTime),
                                      .take = [=, season = event.EndTime](int step) { return take(step, season); }});
    };
    for (const TierActivity& activity : TierActivity::all()) {
        if (!activity.isRunning()) continue;
        Event& event = add(activity.section, *activity.data());
        event.hasDot = activity.hasPrize();
        if (const auto counted = COUNTS.find(activity.counted.deed); counted != COUNTS.end())
            event.what = counted->second, event.count = activity.progress({});
        // Open means reached and not yet claimed. followDots() takes from this list, and
        // noteOwed() writes down what is left of it.
        for (const PrizeTier& tier : activity.tiers())
            if (tier.Requirement <= activity.progress(tier) && !activity.isClaimed(tier)) event.open.push_back(tier);
    }
    if (const auto& first = state().DayFirstRechargeData; first && first->IsRunning()) {
        Event& event = add("DayFirstRecharge", *first);
        // This event has no tiers of its own, so its prize is put into a single one with a
        // requirement of 0. It can then be claimed and owed like the others.
        if (first->CanReward(state().DayShiftedGoldcoinRechargeDataList))
            event.open = {{first->DayFirstRechargeId, 0, {first->PrizeDatas.begin(), first->PrizeDatas.end()}}};
    }
    return all;
}

// Empty places in the table are skipped, and null comes back when nothing fits. What it points to
// stays in the table's hands.
template<class Info>
static const Info* firstThat(const auto& holds)
{
    const auto& all = StaticResManager::GetInfoList<Info>();
    const auto found = std::ranges::find_if(all, [&](const Ref<Info>& info) { return info && holds(*info); });
    return found == all.end() ? nullptr : found->get();
}

std::vector<Life::Dot> Life::dots()
{
    using namespace EventMarks;
    // Goes along with prizes that come back daily, so that today's claim isn't mistaken for a
    // repetition of yesterday's.
    const std::string day = std::to_string(server.realm.day());
    const auto isOpen = [](const auto& mission) { return canClaim(mission); };
    return {
        {"levelGifts", levelGifts,
         [this] {
             const auto* gift = firstThat<NewbieGiftInfo>(
                 [](const auto& gift) { return !account().IsNewbieGiftRewarded(gift.reqLevel); });
             return gift && claims<CmdActivityPickNewbieGift>(&ActivityPickNewbieGiftData::ReqLevel, gift->reqLevel);
         }},
        {"depositGifts", depositGifts,
         [this] {
             const auto* gift = firstThat<DepositGiftInfo>(
                 [](const auto& gift) { return !account().IsDepositGiftRewarded(gift.reqLevel); });
             return gift && claims<CmdActivityPickDepositGift>(&ActivityPickNewbieGiftData::ReqLevel, gift->reqLevel);
         }},
        {"inviteCode", inviteCode,
         [this] {
             for (const InviteCodeRecordData& goal : copyOf(state().InviteCodeRecordList))
                 if (goal.CanReward())
                     return bool(does<CmdRewardInviteCode>([&](auto& take) { take.InviteCodeInfoId = goal.Id; }));
             return false;
         }},
        {"permanentLogin", permanentLogin,
         [this] {
             const auto* gift = firstThat<PermanentLoginInfo>(
                 [](const auto& gift) { return !account().IsPermanentLoginRewarded(gift.day); });
             return gift && claims<CmdActivityRewardPermanentLogin>(&ActivityRewardPermanentLoginData::Day, gift->day);
         }},
        {"dailyVipGift", dailyVipGift,
         [this, day] {
             const auto* gift = firstThat<VIPInfo>([](const auto& vip) {
                 return !vip.dailyRewardItemArray.empty() && !account().IsDailyVipLevelGiftRewarded(vip.vipLevel);
             });
             return gift && claims<CmdActivityRewardDailyVipGift>(&ActivityRewardDailyVipGiftData::VipLevel,
                                                                  gift->vipLevel, day);
         }},
        {"supplyBox", supplyBox,
         [this] {
             return bool(does<CmdActivityStartSupplyBox>({}, {items(state().SupplyBoxData->ReqTicketItemId, 1)}));
         }},
        {"welcomeBack", [] { return welcomeBack().any(); },
         [this] {
             const WelcomeBack open = welcomeBack();
             const auto next = [](auto kind) { return *ReturnTrack::of(kind).next(); };
             // The end of this return serves as the season, so that the same steps can be claimed
             // again if he comes back another time. Missions go before days and days before
             // payments, one step for each call; next() is read without a check because the flag
             // says that something is open.
             const std::string since = account().oldHandStatusInfo.ValidPeriodEndTime;
             if (open.missions)
                 return claims<CmdOldHandRewardMission>(&OldHandRewardMissionData::MissionId,
                                                        next(ReturnTrack::MISSIONS).GroupId, since);
             if (open.days)
                 return claims<CmdOldHandRewardLogin>(&OldHandRewardLoginData::LoginDay,
                                                      next(ReturnTrack::DAYS).Requirement, since);
             if (open.payments)
                 return claims<CmdOldHandRewardPayment>(&OldHandRewardPaymentData::GroupId,
                                                        next(ReturnTrack::PAYMENTS).GroupId, since);
             return bool(does<CmdOldHandRewardCompleteGift>());
         }},
        {"missions", HubDots::Missions,
         [=, this] {
             // Main missions go first. If none is open, the lit dot has to come from a daily one,
             // so that one is used without a check; this is why the step may be taken only while
             // the dot is lit.
             if (const auto* mission = firstThat<MainMissionInfo>(isOpen))
                 return bool(does<CmdFinishMainMission>([&](auto& take) {
                     take.MissionGroupId = mission->missionGroupId, take.FinishProgress = currentStep(*mission);
                 }));
             const auto* mission = firstThat<DailyMissionInfo>(isOpen);
             const bool isOfTheDay = mission->missionResetType == MissionResetType::DAILY;
             // A daily mission can be claimed once a day, the others once until the next rise in
             // rank, and the last argument says which period is meant.
             return claims<CmdFinishDailyMission>(&FinishDailyMissionData::MissionId, mission->missionId,
                                                  isOfTheDay ? day : player().NextRankRaiseTime);
         }},
        {"sevenDays", HubDots::SevenDays,
         [=, this] {
             return claims<CmdFinishNewbieDailyMission>(&FinishDailyMissionData::MissionId,
                                                        firstThat<NewbieDailyMissionInfo>(isOpen)->missionId);
         }},
        {"calendar", [] { return account().statusInfo.CanPickDayGift(); },
         [this] {
             return bool(does<CmdActivityPickDayGift>(
                 [](auto& take) { take.Day = account().statusInfo.DayGiftPickCount + 1; }));
         }},
        {"presents", [] { return dateOrPast(today().OnlinePresentNextTime) <= serverTime(); },
         [this] { return bool(does<CmdActivityPickOnlinePresent>()); }},
        {"supplies", [this] { return server.realm.guildOf(player().FriendCode) && hasSupplyHome(); },
         [this] {
             for (const auto& run : copyOf(account().guildSupplyInfoGroup))
                 if (run->Received == 0 && dateOrPast(run->ArriveTime) <= serverTime())
                     return bool(
                         does<CmdGuildSupplyReceive>([&](auto& home) { home.SupplyTypeId = run->SupplyTypeId; },
                                                     {{}, items(GameConfig::GUILD_COIN_ITEM_ID, run->SupplyResource)}));
             return false;
         }},
        {"letters", [this] { return does<CmdGetMailDetail>() && account().mailGroup.GetNetObjectCount() > 0; },
         [this] {
             // The question whether this dot is lit has just fetched the letters, and the list
             // relies on that. All of them are taken with one command, so their contents are added
             // up to a single card.
             std::vector<int> ids;
             Things content;
             for (const auto& letter : account().mailGroup.GetNetObjectList()) {
                 ids.push_back(letter->Id);
                 content += of(letter->ResourceType, letter->ResourceId, letter->Qty);
             }
             return bool(does<CmdGetMailItem>([&](auto& take) { take.MailIdList = ids; }, {{}, content}));
         }},
        {"machines",
         [] {
             const HubDots::Roster units = HubDots::Units();
             return units.canUnlock || units.canImprove;
         },
         [this] { return improve(); }},
        {"pilots",
         [] {
             const HubDots::Roster pilots = HubDots::Pilots();
             return pilots.canUnlock || pilots.canImprove;
         },
         [this] { return improvePilot(); }},
        {"ships",
         [] {
             const HubDots::Roster ships = HubDots::Ships();
             return ships.canUnlock || ships.canImprove;
         },
         [this] { return improveShip(); }},
    };
}

// Takes one step with the first pilot that allows it. A pilot who isn't unlocked and can't be is
// passed over; for the others a star goes before a level. The outcome of that step is given back
// as it is, without trying another pilot after a refusal.
bool Life::improvePilot()
{
    using enum UpgradePilotData::UpgradeType;
    for (const auto& pilot : copyOf(account().pilotGroup)) {
        // No price is named, so isDone() takes whatever has gone as paid. Only unlocking puts
        // something on the card, as stars and levels are not among the things that are counted.
        const auto raise = [&](auto type, int from) {
            return bool(does<CmdUpgradePilot>(
                [&](auto& go) {
                    go.Type = type, go.PilotInfoId = pilot->PilotInfoId, go.FromValue = from, go.ToValue = from + 1;
                },
                {.price = {}, .card = type == Unlock ? of("PILOT", pilot->PilotInfoId, 1) : Things()}));
        };
        if (Improvements::CanUnlock(*pilot->pilotInfo())) return raise(Unlock, 0);
        if (!pilot->isUnlocked()) continue;
        if (Improvements::CanStarUp(*pilot)) return raise(Star, pilot->Star);
        if (Improvements::CanLevelUp(*pilot)) return raise(Level, pilot->Level);
    }
    return false;
}

bool Life::improveShip()
{
    using enum UpgradeShipData::UpgradeType;
    // Walks through the table of ships and not through his own, because a ship that he has never
    // had may be missing from his account and could still be unlocked.
    for (const Ref<ShipInfo>& info : StaticResManager::GetInfoList<ShipInfo>()) {
        const auto ship = account().GetShipInfo(info->shipInfoId);
        const auto raise = [&](auto type, int from) {
            return bool(does<CmdUpgradeShip>(
                [&](auto& go) {
                    go.Type = type, go.ShipInfoId = info->shipInfoId, go.FromValue = from, go.ToValue = from + 1;
                    // Chips matter for a level alone. The whole stock of the four kinds is
                    // offered.
                    if (type != Level) return;
                    go.ChipACount = account().GetItemQty(3104), go.ChipBCount = account().GetItemQty(3105);
                    go.ChipCCount = account().GetItemQty(3106), go.ChipDCount = account().GetItemQty(3107);
                },
                {.price = {}, .card = type == Unlock ? of("SHIP", info->shipInfoId, 1) : Things()}));
        };
        if (!ship || !ship->isUnlocked()) {
            if (Improvements::CanUnlock(*info)) return raise(Unlock, 0);
            continue;
        }
        if (Improvements::CanRefit(*ship)) return raise(Quality, ship->Quality);
        if (Improvements::CanLevelUp(*ship)) return raise(Level, ship->Level);
    }
    return false;
}

// One step of the first machine that can be built or improved.
bool Life::improve()
{
    using enum UpgradeUnitData::UpgradeType;
    // Walks through a copy, since the commands sent on the way may change the group.
    for (const auto& unit : copyOf(account().unitGroup)) {
        const auto raise = [&](auto type, int from, int gem = 0, bool isOffered = true) {
            return bool(does<CmdUpgradeUnit>(
                [&](auto& go) {
                    go.Type = type, go.CharInfoId = unit->CharInfoId, go.FromValue = from, go.ToValue = from + 1;
                    // Universal shards fill the gap to the next star: with a cost of 50 and 35
                    // shards it is 15, and with 60 shards it is 0 and not -10.
                    go.GemType = gem, go.UseUniversalShard = std::max(unit->nextStarShardCost() - unit->ShardCount, 0);
                },
                {.price = {},
                 .card = type == Unlock ? of("CHAR", unit->CharInfoId, 1) : Things(),
                 .isOffered = isOffered}));
        };
        if (HubDots::CheckTarvexCanUnlock(*unit)) return raise(Unlock, 0);
        if (!HubDots::CheckTarvexIconNew(*unit)) continue;
        if (unit->CanStarUp()) return raise(Star, unit->Star);
        if (Improvements::CanRefit(*unit)) return raise(Quality, unit->Quality);
        if (Improvements::CanLevelUp(*unit)) return raise(Level, unit->Level);
        int gem = 0;
        // The dot doesn't tell which gem can be raised, so the six are tried in turn until one
        // succeeds. Refusals are expected here, and isOffered = false keeps them out of the law
        // about being refused for ever. The number of the gem is its place in this list, from 0
        // for Hp to 5 for SpDef, so the order must stay.
        for (const int level : {unit->GemLevelHp, unit->GemLevelLuk, unit->GemLevelPhyAtk, unit->GemLevelPhyDef,
                                unit->GemLevelSpAtk, unit->GemLevelSpDef})
            if (raise(GemLevel, level, gem++, false)) return true;
        // The machine was marked as one that can be improved, yet no step has worked. The false
        // goes back to followDots(), which reports the dot.
        return false;
    }
    return false;
}

// ---- the mall

Things Life::cardOf(const ItemmallData& product) const
{
    Things card = of(product);
    // A product can bring gifts besides its own content; they are found by the product's id and
    // belong to what the card promises.
    for (const ItemmallGiftData& gift : state().ItemmallGiftDataList)
        if (gift.ItemmallId == product.Id) card += of(gift);
    return card;
}
bool Life::isBoughtOut(const ItemmallData& product)
{
    return product.LimitExchangeCount != ItemmallData::NO_LIMIT &&
           me().bought[product.Id] >= product.LimitExchangeCount;
}

// Asks for what he has paid with money; the first purchase of some products brings twice as much.
void Life::credit(const std::vector<std::string>& orders, const std::function<bool(const Deal&)>& ask)
{
    Deal deal;
    int money = 0;
    for (const std::string& order : orders)
        for (const ItemmallData& product : state().ItemmallDataList) {
            if (product.Id != me().paid[order]) continue;
            deal.card += cardOf(product);
            // The product itself comes twice, its gifts once. The purchase is counted right after
            // this question, so a second order of the same product in one go is no longer the
            // first.
            if (product.EnableDoubleGain && me().bought[product.Id] == 0) deal.card += of(product);
            ++me().bought[product.Id];
            money += product.Rmb;
            count("MONEY", product.Rmb);
        }
    if (!ask(deal)) broken("Nothing that was paid for is missing", std::to_string(money));
    // The orders are settled after the question, whatever its outcome, so the next call can't
    // promise them again.
    for (const std::string& order : orders) me().paid.erase(order);
}

// ---- coming and going

int Life::setting(const char* name, int usual)
{
    const char* value = std::getenv(name);
    // A variable that is missing or can't be read as a number leaves the usual value.
    return value ? readNumber<int>(value).value_or(usual) : usual;
}

// It begins in the autumn, so that a year ends soon. A third of them has a well-stocked hangar and leads a guild,
// others are at all levels.
Life::Life()
{
    phone.utc = std::chrono::sys_days(std::chrono::year(2026) / 11 / 20) + std::chrono::hours(9);
    static const std::string PICTURE = writePng(Image(1, 1));
    phone.server.serve([this](const Request& request) -> StandInTransport::Reply {
        // Whatever isn't a command of the game is answered with a picture of one pixel. Requests
        // and replies of commands are kept, since isDone() reads the last reply and may send the
        // last request again.
        if (request.address.find(".php") == std::string::npos) return {.body = PICTURE};
        m_Request = request;
        StandInTransport::Reply reply = server.play(request);
        m_Reply = reply.body;
        return reply;
    });
    // The crowd gets its full size before anybody is filled in and must keep it, because m_Me
    // later points into this list.
    m_People.resize(PLAYERS);
    for (int place = 0; place < PLAYERS; ++place) {
        Somebody& one = m_People[size_t(place)];
        one.name = "Lin " + std::to_string(place);
        // Places 0, 3, 6 and so on give 0 and are not made as newbies. The others are, and get a
        // level of twice their place, so place 4 has level 8, and coins and some machines on top.
        server.realm.newbies = place % 3;
        Account& account = server.realm.player("X72GLogin" + one.name, one.name);
        one.id = account.id;
        one.cameFirst = server.realm.now();
        one.day = server.realm.day();
        if (place % 3) {
            account.record("PlayerInfo").set({{"Level", place * 2}, {"Cash", 500'000}, {"Pibocoin", 20'000}});
            for (int unit : idsOf<CharInfo>(8)) account.give({{"CHAR", unit, 1}});
        }
        // The fights here beat all neighbours; a paid one must not repeat the small score with which some begin.
        account.notes.set("WorldBossMaxScore", 0);
        // Taken after the gifts above, so that these count as what he had from the start. Letters
        // up to this one are treated as read.
        one.owned = ownedBy(account);
        one.letter = account.notes.number("LastLetter");
    }
    server.realm.newbies = true;
}

void Life::comesSomebody()
{
    // Asks one player at random; if he is still away, an hour passes before the next try. Time
    // moves on with each miss, so somebody will be back at last.
    for (;; pass(3600))
        if (Somebody& one = m_People[size_t(any(PLAYERS))]; one.awayUntil <= server.realm.now()) return signInAs(one);
}

// As a game that has just begun.
void Life::signInAs(Somebody& one)
{
    m_Me = &one;
    // The managers of the player before are destroyed and then forgotten, or the new one would go
    // on with what they hold.
    for (Component* manager :
         std::initializer_list<Component*>{InventoryNet::I(), RuntimeDataManager::I(), GuildManager::I()})
        if (manager) manager->object().destroy();
    engine.step(0);
    Single<InventoryNet>::forget();
    Single<RuntimeDataManager>::forget();
    Single<GuildManager>::forget();
    m_IsNextDay = false;
    // The day is counted before the laws are checked, because signing in counts for the events as
    // well and beginsClean() compares both numbers.
    noteDay();
    signIn(one.name);
    readPost();
    // His things are read anew, and the old list becomes what is expected: nothing may have
    // changed while he was away. The post is read before this, as getsWhatHeLeft() needs the
    // prizes that it gathers.
    const Things before = std::exchange(one.owned, ownedBy(mine()));
    ownsWhatHeGot(before);
    getsWhatHeLeft();
    beginsClean();
}

void Life::noteDay()
{
    // exchange() stores today and gives back the day noted before, so a day is counted once
    // however often this is called. Days on which he didn't come aren't counted.
    if (std::exchange(me().day, server.realm.day()) != server.realm.day()) count("DAY", 1);
}

void Life::noteOwed()
{
    for (const Event& event : events()) {
        Things open;
        for (const PrizeTier& tier : event.open) open += of(tier.ResourceDatas);
        // A later note replaces the earlier one for the same event, so the last note before the
        // end decides what has to come by mail. Events that no longer run keep their old note.
        me().owed[event.name] = {event.end, open};
    }
}

// Never to the last minute of a day, which would end between two of his deeds.
void Life::pass(double seconds)
{
    constexpr double DAY = 86400, MINUTE = 60;
    // A moment 30 seconds before the end of a day lies at 86370, which is more than 86340, so 61
    // seconds are added and it falls 31 seconds into the next day.
    if (std::fmod(server.realm.now() + seconds - Realm::beginOf(0), DAY) > DAY - MINUTE) seconds += MINUTE + 1;
    if (m_Me && !m_IsNextDay && server.realm.now() + seconds >= Realm::beginOf(server.realm.day() + 1)) {
        // Has to come before the clock moves, as the events of the next day may show other prizes.
        // The flag keeps later calls from writing over this note until he signs in again.
        noteOwed();
        m_IsNextDay = true;
    }
    phone.utc += std::chrono::milliseconds(int64_t(seconds * 1000));
}
void Life::wait()
{
    const double tomorrow = Realm::beginOf(server.realm.day() + 1) - server.realm.now();
    const bool isLong = chance(50) && !m_IsNextDay; // after one night he signs in before the next
    // Either shortly after the next day has begun, within about ten minutes, or 10 to 40 minutes
    // from now.
    pass(isLong ? tomorrow + 1 + any(600) : 600 + any(1800));
}
void Life::goesOn()
{
    // A game that has been open overnight signs in anew, which clears the flag and checks the
    // letters and events of the new day.
    if (m_IsNextDay) signInAs(me());
}

void Life::leaves()
{
    // The check and the note need the player, so they come before m_Me is cleared. With nobody
    // signed in, pass() then moves the clock without noting anything owed.
    beginsClean();
    noteOwed();
    // Sometimes he stays away for weeks, so that events end and letters arrive without him;
    // comesSomebody() passes him over until then.
    if (chance(2)) me().awayUntil = server.realm.now() + any(40) * 86400.0;
    server.realm.takeVisitors(); // as if the world was saved
    m_Me = nullptr;
    pass(chance(2) ? any(4) * 86400.0 : chance(50) ? any(120) : any(7200)); // some come at the same time
}
