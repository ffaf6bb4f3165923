/*
 * Adjusts two things each time the canvas is handled: the drag threshold of the event system, and
 * which side of the screen decides the scale.
 */
#include "game/ui/framework/canvas_scalar_aspect_ratio.h"

#include "engine/device/device.h"
#include "engine/ui/event_system.h"

DESCRIBE(CanvasScalarAspectRatio) {}

int CanvasScalarAspectRatio::suggestDragThreshold()
{
    const Device::Screen& screen = device().screen;
    // With 400 dots per inch on 1080 by 1920 pixels this is 80, within 5 and 216. The inner max
    // keeps the upper bound from falling below 5, which std::clamp requires.
    return std::clamp(int(screen.dotsPerInch * 0.2f), 5, std::max(5, std::min(screen.width, screen.height) / 5));
}

void CanvasScalarAspectRatio::Handle()
{
    if (!skipAdjustDragThreshold) modifyDragThreshold();
    UIScaler::Handle();
}

void CanvasScalarAspectRatio::modifyDragThreshold()
{
    UIEventSystem* system = UIEventSystem::current();
    // Without an event system the flag below stays false, so the next Handle tries again.
    if (!system) return;
    if (adjustDragThreshold) system->dragThreshold = suggestDragThreshold();
    skipAdjustDragThreshold = device().platform() != Device::Platform::Desktop;
}

void CanvasScalarAspectRatio::HandleScaleWithScreenSize()
{
    const Device::Screen& screen = device().screen;
    // Compares the aspect ratios without dividing. For a reference of 1280 by 720, a screen of
    // 2400 by 1080 gives 1728000 against 1382400, hence 1.
    match = float(screen.width) * referenceSize.y >= referenceSize.x * float(screen.height) ? 1 : 0;
    UIScaler::HandleScaleWithScreenSize();
}
