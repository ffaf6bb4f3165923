#pragma once
#include "engine/object/asset.h"
#include "engine/object/scene_object.h"

class ParticleEmitter;
class ParticleProgramme;
class ParticleSystem;
class SoundSource;

// One thing that an effect does to itself or to something around it.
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
    Ref<SceneObject> targetTransform; // where many kinds take the programme's own object when there is none
    Ref<ParticleEmitter> targetEmitter;
    Ref<ParticleSystem> targetParticleSystem;
    int para1 = 0;      // percent by which a sound is louder
    float paraF = 0;    // seconds until something is destroyed
    Ref<Asset> paraRef; // a sound; for movements its name counts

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

// What an effect does by itself over its time, as its author wrote it down: sparks, sounds, lights and colliders that
// come and go.
class ParticleProgramme : public Component {
public:
    using Actions = std::vector<ProgrammeAction>;

    // The time line jumps ahead; what it passes happens now.
    void TimeWarp(float incTime);
    // One step of the time line.
    void timerHandler();
    float CurEventTime() const;
    void Destroy(); // what the author wants to happen at the end

    void invokeEvent(size_t index);

    bool deactiveChildrenAtAwake = false;
    Actions startAction, destroyAction, enableAction, disableAction;
    std::vector<ProgrammeEvent> timedEvents; // those that fall due together run in this order
    bool looping = false;
    std::vector<Event<>> engineEventsNonParam; // up to four, for actions to raise
    double startTime = 0;                      // of this cycle; whoever moves it back brings everything forward

protected:
    void created() override;
    void enabled() override;
    void started() override;
    void disabled() override;

private:
    void run(const Actions& actions);
    float pass(float minTime, float maxTime);
    void wait(float seconds);

    float nextEventTime = -1; // the earliest one to come
    bool startActionDone = false;
    bool m_HasComplained = false;

    DESCRIBED(ParticleProgramme, Component)
};
