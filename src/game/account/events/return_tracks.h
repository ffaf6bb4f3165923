#pragma once
#include "game/account/events/timed_activity.h"

// What a returning player is asked to do, each once.
struct ReturnMission {
    enum { SPECIAL_EVENT = 1, STORY, CROSS_BOSS, WORLD_BOSS, GUILD_SUPPLY, EGG };
    static constexpr int COUNT = EGG;
};

// The three lists of prizes for a player who has come back: for missions, for days signed in, and for payments.
struct ReturnTrack {
    enum Kind { MISSIONS, DAYS, PAYMENTS };
    Kind kind;
    const std::vector<PrizeTier>& (*tiers)();
    bool (*isReached)(const PrizeTier& tier);
    bool (*isRewarded)(const PrizeTier& tier);

    static const ReturnTrack& of(Kind kind);
    bool isTaken(const PrizeTier& tier) const { return isReached(tier) && isRewarded(tier); }
    const PrizeTier* next() const; // the first that is not taken; null when all are
    bool canClaim() const;         // whether next() is reached
};
