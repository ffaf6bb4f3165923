#include "engine/audio/sound_device.h"

#include "engine/audio/sound_clip.h"
#include "engine/device/log.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

static SoundDevice* s_Current = nullptr;

SoundDevice* SoundDevice::current() { return s_Current; }

std::unique_ptr<SoundDevice> SoundDevice::open(void* device, const int* attributes)
{
    std::unique_ptr<SoundDevice> made(new SoundDevice);
    made->m_Device = device;
    if (device) made->m_Context = alcCreateContext(static_cast<ALCdevice*>(device), attributes);
    if (!made->m_Context || !alcMakeContextCurrent(static_cast<ALCcontext*>(made->m_Context))) {
        Log::warning("There is no sound device: the game stays silent.");
        return nullptr;
    }
    s_Current = made.get();
    return made;
}

std::unique_ptr<SoundDevice> SoundDevice::speakers() { return open(alcOpenDevice(nullptr), nullptr); }

std::unique_ptr<SoundDevice> SoundDevice::inMemory(int speakers)
{
    auto openLoopback =
        reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    const int channels = speakers == 1 ? ALC_MONO_SOFT : ALC_STEREO_SOFT;
    const int attributes[] = {
        ALC_FORMAT_CHANNELS_SOFT, channels, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, RATE, 0};
    return open(openLoopback(nullptr), attributes);
}

SoundDevice::~SoundDevice()
{
    if (s_Current == this) s_Current = nullptr;
    close();
}

void SoundDevice::close()
{
    if (m_Context) {
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(static_cast<ALCcontext*>(m_Context)); // also frees its voices
    }
    if (m_Device) alcCloseDevice(static_cast<ALCdevice*>(m_Device));
}

bool SoundDevice::hasReturned(double seconds)
{
    constexpr double LOOK_AGAIN = 3; // seconds
    ALCint isThere = ALC_TRUE;
    alcGetIntegerv(static_cast<ALCdevice*>(m_Device), ALC_CONNECTED, 1, &isThere);
    if (isThere || (m_Gone += seconds) < LOOK_AGAIN) return false;
    m_Gone = 0;
    ALCdevice* found = alcOpenDevice(nullptr);
    ALCcontext* context = found ? alcCreateContext(found, nullptr) : nullptr;
    if (!context) {
        if (found) alcCloseDevice(found);
        return false;
    }
    close();
    m_Device = found;
    m_Context = context;
    alcMakeContextCurrent(context);
    m_Buffers.clear();
    m_All.clear();
    m_Free.clear();
    m_Finishing.clear();
    m_Fading.clear();
    return true;
}

void SoundDevice::setSilent(bool silent) { alListenerf(AL_GAIN, silent ? 0 : 1); }

std::vector<float> SoundDevice::render(double seconds)
{
    auto renderSamples = reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
    std::vector<float> samples(size_t(seconds * RATE) * 2);
    renderSamples(static_cast<ALCdevice*>(m_Device), samples.data(), ALCsizei(samples.size() / 2));
    return samples;
}

// ---- voices

uint32_t SoundDevice::buffer(const SoundClip& clip)
{
    auto [known, isNew] = m_Buffers.try_emplace(&clip, 0);
    if (!isNew) return known->second;
    alGenBuffers(1, &known->second);
    alBufferData(known->second, clip.channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, clip.samples().data(),
                 ALsizei(clip.samples().size() * sizeof(int16_t)), clip.rate());
    clip.letGoOfSamples();
    return known->second;
}

SoundDevice::Voice SoundDevice::freeVoice()
{
    std::erase_if(m_Finishing, [&](Voice voice) {
        ALint state;
        alGetSourcei(voice, AL_SOURCE_STATE, &state);
        if (state == AL_PLAYING || state == AL_PAUSED) return false;
        m_Free.push_back(voice);
        return true;
    });
    if (m_Free.empty()) {
        Voice voice = 0;
        alGetError();
        alGenSources(1, &voice);
        if (alGetError() == AL_NO_ERROR) return m_All.emplace_back(voice);
        if (m_Finishing.empty()) return 0;
        stop(m_Finishing.front());
        m_Finishing.erase(m_Finishing.begin());
    }
    const Voice voice = m_Free.back();
    m_Free.pop_back();
    return voice;
}

SoundDevice::Voice SoundDevice::start(const SoundClip& clip, const Sounding& how)
{
    const Voice voice = freeVoice();
    if (!voice) return 0;
    alSourcei(voice, AL_BUFFER, ALint(buffer(clip)));
    // Sounds have no position, and stereo is played as it is: also by headphones, for which the device would turn it
    // into a room. A device with one speaker must mix it, or it is silent.
    ALCint makesRoom = ALC_FALSE;
    alcGetIntegerv(static_cast<ALCdevice*>(m_Device), ALC_HRTF_SOFT, 1, &makesRoom);
    alSourcei(voice, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcei(voice, AL_DIRECT_CHANNELS_SOFT, clip.channels() == 2 && makesRoom);
    alSourcef(voice, AL_MAX_GAIN, 1000);
    change(voice, how);
    alSourcePlay(voice);
    return voice;
}

void SoundDevice::change(Voice voice, const Sounding& how)
{
    if (!voice) return;
    alSourcef(voice, AL_GAIN, how.gain);
    alSourcef(voice, AL_PITCH, std::max(how.pitch, 0.01f));
    alSourcei(voice, AL_LOOPING, how.loop);
}

void SoundDevice::pause(Voice voice, bool pause)
{
    if (!voice) return;
    if (pause)
        alSourcePause(voice);
    else
        alSourcePlay(voice);
}

void SoundDevice::seek(Voice voice, float seconds)
{
    if (voice) alSourcef(voice, AL_SEC_OFFSET, seconds);
}

void SoundDevice::stop(Voice voice)
{
    if (!voice) return;
    alSourceStop(voice);
    alSourcei(voice, AL_BUFFER, 0);
    m_Free.push_back(voice);
}

void SoundDevice::fade(Voice voice, const Sounding& from, double seconds)
{
    if (!voice) return;
    change(voice, from);
    m_Fading.push_back({voice, from, seconds, seconds});
}

void SoundDevice::passTime(double seconds)
{
    std::erase_if(m_Fading, [&](Fading& fading) {
        fading.left -= seconds;
        if (fading.left <= 0) {
            stop(fading.voice);
            if (fading.orphan) alDeleteBuffers(1, &fading.orphan);
            return true;
        }
        Sounding now = fading.from;
        now.gain *= float(fading.left / fading.seconds);
        change(fading.voice, now);
        return false;
    });
}

void SoundDevice::finish(Voice voice)
{
    if (!voice) return;
    alSourcei(voice, AL_LOOPING, AL_FALSE);
    m_Finishing.push_back(voice);
}

void SoundDevice::forget(const SoundClip& clip)
{
    auto known = m_Buffers.find(&clip);
    if (known == m_Buffers.end()) return;
    const uint32_t orphan = known->second;
    m_Buffers.erase(known);
    // The clip may be destroyed with its page while the music still fades out.
    Fading* last = nullptr;
    for (Voice voice : m_All) {
        ALint buffer;
        alGetSourcei(voice, AL_BUFFER, &buffer);
        if (ALuint(buffer) != orphan) continue;
        const auto fading = std::ranges::find(m_Fading, voice, &Fading::voice);
        if (!last && fading != m_Fading.end()) {
            last = &*fading;
            continue;
        }
        alSourceStop(voice);
        alSourcei(voice, AL_BUFFER, 0);
    }
    if (last)
        last->orphan = orphan;
    else
        alDeleteBuffers(1, &orphan);
}
