#pragma once
#include "engine/object/asset.h"

#include <cstdint>
#include <string_view>
#include <vector>

// A sound, decoded as a whole.
class SoundClip : public Asset {
public:
    // With two channels their samples lie side by side.
    SoundClip(std::vector<int16_t> samples, int channels, int rate);
    ~SoundClip() override;
    // The content of an Ogg, FLAC or WAV file; none when it is no sound.
    static Ref<SoundClip> fromFile(std::string_view file);

    float length() const { return float(m_Samples.size()) / float(m_Channels * m_Rate); } // in seconds
    const std::vector<int16_t>& samples() const { return m_Samples; }
    int channels() const { return m_Channels; }
    int rate() const { return m_Rate; }

private:
    std::vector<int16_t> m_Samples;
    int m_Channels;
    int m_Rate;

    DESCRIBED_ASSET(SoundClip, Asset)
};
