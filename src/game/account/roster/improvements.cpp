/*
 * Decides from the account's records, the player's level and cash and the static costs whether
 * something can be unlocked or improved right now. The checks only read and spend nothing, so they
 * can be asked again after each change. Any() joins the checks that apply to a kind of record.
 * Building a ship goes through the same check as refitting one, which gathers the items with
 * RefitItems() and tests the step's conditions with IsPassed().
 */
#include "game/account/roster/improvements.h"

#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/tables/cost_groups.h"
#include "game/tables/item_info.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

#include <algorithm>
#include <map>

// The count has to be the whole need for that item. Two separate questions about one item would
// both count the same pieces.
static bool owns(int itemId, int count) { return account().GetItemQty(itemId) >= count; }

// ---- unlocking

template<class Info, class Record>
static bool hasShardsFor(const Info& info, const std::shared_ptr<Record>& record)
{
    // Shards gather in the record while it is still locked. Without a record, or once it is
    // unlocked, there is nothing to unlock.
    return record && !record->isUnlocked() && record->ShardCount >= info.GetShardUnlockCost();
}

bool Improvements::CanUnlock(const CharInfo& unit)
{
    return hasShardsFor(unit, account().GetUnitInfo(unit.charInfoId));
}
bool Improvements::CanUnlock(const PilotInfo& pilot)
{
    return hasShardsFor(pilot, account().GetPilotInfo(pilot.pilotInfoId));
}
bool Improvements::CanUnlock(const ShipCaptainInfo& captain)
{
    return hasShardsFor(captain, account().GetShipCaptainInfo(captain.shipCaptainInfoId));
}
// A ship has no shards; it is built like a refit.
bool Improvements::CanUnlock(const ShipInfo& ship)
{
    // A blank record with just the id stands in for the ship, so the check sees its starting
    // quality. It knows nothing of a ship already owned and answers only whether this one can be
    // built.
    NetShipInfo record;
    record.ShipInfoId = ship.shipInfoId;
    return CanRefit(record);
}

bool Improvements::Any(const NetUnitInfo& unit)
{
    return unit.CanStarUp() || CanLevelUp(unit) || CanRefit(unit) || CanRaiseGem(unit);
}
bool Improvements::Any(const NetPilotInfo& pilot) { return CanStarUp(pilot) || CanLevelUp(pilot); }
bool Improvements::Any(const NetShipInfo& ship) { return CanLevelUp(ship) || CanRefit(ship); }
bool Improvements::Any(const NetShipCaptainInfo& captain) { return CanStarUp(captain); }

// ---- levels. A cost of 0 means that this is the highest one.

template<class Member>
static bool canPayLevel(const Member& member)
{
    const int cost = member.nextLevelCashCost();
    // A member has to stay below the player's level first: at player level 30, one at 29 may rise
    // and one at 30 may not. Without the test for at least 1, a cost of 0 would look affordable at
    // the highest level.
    return member.Level < player().Level && cost >= 1 && player().Cash >= cost;
}

bool Improvements::CanLevelUp(const NetUnitInfo& unit) { return canPayLevel(unit); }
bool Improvements::CanLevelUp(const NetPilotInfo& pilot) { return canPayLevel(pilot); }

bool Improvements::CanLevelUp(const NetShipInfo& ship)
{
    // Ships rise by experience from items, not by cash, and stop at their own MaxLevel().
    if (!ship.isUnlocked() || ship.Level >= ship.MaxLevel()) return false;
    // Takes the experience of all owned level-up items off what is missing. With 500 missing,
    // three items worth 100 and one worth 200 leave 0, which is enough. The product is formed in
    // 64 bits so that a large stock cannot overflow an int.
    int64_t needed = ship.NextLevelExp() - ship.Exp;
    for (int item : GameConfig::LevelupShipItemIDList)
        needed -= int64_t(account().GetItemQty(item)) * GameConfig::GetShipItemExp(item);
    return needed < 1;
}

// ---- stars

bool Improvements::CanStarUp(const NetPilotInfo& pilot)
{
    // The static record is tested first because the star limit is read from it. At the limit, the
    // shard cost no longer matters.
    return pilot.pilotInfo() && pilot.Star < pilot.pilotInfo()->maxStar &&
           pilot.ShardCount >= pilot.nextStarShardCost();
}

bool Improvements::CanStarUp(const NetShipCaptainInfo& captain)
{
    const ShipCaptainInfo* info = captain.shipCaptainInfo();
    // Shards of a locked captain count towards unlocking him, so they must not show up as a star
    // to gain.
    return info && captain.isUnlocked() && captain.Star < info->maxStar &&
           captain.ShardCount >= captain.nextStarShardCost();
}

// ---- refits. A step may list an item twice and may have empty places.

bool Improvements::CanRefit(const NetUnitInfo& unit)
{
    // Without a next step there is no cost record, and so no refit.
    const CharQualityMaterial* cost = unit.nextQualityItemCost();
    if (!cost || player().Cash < cost->reqCash) return false;
    // Adds up the places by item before asking what is owned. If item 8 is listed twice with 2
    // pieces each, 4 are needed; place by place, 2 pieces would seem enough.
    std::map<int, int> needed;
    for (const auto& [item, count] : {std::pair(cost->materialInfo1.get(), cost->reqQty1),
                                      {cost->materialInfo2.get(), cost->reqQty2},
                                      {cost->materialInfo3.get(), cost->reqQty3},
                                      {cost->materialInfo4.get(), cost->reqQty4}})
        if (item) needed[item->itemInfoId] += count;
    return std::ranges::all_of(needed, [](const auto& need) { return owns(need.first, need.second); });
}

bool Improvements::CanRefit(const NetShipInfo& ship)
{
    // At the highest quality the step stays null and the answer is no. ShipInfoId must name a ship
    // of the static tables, since its record is used directly.
    const ShipQualityUnlockInfo* step =
        ship.Quality < ship.shipInfo()->maxQuality() ? ship.GetQualityUpgradeInfo() : nullptr;
    if (!step || player().Cash < ship.GetUpgradeCashCount()) return false;
    // Having the items is not enough: each condition of the step has to be met as well.
    return std::ranges::all_of(RefitItems(ship), [](const auto& need) { return owns(need.first, need.second); }) &&
           std::ranges::all_of(step->questInfoList, [](const auto& quest) { return IsPassed(quest); });
}

std::map<int, int> Improvements::RefitItems(const NetShipInfo& ship)
{
    std::map<int, int> needed;
    // The common items all take the same count, and the step's own item is added on top. If that
    // item is also a common one, the needs add up: 10 and 5 make 15.
    for (int item : GameConfig::UpgradeShipItemList) needed[item] = ship.GetUpgradeMaterialCount();
    const ShipQualityUnlockInfo* step = ship.GetQualityUpgradeInfo();
    if (step && step->materialInfo) needed[step->materialInfo->itemInfoId] += step->reqQty;
    return needed;
}

// ---- gems

bool Improvements::CanRaiseGem(const NetUnitInfo& unit)
{
    if (player().Level < GameConfig::GEM_UPGRADE_LV_LIMIT) return false;
    // One rank holds for all six gems of the unit; it picks the gem item and the level limit.
    const int rank = unit.GetUnitGemRank();
    // Counts along with the list below, so the order of the levels there has to match the gem
    // types 0 to 5. Reordering the list would pair a level with the wrong gem.
    int type = 0;
    for (int level : {unit.GemLevelHp, unit.GemLevelLuk, unit.GemLevelPhyAtk, unit.GemLevelPhyDef, unit.GemLevelSpAtk,
                      unit.GemLevelSpDef}) {
        const int gem = GameConfig::GetGemItemIdByType(type++, rank);
        // The limit comes first, so no cost is asked for a gem that is at its highest level. One
        // gem that can rise is enough.
        if (level < GameConfig::GetGemMaxLevel(rank) && owns(gem, unit.charInfo()->GetGemLevelUpCost(level)))
            return true;
    }
    return false;
}

static int starCount(const InventoryNet& account)
{
    // Each stage adds 0 to 3 stars; stages with 3, 2 and 0 make 5.
    int stars = 0;
    for (const auto& stage : account.stageHistoryGroup.GetNetObjectList()) stars += stage->StarCount();
    return stars;
}

bool IsPassed(const ShipQualityUnlockQuest& quest)
{
    // Without an account no condition counts as met.
    const InventoryNet* account = InventoryNet::I();
    if (!account) return false;
    // The id is looked up as a unit and as a pilot before the type is known. Only the cases for
    // that kind use the result, so a null or unrelated record in the other does no harm.
    const auto unit = account->GetUnitInfo(quest.questReqId);
    const auto pilot = account->GetPilotInfo(quest.questReqId);
    // Compares one field, given as a member pointer, with the required quantity. A missing or
    // locked record fails, whatever its values.
    const auto has = [&](const auto& record, auto field) {
        return record && record->isUnlocked() && (*record).*field >= quest.questReqQty;
    };
    using Type = ShipQualityUnlockQuest::ShipUnlockQuestType;
    switch (quest.questType) {
    case Type::PLAYER_LEVEL: return account->playerInfo.Level >= quest.questReqQty;
    case Type::VIP_LEVEL: return account->playerInfo.VipLevel >= quest.questReqQty;
    case Type::CHAR_TOTAL: return account->unitGroup.CountIf(&NetUnitInfo::isUnlocked) >= quest.questReqQty;
    case Type::PILOT_TOTAL: return account->pilotGroup.CountIf(&NetPilotInfo::isUnlocked) >= quest.questReqQty;
    // Only the id matters here; the required quantity is not used.
    case Type::STAGE_FINISH: return account->IsStageWon(quest.questReqId);
    case Type::STAR_COUNT: return starCount(*account) >= quest.questReqQty;
    case Type::CHAR_STAR: return has(unit, &NetUnitInfo::Star);
    case Type::CHAR_QUALITY: return has(unit, &NetUnitInfo::Quality);
    case Type::CHAR_LEVEL: return has(unit, &NetUnitInfo::Level);
    case Type::PILOT_STAR: return has(pilot, &NetPilotInfo::Star);
    case Type::PILOT_LEVEL: return has(pilot, &NetPilotInfo::Level);
    }
    // A type without a case above counts as not met, which blocks the refit.
    return false;
}
