#pragma once
#include "engine/math/curve.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"

class Camera;
class ClipPlayer;

// Films the battle from behind and above. It follows the machine that the player steers, and stands between a close and
// a far view, as the player's fingers or wheel have set it; skills and the finish come closer for a while.
class BattleCameraController : public Component {
public:
    // A view: how far the camera stands from the machine, how steeply it looks down, how wide it sees.
    struct CameraZoomSetting {
        Vector3 m_CameraPosition{0, 0, 0};
        float m_CameraPivotEulerX = 0;
        float m_CameraFov = 0;

        CameraZoomSetting operator+(const CameraZoomSetting& other) const;
        CameraZoomSetting operator-(const CameraZoomSetting& other) const { return *this + other * -1; }
        CameraZoomSetting operator*(float factor) const;
        CameraZoomSetting operator/(float divisor) const { return *this * (1 / divisor); }

        DESCRIBED(CameraZoomSetting)
    };

    static constexpr float INVALID_FAR_CLIP = 0;

    // Of the running battle; none without one.
    static BattleCameraController* findInstance();
    // The way that the player looks, over the ground; 0 without a camera.
    static float heading();

    CameraZoomSetting m_CurrentZoomSetting() const; // as the player has set it
    void CameraPivotUpdate(const Vector3& pivotPos);
    void CameraShake();   // the player's machine has struck
    void CameraVibrate(); // something heavy has come down

    // ---- levels from 0, the closest, to 1. They leave the player's own level as it is.
    void CameraZoomIn();
    void CameraZoomOut() { ReturnToDefaultZoomLevel(); }
    void CameraZoomLevel(float zoomLevel);
    void ReturnToDefaultZoomLevel();
    void SetCameraZoomCurve(const Curve* cameraZoomLevel, float startTime); // none: back to the player's level
    void ApplyCameraByZoomSetting(const CameraZoomSetting& targetSetting);
    void ApplyCameraByZoomLevel(float zoomLevel);
    void ForceResetCamera();

    void ForceZoomCamera(); // sets the player's level: the closest, or from there a wide one

    // Shows nothing for a while, although the camera goes on.
    bool safeDisabled() const { return m_SafeDisabled; }
    void SetSafeDisabled(bool safeDisable);

protected:
    void created() override;
    void started() override;
    void frame() override;
    void disabled() override;
    void destroyed() override;

private:
    Task ReturnTask();
    Task FollowCurve(Curve cameraZoomLevel, float startTime);
    CameraZoomSetting presentSetting() const;
    void stopZooming();
    void setPlayersLevel(float level);
    void playOnPivot(const char* clip);
    Camera* mainCamera() const;

    Ref<SceneObject> m_CameraPivot;
    Ref<SceneObject> m_MainCamera;
    Ref<SceneObject> m_EulerX;
    Ref<SceneObject> m_BattleUICam;
    CameraZoomSetting m_MinZoomSetting;
    CameraZoomSetting m_MaxZoomSetting;
    bool m_IsCameraReturning = false;
    bool m_SafeDisabled = false;
    float m_backupFarClip = INVALID_FAR_CLIP;

    DESCRIBED(BattleCameraController, Component)
};
