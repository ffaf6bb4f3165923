#pragma once
#include "engine/math/random.h"

#include <array>
#include <string>
#include <vector>

// The instruments of this game and the tape they are recorded on. Everything is worked out from numbers, so that the
// same source gives the same sounds.

inline constexpr int RATE = 44100;

using Voice = std::vector<float>; // one channel

// The height of a key on a piano: 60 is the middle C, 69 the A of 440 Hz.
double pitch(double key);

// ---- instruments; lengths in seconds
Voice pad(double key, double length);                  // many soft strings far away
Voice strings(double key, double length);              // nearer, with an edge
Voice pluck(double key, double length, double bright); // a string or a wooden bar
Voice glass(double key, double length);                // a small bell
Voice reed(double key, double length);                 // sings
Voice bass(double key, double length);
Voice brass(double key, double length);
Voice drum(double key, double length, double knock);               // `knock`: how loud the stick is
Voice noise(double length, double low, double high, double decay); // between two frequencies in Hz
Voice rising(double from, double to, double length);               // a tone that slides, by keys

// Something solid that rings: partials as multiples of its lowest, each shorter than the one before.
Voice struck(double key, double length, std::initializer_list<double> partials, double hard);

// Fades in and out, in seconds, so that nothing clicks.
Voice shaped(Voice voice, double attack, double release);
Voice lowpass(Voice voice, double hertz);

class Tape {
public:
    // With `loops` what still sounds at the end goes on at the beginning.
    explicit Tape(double seconds, bool loops = false);

    void add(double at, const Voice& voice, double gain, double pan = 0); // -1 is left, 1 right
    // Adds the echo of a room: how loud it is, and how long it rings.
    void room(double amount, double seconds);
    // Sets the loudest sample to `peak`, and fades out the last moment, so that it doesn't click.
    void level(double peak);
    // For loops, instead of level(): sets the average loudness, and softens peaks that are too loud for it.
    void loudness(double average);
    void save(const std::string& path) const; // as Ogg

private:
    std::vector<float> m_Left, m_Right;
    bool m_Loops;
};
