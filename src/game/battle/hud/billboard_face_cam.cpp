/*
 * Turns flat objects to the main camera and keeps signs from looking too large. standBeforeCamera
 * works on whatever object it is given, while lateFrame applies the component's own mode, after
 * treating the parent the same way if keepsSize is set. Without a main camera both leave
 * everything as it is.
 */
#include "game/battle/hud/billboard_face_cam.h"

#include "engine/math/numbers.h"
#include "engine/math/rotation.h"
#include "engine/object/scene_object.h"
#include "engine/render/camera.h"
#include "game/battle/effects/battle_camera_controller.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/units/unit.h"

DESCRIBE(BillboardFaceCam) { FIELDS(faceCameraMode, rotY180, keepsSize); }

void BillboardFaceCam::standBeforeCamera(SceneObject& object)
{
    constexpr float LEAST_SIZE = 0.01f; // for signs right before the camera
    const Camera* camera = Camera::main();
    if (!camera) return;
    const SceneObject& eye = camera->object();
    object.setRotation(eye.rotation());
    const BattleManager* battle = BattleManager::I();
    const Unit* own = battle ? battle->m_ControlUnit.get() : nullptr;
    const auto depthOf = [&](const SceneObject& thing) {
        return glm::dot(thing.position() - eye.position(), eye.forward());
    };
    const float ownDepth = own ? depthOf(own->object()) : 0;
    // Without an own machine, or with it behind the camera, there is no depth to compare with, so
    // the size is 1.
    if (ownDepth <= 0) return object.setLocalScale(Vector3(1));
    // Skills and the last blow bring the camera closer than the player has set it; signs don't grow with that.
    const auto heightAt = [](float depth, float fieldOfView) {
        return depth * std::tan(fieldOfView / 2 * DEGREES_TO_RADIANS);
    };
    float closer = 1;
    if (const auto* view = BattleCameraController::findInstance()) {
        const auto usual = view->m_CurrentZoomSetting();
        const float height = heightAt(length(usual.m_CameraPosition), usual.m_CameraFov);
        // The picture's height at the own machine is compared with the usual one. With equal
        // angles, a depth of 5 against a usual 10 gives 0.5; a farther camera is held at 1.
        if (height > 0) closer = std::min(heightAt(ownDepth, camera->fieldOfView) / height, 1.0f);
    }
    // A scale that grows with depth cancels perspective: at own depth 20 a sign at 10 gets 0.5,
    // while one at 40 stays at 1 and looks smaller.
    object.setLocalScale(Vector3(std::clamp(depthOf(object) / ownDepth, LEAST_SIZE, 1.0f) * closer));
}

void BillboardFaceCam::lateFrame()
{
    const Camera* camera = Camera::main();
    if (!camera) return;
    // The parent goes first, because turning it also turns this object, whose own rotation is set
    // below.
    if (keepsSize && object().parent()) standBeforeCamera(*object().parent());
    const SceneObject& eye = camera->object();
    const Quaternion half = rotY180 ? rotY180Quat : NO_ROTATION;
    // From the camera to the object. Without perspective all objects lie in the camera's own direction.
    const auto direction = [&] {
        const Vector3 way = camera->orthographic ? Vector3(0) : normalized(object().position() - eye.position());
        // Where camera and object coincide there is no direction between them, so the camera's
        // forward is used.
        return (way == Vector3(0) ? eye.forward() : way) * (rotY180 ? -1.0f : 1.0f);
    };
    const float heading = anglesOf(eye.rotation()).y + (rotY180 ? 180 : 0);
    switch (faceCameraMode) {
    case BillboardMode::Billboard:
        return object().setRotation(camera->orthographic ? eye.rotation() * half : lookRotation(direction(), eye.up()));
    case BillboardMode::SortedBillboard: return object().setRotation(eye.rotation() * half);
    case BillboardMode::Stretch:
        return object().setRotation(lookRotation(object().right(), direction()) * stretchAxisQuat);
    case BillboardMode::HorizontalBillboard:
        return object().setRotation(rotationFromAngles(rotY180 ? -90 : 90, heading, 0));
    case BillboardMode::VerticalBillboard: return object().setRotation(rotationFromAngles(0, heading, 0));
    }
}
