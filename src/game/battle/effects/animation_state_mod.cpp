#include "game/battle/effects/animation_state_mod.h"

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
    ClipPlayer* anim = targetAnimationComponent ? targetAnimationComponent.get() : get<ClipPlayer>();
    if (anim) ApplyAnimationMod(*anim);
}

void AnimationStateMod::ApplyAnimationMod(ClipPlayer& anim)
{
    for (const AnimStateModRec& change : animModRecs) apply(change, anim);
    done = true;
}

void AnimationStateMod::apply(const AnimStateModRec& change, ClipPlayer& anim)
{
    if (change.targetAnimName.empty()) return;
    ClipPlayer::State* target = anim.state(change.targetAnimName);
    ClipPlayer::State* source = change.sourceAnimName.empty() ? nullptr : anim.state(change.sourceAnimName);
    if (source && source->clip) {
        if (!target) {
            target = &anim.add(source->clip, change.targetAnimName);
        } else if (change.overwriteTarget) {
            target->name = (target->clip ? target->clip->name() : target->name) + AnimStateModRec::OVERWRITTEN_SUFFIX;
            source->name = change.targetAnimName;
            target = source;
        }
    }
    if (!target) return;
    if (change.wrapMode != WrapMode::Authored) target->wrap = change.wrapMode;
    if (change.speed != 0 && change.speed != 1) target->speed = change.speed;
    target->layer = change.layer;
}
