#pragma once
#include "engine/animation/animation_player.h"
#include "engine/animation/state_machine.h"

// Animates the objects below its own by a state machine. Code only sets parameters:
//
//     animator->setBool("isHidden", false);
//
// Unknown parameters are ignored, and read 0.
class Animator : public AnimationPlayer {
public:
    enum class Clock { Game, Real };
    enum class Posing { WhenVisible, Always };

    Ref<StateMachine> machine;

    void setBool(AnimationId name, bool value) { write(name, MachineParameters::Kind::Bool, value); }
    void setInt(AnimationId name, int value) { write(name, MachineParameters::Kind::Int, value); }
    void setFloat(AnimationId name, float value) { write(name, MachineParameters::Kind::Float, double(value)); }
    // Stays set until a transition has used it.
    void setTrigger(AnimationId name) { write(name, MachineParameters::Kind::Trigger, 1); }
    void resetTrigger(AnimationId name) { write(name, MachineParameters::Kind::Trigger, 0); }
    bool getBool(AnimationId name) const { return read(name) != 0; }
    int getInt(AnimationId name) const { return int(read(name)); }
    float getFloat(AnimationId name) const { return float(read(name)); }

    struct State {
        uint32_t id = 0;            // 0: no state
        std::string_view name, tag; // valid as long as the machine
        float length = 0;           // seconds of one round at normal speed
        double time = 0;            // in rounds: 0 to 1, and on if it loops
        bool loops = false;
    };
    State state(int layer = 0) const;
    // The target of the running transition, if there is one.
    State nextState(int layer = 0) const;
    bool isInTransition(int layer = 0) const;

    // Jumps to a state. Layer -1: every layer that has it. An empty name restarts the present state.
    void play(AnimationId state, int layer = -1, double time = 0);
    // Ends a running transition at its target. The next state blends from the present pose.
    void finishTransition(int layer = 0);
    // Updates states and pose at once, for instance in a fixed step, and advances them by `seconds`. Events on the way
    // are called in the next frame.
    void evaluate(float seconds);

    float speed = 1;           // of the whole machine
    Clock clock = Clock::Game; // in real time it also plays while the battle stands still
    // Normally bones are posed only when something reads their position, so animations out of sight cost little.
    // `Always` poses them in each frame.
    Posing posing = Posing::WhenVisible;

protected:
    void shown() override;
    void hidden() override;
    void animate() override;

private:
    struct Playing {
        int state = -1;
        double time = 0;
        double passed = -1; // events up to this time are called
    };
    struct Layer {
        Playing now, next;
        double blended = 0, blendLength = 0; // seconds of the transition
        bool cut = false;                    // it began during another transition, so its start pose is fixed
        bool jumped = false;                 // the pose is still that of the former state
        Pose pose, from;
    };

    void write(AnimationId name, MachineParameters::Kind kind, double value);
    double read(AnimationId name) const;
    // Goes to the first states and resets the parameters.
    void begin() const;
    // Restarts if the machine was replaced; false without a machine.
    bool hasMachine() const;
    State describe(size_t layer, const Playing& playing) const;

    void step(double seconds, bool withEvents);
    void takeTransition(size_t layer);
    void advance(size_t layer, Playing& playing, double seconds, bool withEvents);
    void pose();
    void poseLayer(size_t layer);
    // Computes the pose of all layers, or only the parts in `m_Wanted`.
    Pose& workOut();
    void write(Pose& pose, void (PoseTargets::*how)(const Pose&));
    void sample(size_t layer, const Playing& playing, Pose& pose);
    float clipWeight(const StateMachine::State& state, size_t clip) const;
    double lengthOf(const StateMachine::State& state) const;

    mutable Ref<StateMachine> m_Machine; // the machine that is playing
    mutable std::vector<double> m_Parameters;
    mutable std::vector<Layer> m_Layers;
    mutable std::shared_ptr<PoseTargets> m_Targets;
    Pose m_Rest, m_Result, m_Other, m_Scratch;
    bool m_Fresh = false; // the next frame doesn't advance the times
    const std::vector<uint8_t>* m_Wanted = nullptr;

    DESCRIBED(Animator, AnimationPlayer)
};
ENUM_NAMES(Animator::Clock, Game, Real)
ENUM_NAMES(Animator::Posing, WhenVisible, Always)
