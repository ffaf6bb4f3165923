/*
 * Keeps one list of playing sounds and moves each along by the unscaled clock in passTime(); the
 * device only makes audible what the list says. begin() adds an entry, giveVoice() asks the device
 * to play it, and end() stops the voice and removes the entry. An entry can lack a voice, because
 * there is no device, the clip isn't decoded yet or the same clip has just begun, and still runs
 * its full time. Entries point to their source without owning it, so disabled() has to remove all
 * of them.
 */
#include "engine/audio/sound_source.h"

#include "engine/audio/sound_device.h"
#include "engine/math/numbers.h"
#include "engine/object/scene_object.h"
#include "engine/time/clocks.h"

DESCRIBE(SoundSource)
{
    OPTIONAL_FIELDS(clip);
    FIELDS(loop, volume, pitch, group, autoplay, muted);
    OPERATIONS(play, stop, pause, resume);
}
DESCRIBE(SoundListener) {}

// All sounds that play, oldest first. Their time is counted here, so that a sound takes equally long without a sound
// device.
namespace {
struct Sound {
    SoundSource* source;
    Ref<SoundClip> clip;
    bool isOwn; // the source's own clip, not one from playOnce()
    float scale;
    bool paused = false;
    double place = 0; // in seconds; negative before the start
    SoundDevice::Voice voice = 0;
    bool isLate = false; // is heard as soon as it can be, from the place where it is by then

    SoundDevice::Sounding sounding() const
    {
        // A sound from playOnce() ends even when its source loops.
        const bool loops = isOwn && source->loop;
        const bool isDoing = loops && source->group == SoundGroup::Effects && !source->autoplay; // not wind or water
        const bool standsStill = isDoing && clocks().scale() == 0;
        // The gain only becomes 0, so a muted sound keeps its place and is heard from there later.
        const float gain = source->muted || standsStill ? 0 : scale * source->volume * SoundMixer::gain(source->group);
        return {gain, source->pitch, loops};
    }
};
}
static std::vector<Sound> s_Sounds;
static constexpr size_t MOST_SOUNDS = 200;
static constexpr double MUSIC_FADES = 0.8; // seconds, also when its scene is closed
static constexpr double RINGS_OUT = 0.25;  // the button that closes a scene is still heard

template<class Call>
static void onDevice(Call call)
{
    if (SoundDevice* device = SoundDevice::current()) call(*device);
}

template<class Wanted>
static void end(Wanted isWanted)
{
    // The voice is stopped before its entry goes, as nothing else remembers its number. Music is
    // looked at first: the own clip of a music source fades for 0.8 seconds even if the source is
    // marked.
    std::erase_if(s_Sounds, [&](const Sound& sound) {
        if (!isWanted(sound)) return false;
        const bool isMusic = sound.isOwn && sound.source->group == SoundGroup::Music,
                   ringsOut = sound.source->isMarked() && !sound.sounding().loop;
        onDevice([&](SoundDevice& device) {
            device.stop(sound.voice, isMusic ? MUSIC_FADES : ringsOut ? RINGS_OUT : 0);
        });
        return true;
    });
}

// Of many that begin at the same moment only one is heard: all of them would not sound like many, only be as loud.
static bool isOneOfMany(const Sound& sound)
{
    constexpr double MOMENT = 0.03; // seconds
    // Only sounds with a voice count, so a silenced one can't silence the next. With steps of 1/60
    // second at pitch 1, another is at 0.017 after one frame and still suppresses a new one; at
    // 0.033, after two, it no longer does.
    return !sound.sounding().loop && std::ranges::any_of(s_Sounds, [&](const Sound& other) {
        return &other != &sound && other.voice && other.clip == sound.clip && other.place < MOMENT;
    });
}

static void giveVoice(Sound& sound)
{
    // A new sound that returns here isn't marked late, so it isn't tried again and stays silent to
    // its end.
    if (isOneOfMany(sound)) return;
    onDevice([&](SoundDevice& device) {
        if (!sound.clip->isDecoded()) {
            sound.isLate = true;
            return;
        }
        // The place of a loop counts on over all its rounds: 5 seconds into a loop of 2 seconds, a
        // late voice starts at 1.
        const float place = sound.isLate ? wrap(float(sound.place), sound.clip->length()) : 0;
        sound.voice = device.start(*sound.clip, sound.sounding(), place);
        // Without a voice from the device the sound stays late, and passTime() asks again in each
        // frame until it is over.
        sound.isLate = !sound.voice;
        // Only setTime() gets here with a paused sound; passTime() leaves those out.
        if (sound.paused) device.pause(sound.voice, true);
    });
}

static void begin(SoundSource& source, const Ref<SoundClip>& clip, bool isOwn, float scale, float delay = 0)
{
    if (!clip || !source.isActiveAndEnabled()) return;
    // A full list gives up its oldest sound from playOnce(). Own clips are never pushed out, and
    // if there is nothing else, the new sound is dropped.
    if (s_Sounds.size() >= MOST_SOUNDS) {
        auto oldest = std::find_if(s_Sounds.begin(), s_Sounds.end(), [](const Sound& sound) { return !sound.isOwn; });
        if (oldest == s_Sounds.end()) return;
        onDevice([&](SoundDevice& device) { device.stop(oldest->voice); });
        s_Sounds.erase(oldest);
    }
    Sound& sound = s_Sounds.emplace_back(Sound{&source, clip, isOwn, scale});
    // A delay is a negative place: 2 seconds start at -2, and passTime() asks for the voice when
    // the place reaches 0.
    sound.place = -double(std::max(delay, 0.0f));
    if (delay <= 0) giveVoice(sound);
}

void SoundSource::playLater(float seconds)
{
    // This keeps at most one own sound per source, on which ownSound() relies.
    stop();
    begin(*this, clip, true, 1, seconds);
}

static Sound* ownSound(const SoundSource* source)
{
    for (Sound& sound : s_Sounds)
        if (sound.source == source && sound.isOwn) return &sound;
    return nullptr;
}

float SoundSource::time() const
{
    const Sound* own = ownSound(this);
    if (!own || !own->clip || own->place <= 0) return 0;
    return loop ? wrap(float(own->place), own->clip->length()) : float(own->place);
}

void SoundSource::setTime(float seconds)
{
    Sound* own = ownSound(this);
    if (!own || !own->clip) return;
    const float length = own->clip->length();
    if (!loop && seconds >= length) return stop();
    // Setting the time ends a delay. The voice has to be asked for here, before the place changes:
    // passTime() starts only sounds whose place was negative or which are late.
    if (own->place < 0) giveVoice(*own);
    own->place = double(loop ? wrap(seconds, length) : std::max(seconds, 0.0f));
    onDevice([&](SoundDevice& device) { device.seek(own->voice, float(own->place)); });
}

void SoundSource::stop()
{
    end([this](const Sound& sound) { return sound.source == this && sound.isOwn; });
}

static void setPaused(const SoundSource* source, bool paused)
{
    for (Sound& sound : s_Sounds) {
        if (sound.source != source || sound.paused == paused) continue;
        sound.paused = paused;
        onDevice([&](SoundDevice& device) { device.pause(sound.voice, paused); });
    }
}

void SoundSource::pause() { setPaused(this, true); }

void SoundSource::resume() { setPaused(this, false); }

bool SoundSource::isPlaying() const
{
    const Sound* own = ownSound(this);
    return own && !own->paused;
}

void SoundSource::playOnce(const Ref<SoundClip>& clip, float scale) { begin(*this, clip, false, scale); }

void SoundSource::enabled()
{
    // Before the object is shown, shown() is left to begin the clip; once it is, enabling the
    // source again begins it here.
    if (m_IsShown && autoplay) play();
}

void SoundSource::disabled()
{
    end([this](const Sound& sound) { return sound.source == this; });
}

void SoundSource::shown()
{
    m_IsShown = true;
    if (autoplay && !isPlaying()) play();
}

void SoundSource::hidden() { m_IsShown = false; }

// When the speakers are back, all that was heard goes on where it is by then.
static void reopen(SoundDevice& device)
{
    device.reopen();
    // The old voice numbers mean nothing any more. Only sounds that had one become late, so those
    // silenced as duplicates don't suddenly appear; in later frames the voices are already 0 and
    // nothing changes.
    for (Sound& sound : s_Sounds)
        if (std::exchange(sound.voice, 0)) sound.isLate = true;
}

void SoundSource::passTime()
{
    const double step = clocks().unscaledStep();
    // The device comes first, so that sounds made late by reopen() can ask for a new voice in this
    // same frame.
    onDevice([&](SoundDevice& device) {
        device.passTime(step);
        if (!device.isOpen()) reopen(device);
    });
    std::erase_if(s_Sounds, [&](Sound& sound) {
        if (sound.paused) return false;
        const SoundDevice::Sounding sounding = sound.sounding();
        const bool isWaiting = sound.place < 0;
        // A delay passes in real time, but the clip at its pitch: at pitch 2, a clip of 3 seconds
        // is over after 1.5.
        sound.place += step * (isWaiting ? 1 : double(sounding.pitch));
        const bool isOver = !sound.clip || (!sounding.loop && sound.place >= double(sound.clip->length()));
        const bool begins = isWaiting && sound.place >= 0;
        if (sound.clip && (begins || (sound.isLate && !isOver))) giveVoice(sound);
        onDevice([&](SoundDevice& device) {
            // Sent in every frame, so changes to volume, pitch, mute, mixer or clock scale are
            // heard without a call of their own.
            device.change(sound.voice, sounding);
            if (isOver) device.finish(sound.voice);
        });
        return isOver;
    });
}
