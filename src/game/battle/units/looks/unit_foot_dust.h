#pragma once
#include "engine/math/layer_mask.h"
#include "engine/object/component.h"
#include "engine/physics/contact.h"
#include "game/battle/effects/foot_dust_area.h"

// Dust behind a walking unit. Each kind of ground has its own.
class UnitFootDust : public Component, public IContactHandler, public IMoveHandler {
public:
    static constexpr int SUSTAIN_DURATION = 6; // fixed steps after the last contact with the ground
    static constexpr int SUSTAIN_DURATION_FIRST = 30;

    bool IsWalking() const { return isWalking; }
    void setIsWalking(bool walking);

    void contactGoesOn(const Contact& contact) override;
    void moveTouched(CharacterController&, Collider& other) override { touched(other); }

protected:
    void fixedStep() override;

private:
    void touched(const Collider& other);
    void begin(const FootDustArea& area);
    void follow(const FootDustArea& area);
    void emit(bool on);

    LayerMask floorLayerMask = LayerMask::all();
    Ref<ParticleEmitter> curParticleEmitter;
    std::vector<Ref<ParticleEmitter>> particleEmitterComponents; // of the present dust
    Ref<ParticleEmitter> curParticleEmitterPrefab;
    Ref<const FootDustArea> curFootDustArea;
    int curSustainCount = 0;
    bool isWalking = false;

    DESCRIBED(UnitFootDust, Component)
};
