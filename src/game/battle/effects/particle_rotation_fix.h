#pragma once
#include "engine/particles/particles.h"

// Keeps particles turned along their flight, or born with the heading of their object.
class ParticleRotationFix : public Component {
protected:
    void lateFrame() override;

private:
    Ref<ParticleSystem> m_ParticleSystem;
    bool m_fixEmitterRotation = false;
    bool m_fixParticleRotation = false;

    DESCRIBED(ParticleRotationFix, Component)
};
