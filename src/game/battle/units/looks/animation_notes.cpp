#include "game/battle/units/looks/animation_notes.h"

#include "engine/animation/animation_clip.h"
#include "engine/animation/clip_player.h"

DESCRIBE(AnimationMixer::AnimationMixerEntry)
{
    FIELDS(targetAnimClips, sourceAnimClips, excludeSourceClipName, additionClips, additionAnimations,
           excludeAdditionClipName, defaultClipNameB);
}

DESCRIBE(AnimationMixer) { FIELDS(animationMixArray); }

DESCRIBE(AnimatorControllerStateInfo::StateInfo) { FIELDS(name, tag, animationClipNames); }

DESCRIBE(AnimatorControllerStateInfo::LayerInfo) { FIELDS(name, blendingMode, defaultWeight, states); }

DESCRIBE(AnimatorControllerStateInfo) { FIELDS(layers, parameters); }
