#pragma once
#include "engine/device/background.h"
#include "engine/object/asset.h"

#include <cstdint>
#include <string_view>
#include <vector>

// A decoded sound. Short ones are decoded when they are loaded, music when it is first needed.
class SoundClip : public Asset {
public:
    // With two channels, left and right samples alternate.
    SoundClip(std::vector<int16_t> samples, int channels, int rate);
    using Decode = std::function<std::vector<int16_t>()>;
    SoundClip(size_t count, int channels, int rate, Decode decode);
    ~SoundClip() override;
    // From an Ogg, FLAC or WAV file; none if it is unreadable.
    static Ref<SoundClip> fromFile(std::string_view file);

    float length() const { return float(m_Count) / float(m_Channels * m_Rate); } // in seconds
    // The first call starts decoding in the background.
    bool isDecoded() const;
    const std::vector<int16_t>& samples() const { return m_Samples; }
    // The device has a copy now. Music frees its samples and is decoded again if another device needs it.
    void letGoOfSamples() const
    {
        if (m_Decode) m_Samples = {};
    }
    int channels() const { return m_Channels; }
    int rate() const { return m_Rate; }

private:
    mutable std::vector<int16_t> m_Samples;
    size_t m_Count;
    Decode m_Decode;
    mutable Background<std::vector<int16_t>> m_Decoding;
    int m_Channels;
    int m_Rate;

    DESCRIBED_ASSET(SoundClip, Asset)
};
