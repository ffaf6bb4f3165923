#pragma once
#include "game/account/claims.h"
#include "game/account/events/timed_activity.h"
#include "game/core/text/say.h"

#include <span>

// What an event counts: a deed of which the server is told (Account::did). A few have a field of the player's records
// for it, the others count in the record of their feature.
struct CountedDeed {
    static constexpr char TODAY[] = "PlayerDailyInfo", IN_ALL[] = "PlayerStatusInfo";
    std::string_view deed;
    const char *record = nullptr, *field = nullptr;
};

// How its page shows the tiers.
struct TierLook {
    enum Way { NOWHERE, TO_RECHARGE, TO_GOODS, TO_EGGS, TO_ENERGY, TO_STAGES };
    Way way = NOWHERE;           // where its button leads: there the player makes progress
    int unit = 1;                // divides the numbers shown: money is counted in hundredths
    bool isReachedFirst = false; // those that can be claimed come first, whatever they require
    bool hasCount = true;        // whether they show the player's progress
};

// What is different in events that are older than this table.
struct TierRules {
    const TierActivityData* (*record)() = nullptr;    // what the server offers; others have it in OtherTierActivities
    const char* key = "GroupId";                      // the column that names a tier
    const char* required = key;                       // the column with what it requires
    int (*progress)(const PrizeTier& tier) = nullptr; // when no deed is counted; the server has its own in seasons.cpp
    std::vector<PrizeTier> (*tiers)() = nullptr;
};

// An event of the usual kind: something is counted, the player claims the prizes of each tier that he has reached, and
// what he has not claimed in time comes by mail. The table in the source has a row for each. The account, dots, pages,
// commands and the server go by it, and know nothing else about the event.
struct TierActivity {
    const char* section; // its name in what the server offers; with "reward" before it, that of the command that claims
    Feature feature;     // keeps what is claimed
    TextName<> title;    // of its tab in the event centre
    std::string (*goal)(int required); // what a tier asks for, in words
    CountedDeed counted;
    TierLook look = {};
    TierRules rules = {};

    static std::span<const TierActivity> all();
    static const TierActivity& of(Feature feature);

    const TierActivityData* data() const; // null when the server offers none
    bool isRunning() const;
    std::vector<PrizeTier> tiers() const;
    int progress(const PrizeTier& tier) const; // in the unit of its requirement
    bool isClaimed(const PrizeTier& tier) const;
    bool canClaim(const std::vector<PrizeTier>& tiers) const;   // at least one of them
    bool hasClaimed(const std::vector<PrizeTier>& tiers) const; // all of them
    bool hasPrize() const { return isRunning() && canClaim(tiers()); }

    // ---- for its page
    std::vector<PrizeTier> sorted() const;
    int shownRequirement(const PrizeTier& tier) const { return tier.Requirement / look.unit; }
    int shownProgress(const PrizeTier& tier) const { return progress(tier) / look.unit; }
    bool isReached(const PrizeTier& tier) const { return shownProgress(tier) >= shownRequirement(tier); }
};
