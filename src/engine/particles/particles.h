#pragma once
#include "engine/math/curve.h"
#include "engine/math/random.h"
#include "engine/render/renderer.h"
#include "engine/render/shapes.h"

// Each particle gets a random value between the two.
struct ParticleRange {
    float from = 1;
    float to = 1;

    DESCRIBED(ParticleRange)
};

struct ParticleBurst {
    float time = 0;
    int count = 10;

    DESCRIBED(ParticleBurst)
};

// Many small pictures that appear, fly and fade: smoke, sparks, dust, leaves. This base has their look and movement; a
// ParticleSystem has a beginning and an end, a ParticleEmitter is switched on and off. Particles move in game time,
// also while the component is disabled or out of sight. They use random numbers of their own.
class Particles : public Renderer {
public:
    enum class Shape { Point, Sphere, Cone, Box, Edge };

    // ---- birth
    float rate = 10; // each second
    std::vector<ParticleBurst> bursts;
    int most = 500; // alive at the same time
    Shape shape = Shape::Point;
    float radius = 0.5f;          // of a sphere, or of the base of a cone
    float angle = 20;             // between the axis and the side of a cone, in degrees
    Vector3 size{1, 1, 1};        // of a box; an edge uses x
    ParticleRange lifetime{1, 1}; // in seconds
    ParticleRange speed{1, 1};    // away from the middle of a sphere, along the z axis for other shapes
    ParticleRange width{0.2f, 0.2f};
    ParticleRange turn{0, 0};  // in degrees
    ParticleRange spin{0, 0};  // in degrees a second
    std::vector<Color> colors; // a random colour between the first and the last; white without any
    bool inWorld = true;       // otherwise they move with the object

    // ---- life; curves and colours run from 0 at birth to 1 at death
    Curve widthOverLife, speedOverLife; // factors; 1 without keys
    std::vector<Color> colorOverLife;   // factors, at equal distances
    float gravity = 0;                  // as a part of normal gravity
    float stretch = 0;         // stretched along their flight by the way of so many seconds; 0 faces the camera
    int columns = 1, rows = 1; // of the picture, whose fields are shown one after the other
    Ref<Texture> picture;      // instead of the material's; by default a soft spot
    bool glows = false;        // without a material: adds light instead of covering what lies behind
    LayerMask falls{0};        // when set, they are rings painted onto things of these layers

    // In radians, relative to the object or the world. With a rotation only around z, particles face the camera.
    Vector3 startRotation{0, 0, 0};

    // The living particles, which may be changed. Here the rotation is in degrees.
    struct Particle {
        Vector3 position, velocity, rotation;
        float age, lifetime, width, spin;
        Color color;
    };
    std::vector<Particle>& living() { return m_All; }
    int count() const { return int(m_All.size()); }
    float longestLifetime() const { return std::max(lifetime.from, lifetime.to); }

    Box bounds() override;
    bool isInView(const View& view) override;
    void draw(DrawList& list) override;

    // Called once a frame after the late callbacks, when all objects have their final positions.
    static void stepAll();

protected:
    void shown() override;
    void hidden() override;

    virtual void step(float seconds) = 0;
    virtual bool isEmitting() const = 0;
    // Moves the particles and removes those that have ended.
    void age(float seconds);
    // Adds the particles of this time, spread along the way that the object has moved.
    void emit(float seconds);
    void burst(int count);
    void clearAll() { m_All.clear(); }

private:
    float pick(const ParticleRange& range);
    float presentWidth(const Particle& particle) const;
    Color presentColor(const Particle& particle) const;
    void paint(DrawList& list) const;
    void birth(const Vector3& place, float age);
    Ref<Material> look();

    std::vector<Particle> m_All;
    Vector3 m_LastPlace{0, 0, 0};
    bool m_Followed = false; // m_LastPlace is valid
    float m_Due = 0;         // the fraction of a particle that is left over
    Random m_Chance;
    Shapes m_Shapes;

    DESCRIBED(Particles, Renderer)
};
ENUM_NAMES(Particles::Shape, Point, Sphere, Cone, Box, Edge)

// A cloud with a beginning and an end, such as an explosion. Its operations also apply to all systems below it.
class ParticleSystem : public Particles {
public:
    float duration = 5; // of the emission
    bool loop = false;
    float startDelay = 0;
    float playbackSpeed = 1;
    bool autoplay = true;

    void play();
    void stop(); // no new particles; living ones continue
    void pause();
    void clear(); // removes all particles at once
    // True until the last particle is gone, but not while it is paused.
    bool isPlaying() const { return !m_Paused && (m_Emitting || count() > 0); }
    // Advances it by so many seconds, for components that play it by a clock of their own. Skips the start delay.
    void advance(float seconds);
    // Where in its duration it is.
    float time() const;
    void setTime(float seconds);
    float startLifetime() const { return longestLifetime(); }

protected:
    void shown() override;
    void hidden() override;
    void step(float seconds) override;
    bool isEmitting() const override { return m_Emitting; }

private:
    void begin();
    void pass(float seconds);

    bool m_Emitting = false;
    bool m_Paused = false;
    float m_Time = 0;   // since play(), with the delay
    float m_Bursts = 0; // bursts up to this time are done

    DESCRIBED(ParticleSystem, Particles)
};

// A cloud that is switched on and off, such as the dust at a unit's feet.
class ParticleEmitter : public Particles {
public:
    bool emitting = true;

protected:
    void step(float seconds) override;
    bool isEmitting() const override { return emitting; }

    DESCRIBED(ParticleEmitter, Particles)
};
