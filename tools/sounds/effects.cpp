// Sounds of the interface and of battles.
#include "sounds.h"
#include "synth.h"

// All buttons sound with notes of one chord, so that quick presses fit together: D, F sharp, A, C sharp, E.
static constexpr double D = 74, FIS = 78, A = 81, CIS = 85, E = 88;

// One click out of three layers that start together: the plucked note, a faint glass tone an
// octave higher, and 12 milliseconds of noise for the touch of the finger.
static void add(Tape& tape, double at, double key, double gain, double pan = 0)
{
    tape.add(at, pluck(key, 0.28, 0.42), gain, pan);
    tape.add(at, glass(key + 12, 0.2), gain * 0.12, pan);
    tape.add(at, noise(0.012, 1500, 7000, 0.004), gain * 0.25, pan);
}

// Soft clicks, one after the other.
static void press(const std::string& path, double length, std::initializer_list<std::pair<double, double>> keys,
                  double loud = 0.34)
{
    // Each pair in `keys` is a time in seconds and a key. The room comes before the level, so the
    // level is set on the sound with its echo.
    Tape tape(length);
    for (auto [at, key] : keys) add(tape, at, key, 1);
    tape.room(0.16, 0.25);
    tape.level(loud);
    tape.save(path);
}

void makeInterfaceSounds(const std::string& folder)
{
    press(folder + "/Click.ogg", 0.3, {{0, A}});
    // Falls from 78 to 74, where Open climbs through 74, 81 and 88.
    press(folder + "/Cancel.ogg", 0.32, {{0, FIS}, {0.045, D}});
    press(folder + "/Switch.ogg", 0.28, {{0, E}}, 0.26);
    press(folder + "/Open.ogg", 0.42, {{0, D}, {0.05, A}, {0.1, E}}, 0.3);
    press(folder + "/Notice.ogg", 0.6, {{0, FIS}, {0.12, CIS}});
    // The same low key twice, 62, an octave below the other buttons' D.
    press(folder + "/Refuse.ogg", 0.34, {{0, D - 12}, {0.08, D - 12}});
    press(folder + "/Tick.ogg", 0.14, {{0, CIS}}, 0.16);

    // A reward.
    Tape reward(1.5);
    // Five notes from left to right, pan -0.4 to 0.4, the last at 0.3 seconds. The pad comes in
    // just after it.
    for (int i = 0; i < 5; ++i)
        reward.add(i * 0.075, glass(std::array{D, FIS, A, CIS, E}[size_t(i)], 1.1), 0.5, i * 0.2 - 0.4);
    reward.add(0.38, pad(62, 1.1), 0.3);
    reward.room(0.4, 1.0);
    reward.level(0.42);
    reward.save(folder + "/Reward.ogg");

    // A defeat: four falling notes, then a low chord.
    Tape defeat(2.6);
    for (int i = 0; i < 4; ++i)
        defeat.add(i * 0.22, pluck(std::array{69.0, 66.0, 62.0, 57.0}[size_t(i)], 1.0, 0.5), 0.6, 0.2 - i * 0.1);
    // 0.88 is where a fifth note would fall, four steps of 0.22, so the chord and the drum land in
    // time. The keys are D, F and A, a minor chord, while the notes before it still had F sharp.
    for (double key : {50.0, 53.0, 57.0}) defeat.add(0.88, strings(key, 1.6), 0.28);
    defeat.add(0.88, drum(31, 0.5, 0.3), 0.5);
    defeat.room(0.4, 1.2);
    defeat.level(0.44);
    defeat.save(folder + "/Defeat.ogg");

    Tape level(2.2);
    // Eight notes 0.06 apart, swinging between left and right. The chord and the glass at 0.48
    // take the place of a ninth.
    for (int i = 0; i < 8; ++i)
        level.add(i * 0.06, pluck(std::array{50.0, 57.0, 62.0, 66.0, 69.0, 74.0, 78.0, 81.0}[size_t(i)], 0.8, 0.6), 0.5,
                  i % 2 * 0.5 - 0.25);
    for (double key : {62.0, 66.0, 69.0, 76.0}) level.add(0.48, strings(key, 1.5), 0.3);
    level.add(0.48, glass(86, 1.5), 0.4);
    level.room(0.4, 1.2);
    level.level(0.46);
    level.save(folder + "/LevelUp.ogg");

    // Something gets a little better, as long as the light that runs over it. Quick presses begin it again and again.
    Tape upgrade(0.9);
    // The run climbs 62, 69, 74, 78 and ends at 0.165 seconds; the glass at 0.2 sets the D above
    // it, 86.
    for (int i = 0; i < 4; ++i)
        upgrade.add(i * 0.055, pluck(std::array{D - 12, A - 12, D, FIS}[size_t(i)], 0.6, 0.6), 0.5, i * 0.2 - 0.3);
    upgrade.add(0.2, glass(D + 12, 0.65), 0.4);
    upgrade.room(0.3, 0.5);
    upgrade.level(0.4);
    upgrade.save(folder + "/Upgrade.ogg");

    // Eggs: the crane brings them and they tremble; then each opens with one deep hit, and the better it is, the more
    // rings after it.
    Tape crane(3.8);
    crane.add(0, shaped(noise(1.7, 70, 480, 5), 0.3, 0.5), 0.7);
    crane.add(0, rising(38, 31, 1.5), 0.16);
    // The drum and the struck metal share one time, so that they are heard as a single blow when
    // the load is set down.
    crane.add(1.42, drum(34, 0.5, 0.4), 0.8);
    crane.add(1.42, struck(55, 0.4, {1, 1.51, 2.37, 3.08}, 0.5), 0.14);
    // The trembling: nine taps from 2.7 to 3.5 seconds, each a key higher than the last and
    // louder, from 0.05 to 0.194.
    for (int i = 0; i < 9; ++i)
        crane.add(2.7 + i * 0.1, struck(62 + i, 0.1, {1, 1.6, 2.3}, 0.5), 0.05 + i * 0.018, i % 2 * 0.6 - 0.3);
    crane.add(2.5, shaped(strings(50, 1.2), 0.9, 0.2), 0.2);
    crane.room(0.3, 0.8);
    crane.level(0.4);
    crane.save(folder + "/EggCrane.ogg");
    // Before a rare one appears: a heart beats faster and faster, and a chord swells.
    Tape breath(2.2);
    // The beats come in pairs, and both the gap within a pair and the pause after it shrink: 0.18
    // and 0.44 at first, 0.1 within the last. The gain grows with the time, from 0.4 to 0.88.
    for (double at : {0.0, 0.18, 0.62, 0.78, 1.14, 1.27, 1.5, 1.6}) breath.add(at, drum(30, 0.3, 0.35), 0.4 + at * 0.3);
    for (double key : {50.0, 57.0, 64.0}) breath.add(0.1, shaped(strings(key, 1.7), 1.5, 0.15), 0.26);
    breath.add(0.5, shaped(noise(1.25, 600, 5000, 5), 1.1, 0.1), 0.16);
    breath.room(0.3, 0.8);
    breath.level(0.4);
    breath.save(folder + "/EggBreath.ogg");
    // The order is that of `grade`, which picks the name, the length and the number of rings.
    const char* const EGGS[] = {"EggPlain", "EggFine", "EggGreat"};
    for (int grade = 0; grade < 3; ++grade) {
        Tape egg(1.2 + grade * 0.8);
        egg.add(0, drum(31, 0.6, 0.5), 1);
        egg.add(0, noise(0.2, 400, 5000, 0.04), 0.4);
        // 2, 5 or 8 rings. The best grade uses up all eight keys of the array, so a further grade
        // needs more keys, or the index runs past the end.
        for (int i = 0; i < 2 + grade * 3; ++i)
            egg.add(0.08 + i * 0.07,
                    glass(std::array{D, A, E, FIS + 12, A + 12, CIS + 12, E + 12, D + 24}[size_t(i)], 0.9), 0.3,
                    i % 2 * 0.6 - 0.3);
        // Only the best egg gets a chord under its rings, D major with an added low A.
        if (grade == 2)
            for (double key : {50.0, 57.0, 62.0, 66.0, 69.0}) egg.add(0.1, strings(key, 1.8), 0.22);
        egg.room(0.35, 1);
        egg.level(0.38 + grade * 0.05);
        egg.save(folder + "/" + EGGS[grade] + ".ogg");
    }
}

// ---- battles: dry and mechanical, with a deep body; each school has its own material

static Voice flutter(double length, double beats)
{
    // Noise cut into beats, like a sheet in the wind. `beats` counts them per second, as the
    // absolute value gives the sine one bump for each half turn: 42 beats over 0.3 seconds make
    // about 12.6.
    Voice voice = noise(length, 900, 6500, length * 0.35);
    for (size_t i = 0; i < voice.size(); ++i) {
        const double phase = double(i) / RATE * beats;
        // The factor stays between 0.35 and 1, so the noise dips between beats but does not stop.
        voice[i] *= float(0.35 + 0.65 * std::abs(std::sin(phase * 3.14159)));
    }
    return voice;
}

// The deep part that most blows share. A lower key makes a heavier blow: 26 for the explosion, 43
// for a spark. It takes no pan, so the low end is not moved aside even where a step is.
static void body(Tape& tape, double at, double gain, double key = 33) { tape.add(at, drum(key, 0.32, 0.4), gain); }

// The common end of the battle sounds, with a much shorter room than the rewards have. The level
// must follow the room to take its echo into account.
static void finish(Tape& tape, const std::string& path, double loud)
{
    tape.room(0.14, 0.4);
    tape.level(loud);
    tape.save(path);
}

// `number` runs from 1 to 3 and makes variants of the same hit. Here the body goes from 39 to 41
// and the flutter from 51 to 69 beats a second.
static void paper(const std::string& folder, int number)
{
    Tape hit(0.5);
    body(hit, 0, 0.6, 38 + number);
    hit.add(0, flutter(0.3, 42 + number * 9), 1.0, 0.1);
    hit.add(0.004, struck(70 + number * 2, 0.16, {1, 1.6, 2.3}, 0.5), 0.3);
    finish(hit, folder + "/HitPaper" + std::to_string(number) + ".ogg", 0.42);
}

static void shear(const std::string& folder, int number)
{
    Tape hit(0.7);
    body(hit, 0, 0.7, 36 + number);
    // The ratios are not whole multiples of the first, which makes it ring like metal. The key
    // rises by three with each variant: 82, 85, 88.
    hit.add(0, struck(79 + number * 3, 0.5, {1, 1.51, 2.37, 3.08, 4.22, 5.4}, 0.8), 0.55);
    hit.add(0, noise(0.08, 2500, 12000, 0.02), 0.9);
    finish(hit, folder + "/HitShear" + std::to_string(number) + ".ogg", 0.6);
}

static void rock(const std::string& folder, int number)
{
    Tape hit(0.8);
    body(hit, 0, 1.2, 29 + number);
    hit.add(0, noise(0.35, 120, 1500, 0.07), 1.4);
    // The finer noise starts 0.03 seconds late and off to one side, like debris after the blow.
    hit.add(0.03, noise(0.4, 500, 3500, 0.09), 0.4, 0.3);
    hit.add(0, struck(43 + number * 2, 0.25, {1, 1.42, 1.93, 2.6}, 0.6), 0.5);
    finish(hit, folder + "/HitRock" + std::to_string(number) + ".ogg", 0.7);
}

static Voice whoosh(double length, double low, double high)
{
    // The voice is moved into shaped() and must not be used after that. Rise and fall together
    // take 95 hundredths of the length, whatever the length is.
    Voice voice = noise(length, low, high, length * 4);
    return shaped(std::move(voice), length * 0.45, length * 0.5);
}

void makeBattleSounds(const std::string& folder)
{
    for (int number = 1; number <= 3; ++number) {
        paper(folder, number);
        shear(folder, number);
        rock(folder, number);
    }
    // Makes the tape, lets `fill` play on it by reference, then gives it the common end. The
    // lambda holds `folder` by reference, which is fine as long as it is not kept beyond this
    // function.
    auto make = [&](const char* name, double length, double loud, auto fill) {
        Tape tape(length);
        fill(tape);
        finish(tape, folder + "/" + name + ".ogg", loud);
    };
    make("SwingPaper", 0.35, 0.17, [](Tape& t) {
        t.add(0, whoosh(0.28, 900, 5000), 1);
        t.add(0.05, flutter(0.2, 30), 0.4);
    });
    make("SwingShear", 0.35, 0.18, [](Tape& t) {
        t.add(0, whoosh(0.24, 1500, 9000), 1);
        t.add(0.06, struck(91, 0.25, {1, 1.5, 2.7}, 0.7), 0.12);
    });
    make("SwingRock", 0.5, 0.26, [](Tape& t) { t.add(0, whoosh(0.45, 120, 1400), 1); });
    make("Shot", 0.4, 0.45, [](Tape& t) {
        body(t, 0, 0.9, 41);
        t.add(0, noise(0.16, 700, 8000, 0.03), 1);
        t.add(0.02, struck(67, 0.1, {1, 2.3}, 0.6), 0.2);
    });
    make("HeavyShot", 0.9, 0.68, [](Tape& t) {
        body(t, 0, 1.5, 30);
        t.add(0, noise(0.5, 150, 3500, 0.1), 1.3);
    });
    make("Arrow", 0.45, 0.28, [](Tape& t) {
        t.add(0, pluck(45, 0.3, 0.8), 0.9);
        t.add(0.01, whoosh(0.3, 1800, 9000), 0.5);
    });
    make("Beam", 1.2, 0.2, [](Tape& t) {
        // Two nearly equal tones beat against each other. The second starts 0.2 of a key higher
        // and ends 0.3 higher, so the beating quickens on the way up. Charge does the same.
        t.add(0, rising(57, 69, 1.1), 0.5);
        t.add(0, rising(57.2, 69.3, 1.1), 0.5);
        t.add(0, shaped(noise(1.1, 2500, 8000, 4), 0.2, 0.4), 0.35);
    });
    make("Launch", 0.8, 0.25, [](Tape& t) {
        t.add(0, whoosh(0.75, 300, 4000), 1);
        t.add(0, noise(0.1, 400, 5000, 0.02), 0.8);
    });
    make("Explosion", 1.8, 0.8, [](Tape& t) {
        body(t, 0, 1.8, 26);
        t.add(0, noise(1.6, 40, 900, 0.35), 2.2);
        t.add(0, noise(0.5, 900, 7000, 0.06), 0.8);
        t.add(0.12, noise(1.2, 300, 2500, 0.3), 0.5, -0.3);
    });
    make("DashPaper", 0.5, 0.2, [](Tape& t) {
        t.add(0, whoosh(0.45, 700, 5500), 1);
        t.add(0.02, flutter(0.3, 34), 0.5);
    });
    make("DashShear", 0.45, 0.2, [](Tape& t) {
        t.add(0, whoosh(0.34, 1300, 9000), 1);
        t.add(0, drum(38, 0.18, 0.2), 0.4);
        t.add(0.03, struck(86, 0.3, {1, 1.5, 2.7}, 0.7), 0.1);
    });
    make("DashRock", 0.7, 0.28, [](Tape& t) {
        t.add(0, whoosh(0.65, 130, 2600), 1);
        t.add(0, drum(31, 0.35, 0.3), 0.8);
    });
    make("Thrust", 0.9, 0.26, [](Tape& t) { // a short burst, where Boost goes on
        t.add(0, shaped(noise(0.85, 110, 1500, 0.5), 0.05, 0.5), 1);
        t.add(0, shaped(noise(0.6, 1500, 5500, 0.3), 0.03, 0.35), 0.3);
        t.add(0, drum(33, 0.3, 0.3), 0.5);
    });
    make("Change", 0.9, 0.42, [](Tape& t) { // plates turn and lock, then the thrusters light
        t.add(0, rising(45, 57, 0.24), 0.22);
        // Three plates from left to right at 0, 0.07 and 0.14 seconds, on the keys 62, 67 and 72.
        // The body and the thrusters follow at 0.2.
        for (int i = 0; i < 3; ++i) t.add(i * 0.07, struck(62 + i * 5, 0.16, {1, 1.51, 2.4}, 0.7), 0.22, i * 0.3 - 0.3);
        body(t, 0.2, 0.9, 34);
        t.add(0.2, shaped(noise(0.6, 110, 1800, 0.3), 0.02, 0.4), 0.7);
    });
    make("Charge", 0.65, 0.16, [](Tape& t) { // light gathers before a heavy shot
        t.add(0, rising(57, 74, 0.6), 0.5);
        t.add(0, rising(57.3, 74.2, 0.6), 0.5);
        t.add(0, shaped(noise(0.6, 2000, 7000, 3), 0.5, 0.05), 0.3);
    });
    make("Bell", 2.4, 0.5, [](Tape& t) {
        t.add(0, struck(50, 2.4, {1, 2, 2.4, 3, 4.2, 5.4}, 0.75), 0.8);
        // A second, slightly higher set of the lowest tones makes the bell waver as it dies away.
        t.add(0, struck(50.2, 2.4, {1, 2, 2.4}, 0.7), 0.5);
        t.add(0, drum(38, 0.2, 0.5), 0.4);
    });
    make("LandPaper", 0.4, 0.28, [](Tape& t) {
        t.add(0, drum(40, 0.2, 0.3), 0.7);
        t.add(0, flutter(0.25, 30), 0.7);
    });
    make("LandShear", 0.5, 0.42, [](Tape& t) {
        body(t, 0, 0.9, 35);
        t.add(0, noise(0.14, 700, 7000, 0.025), 0.6);
        t.add(0.02, struck(77, 0.35, {1, 1.51, 2.37}, 0.7), 0.14);
    });
    make("LandRock", 0.8, 0.62, [](Tape& t) {
        body(t, 0, 1.4, 28);
        t.add(0, noise(0.4, 110, 1500, 0.08), 1.1);
        t.add(0.06, noise(0.3, 500, 3000, 0.06), 0.3, 0.3);
    });
    make("Land", 0.6, 0.55, [](Tape& t) { // whoever it is
        body(t, 0, 1.2, 31);
        t.add(0, noise(0.3, 200, 2000, 0.05), 0.8);
        t.add(0.05, struck(58, 0.2, {1, 1.7, 2.2}, 0.6), 0.15);
    });
    make("Step", 0.3, 0.34, [](Tape& t) {
        body(t, 0, 0.8, 34);
        t.add(0, noise(0.1, 300, 2500, 0.02), 0.5);
        t.add(0.03, struck(74, 0.08, {1, 1.9}, 0.5), 0.1);
    });
    make("Fall", 1.0, 0.6, [](Tape& t) {
        body(t, 0, 1.3, 29);
        t.add(0, noise(0.4, 150, 1800, 0.08), 1);
        // Four loose parts clatter after the fall, from 0.12 to 0.39 seconds, higher and further
        // to the right each time.
        for (int i = 0; i < 4; ++i)
            t.add(0.12 + i * 0.09, struck(60 + i * 4, 0.2, {1, 1.51, 2.4}, 0.7), 0.2, i * 0.3 - 0.4);
    });
    make("Die", 1, 0.14, [](Tape& t) {
        body(t, 0, 1, 28);
        // With the second key below the first, rising() goes down. The second voice starts higher
        // and ends lower than the first, so the two cross on the way.
        t.add(0, rising(62, 33, 0.9), 0.5);
        t.add(0, rising(62.3, 32.6, 0.9), 0.5);
        t.add(0.35, noise(0.6, 200, 1500, 0.2), 0.5);
    });
    make("Shield", 0.9, 0.28, [](Tape& t) {
        for (double key : {62.0, 69.0, 76.0}) t.add(0, glass(key, 0.9), 0.5);
        t.add(0, whoosh(0.5, 2000, 8000), 0.3);
    });
    make("Heal", 1.1, 0.24, [](Tape& t) {
        for (int i = 0; i < 4; ++i) t.add(i * 0.09, glass(std::array{69, 74, 78, 81}[size_t(i)], 0.8), 0.5);
    });
    make("Warning", 0.9, 0.32, [](Tape& t) {
        for (double at : {0.0, 0.22, 0.44}) t.add(at, reed(69, 0.13), 0.6);
    });
    make("Pickup", 0.4, 0.27, [](Tape& t) {
        t.add(0, glass(81, 0.35), 0.5);
        t.add(0.07, glass(88, 0.33), 0.5);
    });

    // What stands and lies on the maps.
    make("Crack", 0.7, 0.6, [](Tape& t) { // ground or planks
        body(t, 0, 1, 33);
        // The time of a crack also sets its gain and place: at 0.17 it has a gain of 0.49 and a
        // pan of 0.21. Times beyond a third of a second would turn the gain negative.
        for (double at : {0.0, 0.03, 0.075, 0.1, 0.17})
            t.add(at, noise(0.07, 400, 4500, 0.016), 1 - at * 3, at * 3 - 0.3);
        t.add(0.04, noise(0.45, 150, 1500, 0.12), 0.8);
    });
    make("Bars", 0.8, 0.5, [](Tape& t) { // a cage
        body(t, 0, 0.7, 36);
        for (int i = 0; i < 4; ++i)
            t.add(i * 0.035, struck(66 + i * 3, 0.55, {1, 1.51, 2.37, 3.08, 4.22}, 0.8), 0.35, i * 0.4 - 0.6);
    });
    make("Spark", 0.4, 0.34, [](Tape& t) { // current
        t.add(0, flutter(0.34, 110), 1);
        t.add(0, noise(0.05, 3000, 12000, 0.015), 1);
        body(t, 0, 0.4, 43);
    });
    make("Rumble", 3, 0.4, [](Tape& t) { // a boulder comes rolling
        t.add(0, shaped(noise(3, 35, 420, 6), 0.5, 1.8), 1.2);
        // The remainder by three shifts the knocks, so they come unevenly: 0.15, 0.48, 0.81, 1.02.
        // They fade from 0.7 to 0.22 as the boulder passes.
        for (int i = 0; i < 9; ++i)
            t.add(0.15 + i * 0.29 + i % 3 * 0.04, drum(28 + i % 3, 0.3, 0.5), 0.7 - i * 0.06, i % 2 * 0.4 - 0.2);
    });
    make("Away", 0.8, 0.24, [](Tape& t) { // gone here, back there
        t.add(0, rising(57, 81, 0.35), 0.4);
        t.add(0, whoosh(0.35, 800, 6000), 0.7);
        // The bright tones begin at 0.32, just before the sweep up ends at 0.35, so there is no
        // hole between leaving and arriving.
        for (double key : {74.0, 81.0}) t.add(0.32, glass(key, 0.45), 0.4);
    });
    make("Mud", 0.4, 0.36, [](Tape& t) {
        // The noise of flutter() starts at 900, just where this filter cuts, so little gets
        // through and the gain is as high as 2.
        t.add(0, lowpass(flutter(0.32, 17), 900), 2);
        t.add(0.05, rising(40, 52, 0.14), 0.3);
    });
    make("Cutin", 0.9, 0.5, [](Tape& t) { // a band opens across the screen
        // The sweep is still running when the blow lands at 0.12, and leads into it.
        t.add(0, whoosh(0.2, 700, 8000), 0.7);
        body(t, 0.12, 1.3, 29);
        t.add(0.12, noise(0.25, 500, 6000, 0.06), 0.6);
        t.add(0.12, struck(62, 0.7, {1, 1.5, 2, 3}, 0.6), 0.14);
    });

    // Thrusters: a loop, for as long as a machine glides.
    Tape boost(2, true);
    boost.add(0, shaped(noise(2.4, 90, 1100, 60), 0.4, 0.4), 1);
    boost.add(0, shaped(noise(2.4, 1500, 5000, 50), 0.4, 0.4), 0.22);
    boost.level(0.3);
    boost.save(folder + "/Boost.ogg");

    // Two steps, as long as the school's clip for walking (`Walk` in tools/mecha/moves.py).
    auto walk = [&](const char* name, double length, double loud, auto step) {
        Tape tape(length, true);
        // The second step falls exactly in the middle, so the pace stays even when the loop starts
        // over: 0.27 seconds apart for a length of 0.54. The steps lie slightly to either side.
        step(tape, 0.0, 0.15);
        step(tape, length / 2, -0.15);
        tape.level(loud);
        tape.save(folder + "/" + name + ".ogg");
    };
    walk("WalkPaper", 0.54, 0.22, [](Tape& t, double at, double pan) {
        t.add(at, drum(40, 0.16, 0.3), 0.5, pan);
        t.add(at, flutter(0.12, 40), 0.5, pan);
    });
    walk("WalkShear", 0.6, 0.26, [](Tape& t, double at, double pan) {
        // body() has no pan, so the weight of the step stays central and just the lighter parts
        // move from side to side.
        body(t, at, 0.7, 37);
        t.add(at, noise(0.05, 900, 6000, 0.012), 0.4, pan);
        t.add(at + 0.02, struck(82, 0.12, {1, 1.51, 2.4}, 0.6), 0.1, pan);
    });
    walk("WalkRock", 0.708, 0.34, [](Tape& t, double at, double pan) {
        body(t, at, 1.2, 30);
        t.add(at, noise(0.22, 120, 1300, 0.05), 0.9, pan);
    });
}
