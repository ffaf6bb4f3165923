#pragma once
#include "engine/math/curve.h"
#include "engine/math/layer_mask.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"

class Camera;

// The camera of a battle. It follows the player's machine from behind and above, between a close and a far view that
// the player chooses with two fingers or the wheel. Skills and the last blow bring it closer for a while.
class BattleCameraController : public Component {
public:
    // The camera's distance, its angle and its field of view.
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

    // None outside a battle.
    static BattleCameraController* findInstance();
    // The heading of the camera, without its inclination; 0 without a camera.
    static float heading();

    CameraZoomSetting m_CurrentZoomSetting() const; // as chosen by the player
    void CameraPivotUpdate(const Vector3& pivotPos);
    void CameraShake();   // for heavy hits by the player's machine
    void CameraVibrate(); // for the last hit of a skill

    // ---- levels from 0, the closest, to 1. They leave the player's own level as it is.
    void CameraZoomIn();
    void CameraZoomOut() { ReturnToDefaultZoomLevel(); }
    void CameraZoomLevel(float zoomLevel);
    void ReturnToDefaultZoomLevel();
    void SetCameraZoomCurve(const Curve* cameraZoomLevel, float startTime); // none returns to the player's level
    void ApplyCameraByZoomSetting(const CameraZoomSetting& targetSetting);
    void ApplyCameraByZoomLevel(float zoomLevel);
    void ForceResetCamera();

    void ForceZoomCamera(); // switches the player's level between the closest and a wide view

    // The camera goes on, but sees nothing.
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
    void lookThroughWalls(const Vector3& feet);

    Ref<SceneObject> m_CameraPivot;
    Ref<SceneObject> m_MainCamera;
    Ref<SceneObject> m_EulerX;
    Ref<SceneObject> m_BattleUICam;
    LayerMask m_GivesWay{0}; // things that never hide the player's machine
    CameraZoomSetting m_MinZoomSetting;
    CameraZoomSetting m_MaxZoomSetting;
    bool m_IsCameraReturning = false;
    bool m_SafeDisabled = false;
    float m_backupFarClip = INVALID_FAR_CLIP;

    DESCRIBED(BattleCameraController, Component)
};
