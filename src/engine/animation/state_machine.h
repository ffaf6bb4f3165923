#pragma once
#include "engine/animation/animation_id.h"
#include "engine/animation/pose.h"

// A parameter on which transitions depend. In files: {isHidden: true, action: 1, speedY: 0.0, triggerAction: trigger}
struct MachineParameters {
    enum class Kind : uint8_t { Bool, Int, Float, Trigger };
    struct Parameter {
        std::string name;
        Kind kind = Kind::Bool;
        double value = 0;
        uint32_t id = 0;
    };
    std::vector<Parameter> all;

    // -1 if there is no such name.
    int find(AnimationId id) const;
};

template<>
struct KindOf<MachineParameters> {
    static const Kind kind;
};

// One of several clips that are mixed.
struct MachineBlend {
    Ref<AnimationClip> clip;
    std::string weight; // a float parameter; without one the clip gets the rest of the weight

    DESCRIBED(MachineBlend)
};

struct MachineState {
    std::string name;
    std::string tag;
    Ref<AnimationClip> clip;
    std::vector<MachineBlend> blend; // instead of a single clip
    float speed = 1;

    DESCRIBED(MachineState)
};

struct MachineTransition {
    std::string from; // empty is any state
    std::string to;
    std::vector<std::string> when;   // all must hold: "isHidden", "!isHidden", "action == 5", "speedY < -1"
    float after = 0;                 // not before this part of the state has passed; 1 is its end
    float blend = 0.1f;              // seconds until the new state has taken over
    bool again = false;              // from any state: also into the state that runs, from its start
    std::vector<std::string> unless; // from any state but these

    DESCRIBED(MachineTransition)
};

// States of which one plays. Later layers lie over the earlier ones.
struct MachineLayer {
    std::string name;
    std::string weight; // a float parameter; without one `fixedWeight` counts
    float fixedWeight = 1;
    bool adding = false;                        // the movement is added to what lies below, not put in its place
    std::vector<std::string> bones;             // only these and what hangs on them; empty is all
    std::vector<MachineState> states;           // it begins with the first
    std::vector<MachineTransition> transitions; // of those that could be taken the first is

    DESCRIBED(MachineLayer)
};

// States and transitions between animations, shared by all objects that use them. The Animator plays it.
class StateMachine : public Asset {
public:
    MachineParameters parameters;
    std::vector<MachineLayer> layers;

    // Call it after filling the fields in code. The loader does so.
    void loaded() override;

    // ---- for the Animator: the same with names looked up
    struct Clip {
        Ref<AnimationClip> clip;
        PoseParts::Places places;
        int weight = -1; // a parameter

        // The pack that it came from may have been closed.
        float length() const { return clip ? clip->length : 0; }
    };
    struct State {
        uint32_t id;
        const MachineState* authored;
        std::vector<Clip> clips;

        bool loops() const { return !clips.empty() && clips[0].clip && clips[0].clip->loop; }
    };
    struct Condition {
        int parameter;
        enum { Holds, Equal, Unequal, Less, Greater } test;
        double value;
    };
    struct Transition {
        const MachineTransition* authored;
        int from, to; // -1 is any
        std::vector<int> unless;
        std::vector<Condition> when;
    };
    struct Layer {
        const MachineLayer* authored;
        int weight;
        std::vector<uint8_t> parts; // which ones it may drive; empty is all
        std::vector<State> states;
        std::vector<Transition> transitions;

        int find(AnimationId id) const;
    };
    const std::vector<Layer>& compiled() const { return m_Layers; }
    const std::shared_ptr<PoseParts>& parts() const { return m_Parts; }

private:
    int parameter(std::string_view name, const std::string& where);
    std::optional<Condition> condition(std::string_view text, const std::string& where);
    void complain(const std::string& what);

    std::vector<Layer> m_Layers;
    std::shared_ptr<PoseParts> m_Parts;

    DESCRIBED_ASSET(StateMachine, Asset)
};
