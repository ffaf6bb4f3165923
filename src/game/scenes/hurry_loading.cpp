/*
 * Lowers the frame rate and raises the priority of loading, and hands back a guard that restores
 * both.
 */
#include "game/scenes/hurry_loading.h"

#include "engine/device/device.h"

AtEnd hurryLoading()
{
    constexpr int SLOW_FRAMES = 16;
    const int frameRate = device().targetFrameRate;
    const Device::Priority priority = device().backgroundLoading;
    // A negative rate is lowered too, while one from 0 to 16 stays as it is.
    if (frameRate < 0 || frameRate > SLOW_FRAMES) device().targetFrameRate = SLOW_FRAMES;
    device().backgroundLoading = Device::Priority::High;
    return AtEnd([=] {
        device().targetFrameRate = frameRate;
        device().backgroundLoading = priority;
    });
}
