/*
 * Keeps and lists the fights that a player can look back on. remember() puts a new fight at the
 * front of an account's history, and historyOf() merges that history with the caller's entries and
 * invented attacks, then sorts them by time. Both use leaderOf() for the face of the opponent.
 */
#include "server/replies/fight_history.h"

Json leaderOf(const Team& team)
{
    // An empty team shows a default Fighter, so the fields are present in any case.
    const Fighter first = team.fighters.empty() ? Fighter() : team.fighters[0];
    return object(
        {{"CharInfoId", first.unit}, {"Level", first.level}, {"Star", first.star}, {"Quality", first.quality}});
}

void remember(Turn& turn, Account& whose, const char* kind, const Team& other, bool isWon, int rankDifference)
{
    std::vector<Json>& fights = whose.histories[kind];
    fights.insert(fights.begin(), object({{"WinSide", isWon ? 0 : 1}, // 0: the attacker
                                          {"IsAttacker", int(&whose == &turn.me)},
                                          {"HistoryTime", std::to_string(int64_t(turn.realm.now()))},
                                          {"TargetName", other.name},
                                          {"RankDiff", rankDifference},
                                          {"LeaderUnit", leaderOf(other)}}));
    // Each call adds one fight, so dropping one, the oldest, keeps the limit.
    if (fights.size() > REMEMBERED) fights.pop_back();
}

Json historyOf(Turn& turn, const char* kind, std::vector<Json> others)
{
    std::vector<Json> fights = std::move(others);
    std::ranges::copy(turn.me.histories[kind], std::back_inserter(fights));
    // Counting back from midnight UTC keeps the invented times still all day.
    const int64_t today = int64_t(turn.realm.now()) / 86400 * 86400;
    const Date came = Date::parse(turn.me.about("PlayerInfo").text("CreateOn"), Date());
    for (int hours : {5, 9, 20, 30, 44}) {
        // Eight hours are added because CreateOn is in China time.
        if (turn.realm.newbies && Date::fromUnix(double(today - hours * 3600 + 8 * 3600)) < came) continue;
        const Neighbour& other = turn.realm.neighbours()[size_t(hours) % turn.realm.neighbours().size()];
        fights.push_back(object({{"WinSide", 1}, // a lost defence would have cost him places or cash
                                 {"IsAttacker", 0},
                                 {"HistoryTime", std::to_string(today - hours * 3600)},
                                 {"TargetName", other.name},
                                 {"RankDiff", 0},
                                 {"LeaderUnit", leaderOf(teamOf(other))}}));
    }
    // HistoryTime is text, so it is compared as a number.
    std::ranges::stable_sort(fights, std::greater(),
                             [](const Json& fight) { return fight["HistoryTime"].as<int64_t>().value_or(0); });
    return list(fights);
}
