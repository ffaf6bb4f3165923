#pragma once
#include "engine/reflect/ref.h"
#include "game/battle/units/strafe_turn_limit.h"

class CharacterController;
class SkillInfo;
class Unit;
class UnitFloorDetect;

// The side of a unit that has weight: its own steps, pushes of others, the ground under its feet.
class UnitMovement {
public:
    static constexpr float MOVE_SPEED_RATIO = 0.2f;
    static constexpr float DRIFT_MOVE_INCREASE_RATE = 20;
    static constexpr float DRIFT_MOVE_DECREASE_RATE = 15;
    static constexpr float DRIFT_MOVE_INIT_BOOST_TIME = 0;
    static constexpr float IMPACT_GROUND_DECELERATION = 20;
    static constexpr float LANDING_SPEED = 5;
    static constexpr int allUnitsNavLayerMask = -1;

    float CurMoveSpeedW() const; // units a second
    void setMoveVelocity(const Vector3& velocity) { moveVelocity = velocity; }
    Vector3 MoveActionVelocity() const; // of the walk that runs or is queued
    StrafeTurnLimit& CurActionAllowMove() { return curActionAllowMove; }
    bool IsSkillAllowMove() const;
    bool IsGrounded() const { return isGrounded; }

    // The only ways in which actions and skills move a unit; a frozen one stays where it is.
    void characterControllerBoundedMove(const Vector3& displacement);
    void characterControllerBoundedSimpleMove(const Vector3& velocity); // with gravity
    void onAfterCharacterMove();
    bool testLandingAction(bool wasGrounded, const Vector3& velocityBefore);
    // Clips a move to the walkable ground; true when it was changed.
    bool characterControllerBoundedCheck(const Vector3& startPos, const Vector3& moveVector,
                                         const Vector3& terminateDir, Vector3& newMoveVector, int recurDepth = 0) const;
    void updateImpactVelocity(); // the push of a hit, at the end of each step

    // ---- what a mind foresees
    float calcNormalAttackRange(bool& isBulletRange, float& normalAttackDelay) const;
    Vector3 calcSkillEndPosition(float& skillEndDelay) const;
    Vector3 getLocomotionDelta(float eventTime) const;
    // Heavy machines make less way with the same skill; what a unit does for itself alone carries it all the way.
    float locomotionShare(const SkillInfo& skillInfo) const;

    Ref<CharacterController> characterController;
    Ref<UnitFloorDetect> unitFloorDetectComponent;
    float moveSpeedRatio = MOVE_SPEED_RATIO;
    float moveSpeedAdd = 0;
    Vector3 moveVelocity{0, 0, 0};   // what the controller wishes
    Vector3 impactVelocity{0, 0, 0}; // what others did to it
    bool isGrounded = false;
    bool walkGiven = false; // an action moved it in this step
    StrafeTurnLimit curActionAllowMove;

private:
    Unit& unit();
    const Unit& unit() const;
};
