#pragma once
#include "game/account/claims.h"
#include "game/account/events/event_records.h"
#include "game/events/event_pages.h"

class UICumulativeRechargeSlot;

// An activity whose prizes stand in tiers: so much paid, spent, drawn or won, so many days. All that is different
// between them stands in one table; the page and its rows are the same for all.
struct TierActivity {
    EventCenterPanelType page;
    const TimedActivity* (*activity)();
    std::vector<PrizeTier> (*tiers)();
    int (*progress)(const PrizeTier& tier); // in the unit of its requirement
    IsRewarded isRewarded;
    Feature feature; // under which claims are noted
    std::string (*title)(int required);
    void (*claim)(UICumulativeRechargeSlot& row, int key); // asks the server
    int unit = 1;                                          // of what is shown; money is counted in hundredths
    bool isReachedFirst = false;                           // what can be claimed stands on top, whatever it takes
    bool hasCount = true;                                  // whether the row says how far it is

    // Of the stages to win: how often today, and which ones.
    struct Wins {
        int count = 0;
        std::string stage;
    };
    static Wins winsIn(int group);

    static const TierActivity* of(EventCenterPanelType page);
    std::vector<PrizeTier> sorted() const; // as the page lists them
    int shownRequirement(const PrizeTier& tier) const { return tier.Requirement / unit; }
    int shownProgress(const PrizeTier& tier) const { return progress(tier) / unit; }
    bool isReached(const PrizeTier& tier) const { return shownProgress(tier) >= shownRequirement(tier); }
};
