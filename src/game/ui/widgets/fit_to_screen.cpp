/*
 * Adapts layouts and cameras to the shape of the screen. Three components share isNewSize, which
 * lets them work once for each new size: one scales an element, one cuts the camera's picture to a
 * fixed shape, and one widens the camera's view. Shapes are compared by multiplying crosswise,
 * width of one by height of the other, instead of dividing.
 */
#include "game/ui/widgets/fit_to_screen.h"

#include "engine/device/device.h"
#include "engine/object/scene_object.h"

DESCRIBE(adjustGUIElementSize) {}
DESCRIBE(adjustViewPort) {}
DESCRIBE(adjustViewPort2) {}

// Also stores the new size in the caller's fields, so a second call returns false. They start at
// 0, which makes the first call count as a change.
static bool isNewSize(int& width, int& height)
{
    const Device::Screen& screen = device().screen;
    if (screen.width == width && screen.height == height) return false;
    width = screen.width;
    height = screen.height;
    return true;
}

void adjustGUIElementSize::Fit()
{
    if (!isNewSize(prevScreenWidth, prevScreenHeight)) return;
    const float width = float(prevScreenWidth), height = float(prevScreenHeight);
    Vector3 scale = object().local().scale;
    // Either way one unit covers as many pixels across as down. At 1920 x 1080 the height decides:
    // y is 1/640 and x is 1080/640/1920, both 1.6875 pixels.
    if (height * BASE_GUI_WIDTH < width * BASE_GUI_HEIGHT) {
        scale.x = height / BASE_GUI_HEIGHT / width;
        scale.y = 1.0f / BASE_GUI_HEIGHT;
    } else {
        scale.x = 1.0f / BASE_GUI_WIDTH;
        scale.y = width / BASE_GUI_WIDTH / height;
    }
    object().setLocalScale(scale);
    if (device().platform() != Device::Platform::Desktop) setEnabled(false); // a phone keeps its size
}

Rectangle adjustViewPort::getGUIRect(int baseWidth, int baseHeight)
{
    const Device::Screen& screen = device().screen;
    const int free = screen.height - bannerTopHeight;
    // Too wide a screen: the full free height is used and the width follows. For 640 x 960 on 1920
    // x 1080 without a banner this gives 720 x 1080 at x = 600.
    if (free * baseWidth < screen.width * baseHeight) {
        const int width = free * baseWidth / baseHeight;
        return {float((screen.width - width) / 2), float(bannerTopHeight), float(width), float(free)};
    }
    // Otherwise the full width is used: 1080 x 1920 gives a height of 1620, with 150 left above
    // and below.
    const int height = screen.width * baseHeight / baseWidth;
    const int below = bannerTopHeight + (screen.height - height - bannerTopHeight) / 2;
    return {0, float(below), float(screen.width), float(height)};
}

Rectangle adjustViewPort::ScaleRect(const Rectangle& srcRect, const Rectangle& multiRect, int baseWidth, int baseHeight)
{
    // Position and size are scaled alike, but multiRect's own corner isn't added: from 640 x 960
    // into 320 x 480, x = 64 becomes 32.
    const float x = multiRect.width / float(baseWidth), y = multiRect.height / float(baseHeight);
    return {srcRect.x * x, srcRect.y * y, srcRect.width * x, srcRect.height * y};
}

void adjustViewPort::beforeCulling(Camera& camera)
{
    if (!isNewSize(lastScreenWidth, lastScreenHeight)) return;
    lastGUIRect = getGUIRect(BASE_VIEWPORT_WIDTH, BASE_VIEWPORT_HEIGHT);
    // The camera counts from the bottom, where no banner is.
    const bool isWide = lastGUIRect.width < float(lastScreenWidth);
    const float bottom = isWide ? 0 : float((lastScreenHeight - int(lastGUIRect.height)) / 2);
    camera.setPixelRectangle({lastGUIRect.x, bottom, lastGUIRect.width, lastGUIRect.height});
}

void adjustViewPort2::beforeCulling(Camera& camera)
{
    if (!isNewSize(lastScreenWidth, lastScreenHeight)) return;
    // Taken once, before the first change. Each later size starts from these values; otherwise the
    // factors would multiply up.
    if (!std::exchange(takeCameraSetting, true)) {
        oriFieldOfView = camera.fieldOfView;
        oriOrthographicSize = camera.halfHeight;
    }
    const float width = float(lastScreenWidth), height = float(lastScreenHeight);
    const bool isNarrow = width * BASE_VIEWPORT_HEIGHT < height * BASE_VIEWPORT_WIDTH;
    // At 1024 x 768 the factor is 983040 / 1024 / 720, about 1.33, so a half height of 6 becomes
    // 8. A factor of 1 brings back the scene's own values.
    const float more = isNarrow ? height * BASE_VIEWPORT_WIDTH / width / BASE_VIEWPORT_HEIGHT : 1;
    camera.fieldOfView = oriFieldOfView * more;
    camera.halfHeight = oriOrthographicSize * more;
}
