#pragma once
#include "engine/math/vector.h"
#include "engine/reflect/ref.h"

class CharacterController;
class SkillInfo;
class Unit;
class UnitFloorDetect;

// How a unit may move while it uses a skill.
struct StrafeTurnLimit {
    static constexpr Vector3 UNLIMITED_VECTOR3{9.2233715e18f, 9.2233715e18f, 9.2233715e18f};

    bool allowStrafe = false;
    Vector3 strafeVelocityLimit{0, 0, 0}; // along the unit's axes
    Vector3 turningLimit{0, 0, 0};        // degrees a second
    bool turningToTarget = false;
    bool lowerLayerEnable = false; // the legs walk while the arms go on

    void reset() { *this = {}; }
};

// Moves a unit: walking, pushes by hits, gravity.
class UnitMovement {
public:
    static constexpr float MOVE_SPEED_RATIO = 0.2f;
    static constexpr float DRIFT_MOVE_INCREASE_RATE = 20;
    static constexpr float DRIFT_MOVE_DECREASE_RATE = 15;
    static constexpr float DRIFT_MOVE_INIT_BOOST_TIME = 0;
    static constexpr float IMPACT_GROUND_DECELERATION = 20;
    static constexpr float LANDING_SPEED = 5;
    static constexpr int allUnitsNavLayerMask = -1;

    float CurMoveSpeedW() const;                                 // units a second
    void setMoveSpeedGain(float share, float points);            // of the shape that it has
    const Vector3& MoveVelocity() const { return moveVelocity; } // wanted by the controller
    void setMoveVelocity(const Vector3& velocity) { moveVelocity = velocity; }
    Vector3 MoveActionVelocity() const; // velocity of the running or queued walk
    StrafeTurnLimit& CurActionAllowMove() { return curActionAllowMove; }
    bool IsSkillAllowMove() const;
    bool IsGrounded() const { return isGrounded; }
    void setIsGrounded(bool grounded) { isGrounded = grounded; } // until it moves

    // All movement by actions and skills goes through these. A frozen unit does not move.
    void characterControllerBoundedMove(const Vector3& displacement);
    void characterControllerBoundedSimpleMove(const Vector3& velocity); // with gravity
    void onAfterCharacterMove();
    void setWalkGiven() { walkGiven = true; } // an action has moved it in this step
    bool testLandingAction(bool wasGrounded, const Vector3& velocityBefore);
    // Clips a move to the walkable ground; true when it was changed.
    bool characterControllerBoundedCheck(const Vector3& startPos, const Vector3& moveVector,
                                         const Vector3& terminateDir, Vector3& newMoveVector, int recurDepth = 0) const;

    // ---- pushes by hits
    const Vector3& ImpactVelocity() const { return impactVelocity; }
    void push(const Vector3& velocity);
    void updateImpactVelocity(); // slows it down, after each step

    // ---- what a mind foresees
    float calcNormalAttackRange(bool& isBulletRange, float& normalAttackDelay) const;
    Vector3 calcSkillEndPosition(float& skillEndDelay) const;
    Vector3 getLocomotionDelta(float eventTime) const;
    // Factor for the movement of a skill: heavy units move less, except with skills for themselves.
    float locomotionShare(const SkillInfo& skillInfo) const;

    // ---- beside it
    Ref<CharacterController> characterController;
    Ref<UnitFloorDetect> unitFloorDetectComponent;

private:
    Unit& unit();
    const Unit& unit() const;

    float moveSpeedRatio = MOVE_SPEED_RATIO;
    float moveSpeedAdd = 0;
    Vector3 moveVelocity{0, 0, 0};
    Vector3 impactVelocity{0, 0, 0};
    bool walkGiven = false;
    bool isGrounded = false;
    StrafeTurnLimit curActionAllowMove;
};
