// The music: few instruments, and one small tune that comes back in every piece.
#include "sounds.h"
#include "synth.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <future>
#include <tuple>

namespace {
// The keys of a chord, as numbers of pitch(); the bass first.
using Chord = std::array<int, 5>;

// Times are in beats from the start of the tune, not of the song. Keys count in semitones, twelve
// to an octave.
struct Note {
    double beat, length;
    int key;
};
}

// The tune, in D.
static const std::vector<Note> TUNE{{0, 1.5, 69}, {1.5, 0.5, 74}, {2, 1.5, 76},   {3.5, 0.5, 78}, {4, 3, 81},
                                    {7, 1, 78},   {8, 1.5, 76},   {9.5, 0.5, 74}, {10, 2, 71},    {12, 3.5, 69}};
// Its answer goes down where the tune goes up.
static const std::vector<Note> ANSWER{{0, 1.5, 81}, {1.5, 0.5, 78}, {2, 1.5, 76},   {3.5, 0.5, 74}, {4, 3, 71},
                                      {7, 1, 74},   {8, 1.5, 76},   {9.5, 0.5, 78}, {10, 2, 81},    {12, 3.5, 76}};

// Plays what is written in D major in D minor: F sharp and B are a step lower.
template<class Instrument>
static auto inMinor(Instrument instrument)
{
    // The remainder by 12 finds both notes in every octave: 78 becomes 77, 71 becomes 70, and 69
    // stays. The instrument is captured by value because the returned function outlives the
    // parameter.
    return [=](int key, double length) { return instrument(key % 12 == 6 || key % 12 == 11 ? key - 1 : key, length); };
}

// From the bass of a chord up to its third.
static int third(const Chord& chord)
{
    // Looks for a key four semitones above the bass, in whatever octave: in {33, 57, 61, 64, 69},
    // 61 - 33 = 28 leaves 4, a major third. Otherwise it is taken as minor, 3. The bass must be
    // the lowest key, or the remainder could be negative.
    return std::ranges::any_of(chord, [&](int key) { return (key - chord[0]) % 12 == 4; }) ? 4 : 3;
}

// Places notes by beats on a tape that counts in seconds. The pieces fill it with chords, tunes
// and single notes in whatever order suits them, then save it once at the end.
class Song {
public:
    // Four beats to a bar. At 66 beats a minute, 32 bars make 128 beats or about 116 seconds. The
    // tape is a loop, so sounds near its end lead back to its beginning.
    Song(double beatsEachMinute, int bars) : m_Beat(60 / beatsEachMinute), m_Tape(bars * 4 * m_Beat, true) {}

    // For the lengths of voices: add() takes its position in beats, but the instruments take their
    // length in seconds. A bare number given to an instrument therefore does not follow the tempo.
    double seconds(double beats) const { return beats * m_Beat; }
    void add(double beat, const Voice& voice, double gain, double pan = 0)
    {
        m_Tape.add(seconds(beat), voice, gain, pan);
    }
    // All keys but the bass, from left to right or, with a `width` below 0, the other way.
    template<class Instrument>
    void chord(double beat, const Chord& keys, double length, double gain, double width, Instrument instrument)
    {
        // Starts at 1 to leave out the bass, which the pieces play themselves. A width of 0.3
        // spreads the four keys over -0.45, -0.15, 0.15 and 0.45.
        for (size_t i = 1; i < keys.size(); ++i)
            add(beat, instrument(keys[i], seconds(length)), gain, (double(i) - 2.5) * width);
    }
    template<class Instrument>
    void tune(double beat, int up, double gain, double pan, Instrument instrument,
              const std::vector<Note>& notes = TUNE)
    {
        // `up` is in semitones and is added before the instrument sees the key. Each note gets a
        // quarter of a second more than written, so that it runs into the next one.
        for (const Note& note : notes)
            add(beat + note.beat, instrument(note.key + up, seconds(note.length) + 0.25), gain, pan);
    }
    void save(const std::string& path, double room, double loud)
    {
        // The loudness is set after the room has been added, so that the echo counts.
        m_Tape.room(room, 2.2);
        m_Tape.loudness(loud);
        m_Tape.save(path);
    }

private:
    // Must stay above the tape: members are set up in this order, and the length of the tape is
    // computed from the beat.
    double m_Beat;
    Tape m_Tape;
};

// Home on the ship: calm, with room to think.
static void hub(const std::string& path)
{
    constexpr Chord CHORDS[] = {{38, 57, 61, 64, 66}, {35, 57, 62, 64, 66}, {31, 59, 62, 66, 69}, {33, 59, 62, 64, 66},
                                {38, 57, 61, 64, 66}, {30, 57, 61, 64, 69}, {31, 59, 62, 66, 69}, {31, 58, 62, 64, 67}};
    constexpr Chord MIDDLE[] = {{35, 59, 62, 66, 69}, {40, 59, 62, 64, 67}, {42, 57, 61, 64, 66}, {33, 57, 62, 64, 67},
                                {35, 57, 59, 62, 66}, {43, 55, 59, 62, 66}, {40, 59, 62, 64, 67}, {33, 57, 62, 64, 67}};
    constexpr int BARS = 32;
    Song song(66, BARS);
    // The seed is fixed. Every number drawn shifts those that follow, so one more or one fewer
    // call changes the rest of the piece.
    Random chance(7);
    for (int bar = 0; bar < BARS; ++bar) {
        const bool isMiddle = bar / 8 == 2;
        // Both tables need eight chords, one for each bar of a section. The middle one serves bars
        // 16 to 23.
        const Chord& chord = (isMiddle ? MIDDLE : CHORDS)[bar % 8];
        const double start = bar * 4;
        // The pad starts a little early and lasts longer than its bar, so that chords melt into
        // each other. In bar 0 that means beat -0.3, which leans on the tape being a loop.
        song.chord(start - 0.3, chord, 5.2, 0.2, 0.3, pad);
        song.add(start, bass(chord[0], song.seconds(2.6)), 0.15);
        // Every second bar adds the fifth, seven semitones above the bass.
        if (bar % 2) song.add(start + 2.5, bass(chord[0] + 7, song.seconds(1.2)), 0.1);
        // Single notes by chance, like drops of water.
        for (double beat = 0; beat < 4; beat += 0.5) {
            // One of the upper four keys, as it is or an octave higher. This counts on whole()
            // leaving out its upper end, since 5 would be past the chord.
            const int key = chord[size_t(chance.whole(1, 5))] + 12 * chance.whole(0, 2);
            const double loud = chance.real(0.05f, 0.16f);
            // Full beats get a note more often than half beats, 0.62 against 0.34. In the middle
            // section both shrink to 0.6 of that, about 0.37 and 0.2.
            if (chance.real(0, 1) < (beat == std::floor(beat) ? 0.62 : 0.34) * (isMiddle ? 0.6 : 1))
                song.add(start + beat, pluck(key, 1.4, 0.5), loud, chance.real(-0.6f, 0.6f));
        }
    }
    // The tune takes 16 beats, four bars, so its starts are multiples of 16: beat 64 is bar 16,
    // where the middle section begins and the answer takes over.
    song.tune(16, 0, 0.19, 0.15, glass);
    song.tune(48, 12, 0.13, -0.2, glass);
    song.tune(64, 0, 0.1, -0.15, reed, ANSWER);
    song.tune(80, 0, 0.2, 0.2, glass, ANSWER);
    // From bar 24 on the tune is heard in two octaves at once, each on its own side.
    song.tune(96, -12, 0.12, 0.1, strings);
    song.tune(96, 0, 0.15, -0.15, glass);
    song.save(path, 0.6, 0.1);
}

// The harbour city: many people, all on their way.
static void city(const std::string& path)
{
    constexpr Chord CHORDS[] = {{40, 55, 59, 62, 66}, {33, 55, 61, 64, 66}, {38, 57, 61, 64, 66}, {35, 57, 61, 62, 66},
                                {40, 55, 59, 62, 66}, {33, 55, 61, 64, 66}, {30, 57, 61, 64, 69}, {31, 57, 59, 62, 66}};
    constexpr int BARS = 24;
    Song song(104, BARS);
    Random chance(21);
    constexpr double MARIMBA[] = {0, 0.75, 1.5, 2, 2.75, 3.5};
    for (int bar = 0; bar < BARS; ++bar) {
        const Chord& chord = CHORDS[bar % 8];
        const double start = bar * 4;
        // Bars 8 to 15 thin out the marimba and the drum, just where the reed plays the tune
        // twice, at beats 32 and 48.
        const bool isQuiet = bar / 8 == 1;
        int place = 1 + bar % 2;
        for (double beat : MARIMBA) {
            // The remainder by 4 plus 1 keeps the index within the upper keys: place 1 takes key
            // 2, and the second voice, two places on, takes key 4. The two are therefore never the
            // same key.
            song.add(start + beat, pluck(chord[size_t(1 + place % 4)] + 12, 0.5, 0.36), 0.3, place % 2 ? 0.35 : -0.25);
            if (!isQuiet && beat != 2)
                song.add(start + beat, pluck(chord[size_t(1 + (place + 2) % 4)] + 12, 0.4, 0.34), 0.16,
                         place % 2 ? -0.5 : 0.5);
            // A random step that keeps the pattern from repeating. A step of 4 would land on the
            // same key again.
            place += chance.whole(1, 4);
        }
        // The first entry is spelled out as a tuple so that the compiler can find the type of the
        // list; the others are converted to it. The second number is added to the bass, 7 for the
        // fifth and 12 for the octave.
        for (auto [beat, up, loud] : {std::tuple{0.0, 0, 0.24}, {1.5, 0, 0.17}, {2.0, 7, 0.18}, {3.25, 12, 0.15}})
            song.add(start + beat, bass(chord[0] + up, 0.4), loud);
        song.add(start, drum(38, 0.22, 0.2), 0.26);
        if (!isQuiet) song.add(start + 2.5, drum(38, 0.22, 0.2), 0.2);
        for (double beat : {1.0, 3.0}) song.add(start + beat, struck(76, 0.09, {1, 1.8, 2.6}, 0.7), 0.12, 0.2);
        // The half beats come 0.03 beats late and twice as loud, which gives the rhythm its swing.
        for (int i = 0; i < 8; ++i)
            song.add(start + i * 0.5 + (i % 2 ? 0.03 : 0), noise(0.05, 5000, 12000, 0.012), i % 2 ? 0.2 : 0.1, -0.3);
        if (bar % 2 == 0) song.chord(start, chord, 4.6, 0.06, 0.3, pad);
    }
    song.tune(32, 0, 0.2, 0.1, reed);
    song.tune(48, 0, 0.16, 0.1, reed);
    song.tune(80, 0, 0.1, -0.15, glass);
    song.save(path, 0.32, 0.115);
}

// For most stages by day: steady drums, running strings, and the tune.
static void road(const std::string& path)
{
    constexpr Chord CHORDS[] = {{38, 57, 62, 64, 69}, {36, 55, 60, 64, 67}, {31, 59, 62, 67, 69}, {33, 57, 60, 64, 69},
                                {38, 57, 62, 64, 69}, {36, 55, 60, 64, 67}, {34, 58, 62, 65, 70}, {33, 57, 61, 64, 69}};
    constexpr Chord MIDDLE[] = {{35, 57, 62, 66, 69}, {43, 55, 62, 67, 71}, {42, 57, 61, 64, 69}, {33, 57, 61, 64, 69},
                                {40, 55, 62, 67, 71}, {43, 55, 62, 67, 71}, {33, 57, 62, 64, 69}, {33, 55, 61, 64, 69}};
    constexpr int BARS = 48;
    Song song(122, BARS);
    Random chance(33);
    // Places in the chord, not keys. 0, the bass, does not occur here because it has its own line
    // below.
    constexpr int RUN[] = {1, 3, 2, 4, 1, 3, 4, 2};
    for (int bar = 0; bar < BARS; ++bar) {
        // The steps alone, the tune, and both with more behind them; a rest, the answer, and all of it once more.
        const int part = bar / 8;
        const bool isRest = part == 3, isFull = part == 2 || part == 5;
        // The rest and the answer after it, bars 24 to 39, have their own chords.
        const Chord& chord = (part == 3 || part == 4 ? MIDDLE : CHORDS)[bar % 8];
        const double start = bar * 4;
        for (int i = 0; i < 8; ++i)
            song.add(start + i * 0.5, pluck(chord[size_t(RUN[i])] + (i == 5 ? 12 : 0), 0.32, 0.42), i % 4 ? 0.15 : 0.24,
                     i % 2 ? 0.4 : -0.3);
        for (auto [beat, up, loud] : {std::tuple{0.0, 0, 0.22}, {1.5, 0, 0.15}, {2.5, 7, 0.16}, {3.0, 0, 0.17}})
            song.add(start + beat, bass(chord[0] + up, 0.28), loud, 0.05);
        // In the rest just the first beat of the drum remains and the noise on 1 and 3 is silent,
        // while strings and plucked notes go on.
        for (double beat : {0.0, 1.75, 2.0})
            if (!isRest || beat == 0) song.add(start + beat, drum(36, 0.26, 0.25), beat == 0 ? 0.34 : 0.22, -0.1);
        for (double beat : {1.0, 3.0})
            if (!isRest) song.add(start + beat, noise(0.12, 900, 6000, 0.03), 0.22, 0.15);
        // A roll at the end of every fourth bar: four drums from beat 3 to 3.75, falling from key
        // 43 to 37, growing louder and moving from left to right.
        if (bar % 4 == 3)
            for (int i = 0; i < 4; ++i)
                song.add(start + 3 + i * 0.25, drum(43 - i * 2, 0.2, 0.4), 0.2 + i * 0.04, i * 0.3 - 0.45);
        for (int i = 0; i < 8; ++i)
            song.add(start + i * 0.5 + 0.25, noise(0.04, 6000, 13000, 0.01), chance.real(0.05f, 0.1f), 0.4);
        song.chord(start, chord, 3.8, isFull || isRest ? 0.08 : 0.045, 0.35, strings);
    }
    // Beat 32 is bar 8, the start of the second part. The starts of the tunes have to be moved
    // along if the parts above change.
    song.tune(32, 0, 0.17, -0.1, reed);
    // Over the B flat the tune has one, too.
    song.tune(48, 0, 0.15, 0.15, [](double key, double length) { return reed(key == 71 ? 70 : key, length); });
    song.tune(72, 0, 0.14, -0.15, strings);
    song.tune(96, 0, 0.22, 0.15, glass, ANSWER);
    song.tune(112, -12, 0.18, -0.15, strings, ANSWER);
    song.tune(128, 0, 0.15, 0.1, reed, ANSWER);
    song.tune(144, 0, 0.25, -0.1, brass, ANSWER);
    // The last eight bars: the answer has just ended in bar 39, and the tune returns in brass with
    // strings an octave above.
    song.tune(160, 0, 0.25, 0.1, brass);
    song.tune(160, 12, 0.07, -0.2, strings);
    song.save(path, 0.28, 0.115);
}

// For stages at night: the same tune in minor, slower and on glass.
static void dark(const std::string& path)
{
    constexpr Chord CHORDS[] = {{38, 57, 62, 65, 69}, {34, 57, 62, 65, 70}, {31, 58, 62, 65, 67}, {33, 57, 61, 64, 67}};
    // Indices into the four chords. Twenty entries of two bars each cover exactly the 40 bars; a
    // longer song needs more of them.
    constexpr int ORDER[] = {0, 1, 2, 3, 0, 1, 2, 3, 2, 0, 1, 3, 2, 0, 1, 3, 0, 1, 2, 3}; // two bars each
    constexpr int BARS = 40;
    Song song(100, BARS);
    Random chance(45);
    for (int bar = 0; bar < BARS; ++bar) {
        const Chord& chord = CHORDS[ORDER[bar / 2]];
        const bool isRest = bar / 8 == 2;
        const double start = bar * 4;
        // In the rest the step of 4 leaves two bass notes a bar, at beats 0 and 2. Otherwise there
        // are eight, the seventh an octave higher.
        for (int i = 0; i < 8; i += isRest ? 4 : 1)
            song.add(start + i * 0.5, bass(chord[0] + (i == 6 ? 12 : 0), 0.2), i % 4 ? 0.09 : 0.18, 0.05);
        for (double beat : {0.0, 0.75, 2.5})
            if (!isRest || beat == 0) song.add(start + beat, drum(33, 0.34, 0.2), beat == 0 ? 0.36 : 0.2, -0.1);
        if (!isRest) song.add(start + 2, struck(57, 0.5, {1, 1.8, 2.6}, 0.6), 0.12, 0.3);
        // Played every second bar, as the chords change no faster. With 8.6 beats it covers both
        // bars and overlaps the next chord.
        if (bar % 2 == 0) song.chord(start - 0.2, chord, 8.6, 0.13, 0.3, pad);
        for (double beat = 0.5; beat < 4; beat += 1)
            if (chance.real(0, 1) < 0.6f)
                song.add(start + beat, pluck(chord[size_t(chance.whole(1, 5))] + 12, 0.9, 0.4),
                         chance.real(0.06f, 0.14f), chance.real(-0.6f, 0.6f));
    }
    // The octave is added before inMinor() looks at the key, which does no harm as it looks at the
    // remainder by 12: 78 + 12 = 90 still becomes 89.
    song.tune(32, 12, 0.14, -0.15, inMinor(glass));
    song.tune(80, 0, 0.16, 0.15, inMinor(glass), ANSWER);
    song.tune(112, 0, 0.1, -0.1, inMinor(reed), ANSWER);
    song.tune(128, 12, 0.16, -0.15, inMinor(glass));
    song.save(path, 0.5, 0.11);
}

// For fights against a boss.
static void boss(const std::string& path)
{
    constexpr Chord CHORDS[] = {{38, 57, 62, 65, 69}, {38, 57, 62, 65, 69}, {34, 58, 62, 65, 70}, {36, 55, 60, 64, 67},
                                {38, 57, 62, 65, 69}, {41, 57, 60, 65, 69}, {31, 58, 62, 67, 70}, {33, 57, 61, 64, 69}};
    constexpr Chord MIDDLE[] = {{38, 57, 62, 65, 69}, {31, 58, 62, 67, 74}, {33, 57, 60, 64, 69}, {33, 57, 64, 69, 73},
                                {34, 58, 62, 65, 70}, {41, 57, 60, 65, 72}, {31, 55, 62, 67, 70}, {33, 55, 61, 64, 69}};
    constexpr int BARS = 56;
    Song song(138, BARS);
    // Semitones above the bass, one for each quarter of a beat. A 3 stands for the third of the
    // chord and is replaced by third(), so over a major chord it becomes 4.
    constexpr int RUN[] = {0, 0, 12, 0, 0, 7, 0, 3, 0, 0, 12, 0, 12, 7, 3, 0};
    for (int bar = 0; bar < BARS; ++bar) {
        // All in, the tune, a rest, and everything; the answer, another rest, and everything again.
        const int part = bar / 8;
        const bool isRest = part == 2 || part == 5;
        const Chord& chord = (part == 4 || part == 5 ? MIDDLE : CHORDS)[bar % 8];
        const double start = bar * 4;
        // The rest keeps the four full beats of the bass and drops the notes between them.
        for (int i = 0; i < 16; ++i)
            if (!isRest || i % 4 == 0)
                song.add(start + i * 0.25, bass(chord[0] + (RUN[i] == 3 ? third(chord) : RUN[i]), 0.13),
                         i % 4 ? 0.11 : 0.18, 0.05);
        song.chord(start, chord, isRest ? 4.2 : 3.4, isRest ? 0.14 : 0.08, 0.35, strings);
        // The other branch belongs to the rests: in their odd bars four drums climb from beat 2 to
        // 3.5, gaining from 0.3 to 0.51, and push into the next bar.
        if (!isRest) {
            for (double beat : {0.0, 1.5, 2.0, 3.5})
                song.add(start + beat, drum(33, 0.3, 0.3), beat == 0 ? 0.42 : 0.27, -0.1);
            for (double beat : {1.0, 3.0}) {
                song.add(start + beat, noise(0.16, 600, 6500, 0.04), 0.34, 0.1);
                song.add(start + beat, drum(45, 0.18, 0.5), 0.34, 0.2);
            }
            for (int i = 0; i < 8; ++i) song.add(start + i * 0.5 + 0.25, noise(0.04, 6000, 13000, 0.01), 0.12, 0.4);
        } else if (bar % 2)
            for (int i = 0; i < 4; ++i)
                song.add(start + 2 + i * 0.5, drum(38 + i * 2, 0.3, 0.2), 0.3 + i * 0.07, i * 0.3 - 0.5);
        if (bar % 4 == 0 && !isRest) song.add(start, struck(50, 1.6, {1, 1.51, 2.37, 3.1, 4.2}, 0.8), 0.22, -0.4);
        // Brass stabs on three keys of the chord, leaving out the bass and the top key.
        if (bar % 2 == 0 && !isRest)
            for (int i = 1; i < 4; ++i) song.add(start, brass(chord[size_t(i)], 0.32), 0.13, 0.2);
    }
    // Pairs 16 beats apart play the tune twice and so fill eight bars: from bar 8, from bar 24 and
    // from bar 48. The two rests get the glass instead, at beats 64 and 160.
    for (int beat : {32, 48, 96, 112, 192, 208}) song.tune(beat, -12, 0.2, -0.1, inMinor(brass));
    song.tune(64, 12, 0.1, -0.2, inMinor(glass));
    song.tune(128, 0, 0.2, 0.15, inMinor(strings), ANSWER);
    song.tune(160, 12, 0.13, 0.2, inMinor(glass), ANSWER);
    song.tune(208, 0, 0.14, 0.2, inMinor(strings));
    song.save(path, 0.26, 0.127);
}

// For bosses at night and far out: the tune as it always was, but over B minor, and the drums limp.
static void hush(const std::string& path)
{
    constexpr Chord CHORDS[] = {{35, 59, 62, 66, 71}, {42, 57, 61, 66, 73}, {40, 55, 59, 64, 67}, {38, 57, 62, 66, 69},
                                {35, 59, 62, 66, 71}, {43, 59, 62, 67, 71}, {42, 57, 64, 69, 73}, {42, 58, 64, 66, 73}};
    constexpr Chord MIDDLE[] = {{43, 59, 62, 67, 71}, {45, 57, 61, 64, 69}, {35, 59, 62, 66, 71}, {38, 57, 62, 66, 69},
                                {40, 55, 59, 64, 71}, {43, 55, 59, 62, 67}, {42, 61, 64, 66, 71}, {42, 61, 64, 66, 70}};
    constexpr int BARS = 48;
    Song song(116, BARS);
    for (int bar = 0; bar < BARS; ++bar) {
        // The steps, the tune, and more of it; a rest, a march, and everything.
        const int part = bar / 8;
        const bool isRest = part == 3, isFull = part == 2 || part == 5;
        const Chord& chord = (part == 3 || part == 4 ? MIDDLE : CHORDS)[bar % 8];
        const double start = bar * 4;
        // The last note of the figure is the third of the chord at hand, so it turns major or
        // minor with it. In the rest the notes on 0 and 1.5 remain.
        for (auto [beat, up] : {std::tuple{0.0, 0}, {0.75, 0}, {1.5, 12}, {2.0, 0}, {2.75, 7}, {3.5, third(chord)}})
            if (!isRest || beat == 0 || beat == 1.5)
                song.add(start + beat, bass(chord[0] + up, 0.3), beat == 0 ? 0.19 : 0.14, -0.05);
        // The negative width puts the lowest of the four keys on the right.
        song.chord(start, chord, 4.1, isFull ? 0.11 : 0.08, -0.35, strings);
        song.add(start, drum(31, 0.4, 0.3), 0.42, 0.1);
        song.add(start + 0.75, drum(31, 0.3, 0.2), 0.26, 0.1);
        // A clock that somebody stops.
        for (int i = 0; i < (bar % 4 == 3 ? 5 : 8); ++i)
            song.add(start + i * 0.5, struck(86, 0.08, {1, 1.8, 2.6}, 0.6), i % 2 ? 0.05 : 0.09, i % 2 ? 0.5 : -0.5);
        // What stands above goes on through the rest: strings, the two low drums and the clock.
        // What follows is left out there.
        if (isRest) continue;
        song.add(start + 2, noise(0.2, 500, 6000, 0.05), 0.36, -0.1);
        song.add(start + 2, drum(43, 0.25, 0.5), 0.36, -0.2);
        song.add(start + 2.75, drum(31, 0.3, 0.2), 0.26, 0.1);
        // The rest has already been skipped, so this means the last two parts. The drum is tuned
        // by its beat: 45 on 1.5 and 41 on 3.5.
        if (part > 3)
            for (double beat : {1.5, 3.5}) song.add(start + beat, drum(48 - beat * 2, 0.2, 0.4), 0.24, 0.4);
    }
    song.tune(32, -12, 0.2, -0.1, brass);
    song.tune(48, 0, 0.15, 0.15, reed, ANSWER);
    song.tune(64, 0, 0.16, 0.15, strings);
    song.tune(80, -12, 0.2, -0.1, brass, ANSWER);
    song.tune(96, 12, 0.13, 0.2, glass);
    song.tune(112, 0, 0.14, -0.2, glass, ANSWER);
    song.tune(128, -12, 0.17, 0.1, reed);
    song.tune(160, -12, 0.2, -0.1, brass);
    // The strings double the brass an octave higher for the last eight bars, until the answer
    // takes over at beat 176.
    song.tune(160, 0, 0.12, 0.2, strings);
    song.tune(176, 0, 0.25, -0.1, brass, ANSWER);
    song.save(path, 0.35, 0.127);
}

// After a victory: the whole tune, then quieter while the player looks at the rewards.
static void victory(const std::string& path)
{
    constexpr Chord CHORDS[] = {{38, 57, 62, 66, 69}, {31, 59, 62, 67, 71}, {33, 57, 61, 64, 69}, {38, 57, 62, 66, 69},
                                {35, 59, 62, 66, 71}, {31, 59, 62, 67, 71}, {33, 57, 62, 64, 69}, {33, 57, 61, 64, 69}};
    constexpr int BARS = 16;
    Song song(96, BARS);
    for (int bar = 0; bar < BARS; ++bar) {
        const Chord& chord = CHORDS[bar % 8];
        const double start = bar * 4;
        const bool isFull = bar < 8;
        // Strings and pad play the same keys with opposite widths, so what one has on the left the
        // other has on the right. The strings drop to half after bar 7.
        song.chord(start, chord, 4.2, isFull ? 0.1 : 0.05, -0.3, strings);
        song.chord(start - 0.2, chord, 4.8, 0.1, 0.3, pad);
        song.add(start, bass(chord[0], song.seconds(1.6)), 0.2);
        song.add(start + 2, bass(chord[0] + 7, song.seconds(1.4)), 0.14);
        if (isFull)
            for (double beat : {0.0, 2.0, 3.5})
                song.add(start + beat, drum(36, 0.3, 0.2), beat == 0 ? 0.3 : 0.18, -0.1);
        // Multiplying by 3 before the remainder walks down from the top: the keys 1, 4, 3, 2, then
        // the same again.
        for (int i = 0; i < 8; ++i)
            song.add(start + i * 0.5, pluck(chord[size_t(1 + i * 3 % 4)] + 12, 0.9, 0.45), isFull ? 0.12 : 0.09,
                     i % 2 ? 0.4 : -0.4);
    }
    song.tune(0, 0, 0.22, -0.1, brass);
    song.tune(16, 0, 0.16, 0.1, brass);
    song.tune(16, 12, 0.1, 0.2, glass);
    // Bar 10, in the quiet half, which has no drum: one last time the tune, on glass alone.
    song.tune(40, 0, 0.12, -0.2, glass);
    song.save(path, 0.5, 0.115);
}

// For the title screen.
static void title(const std::string& path)
{
    constexpr Chord CHORDS[] = {{38, 57, 62, 66, 69}, {36, 57, 60, 64, 67}, {31, 59, 62, 66, 69}, {38, 57, 62, 64, 69},
                                {35, 57, 62, 66, 69}, {31, 59, 62, 66, 69}, {28, 55, 59, 62, 66}, {33, 57, 61, 64, 67}};
    constexpr int BARS = 16;
    Song song(72, BARS);
    for (int bar = 0; bar < BARS; ++bar) {
        const Chord& chord = CHORDS[bar % 8];
        const double start = bar * 4;
        const bool isFull = bar >= 8;
        // Five beats on a bar of four, so each pad still sounds for one beat under the next.
        song.chord(start - 0.2, chord, 5, 0.15, 0.3, pad);
        if (isFull) song.chord(start, chord, 4.1, 0.08, -0.3, strings);
        song.add(start, bass(chord[0], song.seconds(3.4)), 0.15);
        if (isFull) song.add(start, drum(31, 0.6, 0.1), 0.22);
        // The 1 added to these places skips the bass: the keys played are 1, 3, 2, 4, 3, 2, 4, 3.
        for (int i = 0; i < 8; ++i)
            song.add(start + i * 0.5,
                     pluck(chord[size_t(1 + std::array{0, 2, 1, 3, 2, 1, 3, 2}[size_t(i)])] + 12, 1.2, 0.5),
                     isFull ? 0.13 : 0.09, i % 2 ? 0.4 : -0.4);
    }
    song.tune(0, 0, 0.16, 0, glass);
    song.tune(16, 0, 0.12, 0, reed);
    // Beat 32 is bar 8, where strings, drum and louder plucked notes join in.
    song.tune(32, 0, 0.2, -0.1, strings);
    song.tune(32, 12, 0.09, 0.2, glass);
    song.tune(48, 0, 0.2, -0.1, brass);
    song.save(path, 0.55, 0.11);
}

void makeMusic(const std::string& folder)
{
    const std::pair<const char*, void (*)(const std::string&)> PIECES[] = {
        {"Title", title}, {"Hub", hub},   {"City", city}, {"Road", road},
        {"Dark", dark},   {"Boss", boss}, {"Hush", hush}, {"Victory", victory}};
    // The pieces run side by side, so they must not share anything that changes. Each has its own
    // Song and its own Random; the tunes are constant.
    std::vector<std::future<void>> recordings; // all at once, they take long
    // The launch policy demands a thread for each piece; the default could put the work off until
    // get(). async() keeps its own copy of the path, so the temporary string may go.
    for (auto [name, piece] : PIECES)
        recordings.push_back(std::async(std::launch::async, piece, folder + "/" + name + ".ogg"));
    // Waits for each piece and passes on an exception from it. If one throws, the vector's
    // destructor still waits for the others before the error reaches the caller.
    for (std::future<void>& recording : recordings) recording.get();
}
