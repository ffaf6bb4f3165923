#pragma once
#include "engine/math/ray.h"
#include "engine/object/component.h"
#include "engine/render/registry.h"
#include "engine/render/texture.h"
#include "engine/render/view.h"

ENUM_NAMES(Clearing, Color, Depth, Nothing)

// Films the scene along its object's forward axis. All fields may be changed at any time. A camera that is off keeps
// its last picture in the target.
class Camera : public Component {
public:
    static constexpr char MAIN_TAG[] = "MainCamera";

    // The first active camera with MAIN_TAG, or none.
    static Camera* main();
    static const Registry<Camera>& all();
    // Active cameras in the order in which they draw.
    static std::vector<Camera*> inOrder();

    float fieldOfView = 60; // from bottom to top, in degrees
    bool orthographic = false;
    float halfHeight = 5; // of what an orthographic camera sees
    float nearest = 0.3f;
    float farthest = 1000;
    float fixedAspect = 0; // width / height; 0: that of the area
    LayerMask layers = LayerMask::all();
    Rectangle area{0, 0, 1, 1}; // the part of the screen or target that it fills
    int order = 0;              // higher ones draw later, over the others
    Clearing clearing = Clearing::Color;
    Color background{0.055f, 0.078f, 0.125f, 1};
    Ref<RenderTexture> target; // none is the screen
    Sight sight;               // who is never lost behind a wall

    float aspect() const;
    // In pixels from the bottom left.
    Rectangle pixelRectangle() const;
    void setPixelRectangle(const Rectangle& pixels);

    View view() const;
    // Through a point of the picture, from (0, 0) at the bottom left to (1, 1).
    Ray rayThrough(const Vector2& place) const;
    Ray rayThroughPixel(const Vector2& pixel) const; // of the screen
    // In pixels. z is the distance along the forward axis, negative behind the camera.
    Vector3 toScreen(const Vector3& point) const;

protected:
    void enabled() override;
    void disabled() override;

private:
    Vector2 targetSize() const;
    Matrix4 lens() const;

    DESCRIBED(Camera, Component)
};
