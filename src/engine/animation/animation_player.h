#pragma once
#include "engine/object/component.h"

class AnimationClip;

// What state machines and clip players have in common: their place in the frame and the events of their clips.
class AnimationPlayer : public Component {
public:
    // Poses everything that plays, then calls the events that were passed; the frame loop calls it between the frame
    // callbacks and the late ones.
    static void stepAll();

protected:
    void shown() override;
    void hidden() override;

    // Goes on by one frame and writes the pose.
    virtual void animate() = 0;
    // Notes the events of a clip between two times, counted in passes of the clip; `from` itself is not included.
    void passEvents(const AnimationClip& clip, double from, double to, bool loops);

private:
    void callEvents();
    std::vector<std::string> m_Passed;

    DESCRIBED(AnimationPlayer, Component)
};
