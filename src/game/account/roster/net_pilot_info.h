#pragma once
#include "game/account/roster/roster_record.h"
#include "game/tables/units/unit_attrib.h"

class CharInfo;
class PilotInfo;
class SafeModVector;
struct BattlePasiveSkillInfo;

// What the player has made of a pilot. At level 0 he only has shards.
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

    // What he adds to a unit; more when he has trained with it. Without a unit: what he is worth by himself.
    UnitAttrib GetUnitAttrib(const CharInfo* charInfo) const;
    // The same and his skills. The answer are those skills that work in the middle of a fight.
    std::vector<BattlePasiveSkillInfo> postToModifierVector(const CharInfo* charInfo,
                                                            SafeModVector& modifierVector) const;
    int GetBattlePoint() const { return GetUnitAttrib(nullptr).GetTotalBattlePoint(); }

    DESCRIBED(NetPilotInfo)
};
