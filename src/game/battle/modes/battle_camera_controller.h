#pragma once
#include "engine/object/scene_object.h"

class Curve;

// Films the battle from behind and above.
class BattleCameraController : public Component {
public:
    // Of the running battle; none without one.
    static BattleCameraController* findInstance() { return nullptr; }
    void CameraVibrate() {}
    void CameraPivotUpdate(const Vector3&) {}
    void CameraZoomIn() {}
    void CameraZoomOut() {}
    void CameraZoomLevel(float) {}
    void ReturnToDefaultZoomLevel() {}
    void SetCameraZoomCurve(const Curve*, float) {}

    DESCRIBED(BattleCameraController, Component)
};
