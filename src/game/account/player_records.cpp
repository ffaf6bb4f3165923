/*
 * Describes the fields of the player's own records and answers questions that the raw values leave
 * open: energy at this moment, the next free draw, what was already bought or claimed. Answers are
 * worked out on demand from the values last read and the server's clock, and are not written back.
 * NetPlayerInfo turns its time texts into dates while reading, so its energy functions depend on
 * ReadFromJson; the status records parse theirs at each call. Lists of ids stay texts and are
 * searched by findNumber.
 */
#include "game/account/player_records.h"

#include "engine/data/records.h"
#include "engine/text/number.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/events/eggs.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"

#include <algorithm>

// The dt dates are not listed, because ReadFromJson derives them from the texts.
DESCRIBE(NetPlayerInfo)
{
    FIELDS(Id, FriendCode, ServerId, Nickname, VipLevel, VipExp, Level, Exp, Energy, MaxEnergy, LastRecoverEnergyTime,
           EventEnergy, MaxEventEnergy, LastRecoverEventEnergyTime, WorldBossSeasonId, WorldBossEnergy,
           MaxWorldBossEnergy, LastRecoverWorldBossEnergyTime, Cash, Goldcoin, Pibocoin, FaceIconId, PartyGroupId,
           HelperId, AccumulateGoldcoin, InviteCode, BindedInviteCode, RankExp, NextRankRaiseTime, CreateOn);
}

DESCRIBE(NetStatusInfo)
{
    FIELDS(DayGiftPickDate, DayGiftPickCount, PayDayGiftPickCount, PibocoinDrawEggCount, FortressMaxWaveNum,
           FortressCurWaveNum, MonthCardAvailableTime, IsPermanentCardAvailable, AccumulatePaymentId,
           AccumulatePaymentCount, AccumulatePibocoinUsageId, AccumulatePibocoinUsageCount, AccumulateLoginCount,
           PibocoinTreasureId, EventCollectId, PermanentLoginCount, ActPibocoinDrawEggCount, PibocoinTimedDrawEggCount);
}

DESCRIBE(NetDailyStatusInfo)
{
    FIELDS(IsNewStatus, ResetCount, NextResetTime, DrawEggCashRemainCount, LastDrawEggCashTime,
           DrawEggPibocoinRemainCount, LastDrawEggPibocoinTime, ExchangeCashRemainCount, ExchangeEnergyRemainCount,
           DayShopRecord, DayShopRefreshReq, StageCashPlayRemainCount, StageCharShardPlayRemainCount,
           StageStarWarPlayRemainCount, StarWarShopRecord, OnlinePresentId, OnlinePresentNextTime,
           FortressFreeResetRemainCount, FortressPayResetRemainCount, PvpShopRecord, PvpShopRefreshReq,
           PvpBattleRemainCount, PvpBattleResetRemainCount, PvpBattleLastTime, GuildShopRecord, GuildShopRefreshReq);
    FIELDS(DailyPaymentId, PaymentCount, DailyPibocoinUsageId, PibocoinUsageCount, ExpeditionStrikeRemainCount,
           ExpeditionStrikeResetRemainCount, ExchangeEventEnergyCount, DailyVipLevel, DailyVipLevelRewardCount,
           EnergyPurchaseCount, RankTitleShopRecord, RankTitleShopRefreshReq, CashUsageCount, CoopPlayRemainCount,
           CoopPlayRechargeCount, ChallengeChestFlag, XServerGuildWarReward);
}

DESCRIBE(NetOldHandStatusInfo)
{
    FIELDS(OldHandReturnId, ValidPeriodEndTime, LoginCount, PaymentCount, RewardedCompleteGift);
}

DESCRIBE(NetRecordSimpleInfo) { FIELDS(RecordId, RecordFlag, RewardedFlag, RecordCounter); }

// ---- the player

void NetPlayerInfo::ReadFromJson(const Json& jsonObj)
{
    // Calls readRecord rather than the base method, which would raise infoUpdated before the dates
    // below are set and show subscribers the old ones.
    readRecord(jsonObj, *this);
    dtLastRecoverEnergyTime = dateOrPast(LastRecoverEnergyTime);
    dtLastRecoverEventEnergyTime = dateOrPast(LastRecoverEventEnergyTime);
    dtLastRecoverWorldBossEnergyTime = dateOrPast(LastRecoverWorldBossEnergyTime);
    dtNextRankRaiseTime = dateOrPast(NextRankRaiseTime);
    infoUpdated.raiseGuarded();
}

int NetPlayerInfo::RankTitle() const { return GameConfig::GetPlayerTitleRank(RankExp); }

// Gifts may raise the pool above `most`; then nothing recovers.
static int recovered(int pool, int most, Date last, int secondsPerPoint)
{
    // Negative when the date lies ahead of the server's clock; the pool is then returned
    // unchanged.
    const double elapsed = (serverTime() - last).totalSeconds();
    if (elapsed <= 0 || pool >= most) return pool;
    // Only whole points count: 10 of 60 after 1000 seconds at 300 each gives 10 + 3 = 13. The sum
    // is made in 64 bits and capped before it becomes an int, so a very long absence does not
    // overflow it.
    return int(std::min<int64_t>(most, pool + int64_t(elapsed / secondsPerPoint)));
}

int NetPlayerInfo::DisplayEnergy() const
{
    return recovered(Energy, MaxEnergy, dtLastRecoverEnergyTime, ENERGY_SECONDS);
}
int NetPlayerInfo::DisplayEventEnergy() const
{
    return recovered(EventEnergy, MaxEventEnergy, dtLastRecoverEventEnergyTime, EVENT_ENERGY_SECONDS);
}
int NetPlayerInfo::DisplayWorldBossEnergy() const
{
    const ContestState* state = ContestState::I();
    // Energy belongs to one season, so what is left from another one is not shown.
    if (!state || !state->WorldBossSeasonDetail || state->WorldBossSeasonDetail->Id != WorldBossSeasonId) return 0;
    return recovered(WorldBossEnergy, MaxWorldBossEnergy, dtLastRecoverWorldBossEnergyTime, WORLD_BOSS_ENERGY_SECONDS);
}

void NetPlayerInfo::UpdateFaceIcon(int faceIconId)
{
    FaceIconId = faceIconId;
    infoUpdated.raiseGuarded();
}

// ---- status

bool NetStatusInfo::CanPickDayGift() const
{
    const std::optional<Date> last = readServerDate(DayGiftPickDate);
    // Compares with today's midnight, not with 24 hours: a gift picked at 23:00 can be followed by
    // the next at 0:00, while one picked today blocks until tomorrow.
    return last && serverTime().midnight() > *last;
}

bool NetStatusInfo::IsMonthCardAvailable() const
{
    const std::optional<Date> end = readServerDate(MonthCardAvailableTime);
    // Looks at the month card only; the permanent card has a field of its own.
    return end && *end > serverTime();
}

// ---- free draws

static Date nextReset() { return serverTime() + RuntimeDataManager::I()->NextResetTimeSpan; }

Date NetDailyStatusInfo::GetNextFreeCashDrawEggTime() const
{
    if (DrawEggCashRemainCount < 1) return nextReset();
    const std::optional<Date> last = readServerDate(LastDrawEggCashTime);
    // With the full number left, no draw has to be waited for, so the last draw's time is returned
    // as it is, or the present without one. Otherwise the rest counts from the last draw: one at
    // 12:00 that leaves four makes the next free at 12:10.
    if (DrawEggCashRemainCount >= Eggs::FREE_FOR_CASH || !last) return last.value_or(serverTime());
    return *last + Span::ofMinutes(Eggs::REST);
}

Date NetDailyStatusInfo::GetNextFreePibocoinDrawEggTime() const
{
    // With a single free draw a day there is no rest between draws, so the time of the last one
    // plays no part.
    return DrawEggPibocoinRemainCount < 1 ? nextReset() : serverTime();
}

// ---- lists of numbers in a text

// The first number that meets the condition. Parts that are no numbers are skipped.
template<class Wanted>
static std::optional<int> findNumber(std::string_view list, Wanted isWanted)
{
    while (!list.empty()) {
        // Without another comma, find gives npos, and the minimum turns it into the length, so the
        // last part is read whole.
        const size_t comma = std::min(list.find(','), list.size());
        const std::optional<int> number = readNumber<int>(list.substr(0, comma));
        if (number && isWanted(*number)) return number;
        // Drops the part and its comma. The minimum keeps remove_prefix within the text when no
        // comma follows.
        list.remove_prefix(std::min(comma + 1, list.size()));
    }
    return {};
}
static bool hasNumber(std::string_view list, int wanted)
{
    // Compares whole numbers, not characters: 1 is not found in "12,21".
    return findNumber(list, [&](int number) { return number == wanted; }).has_value();
}

bool NetDailyStatusInfo::IsPurchasedDayShopRecord(int recordId) const { return hasNumber(DayShopRecord, recordId); }
bool NetDailyStatusInfo::IsPurchasedStarWarShopRecord(int recordId) const
{
    return hasNumber(StarWarShopRecord, recordId);
}
bool NetDailyStatusInfo::IsPurchasedPvpShopRecord(int recordId) const { return hasNumber(PvpShopRecord, recordId); }
bool NetDailyStatusInfo::IsPurchasedGuildShopRecord(int recordId) const { return hasNumber(GuildShopRecord, recordId); }
bool NetDailyStatusInfo::IsPurchasedRankTitleShopRecord(int recordId) const
{
    return hasNumber(RankTitleShopRecord, recordId);
}
bool NetDailyStatusInfo::IsChallengeChestTaken(int chestIndex) const
{
    // One bit per chest, from the lowest: a flag of 5, binary 101, means that chests 0 and 2 are
    // taken. The range is tested first, as a shift by a negative number is undefined.
    return chestIndex >= 0 && chestIndex <= 2 && ChallengeChestFlag >> chestIndex & 1;
}

bool NetRecordSimpleInfo::IsRecordFlagMarked(int flagId) const { return hasNumber(RecordFlag, flagId); }
// Matches the complete number, so a step stored together with a count is not found by the step
// alone; GetRewardCountLB handles those.
bool NetRecordSimpleInfo::IsRewardFlagMarked(int flagId) const { return hasNumber(RewardedFlag, flagId); }
int NetRecordSimpleInfo::GetRewardCountLB(int flagId) const
{
    // Step 3 with count 5 is stored as 196613: shifted right by 16 it gives 3, and its low eight
    // bits give 5. Counts above 255 would be cut off.
    return findNumber(RewardedFlag, [&](int number) { return number >> 16 == flagId; }).value_or(0) & 255;
}
