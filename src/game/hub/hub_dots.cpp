/*
 * Works out which marks the home screen shows, searching anew on each call. The roster functions
 * walk one collection and stop at the first thing to unlock, since that mark outranks an
 * improvement. The others are yes-or-no tests, except Modes, which also tells whether the mark
 * glows.
 */
#include "game/hub/hub_dots.h"

#include "game/account/events/event_marks.h"
#include "game/account/inventory_net.h"
#include "game/account/mission_progress.h"
#include "game/account/roster/improvements.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/account/shop_records.h"
#include "game/core/config/game_config.h"
#include "game/hub/game_modes.h"
#include "game/net/guild_manager.h"
#include "game/prizes/guild_prizes.h"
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
        // The flag may be overwritten on each pass because the first true ends the loop.
        // canImprove then covers only the units before that one, which is enough where the unlock
        // mark goes first.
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
            // A locked pilot is asked only about unlocking, an unlocked one only about
            // improvements. Once an improvement is found, the loop goes on just to look for an
            // unlock.
            if ((found.canUnlock = Improvements::CanUnlock(*info))) break;
        } else if (!found.canImprove)
            found.canImprove = Improvements::Any(*pilot);
    }
    return found;
}

HubDots::Roster HubDots::Ships()
{
    Roster found;
    // Goes through the table, not the account, because a ship without a record there may still be
    // one to unlock; it is treated like a locked one.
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

// ---- gifts, friends, missions

bool HubDots::Activities() { return EventMarks::levelGifts() || EventMarks::depositGifts(); }

bool HubDots::Friends()
{
    return account().friendInfoGroup.GetNetObjectCount() < GameConfig::FRIEND_MAX &&
           account().friendRequestInfoGroup.GetNetObjectCount() >= 1;
}

template<class Mission>
static bool hasMission()
{
    return std::ranges::any_of(StaticResManager::GetInfoList<Mission>(),
                               [](const Ref<Mission>& mission) { return mission && canClaim(*mission); });
}

bool HubDots::SevenDays() { return hasMission<NewbieDailyMissionInfo>(); }
bool HubDots::Missions() { return hasMission<MainMissionInfo>() || hasMission<DailyMissionInfo>(); }

bool HubDots::VipGift()
{
    return player().VipExp >= 1 && std::ranges::any_of(state().ItemmallDataList, [&](const ItemmallData& offer) {
               if (offer.Type != "vipRights") return false;
               return offer.LimitExchangeCount == ItemmallData::NO_LIMIT ||
                      std::ranges::none_of(state().ItemmallRecordDataList, [&](const ItemmallRecordData& record) {
                          // Finds the record that uses up the offer: with a limit of 3, a count of
                          // 3 closes it and a count of 2 does not. An offer without a record stays
                          // open.
                          return record.ItemmallId == offer.Id && record.PurchasedCount >= offer.LimitExchangeCount;
                      });
           });
}

bool HubDots::IsOldHandEventOpen() { return EventMarks::isWelcomeBackOpen(); }

// ---- modes

HubDots::Mark HubDots::Modes()
{
    // The first kind with a dot decides, so the two that glow are asked first; a plain dot of the
    // ladder would otherwise hide their glow. CHALLENGE is left out, as its waits function always
    // says no.
    for (GameMode::Kind kind : {GameMode::FACTION_WAR, GameMode::NETWORK, GameMode::LADDER, GameMode::EVENT_STAGE,
                                GameMode::BATTLE, GameMode::STAR_WAR})
        if (GameMode::of(kind).hasDot()) return GameMode::of(kind).glows ? Mark::GLOWING_DOT : Mark::DOT;
    return Mark::NONE;
}

// ---- the guild

static bool hasBattleFront(const GuildManager& guild)
{
    const Date now = serverTime();
    if (!guild.BattleFrontSetting || guild.BattleFrontSetting->IsEventOpen(now) != WINDOW_OPEN) return false;
    const auto overview = guild.BattleOverviewRecord;
    const bool hasFought = overview && std::ranges::count(overview->m_GuildDamageRecord, player().FriendCode,
                                                          &GuildBattleFrontMemberRecord::MemberFriendCode);
    // Who has not fought yet gets the mark at once, also when there is no overview. Who has fought
    // gets it only while the bonus time runs and the bonus count is at least 1.
    if (!hasFought) return true;
    const auto status = guild.ActivityStatus;
    return status && dateOrPast(status->GuildBattleFrontBonusEndTime) > now && status->GuildBattleFrontBonusCount >= 1;
}

bool HubDots::CheckGuildNewIcon()
{
    // Invitations are asked first because they also concern a player without a guild, for whom the
    // answer ends two steps below.
    if (account().guildInviteListGroup.GetNetObjectCount() >= 1) return true;
    const GuildManager* guild = GuildManager::I();
    if (!guild || !guild->MyGuild()) return false;
    return hasSupplyHome() || hasGuildQuestReward() || hasBattleFront(*guild);
}
