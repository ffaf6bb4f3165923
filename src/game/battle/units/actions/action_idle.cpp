/*
 * Lets a standing unit play a special idle animation after a random wait, and starts the animator
 * for that animation and for hard landings. Starting to idle draws the time that later updates
 * compare with the game clock.
 */
#include "game/battle/units/actions/action_idle.h"

#include "engine/math/random.h"
#include "engine/time/clocks.h"
#include "game/battle/units/actions/animator_parameter.h"
#include "game/battle/units/unit.h"

void ActionIdle::drawSpecialIdleTime()
{
    specialIdleTime =
        clocks().game() + chance().real(Unit::SPECIAL_IDLE_INTERVAL_LOW, Unit::SPECIAL_IDLE_INTERVAL_HIGH);
}

void ActionIdle::onUpdate()
{
    // A due time that finds the unit unready is drawn anew.
    if (clocks().game() <= specialIdleTime) return;
    if (srcUnit.IsGrounded() && srcUnit.LatestActionEnum() == ActionEnum::IDLE)
        srcUnit.setPendingAction(ActionEnum::SPECIAL_IDLE);
    else
        drawSpecialIdleTime();
}

float ActionIdle::curPlaySpeed() const { return srcUnit.CurAtkSpeedScale(); }

void ActionSpecialIdle::onPendingAction()
{
    Action::onPendingAction();
    AnimatorParameter::TriggerSkill(srcUnit.TargetAnimatorComponent());
}

void ActionLanding::onPendingAction()
{
    Action::onPendingAction();
    AnimatorParameter::TriggerBeingHit(srcUnit.TargetAnimatorComponent(), 0, UP);
}
