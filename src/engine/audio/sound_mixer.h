#pragma once
#include "engine/object/asset.h"

enum class SoundGroup : uint8_t { Music, Effects };
ENUM_NAMES(SoundGroup, Music, Effects)

// How loud music and effects are. The game has one mix: whoever holds a mixer turns the same knobs.
class SoundMixer : public Asset {
public:
    // "BGMVolume" for the music, "SFXVolume" for effects, in decibels: 0 leaves a sound as it is, -80 and below is
    // silence. May come at any rate, such as while a slider moves. False for other names.
    bool setFloat(std::string_view name, float decibels);
    float getFloat(std::string_view name) const; // 0 for other names

    static float gain(SoundGroup group);

    DESCRIBED_ASSET(SoundMixer, Asset)
};
