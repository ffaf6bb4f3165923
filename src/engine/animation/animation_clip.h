#pragma once
#include "engine/math/vector.h"
#include "engine/object/asset.h"

// One thing that changes while a clip plays.
struct AnimationTrack {
    std::string path;      // from the playing object down: "Hips/Spine"; empty is that object itself
    std::string component; // the class whose field it is; empty for the object's own place and `active`
    std::string field;
    bool smooth = false; // eased around its keys, not straight from one to the next
    // Each a time in seconds, then the value's numbers: three angles or four parts for a rotation, 1 or 0 for a flag.
    std::vector<std::vector<float>> keys;

    DESCRIBED(AnimationTrack)
};

// Calls an operation without arguments on the components of the playing object, once each time the clip passes it.
struct AnimationEvent {
    float time = 0;
    std::string call;

    DESCRIBED(AnimationEvent)
};

// A piece of movement: how objects below the playing one, and fields of their components, change over time.
class AnimationClip : public Asset {
public:
    float length = 0; // in seconds
    bool loop = false;
    std::vector<AnimationTrack> tracks;
    std::vector<AnimationEvent> events;

    // Whoever fills the fields by hand calls this afterwards; the loader does.
    void loaded() override;

    // ---- for what plays clips
    enum class Mix : uint8_t { Blended, Rotation, Stepped };
    Mix mix(size_t track) const { return m_Mixes[track]; }
    // The values of all tracks at a moment lie between two rows.
    struct Moment {
        const Vector4* before;
        const Vector4* after;
        float factor;
    };
    Moment at(double seconds) const;

private:
    void sample(size_t track);

    std::vector<Mix> m_Mixes;
    std::vector<Vector4> m_Rows; // sixty a second, each with one value for every track
    size_t m_RowCount = 0;

    DESCRIBED_ASSET(AnimationClip, Asset)
};
