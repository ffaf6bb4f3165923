#pragma once
#include "engine/animation/clip_player.h"

// Adapts the movements of a clip player once, where several objects share the same clips.
class AnimationStateMod : public Component {
public:
    struct AnimStateModRec {
        static constexpr const char* OVERWRITTEN_SUFFIX = " (original)";

        std::string targetAnimName;
        std::string sourceAnimName;   // becomes the target, or takes its name
        bool overwriteTarget = false; // also when there is one already
        WrapMode wrapMode = WrapMode::Authored;
        float speed = 1; // 0 leaves it, too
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
