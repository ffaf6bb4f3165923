#pragma once
#include "engine/object/component.h"
#include "game/battle/attack/attack_interfaces.h"

#include <functional>
#include <span>

class Curve;
class SkillInfo;
class Unit;

// Decides what a unit does next. Base of the player's input and of the AI.
class UnitControllerBase : public Component {
public:
    static constexpr float NEAR_DISTANCE = 32;
    static constexpr float FAR_DISTANCE = 64;
    static constexpr float WALK_HIGH_THRESHOLD = 0.9f;
    static constexpr float RUN_LOW_THRESHOLD = 0.8f;
    static constexpr float DRIFT_SPEED_GAIN = 1.5f;
    static constexpr float DASH_STEP_DIST = 5;

    virtual bool isAI() const = 0;                // in this moment, the AI controls it
    virtual bool isMind() const { return false; } // only the AI ever controls it
    virtual void onStart() = 0;                   // called by the unit when it starts
    virtual void onUpdate() = 0;                  // called in each fixed step while enabled

    virtual void setTarget(IAttacked*) {}
    virtual void aiClearTarget(bool willFindTarget) { (void)willFindTarget; }
    virtual IAttacked* getTarget() const { return nullptr; }
    virtual void replaceTarget(IAttacked*, IAttacked*) {}
    virtual void onTargetLost(IAttacked*) {}
    virtual void onTargetSideChange(IAttacked*) {}
    virtual void forceClearTarget() {}
    virtual void setFollowUnit(Unit*) {}
    // An attack along this line is coming; `isNearest` if this unit would be hit first.
    virtual void warnDamageLine(IAttacker*, const Vector3& startPos, const Vector3& lineDir, float lineDist,
                                bool isNearest)
    {
        (void)startPos, (void)lineDir, (void)lineDist, (void)isNearest;
    }

    virtual void cameraVibrate() {}
    virtual void cameraZoomIn() {}
    virtual void cameraZoomOut() {}
    virtual void cameraZoomLevel(float) {}
    virtual void cameraZoomReturn() {}
    virtual void cameraZoomCurveOn(const Curve&, float startTime) { (void)startTime; }
    virtual void cameraZoomCurveOff() {}

    // ---- what hands and minds share
    IAttacked* searchNearestTarget(float maxDist, const std::function<bool(IAttacked&)>& validTargetFunc);
    Unit* searchNearestTargetUnit(float maxDist, const std::function<bool(Unit&)>& validTargetFunc);
    IAttacked* selectNearestTarget(std::span<const Ref<IAttacked>> candidates,
                                   const std::function<bool(IAttacked&)>& validTargetFunc);
    bool defaultValidTarget(IAttacked& candTarget) const;
    void setPendingMoveAction(const Vector3& moveVec, float axisMag);

    Ref<SkillInfo> stepSkillInfo; // its dash; null if it can't dash
    Event<> tryUnfreezeTrap;      // pressing attack frees it from some traps

protected:
    void created() override;
    Unit& unit() const { return *unitComponent; }

    Ref<Unit> unitComponent;

    DESCRIBED(UnitControllerBase, Component)
};
