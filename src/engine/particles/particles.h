#pragma once
#include "engine/math/curve.h"
#include "engine/math/random.h"
#include "engine/render/renderer.h"
#include "engine/render/shapes.h"

// Between these two, each particle somewhere else.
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

// Smoke, sparks, dust and leaves: many small pictures that are born, fly and fade. This is the cloud itself, its look
// and its movement; a ParticleSystem plays it like a clip, a ParticleEmitter has a tap. It goes on whether or not
// anybody looks, also while it is disabled and unseen, with chance of its own, on game time.
class Particles : public Renderer {
public:
    enum class Shape { Point, Sphere, Cone, Box, Edge };

    // ---- birth
    float rate = 10; // each second
    std::vector<ParticleBurst> bursts;
    int most = 500; // at once
    Shape shape = Shape::Point;
    float radius = 0.5f;          // of a sphere, and of the foot of a cone
    float angle = 20;             // by which a cone opens to each side
    Vector3 size{1, 1, 1};        // of a box; an edge takes its x
    ParticleRange lifetime{1, 1}; // in seconds
    ParticleRange speed{1, 1};    // out of a sphere, along the z axis out of everything else
    ParticleRange width{0.2f, 0.2f};
    ParticleRange turn{0, 0};  // in degrees
    ParticleRange spin{0, 0};  // in degrees a second
    std::vector<Color> colors; // each particle has one between the first and the last; without any it is white
    bool inWorld = true;       // else they move along with the object

    // ---- life; curves and colours run from 0 at birth to 1 at death
    Curve widthOverLife, speedOverLife; // factors; without keys 1
    std::vector<Color> colorOverLife;   // factors, evenly spread
    float gravity = 0;                  // how much of the common one pulls at them
    float stretch = 0;                  // drawn along their way, longer by so many seconds of it; 0 faces the camera
    int columns = 1, rows = 1;          // of the picture, which runs through all its fields
    Ref<Texture> picture;               // in place of the material's; without any it is a soft spot
    bool glows = false;                 // without a material: light that is added, not a cloud that covers

    // In radians, as the object sees it or the world. Turned about z alone a particle faces the camera; else it lies in
    // space.
    Vector3 startRotation{0, 0, 0};

    // What lives, to be read and changed; here the rotation is in degrees.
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

    // The frame loop calls it after the late callbacks, when everything stands where it will be drawn.
    static void stepAll();

protected:
    void shown() override;
    void hidden() override;

    virtual void step(float seconds) = 0;
    virtual bool isEmitting() const = 0;
    // Moves and ends what lives.
    void age(float seconds);
    // Those that are born in this time, spread over the way that the object went meanwhile.
    void emit(float seconds);
    void burst(int count);
    void clearAll() { m_All.clear(); }

private:
    float pick(const ParticleRange& range);
    void birth(const Vector3& place, float age);
    Ref<Material> look();

    std::vector<Particle> m_All;
    Vector3 m_LastPlace{0, 0, 0};
    bool m_Followed = false; // the last place is known
    float m_Due = 0;         // part of a particle
    Random m_Chance;
    Shapes m_Shapes;

    DESCRIBED(Particles, Renderer)
};
ENUM_NAMES(Particles::Shape, Point, Sphere, Cone, Box, Edge)

// A cloud with a beginning and an end, such as an explosion. What is asked of it reaches the systems below it, too.
class ParticleSystem : public Particles {
public:
    float duration = 5; // of the emission
    bool loop = false;
    float startDelay = 0;
    float playbackSpeed = 1;
    bool autoplay = true;

    void play();
    void stop(); // nothing new is born; what lives ends its life
    void pause();
    void clear(); // all particles go at once
    // Until the last particle is gone; not while it is paused.
    bool isPlaying() const { return !m_Paused && (m_Emitting || count() > 0); }
    // Lets so many seconds pass at once, for whoever keeps a clock of their own and has waited for the start already.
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
    float m_Time = 0;   // since play, the delay included
    float m_Bursts = 0; // up to when they came

    DESCRIBED(ParticleSystem, Particles)
};

// A cloud with a tap, such as the dust at a unit's feet.
class ParticleEmitter : public Particles {
public:
    bool emitting = true;

protected:
    void step(float seconds) override;
    bool isEmitting() const override { return emitting; }

    DESCRIBED(ParticleEmitter, Particles)
};
