#pragma once
#include "game/tables/resource_data_slim.h"

class CharInfo;
class ItemInfo;
class PilotInfo;
class ShipCaptainInfo;
class ShipInfo;

// A quantity of a resource, as the server sends it in rewards, prices and mails.
struct ResourceData {
    std::string ResourceType; // name of a ResourceDataEnum, upper or lower case
    int ResourceId = 0;       // id of the static record, for kinds that have one
    int Qty = 0;
    int Level = 0; // this and the next two: for whole units, pilots and ships
    int Star = 0;
    int Quality = 0;

    static ResourceData of(ResourceDataEnum kind, int id, int qty);
    static ResourceData ConvertToRD(const ResourceDataSlim& slimData);

    // NONE for an unknown name.
    ResourceDataEnum GetTypeEnum() const { return ResourceTypeOf(ResourceType); }
    static ResourceDataEnum ResourceTypeOf(std::string_view name);

    // The static record, also for shards of it; null when the resource is of another kind.
    CharInfo* GetCharInfo() const;
    PilotInfo* GetPilotInfo() const;
    ItemInfo* GetItemInfo() const;
    ShipInfo* GetShipInfo() const;
    ShipCaptainInfo* GetShipCaptainInfo() const;

    std::string GetDisplayName() const;
    std::string GetDisplayDetail() const;

    DESCRIBED(ResourceData)
};
