#pragma once
#include "game/account/events/timed_activity.h"

// The three ways to prizes for a player who has come back: things to do, days to come, and what he pays.
struct ReturnTrack {
    enum Kind { MISSIONS, DAYS, PAYMENTS };
    Kind kind;
    const std::vector<PrizeTier>& (*tiers)();
    bool (*isReached)(const PrizeTier& tier);
    bool (*isRewarded)(const PrizeTier& tier);

    static const ReturnTrack& of(Kind kind);
    bool isTaken(const PrizeTier& tier) const { return isReached(tier) && isRewarded(tier); }
    const PrizeTier* next() const; // the first that is not taken; none: all are
    bool canClaim() const;         // that one is reached
};
