/*
 * Each late frame passes the emitter's rotation to new particles, turns living ones along their
 * velocity, or both, as the two flags say. Without a particle system it switches itself off. The
 * start rotation is set in radians, the rotation of living particles in degrees.
 */
#include "engine/math/numbers.h"
#include "engine/math/rotation.h"
#include "engine/object/scene_object.h"
#include "engine/particles/particles.h"

// Turns particles along their flight, or lets them start with the rotation of their emitter.
class ParticleRotationFix : public Component {
protected:
    void lateFrame() override;

private:
    Ref<ParticleSystem> m_ParticleSystem;
    bool m_fixEmitterRotation = false;
    bool m_fixParticleRotation = false;

    DESCRIBED(ParticleRotationFix, Component)
};

DESCRIBE(ParticleRotationFix)
{
    FIELDS(m_fixEmitterRotation, m_fixParticleRotation);
    OPTIONAL_FIELDS(m_ParticleSystem);
}

void ParticleRotationFix::lateFrame()
{
    constexpr float UPRIGHT = 1e-5f; // flying straight up or down it keeps its heading
    if (!m_ParticleSystem) return setEnabled(false);
    if (m_fixEmitterRotation && m_ParticleSystem->inWorld)
        m_ParticleSystem->startRotation = anglesOf(m_ParticleSystem->object().rotation()) * DEGREES_TO_RADIANS;
    if (!m_fixParticleRotation) return;
    for (Particles::Particle& particle : m_ParticleSystem->living()) {
        const Vector3& way = particle.velocity;
        // A resting particle has no direction, so it keeps its last rotation.
        if (way == Vector3(0)) continue;
        // Pitch is positive downwards: a velocity of (0, -1, 1) gives atan2(1, 1), or 45 degrees.
        particle.rotation.x = std::atan2(-way.y, std::hypot(way.x, way.z)) * RADIANS_TO_DEGREES;
        if (std::abs(way.x) + std::abs(way.z) > UPRIGHT)
            particle.rotation.y = std::atan2(way.x, way.z) * RADIANS_TO_DEGREES;
    }
}
