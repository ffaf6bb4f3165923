#include "server/world/timetable.h"

#include <cmath>
#include <stdexcept>
#include <vector>

struct RoundRow {
    std::string what;
    std::vector<double> minutes; // of each phase
    double first = 0;            // start of round 0, in minutes after FIRST in roundOf
};

// Days since FIRST in roundOf, which was a Wednesday.
enum Weekday { WEDNESDAY, THURSDAY, FRIDAY, SATURDAY, SUNDAY, MONDAY, TUESDAY };

// An event that runs for `days` and then pauses for `away`. It starts and ends at 03:00, as the game's days do.
static RoundRow event(const std::string& what, Weekday first, int days, int away = 0)
{
    constexpr int DAY = 24 * 60, RESET = 3 * 60;
    return {what, {double(days * DAY), double(away * DAY)}, double(first * DAY + RESET)};
}

static const std::vector<RoundRow>& rounds()
{
    // A fight lasts three minutes. The last one at the front, and the last one of the world boss's season, still count.
    static const std::vector<RoundRow> ROUNDS{
        {"FactionWar", {3, 10, 2}},     // joining, war, rest
        {"WorldBoss", {1, 10, 4}},      // asleep, awake, asleep again
        {"XServerBoss", {2, 20, 4, 4}}, // coming, there, beaten, over
        {"GuildWar", {1, 4, 1, 12, 3}}, // coming, signing up, drawing lots, war, prizes
        {"GuildFront", {1, 40, 4}},     // coming, there, over
        {"GuildQuest", {0.5, 59, 0.5}}, // coming, there, over
        {"EventStage", {2, 8}},         // closed, open

        // It ends at 03:00, too, because games that are open then ask for the next one.
        event("WorldBossSeason", WEDNESDAY, 7),

        // Events of the event centre. Those whose prizes can all be claimed on the first day last three days at most,
        // and something begins on each day of the week.
        event("EachDay", MONDAY, 1),
        event("AccumulateLogin", MONDAY, 7),
        event("AccumulatePibocoinUsage", MONDAY, 3, 4),
        event("UnitStarReward", MONDAY, 14),
        event("EventCollect", TUESDAY, 3, 4),
        event("SupplyBox", TUESDAY, 5, 2), // its tickets come from EventCollect
        event("LuckyRoulette", WEDNESDAY, 7),
        event("ComboGift", WEDNESDAY, 3, 4),
        event("AccumulatePayment", THURSDAY, 3, 4),
        event("DayContinueRecharge", THURSDAY, 7),
        event("TimedDrawEgg", FRIDAY, 7),
        event("ActPibocoinDrawEgg", FRIDAY, 3, 4),
        event("DoublePay", SATURDAY, 2, 5),
        event("EventPibocoinTreasure", SATURDAY, 2, 12),
        event("EventRedPack", SUNDAY, 7),
        event("DaySingleRecharge", SUNDAY, 3, 4),
    };
    return ROUNDS;
}

static double lengthOf(const RoundRow& row, size_t phases)
{
    double minutes = 0;
    for (size_t phase = 0; phase < phases && phase < row.minutes.size(); ++phase) minutes += row.minutes[phase];
    return minutes * 60;
}

double Round::begin(int phase) const { return m_Begin + lengthOf(*m_Row, size_t(phase)); }
double Round::next() const { return begin(int(m_Row->minutes.size())); }

Round roundOf(const std::string& what, double now)
{
    constexpr double FIRST = 1'699'977'600; // a midnight in China
    for (const RoundRow& row : rounds()) {
        if (row.what != what) continue;
        const double length = lengthOf(row, row.minutes.size());
        Round round;
        round.m_Row = &row;
        const double first = FIRST + row.first * 60;
        round.number = int(std::floor((now - first) / length));
        round.m_Begin = first + round.number * length;
        while (round.phase + 1 < int(row.minutes.size()) && now >= round.begin(round.phase + 1)) ++round.phase;
        return round;
    }
    throw std::invalid_argument("The timetable knows no " + what);
}
