#pragma once
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

class SoundClip;

// Where sound comes out: the speakers, or memory for tests and tools. There is one at a time, or none: then nothing is
// heard, and all else goes on as usual.
class SoundDevice {
public:
    static constexpr int RATE = 48000;

    // None when it cannot be had; the log tells why.
    static std::unique_ptr<SoundDevice> speakers();
    static std::unique_ptr<SoundDevice> inMemory();
    static SoundDevice* current();
    ~SoundDevice();
    SoundDevice(const SoundDevice&) = delete;

    // In memory only: what would be heard next, left and right side by side.
    std::vector<float> render(double seconds);

    // ---- for sources; voice 0 is none, and doing something to it does nothing
    using Voice = uint32_t;
    struct Sounding {
        float gain = 1; // past 1 is louder; the whole mix is limited in the end
        float pitch = 1;
        bool loop = false;
    };
    Voice start(const SoundClip& clip, const Sounding& how);
    void change(Voice voice, const Sounding& how);
    void pause(Voice voice, bool pause);
    void seek(Voice voice, float seconds);
    void stop(Voice voice);
    void fade(Voice voice, const Sounding& from, double seconds); // and then stop
    void passTime(double seconds);
    // It is over by the clock; what is still on its way to the speakers is heard to its end.
    void finish(Voice voice);
    bool has(const SoundClip& clip) const { return m_Buffers.contains(&clip); }
    void forget(const SoundClip& clip);

private:
    SoundDevice() = default;
    static std::unique_ptr<SoundDevice> open(void* device, const int* attributes);
    Voice freeVoice();
    uint32_t buffer(const SoundClip& clip);

    void* m_Device = nullptr;
    void* m_Context = nullptr;
    std::unordered_map<const SoundClip*, uint32_t> m_Buffers;
    std::vector<Voice> m_All, m_Free, m_Finishing;
    struct Fading {
        Voice voice;
        Sounding from;
        double seconds, left;
        uint32_t orphan = 0; // its sound, when the clip has gone meanwhile
    };
    std::vector<Fading> m_Fading;
};
