/*
 * Declares two components that only hold data, and lists their fields for the reflection macros.
 * Neither has any behaviour of its own. Nested records are described separately from the component
 * that contains them, so a new field needs both its declaration and an entry in the matching
 * FIELDS list.
 */
#include "engine/animation/animation_clip.h"
#include "engine/animation/clip_player.h"
#include "engine/animation/state_machine.h"

// Notes of animators on a model. The game itself does not read them.

// Which clips one model borrows from others.
class AnimationMixer : public Component {
public:
    struct AnimationMixerEntry {
        std::vector<Ref<ClipPlayer>> targetAnimClips;
        std::vector<Ref<ClipPlayer>> sourceAnimClips;
        std::vector<std::string> excludeSourceClipName;
        std::vector<Ref<AnimationClip>> additionClips;
        std::vector<Ref<ClipPlayer>> additionAnimations;
        std::vector<std::string> excludeAdditionClipName;
        // Used when an entry does not set a name of its own.
        std::string defaultClipNameB = "Take 001";

        DESCRIBED(AnimationMixerEntry)
    };
    std::vector<AnimationMixerEntry> animationMixArray;

    DESCRIBED(AnimationMixer, Component)
};

// The layers, states and parameters that a state machine is made of.
class AnimatorControllerStateInfo : public Component {
public:
    enum class BlendingMode { OVERRIDE, ADDITIVE };
    struct StateInfo {
        std::string name;
        std::string tag;
        // Clips are noted by name only, so unlike the references in AnimationMixerEntry these do
        // not point to a clip.
        std::vector<std::string> animationClipNames;

        DESCRIBED(StateInfo)
    };
    struct LayerInfo {
        std::string name;
        BlendingMode blendingMode = BlendingMode::OVERRIDE;
        // A layer that sets no weight is noted with 0.
        float defaultWeight = 0;
        std::vector<StateInfo> states;

        DESCRIBED(LayerInfo)
    };
    std::vector<LayerInfo> layers;
    MachineParameters parameters;

    DESCRIBED(AnimatorControllerStateInfo, Component)
};
// The enum is nested, so it is named here with its class, after the class is complete.
ENUM_NAMES(AnimatorControllerStateInfo::BlendingMode, OVERRIDE, ADDITIVE)

DESCRIBE(AnimationMixer::AnimationMixerEntry)
{
    // Covers the fields of one entry; AnimationMixer itself describes only the array of them.
    FIELDS(targetAnimClips, sourceAnimClips, excludeSourceClipName, additionClips, additionAnimations,
           excludeAdditionClipName, defaultClipNameB);
}

DESCRIBE(AnimationMixer) { FIELDS(animationMixArray); }

DESCRIBE(AnimatorControllerStateInfo::StateInfo) { FIELDS(name, tag, animationClipNames); }

DESCRIBE(AnimatorControllerStateInfo::LayerInfo) { FIELDS(name, blendingMode, defaultWeight, states); }

DESCRIBE(AnimatorControllerStateInfo) { FIELDS(layers, parameters); }
