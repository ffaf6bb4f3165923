/*
 * Describes the fields shared by timed events, checks their window against the server's clock and
 * groups prize rows into tiers.
 */
#include "game/account/events/timed_activity.h"

#include "engine/render/texture.h"
#include "game/account/events/prize_tiers.h"
#include "game/account/server_clock.h"

DESCRIBE(TimedActivity) { FIELDS(StartTime, EndTime, ImgUrl); }
DESCRIBE(TierPrizeData) { FIELDS(GroupId); }
DESCRIBE(TierActivityData) { FIELDS(Title, Msg); }

bool TimedActivity::IsRunning() const { return isInWindow(StartTime, EndTime); }

std::vector<PrizeTier> TierActivityData::ConvertTo(const std::vector<TierPrizeData>& rows)
{
    // The GroupId serves as requirement too: rows with 5, 5 and 10 become two tiers, which require
    // 5 and 10.
    return tiersOf(rows, &TierPrizeData::GroupId, &TierPrizeData::GroupId);
}
