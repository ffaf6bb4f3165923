#pragma once
#include <string>

// When bosses, wars, guild fronts and events take place. Each of them repeats the same phases, counted from one fixed
// moment, so a restart of the server changes nothing. Rounds are short enough to see every phase in one evening, except
// the seasons of the event centre, which last for days. The source has the table; the seasons stand in
// content/server/offers.yaml.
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

// A season of an event, as players have been told of it.
struct Season {
    int number = 0;
    double begin = 0, end = 0; // in seconds since 1970

    template<class Page>
    void keep(Page& page)
    {
        page("number", number), page("begin", begin), page("end", end);
    }
};
