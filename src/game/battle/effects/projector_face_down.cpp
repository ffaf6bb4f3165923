#include "engine/math/rotation.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "engine/object/scene_object.h"
#include "game/core/util/vector3b.h"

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

DESCRIBE(ProjectorFaceDown) {}

void ProjectorFaceDown::created()
{
    if (object().parent()) relativeWorldPos = object().localPosition();
    fixedRotation = object().localRotation();
}

void ProjectorFaceDown::fixedStep()
{
    const SceneObject* parent = object().parent();
    if (!parent) return;
    const Quaternion upright = Vector3B::EulerYQuaternion(anglesOf(parent->rotation()).y);
    object().setRotation(upright * fixedRotation);
    object().setPosition(Placement{parent->position(), upright, parent->localScale()}.pointToWorld(relativeWorldPos));
}
