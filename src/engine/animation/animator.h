#pragma once
#include "engine/animation/animation_player.h"
#include "engine/animation/state_machine.h"

// Moves everything below its object as a state machine says. Code sets parameters, the machine finds its way:
//
//     animator->setBool("isHidden", false);
//
// Writes to unknown parameters are ignored and reads of them give 0.
class Animator : public AnimationPlayer {
public:
    enum class Clock { Game, Real };
    enum class Posing { WhenVisible, Always };

    Ref<StateMachine> machine;

    void setBool(AnimationId name, bool value) { write(name, MachineParameters::Kind::Bool, value); }
    void setInt(AnimationId name, int value) { write(name, MachineParameters::Kind::Int, value); }
    void setFloat(AnimationId name, float value) { write(name, MachineParameters::Kind::Float, double(value)); }
    // Stays set until a transition uses it.
    void setTrigger(AnimationId name) { write(name, MachineParameters::Kind::Trigger, 1); }
    void resetTrigger(AnimationId name) { write(name, MachineParameters::Kind::Trigger, 0); }
    bool getBool(AnimationId name) const { return read(name) != 0; }
    int getInt(AnimationId name) const { return int(read(name)); }
    float getFloat(AnimationId name) const { return float(read(name)); }

    struct State {
        uint32_t id = 0;            // 0 is no state
        std::string_view name, tag; // good as long as the machine
        float length = 0;           // seconds of one pass, whatever the speed of the whole machine
        double time = 0;            // in passes: from 0 to 1, and on when it loops
        bool loops = false;
    };
    State state(int layer = 0) const;
    // The one that a running transition leads to; none without one.
    State nextState(int layer = 0) const;
    bool isInTransition(int layer = 0) const;

    // Jumps there at once. Layer -1 is every layer that has such a state; no name at all is the present state again.
    void play(AnimationId state, int layer = -1, double time = 0);
    // Ends a running transition: its new state counts as reached. Whatever comes next begins from the present pose.
    void finishTransition(int layer = 0);
    // Takes transitions and poses everything now, in the middle of a fixed step for instance, and goes on by so many
    // seconds. Events that it passes are called with those of the next frame.
    void evaluate(float seconds);

    float speed = 1;           // of the whole machine
    Clock clock = Clock::Game; // the real one goes on while the battle stands still
    // Bones that nobody sees cost nothing: they are posed when somebody reads where one stands, drawing code or battles
    // that aim with them. `Always` poses them in every frame.
    Posing posing = Posing::WhenVisible;

protected:
    void shown() override;
    void hidden() override;
    void animate() override;

private:
    struct Playing {
        int state = -1;
        double time = 0;
        double passed = -1; // up to where events were called
    };
    struct Layer {
        Playing now, next;
        double blended = 0, blendLength = 0; // seconds of the transition
        bool cut = false;                    // a transition began within another one: its start stands still
        bool jumped = false;                 // the pose has not followed yet
        Pose pose, from;
    };

    void write(AnimationId name, MachineParameters::Kind kind, double value);
    double read(AnimationId name) const;
    // At the entry states, with the parameters as authored.
    void begin() const;
    // Begins when the machine is new; false without one.
    bool hasMachine() const;
    State describe(size_t layer, const Playing& playing) const;

    void step(double seconds, bool withEvents);
    void takeTransition(size_t layer);
    void advance(size_t layer, Playing& playing, double seconds, bool withEvents);
    void pose();
    void poseLayer(size_t layer);
    // The pose of all layers together, or only what `m_Wanted` says.
    Pose& workOut();
    void write(Pose& pose, void (PoseTargets::*how)(const Pose&));
    void sample(size_t layer, const Playing& playing, Pose& pose);
    float clipWeight(const StateMachine::State& state, size_t clip) const;
    double lengthOf(const StateMachine::State& state) const;

    mutable Ref<StateMachine> m_Machine; // the one that runs
    mutable std::vector<double> m_Parameters;
    mutable std::vector<Layer> m_Layers;
    mutable std::shared_ptr<PoseTargets> m_Targets;
    Pose m_Rest, m_Result, m_Other, m_Scratch;
    bool m_Fresh = false; // the next frame shows the times as they are
    const std::vector<uint8_t>* m_Wanted = nullptr;

    DESCRIBED(Animator, AnimationPlayer)
};
ENUM_NAMES(Animator::Clock, Game, Real)
ENUM_NAMES(Animator::Posing, WhenVisible, Always)
