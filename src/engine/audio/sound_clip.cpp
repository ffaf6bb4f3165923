/*
 * Holds 16-bit samples and produces them from sound files in memory through libsndfile. Small
 * files are decoded while loading; for larger ones only the length is read, and a function that
 * decodes the rest is kept. isDecoded() runs that function in the background and has to be asked
 * again until it returns true. Once the sound device has its copy, such a clip drops its samples
 * and can repeat the cycle for another device.
 */
#include "engine/audio/sound_clip.h"

#include "engine/audio/sound_device.h"
#include "engine/scene/asset_kind.h"

#include <sndfile.h>

DESCRIBE(SoundClip) {}

// m_Count reads the member, not the emptied argument, which works because m_Samples is declared
// before it. It counts samples over all channels: 88200 in stereo at 44100 last one second.
SoundClip::SoundClip(std::vector<int16_t> samples, int channels, int rate)
    : m_Samples(std::move(samples)), m_Count(m_Samples.size()), m_Channels(channels), m_Rate(rate)
{
}

SoundClip::SoundClip(size_t count, int channels, int rate, Decode decode)
    : m_Count(count), m_Decode(std::move(decode)), m_Channels(channels), m_Rate(rate)
{
}

// Meant to be called repeatedly: the first call starts the work, later ones ask for it, and the
// one that finds it done stores the samples. A device that already has the clip makes decoding
// needless.
bool SoundClip::isDecoded() const
{
    const SoundDevice* device = SoundDevice::current();
    if (!m_Decode || !m_Samples.empty() || (device && device->has(*this))) return true;
    if (!m_Decoding) m_Decoding = Background<std::vector<int16_t>>(m_Decode);
    if (!m_Decoding.done()) return false;
    m_Samples = std::move(m_Decoding.result());
    // Emptied so that a new round can start after letGoOfSamples().
    m_Decoding = {};
    m_Samples.resize(m_Count); // fills up a damaged file with silence
    return true;
}

SoundClip::~SoundClip()
{
    // The device knows clips by address. Without this, a new clip at the same address would play
    // the old sound.
    if (SoundDevice* device = SoundDevice::current()) device->forget(*this);
}

// ---- files

namespace {
struct Decoded {
    std::vector<int16_t> samples;
    SF_INFO info{};
};

// Lets the library read from memory.
struct MemoryFile {
    // Only a view: the bytes must outlive the open sound.
    std::string_view all;
    sf_count_t at = 0;

    static sf_count_t size(void* self) { return sf_count_t(static_cast<MemoryFile*>(self)->all.size()); }
    static sf_count_t tell(void* self) { return static_cast<MemoryFile*>(self)->at; }
    static sf_count_t seek(sf_count_t offset, int from, void* self)
    {
        MemoryFile& bytes = *static_cast<MemoryFile*>(self);
        const sf_count_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? bytes.at : size(self);
        // Keeps `at` between 0 and the size, on which read() relies. With 100 bytes, 20 past the
        // end gives 100, and -10 from the end gives 90.
        return bytes.at = std::clamp<sf_count_t>(start + offset, 0, size(self));
    }
    static sf_count_t read(void* to, sf_count_t count, void* self)
    {
        MemoryFile& bytes = *static_cast<MemoryFile*>(self);
        // Shortens a read at the end: at 90 of 100 bytes, a wish for 20 yields 10, and the next
        // one 0.
        count = std::min(count, size(self) - bytes.at);
        std::memcpy(to, bytes.all.data() + bytes.at, size_t(count));
        bytes.at += count;
        return count;
    }
    static sf_count_t write(const void*, sf_count_t, void*) { return 0; }
};

enum class Part { LENGTH, ALL };
}

static std::shared_ptr<Decoded> decode(std::string_view file, Part part = Part::ALL)
{
    MemoryFile bytes{file};
    SF_VIRTUAL_IO reading{MemoryFile::size, MemoryFile::seek, MemoryFile::read, MemoryFile::write, MemoryFile::tell};
    auto decoded = std::make_shared<Decoded>();
    SNDFILE* sound = sf_open_virtual(&reading, SFM_READ, &decoded->info, &bytes);
    if (!sound) return nullptr;
    constexpr int LONGEST = 10 * 60; // seconds; a damaged file may claim any length
    const SF_INFO& info = decoded->info;
    // The rate is tested before it divides. Whole seconds are compared, so 599.9 seconds pass and
    // 600 do not. This also bounds the memory reserved below.
    const bool isSound = info.channels <= 2 && info.samplerate > 0 && info.frames / info.samplerate < LONGEST;
    if (part == Part::LENGTH) {
        sf_close(sound);
        return isSound && info.frames > 0 ? decoded : nullptr;
    }
    if (isSound) {
        decoded->samples.resize(size_t(info.frames) * size_t(info.channels));
        const sf_count_t frames = sf_readf_short(sound, decoded->samples.data(), info.frames);
        // Cuts off what the header promised but the file did not deliver.
        decoded->samples.resize(size_t(frames) * size_t(info.channels));
    }
    sf_close(sound);
    // Also covers a refused sound, whose samples were never filled.
    return decoded->samples.empty() ? nullptr : decoded;
}

// Moves the samples out, so a Decoded can be finished only once.
static Ref<SoundClip> finish(Decoded& decoded)
{
    return makeAsset<SoundClip>(std::move(decoded.samples), decoded.info.channels, decoded.info.samplerate);
}

Ref<SoundClip> SoundClip::fromFile(std::string_view file)
{
    std::shared_ptr<Decoded> decoded = decode(file);
    return decoded ? finish(*decoded) : nullptr;
}

static const AssetKind s_SoundFiles{
    .name = "sound", .endings = {"ogg", "flac", "wav"}, .read = [](const AssetBytes& bytes) -> AssetKind::Finish {
        constexpr size_t MUSIC = 100'000; // bytes
        // Judged by the size of the file, not by its playing time.
        const bool isMusic = bytes.size() > MUSIC;
        std::shared_ptr<Decoded> decoded = decode(bytes, isMusic ? Part::LENGTH : Part::ALL);
        if (!decoded) return {};
        if (isMusic)
            return [info = decoded->info, bytes] {
                const auto decodeAll = [bytes] {
                    const std::shared_ptr<Decoded> all = decode(bytes);
                    // A failure gives no samples; isDecoded() then fills the clip with silence up
                    // to the length promised here.
                    return all ? std::move(all->samples) : std::vector<int16_t>();
                };
                return AssetKind::Assets{makeAsset<SoundClip>(size_t(info.frames) * size_t(info.channels),
                                                              info.channels, info.samplerate, decodeAll)};
            };
        return [decoded] { return AssetKind::Assets{finish(*decoded)}; };
    }};
static const AssetKind::Registration s_RegisterSounds(s_SoundFiles);
