#pragma once
#include "game/account/roster/roster_record.h"

#include <array>

class CharInfo;
class PilotInfo;
class SafeModVector;
class ShipCaptainInfo;
class ShipInfo;
struct ShipQualityUnlockInfo;

// What the player has made of a ship; level 0 is not his yet.
struct NetShipInfo : RosterRecord<ShipInfo> {
    int ShipInfoId = 0;
    int Level = 0;
    int Exp = 0;     // within the level
    int Quality = 0; // 0 to 4: green, blue, purple, orange, red
    int EquippedShipCaptainInfoId = 0;

    int ObjectId() const override { return ShipInfoId; }
    ShipInfo* shipInfo() const { return info(); }
    bool isUnlocked() const { return Level > 0; }

    int MaxLevel() const { return Quality >= 4 ? 200 : 40 + 20 * Quality; }
    int NextLevelExp() const { return expOfLevel(Level); }
    int GetCurLeveLToMaxLevelExp() const;

    // ---- the next refit, or what wins the ship
    const ShipQualityUnlockInfo* GetQualityUpgradeInfo() const;
    int GetUpgradeMaterialCount() const;
    int GetUpgradeCashCount() const;

    DESCRIBED(NetShipInfo)

private:
    int expOfLevel(int level) const;
    // Which step of a refit table comes next.
    size_t nextStep() const { return isUnlocked() ? size_t(Quality) + 1 : 0; }
};

// A captain; without a star he is not hired yet.
struct NetShipCaptainInfo : RosterRecord<ShipCaptainInfo> {
    int ShipCaptainInfoId = 0;
    int Star = 0;
    int ShardCount = 0;

    int ObjectId() const override { return ShipCaptainInfoId; }
    ShipCaptainInfo* shipCaptainInfo() const { return info(); }
    bool isUnlocked() const { return Star > 0; }
    int nextStarShardCost() const;
    // What his habits do for a unit with its pilot, if it has one.
    void postToModifierVector(const CharInfo* charInfo, const PilotInfo* pilotInfo,
                              SafeModVector& modifierVector) const;

    DESCRIBED(NetShipCaptainInfo)
};

// Seconds until the ship skill is ready again. A captain's habits take some off; 0 is no captain.
float CalcCoolDown(const ShipInfo& ship, int shipQuality, int shipCaptainInfoID);
// What the captain adds to the ship skill: seconds, then damage.
std::array<int, 2> GetSKillModifier(const ShipInfo& ship, int shipCaptainInfoID);
