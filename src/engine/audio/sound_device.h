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

    // Speakers, and all voices with them, end with the system's sound server, which may start again.
    bool isOpen() const;
    void close();
    void reopen(); // tries it every few seconds, however often it is called

    // ---- for sources; voice 0 is none, and doing something to it does nothing
    using Voice = uint32_t;
    struct Sounding {
        float gain = 1; // may be greater than 1; the whole mix is limited
        float pitch = 1;
        bool loop = false;
    };
    Voice start(const SoundClip& clip, const Sounding& how, float place = 0); // so many seconds from its beginning
    void change(Voice voice, const Sounding& how);
    void pause(Voice voice, bool pause);
    void seek(Voice voice, float place);
    void stop(Voice voice, double fade = 0); // in so many seconds; without them, too, nothing clicks
    // The sound has ended by the clock. Whatever is left in the device's buffer is still played.
    void finish(Voice voice);
    void passTime(double seconds);
    bool has(const SoundClip& clip) const { return m_Buffers.contains(&clip); }
    void forget(const SoundClip& clip);

private:
    explicit SoundDevice(int inMemory) : m_InMemory(inMemory) {}
    static std::unique_ptr<SoundDevice> make(int inMemory);
    bool open();
    Voice freeVoice();
    void release(Voice voice);
    uint32_t buffer(const SoundClip& clip);

    const int m_InMemory; // how many speakers; 0 for real ones
    void* m_Device = nullptr;
    void* m_Context = nullptr;
    bool m_IsSilent = false;
    double m_SinceTry = 0; // seconds since reopen() last tried

    std::unordered_map<const SoundClip*, uint32_t> m_Buffers;
    std::vector<uint32_t> m_Orphans; // buffers of clips that are gone while their music still fades
    std::vector<Voice> m_All, m_Free, m_Finishing;
    struct Fading {
        Voice voice;
        float gain;
        double seconds, left;
    };
    std::vector<Fading> m_Fading;
};
