#pragma once
#include "engine/render/camera.h"
#include "engine/render/notices.h"

// Keep what was made for one shape of screen in shape on any other. Each looks again only when the size has changed.

// For elements placed in fractions of the screen: scales them as a screen of 960 x 640 would show them.
class adjustGUIElementSize : public Component {
public:
    static constexpr int BASE_GUI_WIDTH = 960, BASE_GUI_HEIGHT = 640;

protected:
    void started() override { Fit(); }
    void frame() override { Fit(); }

private:
    void Fit();
    int prevScreenWidth = 0, prevScreenHeight = 0;

    DESCRIBED(adjustGUIElementSize, Component)
};

// Beside a camera: bars at the sides or above and below, for pictures of 640 x 960.
class adjustViewPort : public Component, public ICameraHandler {
public:
    static constexpr int BASE_VIEWPORT_WIDTH = 640, BASE_VIEWPORT_HEIGHT = 960;
    static inline int bannerTopHeight = 0; // pixels kept free at the top

    // The largest part of the screen below the banner that has this shape.
    static Rectangle getGUIRect(int baseWidth, int baseHeight);
    // A rectangle out of a space of that size, as large as it is inside the other one.
    static Rectangle ScaleRect(const Rectangle& srcRect, const Rectangle& multiRect, int baseWidth, int baseHeight);
    const Rectangle& LastGUIRect() const { return lastGUIRect; }

    void beforeCulling(Camera& camera) override;

protected:
    void created() override { bannerTopHeight = 0; }

private:
    int lastScreenWidth = 0, lastScreenHeight = 0;
    Rectangle lastGUIRect{0, 0, 1, 1};

    DESCRIBED(adjustViewPort, Component)
};

// Beside a camera: on screens narrower than 16 to 9 it sees more above and below, and as much from side to side.
class adjustViewPort2 : public Component, public ICameraHandler {
public:
    static constexpr int BASE_VIEWPORT_WIDTH = 1280, BASE_VIEWPORT_HEIGHT = 720;

    void beforeCulling(Camera& camera) override;

private:
    int lastScreenWidth = 0, lastScreenHeight = 0;
    bool takeCameraSetting = false;
    float oriFieldOfView = 0, oriOrthographicSize = 0; // as the scene has them

    DESCRIBED(adjustViewPort2, Component)
};
