/*
 * Restarts its children, its sound and its emitters each time it is enabled. created() gathers
 * children and emitters once; when `duration` has passed in game time, frame() stops the emission
 * and waits for the remaining particles.
 */
#include "game/battle/effects/cached_effect.h"

#include "engine/audio/sound_source.h"
#include "engine/particles/particles.h"
#include "engine/time/clocks.h"

DESCRIBE(CachedEffect) { FIELDS(duration); }

void CachedEffect::emit(bool on)
{
    for (const Ref<ParticleEmitter>& emitter : cEmitters)
        if (emitter) emitter->emitting = on;
}

void CachedEffect::created()
{
    for (SceneObject* child : object().children()) childs.push_back(child);
    for (ParticleEmitter* emitter : object().getBelow<ParticleEmitter>()) cEmitters.push_back(emitter);
    emit(false);
}

void CachedEffect::enabled()
{
    startTime = clocks().game();
    for (const Ref<SceneObject>& child : childs)
        if (child) child->setOn(true);
    if (auto* source = get<SoundSource>()) source->play();
    emit(true);
}

void CachedEffect::frame()
{
    if (clocks().game() <= startTime + double(duration)) return;
    emit(false);
    int living = 0;
    for (const Ref<ParticleEmitter>& emitter : cEmitters)
        if (emitter) living += emitter->count();
    // Emitters that are gone count as empty, so an effect without any ends as soon as its duration
    // has passed.
    if (living < 1) object().destroy();
}

void CachedEffect::disabled() { emit(false); }
