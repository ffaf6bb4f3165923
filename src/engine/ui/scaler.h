#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

class UICanvas;

// Decides how large a canvas shows its units. Derive to fit the game's screens to a device.
class UIScaler : public Component {
public:
    enum class Mode {
        FIXED,  // always `factor`
        SCREEN, // so that the reference size fits the screen
    };
    Mode mode = Mode::SCREEN;
    float factor = 1;
    Vector2 referenceSize{1280, 720};
    float match = 1; // 0 keeps the width of the reference, 1 its height

    // Once a frame before the layout, and at the first question for the canvas's size.
    virtual void Handle();

protected:
    virtual void HandleScaleWithScreenSize();
    UICanvas& canvas() const;

    DESCRIBED(UIScaler, Component)
};
ENUM_NAMES(UIScaler::Mode, FIXED, SCREEN)
