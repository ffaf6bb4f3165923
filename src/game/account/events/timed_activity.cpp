#include "game/account/events/timed_activity.h"

#include "game/account/inventory_net.h"
#include "game/account/server_clock.h"

DESCRIBE(TimedActivity) { FIELDS(StartTime, EndTime, ImgUrl); }

bool TimedActivity::IsRunning() const { return isInWindow(StartTime, EndTime); }

bool canClaim(const std::vector<PrizeTier>& tiers, int progress, IsRewarded isRewarded)
{
    return std::ranges::any_of(tiers, [&](const PrizeTier& tier) {
        return tier.Requirement <= progress && !(account().*isRewarded)(tier.GroupId);
    });
}

bool hasClaimed(const std::vector<PrizeTier>& tiers, int progress, IsRewarded isRewarded)
{
    return std::ranges::all_of(tiers, [&](const PrizeTier& tier) {
        return tier.Requirement <= progress && (account().*isRewarded)(tier.GroupId);
    });
}
