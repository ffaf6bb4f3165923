#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "engine/render/notices.h"

enum class BillboardMode {
    Billboard = 0,       // faces the camera's position
    SortedBillboard = 2, // parallel to the screen, so that neighbours don't cut into each other
    Stretch = 3,         // turns around its own x axis only
    HorizontalBillboard = 4,
    VerticalBillboard = 5,
};
ENUM_NAMES(BillboardMode, Billboard, SortedBillboard, Stretch, HorizontalBillboard, VerticalBillboard)

// Turns a flat object to the camera. It is switched off while no camera sees it.
class BillboardFaceCam : public Component, public IVisibilityHandler {
public:
    static constexpr Quaternion rotY180Quat{0, 0, 1, 0}; // half a turn
    static constexpr Quaternion stretchAxisQuat{0.5f, -0.5f, -0.5f, -0.5f};

    BillboardMode faceCameraMode = BillboardMode::SortedBillboard;
    bool rotY180 = false;
    bool keepsSize = false; // keeps the parent's size on the screen, as billboards of machines do

    // Turns the object parallel to the screen and scales it so that it never looks larger than one over the player's
    // machine.
    static void standBeforeCamera(SceneObject& object);

    void becameVisible() override { setEnabled(true); }
    void becameInvisible() override { setEnabled(false); }

protected:
    void lateFrame() override;

private:
    DESCRIBED(BillboardFaceCam, Component)
};
