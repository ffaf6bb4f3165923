#include "game/hub/hub_dots.h"

#include "game/account/inventory_net.h"
#include "game/account/itemmall_records.h"
#include "game/account/mission_progress.h"
#include "game/account/roster/improvements.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/hub/game_modes.h"
#include "game/net/guild_manager.h"
#include "game/prizes/guild_prizes.h"
#include "game/tables/cost_groups.h"
#include "game/tables/gift_info.h"
#include "game/tables/item_info.h"
#include "game/tables/mission_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

// ---- units

bool HubDots::CheckTarvexCanUnlock(const NetUnitInfo& unit)
{
    return unit.charInfo() && Improvements::CanUnlock(*unit.charInfo());
}

bool HubDots::CheckTarvexIconNew(const NetUnitInfo& unit)
{
    return unit.isUnlocked() && unit.charInfo() && Improvements::Any(unit);
}

HubDots::Roster HubDots::Units()
{
    Roster found;
    for (const auto& unit : account().unitGroup.GetNetObjectList()) {
        if ((found.canUnlock = CheckTarvexCanUnlock(*unit))) break;
        found.canImprove = found.canImprove || CheckTarvexIconNew(*unit);
    }
    return found;
}

// ---- pilots and ships

HubDots::Roster HubDots::Pilots()
{
    Roster found;
    for (const auto& pilot : account().pilotGroup.GetNetObjectList()) {
        const PilotInfo* info = pilot->pilotInfo();
        if (!info) continue;
        if (!pilot->isUnlocked()) {
            if ((found.canUnlock = Improvements::CanUnlock(*info))) break;
        } else if (!found.canImprove)
            found.canImprove = Improvements::Any(*pilot);
    }
    return found;
}

HubDots::Roster HubDots::Ships()
{
    Roster found;
    for (const Ref<ShipInfo>& info : StaticResManager::GetInfoList<ShipInfo>()) {
        if (!info) continue;
        const std::shared_ptr<NetShipInfo> ship = account().GetShipInfo(info->shipInfoId);
        if (ship && ship->isUnlocked())
            found.canImprove = found.canImprove || Improvements::Any(*ship);
        else if ((found.canUnlock = Improvements::CanUnlock(*info)))
            break;
    }
    return found;
}

// ---- gifts, friends, the first week

template<class Gift>
static bool hasGift(bool (InventoryNet::*isRewarded)(int) const)
{
    return std::ranges::any_of(StaticResManager::GetInfoList<Gift>(), [&](const Ref<Gift>& gift) {
        return gift && gift->reqLevel <= player().Level && !(account().*isRewarded)(gift->reqLevel);
    });
}

bool HubDots::Activities()
{
    return hasGift<NewbieGiftInfo>(&InventoryNet::IsNewbieGiftRewarded) ||
           (account().IsDepositGiftUnlock() && hasGift<DepositGiftInfo>(&InventoryNet::IsDepositGiftRewarded));
}

bool HubDots::Friends()
{
    return account().friendInfoGroup.GetNetObjectCount() < GameConfig::FRIEND_MAX &&
           account().friendRequestInfoGroup.GetNetObjectCount() >= 1;
}

bool HubDots::SevenDays()
{
    using enum NewbieDailyMissionInfo::NewbieDailyMissionType;
    const int day = today().ResetCount;
    return std::ranges::any_of(
        StaticResManager::GetInfoList<NewbieDailyMissionInfo>(), [&](const Ref<NewbieDailyMissionInfo>& mission) {
            if (!mission || mission->dayGroup != day) return false;
            const auto record = account().newbieDailyMissionGroup.GetNetObject(mission->missionId);
            if (record && record->Rewarded >= 1) return false;
            if (mission->missionType == LOGIN_BONUS) return true;
            if (mission->missionType == PLAYER_LEVEL) return player().Level >= mission->reqCount;
            return record && record->CurCount >= mission->reqCount;
        });
}

bool HubDots::VipGift()
{
    return player().VipExp >= 1 && std::ranges::any_of(state().ItemmallDataList, [&](const ItemmallData& offer) {
               if (offer.Type != "vipRights") return false;
               return offer.LimitExchangeCount == -1 ||
                      std::ranges::none_of(state().ItemmallRecordDataList, [&](const ItemmallRecordData& record) {
                          return record.ItemmallId == offer.Id && record.PurchasedCount >= offer.LimitExchangeCount;
                      });
           });
}

bool HubDots::IsOldHandEventOpen()
{
    const NetOldHandStatusInfo& status = account().oldHandStatusInfo;
    const std::optional<Date> end = readServerDate(status.ValidPeriodEndTime);
    return end && *end > serverTime() && status.RewardedCompleteGift < 1;
}

// ---- missions

static bool hasMainMission()
{
    return std::ranges::any_of(StaticResManager::GetInfoList<MainMissionInfo>(),
                               [](const Ref<MainMissionInfo>& mission) {
                                   if (!mission) return false;
                                   const auto record = account().mainMissionGroup.GetNetObject(mission->missionGroupId);
                                   const int step = record ? record->Progress : 0;
                                   return step < int(mission->subMissionInfo.size()) &&
                                          GetCurrentCount(*mission, step) >= mission->GetReqCount(step);
                               });
}

// Three times a day there is energy for whoever looks in.
static bool isCheckInTime(int slot) { return slot >= 1 && slot <= 3 && serverTime().hour() / 6 == slot; }

static bool hasDailyMission()
{
    return std::ranges::any_of(StaticResManager::GetInfoList<DailyMissionInfo>(),
                               [](const Ref<DailyMissionInfo>& mission) {
                                   if (!mission) return false;
                                   const auto record = account().dailyMissionGroup.GetNetObject(mission->missionId);
                                   if (record && record->Rewarded >= 1) return false;
                                   if (mission->missionType == DailyMissionType::ENERGY_CHECK_IN)
                                       return isCheckInTime(mission->reqCount);
                                   return record && record->CurCount >= mission->reqCount &&
                                          (mission->minRankExpReq < 1 || player().RankExp >= mission->minRankExpReq);
                               });
}

bool HubDots::Missions() { return hasMainMission() || hasDailyMission(); }

// ---- modes

HubDots::Mark HubDots::Modes()
{
    for (GameMode::Kind kind : {GameMode::FACTION_WAR, GameMode::NETWORK, GameMode::LADDER, GameMode::EVENT_STAGE,
                                GameMode::BATTLE, GameMode::STAR_WAR})
        if (GameMode::of(kind).hasDot()) return GameMode::of(kind).glows ? Mark::GLOWING_DOT : Mark::DOT;
    return Mark::NONE;
}

// ---- the guild

static bool hasBattleFront(const GuildManager& guild)
{
    const Date now = serverTime();
    if (!guild.BattleFrontSetting || guild.BattleFrontSetting->IsEventOpen(now) < 1) return false;
    const auto overview = guild.BattleOverviewRecord;
    const bool hasFought = overview && std::ranges::count(overview->m_GuildDamageRecord, player().FriendCode,
                                                          &GuildBattleFrontMemberRecord::MemberFriendCode);
    if (!hasFought) return true;
    const auto status = guild.ActivityStatus;
    return status && dateOrPast(status->GuildBattleFrontBonusEndTime) > now && status->GuildBattleFrontBonusCount >= 1;
}

bool HubDots::CheckGuildNewIcon()
{
    if (account().guildInviteListGroup.GetNetObjectCount() >= 1) return true;
    const GuildManager* guild = GuildManager::I();
    if (!guild || !guild->MyGuild()) return false;
    return hasSupplyHome() || hasGuildQuestReward() || hasBattleFront(*guild);
}
