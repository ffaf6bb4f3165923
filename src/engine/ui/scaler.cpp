/*
 * Sets the scale of the canvas on the same object, to a fixed factor or by comparing the screen
 * with the reference size.
 */
#include "engine/ui/scaler.h"

#include "engine/device/device.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect.h"

DESCRIBE_AS(UIScaler, "Scaler", __COUNTER__)
{
    FIELDS(mode, factor, referenceSize, match);
    NEEDS(UICanvas);
}

UICanvas& UIScaler::canvas() const { return *object().get<UICanvas>(); }

void UIScaler::Handle()
{
    if (mode == Mode::FIXED) return canvas().setScale(factor);
    HandleScaleWithScreenSize();
}

void UIScaler::HandleScaleWithScreenSize()
{
    const float byWidth = float(device().screen.width) / referenceSize.x,
                byHeight = float(device().screen.height) / referenceSize.y;
    if (match <= 0) return canvas().setScale(byWidth);
    if (match >= 1) return canvas().setScale(byHeight);
    // A geometric blend: factors 2 and 0.5 with match 0.5 give 1, not 1.25.
    canvas().setScale(std::pow(byWidth, 1 - match) * std::pow(byHeight, match));
}
