/*
 * Swings an object between its starting place and a random goal, in local coordinates. `frame`
 * blends out and back within `speed` seconds and then has PickGoal choose the next goal.
 */
#include "game/ui/widgets/wiggle.h"

#include "engine/math/random.h"
#include "engine/time/clocks.h"

DESCRIBE(Wiggle) { FIELDS(curve, distance, speed); }

void Wiggle::started()
{
    startPos = object().local().position;
    m_Knows = true;
    PickGoal();
}

void Wiggle::ResetToStartPos()
{
    // Before started() the start is still zero, and the object would jump there.
    if (m_Knows) object().setLocalPosition(startPos);
}

void Wiggle::PickGoal()
{
    for (int axis : {0, 1, 2}) toPos[axis] = startPos[axis] + chance().real(-1, 1) * distance[axis];
    timeStart = clocks().game();
}

void Wiggle::frame()
{
    float passed = float((clocks().game() - timeStart) / speed);
    // Written as a negation because 0 / 0 gives NaN, which fails every comparison.
    if (!(passed < 1)) { // also without a duration
        PickGoal();
        passed = 0;
    }
    // Half the time goes out, half back: with a straight curve 0.25 gives 0.5, 0.5 gives 1 and
    // 0.75 gives 0.5 again.
    const float way = curve.at(passed), part = passed < 0.5f ? 2 * way : 2 - 2 * way;
    object().setLocalPosition(glm::mix(startPos, toPos, std::clamp(part, 0.0f, 1.0f)));
}
