/*
 * Gives birth to particles, moves them and turns them into quads or painted rings. Clouds enter a
 * common list when they are shown, and `stepAll` walks through it once a frame; each cloud's own
 * `step` calls `age` and `emit`, which fill and empty `m_All`. Afterwards `stepAll` notes where
 * the object stands, so that the next `emit` can spread its births along the way. Drawing reads
 * the same particles and works out width and colour from their age, without changing them.
 * Depending on `inWorld`, positions and velocities are kept in the world or relative to the
 * object, and whatever reads them has to choose the frame accordingly.
 */
#include "engine/particles/particles.h"

#include "engine/math/numbers.h"
#include "engine/math/rotation.h"
#include "engine/object/scene_object.h"
#include "engine/render/draw_list.h"
#include "engine/render/image.h"
#include "engine/time/clocks.h"

DESCRIBE(ParticleRange) { FIELDS(from, to); }
DESCRIBE(ParticleBurst) { FIELDS(time, count); }
DESCRIBE(Particles)
{
    FIELDS(rate, bursts, most, shape, radius, angle, size, lifetime, speed, width, turn, spin, colors, inWorld);
    FIELDS(widthOverLife, speedOverLife, colorOverLife, gravity, stretch, columns, rows, glows, startRotation);
    OPTIONAL_FIELDS(picture, falls);
}

static std::vector<Particles*> s_Clouds; // hidden ones leave an empty place, which is removed later

void Particles::stepAll()
{
    const float seconds = float(clocks().step());
    // Before the return below, so that empty places also go while game time stands still.
    std::erase(s_Clouds, nullptr);
    if (seconds <= 0) return;
    for (Particles* cloud : s_Clouds) {
        cloud->step(seconds);
        // Asking for the position would compute the pose of the whole figure, and hundreds of idle clouds hang on
        // bones.
        cloud->m_Followed = cloud->isEmitting() || cloud->count() > 0;
        // Noted after the step, because `emit` still needs the place of the frame before.
        if (cloud->m_Followed) cloud->m_LastPlace = cloud->object().position();
    }
}

void Particles::shown()
{
    s_Clouds.push_back(this);
    m_LastPlace = object().position();
    m_Followed = true;
    m_Due = 0;
    m_Chance = Random(instance());
}

void Particles::hidden()
{
    std::replace(s_Clouds.begin(), s_Clouds.end(), this, static_cast<Particles*>(nullptr));
    clearAll();
}

// ---- birth

float Particles::pick(const ParticleRange& range) { return blend(range.from, range.to, m_Chance.real(0, 1)); }

void Particles::birth(const Vector3& place, float age)
{
    // At the limit a birth is dropped, not put off: `emit` counts it as done all the same.
    if (count() >= most) return;
    const Vector2 disc = m_Chance.inCircle();
    const float along = m_Chance.real(-1, 1);
    Vector3 start{0, 0, 0}, way = FORWARD;
    switch (shape) {
    case Shape::Point: break;
    case Shape::Sphere:
        way = rotationAbout(UP, along * 180) * rotationAbout(RIGHT, m_Chance.real(-90, 90)) * FORWARD;
        // The start lies on the line of flight, so the particle moves straight away from the
        // middle.
        start = way * (radius * glm::length(disc));
        break;
    case Shape::Cone:
        start = Vector3(disc * radius, 0);
        // The tilt grows with the distance from the axis: in the middle it flies straight ahead,
        // while at the rim, where the disc has length 1, it leans by the full angle.
        way = rotationFromAngles(-disc.y * angle, disc.x * angle, 0) * FORWARD;
        break;
    case Shape::Box: start = Vector3(m_Chance.real(-0.5f, 0.5f), m_Chance.real(-0.5f, 0.5f), along / 2) * size; break;
    case Shape::Edge: start.x = along / 2 * size.x; break;
    }
    Particle particle{start,
                      way * pick(speed),
                      startRotation * RADIANS_TO_DEGREES,
                      0,
                      std::max(pick(lifetime), 1e-3f),
                      pick(width),
                      0,
                      {}};
    particle.rotation.z += pick(turn);
    particle.spin = pick(spin);
    if (!colors.empty()) particle.color = blend(colors.front(), colors.back(), m_Chance.real(0, 1));
    if (inWorld) {
        Placement from = object().world();
        // The object's rotation and scale are those of now, but the place may be one that it has
        // already left.
        from.position = place;
        particle.position = from.pointToWorld(start);
        particle.velocity = from.directionToWorld(particle.velocity);
        // The scale is fixed into the width at birth here; `presentWidth` therefore leaves it out
        // for particles in the world.
        particle.width *= std::abs(from.scale.x);
    }
    if (age >= particle.lifetime) return; // it has lived and ended within one long frame
    // Makes up for the part of the frame that it has already lived, by its starting velocity
    // alone.
    particle.position += particle.velocity * age;
    particle.age = age;
    m_All.push_back(particle);
}

void Particles::emit(float seconds)
{
    const Vector3 here = object().position();
    // While the cloud was idle its last place was not kept up to date, and a trail from there
    // would cross the map.
    if (!m_Followed) m_LastPlace = here;
    m_Due += rate * seconds;
    // With a rate of 10 and 0.25 seconds, 2.5 are due. The first is born 1.5 / 2.5 = 0.6 of the
    // way back and is 0.15 seconds old, the second 0.2 of the way back and 0.05 seconds old. The
    // half that remains waits for the next call.
    for (float left = m_Due; left >= 1; --left) {
        const float earlier = clamp01((left - 1) / std::max(rate * seconds, 1e-6f));
        birth(blend(here, m_LastPlace, earlier), earlier * seconds);
    }
    m_Due -= std::floor(m_Due);
}

void Particles::burst(int count)
{
    for (int i = 0; i < count; ++i) birth(object().position(), 0);
}

// ---- life

void Particles::age(float seconds)
{
    if (m_All.empty()) return;
    const Vector3 pull = Vector3(0, -9.81f * gravity * seconds, 0);
    // Gravity points down in the world, so particles that move with a tilted object need it in the
    // object's own axes.
    const Vector3 ownPull = inWorld ? pull : object().world().directionToLocal(pull);
    for (Particle& particle : m_All) {
        particle.age += seconds;
        particle.velocity += ownPull;
        // The factor scales the way and not the stored velocity; otherwise the curve would
        // multiply up from step to step.
        const float factor = speedOverLife.count() ? speedOverLife.at(particle.age / particle.lifetime) : 1;
        particle.position += particle.velocity * (factor * seconds);
        particle.rotation.z += particle.spin * seconds;
    }
    std::erase_if(m_All, [](const Particle& particle) { return particle.age >= particle.lifetime; });
}

// ---- the picture

bool Particles::isInView(const View& view) { return !m_All.empty() && view.sees(bounds()); }

Box Particles::bounds()
{
    const Placement frame = inWorld ? Placement() : object().world();
    // Begins as a point at the object, which is therefore part of the box even when the particles
    // have flown far from it.
    Box box{object().position(), {0, 0, 0}};
    float widest = 0;
    for (const Particle& particle : m_All) {
        box = box.with({frame.pointToWorld(particle.position), {0, 0, 0}});
        widest = std::max(widest, particle.width + glm::length(particle.velocity) * stretch);
    }
    // Particles enter as points, so the box grows on all sides by the widest one, including its
    // stretch.
    box.extents += widest;
    return box;
}

// The default picture: a soft round spot.
static const Ref<Texture>& spot()
{
    static Ref<Texture> spot;
    if (spot) return spot;
    Image image(64, 64);
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x) {
            const float edge = clamp01(1 - std::hypot(float(x) - 31.5f, float(y) - 31.5f) / 31);
            uint8_t* pixel = image.at(x, y);
            std::fill(pixel, pixel + 3, uint8_t(255));
            // A smooth fall from the middle to the rim: halfway out the edge is 0.5, which gives
            // 0.25 * 2 = half of the full opacity.
            pixel[3] = uint8_t(255 * edge * edge * (3 - 2 * edge));
        }
    return spot = makeAsset<Texture>(std::move(image));
}

Ref<Material> Particles::look()
{
    if (material()) return material();
    static Ref<Material> looks[2];
    // Made at the first use and then shared by all clouds without a material, one for each value
    // of `glows`.
    if (!looks[glows]) looks[glows] = makeAsset<Material>(Shader::find(glows ? "Glow" : "Effect"));
    return looks[glows];
}

float Particles::presentWidth(const Particle& particle) const
{
    const float scale = inWorld ? 1 : std::abs(object().world().scale.x);
    return particle.width * scale * (widthOverLife.count() ? widthOverLife.at(particle.age / particle.lifetime) : 1);
}

Color Particles::presentColor(const Particle& particle) const
{
    if (colorOverLife.empty()) return particle.color;
    // With three colours and 3/4 of the life over, the place is 1.5: halfway between the second
    // and the third.
    const float place = particle.age / particle.lifetime * float(colorOverLife.size() - 1);
    const size_t before = size_t(place), next = std::min(before + 1, colorOverLife.size() - 1);
    return particle.color * blend(colorOverLife[before], colorOverLife[next], place - float(before));
}

// They climb steps and slopes, but no roofs.
void Particles::paint(DrawList& list) const
{
    constexpr float ABOVE = 2, REACH = 7;
    const Placement frame = inWorld ? Placement() : object().world();
    for (const Particle& particle : m_All) {
        // Turned to look straight down, from a little above the particle.
        const Placement down{frame.pointToWorld(particle.position) + UP * ABOVE, rotationAbout(RIGHT, 90), {1, 1, 1}};
        list.add({.kind = GroundPaint::Spot::Kind::Ring,
                  .placement = down.matrix(),
                  .halfSize = Vector2(presentWidth(particle) / 2),
                  .depth = REACH,
                  .color = presentColor(particle),
                  .layers = falls});
    }
}

void Particles::draw(DrawList& list)
{
    m_Shapes.clear();
    if (m_All.empty()) return;
    if (falls.value) return paint(list);
    const Ref<Material> material = look();
    m_Shapes.setMaterial(material);
    // The cloud's own picture goes first, then that of the material, then the soft spot.
    const Ref<Texture> texture = picture ? picture : material->mainTexture() ? material->mainTexture() : spot();

    const Placement frame = inWorld ? Placement() : object().world();
    const Matrix4& lens = list.view().toClip;
    // The first two rows of the matrix hold the camera's right and up in the world, scaled by the
    // lens, hence the normalizing. The last row depends on the position only with perspective, so
    // a flat projection has zeros there.
    const Vector3 right = normalized(Vector3(lens[0][0], lens[1][0], lens[2][0]));
    const Vector3 up = normalized(Vector3(lens[0][1], lens[1][1], lens[2][1]));
    const bool hasPerspective = Vector3(lens[0][3], lens[1][3], lens[2][3]) != Vector3(0);
    for (const Particle& particle : m_All) {
        const float life = particle.age / particle.lifetime;
        const float half = presentWidth(particle) / 2;
        Vector3 center = frame.pointToWorld(particle.position);
        Vector3 side = right * half, top = up * half;
        if (stretch > 0) {
            const Vector3 way = frame.directionToWorld(frame.scale * particle.velocity);
            // At right angles to both the flight and the line of sight, so the quad turns its
            // broad side to the camera while it lies along its flight.
            side = normalized(glm::cross(way, list.view().eye - center)) * half;
            // A width of 0.2, a speed of 10 and a stretch of 0.1 give 0.1 + 0.5, so the quad is
            // 1.2 long.
            top = normalized(way) * (half + glm::length(way) * stretch / 2);
        } else if (particle.rotation.x != 0 || particle.rotation.y != 0) {
            const Quaternion rotation = frame.rotation * rotationFromAngles(particle.rotation);
            side = rotation * RIGHT * half;
            top = rotation * UP * half;
        } else {
            const float angle = particle.rotation.z * DEGREES_TO_RADIANS;
            // Moved towards the camera and scaled down, it looks the same, but the ground doesn't cut into it.
            const Vector3 way = center - list.view().eye;
            // It comes nearer by its own width, but by half the distance at most: width 1 at
            // distance 10 gives 0.9. Without perspective the move would shift the picture, so it
            // stays.
            const float size = hasPerspective ? 1 - std::min(2 * half / std::max(glm::length(way), 1e-3f), 0.5f) : 1;
            center = list.view().eye + way * size;
            // Kept apart, as the next line still needs the old side.
            const Vector3 turned = (side * std::cos(angle) + top * std::sin(angle)) * size;
            top = (top * std::cos(angle) - side * std::sin(angle)) * size;
            side = turned;
        }
        const int field = std::min(int(life * float(columns * rows)), columns * rows - 1);
        const Vector2 step(1 / float(columns), 1 / float(rows));
        // Fields run from left to right and from the top row down, while the texture's height
        // counts upwards. With 4 columns and 2 rows, half a life gives field 4: column 0 of the
        // lower row.
        const Vector2 low = step * Vector2(field % columns, rows - 1 - field / columns), high = low + step;
        const Color32 bytes = toBytes(presentColor(particle));
        m_Shapes.quad(texture, {{{center - side - top, low, bytes},
                                 {center - side + top, {low.x, high.y}, bytes},
                                 {center + side + top, high, bytes},
                                 {center + side - top, {high.x, low.y}, bytes}}});
    }
    // The corners are in the world already, whichever frame the particles use, so the matrix
    // changes nothing.
    list.add(m_Shapes, Matrix4(1), object().position(), order, object().layer());
}
