#pragma once
#include "engine/animation/clip_player.h"

// Changes clips of a clip player once at its start, for objects that share the same clips.
class AnimationStateMod : public Component {
public:
    struct AnimStateModRec {
        static constexpr const char* OVERWRITTEN_SUFFIX = " (original)";

        std::string targetAnimName;
        std::string sourceAnimName;   // this clip is added under the target's name, or replaces the target
        bool overwriteTarget = false; // replace a target that exists
        WrapMode wrapMode = WrapMode::Authored;
        float speed = 1; // 0 keeps the present speed, as 1 does
        int layer = 0;

        DESCRIBED(AnimStateModRec)
    };

    void ApplyAnimationMod(ClipPlayer& anim);

    bool done = false;

protected:
    void started() override;

private:
    static void apply(const AnimStateModRec& change, ClipPlayer& anim);

    Ref<ClipPlayer> targetAnimationComponent;
    std::vector<AnimStateModRec> animModRecs;

    DESCRIBED(AnimationStateMod, Component)
};
