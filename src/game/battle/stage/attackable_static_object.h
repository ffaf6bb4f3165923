#pragma once
#include "engine/event/event.h"
#include "game/battle/attack/damage_texts.h"
#include "game/battle/stage/standing_target.h"

class ClipPlayer;

// An object of the map that can be attacked and destroyed, such as a gate or a generator.
class AttackableStaticObject : public StandingTarget {
public:
    Ref<SceneObject> damageTextPrefab;
    int maxHp = 1;
    int phyDef = 0;
    std::vector<uint8_t> attackableSide; // by side, 0 or 1; sides that are not in the list may always strike it
    Ref<ClipPlayer> targetAnimationComponent;
    std::string hittedAnimationName;
    std::string dieAnimationName;
    Event<> hittedEvent;
    Event<> dieEvent;
    float remainTimeAfterDie = -1; // seconds; a negative value keeps the wreck

    Event<AttackableStaticObject*> hpMpChangedEvent;

    int CurHp() const { return curHp; }
    virtual void setDead(IAttacker* attacker);

    bool IsDead() const override { return isDead; }
    UnitBattleAttrib calcBattleAttrib(DamageType) override { return {.phyDef = phyDef}; }
    bool isTargetType(const IAttacker* sourceUnit, int sourceSideId, SkillTargetEnum targetType) const override;
    DamageResult sufferAttackDamage(IAttacker* sourceUnit, DamageType damageType, const UnitBattleAttrib& attacker,
                                    const HitStrength& strength) override;
    void onSufferDamage(AttackDamageEventArgs& damageArgs) override;
    DamageResult receiveHeal(IAttacker* sourceUnit, SkillInfo* skill, int skilllevel, const SkillEvent& event) override;

protected:
    void created() override { curHp = maxHp; }

private:
    float play(const std::string& clip); // returns its length; 0 if there is none
    void showText(DamageResult result);

    int curHp = 1;
    bool isDead = false;
    DamageTexts damageTexts;

    DESCRIBED(AttackableStaticObject, StandingTarget)
};

// Changes the look of the object with its hit points.
class AttackableStaticObjectShapeChange : public Component {
public:
    struct ShapeChangeRec {
        float hpRatio = 0;
        Event<> aboveEvent;
        Event<> belowEvent;

        DESCRIBED(ShapeChangeRec)
    };

    Ref<AttackableStaticObject> unitAttribComponent;
    std::vector<ShapeChangeRec> shapeChanges;

    void OnHitEvent(); // bound to the object's own
    void ChangeShapeByHpRatio(float curHpRatio);

private:
    bool initHpRatio = false; // the first value is known
    float oldHpRatio = 1;

    DESCRIBED(AttackableStaticObjectShapeChange, Component)
};
