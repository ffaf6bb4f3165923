#pragma once
#include "game/account/roster/roster_record.h"

#include <array>

class CharInfo;
class PilotInfo;
class SafeModVector;
class ShipCaptainInfo;
class ShipInfo;
struct ShipQualityUnlockInfo;

// A ship of the player. At level 0 it is not built yet.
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

    // ---- the next refit; at level 0, what it takes to build the ship
    const ShipQualityUnlockInfo* GetQualityUpgradeInfo() const;
    int GetUpgradeMaterialCount() const;
    int GetUpgradeCashCount() const;

    DESCRIBED(NetShipInfo)

private:
    int expOfLevel(int level) const;
    // Index of the next refit in the tables; 0 is the building of the ship.
    size_t nextStep() const { return isUnlocked() ? size_t(Quality) + 1 : 0; }
};

// A captain of the player. Without a star he is not hired yet.
struct NetShipCaptainInfo : RosterRecord<ShipCaptainInfo> {
    int ShipCaptainInfoId = 0;
    int Star = 0;
    int ShardCount = 0;

    int ObjectId() const override { return ShipCaptainInfoId; }
    ShipCaptainInfo* shipCaptainInfo() const { return info(); }
    bool isUnlocked() const { return Star > 0; }
    int nextStarShardCost() const;
    // Adds what his passive skills do for a unit and its pilot, who may be null.
    void postToModifierVector(const CharInfo* charInfo, const PilotInfo* pilotInfo,
                              SafeModVector& modifierVector) const;

    DESCRIBED(NetShipCaptainInfo)
};

// Cooldown of the ship skill in seconds. The captain may shorten it; 0: no captain.
float CalcCoolDown(const ShipInfo& ship, int shipQuality, int shipCaptainInfoID);
// What the captain adds to the ship skill: duration in seconds, then damage.
std::array<int, 2> GetSKillModifier(const ShipInfo& ship, int shipCaptainInfoID);
