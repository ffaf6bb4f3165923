/*
 * Lets code for hits and skills work on a target's skill points, buffs and shields without knowing
 * its kind. The values that `calcBattleAttrib` returns for an attacker are of the type that
 * `sufferAttackDamage` takes, so one side can prepare an attack and the other suffer it.
 */
#pragma once
#include "engine/reflect/ref.h"
#include "game/battle/attack/damage_result.h"

#include <string>

class BuffInfo;
class IAttacker;
class SceneObject;
// Scoped enums are int unless they say otherwise, which allows declaring them without their
// header. Their definitions must not name another underlying type.
enum class DamageElementType;
enum class DamageType;
enum class UnitAttribModifierEnum;
struct HitStrength;
struct UnitBattleAttrib;

// Attributes of a fighter or target: unit, turret, chest or ship. With `realOrTest` false an operation only tells
// whether it would succeed.
class IUnitAttribCPN {
public:
    virtual ~IUnitAttribCPN() = default;
    virtual bool IsDead() const = 0;
    virtual UnitBattleAttrib calcBattleAttrib(DamageType skillDamageType) = 0;
    virtual int getModifier(UnitAttribModifierEnum modifier) = 0;
    // Selects the hit data of an attack; from 1 on, a hit without such data doesn't push.
    virtual int CurPainDef() = 0;
    virtual DamageElementType damageElementType() const = 0;
    virtual DamageResult sufferAttackDamage(IAttacker* sourceUnit, DamageType damageType,
                                            const UnitBattleAttrib& attacker, const HitStrength& strength) = 0;
    virtual void absorbSpByKill() = 0;
    virtual void absorbSpByHit() = 0;
    virtual bool addBuff(BuffInfo& newBuffInfo, int modifierAdd, float durationAdd, bool realOrTest) = 0;
    virtual bool cleanBuff(int minCleanLevel, int maxCleanLevel, bool realOrTest) = 0;
    virtual bool addDamageShield(int damageRemain, int damagePerMax, float duration, SceneObject* attachmentPrefab,
                                 const std::string& attachBoneName, bool realOrTest) = 0;
};
