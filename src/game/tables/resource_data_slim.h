#pragma once
#include "engine/reflect/type.h"

// Everything that can be won, held or spent.
enum class ResourceDataEnum {
    NONE,
    CASH,
    GOLDCOIN,
    PIBOCOIN,
    EXP,
    ENERGY,
    CHAR,
    CHAR_SHARD,
    PILOT,
    PILOT_SHARD,
    ITEM,
    EVENT_ENERGY,
    WORLDBOSS_ENERGY,
    SHIP,
    RANK_EXP,
    SHIP_CAPTAIN,
    CAP_SHARD,
};
ENUM_NAMES(ResourceDataEnum, NONE, CASH, GOLDCOIN, PIBOCOIN, EXP, ENERGY, CHAR, CHAR_SHARD, PILOT, PILOT_SHARD, ITEM,
           EVENT_ENERGY, WORLDBOSS_ENERGY, SHIP, RANK_EXP, SHIP_CAPTAIN, CAP_SHARD)

// A quantity of a resource, as the static tables store it.
struct ResourceDataSlim {
    ResourceDataEnum ResourceType = ResourceDataEnum::NONE;
    int ResourceId = 0; // 0 for kinds without records, such as cash
    int Qty = 0;

    DESCRIBED(ResourceDataSlim)
};

// For players of a VIP level only.
struct ResourceDataSlimReqVip : ResourceDataSlim {
    int ReqVipLevel = 0;

    DESCRIBED(ResourceDataSlimReqVip, ResourceDataSlim)
};

// What a stage gives.
struct RewardItemData {
    ResourceDataEnum resourceType = ResourceDataEnum::NONE;
    int resourceId = 0;
    int qty = 0;

    DESCRIBED(RewardItemData)
};

struct RewardItemRec : RewardItemData {
    bool displayOnUI = false;
    bool isExtraDropItem = false;

    DESCRIBED(RewardItemRec, RewardItemData)
};
