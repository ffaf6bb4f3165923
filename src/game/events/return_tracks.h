#pragma once
#include "game/account/events/prize_tier.h"
#include "game/events/event_pages.h"

// The three ways to prizes for a player who has come back: things to do, days to come, and what he pays.
struct ReturnTrack {
    EventCenterPanelType page;
    const std::vector<PrizeTier>& (*tiers)();
    bool (*isReached)(const PrizeTier& tier);
    bool (*isRewarded)(const PrizeTier& tier);

    static const ReturnTrack& of(EventCenterPanelType page);
    bool isTaken(const PrizeTier& tier) const { return isReached(tier) && isRewarded(tier); }
    const PrizeTier* next() const; // the first that is not taken; none: all are
};
