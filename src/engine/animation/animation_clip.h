#pragma once
#include "engine/math/vector.h"
#include "engine/object/asset.h"

// A value that changes during a clip.
struct AnimationTrack {
    std::string path;      // from the playing object down: "Hips/Spine"; empty is that object itself
    std::string component; // the class of the field; empty for the object's own position, rotation, scale or `active`
    std::string field;
    bool smooth = false; // with smooth curves between the keys
    // Each key: the time in seconds, then the value. A rotation has three angles or four parts, a flag is 1 or 0.
    std::vector<std::vector<float>> keys;

    DESCRIBED(AnimationTrack)
};

// Calls an operation without arguments on the components of the playing object, each time the clip passes `time`.
struct AnimationEvent {
    float time = 0;
    std::string call;

    DESCRIBED(AnimationEvent)
};

// An animation: how objects below the playing one, and fields of their components, change over time.
class AnimationClip : public Asset {
public:
    float length = 0; // in seconds
    bool loop = false;
    std::vector<AnimationTrack> tracks;
    std::vector<AnimationEvent> events;

    // Call it after filling the fields in code. The loader does so.
    void loaded() override;

    // ---- for what plays clips
    enum class Mix : uint8_t { Blended, Rotation, Stepped };
    Mix mix(size_t track) const { return m_Mixes[track]; }
    // The two rows between which all values at a time lie.
    struct Moment {
        const Vector4* before;
        const Vector4* after;
        float factor;
    };
    Moment at(double seconds) const;

private:
    void sample(size_t track);

    std::vector<Mix> m_Mixes;
    std::vector<Vector4> m_Rows; // 60 for each second, with one value for each track
    size_t m_RowCount = 0;

    DESCRIBED_ASSET(AnimationClip, Asset)
};
