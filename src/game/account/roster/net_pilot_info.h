#pragma once
#include "game/account/roster/roster_record.h"
#include "game/tables/units/unit_attrib.h"

class CharInfo;
class PilotInfo;
class SafeModVector;
struct BattlePasiveSkillInfo;

// A pilot of the player. At level 0 the player has only shards of him.
struct NetPilotInfo : RosterRecord<PilotInfo> {
    int PilotInfoId = 0;
    int Level = 0;
    int Star = 0;
    int ShardCount = 0;
    int SkillLevel1 = 0;
    int SkillMaxLevel1 = 0;
    int SkillLevel2 = 0;
    int SkillMaxLevel2 = 0;
    int SkillLevel3 = 0;
    int SkillMaxLevel3 = 0;
    int SkillLevel4 = 0;
    int SkillMaxLevel4 = 0;

    int ObjectId() const override { return PilotInfoId; }
    PilotInfo* pilotInfo() const { return info(); }
    bool isUnlocked() const { return Level > 0; }
    int nextLevelCashCost() const;
    int nextStarShardCost() const;

    // What he adds to a unit. It is more for units that he is trained for. Without a unit: his basic values.
    UnitAttrib GetUnitAttrib(const CharInfo* charInfo) const;
    // Adds these values and his skills to the modifiers. Returns the skills that depend on what happens in a fight.
    std::vector<BattlePasiveSkillInfo> postToModifierVector(const CharInfo* charInfo,
                                                            SafeModVector& modifierVector) const;
    int GetBattlePoint() const { return GetUnitAttrib(nullptr).GetTotalBattlePoint(); }

    DESCRIBED(NetPilotInfo)
};
