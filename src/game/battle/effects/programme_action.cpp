/*
 * Carries out one step of a programme: execute chooses by action type and hands the work to the
 * helpers above it. Three kinds of target are in use: the referenced object alone, that object or
 * else the programme's own, and the separate emitter and particle system fields. Actions whose
 * target or component is absent mostly do nothing, so an effect can leave references empty. Sounds
 * also depend on the player's sound setting, except when they are switched off.
 */
#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/audio/sound_source.h"
#include "engine/math/random.h"
#include "engine/particles/particles.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "engine/render/light.h"
#include "game/battle/effects/config_controlled_sfx.h"
#include "game/battle/effects/particle_programme.h"
#include "game/core/util/battle_audio_controller.h"

DESCRIBE(ProgrammeAction)
{
    FIELDS(actionType, para1, paraF);
    // Each kind of action needs only some of these references, so the code below tests them before
    // use.
    OPTIONAL_FIELDS(targetTransform, targetEmitter, targetParticleSystem, paraRef);
}

namespace {

// The casts also match derived classes, so isOneOf<Collider> covers every sort of collider.
template<class... Kinds>
bool isOneOf(const Component& component)
{
    return (dynamic_cast<const Kinds*>(&component) || ...);
}
bool isAnything(const Component&) { return true; }
// Components of the game, in contrast to those of the engine.
bool isScript(const Component& component)
{
    // Whatever is not in this list counts as a script, the ParticleProgramme itself included. A
    // new engine component that DISABLE_SCRIPTS should spare must be added here.
    return !isOneOf<Collider, Renderer, AnimationPlayer, SoundSource, SoundListener, Light, Camera, Body>(component);
}

// Reaches only the components of this one object, not those of its children.
void enableAll(SceneObject* object, bool (*isMeant)(const Component&), bool on)
{
    if (!object) return;
    for (Component* component : object->components())
        if (isMeant(*component)) component->setEnabled(on);
}

// Emitter and particle system are independent: an action that names both switches both.
void emit(const ProgrammeAction& action, bool on)
{
    if (action.targetEmitter) action.targetEmitter->emitting = on;
    if (!action.targetParticleSystem) return;
    if (on)
        action.targetParticleSystem->play();
    else
        action.targetParticleSystem->stop();
}

// The target's component, or else the programme's.
template<class T>
T* find(const ProgrammeAction& action, const ParticleProgramme& programme)
{
    // A target without such a component also falls back to the programme's object, so a wrong
    // target can act on the effect itself.
    T* found = action.targetTransform ? action.targetTransform->get<T>() : nullptr;
    return found ? found : programme.get<T>();
}

void playAnimation(const ProgrammeAction& action, ParticleProgramme& programme)
{
    const std::string name = action.paraRef ? action.paraRef->name() : "";
    // The clip player is called even with an empty name, the animator only with a real one. An
    // object with both gets both calls.
    if (auto* player = find<ClipPlayer>(action, programme)) player->play(name);
    if (auto* animator = find<Animator>(action, programme); animator && !name.empty()) animator->play(name);
}

void stopAnimation(const ProgrammeAction& action, ParticleProgramme& programme)
{
    // Only clip players are stopped; an animator started by PLAY_ANIMATION runs on.
    auto* player = find<ClipPlayer>(action, programme);
    if (!player) return;
    if (action.paraRef)
        player->stop(action.paraRef->name());
    else
        player->stop();
}

void playOnce(const ProgrammeAction& action)
{
    if (!ConfigControlledSFX::isSoundOn()) return;
    // Unlike find, this doesn't look at the programme's object; without a source on the target the
    // sound goes to the battle's controller.
    SoundSource* source = action.targetTransform ? action.targetTransform->get<SoundSource>() : nullptr;
    Ref<SoundClip> clip = refAs<SoundClip>(action.paraRef);
    // The action's own clip comes first, the source's clip is the substitute.
    if (!clip && source) clip = source->clip;
    if (!clip) return;
    // para1 is added to full volume: 50 gives 1.5 and -100 gives 0. The controller below gets no
    // volume, so para1 has no effect there.
    if (source)
        source->playOnce(clip, 1 + float(action.para1) * 0.01f);
    else if (BattleAudioController* battle = BattleAudioController::findInstance())
        battle->PlaySFX(clip);
}

void switchSound(const ProgrammeAction& action, ParticleProgramme& programme, bool on)
{
    auto* source = find<SoundSource>(action, programme);
    if (!source) return;
    // A ConfigControlledSFX beside the source takes over both switching on and off, so the source
    // isn't touched directly.
    if (auto* controlled = source->get<ConfigControlledSFX>()) {
        if (on)
            controlled->Play();
        else
            controlled->Stop();
    } else if (!on) {
        // Stopping doesn't ask for the sound setting; otherwise a loop could go on after sound was
        // turned off.
        source->stop();
    } else if (ConfigControlledSFX::isSoundOn()) {
        source->play();
    }
}

}

void ProgrammeAction::execute(ParticleProgramme& programme) const
{
    SceneObject* target = targetTransform.get();
    SceneObject& own = target ? *target : programme.object();
    const auto switchChildren = [&own](bool on) {
        // Works on a copy, so a child that changes its parent while being switched doesn't shift
        // the remaining indices.
        const std::vector<SceneObject*> children = own.children();
        for (size_t i = children.size(); i-- > 0;) children[i]->setOn(on);
    };
    switch (actionType) {
        using enum ActionEnum;
    case NONE: return;
    case DESTROY_IF_NOCHILD:
        // The children are counted now and not again when the delay in paraF has passed.
        if (own.childCount() > 0) return;
        [[fallthrough]];
    case DESTROY: return own.destroy(double(paraF));
    case EMIT_ON: return emit(*this, true);
    case EMIT_OFF_IF_NOCHILD:
        // Counts the children of the target or the programme's object, not those of the emitter
        // that is switched.
        if (own.childCount() > 0) return;
        [[fallthrough]];
    case EMIT_OFF: return emit(*this, false);
    case ATTACH_CHILD:
        // Keeps the place in the world, so the object doesn't jump when its parent changes.
        if (target) target->setParent(&programme.object(), Keep::WORLD);
        return;
    case DETACH_CHILD:
        if (target) target->setParent(nullptr, Keep::WORLD);
        return;
    case ACTIVATE:
    case DEACTIVATE:
        // Without a target nothing happens; the programme's own object is not switched in its
        // place.
        if (target) target->setOn(actionType == ACTIVATE);
        return;
    case ENABLE_BEHAVIOURS:
    case DISABLE_BEHAVIOURS: return enableAll(target, isAnything, actionType == ENABLE_BEHAVIOURS);
    case ENABLE_SCRIPTS:
    case DISABLE_SCRIPTS: return enableAll(target, isScript, actionType == ENABLE_SCRIPTS);
    case ENABLE_COLLIDER:
    case DISABLE_COLLIDER: return enableAll(target, isOneOf<Collider>, actionType == ENABLE_COLLIDER);
    case ENABLE_RENDERERS:
    case DISABLE_RENDERERS: return enableAll(target, isOneOf<Renderer>, actionType == ENABLE_RENDERERS);
    case PLAY_ANIMATION: return playAnimation(*this, programme);
    case STOP_ANIMATION: return stopAnimation(*this, programme);
    case ACTIVATE_CHILDREN:
    case DEACTIVATE_CHILDREN: return switchChildren(actionType == ACTIVATE_CHILDREN);
    case ACTIVATE_RANDOM_CHILD:
        // Adds one child to those already on; it doesn't switch the others off. The test keeps an
        // empty range from the random choice.
        if (own.childCount() > 0) own.child(size_t(chance().whole(0, int(own.childCount()))))->setOn(true);
        return;
    case INVOKE_ENGINE_EVENT_0:
    case INVOKE_ENGINE_EVENT_1:
    case INVOKE_ENGINE_EVENT_2:
    // The index is the distance from the first of these values, so EVENT_2 gives 2. The four must
    // stay adjacent and in order in the enum.
    case INVOKE_ENGINE_EVENT_3: return programme.invokeEvent(size_t(actionType) - size_t(INVOKE_ENGINE_EVENT_0));
    case SOUND_ONESHOT: return playOnce(*this);
    case SOUND_ON:
    case SOUND_OFF: return switchSound(*this, programme, actionType == SOUND_ON);
    }
}
