#pragma once
#include "engine/animation/animation_player.h"
#include "engine/animation/pose.h"
#include "engine/math/curve.h"

// Plays clips by name, for simple things: a door that opens, a camera that shakes.
class ClipPlayer : public AnimationPlayer {
public:
    // A clip that it can play. Code that mixes several clips sets their times and weights itself.
    struct State {
        std::string name;
        Ref<AnimationClip> clip;
        float time = 0; // in seconds; goes on counting in loops
        float speed = 1;
        float weight = 1;
        bool enabled = false; // is playing
        int layer = 0;        // higher layers have priority
        WrapMode wrap = WrapMode::Authored;

        // Limits it to the object with this path, with or without everything below that.
        void moveOnly(std::string path, bool withAllBelow = true) { bones.emplace_back(std::move(path), withAllBelow); }

        float length() const { return clip ? clip->length : 0; }

    private:
        friend class ClipPlayer;
        float left = 0;     // the time at the end of the last frame, to notice when code changes it
        double passed = -1; // events up to this time are called
        bool fresh = false; // the next frame doesn't advance the time
        PoseParts::Places places;
        std::vector<std::pair<std::string, bool>> bones;
    };

    // Plays a clip from its start and stops others on its layer. Without a name it is the default clip. False if there
    // is no such clip, or if the object is hidden.
    bool play(std::string_view name = {});
    bool isPlaying() const; // any clip
    bool isPlaying(std::string_view name) const;
    void stop(); // stops all; objects keep their pose
    void stop(std::string_view name);
    // Applies the pose of all enabled states at their present times.
    void sample();

    // In the order in which they were added; none for an unknown name.
    const std::vector<std::shared_ptr<State>>& states() const;
    State* state(std::string_view name) const;
    // Adds a clip under another name. To rename a state, change its `name`.
    State& add(const Ref<AnimationClip>& clip, std::string name);
    bool has(std::string_view name) const { return state(name); }

    Ref<AnimationClip> clip; // the default one
    std::vector<Ref<AnimationClip>> clips;
    bool autoplay = true; // plays the default clip whenever the object is shown

protected:
    void shown() override;
    void hidden() override;
    void animate() override;

private:
    // For events in files: `play` and `play(Open)`.
    void playDefault() { play(); }
    void playNamed(const std::string& name) { play(name); }
    State& know(const Ref<AnimationClip>& clip, std::string name) const;
    std::vector<uint8_t> partsOf(const State& state) const;
    WrapMode wrapOf(const State& state) const;
    void advance(State& state, float seconds);

    mutable std::vector<std::shared_ptr<State>> m_States;
    mutable std::shared_ptr<PoseParts> m_Parts;
    std::shared_ptr<PoseTargets> m_Targets;
    Pose m_Pose, m_Layer, m_One;

    DESCRIBED(ClipPlayer, AnimationPlayer)
};
