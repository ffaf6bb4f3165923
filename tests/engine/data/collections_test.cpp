/*
 * Holds a map, a sort and a lazily searched sequence to what their callers lean on. The map keeps
 * the order of adding, the sort loses no item even if the comparison contradicts itself or throws,
 * and the sequence searches afresh for each loop. Random values come from a fixed seed, so a
 * failure repeats.
 */
#include "engine/data/ordered_map.h"
#include "engine/data/sequence.h"
#include "engine/data/stable_sort.h"

#include <gtest/gtest.h>
#include <random>
#include <stdexcept>
#include <string>

TEST(OrderedMap, KeepsPlacesThroughReplacingAndRemoving)
{
    OrderedMap<int, std::string> mails;
    // Taken before the first change and read after the last, so values() must hand out the live
    // list, not a copy.
    const std::vector<std::string>& shown = mails.values();
    for (int id : {30, 10, 20, 40}) EXPECT_TRUE(mails.add(id, "mail " + std::to_string(id)));
    EXPECT_FALSE(mails.add(10, "second"));
    // A known key keeps its place and gets a new value; an unknown one, as 50 below, goes to the
    // end.
    mails.set(10, "read");
    mails.set(50, "new");
    EXPECT_TRUE(mails.remove(30));
    EXPECT_FALSE(mails.remove(30));

    EXPECT_EQ(shown, (std::vector<std::string>{"read", "mail 20", "mail 40", "new"}));
    EXPECT_EQ(mails.keys(), (std::vector<int>{10, 20, 40, 50}));
    EXPECT_EQ(*mails.find(40), "mail 40");
    EXPECT_FALSE(mails.find(30));
}

TEST(StableSort, SortsAndSurvivesComparisonsThatAreNoOrder)
{
    std::mt19937 random(3);
    std::vector<std::string> items;
    // The running number makes each item unique and has four digits throughout, so the length
    // depends on the random part alone: 19 characters for 7, 20 for 42.
    for (int i = 0; i < 1000; ++i)
        items.push_back("entry number " + std::to_string(random() % 100) + "/" + std::to_string(i + 1000));
    auto sorted = items;
    std::sort(sorted.begin(), sorted.end());

    stableSort(items, [&](auto&, auto&) { return random() % 2 == 0; });
    EXPECT_TRUE(std::is_permutation(items.begin(), items.end(), sorted.begin()));
    // The exception must reach the caller with all items still in the list, or the next sort
    // couldn't match the expected result.
    EXPECT_THROW(stableSort(items, [](auto&, auto&) -> bool { throw std::runtime_error("record gone"); }),
                 std::runtime_error);
    stableSort(items, std::less<>());
    EXPECT_EQ(items, sorted);
    // Items of equal length must keep the alphabetical order of the sort before, which equals
    // ordering by length and then text.
    stableSort(items, [](auto& a, auto& b) { return a.size() < b.size(); });
    EXPECT_TRUE(std::is_sorted(items.begin(), items.end(),
                               [](auto& a, auto& b) { return std::pair(a.size(), a) < std::pair(b.size(), b); }));
}

TEST(Sequence, SearchesWhileItIsWalkedAndAnewEachTime)
{
    std::vector<int> units{1, 2, 3};
    int searches = 0;
    Sequence<int> alive = [&]() -> Walk<int> {
        ++searches;
        for (size_t i = 0; i < units.size(); ++i) {
            if (units[i] > 0) co_yield units[i];
        }
    };
    EXPECT_EQ(searches, 0);

    std::vector<int> hit;
    for (int unit : alive) {
        hit.push_back(unit);
        // Changes the list in mid-walk: 2 becomes 0 before it is reached and is skipped, while 4
        // is still found because the search asks for the size at each step.
        if (unit == 1) units[1] = 0, units.push_back(4);
    }
    EXPECT_EQ(hit, (std::vector<int>{1, 3, 4}));
    for (int unit : alive) {
        // Leaving the loop early abandons the search half done, and it still counts as the second
        // one.
        EXPECT_EQ(unit, 1);
        break;
    }
    EXPECT_EQ(searches, 2);
}
