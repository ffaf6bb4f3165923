/*
 * Turns a camera's fields and its object's placement into matrices, rays and pixel positions.
 * view() joins lens() with the inverse placement, and the rays and toScreen() go through it, so
 * they agree with the picture. Cameras enter the registry when enabled and leave it when disabled;
 * main() and inOrder() search the running ones.
 */
#include "engine/render/camera.h"

#include "engine/device/device.h"
#include "engine/object/scene_object.h"

DESCRIBE(Camera)
{
    FIELDS(fieldOfView, orthographic, halfHeight, nearest, farthest, fixedAspect, layers, area, order, clearing,
           background);
    OPTIONAL_FIELDS(target);
}

static Registry<Camera> cameras;

const Registry<Camera>& Camera::all() { return cameras; }

std::vector<Camera*> Camera::inOrder()
{
    std::vector<Camera*> running = cameras.running();
    std::stable_sort(running.begin(), running.end(), [](const Camera* a, const Camera* b) {
        // False sorts before true, so cameras with a target draw before those of the screen,
        // whatever their order. Equal ones keep their place in the registry.
        return std::tuple(!a->target, a->order) < std::tuple(!b->target, b->order);
    });
    return running;
}

Camera* Camera::main()
{
    for (Camera* camera : cameras.running())
        if (camera->object().tag() == MAIN_TAG) return camera;
    return nullptr;
}

void Camera::enabled() { cameras.add(this); }
void Camera::disabled() { cameras.remove(this); }

Vector2 Camera::targetSize() const
{
    if (target) return {target->width(), target->height()};
    return {device().screen.width, device().screen.height};
}

Rectangle Camera::pixelRectangle() const
{
    Vector2 size = targetSize();
    return {area.x * size.x, area.y * size.y, area.width * size.x, area.height * size.y};
}

void Camera::setPixelRectangle(const Rectangle& pixels)
{
    // At least one pixel each way, so the division below works for a screen without size.
    Vector2 size = glm::max(targetSize(), Vector2(1));
    area = {pixels.x / size.x, pixels.y / size.y, pixels.width / size.x, pixels.height / size.y};
}

float Camera::aspect() const
{
    if (fixedAspect > 0) return fixedAspect;
    Rectangle pixels = pixelRectangle();
    return pixels.height > 0 && pixels.width > 0 ? pixels.width / pixels.height : 1;
}

Matrix4 Camera::lens() const
{
    // Impossible values would make the whole picture empty, canvases included.
    float near = orthographic ? nearest : std::max(nearest, 0.001f);
    // Keeps the far plane beyond the near one: with both at 5, far becomes 5.001.
    float far = std::max(farthest, near + 0.001f);
    if (orthographic) return View::orthographic(std::max(halfHeight, 0.0001f), aspect(), near, far);
    return View::perspective(std::clamp(fieldOfView, 0.1f, 179.0f), aspect(), near, far);
}

View Camera::view() const
{
    const Placement& stands = object().world();
    // The object's scale is replaced by 1, so a scaled object doesn't distort the picture.
    Matrix4 toCamera = glm::inverse(Placement{stands.position, stands.rotation, {1, 1, 1}}.matrix());
    return {lens() * toCamera, stands.position, pixelRectangle(), clearing, background, {}, sight, nearest};
}

Ray Camera::rayThrough(const Vector2& place) const
{
    Matrix4 toWorld = glm::inverse(view().toClip);
    auto point = [&](float depth) {
        // Moves 0 to 1 onto the clip range of -1 to 1; dividing by w then undoes the perspective.
        Vector4 world = toWorld * Vector4(place * 2.0f - 1.0f, depth, 1);
        return Vector3(world) / world.w;
    };
    // Depth -1 is the near plane, so the ray starts there and not at the eye.
    Vector3 origin = point(-1);
    return {origin, normalized(point(1) - origin)};
}

Ray Camera::rayThroughPixel(const Vector2& pixel) const
{
    const Rectangle pixels = pixelRectangle();
    return rayThrough((pixel - Vector2(pixels.x, pixels.y)) / Vector2(pixels.width, pixels.height));
}

Vector3 Camera::toScreen(const Vector3& point) const
{
    View view = this->view();
    Vector4 clip = view.toClip * Vector4(point, 1);
    // In the plane of a perspective camera w is 0, so a tiny value stands in for it.
    Vector2 place = Vector2(clip) / (std::abs(clip.w) > 1e-6f ? clip.w : 1e-6f) * 0.5f + 0.5f;
    float depth = glm::dot(point - object().position(), object().forward());
    return {view.area.x + place.x * view.area.width, view.area.y + place.y * view.area.height, depth};
}
