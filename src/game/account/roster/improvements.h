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

// What the player could do for a member of the roster right now, with what he owns: the dots on the home screen, on the
// entries of lists and on the tabs of each screen all ask here.
struct Improvements {
    // ---- those whom the player does not have yet
    static bool CanUnlock(const CharInfo& unit);
    static bool CanUnlock(const PilotInfo& pilot);
    static bool CanUnlock(const ShipInfo& ship);
    static bool CanUnlock(const ShipCaptainInfo& captain);
    // ---- anything at all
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
    static bool CanRefit(const NetShipInfo& ship); // one that is not owned: whether it can be built
    static bool CanRaiseGem(const NetUnitInfo& unit);

    // What the next step of a ship takes, by item; a step may name one that every step needs, too.
    static std::map<int, int> RefitItems(const NetShipInfo& ship);
};

// Whether the player's account meets this condition of a refit.
bool IsPassed(const ShipQualityUnlockQuest& quest);
