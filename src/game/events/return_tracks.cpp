/*
 * Describes how prizes for returning players are reached and claimed, one entry for each of three
 * pages. Callers fetch an entry with ReturnTrack::of, and next() then applies its functions to its
 * tiers.
 */
#include "game/events/return_tracks.h"

#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"

using enum EventCenterPanelType;

// A tier without a record gets the shared NOT_BEGUN, so the callers can read its counts without a
// test for null.
static const NetOldHandReturnMissionInfo& mission(const PrizeTier& tier)
{
    static const NetOldHandReturnMissionInfo NOT_BEGUN;
    const auto record = account().oldHandReturnMissionGroup.GetNetObject(tier.GroupId);
    return record ? *record : NOT_BEGUN;
}

// The claims are looked up by different keys: days by Requirement, missions and payments by
// GroupId.
static const ReturnTrack TRACKS[] = {
    {ReturnMissionEventPanel, []() -> const std::vector<PrizeTier>& { return state().OldHandMissionDataList; },
     [](const PrizeTier& tier) { return mission(tier).CurCount >= 1; },
     [](const PrizeTier& tier) { return mission(tier).Rewarded >= 1; }},
    {ReturnLoginEventPanel, []() -> const std::vector<PrizeTier>& { return state().OldHandDayGiftDataList; },
     [](const PrizeTier& tier) { return account().oldHandStatusInfo.LoginCount >= tier.Requirement; },
     [](const PrizeTier& tier) { return account().IsOldHandLoginRewarded(tier.Requirement); }},
    {ReturnRechargePanel, []() -> const std::vector<PrizeTier>& { return state().OldHandPaymentDataList; },
     [](const PrizeTier& tier) { return account().oldHandStatusInfo.PaymentCount >= tier.Requirement; },
     [](const PrizeTier& tier) { return account().IsOldHandPaymentRewarded(tier.GroupId); }},
};

// The page must be one of the three in the table, because the result of the search is dereferenced
// directly.
const ReturnTrack& ReturnTrack::of(EventCenterPanelType page)
{
    return *std::ranges::find(TRACKS, page, &ReturnTrack::page);
}

const PrizeTier* ReturnTrack::next() const
{
    // A reference, not a copy: the pointer returned leads into the list in state() and is valid
    // only while that list is unchanged.
    const auto& all = tiers();
    const auto found = std::ranges::find_if_not(all, [this](const PrizeTier& tier) { return isTaken(tier); });
    return found == all.end() ? nullptr : &*found;
}
