/*
 * Compares only where a drag began and ended sideways; a way of just minSwipeDistX calls nothing.
 */
#include "game/ui/widgets/swipe_controller.h"

DESCRIBE(SwipeController)
{
    FIELDS(minSwipeDistX);
    OPTIONAL_FIELDS(OnLeftCallFunc, OnRightCallFunc);
}

void SwipeController::OnEndDrag(PointerEvent& event)
{
    const float way = event.position.x - startPos.x;
    if (way > minSwipeDistX) OnRightCallFunc();
    if (way < -minSwipeDistX) OnLeftCallFunc();
}
