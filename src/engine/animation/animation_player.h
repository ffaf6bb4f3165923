#pragma once
#include "engine/object/component.h"

class AnimationClip;

// The base of Animator and ClipPlayer: their update in each frame, and the events of clips.
class AnimationPlayer : public Component {
public:
    // Updates all players, then calls the events that were passed. Runs between the frame callbacks and the late ones.
    static void stepAll();

protected:
    void shown() override;
    void hidden() override;

    // Advances by a frame and writes the pose.
    virtual void animate() = 0;
    // Collects the events of a clip after `from` and up to `to`, both counted in rounds.
    void passEvents(const AnimationClip& clip, double from, double to, bool loops);

private:
    void callEvents();
    std::vector<std::string> m_Passed;

    DESCRIBED(AnimationPlayer, Component)
};
