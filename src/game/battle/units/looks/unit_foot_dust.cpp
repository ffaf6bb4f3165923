/*
 * Turns contacts with the ground into dust that starts, follows the unit and runs out. Each touch
 * of a FootDustArea refills a counter, and fixedStep counts it down; at zero the dust stops. A
 * different kind of dust can begin only after that.
 */
#include "game/battle/units/looks/unit_foot_dust.h"

#include "engine/object/scene_object.h"
#include "engine/particles/particles.h"
#include "engine/physics/collider.h"

DESCRIBE(UnitFootDust) { FIELDS(floorLayerMask); }

void UnitFootDust::emit(bool on)
{
    for (const Ref<ParticleEmitter>& emitter : particleEmitterComponents)
        if (emitter) emitter->emitting = on;
}

void UnitFootDust::setIsWalking(bool walking)
{
    isWalking = walking;
    // The state is kept even without dust, because touched() needs it to begin some.
    if (!curParticleEmitter) return;
    emit(walking);
    setEnabled(walking);
}

void UnitFootDust::fixedStep()
{
    if (!curParticleEmitter) return setEnabled(false);
    // With a count of 6 the dust goes on for five steps and stops on the sixth, if no contact
    // refills it.
    if (curSustainCount-- > 1) return;
    emit(false);
    setEnabled(false);
}

// ---- the ground

void UnitFootDust::contactGoesOn(const Contact& contact)
{
    if (!contact.isSolid) touched(contact.other);
}

void UnitFootDust::touched(const Collider& other)
{
    if (!floorLayerMask.has(other.object().layer())) return;
    const auto* area = other.object().get<FootDustArea>();
    if (!area) return;
    if (area->particlePrefab != curParticleEmitterPrefab) {
        if (isWalking && curSustainCount <= 0) begin(*area); // only after the old dust has ended
        return;
    }
    const bool isNew = area != curFootDustArea.get();
    // Where two areas with the same dust overlap, the present one keeps the lead while its
    // contacts refill the count. The other takes over at 3 or less.
    if (isNew && curSustainCount > SUSTAIN_DURATION / 2) return;
    curFootDustArea = area;
    if (!curParticleEmitter) return;
    if (isNew || area->dustPosType == FootDustPosEnum::FLOORY) follow(*area);
    // The maximum keeps the 30 steps of a fresh dust from being cut to 6 by the next contact.
    curSustainCount = std::max(curSustainCount, SUSTAIN_DURATION);
    emit(isWalking);
    setEnabled(isWalking);
}

void UnitFootDust::follow(const FootDustArea& area)
{
    Vector3 place = object().position();
    if (area.dustPosType == FootDustPosEnum::FLOORY) place.y = area.FloorY();
    curParticleEmitter->object().setPosition(place);
}

void UnitFootDust::begin(const FootDustArea& area)
{
    constexpr float MARGIN = 0.05f;
    if (curParticleEmitter) {
        emit(false);
        // The old emitter stays until its last particles have died, so they don't vanish in the
        // air.
        curParticleEmitter->object().destroy(double(curParticleEmitter->longestLifetime() + MARGIN));
        curParticleEmitter = nullptr;
        particleEmitterComponents.clear();
    }
    curFootDustArea = &area;
    curParticleEmitterPrefab = area.particlePrefab;
    // Ground without dust is remembered as well, so the next touch doesn't begin it again.
    if (!curParticleEmitterPrefab) return;
    curParticleEmitter = &SceneObject::copy(*curParticleEmitterPrefab, object().position(), object().rotation());
    follow(area);
    curParticleEmitter->object().setParent(&object(), Keep::WORLD);
    curSustainCount = SUSTAIN_DURATION_FIRST;
    for (ParticleEmitter* emitter : curParticleEmitter->object().getBelow<ParticleEmitter>(false))
        particleEmitterComponents.push_back(emitter);
    emit(true);
    setEnabled(true);
}
