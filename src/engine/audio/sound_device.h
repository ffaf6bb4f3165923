#pragma once
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

class SoundClip;

// The output: speakers, or memory for tests and tools. There is one at a time, or none; then nothing is heard, and the
// game runs as usual.
class SoundDevice {
public:
    static constexpr int RATE = 48000;

    // None if it can't be opened; the log tells why.
    static std::unique_ptr<SoundDevice> speakers();
    static std::unique_ptr<SoundDevice> inMemory(int speakers = 2);
    static SoundDevice* current();
    ~SoundDevice();
    SoundDevice(const SoundDevice&) = delete;

    // While the game rests in the background.
    void setSilent(bool silent);
    // For output in memory: the next samples, left and right alternating unless there is one speaker.
    std::vector<float> render(double seconds);

    // ---- for sources; voice 0 is none, and doing something to it does nothing
    using Voice = uint32_t;
    struct Sounding {
        float gain = 1; // may be greater than 1; the whole mix is limited
        float pitch = 1;
        bool loop = false;
    };
    Voice start(const SoundClip& clip, const Sounding& how);
    void change(Voice voice, const Sounding& how);
    void pause(Voice voice, bool pause);
    void seek(Voice voice, float seconds);
    void stop(Voice voice);
    void fade(Voice voice, const Sounding& from, double seconds); // fades it out and stops it
    void passTime(double seconds);
    // The system's sound server may end and start again. True when the speakers are back: then no voice is left.
    bool hasReturned(double seconds);
    // The sound has ended by the clock. Whatever is left in the device's buffer is still played.
    void finish(Voice voice);
    bool has(const SoundClip& clip) const { return m_Buffers.contains(&clip); }
    void forget(const SoundClip& clip);

private:
    SoundDevice() = default;
    static std::unique_ptr<SoundDevice> open(void* device, const int* attributes);
    void close();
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
        uint32_t orphan = 0; // the buffer of a clip that is gone
    };
    std::vector<Fading> m_Fading;
    double m_Gone = 0; // seconds since the speakers were last looked for
};
