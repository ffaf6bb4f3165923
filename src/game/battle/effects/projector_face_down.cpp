#include "game/battle/effects/projector_face_down.h"

#include "engine/math/rotation.h"
#include "engine/object/scene_object.h"
#include "game/core/util/vector3b.h"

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
