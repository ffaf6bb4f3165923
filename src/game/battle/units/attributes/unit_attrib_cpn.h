/*
 * Declares the state and interface shared by the kinds of units: points, cached attributes,
 * cooldowns, buffs and shields. Derived classes supply the skills and, through recalcBaseAttrib,
 * the base values; the rest is built on these. Setters of points raise events as they store, and
 * reading the current attributes can do so too, because it may cut the hit points to a new
 * maximum. In methods with realOrTest, false asks what would happen without applying the effect.
 */
#pragma once
#include "engine/object/component.h"
#include "game/battle/attack/unit_attrib_interface.h"
#include "game/battle/attack/unit_battle_attrib.h"
#include "game/tables/units/safe_mod_vector.h"
#include "game/tables/units/unit_attrib.h"

#include <memory>
#include <vector>

class CharBaseInfo;
class ILearnSkill;
class SkillInfo;
class Unit;

// Hit points, skill points and dash points of a unit, and everything that changes its strength for a while. Each kind
// of unit has a class of its own on top.
class UnitAttribCPN : public Component, public IUnitAttribCPN {
public:
    // In seconds. The regeneration rates below apply once per period, so they are rates per second
    // only while this is 1.
    static constexpr float LONG_FIXED_UPDATE_PERIOD = 1;
    static constexpr int HP_REGEN_ADD_INACTIVE = 2; // each second, on the bench
    // Per cent of the maximum hit points.
    static constexpr float HP_REGEN_PERMAX_INACTIVE = 0.5f;
    static constexpr int SP_REGEN_ADD_ACTIVE = 3;
    static constexpr int SP_REGEN_ADD_INACTIVE = 9;
    static constexpr int SP_INIT = 299;
    static constexpr int SP_MAX = 500;
    static constexpr int DASH_PT_INIT = 500;
    static constexpr int DASH_PT_MAX = 500;
    // Added to the dashPtRegen of the character's record.
    static constexpr int DASH_PT_REGEN = 40;
    // Hundredths let small regeneration add up: 0.5 per cent of 150 is 0.75 points, stored as 75,
    // where whole points would lose it.
    static constexpr int64_t CUR_HP_SCALE = 100;
    // Cooldown slots behind those of the record's skillAttacks.
    static constexpr int EXTRA_SKILL_COUNT = 1;

    // A running buff.
    struct Buff {
        Ref<BuffInfo> buffInfo;
        // The record's value plus what was added on top. It may be negative; buffs are compared by
        // its absolute value.
        int modifierValue = 0;
        float duration = 0;
        // On the game clock, like all end times here.
        double expireTime = 0;
        Ref<SceneObject> attachment;
    };
    struct DamageShield {
        int damageRemain = 0;
        // Stays as it was at the start, for DamageShieldRemainRatio.
        int damageRemainInitial = 0;
        float duration = 0;
        double expireTime = 0;
        Ref<SceneObject> attachment;
    };

    // Raised with the unit whose numbers changed.
    Event<Unit*> hpMpChangedEvent;
    Event<Unit*> buffChangedEvent;
    Event<Unit*> damageShieldChangedEvent;
    // Raised only when the cached modifiers are rebuilt. A listener whose share changes has to
    // call setModifierVectorOutdate, or the old values stay in use.
    Event<SafeModVector&> modifiersAskedEvent; // listeners add their own modifiers

    // ---- who it is
    virtual CharBaseInfo* getCharInfo() { return nullptr; }
    virtual int getCharLevel() const { return 0; }
    virtual int getCharStar() const { return 0; }
    virtual int usableSkillCount() = 0;
    virtual const ILearnSkill* usableSkill(int charSkillId) = 0; // null if there is none
    virtual int getSkilllevel(int charSkillId, SkillInfo* skillInfo);

    // ---- how it stands
    int CurHp() const { return int(m_CurHpDec / CUR_HP_SCALE); }
    int64_t CurHpDec() const { return m_CurHpDec; }
    void setCurHpDec(int64_t value);
    int CurSp() const { return m_CurSp; }
    void setCurSp(int value);
    int CurDashPt() const { return m_CurDashPt; }
    void setCurDashPt(int value);
    bool IsDead() const override { return m_IsDead; }
    // Changes only the flag; setDead also empties the hit points, sends onDie and clears buffs.
    void setIsDead(bool dead) { m_IsDead = dead; }
    // Sets the values directly.
    void initializeHpSp(int newCurHp, int newCurSp, int newDashPt);

    const UnitAttrib& BaseAttrib();
    // The reference points into this component, and its values change with the next recalculation.
    const UnitAttrib& CurAttrib();
    int CurMoveSpeed() { return CurAttrib().moveSpeed; }
    float CurAtkSpeed(); // per cent
    int CurPainDef() override;
    DamageElementType damageElementType() const override;
    int getModifier(UnitAttribModifierEnum modifier) override;
    UnitBattleAttrib calcBattleAttrib(DamageType attackerDamageType) override;
    void setBaseAttribOutdate();
    void setModifierVectorOutdate();
    void setCurAttribOutdate();

    // ---- what happens to it
    DamageResult sufferAttackDamage(IAttacker* attacker, DamageType damageType,
                                    const UnitBattleAttrib& attackerBattleAttrib, const HitStrength& strength) override;
    // Bypasses shields; sufferAttackDamage takes their share off first.
    void sufferDamage(IAttacker* attacker, int damage);
    DamageResult sufferHeal(IAttacker* attacker, int hpAdd, int hpPerMax, bool raiseDead, bool realOrTest);
    bool revive(bool realOrTest);
    DamageResult receiveSupplySp(IAttacker* attacker, int spAdd, int spPerMax, bool realOrTest);
    virtual void setDead(IAttacker* attacker);
    void absorbSpByKill() override {}
    void absorbSpByHit() override {}

    // ---- skills; a skill without a slot has the id -1
    virtual bool canPaySkillCost(int charSkillId, SkillInfo* skillInfo, int skilllevel);
    virtual void paySkillCost(int charSkillId, SkillInfo* skillInfo, int skilllevel);
    float getRemainUseSkillTime(int charSkillId, SkillInfo* skillInfo) const; // seconds; negative if it is ready
    void clearAllSkillCoolDownTime();

    // ---- buffs and shields
    bool addBuff(BuffInfo& newBuffInfo, int modifierAdd, float durationAdd, bool realOrTest) override;
    bool cleanBuff(int minCleanLevel, int maxCleanLevel, bool realOrTest) override;
    void clearBuff(bool keepAtDeadEnable);
    // Raises no event and leaves the recheck time alone; that is up to the caller.
    void removeBuff(int index);
    void updateBuff();
    bool addDamageShield(int damageRemain, int damagePerMax, float duration, SceneObject* attachmentPrefab,
                         const std::string& attachBoneName, bool realOrTest) override;
    void removeDamageShield(int index);
    void updateDamageShield();
    int DamageShieldRemain() const;
    float DamageShieldRemainRatio() const;
    const std::vector<Buff>& buffArray() const { return m_BuffArray; }
    const std::vector<DamageShield>& damageShieldArray() const { return m_DamageShieldArray; }

    // ---- for the unit: at its start, and in each fixed step, also on the bench
    virtual void onStart();
    virtual void onUpdate();

protected:
    void created() override;
    // Has to fill m_BaseAttrib and set m_BaseAttribUpToDate.
    virtual void recalcBaseAttrib() = 0;
    // An override has to call this one, which adds the buffs, raises modifiersAskedEvent and sets
    // the flag that ends the rebuild.
    virtual void postToModifierVector(SafeModVector& modifierVector);
    virtual void longFixedUpdate();
    virtual void onHpMpChange();
    virtual void onBuffChanged();
    virtual void onDamageShieldChanged();
    int64_t hpMaxDec() { return int64_t(CurAttrib().hpMax) * CUR_HP_SCALE; }
    const SafeModVector& modifiers(); // recalculated if needed

    Ref<Unit> m_Unit;
    UnitAttrib m_BaseAttrib;
    bool m_BaseAttribUpToDate = false;
    UnitAttrib m_CurAttrib;
    // Cleared whenever one of the other two flags is cleared through the setters above.
    bool m_CurAttribUpToDate = false;
    SafeModVector m_ModifierVector;
    bool m_ModifierVectorUpToDate = false;
    std::vector<Buff> m_BuffArray;
    // The earliest end among the buffs, so that onUpdate need not go through the list in each
    // step. The 0 makes the first update check.
    double m_BuffRecheckTime = 0;
    std::vector<DamageShield> m_DamageShieldArray;
    double m_DamageShieldRecheckTime = 0;
    // For each slot, the game time from which the skill is ready again.
    std::vector<double> m_NextUseSkillTime; // empty until the first skill
    // While false, the unit neither takes damage nor regenerates.
    bool m_HpInitialized = false;
    bool m_IsDead = false;
    double m_LongFixedUpdateTime = 0;
    int64_t m_CurHpDec = CUR_HP_SCALE; // hundredths of a point
    int m_CurSp = 0;
    int m_CurDashPt = 0;

private:
    void regenerate();
    // Returns the damage that gets past the shields.
    int absorbByShields(int damage);
    template<class Condition>
    bool removeBuffsIf(const Condition& condition);
    Ref<SceneObject> hang(SceneObject* prefab, const std::string& boneName, bool followsAlways) const;

    DESCRIBED(UnitAttribCPN, Component)
};
