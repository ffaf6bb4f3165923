#pragma once
#include "engine/math/curve.h"
#include "engine/object/scene_object.h"

// Moves its object to and fro around where it began, each time another way.
class Wiggle : public Component {
public:
    void ResetToStartPos();

protected:
    void started() override;
    void frame() override;

private:
    void PickGoal();

    Curve curve{{{0, 0}, {1, 1}}};
    Vector3 distance{0, 0, 0}; // the farthest on each axis
    float speed = 1;           // seconds there and back
    Vector3 startPos{0, 0, 0}, toPos{0, 0, 0};
    double timeStart = 0;
    bool m_Knows = false; // `startPos` is set

    DESCRIBED(Wiggle, Component)
};
