#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "engine/render/notices.h"

enum class BillboardMode {
    Billboard = 0,       // towards the eye
    SortedBillboard = 2, // along the view, so that neighbours lie in one plane
    Stretch = 3,         // around its own x axis
    HorizontalBillboard = 4,
    VerticalBillboard = 5,
};
ENUM_NAMES(BillboardMode, Billboard, SortedBillboard, Stretch, HorizontalBillboard, VerticalBillboard)

// Turns something flat to the camera for as long as a camera sees it.
class BillboardFaceCam : public Component, public IVisibilityHandler {
public:
    static constexpr Quaternion rotY180Quat{0, 0, 1, 0}; // half a turn
    static constexpr Quaternion stretchAxisQuat{0.5f, -0.5f, -0.5f, -0.5f};

    BillboardMode faceCameraMode = BillboardMode::SortedBillboard;
    bool rotY180 = false;
    bool keepsSize = false; // the object above, like all signs over machines

    // Stands as the main camera itself does, and looks no larger than what is over the player's machine, however near
    // it is.
    static void standBeforeCamera(SceneObject& object);

    void becameVisible() override { setEnabled(true); }
    void becameInvisible() override { setEnabled(false); }

protected:
    void lateFrame() override;

private:
    DESCRIBED(BillboardFaceCam, Component)
};
