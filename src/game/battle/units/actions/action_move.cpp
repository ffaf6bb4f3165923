/*
 * Moves a unit along the ground or through the air at a wished velocity, with foot dust and the
 * run vernier as side effects. An update turns the unit, asks updateMoveVelocity for this step's
 * velocity, moves the controller and then tests for a landing. The drifting variant replaces that
 * velocity with one built from the controller's present speed, so it gathers speed and slides in
 * curves. Neither variant reports itself finished, so dust and vernier are switched off on
 * cancelling.
 */
#include "game/battle/units/actions/action_move.h"

#include "engine/animation/animator.h"
#include "engine/math/numbers.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/physics_world.h"
#include "engine/time/clocks.h"
#include "game/battle/units/looks/model_feature.h"
#include "game/battle/units/looks/unit_foot_dust.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_floor_detect.h"
#include "game/core/util/vector3b.h"
#include "game/tables/units/unit_info.h"

namespace {

constexpr float ONE_DEGREE_COSINE = 0.9999619f; // of the half angle, as two rotations tell it

void setRunVernier(Unit& unit, bool on)
{
    if (unit.ModelFeatureComponent())
        unit.ModelFeatureComponent()->ChangeFeatureState(ModelFeatureEnum::RunVernier, on);
}

}

void ActionMove::onStart()
{
    const CharBaseInfo* info = srcUnit.charInfo();
    const bool isQuiet = srcUnit.getTransformState() && info && info->transformFootDustDisable;
    if (srcUnit.unitFootDustComponent && !isQuiet) srcUnit.unitFootDustComponent->setIsWalking(true);
    setVernierOnStart();
}

void ActionMove::onUpdate()
{
    SceneObject& object = srcUnit.object();
    const Quaternion heading = Vector3B::EulerYQuaternion(Vector3B::EulerY(velocity));
    // A quaternion and its negative are the same rotation, hence the absolute value. Deviations
    // below one degree are left as they are.
    if (std::abs(glm::dot(heading, object.rotation())) < ONE_DEGREE_COSINE) object.setRotation(heading);

    CharacterController* controller = srcUnit.characterController.get();
    if (!controller || !controller->isEnabled()) return;
    // Both are read before the move, which changes them; the landing test needs the state from
    // before it.
    const bool wasGrounded = srcUnit.IsGrounded();
    const Vector3 before = controller->velocity();
    if (wasGrounded) {
        srcUnit.characterControllerBoundedSimpleMove(updateMoveVelocity());
    } else {
        const float seconds = float(clocks().step());
        Vector3 falling = updateMoveVelocity();
        // Only downward speed carries over, so a rise is not continued. With a level wish, a fall
        // of -3, gravity of -10 and a step of 0.02, falling.y becomes -3.2 and the step moves the
        // unit by -0.064.
        if (before.y < 0) falling.y += before.y;
        falling += physics().gravity() * seconds;
        srcUnit.characterControllerBoundedMove(falling * seconds);
    }
    srcUnit.onAfterCharacterMove();
    srcUnit.testLandingAction(wasGrounded, before);
    srcUnit.setWalkGiven();
    setVernierOnUpdate();
}

void ActionMove::onCancel()
{
    if (srcUnit.unitFootDustComponent) srcUnit.unitFootDustComponent->setIsWalking(false);
    setVernierOnCancel();
}

float ActionMove::curPlaySpeed() const
{
    if (moveAnimationSpeed == 0) return 1;
    const Animator* body = srcUnit.TargetAnimatorComponent();
    // At speed 6, a clip made for 3 on a body scaled by 2 plays at 6 / (3 * 2) = 1.
    return glm::length(velocity) / (moveAnimationSpeed * (body ? body->object().localScale().z : 1));
}

NLPendingActionSnapShot ActionMove::GetActionSnapShot() const
{
    NLPendingActionSnapShot snapShot = Action::GetActionSnapShot();
    snapShot.setActionVector(velocity);
    return snapShot;
}

void ActionMove::setVernierOnCancel() { setRunVernier(srcUnit, false); }

void ActionMove::setVernierOnUpdate()
{
    const UnitFloorDetect* floor = srcUnit.unitFloorDetectComponent.get();
    // Without a floor detector the unit counts as being on all lands.
    const TerrainMask terrain = floor ? floor->curTerrainType() : TerrainMask::ALL_LANDS;
    setRunVernier(srcUnit, (int(srcUnit.CurWalkVernierTerrainType()) & int(terrain)) != 0);
}

void ActionDriftMove::onStart()
{
    ActionMove::onStart();
    initBoostRemainTime = Unit::DRIFT_MOVE_INIT_BOOST_TIME;
}

void ActionDriftMove::onUpdate()
{
    ActionMove::onUpdate();
    // Reduced after the move, so the move still sees the boost left at the start of the step.
    initBoostRemainTime = std::max(initBoostRemainTime - float(clocks().step()), 0.0f);
}

// The update hook is empty for this class, so the vernier stays on whatever the terrain, until
// cancelled.
void ActionDriftMove::setVernierOnStart() { setRunVernier(srcUnit, true); }

Vector3 ActionDriftMove::updateMoveVelocity()
{
    const float seconds = float(clocks().step());
    const float slowing = Unit::DRIFT_MOVE_DECREASE_RATE * seconds;
    Vector3 present = srcUnit.characterController->velocity();
    present.y = 0;
    const float wished = glm::dot(velocity, velocity);
    const float reached = Vector3B::HDotProduct(present, velocity);
    // Fast enough already: it only slows towards the wish. A zero wish also returns here, which
    // keeps the division below from dividing by zero.
    if (wished <= reached) return moveTowards(present, velocity, slowing);

    // Drift: it accelerates forwards, while its sideways speed fades.
    const Vector3 along = velocity * (reached / wished);
    // The boost counts the step twice while it lasts: with a step of 0.02 the factor is 0.04, with
    // only 0.005 of boost left 0.025, and afterwards 0.02.
    const float gain = Unit::DRIFT_MOVE_INCREASE_RATE * (std::clamp(initBoostRemainTime, 0.0f, seconds) + seconds);
    return moveTowards(along, velocity, gain) + moveTowards(present - along, Vector3(0), slowing);
}
