/*
 * Checks a list of tiers against one progress value, asking the account about each GroupId through
 * a member pointer.
 */
#include "game/account/events/prize_tier.h"

#include "game/account/inventory_net.h"

bool canClaim(const std::vector<PrizeTier>& tiers, int progress, IsRewarded isRewarded)
{
    return std::ranges::any_of(tiers, [&](const PrizeTier& tier) {
        return tier.Requirement <= progress && !(account().*isRewarded)(tier.GroupId);
    });
}

// A claimed tier above `progress` still makes this false. An empty list gives true, whereas
// canClaim gives false.
bool hasClaimed(const std::vector<PrizeTier>& tiers, int progress, IsRewarded isRewarded)
{
    return std::ranges::all_of(tiers, [&](const PrizeTier& tier) {
        return tier.Requirement <= progress && (account().*isRewarded)(tier.GroupId);
    });
}
