#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

// For marks on the ground: follows the position and heading of its parent, but never tilts.
class ProjectorFaceDown : public Component {
protected:
    void created() override;
    void fixedStep() override;

private:
    Vector3 relativeWorldPos{0, 0, 0}; // relative to the parent
    Quaternion fixedRotation{1, 0, 0, 0};

    DESCRIBED(ProjectorFaceDown, Component)
};
