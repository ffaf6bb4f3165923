// Quiet background sounds of the places, in loops.
#include "sounds.h"
#include "synth.h"

static constexpr double LENGTH = 18;

// Gusts that come and go, one into the other.
static void blow(Tape& tape, Random& luck, double low, double high, double gain)
{
    // Nine gusts start 2.2 seconds apart and last 4 to 6, so each begins before the last has
    // ended. The one at 17.6 runs over the end and add() carries it round.
    for (double at = 0; at < LENGTH; at += 2.2) {
        const double length = 4 + 2 * luck.real(0, 1), reach = 0.7 + 0.6 * luck.real(0, 1);
        tape.add(at, shaped(noise(length, low * reach, high * reach, length * 4), length * 0.45, length * 0.5),
                 gain * (0.6 + 0.6 * luck.real(0, 1)), luck.real(0, 1) * 1.4 - 0.7);
    }
}

static void save(Tape& tape, const std::string& path)
{
    // The echoes go in first, since they add to the average that loudness() measures.
    tape.room(0.3, 1.6);
    tape.loudness(0.05);
    tape.save(path);
}

void makePlaceSounds(const std::string& folder)
{
    // The tapes draw from this one generator in turn, so another draw in an early tape changes
    // those after it.
    Random luck(5);
    Tape wind(LENGTH, true);
    blow(wind, luck, 180, 700, 0.8);
    blow(wind, luck, 900, 1700, 0.12);
    save(wind, folder + "/AirWind.ogg");

    Tape cold(LENGTH, true);
    blow(cold, luck, 350, 1100, 0.7);
    blow(cold, luck, 1800, 2600, 0.16);
    save(cold, folder + "/AirCold.ogg");

    // Water against a quay, and a buoy now and then.
    Tape water(LENGTH, true);
    blow(water, luck, 90, 380, 0.5);
    // noise() seeds itself from its arguments, so each wave is the same splash at another time,
    // loudness and side.
    for (double at = 0; at < LENGTH; at += 1.5 + 0.5 * luck.real(0, 1))
        water.add(at, shaped(noise(1.6, 300, 1300, 1.2), 0.5, 0.9), 0.3 + 0.2 * luck.real(0, 1), luck.real(0, 1) - 0.5);
    for (double at : {3.1, 4.4, 12.6}) water.add(at, struck(69, 2.5, {1, 2.4, 3.9}, 0.2), 0.07, 0.6);
    save(water, folder + "/AirWater.ogg");

    // Crickets in the rice.
    Tape field(LENGTH, true);
    blow(field, luck, 250, 800, 0.4);
    // A group of five takes 0.27 seconds and starts before 17, so the seam of the loop splits
    // none.
    for (double at = 0.4; at < LENGTH - 1; at += 1.3 + 1.6 * luck.real(0, 1)) {
        const double key = 103 + 3 * luck.real(0, 1), pan = luck.real(0, 1) * 1.6 - 0.8;
        for (int i = 0; i < 5; ++i) field.add(at + i * 0.055, glass(key, 0.05), 0.05, pan);
    }
    save(field, folder + "/AirField.ogg");

    // Hulls that cool down, far from everything.
    Tape hull(LENGTH, true);
    // Pads of 7 seconds overlap by 2.5, and the last, begun at 13.5, wraps as far into the start.
    for (double at = 0; at < LENGTH; at += 4.5) hull.add(at, pad(at < 9 ? 33 : 31, 7), 0.5, luck.real(0, 1) - 0.5);
    for (double at : {2.7, 7.9, 13.3})
        hull.add(at, struck(40 + 5 * luck.real(0, 1), 3.5, {1, 1.7, 2.9, 4.3}, 0.3), 0.12, luck.real(0, 1) * 1.6 - 0.8);
    save(hull, folder + "/AirHull.ogg");

    // It closes in, as long as a white-out lasts.
    Tape storm(14);
    // This tape doesn't loop: the last gust starts at 9 and ends at 13.8, so nothing is cut off.
    for (double at = 0; at <= 9; at += 1.5) {
        const double reach = 0.8 + 0.5 * luck.real(0, 1), pan = luck.real(0, 1) - 0.5;
        storm.add(at, shaped(noise(4.8, 260 * reach, 1500 * reach, 20), 1.8, 2.6), 0.8, pan);
        storm.add(at, shaped(noise(4.8, 1900 * reach, 3000 * reach, 20), 2, 2.6), 0.2, -pan);
    }
    storm.loudness(0.07);
    storm.save(folder + "/AirStorm.ogg");
}
