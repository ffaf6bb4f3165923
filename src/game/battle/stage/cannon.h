#pragma once
#include "engine/math/curve.h"
#include "engine/scene/content.h"
#include "game/battle/attack/plain_attrib.h"
#include "game/battle/attack/unit_battle_attrib.h"
#include "game/battle/stage/turret_skill_events.h"

class ClipPlayer;

// A gun that turns along a curve and fires at intervals, without aiming. It can't be attacked.
class Cannon : public Component, public IAttacker, public PlainAttrib, public TurretSkillEvents, public IAuthoredCheck {
public:
    static constexpr int ACTION_PARTICLE_SLOT_COUNT = 3;
    enum class ActionState { NONE, IDLE, FIRE };

    Ref<SkillInfo> fireSkillInfo;
    Ref<SceneObject> turnBase; // the turning part, which also fires
    Ref<ClipPlayer> fireAnimationComponent;
    int sideId = 0;
    float initialIdleStateTime = 0; // seconds until it first fires
    float idleStateDuration = 60;
    Curve eulerYCurve; // direction over time
    float curveSpeedMin = 1;
    float curveSpeedMax = 1; // the speed of each pass is random

    ActionState state = ActionState::NONE;

    SceneObject& object() const override { return Component::object(); }
    IUnitAttribCPN* UnitAttribComponent() const override { return const_cast<Cannon*>(this); }
    bool isPlayer() const override;
    int SideId() const override { return sideId; }
    void setTarget(IAttacked*) override {}
    IAttacked* getTarget() const override { return nullptr; }
    void replaceTarget(IAttacked*, IAttacked*) override {}
    void onTargetLost(IAttacked*) override {}
    void onTargetSideChange(IAttacked*) override {}
    void onMakeDamage(IAttacked*, int) override {}
    void onKill(IAttacked*) override {}
    bool IsDead() const override { return false; }
    UnitBattleAttrib calcBattleAttrib(DamageType) override { return {.phyAtk = 1, .spAtk = 1}; }
    DamageResult sufferAttackDamage(IAttacker*, DamageType, const UnitBattleAttrib&, const HitStrength&) override
    {
        return DamageResult::NOEFFECT;
    }
    std::string whatIsWrong() const override
    {
        return whatIsWrongWith(fireSkillInfo.get(), ACTION_PARTICLE_SLOT_COUNT);
    }

protected:
    void started() override;
    void fixedStep() override;

    IAttacker& performer() override { return *this; }
    bool perform(const Moment& moment) override;
    SceneObject& anchor(int bone, bool isUpToDate) override;
    int bulletLayer(const Moment& moment) override;

private:
    void startIdleState();
    void startFireState();
    void sweep();
    void drawSpeed();

    double stateStartTime = 0;
    float prevCurveX = 0;
    float curCurveSpeed = 0;
    float nextSkillEventTime = -1;
    bool firstIdle = true;
    bool m_IsShot = false; // the present event is a shot, which starts at the turning part

    DESCRIBED(Cannon, Component)
};
ENUM_NAMES(Cannon::ActionState, NONE, IDLE, FIRE)
