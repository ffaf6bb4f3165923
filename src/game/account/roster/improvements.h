#pragma once
#include <map>

class CharInfo;
class PilotInfo;
class ShipCaptainInfo;
class ShipInfo;
struct NetPilotInfo;
struct NetShipCaptainInfo;
struct NetShipInfo;
struct NetUnitInfo;
struct ShipQualityUnlockQuest;

// Whether the player can improve a unit, pilot, ship or captain now with what he owns. All red dots about them ask
// here: in the hub, in lists and on tabs.
struct Improvements {
    // ---- what the player does not have yet
    static bool CanUnlock(const CharInfo& unit);
    static bool CanUnlock(const PilotInfo& pilot);
    static bool CanUnlock(const ShipInfo& ship);
    static bool CanUnlock(const ShipCaptainInfo& captain);
    // ---- any of the improvements below
    static bool Any(const NetUnitInfo& unit);
    static bool Any(const NetPilotInfo& pilot);
    static bool Any(const NetShipInfo& ship);
    static bool Any(const NetShipCaptainInfo& captain);

    static bool CanLevelUp(const NetUnitInfo& unit);
    static bool CanLevelUp(const NetPilotInfo& pilot);
    static bool CanLevelUp(const NetShipInfo& ship);
    static bool CanStarUp(const NetPilotInfo& pilot);
    static bool CanStarUp(const NetShipCaptainInfo& captain);
    static bool CanRefit(const NetUnitInfo& unit);
    static bool CanRefit(const NetShipInfo& ship); // for a ship that is not owned: whether it can be built
    static bool CanRaiseGem(const NetUnitInfo& unit);

    // Items for a ship's next refit, with their counts.
    static std::map<int, int> RefitItems(const NetShipInfo& ship);
};

// Whether the account meets this condition for a ship's refit.
bool IsPassed(const ShipQualityUnlockQuest& quest);
