#pragma once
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
