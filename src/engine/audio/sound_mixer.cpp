/*
 * Keeps the decibels of music and effects in one static array shared by all mixers, and turns them
 * into the linear factor that sources multiply into their gain.
 */
#include "engine/audio/sound_mixer.h"

#include "engine/device/reset.h"

DESCRIBE(SoundMixer) {}

static std::array<float, 2> s_Decibels{};
static const OnReset s_FullVolume([] { s_Decibels = {}; });

static float* volume(std::string_view name)
{
    if (name == "BGMVolume") return &s_Decibels[size_t(SoundGroup::Music)];
    if (name == "SFXVolume") return &s_Decibels[size_t(SoundGroup::Effects)];
    return nullptr;
}

bool SoundMixer::setFloat(std::string_view name, float decibels)
{
    float* wanted = volume(name);
    if (wanted) *wanted = decibels;
    return wanted;
}

float SoundMixer::getFloat(std::string_view name) const
{
    const float* wanted = volume(name);
    return wanted ? *wanted : 0;
}

float SoundMixer::gain(SoundGroup group)
{
    const float decibels = s_Decibels[size_t(group)];
    // A factor on the amplitude: 0 decibels give 1, -20 give 0.1.
    return decibels > -80 ? std::pow(10.0f, decibels / 20) : 0;
}
