#pragma once
#include "game/account/claims.h"
#include "game/account/events/event_records.h"
#include "game/events/event_pages.h"

class UICumulativeRechargeSlot;

// An activity with prizes in tiers, such as for money paid, coins spent or days signed in. The table in the source has
// what differs between them; the page and its rows are the same for all.
struct TierActivity {
    EventCenterPanelType page;
    const TimedActivity* (*activity)();
    std::vector<PrizeTier> (*tiers)();
    int (*progress)(const PrizeTier& tier); // in the unit of its requirement
    IsRewarded isRewarded;
    Feature feature; // records the claims
    std::string (*title)(int required);
    void (*claim)(UICumulativeRechargeSlot& row, int key); // asks the server
    int unit = 1;                                          // divides the numbers shown: money is counted in hundredths
    bool isReachedFirst = false; // tiers that can be claimed come first, whatever they require
    bool hasCount = true;        // whether the row shows the player's progress

    // Today's wins that count for a mission of DailyStageData, and the stages that it asks for.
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
