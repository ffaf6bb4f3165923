/*
 * Changes the states of a clip player according to a list of records: it adds a clip under a new
 * name, puts one in place of another, or only adjusts wrap mode, speed and layer. `started` runs
 * the list unless `done` is set, and `ApplyAnimationMod` sets it.
 */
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

    // Also a described field, so the data can turn the change off beforehand. `ApplyAnimationMod`
    // itself doesn't ask for it, and a direct call applies the list again.
    bool done = false;

protected:
    void started() override;

private:
    static void apply(const AnimStateModRec& change, ClipPlayer& anim);

    Ref<ClipPlayer> targetAnimationComponent;
    std::vector<AnimStateModRec> animModRecs;

    DESCRIBED(AnimationStateMod, Component)
};

DESCRIBE(AnimationStateMod::AnimStateModRec)
{
    FIELDS(targetAnimName, sourceAnimName, overwriteTarget, wrapMode, speed, layer);
}

DESCRIBE(AnimationStateMod)
{
    FIELDS(animModRecs, done);
    OPTIONAL_FIELDS(targetAnimationComponent);
}

void AnimationStateMod::started()
{
    if (done) return;
    // The player named in the data goes before the one on this object. With neither, `done` stays
    // false.
    ClipPlayer* anim = targetAnimationComponent ? targetAnimationComponent.get() : get<ClipPlayer>();
    if (anim) ApplyAnimationMod(*anim);
}

void AnimationStateMod::ApplyAnimationMod(ClipPlayer& anim)
{
    // Order matters: a later record sees the names that earlier ones have given.
    for (const AnimStateModRec& change : animModRecs) apply(change, anim);
    done = true;
}

void AnimationStateMod::apply(const AnimStateModRec& change, ClipPlayer& anim)
{
    if (change.targetAnimName.empty()) return;
    ClipPlayer::State* target = anim.state(change.targetAnimName);
    ClipPlayer::State* source = change.sourceAnimName.empty() ? nullptr : anim.state(change.sourceAnimName);
    // If the target exists and must not be replaced, the source is ignored, but the settings below
    // still apply to the target.
    if (source && source->clip) {
        if (!target) {
            target = &anim.add(source->clip, change.targetAnimName);
        } else if (change.overwriteTarget) {
            // The old state gives up its name before the source takes it, or two states would
            // share one. If "run" plays the clip "run_a" and is replaced by "sprint", it becomes
            // "run_a (original)" and "sprint" becomes "run", no longer found under its old name.
            target->name = (target->clip ? target->clip->name() : target->name) + AnimStateModRec::OVERWRITTEN_SUFFIX;
            source->name = change.targetAnimName;
            target = source;
        }
    }
    if (!target) return;
    if (change.wrapMode != WrapMode::Authored) target->wrap = change.wrapMode;
    if (change.speed != 0 && change.speed != 1) target->speed = change.speed;
    // Unlike wrap mode and speed, the layer has no value for "leave as it is": a record that
    // doesn't set it puts the state on layer 0.
    target->layer = change.layer;
}
