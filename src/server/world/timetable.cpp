#include "server/world/timetable.h"

#include <cmath>
#include <stdexcept>
#include <vector>

struct RoundRow {
    std::string what;
    std::vector<double> minutes; // of its phases
};

static const std::vector<RoundRow>& rounds()
{
    static const std::vector<RoundRow> ROUNDS{
        {"FactionWar", {3, 10, 2}},     // joining, war, rest
        {"WorldBoss", {2, 12, 1}},      // asleep, awake, asleep again
        {"WorldBossSeason", {10080}},   // a week
        {"XServerBoss", {2, 20, 4, 4}}, // coming, there, beaten, over
        {"GuildWar", {1, 4, 1, 12, 3}}, // coming, signing up, drawing lots, war, prizes
        {"GuildFront", {1, 42, 2}},     // coming, there, over
        {"GuildQuest", {0.5, 59, 0.5}}, // the same
        {"EventStage", {2, 8}},         // closed, open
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
    constexpr double FIRST = 1'699'977'600; // a midnight in China, so that all begin with a minute
    for (const RoundRow& row : rounds()) {
        if (row.what != what) continue;
        const double length = lengthOf(row, row.minutes.size());
        Round round;
        round.m_Row = &row;
        round.number = int(std::floor((now - FIRST) / length));
        round.m_Begin = FIRST + round.number * length;
        while (round.phase + 1 < int(row.minutes.size()) && now >= round.begin(round.phase + 1)) ++round.phase;
        return round;
    }
    throw std::invalid_argument("The timetable knows no " + what);
}
