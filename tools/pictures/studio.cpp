/*
 * Takes pictures of 3D models with a small engine that draws to textures instead of a window. The
 * Set holds the engine, the lights and one camera, and is used again for each model. film() puts a
 * model on it, poses and measures it, takes one picture of the whole and perhaps one of the head,
 * and removes it. A new pose or a removal needs settle() before the next shot.
 */
#include "studio.h"

#include "engine/animation/animator.h"
#include "engine/app/engine.h"
#include "engine/device/memory_device.h"
#include "engine/math/rotation.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/content.h"

#include <cstring>

static constexpr int WHOLE = 840, HEAD = 512; // width and height of the pictures

struct Studio::Set {
    explicit Set(const std::string& made) : content({"content", made})
    {
        device.screen.width = device.screen.height = 8; // nothing is drawn there
        camera = &SceneObject::make("Camera").add<Camera>();
        camera->fieldOfView = 20;
        // Fully transparent, since cutOut() finds the model by its opacity.
        camera->background = {0, 0, 0, 0};
        const auto light = [](float up, float around, const Color& color, Light::Kind kind) {
            Light& light = SceneObject::make("Light").add<Light>();
            light.object().setLocalRotation(rotationFromAngles(up, around, 0));
            light.color = color;
            light.kind = kind;
        };
        light(34, 238, {1.12f, 1.07f, 0.98f, 1}, Light::Kind::Directional);
        light(16, 110, {0.47f, 0.57f, 0.73f, 1}, Light::Kind::Directional);
        light(0, 0, {0.6f, 0.59f, 0.66f, 1}, Light::Kind::Ambient);
    }

    // A step without drawing, in which a new pose takes effect.
    void settle()
    {
        Drawing::setSwitchedOn(false);
        engine.step(0);
        Drawing::setSwitchedOn(true);
    }
    // Shows `high` metres around `middle`. `around` and `up` turn the camera, in degrees; 0 is from the front.
    Image shoot(const Ref<RenderTexture>& film, const Vector3& middle, float high, float around, float up)
    {
        const Quaternion way = rotationFromAngles(up, 180 + around, 0);
        // The distance at which `high` just fills the angle of view: at 20 degrees, 2 metres need
        // 1 / tan(10) = 5.67 metres. The factor turns degrees into radians.
        const float away = high / 2 / std::tan(camera->fieldOfView / 2 * 0.0174533f);
        camera->object().setLocal({middle - way * FORWARD * away, way, {1, 1, 1}});
        camera->target = film;
        engine.step(0);
        return film->image();
    }

    // Members are built in this order and destroyed in reverse, so the graphics outlive the
    // engine, the content and the films.
    std::unique_ptr<Graphics> graphics = Graphics::offscreen(8, 8);
    MemoryDevice device;
    Engine engine{device};
    Content content;
    Ref<RenderTexture> wholeFilm = makeAsset<RenderTexture>(WHOLE, WHOLE),
                       headFilm = makeAsset<RenderTexture>(HEAD, HEAD);
    Camera* camera;
};

Studio::Studio(const std::string& made) : m_Set(new Set(made)) {}
Studio::~Studio() = default;

static Image cutOut(const Image& image)
{
    // Starts with the borders crossed, so that the first visible pixel sets them all. `right` and
    // `low` are one past the last pixel: visible columns 3 to 7 give 3 and 8, a width of 5.
    int left = image.width, right = 0, top = image.height, low = 0;
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x)
            if (image.at(x, y)[3] > 8)
                left = std::min(left, x), right = std::max(right, x + 1), top = std::min(top, y),
                low = std::max(low, y + 1);
    // Nothing was visible, so there is nothing to cut.
    if (right <= left) return image;
    Image part(right - left, low - top);
    for (int y = 0; y < part.height; ++y) std::memcpy(part.at(0, y), image.at(left, top + y), size_t(part.width) * 4);
    return part;
}

Studio::Shots Studio::film(const std::string& model)
{
    SceneObject& unit = m_Set->content.make(model);
    if (Animator* animator = unit.get<Animator>()) animator->play("Ready", 0, 0.9);
    m_Set->settle();
    Box bounds;
    bool first = true;
    for (MeshRenderer* part : unit.getBelow<MeshRenderer>(false)) {
        // The first part replaces the empty box; joining it to that would count the box's own
        // place as part of the model.
        bounds = first ? part->bounds() : bounds.with(part->bounds());
        first = false;
    }
    const Vector3 size = bounds.extents * 2.0f;
    Shots shots;
    // Kept in the units of the scene, because the cut picture no longer tells how big the model
    // is.
    shots.height = double(size.y);
    // Machines with a head are seen from a little below, ships and crates from above.
    const SceneObject *head = unit.findBelow("Head"), *hips = unit.findBelow("Hips");
    // How broad the model looks from about 30 degrees aside, by the cosine and sine of that angle:
    // 2 wide and 1 deep give 1.74 + 0.5 = 2.24. The film is square, so the greater of this and the
    // height decides, with 8 percent to spare.
    const float wide = size.x * 0.87f + size.z * 0.5f;
    const Image whole =
        head ? m_Set->shoot(m_Set->wholeFilm, bounds.center, std::max(size.y, wide) * 1.08f, 30, -3)
             : m_Set->shoot(m_Set->wholeFilm, bounds.center, std::max(size.y + size.z * 0.3f, wide) * 1.08f, 32, 14);
    // The whole picture has to be taken by now, since weapons are hidden and the pose changes from
    // here on.
    if (head && hips) {
        // Weapons on a shoulder would hide the face, and so would the fists of the ready pose.
        for (MeshRenderer* part : unit.getBelow<MeshRenderer>(false))
            if (part->object().name().starts_with("Weapon")) part->setEnabled(false);
        if (Animator* animator = unit.get<Animator>()) animator->play("Idle", 0, 0.1);
        m_Set->settle();
        // The distance from hips to head serves as the measure, so that big and small machines
        // fill the picture alike: 1 metre gives a view 0.78 metres high.
        const float body = head->position().y - hips->position().y;
        shots.head = m_Set->shoot(m_Set->headFilm, head->position() + Vector3(0, body * 0.11f, 0), body * 0.78f, 22, 0);
    }
    shots.whole = cutOut(whole);
    // The next model must find the stage empty.
    unit.destroy();
    m_Set->settle();
    return shots;
}
