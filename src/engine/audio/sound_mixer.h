#pragma once
#include "engine/object/asset.h"

enum class SoundGroup : uint8_t { Music, Effects };
ENUM_NAMES(SoundGroup, Music, Effects)

// The volume of music and effects. There is one mix; all mixers change the same values.
class SoundMixer : public Asset {
public:
    // "BGMVolume" for music, "SFXVolume" for effects, in decibels: 0 is the normal volume, -80 and less is silence.
    // False for other names.
    bool setFloat(std::string_view name, float decibels);
    float getFloat(std::string_view name) const; // 0 for other names

    static float gain(SoundGroup group);

    DESCRIBED_ASSET(SoundMixer, Asset)
};
