#pragma once
#include "game/battle/units/unit_controller_base.h"

class Camera;

// Runs along z without stopping, and steers across the track towards the height on the screen that a finger or the
// movement axes point at. The camera stays a little ahead.
class UnitPlayerRacing : public UnitControllerBase {
public:
    static constexpr float CAMERA_DELTA_Z = 6;
    static constexpr int FINGERID_NONE = -1;
    static constexpr int FINGERID_INPUTAXIS = -3;

    bool isAI() const override { return false; }
    void onStart() override;
    void onUpdate() override;

    void setControlEnable(bool flag) { disableControl = !flag; }
    void setDisableMove() { disableMove = true; } // for good
    void stopMove(float delayTime) { callLater(&UnitPlayerRacing::setDisableMove, delayTime); }

protected:
    void frame() override;
    void lateFrame() override;

    int lastFingerId = FINGERID_NONE; // the finger that steers
    std::string inputAxisNameX = "Horizontal", inputAxisNameY = "Vertical";
    Vector2 axisValue{0, 0}; // where it steers to, in pixels of the screen; (0, 0) is nowhere

private:
    void readInput(const Vector2& place);
    const struct Finger* steeringFinger() const;

    Ref<SceneObject> cameraPivot;
    Ref<Camera> cameraMain;
    Vector3 camPos{0, 0, 0};
    bool disableControl = false;
    bool disableMove = false;
    bool hasStepped = false;        // in this frame
    std::vector<int> missedFingers; // began in a frame without a step

    DESCRIBED(UnitPlayerRacing, UnitControllerBase)
};
