#include "server/world/timetable.h"

#include "engine/text/number.h"
#include "engine/text/unicode.h"
#include "server/world/offers.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>
#include <vector>

struct RoundRow {
    std::string what;
    std::vector<double> minutes; // of each phase
    double first = 0;            // start of round 0, in minutes after FIRST in roundOf
};

// "MONDAY 3 4": it begins on a Monday, runs for three days and pauses for four. Seasons start and end at 03:00, as the
// game's days do.
static RoundRow season(const std::string& name, const std::string& when)
{
    static const std::map<std::string, int> SINCE_FIRST{{"WEDNESDAY", 0}, {"THURSDAY", 1}, {"FRIDAY", 2},
                                                        {"SATURDAY", 3},  {"SUNDAY", 4},   {"MONDAY", 5},
                                                        {"TUESDAY", 6}}; // FIRST in roundOf was a Wednesday
    constexpr int DAY = 24 * 60, RESET = 3 * 60;
    const std::vector<std::string> words = split(when, " ");
    const auto day = SINCE_FIRST.find(words.empty() ? "" : words[0]);
    std::vector<double> minutes;
    for (size_t place = 1; place < words.size(); ++place)
        minutes.push_back(DAY * readNumber<double>(words[place]).value_or(0));
    if (day == SINCE_FIRST.end() || minutes.empty() || std::ranges::min(minutes) <= 0)
        throw std::invalid_argument("content/server/offers.yaml: the season " + name + " says \"" + when +
                                    "\", not something like \"MONDAY 3 4\"");
    return {name, minutes, double(day->second * DAY + RESET)};
}

static const std::vector<RoundRow>& rounds()
{
    // A fight lasts three minutes. The last one at the front, and the last one of the world boss's season, still count.
    static const std::vector<RoundRow> ROUNDS = [] {
        std::vector<RoundRow> all{
            {"FactionWar", {3, 10, 2}},     // joining, war, rest
            {"WorldBoss", {1, 10, 4}},      // asleep, awake, asleep again
            {"XServerBoss", {2, 20, 4, 4}}, // coming, there, beaten, over
            {"GuildWar", {1, 4, 1, 12, 3}}, // coming, signing up, drawing lots, war, prizes
            {"GuildFront", {1, 40, 4}},     // coming, there, over
            {"GuildQuest", {0.5, 59, 0.5}}, // coming, there, over
            {"EventStage", {2, 8}},         // closed, open
        };
        for (const auto& [name, when] : offered("seasons").members) all.push_back(season(name, when.word));
        // Unless they have these. What is not on offer any more ends with the day.
        all.push_back(season("EachDay", "MONDAY 1"));
        all.push_back(season("WorldBossSeason", "WEDNESDAY 7"));
        return all;
    }();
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
    throw std::invalid_argument("Neither the timetable nor the seasons in content/server/offers.yaml have " + what);
}
