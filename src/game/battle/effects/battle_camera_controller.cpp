/*
 * Places the battle camera by blending two settings, a closest and a farthest one, with a level
 * from 0 to 1. The player's level lives in the GameConfigManager: frame() and ForceZoomCamera()
 * only write it, and its edit event calls ForceResetCamera(), which applies it. Temporary zooms
 * move the camera directly and leave that level alone, and ReturnTask() leads the camera back to
 * it. CameraPivotUpdate() moves the rig and also drives the view through walls. The pivot and the
 * camera can be absent, which is why many methods test them first.
 */
#include "game/battle/effects/battle_camera_controller.h"

#include "engine/animation/clip_player.h"
#include "engine/input/input.h"
#include "engine/math/numbers.h"
#include "engine/math/rotation.h"
#include "engine/object/static.h"
#include "engine/object/world.h"
#include "engine/render/camera.h"
#include "engine/render/light.h"
#include "engine/time/clocks.h"
#include "engine/ui/event_system.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config_manager.h"
#include "game/tables/stages/stage_info.h"

#include <algorithm>

DESCRIBE(BattleCameraController::CameraZoomSetting) { FIELDS(m_CameraPosition, m_CameraPivotEulerX, m_CameraFov); }

DESCRIBE(BattleCameraController)
{
    FIELDS(m_EulerX, m_BattleUICam, m_MinZoomSetting, m_MaxZoomSetting, m_GivesWay);
    OPTIONAL_FIELDS(m_CameraPivot, m_MainCamera);
}

using Setting = BattleCameraController::CameraZoomSetting;

Setting Setting::operator+(const Setting& other) const
{
    return {m_CameraPosition + other.m_CameraPosition, m_CameraPivotEulerX + other.m_CameraPivotEulerX,
            m_CameraFov + other.m_CameraFov};
}

Setting Setting::operator*(float factor) const
{
    return {m_CameraPosition * factor, m_CameraPivotEulerX * factor, m_CameraFov * factor};
}

// ---- the one that others find. A search that found nothing is not repeated before the next camera comes.

static Static<Ref<BattleCameraController>> s_Camera;
static Static<bool> s_RefindInstance{true};

BattleCameraController* BattleCameraController::findInstance()
{
    // A controller already known ends the call here, and so does an earlier search that failed.
    // The flag is cleared before the search, so that a miss counts too.
    if (s_Camera->get() || !s_RefindInstance) return s_Camera->get();
    s_RefindInstance = false;
    if (SceneObject* camera = World::current().findTagged(Camera::MAIN_TAG))
        s_Camera = camera->root().get<BattleCameraController>();
    return s_Camera->get();
}

float BattleCameraController::heading()
{
    const Camera* camera = Camera::main();
    return camera ? anglesOf(camera->object().rotation()).y : 0;
}

void BattleCameraController::created()
{
    // The first controller keeps its place. A later one only permits a new search, which matters
    // once the first is gone.
    if (s_Camera->get())
        s_RefindInstance = true;
    else
        s_Camera = this;
}

void BattleCameraController::started()
{
    // Without a pivot from the data, the tagged main camera becomes the eye and its root the
    // pivot. With one, both stay as they were set.
    if (SceneObject* camera = m_CameraPivot ? nullptr : World::current().findTagged(Camera::MAIN_TAG)) {
        m_MainCamera = camera;
        m_CameraPivot = &camera->root();
    }
    const Ref<StageInfo> stage = state().battleStageInfo;
    // The stage's rotation is applied on top of the pivot's own, so that the view keeps its angle
    // to a stage that is turned.
    if (m_CameraPivot && stage) m_CameraPivot->setRotation(stage->object().rotation() * m_CameraPivot->rotation());
    if (m_MainCamera && stage && stage->cameraParticleEffectPrefab)
        SceneObject::copy(*stage->cameraParticleEffectPrefab, *m_MainCamera);
    if (Camera* camera = mainCamera(); camera && fog().enabled)
        camera->background = fog().color; // the sky has the colour of the fog
    ForceResetCamera();
    // From here on each edit of the level reaches the camera. destroyed() has to take this handler
    // away again.
    GameConfigManager::I()->CameraZoomLevel.editEvent.add(this, &BattleCameraController::ForceResetCamera);
}

// Hiding the rig has stopped the task that was bringing the camera back, so finish it at once.
void BattleCameraController::disabled()
{
    if (m_IsCameraReturning && GameConfigManager::IsValid()) ForceResetCamera();
}

void BattleCameraController::destroyed()
{
    if (GameConfigManager::IsValid())
        GameConfigManager::I()->CameraZoomLevel.editEvent.remove(this, &BattleCameraController::ForceResetCamera);
    // A second controller must not clear the entry of the one that others find.
    if (s_Camera->get() != this) return;
    s_Camera = nullptr;
    s_RefindInstance = true;
}

// ---- where it stands

Setting BattleCameraController::m_CurrentZoomSetting() const
{
    // Linear between the two settings: with fields of view of 40 and 60, level 0.25 gives 40 + 20
    // * 0.25 = 45.
    return m_MinZoomSetting + (m_MaxZoomSetting - m_MinZoomSetting) * GameConfigManager::I()->CameraZoomLevel;
}

Camera* BattleCameraController::mainCamera() const { return m_MainCamera ? m_MainCamera->get<Camera>() : nullptr; }

// Reads m_MainCamera and m_EulerX without a test, so both must be set before a way back begins.
// The signed angle keeps the way short: a tilt of -10 read as 350 would turn the camera almost
// full circle to reach 5.
Setting BattleCameraController::presentSetting() const
{
    const Camera* camera = mainCamera();
    return {m_MainCamera->localPosition(), signedAngle(anglesOf(m_EulerX->localRotation()).x),
            camera ? camera->fieldOfView : 0};
}

void BattleCameraController::ApplyCameraByZoomSetting(const CameraZoomSetting& targetSetting)
{
    if (m_EulerX) m_EulerX->setLocalRotation(rotationFromAngles(targetSetting.m_CameraPivotEulerX, 0, 0));
    // Both eyes get the same place and field of view, so that what they draw lines up.
    for (const Ref<SceneObject>& eye : {m_MainCamera, m_BattleUICam}) {
        if (!eye) continue;
        eye->setLocalPosition(targetSetting.m_CameraPosition);
        if (Camera* camera = eye->get<Camera>()) camera->fieldOfView = targetSetting.m_CameraFov;
    }
}

void BattleCameraController::ApplyCameraByZoomLevel(float zoomLevel)
{
    // A curve may leave the range from 0 to 1; the clamp keeps the camera between the two
    // settings.
    ApplyCameraByZoomSetting(m_MinZoomSetting +
                             (m_MaxZoomSetting - m_MinZoomSetting) * std::clamp(zoomLevel, 0.0f, 1.0f));
}

void BattleCameraController::CameraPivotUpdate(const Vector3& pivotPos)
{
    if (m_CameraPivot) m_CameraPivot->setPosition(pivotPos);
    lookThroughWalls(pivotPos);
}

void BattleCameraController::playOnPivot(const char* clip)
{
    if (ClipPlayer* player = m_CameraPivot ? m_CameraPivot->get<ClipPlayer>() : nullptr) player->play(clip);
}

void BattleCameraController::CameraShake() { playOnPivot("CameraEffectShake"); }
void BattleCameraController::CameraVibrate() { playOnPivot("CameraEffectSkillLastHit"); }

// ---- coming closer and going back

void BattleCameraController::stopZooming()
{
    // This ends ReturnTask() and FollowCurve() wherever they wait. The flag has to be cleared here
    // as well, because a stopped ReturnTask() never reaches the line that does it.
    stopAllTasks();
    m_IsCameraReturning = false;
}

void BattleCameraController::ForceResetCamera()
{
    // As this also handles edits of the player's level, such an edit ends a running curve or way
    // back.
    stopZooming();
    ApplyCameraByZoomSetting(m_CurrentZoomSetting());
}

void BattleCameraController::CameraZoomIn()
{
    stopZooming();
    ApplyCameraByZoomSetting(m_MinZoomSetting);
}

void BattleCameraController::CameraZoomLevel(float zoomLevel)
{
    stopZooming();
    ApplyCameraByZoomLevel(zoomLevel);
}

void BattleCameraController::ReturnToDefaultZoomLevel()
{
    if (m_IsCameraReturning || !m_MainCamera) return;
    // No task brings the camera back while the object is inactive, so it jumps there.
    if (!object().isActive()) return ForceResetCamera();
    stopZooming();
    // Set after stopZooming(), which clears it, and before the task starts, which clears it at its
    // end.
    m_IsCameraReturning = true;
    start(ReturnTask());
}

Task BattleCameraController::ReturnTask()
{
    // AT_MOST ends the loop when z has no way to go, since neither test for the goal can hold
    // then.
    constexpr float WAY = 0.3f, AT_MOST = 1; // seconds: the usual duration, and the longest
    // The speed is fixed once for the whole way: from z -10 to -16 it is -6 / 0.3 = -20 a second.
    const Setting rate = (m_CurrentZoomSetting() - presentSetting()) / WAY;
    const float wayZ = rate.m_CameraPosition.z;
    for (float elapsed = 0; elapsed < AT_MOST;) {
        const float step = float(clocks().step());
        ApplyCameraByZoomSetting(presentSetting() + rate * step);
        elapsed += step;
        // The goal is reached when z has passed it in the direction of travel: on the way from -10
        // to -16, a z of -16.2 makes `beyond` -0.2 while wayZ is negative, and the loop ends.
        const float beyond = m_MainCamera->localPosition().z - m_CurrentZoomSetting().m_CameraPosition.z;
        if ((wayZ > 0 && beyond > 0) || (wayZ < 0 && beyond < 0)) break;
        co_await nextFrame();
    }
    m_IsCameraReturning = false;
    // Steps seldom end exactly on the goal, so the last one is corrected here.
    ApplyCameraByZoomSetting(m_CurrentZoomSetting());
}

void BattleCameraController::SetCameraZoomCurve(const Curve* cameraZoomLevel, float startTime)
{
    if (cameraZoomLevel)
        start(FollowCurve(*cameraZoomLevel, startTime));
    else
        ReturnToDefaultZoomLevel();
}

// Takes the curve by value, because the task goes on after the call and the caller's curve may
// not. A curve that ends at 2 and starts at 1.5 runs for half a second; a start at or after the
// end goes straight to the last value.
Task BattleCameraController::FollowCurve(Curve cameraZoomLevel, float startTime)
{
    if (cameraZoomLevel.count() == 0) co_return;
    const float end = cameraZoomLevel.endTime();
    for (float time = startTime; end > time; time += float(clocks().step())) {
        ApplyCameraByZoomLevel(cameraZoomLevel.at(time));
        co_await nextFrame();
    }
    // The loop stops before it samples the end, so this sets the value that the camera keeps until
    // something else moves it.
    ApplyCameraByZoomLevel(cameraZoomLevel.at(end));
}

// ---- the player's own level. Whoever hears of the change applies it.

void BattleCameraController::setPlayersLevel(float level)
{
    // m_CurrentZoomSetting() doesn't clamp, so the level has to be in range when it is stored.
    GameConfigManager::I()->CameraZoomLevel = std::clamp(level, 0.0f, 1.0f);
}

void BattleCameraController::frame()
{
    constexpr float BY_PIXEL = 0.01f, BY_WHEEL = 0.1f;
    const UIEventSystem* interface = UIEventSystem::current();
    const float level = GameConfigManager::I()->CameraZoomLevel;
    const std::vector<Finger>& fingers = input().touches();
    if (fingers.size() == 2) {
        // One finger on the interface is enough to drop the whole gesture.
        for (const Finger& finger : fingers)
            if (interface && interface->isPointerOver(finger.id)) return;
        // Where the fingers stood relative to each other before this frame's movement. Spreading
        // them from 100 to 120 pixels apart changes the level by 0.01 * (100 - 120) = -0.2, which
        // brings the camera closer.
        const Vector2 before =
            (fingers[0].position - fingers[0].movement) - (fingers[1].position - fingers[1].movement);
        const float apart = glm::length(fingers[0].position - fingers[1].position);
        if (before != fingers[0].position - fingers[1].position)
            setPlayersLevel(level + BY_PIXEL * (glm::length(before) - apart));
    } else if (const float wheel = input().wheel().y;
               wheel != 0 && !(interface && interface->isPointerOver(MOUSE_LEFT))) {
        // A wheel value of 1 turns level 0.5 into 0.4, a closer view.
        setPlayersLevel(level - BY_WHEEL * wheel);
    }
}

void BattleCameraController::ForceZoomCamera()
{
    constexpr float WIDE = 0.7f;
    // Judged by where the camera stands, not by the stored level, and in whole units: -7.9 and
    // -7.1 both count as -7.
    const bool isClosest =
        m_MainCamera && int(m_MainCamera->localPosition().z) == int(m_MinZoomSetting.m_CameraPosition.z);
    setPlayersLevel(isClosest ? WIDE : 0);
}

// ---- seeing through walls

// A crate or a lantern gives way where it covers the machine, a cliff also where it covers the fight around it.
void BattleCameraController::lookThroughWalls(const Vector3& feet)
{
    constexpr float NARROW = 2.2f, WIDE = 8, SPEED = 16; // metres, and metres a second
    Camera* camera = mainCamera();
    if (!camera) return;
    Sight& sight = camera->sight;
    // One hidden place still gives 0 and all of them give 1. If there were 5 places, 3 hidden ones
    // would give 2 / 4 = 0.5 and a radius of 2.2 + 5.8 * 0.5 = 5.1.
    const float share = std::max(float(sight.hidden.count()) - 1, 0.0f) / (Sight::PLACES - 1);
    sight.feet = feet;
    // The radius grows and shrinks gradually, by at most 0.32 in a step of 0.02 seconds, so that
    // the opening doesn't jump.
    sight.radius = moveTowards(sight.radius, NARROW + (WIDE - NARROW) * share, SPEED * float(clocks().step()));
    sight.through = m_GivesWay;
}

// ---- seeing nothing

void BattleCameraController::SetSafeDisabled(bool safeDisable)
{
    // A second `true` must not get further, or the shortened distance would be saved as the
    // backup.
    if (safeDisable == m_SafeDisabled) return;
    Camera* camera = mainCamera();
    // Slightly beyond the near plane, because the far plane has to lie behind it: 0.3 gives 0.403.
    const float nothing = camera ? camera->nearest * 1.01f + 0.1f : 0;
    // Without a camera the invalid value is kept, and the test for > 0 below then leaves the far
    // plane alone.
    if (safeDisable) m_backupFarClip = camera ? camera->farthest : INVALID_FAR_CLIP;
    m_SafeDisabled = safeDisable;
    if (!camera) return;
    if (safeDisable)
        camera->farthest = nothing;
    else if (m_backupFarClip > 0)
        camera->farthest = std::max(nothing, m_backupFarClip);
}
