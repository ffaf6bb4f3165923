/*
 * Supplies the default course of an action: queuing it sets the animator and, for a network unit,
 * also queues a snapshot of it.
 */
#include "game/battle/units/actions/action.h"

#include "engine/animation/animator.h"
#include "game/battle/units/actions/animator_parameter.h"
#include "game/battle/units/unit.h"

void Action::onPendingAction()
{
    Animator* body = srcUnit.TargetAnimatorComponent();
    AnimatorParameter::ClearTransition(body);
    AnimatorParameter::SetActionEnum(body, actionEnum);
    // GetActionSnapShot is virtual, so a derived action adds its own data here.
    if (srcUnit.IsNetworkUnit()) srcUnit.EnqueuePendingActionSnapShot(GetActionSnapShot());
}

bool Action::isFinish() const { return srcUnit.CurActionAnimationLength() < srcUnit.CurActionPlayedTime(); }

bool Action::willRestoreDisplayModel(UnitDisplayModelType& backupDisplayModeType) const
{
    // The output is filled in even though the answer is no.
    backupDisplayModeType = srcUnit.CurUnitDisplayModelType();
    return false;
}

NLPendingActionSnapShot Action::GetActionSnapShot() const
{
    NLPendingActionSnapShot snapShot;
    snapShot.setSnapShotPosition(srcUnit.object().position());
    snapShot.actionEnum = int(actionEnum);
    return snapShot;
}
