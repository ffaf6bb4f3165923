#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

// Follows its parent's place and heading but never leans with it: marks that are thrown onto the ground.
class ProjectorFaceDown : public Component {
protected:
    void created() override;
    void fixedStep() override;

private:
    Vector3 relativeWorldPos{0, 0, 0}; // as the parent sees it
    Quaternion fixedRotation{1, 0, 0, 0};

    DESCRIBED(ProjectorFaceDown, Component)
};
