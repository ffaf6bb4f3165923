/*
 * Works out instruments by arithmetic and mixes them on a stereo tape. An instrument with a key
 * turns it into hertz with pitch(), fills a mono voice by asking a wave for each sample, by adding
 * decaying sines, or both, and ends with shaped(), which fades its edges. Tape::add() lays voices
 * over each other. room(), then level() or loudness(), work on the whole mix, so they belong after
 * the last add(). save() encodes the result and evens out the file's bytes.
 */
#include "synth.h"

#include "engine/device/files.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <numbers>
#include <sndfile.h>
#include <stdexcept>

static constexpr double TURN = 2 * std::numbers::pi;

// Twelve keys double the frequency: 81 gives 880 Hz, 57 gives 220. Keys between whole numbers work
// too.
double pitch(double key) { return 440 * std::exp2((key - 69) / 12); }

// One period of a wave, worked out once.
class Cycle {
public:
    template<class Loudness>
    Cycle(int harmonics, Loudness loudness)
    {
        // Runs one step past the period, so that at() can blend the last sample into a copy of the
        // first.
        for (int i = 0; i <= SIZE; ++i)
            for (int harmonic = 1; harmonic <= harmonics; ++harmonic)
                m_Wave[size_t(i)] += float(loudness(harmonic) * std::sin(TURN * i * harmonic / SIZE));
    }
    double at(double turns) const
    {
        // Only the fraction of a turn counts: 2.25 turns give place 512, and -0.25 gives 1536.
        const double place = (turns - std::floor(turns)) * SIZE;
        const size_t before = size_t(place);
        return m_Wave[before] + (m_Wave[before + 1] - m_Wave[before]) * (place - double(before));
    }

private:
    static constexpr int SIZE = 2048;
    // Two extra samples: for a tiny negative turn the fraction can round up to 1, and at() then
    // reads places 2048 and 2049.
    std::array<float, SIZE + 2> m_Wave{};
};

static double sine(double turns)
{
    static const Cycle SINE(1, [](int) { return 1.0; });
    return SINE.at(turns);
}

// How many harmonics are low enough to be heard.
static int heard(double height, int most, double highest) { return std::clamp(int(highest / height), 1, most); }

// Adds a sine that fades to exp(-decay) of its loudness each second.
static void ring(Voice& voice, double height, double loud, double decay, double phase = 0)
{
    // Each sample turns the point (x, y) by a fixed angle and shrinks it a little, which spares a
    // sine and an exponential per sample.
    const double fade = std::exp(-decay / RATE), along = std::cos(TURN * height / RATE) * fade,
                 across = std::sin(TURN * height / RATE) * fade;
    double x = std::cos(phase) * loud, y = std::sin(phase) * loud;
    for (float& sample : voice) {
        sample += float(y);
        // Kept aside because the new y still needs the old x.
        const double next = x * along - y * across;
        y = x * across + y * along;
        x = next;
    }
}

template<class Wave>
static Voice made(double length, Wave wave)
{
    Voice voice(size_t(length * RATE));
    // Asks for the samples once each and in order of time; rising() relies on this to sum up its
    // phase.
    for (size_t i = 0; i < voice.size(); ++i) voice[i] = float(wave(double(i) / RATE));
    return voice;
}

Voice shaped(Voice voice, double attack, double release)
{
    const double length = double(voice.size()) / RATE;
    for (size_t i = 0; i < voice.size(); ++i) {
        const double time = double(i) / RATE;
        // A fade of zero seconds leaves its edge as it is, and also avoids a division by zero.
        const double up = attack > 0 ? std::min(time / attack, 1.0) : 1,
                     down = release > 0 ? std::min((length - time) / release, 1.0) : 1;
        // The fades follow a quarter of a sine: halfway through one the factor is 0.71, not 0.5,
        // so overlapping gusts don't dip between them.
        voice[i] *= float(std::sin(up * TURN / 4) * std::sin(down * TURN / 4));
    }
    return voice;
}

Voice lowpass(Voice voice, double hertz)
{
    // The share of the distance to the input covered per sample: about 0.13 at 1000 Hz. The second
    // pass below makes the cut steeper.
    const float follow = float(1 - std::exp(-TURN * hertz / RATE));
    float first = 0, second = 0;
    for (float& sample : voice) {
        first += follow * (sample - first);
        second += follow * (first - second);
        sample = second;
    }
    return voice;
}

// Three players, slightly out of tune with each other. A larger `thin` gives weaker harmonics.
static Voice ensemble(double key, double length, double thin, double detune)
{
    const double height = pitch(key);
    // Key 100 is 2637 Hz, so only 3 harmonics stay below 9000; key 69 gets all 9.
    const Cycle string(heard(height, 9, 9000), [&](int harmonic) { return 0.25 / std::pow(harmonic, thin); });
    return made(length, [&](double time) {
        double sum = 0;
        // The offset of 0.27 turns keeps the players from starting in step, and each wavers at its
        // own speed, 4.2 to 5 times a second.
        for (int player = -1; player <= 1; ++player)
            sum += string.at(height * (1 + player * detune) * time + player * 0.27 +
                             0.02 * sine((4.6 + player * 0.4) * time));
        return sum;
    });
}

Voice pad(double key, double length)
{
    return shaped(ensemble(key, length, 1.75, 0.0022), length * 0.35, length * 0.4);
}

Voice strings(double key, double length)
{
    // Short notes get shorter fades: one of 0.3 seconds rises for 0.1 and falls for 0.1.
    return shaped(ensemble(key, length, 1.25, 0.0018), std::min(0.12, length / 3), std::min(0.25, length / 3));
}

Voice brass(double key, double length)
{
    // Bright first, then rounder.
    const double height = pitch(key);
    const int harmonics = heard(height, 12, 8000);
    const Cycle bright(harmonics, [](int harmonic) { return 0.33 / std::pow(harmonic, 0.9); });
    const Cycle round(harmonics, [](int harmonic) { return 0.33 / std::pow(harmonic, 1.7); });
    return shaped(made(length,
                       [&](double time) {
                           const double open = std::exp(-time * 5);
                           return bright.at(height * time) * open + round.at(height * time) * (1 - open);
                       }),
                  0.02, std::min(0.12, length / 2));
}

Voice pluck(double key, double length, double bright)
{
    const double height = pitch(key);
    Voice voice(size_t(length * RATE));
    // Each harmonic is `bright` times as loud as the one below it and dies sooner; high keys also
    // fade faster than low ones.
    for (int harmonic = 1; harmonic <= heard(height, 8, 9000); ++harmonic)
        ring(voice, height * harmonic, 0.8 * std::pow(bright, harmonic - 1),
             (2.2 + 2.6 * harmonic) * std::sqrt(height / 300));
    return shaped(std::move(voice), 0.003, length * 0.3);
}

Voice glass(double key, double length)
{
    const double height = pitch(key);
    // The inner sine bends the phase of the outer one. It fades faster than the tone, so the
    // strike is rich and the rest nearly pure.
    Voice voice = made(length, [&](double time) {
        return 0.8 * sine(height * time + 0.175 * std::exp(-time * 7) * sine(height * 3.5 * time)) *
               std::exp(-time * 2.4);
    });
    ring(voice, height * 2, 0.2, 4);
    return shaped(std::move(voice), 0.002, length * 0.3);
}

Voice reed(double key, double length)
{
    const double height = pitch(key);
    constexpr double LOUD[] = {0.7, 0.07, 0.2, 0, 0.056};
    // The 5 must match the entries of LOUD, which is read at harmonic - 1.
    const Cycle cane(5, [&](int harmonic) { return LOUD[harmonic - 1]; });
    return shaped(
        made(length,
             [&](double time) { return cane.at(height * time + 0.056 * std::min(time * 2, 1.0) * sine(5.1 * time)); }),
        0.05, std::min(0.16, length / 2));
}

Voice bass(double key, double length)
{
    // Small speakers leave out its lowest sound; from those above it one still hears which it is.
    const double height = pitch(key);
    const Cycle string(heard(height, 8, 500), [](int harmonic) { return 0.7 / std::pow(harmonic, 0.95); });
    Voice voice = made(length, [&](double time) { return string.at(height * time); });
    // These fade quickly on top of the steady wave, so that the note has a clear beginning.
    for (int harmonic = 2; harmonic <= 6; ++harmonic) ring(voice, height * harmonic, 0.5 / harmonic, 6);
    return shaped(std::move(voice), 0.006, std::min(0.08, length / 2));
}

Voice drum(double key, double length, double knock)
{
    const double height = pitch(key);
    Voice voice = made(length, [&](double time) {
        // The extra phase makes the pitch start at about 2.17 times `height` and drop to it within
        // a fraction of a second.
        const double slide = height * (time + 0.045 * (1 - std::exp(-time * 26)));
        return sine(slide) * std::exp(-time * 5.5 / length);
    });
    // Never longer than the drum itself, or the loop below would write past the end of `voice`.
    const Voice skin = noise(std::min(0.03, length), 300, 4000, 0.008);
    for (size_t i = 0; i < skin.size(); ++i) voice[i] += float(knock) * skin[i];
    return shaped(std::move(voice), 0.001, length * 0.3);
}

Voice noise(double length, double low, double high, double decay)
{
    // Seeded from the arguments, so the same call gives the same noise whatever was made before.
    // `decay` has no part in the seed.
    Random chance(uint64_t(low * 31 + high + length * 1000));
    Voice voice = made(length, [&](double) { return double(chance.real(-1, 1)); });
    // Taken before `voice` is moved from. Subtracting it below leaves the band between the two
    // frequencies.
    const Voice below = lowpass(voice, low);
    voice = lowpass(std::move(voice), high);
    for (size_t i = 0; i < voice.size(); ++i)
        voice[i] = (voice[i] - below[i]) * 1.6f * float(std::exp(-double(i) / RATE / decay));
    return shaped(std::move(voice), 0.001, std::min(0.02, length / 2));
}

Voice rising(double from, double to, double length)
{
    double phase = 0;
    return shaped(made(length,
                       [&](double time) {
                           // Summed step by step, because multiplying a changing frequency by the
                           // time would bend the slide.
                           phase += pitch(from + (to - from) * time / length) / RATE;
                           return sine(phase) + 0.2 * sine(2 * phase);
                       }),
                  length * 0.1, length * 0.4);
}

Voice struck(double key, double length, std::initializer_list<double> partials, double hard)
{
    const double height = pitch(key);
    Voice voice(size_t(length * RATE));
    double loud = 0.6;
    for (double partial : partials) {
        // Higher partials fade faster, and each starts at a phase of its own, so their peaks don't
        // all meet at the strike.
        ring(voice, height * partial, loud, (3 + 2.2 * partial) / length, partial);
        loud *= hard;
    }
    return shaped(std::move(voice), 0.0007, length * 0.3);
}

// ---- the tape

Tape::Tape(double seconds, bool loops) : m_Left(size_t(seconds * RATE)), m_Right(m_Left.size()), m_Loops(loops) {}

void Tape::add(double at, const Voice& voice, double gain, double pan)
{
    // Keeps the power equal across the sides: in the middle both get 0.71, at -1 the left gets
    // everything.
    const float left = float(gain * std::cos((pan + 1) * TURN / 8)),
                right = float(gain * std::sin((pan + 1) * TURN / 8));
    size_t place = size_t(std::max(at, 0.0) * RATE);
    for (float sample : voice) {
        if (place >= m_Left.size()) {
            if (!m_Loops) return;
            // Wraps as often as needed, so a voice may even be longer than the loop.
            place %= m_Left.size();
        }
        m_Left[place] += sample * left;
        m_Right[place++] += sample * right;
    }
}

void Tape::room(double amount, double seconds)
{
    // Each side hears echoes from four walls; the numbers are their delays in samples, chosen so
    // that D and A, which sound all the time, ring equally on both.
    constexpr int WALLS[2][4] = {{1557, 1867, 2131, 2467}, {1621, 1783, 2237, 2351}};
    const std::vector<float>* sides[] = {&m_Left, &m_Right};
    // Collected apart and mixed in at the end; otherwise the second side would take the echoes of
    // the first for sound.
    std::vector<float> heard[2];
    for (int side = 0; side < 2; ++side) {
        const std::vector<float>&from = *sides[side], &other = *sides[1 - side];
        heard[side].resize(from.size());
        for (int wall : WALLS[side]) {
            std::vector<float> path(size_t(wall), 0.0f);
            // The loss per round trip that brings an echo to a thousandth after `seconds`: with
            // 1.6 seconds and 1557 samples it keeps about 0.86.
            const float back = float(std::pow(0.001, wall / (seconds * RATE)));
            float dull = 0;
            size_t at = 0;
            // A loop is played twice: the second time it begins with the echoes of its end.
            for (int pass = m_Loops ? 0 : 1; pass < 2; ++pass)
                for (size_t i = 0; i < from.size(); ++i) {
                    const float echo = path[at];
                    // Each round also loses some of its high tones, so the echoes grow duller as
                    // they fade.
                    dull += 0.6f * (echo - dull);
                    path[at] = 0.7f * from[i] + 0.3f * other[i] + dull * back;
                    at = (at + 1) % path.size();
                    if (pass) heard[side][i] += echo * float(amount) / 4;
                }
        }
    }
    for (size_t i = 0; i < m_Left.size(); ++i) {
        m_Left[i] += heard[0][i];
        m_Right[i] += heard[1][i];
    }
}

void Tape::level(double peak)
{
    // Not zero, so that a silent tape isn't divided by zero.
    float loudest = 1e-6f;
    for (size_t i = 0; i < m_Left.size(); ++i) loudest = std::max({loudest, std::abs(m_Left[i]), std::abs(m_Right[i])});
    const size_t end = std::min(m_Left.size(), size_t(RATE / 50));
    for (std::vector<float>* side : {&m_Left, &m_Right}) {
        for (float& sample : *side) sample *= float(peak) / loudest;
        // A loop keeps its end, since a fade would leave a gap at the seam.
        if (!m_Loops)
            for (size_t i = 0; i < end; ++i) (*side)[side->size() - 1 - i] *= float(i) / float(end);
    }
}

void Tape::loudness(double average)
{
    double sum = 1e-9;
    for (size_t i = 0; i < m_Left.size(); ++i) sum += double(m_Left[i] * m_Left[i] + m_Right[i] * m_Right[i]) / 2;
    const float gain = float(average / std::sqrt(sum / double(m_Left.size())));
    // Quiet samples come out at about 0.92 of the gain and loud ones are bent further down, so the
    // average ends somewhat below `average`.
    for (std::vector<float>* side : {&m_Left, &m_Right})
        for (float& sample : *side) sample = std::tanh(sample * gain * 0.9f) / 0.98f;
}

// ---- the file

// Ogg files contain a random number. With a fixed one the same sound always gives the same file.
static void fixNumber(std::string& file)
{
    static const auto TABLE = [] {
        std::array<uint32_t, 256> table{};
        for (uint32_t i = 0; i < 256; ++i) {
            table[i] = i << 24;
            for (int bit = 0; bit < 8; ++bit) table[i] = table[i] << 1 ^ (table[i] >> 31 ? 0x04c11db7u : 0);
        }
        return table;
    }();
    for (size_t page = 0; page + 27 <= file.size();) {
        size_t length = 27 + uint8_t(file[page + 26]);
        // A page is 27 bytes, one length byte per segment, then the segments: with lengths 255 and
        // 40 it takes 324. `end` is fixed first because `length` grows.
        for (size_t i = 27, end = length; i < end; ++i) length += uint8_t(file[page + i]);
        std::memset(&file[page + 14], 7, 4);
        // The checksum covers its own field as zeros, and the new stream number too, so both are
        // set before summing.
        std::memset(&file[page + 22], 0, 4);
        uint32_t sum = 0;
        for (size_t i = 0; i < length; ++i) sum = sum << 8 ^ TABLE[(sum >> 24 ^ uint8_t(file[page + i])) & 255];
        std::memcpy(&file[page + 22], &sum, 4);
        page += length;
    }
}

void Tape::save(const std::string& path) const
{
    SF_INFO info{.samplerate = RATE, .channels = 2, .format = SF_FORMAT_OGG | SF_FORMAT_VORBIS};
    const std::string draft = path + ".part";
    SNDFILE* file = sf_open(draft.c_str(), SFM_WRITE, &info);
    if (!file) throw std::runtime_error(draft + ": " + sf_strerror(nullptr));
    double quality = 0.35;
    sf_command(file, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    std::vector<float> both;
    // Left and right alternate, which is why the pieces below start at `at * 2`.
    for (size_t i = 0; i < m_Left.size(); ++i) both.insert(both.end(), {m_Left[i], m_Right[i]});
    // In small pieces: the encoder keeps what it is given on its stack.
    for (size_t at = 0; at < m_Left.size(); at += 4096)
        sf_writef_float(file, &both[at * 2], sf_count_t(std::min<size_t>(4096, m_Left.size() - at)));
    // Closing writes out what the encoder still holds, so it must come before reading the draft
    // back.
    sf_close(file);
    std::string bytes = readFile(draft).value();
    fixNumber(bytes);
    writeFile(path, bytes);
    std::remove(draft.c_str());
}
