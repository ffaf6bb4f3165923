#include "engine/text/format.h"
#include "game/account/inventory_net.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/core/text/text_res_lang.h"

#include <algorithm>

template<class T>
static int ownedCount(const NetObjectGroup<T>& group)
{
    return int(std::ranges::count_if(group.GetNetObjectList(),
                                     [](const std::shared_ptr<T>& held) { return held->isUnlocked(); }));
}

static int starCount(const InventoryNet& account)
{
    int stars = 0;
    for (const auto& stage : account.stageHistoryGroup.GetNetObjectList()) stars += stage->StarCount();
    return stars;
}

bool ShipQualityUnlockQuest::IsPassed() const
{
    const InventoryNet* account = InventoryNet::I();
    if (!account) return false;
    const auto unit = account->GetUnitInfo(questReqId);
    const auto pilot = account->GetPilotInfo(questReqId);
    const auto has = [this](const auto& record, auto field) {
        return record && record->isUnlocked() && (*record).*field >= questReqQty;
    };
    switch (questType) {
    case ShipUnlockQuestType::PLAYER_LEVEL: return account->playerInfo.Level >= questReqQty;
    case ShipUnlockQuestType::VIP_LEVEL: return account->playerInfo.VipLevel >= questReqQty;
    case ShipUnlockQuestType::CHAR_TOTAL: return ownedCount(account->unitGroup) >= questReqQty;
    case ShipUnlockQuestType::PILOT_TOTAL: return ownedCount(account->pilotGroup) >= questReqQty;
    case ShipUnlockQuestType::STAGE_FINISH: {
        const auto stage = account->GetStageHistory(questReqId);
        return stage && stage->WinCount > 0;
    }
    case ShipUnlockQuestType::STAR_COUNT: return starCount(*account) >= questReqQty;
    case ShipUnlockQuestType::CHAR_STAR: return has(unit, &NetUnitInfo::Star);
    case ShipUnlockQuestType::CHAR_QUALITY: return has(unit, &NetUnitInfo::Quality);
    case ShipUnlockQuestType::CHAR_LEVEL: return has(unit, &NetUnitInfo::Level);
    case ShipUnlockQuestType::PILOT_STAR: return has(pilot, &NetPilotInfo::Star);
    case ShipUnlockQuestType::PILOT_LEVEL: return has(pilot, &NetPilotInfo::Level);
    }
    return false;
}

std::string ShipQualityUnlockQuest::Desc() const
{
    if (questType < ShipUnlockQuestType::PLAYER_LEVEL || questType > ShipUnlockQuestType::PILOT_LEVEL) return {};
    const std::string& form = TextResLang::get(TextResGroupEnum::ShipDetail, int(questType));
    // "{rarity} {name} must reach {amount}"; nothing for somebody whom the tables do not know.
    const auto about = [&](const auto* info) {
        return info ? format(form, TextResLang::get(TextResGroupEnum::Attribute, info->rare + 18), info->DisplayName(),
                             questReqQty)
                    : "";
    };
    switch (questType) {
    case ShipUnlockQuestType::STAGE_FINISH: {
        const StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(questReqId);
        return stage ? format(form, stage->DisplayName()) : "";
    }
    case ShipUnlockQuestType::CHAR_STAR:
    case ShipUnlockQuestType::CHAR_QUALITY:
    case ShipUnlockQuestType::CHAR_LEVEL: return about(StaticResManager::GetInfoByID<CharInfo>(questReqId));
    case ShipUnlockQuestType::PILOT_STAR:
    case ShipUnlockQuestType::PILOT_LEVEL: return about(StaticResManager::GetInfoByID<PilotInfo>(questReqId));
    default: return format(form, questReqQty);
    }
}
