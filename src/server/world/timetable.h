#pragma once
#include <string>

// When the things happen in which everybody takes part: bosses, wars, fronts, events. Each returns again and again in
// the same phases, counted from one fixed moment: whoever looks twice sees the same round, also after the server has
// slept. One evening shows every phase, but for the event centre, whose events come for days; the table of rounds
// stands in the source.
//
//     const Round war = roundOf("FactionWar", now);
//     war.phase            // 0: before it begins
//     war.begin(1)         // when phase 1 begins, in seconds since 1970
//     notes.set("Round", war.number)   // what belongs to this round only
class Round {
public:
    int number = 0;
    int phase = 0;
    double begin(int phase) const; // that of the phase after the last one is the end
    double next() const;           // when the next round begins

private:
    friend Round roundOf(const std::string& what, double now);
    const struct RoundRow* m_Row = nullptr;
    double m_Begin = 0;
};
Round roundOf(const std::string& what, double now);
