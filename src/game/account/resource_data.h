#pragma once
#include "game/tables/resource_data_slim.h"

class CharInfo;
class ItemInfo;
class PilotInfo;
class ShipCaptainInfo;
class ShipInfo;

// So much of one thing, as the server sends it in rewards, prices, mails and prizes.
struct ResourceData {
    std::string ResourceType; // the name of its kind, in any letters
    int ResourceId = 0;       // of the static record, for kinds that have one
    int Qty = 0;
    int Level = 0; // these three for whole units, pilots and ships
    int Star = 0;
    int Quality = 0;

    static ResourceData of(ResourceDataEnum kind, int id, int qty);
    static ResourceData ConvertToRD(const ResourceDataSlim& slimData);

    // NONE for a name that is no kind.
    ResourceDataEnum GetTypeEnum() const { return ResourceTypeOf(ResourceType); }
    static ResourceDataEnum ResourceTypeOf(std::string_view name);

    // What is meant, or none when this is something else.
    CharInfo* GetCharInfo() const;
    PilotInfo* GetPilotInfo() const;
    ItemInfo* GetItemInfo() const;
    ShipInfo* GetShipInfo() const;
    ShipCaptainInfo* GetShipCaptainInfo() const;

    std::string GetDisplayName() const;
    std::string GetDisplayDetail() const;

    DESCRIBED(ResourceData)
};
