#pragma once
#include "engine/ui/pointer.h"

// Tells of a finger that is drawn across to one side. What is drawn to the left shows the next page.
class SwipeController : public Component, public IBeginDrag, public IDrag, public IEndDrag {
public:
    Event<> OnLeftCallFunc, OnRightCallFunc;

    void OnBeginDrag(PointerEvent& event) override { startPos = event.position; }
    void OnDrag(PointerEvent&) override {} // without it the drag would go to somebody else
    void OnEndDrag(PointerEvent& event) override;

private:
    Vector2 startPos{0, 0};
    float minSwipeDistX = 10; // pixels

    DESCRIBED(SwipeController, Component)
};
