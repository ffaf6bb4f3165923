/*
 * Plays clips through OpenAL, either on the speakers or into memory. Each clip gets one buffer on
 * first use, shared by all voices that play it, and voices are reused instead of deleted. A voice
 * given to stop() or finish() is no longer the caller's: it goes back to the free ones once it has
 * faded or played out. passTime() has to be called regularly, since it moves fades on, frees
 * buffers and times the attempts to reopen.
 */
#include "engine/audio/sound_device.h"

#include "engine/audio/sound_clip.h"
#include "engine/device/device.h"
#include "engine/device/files.h"
#include "engine/device/log.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

static SoundDevice* s_Current = nullptr;

SoundDevice* SoundDevice::current() { return s_Current; }

// `inMemory` is 0 for the speakers, otherwise the number of channels to render. The device becomes
// current only after it has opened; on failure the caller gets null and the current one stays.
std::unique_ptr<SoundDevice> SoundDevice::make(int inMemory)
{
    std::unique_ptr<SoundDevice> made(new SoundDevice(inMemory));
    if (!made->open()) {
        Log::warning("There is no sound device: the game stays silent.");
        return nullptr;
    }
    s_Current = made.get();
    return made;
}

std::unique_ptr<SoundDevice> SoundDevice::speakers()
{
    // Lets the system move the sound to a headset that is plugged in. The library takes that only from a file.
    const std::string wishes = device().userFolder + "/sound.conf";
    // The last argument 0 leaves a setting that the user has already made. It has to be in place
    // before make() opens the library's device.
    if (writeFile(wishes, "[pulse]\nallow-moves = true\n")) setenv("ALSOFT_CONF", wishes.c_str(), 0);
    return make(0);
}

std::unique_ptr<SoundDevice> SoundDevice::inMemory(int speakers) { return make(speakers); }

SoundDevice::~SoundDevice()
{
    // A device made later may have taken the place and must keep it.
    if (s_Current == this) s_Current = nullptr;
    close();
}

bool SoundDevice::open()
{
    // Stereo stays as it is, also for headphones, and what would be too loud is softened.
    std::vector<ALCint> wishes{ALC_HRTF_SOFT, ALC_FALSE, ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE};
    if (m_InMemory) {
        const int channels = m_InMemory == 1 ? ALC_MONO_SOFT : ALC_STEREO_SOFT;
        wishes.insert(wishes.end(),
                      {ALC_FORMAT_CHANNELS_SOFT, channels, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, RATE});
    }
    // The library reads the wishes in pairs up to this 0.
    wishes.push_back(0);
    const auto openMemory =
        reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    ALCdevice* device = m_InMemory ? openMemory(nullptr) : alcOpenDevice(nullptr);
    ALCcontext* context = device ? alcCreateContext(device, wishes.data()) : nullptr;
    // Stored before the check, so that close() can also clear away a half-opened device.
    m_Device = device;
    m_Context = context;
    if (!context || !alcMakeContextCurrent(context)) {
        close();
        return false;
    }
    // A new context starts at full volume, so silence from before a reopening has to be set again.
    setSilent(m_IsSilent);
    return true;
}

void SoundDevice::close()
{
    // The order matters: a context must not be current when it is destroyed, and a device closes
    // only when it has no contexts left. Numbers of voices and buffers die with them, hence the
    // lists are emptied too. Clips without samples are then decoded again.
    alcMakeContextCurrent(nullptr);
    if (m_Context) alcDestroyContext(static_cast<ALCcontext*>(m_Context)); // also frees its voices
    if (m_Device) alcCloseDevice(static_cast<ALCdevice*>(m_Device));
    m_Device = m_Context = nullptr;
    m_Buffers.clear();
    m_Orphans.clear();
    m_All = m_Free = m_Finishing = {};
    m_Fading.clear();
}

bool SoundDevice::isOpen() const
{
    // Stays false when there is no device, so both a missing and an unplugged one count as closed.
    ALCint isConnected = ALC_FALSE;
    if (m_Device) alcGetIntegerv(static_cast<ALCdevice*>(m_Device), ALC_CONNECTED, 1, &isConnected);
    return isConnected;
}

void SoundDevice::reopen()
{
    constexpr double TRY_AGAIN = 3; // seconds
    close();
    // The old device is closed at once, but opening is tried at most every 3 seconds of
    // passTime(). At 2.9 nothing more happens; at 3 it tries and counts from 0 again, whether or
    // not that succeeds.
    if (m_SinceTry < TRY_AGAIN) return;
    m_SinceTry = 0;
    open();
}

void SoundDevice::setSilent(bool silent)
{
    m_IsSilent = silent;
    // Acts on the listener, so each voice keeps its own gain for later.
    alListenerf(AL_GAIN, silent ? 0 : 1);
}

std::vector<float> SoundDevice::render(double seconds)
{
    const auto renderSamples =
        reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
    // Counts frames, each with one float per channel: half a second for two speakers is RATE / 2
    // frames and RATE floats. Needs a device made in memory, as only that one has the float
    // format.
    const size_t count = size_t(seconds * RATE);
    std::vector<float> samples(count * size_t(m_InMemory));
    renderSamples(static_cast<ALCdevice*>(m_Device), samples.data(), ALCsizei(count));
    return samples;
}

// ---- voices

uint32_t SoundDevice::buffer(const SoundClip& clip)
{
    // Enters the clip with 0 and fills the number in through the reference. A new clip must have
    // its samples by now, so isDecoded() has to be true first.
    auto [known, isNew] = m_Buffers.try_emplace(&clip, 0);
    if (!isNew) return known->second;
    alGenBuffers(1, &known->second);
    alBufferData(known->second, clip.channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, clip.samples().data(),
                 ALsizei(clip.samples().size() * sizeof(int16_t)), clip.rate());
    // Possible because alBufferData has made its own copy.
    clip.letGoOfSamples();
    return known->second;
}

SoundDevice::Voice SoundDevice::freeVoice()
{
    // Collects voices from finish() that have played out. Paused ones are not over and stay.
    std::erase_if(m_Finishing, [&](Voice voice) {
        ALint state;
        alGetSourcei(voice, AL_SOURCE_STATE, &state);
        if (state == AL_PLAYING || state == AL_PAUSED) return false;
        m_Free.push_back(voice);
        return true;
    });
    if (m_Free.empty()) {
        Voice voice = 0;
        // Clears an older error, so that the check below speaks only of this voice.
        alGetError();
        alGenSources(1, &voice);
        if (alGetError() == AL_NO_ERROR) return m_All.emplace_back(voice);
        // No more voices can be made, so the one that has been finishing longest is cut off. If
        // there is none, 0 tells the caller that the sound is not played.
        if (m_Finishing.empty()) return 0;
        release(m_Finishing.front());
        m_Finishing.erase(m_Finishing.begin());
    }
    const Voice voice = m_Free.back();
    m_Free.pop_back();
    return voice;
}

void SoundDevice::release(Voice voice)
{
    // Stopping comes first because a playing voice does not accept another buffer. Letting go of
    // the buffer allows passTime() to delete it if its clip is gone.
    alSourceStop(voice);
    alSourcei(voice, AL_BUFFER, 0);
    m_Free.push_back(voice);
}

SoundDevice::Voice SoundDevice::start(const SoundClip& clip, const Sounding& how, float place)
{
    const Voice voice = freeVoice();
    if (!voice) return 0;
    alSourcei(voice, AL_BUFFER, ALint(buffer(clip)));
    // The usual limit is 1, which would hold back louder gains.
    alSourcef(voice, AL_MAX_GAIN, 1000);
    // Set before playing, so the first samples already sound right. A reused voice may still have
    // the gain 0 of its last fade.
    change(voice, how);
    seek(voice, place);
    alSourcePlay(voice);
    return voice;
}

void SoundDevice::change(Voice voice, const Sounding& how)
{
    if (!voice) return;
    alSourcef(voice, AL_GAIN, how.gain);
    // Raises 0 and negative pitches to a value that the library accepts.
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

void SoundDevice::seek(Voice voice, float place)
{
    if (voice) alSourcef(voice, AL_SEC_OFFSET, place);
}

// Only begins the end: passTime() lowers the gain and releases the voice. Even without a fade it
// is muted now and released a little later.
void SoundDevice::stop(Voice voice, double fade)
{
    if (!voice) return;
    float gain = 0;
    alGetSourcef(voice, AL_GAIN, &gain);
    if (fade <= 0) alSourcef(voice, AL_GAIN, 0);
    m_Fading.push_back({voice, gain, fade, fade});
}

void SoundDevice::finish(Voice voice)
{
    if (!voice) return;
    alSourcei(voice, AL_LOOPING, AL_FALSE);
    // The voice plays its clip to the end and is collected by freeVoice() when another one is
    // wanted.
    m_Finishing.push_back(voice);
}

void SoundDevice::passTime(double seconds)
{
    constexpr double TO_FOLLOW = 0.05; // seconds until a change is heard; a voice that stops before it is silent clicks
    m_SinceTry += seconds;
    std::erase_if(m_Fading, [&](Fading& fading) {
        fading.left -= seconds;
        // A gain of 0.8 with a fade of 2 seconds is at 0.6 after half a second, as 1.5 are left.
        // With a fade of 0, `left` is never above 0 here, so nothing is divided by it.
        alSourcef(fading.voice, AL_GAIN, fading.left > 0 ? fading.gain * float(fading.left / fading.seconds) : 0);
        if (fading.left > -TO_FOLLOW) return false;
        release(fading.voice);
        return true;
    });
    std::erase_if(m_Orphans, [](uint32_t buffer) {
        alGetError();
        alDeleteBuffers(1, &buffer); // fails while a voice still plays it
        return alGetError() == AL_NO_ERROR;
    });
}

void SoundDevice::forget(const SoundClip& clip)
{
    const auto known = m_Buffers.find(&clip);
    if (known == m_Buffers.end()) return;
    // Copied out because erasing the entry makes `known` invalid.
    const uint32_t orphan = known->second;
    m_Buffers.erase(known);
    m_Orphans.push_back(orphan);
    for (Voice voice : m_All) {
        ALint buffer;
        alGetSourcei(voice, AL_BUFFER, &buffer);
        const bool isFading = std::ranges::find(m_Fading, voice, &Fading::voice) != m_Fading.end();
        // Fading voices may finish, and passTime() releases them. The others are stopped but not
        // put into m_Free, since their holder can still hand them to stop() or finish(), which
        // would list them twice.
        if (ALuint(buffer) != orphan || isFading) continue;
        alSourceStop(voice);
        alSourcei(voice, AL_BUFFER, 0);
    }
}
