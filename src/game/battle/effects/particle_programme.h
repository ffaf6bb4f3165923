#pragma once
#include "engine/object/asset.h"
#include "engine/object/scene_object.h"

class ParticleEmitter;
class ParticleProgramme;
class ParticleSystem;

// One step of a programme.
struct ProgrammeAction {
    enum class ActionEnum {
        NONE,
        DESTROY,
        DESTROY_IF_NOCHILD,
        EMIT_ON,
        EMIT_OFF,
        EMIT_OFF_IF_NOCHILD,
        ATTACH_CHILD,
        DETACH_CHILD,
        ACTIVATE,
        DEACTIVATE,
        ENABLE_BEHAVIOURS,
        DISABLE_BEHAVIOURS,
        ENABLE_SCRIPTS,
        DISABLE_SCRIPTS,
        ENABLE_COLLIDER,
        DISABLE_COLLIDER,
        ENABLE_RENDERERS,
        DISABLE_RENDERERS,
        PLAY_ANIMATION,
        STOP_ANIMATION,
        ACTIVATE_CHILDREN,
        DEACTIVATE_CHILDREN,
        ACTIVATE_RANDOM_CHILD,
        INVOKE_ENGINE_EVENT_0,
        INVOKE_ENGINE_EVENT_1,
        INVOKE_ENGINE_EVENT_2,
        INVOKE_ENGINE_EVENT_3,
        SOUND_ONESHOT,
        SOUND_ON,
        SOUND_OFF,
    };

    ActionEnum actionType = ActionEnum::NONE;
    Ref<SceneObject> targetTransform; // if none, most kinds use the programme's own object
    Ref<ParticleEmitter> targetEmitter;
    Ref<ParticleSystem> targetParticleSystem;
    int para1 = 0;      // for sounds: per cent of additional volume
    float paraF = 0;    // for DESTROY: the delay in seconds
    Ref<Asset> paraRef; // a sound, or a clip whose name is played

    void execute(ParticleProgramme& programme) const;

    DESCRIBED(ProgrammeAction)
};
ENUM_NAMES(ProgrammeAction::ActionEnum, NONE, DESTROY, DESTROY_IF_NOCHILD, EMIT_ON, EMIT_OFF, EMIT_OFF_IF_NOCHILD,
           ATTACH_CHILD, DETACH_CHILD, ACTIVATE, DEACTIVATE, ENABLE_BEHAVIOURS, DISABLE_BEHAVIOURS, ENABLE_SCRIPTS,
           DISABLE_SCRIPTS, ENABLE_COLLIDER, DISABLE_COLLIDER, ENABLE_RENDERERS, DISABLE_RENDERERS, PLAY_ANIMATION,
           STOP_ANIMATION, ACTIVATE_CHILDREN, DEACTIVATE_CHILDREN, ACTIVATE_RANDOM_CHILD, INVOKE_ENGINE_EVENT_0,
           INVOKE_ENGINE_EVENT_1, INVOKE_ENGINE_EVENT_2, INVOKE_ENGINE_EVENT_3, SOUND_ONESHOT, SOUND_ON, SOUND_OFF)

struct ProgrammeEvent {
    float eventTime = 0; // seconds since the cycle began
    std::vector<ProgrammeAction> actions;

    void execute(ParticleProgramme& programme) const;

    DESCRIBED(ProgrammeEvent)
};

// The authored course of an effect: switches particles, sounds, lights and colliders at given times.
class ParticleProgramme : public Component {
public:
    using Actions = std::vector<ProgrammeAction>;

    // Skips ahead. All actions on the way run now.
    void TimeWarp(float incTime);
    // Runs what is due and waits for the next event.
    void timerHandler();
    float CurEventTime() const;
    void Destroy(); // runs `destroyAction`

    void invokeEvent(size_t index);

    bool deactiveChildrenAtAwake = false;
    Actions startAction, destroyAction, enableAction, disableAction;
    std::vector<ProgrammeEvent> timedEvents; // events of the same time run in this order
    bool looping = false;
    std::vector<Event<>> engineEventsNonParam; // up to four, raised by INVOKE_ENGINE_EVENT_0 to _3
    double startTime = 0;                      // of this cycle; an earlier time skips ahead

protected:
    void created() override;
    void enabled() override;
    void started() override;
    void disabled() override;

private:
    void run(const Actions& actions);
    float pass(float minTime, float maxTime);
    void wait(float seconds);

    float nextEventTime = -1; // -1: there is none
    bool startActionDone = false;
    bool m_HasComplained = false;

    DESCRIBED(ParticleProgramme, Component)
};
