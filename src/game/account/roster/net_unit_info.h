#pragma once
#include "game/account/roster/roster_record.h"
#include "game/tables/skills/learn_skill.h"
#include "game/tables/units/unit_attrib.h"

#include <array>

class CharInfo;
class SafeModVector;
struct CharQualityMaterial;
struct NetPilotInfo;

// A unit of the player. At level 0 he has only shards of it.
struct NetUnitInfo : RosterRecord<CharInfo> {
    // A skill of the unit and the level at which it opens.
    class CharLearnSkill : public ILearnSkill {
    public:
        CharLearnSkill(const NetUnitInfo& owner, SkillInfo* skill, int reqLevel);
        SkillInfo* skillInfo() const override { return m_SkillInfo.get(); }
        void setSkillInfo(SkillInfo* skill);
        int skilllevel() const override; // 0 below reqLevel, else the highest level

        const NetUnitInfo* skillOwner;
        int reqLevel;

    private:
        Ref<SkillInfo> m_SkillInfo;
    };

    // Items that replace shards of any unit of an element, by element; 0: none.
    static constexpr std::array<int, 4> UniversalShardItemId{0, 3144, 3145, 3146};
    static constexpr std::array<int, 2> UniversalShardExcludeCharInfoId{1064, 1188};

    int CharInfoId = 0;
    int Level = 0;
    int Star = 0;
    int Quality = 0;
    int ShardCount = 0;
    int GemLevelHp = 0;
    int GemLevelLuk = 0;
    int GemLevelPhyAtk = 0;
    int GemLevelPhyDef = 0;
    int GemLevelSpAtk = 0;
    int GemLevelSpDef = 0;

    int ObjectId() const override { return CharInfoId; }
    CharInfo* charInfo() const { return info(); }
    // Uses this static record, also when the tables do not list it. For units that only appear in battles.
    void ForceCharInfo(CharInfo* icharInfo);
    bool isUnlocked() const { return Level > 0; }

    // ---- what the next step costs; 0 or null without a static record
    int nextLevelCashCost() const;
    int nextStarShardCost() const;
    const CharQualityMaterial* nextQualityItemCost() const;
    // Whether there are enough shards, including universal ones.
    bool CanStarUp() const;
    bool CanUseUinversalShard() const;
    int GetUniversalShardId() const;

    // ---- strength: from level, star and quality, then gems, then the pilot
    UnitAttrib GetUnitAttrib() const;
    void calcBaseAttrib(UnitAttrib& resultAttrib) const;
    void postToModifierVector(SafeModVector& modifierVector) const;
    static int GemEffectBonus(int GemLevel);
    int GetBattlePoint(const NetPilotInfo* pilotNetInfo = nullptr) const;
    int GetUnitGemRank() const; // 1 once all gems have reached the first limit

    // Valid as long as this record.
    const std::vector<CharLearnSkill>& usableSkills() const;

    DESCRIBED(NetUnitInfo)

private:
    // Skills point to the unit that owns them, so a copy of the unit starts without and makes its own.
    struct Skills : std::vector<CharLearnSkill> {
        Skills() = default;
        Skills(const Skills&) : vector() {}
        Skills& operator=(const Skills&) { return clear(), *this; }
    };
    mutable Skills m_UsableSkills;
};
