/*
 * Defines the three prize tracks of a returning player as rows of functions that read state() and
 * account(), and finds on each the first tier not yet taken.
 */
#include "game/account/events/return_tracks.h"

#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"

static const NetOldHandReturnMissionInfo& mission(const PrizeTier& tier)
{
    // Static, because the function returns a reference: it stands in when the account has no
    // record for the mission.
    static const NetOldHandReturnMissionInfo NOT_BEGUN;
    const auto record = account().oldHandReturnMissionGroup.GetNetObject(tier.GroupId);
    return record ? *record : NOT_BEGUN;
}

// of() uses the Kind as the index, so the rows must stay in the order of that enum.
static const ReturnTrack TRACKS[] = {
    {ReturnTrack::MISSIONS, []() -> const std::vector<PrizeTier>& { return state().OldHandMissionDataList; },
     [](const PrizeTier& tier) { return mission(tier).CurCount >= 1; },
     [](const PrizeTier& tier) { return mission(tier).Rewarded >= 1; }},
    {ReturnTrack::DAYS, []() -> const std::vector<PrizeTier>& { return state().OldHandDayGiftDataList; },
     [](const PrizeTier& tier) { return account().oldHandStatusInfo.LoginCount >= tier.Requirement; },
     [](const PrizeTier& tier) { return account().IsOldHandLoginRewarded(tier.Requirement); }},
    {ReturnTrack::PAYMENTS, []() -> const std::vector<PrizeTier>& { return state().OldHandPaymentDataList; },
     [](const PrizeTier& tier) { return account().oldHandStatusInfo.PaymentCount >= tier.Requirement; },
     [](const PrizeTier& tier) { return account().IsOldHandPaymentRewarded(tier.GroupId); }},
};

const ReturnTrack& ReturnTrack::of(Kind kind) { return TRACKS[kind]; }

const PrizeTier* ReturnTrack::next() const
{
    const auto& all = tiers();
    const auto found = std::ranges::find_if_not(all, [this](const PrizeTier& tier) { return isTaken(tier); });
    return found == all.end() ? nullptr : &*found;
}

// Only the first open tier counts. If tier 1 is taken, tier 2 not reached and tier 3 reached, the
// answer is false until tier 2 is taken.
bool ReturnTrack::canClaim() const
{
    const PrizeTier* tier = next();
    return tier && isReached(*tier);
}
