#pragma once
#include "engine/animation/animation_player.h"
#include "engine/animation/pose.h"
#include "engine/math/curve.h"

// Plays clips by name, without a machine that decides: a door that opens, a camera that shakes.
class ClipPlayer : public AnimationPlayer {
public:
    // One of its clips. Code that steers several at once writes their times, weights and switches itself.
    struct State {
        std::string name;
        Ref<AnimationClip> clip;
        float time = 0; // in seconds; counts on while it repeats
        float speed = 1;
        float weight = 1;
        bool enabled = false; // it plays
        int layer = 0;        // higher ones win
        WrapMode wrap = WrapMode::Authored;

        // From now on it moves only what was named, by path below the player, with or without all that hangs on it.
        void moveOnly(std::string path, bool withAllBelow = true) { bones.emplace_back(std::move(path), withAllBelow); }

        float length() const { return clip ? clip->length : 0; }

    private:
        friend class ClipPlayer;
        float left = 0;     // the time as the last frame left it; code may write another one
        double passed = -1; // up to where events were called
        bool fresh = false; // the next frame shows the time as it is
        PoseParts::Places places;
        std::vector<std::pair<std::string, bool>> bones;
    };

    // From the beginning, also when it is playing; the others on its layer stop. Without a name the default clip. False
    // when there is no such clip, and while the object is hidden.
    bool play(std::string_view name = {});
    bool isPlaying() const; // any
    bool isPlaying(std::string_view name) const;
    void stop(); // all; the pose stays
    void stop(std::string_view name);
    // Takes the pose of all enabled states at their times, whether or not they go on.
    void sample();

    // In the order in which they were given; none for an unknown name.
    const std::vector<std::shared_ptr<State>>& states() const;
    State* state(std::string_view name) const;
    // One more, under a name of its own. A state is renamed by writing its name.
    State& add(const Ref<AnimationClip>& clip, std::string name);
    bool has(std::string_view name) const { return state(name); }

    Ref<AnimationClip> clip; // the default one
    std::vector<Ref<AnimationClip>> clips;
    bool autoplay = true; // the default clip, whenever the object is shown

protected:
    void shown() override;
    void hidden() override;
    void animate() override;

private:
    // As authored events call it: `play` and `play(Open)`.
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
