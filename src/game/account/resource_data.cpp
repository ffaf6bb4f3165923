/*
 * Builds resources and answers what a resource is and how it reads to the player. The kind is
 * stored as text, so each question first parses ResourceType through GetTypeEnum(). The getters of
 * static records check that kind before they look up the id, and the display texts are built on
 * these getters. Kinds without a static record, such as cash or energy, take their texts straight
 * from the text tables.
 */
#include "game/account/resource_data.h"

#include "game/tables/item_info.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "texts/AttributeText.h"
#include "texts/ItemDescText.h"

#include <algorithm>

DESCRIBE(ResourceData) { FIELDS(ResourceType, ResourceId, Qty, Level, Star, Quality); }

// Level, Star and Quality keep their 0, so the result describes a plain quantity. The kind is
// written as its name, which GetTypeEnum() later parses back.
ResourceData ResourceData::of(ResourceDataEnum kind, int id, int qty)
{
    ResourceData made;
    made.ResourceType = nameOf(kind);
    made.ResourceId = id;
    made.Qty = qty;
    return made;
}

ResourceDataEnum ResourceData::ResourceTypeOf(std::string_view name)
{
    // The lookup yields no value for an unknown name; 0 then stands for NONE.
    return ResourceDataEnum(enumerationOf(ResourceDataEnum()).valueOf(name, true).value_or(0));
}

ResourceData ResourceData::ConvertToRD(const ResourceDataSlim& slimData)
{
    return ResourceData::of(slimData.ResourceType, slimData.ResourceId, slimData.Qty);
}

// ---- the static record

template<class Info>
static Info* infoOf(const ResourceData& data, std::initializer_list<ResourceDataEnum> kinds)
{
    // An id means something only together with its kind, so the kind is tested first. An ITEM with
    // id 5 gives null from GetPilotInfo(), even if there is a pilot 5.
    return std::ranges::count(kinds, data.GetTypeEnum()) ? StaticResManager::GetInfoByID<Info>(data.ResourceId)
                                                         : nullptr;
}

CharInfo* ResourceData::GetCharInfo() const
{
    // Shards carry the id of the unit they belong to, so both kinds lead to the same record.
    // Pilots and captains work alike.
    return infoOf<CharInfo>(*this, {ResourceDataEnum::CHAR, ResourceDataEnum::CHAR_SHARD});
}
PilotInfo* ResourceData::GetPilotInfo() const
{
    return infoOf<PilotInfo>(*this, {ResourceDataEnum::PILOT, ResourceDataEnum::PILOT_SHARD});
}
ItemInfo* ResourceData::GetItemInfo() const { return infoOf<ItemInfo>(*this, {ResourceDataEnum::ITEM}); }
ShipInfo* ResourceData::GetShipInfo() const { return infoOf<ShipInfo>(*this, {ResourceDataEnum::SHIP}); }
ShipCaptainInfo* ResourceData::GetShipCaptainInfo() const
{
    return infoOf<ShipCaptainInfo>(*this, {ResourceDataEnum::SHIP_CAPTAIN, ResourceDataEnum::CAP_SHARD});
}

// ---- what the player reads

template<class Info>
static std::string nameOfInfo(const Info* info)
{
    // A missing record gives an empty name; for shards only the word for shards is then left.
    return info ? info->DisplayName() : std::string();
}

std::string ResourceData::GetDisplayName() const
{
    using enum ResourceDataEnum;
    switch (GetTypeEnum()) {
    case CASH: return say(AttributeText::CASH);
    case GOLDCOIN: return say(AttributeText::GOLD_COINS);
    case PIBOCOIN: return say(AttributeText::PIBO_COINS);
    case EXP: return say(AttributeText::EXP);
    case ENERGY: return say(AttributeText::ENERGY);
    case RANK_EXP: return say(AttributeText::RENOWN);
    case CHAR: return nameOfInfo(GetCharInfo());
    case PILOT: return nameOfInfo(GetPilotInfo());
    case ITEM: return nameOfInfo(GetItemInfo());
    case SHIP: return nameOfInfo(GetShipInfo());
    case SHIP_CAPTAIN: return nameOfInfo(GetShipCaptainInfo());
    case CHAR_SHARD: return nameOfInfo(GetCharInfo()) + say(AttributeText::SHARDS);
    case PILOT_SHARD: return nameOfInfo(GetPilotInfo()) + say(AttributeText::SHARDS);
    case CAP_SHARD: return nameOfInfo(GetShipCaptainInfo()) + say(AttributeText::SHARDS);
    // Listed by name instead of a default, so that a compiler that checks switches over enums can
    // point out a new kind. These have no name and end in the empty string.
    case NONE:
    case EVENT_ENERGY:
    case WORLDBOSS_ENERGY: break;
    }
    return {};
}

std::string ResourceData::GetDisplayDetail() const
{
    using enum ResourceDataEnum;
    switch (GetTypeEnum()) {
    case CASH: return say(ItemDescText::CASH);
    case PIBOCOIN: return say(ItemDescText::PIBO_COINS);
    case GOLDCOIN: return say(ItemDescText::GOLD_COINS);
    case ENERGY: return say(ItemDescText::ENERGY);
    case EXP: return say(ItemDescText::EXP);
    case CHAR_SHARD:
    case PILOT_SHARD:
    case CAP_SHARD: return say(ItemDescText::SHARDS);
    case RANK_EXP: return say(ItemDescText::RENOWN);
    // The braces keep the local variable out of the default case; C++ forbids jumping past its
    // initialisation.
    case ITEM: {
        const ItemInfo* item = GetItemInfo();
        return item ? item->DisplayDetail() : std::string();
    }
    // Whole units, pilots, ships and captains show their name as detail. Kinds without a name end
    // up empty here too.
    default: return GetDisplayName();
    }
}
