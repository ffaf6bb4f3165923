/*
 * Tests one condition of a ship refit against the account that InventoryNet holds. The quest's
 * type picks what is compared: a level of the player, a total over a whole group, or the one
 * record whose id is questReqId. Nothing is kept between calls, so totals are counted afresh each
 * time. Without an account no condition is met.
 */
#include "game/account/roster/ship_quests.h"

#include "game/account/inventory_net.h"
#include "game/tables/ships/ship_info.h"

#include <algorithm>

template<class T>
static int ownedCount(const NetObjectGroup<T>& group)
{
    // The group can also hold locked records, so its size would count too many.
    return int(std::ranges::count_if(group.GetNetObjectList(),
                                     [](const std::shared_ptr<T>& held) { return held->isUnlocked(); }));
}

static int starCount(const InventoryNet& account)
{
    int stars = 0;
    for (const auto& stage : account.stageHistoryGroup.GetNetObjectList()) stars += stage->StarCount();
    return stars;
}

bool IsPassed(const ShipQualityUnlockQuest& quest)
{
    const InventoryNet* account = InventoryNet::I();
    if (!account) return false;
    // Looked up before the type is known; the cases that do not use has() ignore both results.
    const auto unit = account->GetUnitInfo(quest.questReqId);
    const auto pilot = account->GetPilotInfo(quest.questReqId);
    // A locked record meets no condition, whatever its values. With questReqQty 5, an unlocked
    // unit with Star 5 passes and one with Star 4 does not.
    const auto has = [&](const auto& record, auto field) {
        return record && record->isUnlocked() && (*record).*field >= quest.questReqQty;
    };
    using Type = ShipQualityUnlockQuest::ShipUnlockQuestType;
    switch (quest.questType) {
    case Type::PLAYER_LEVEL: return account->playerInfo.Level >= quest.questReqQty;
    case Type::VIP_LEVEL: return account->playerInfo.VipLevel >= quest.questReqQty;
    case Type::CHAR_TOTAL: return ownedCount(account->unitGroup) >= quest.questReqQty;
    case Type::PILOT_TOTAL: return ownedCount(account->pilotGroup) >= quest.questReqQty;
    // One win is enough here; questReqQty is not read.
    case Type::STAGE_FINISH: {
        const auto stage = account->GetStageHistory(quest.questReqId);
        return stage && stage->WinCount > 0;
    }
    case Type::STAR_COUNT: return starCount(*account) >= quest.questReqQty;
    case Type::CHAR_STAR: return has(unit, &NetUnitInfo::Star);
    case Type::CHAR_QUALITY: return has(unit, &NetUnitInfo::Quality);
    case Type::CHAR_LEVEL: return has(unit, &NetUnitInfo::Level);
    case Type::PILOT_STAR: return has(pilot, &NetPilotInfo::Star);
    case Type::PILOT_LEVEL: return has(pilot, &NetPilotInfo::Level);
    }
    // A type without a case above counts as not met.
    return false;
}
