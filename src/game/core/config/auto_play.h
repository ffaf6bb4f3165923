#pragma once

// How far the player's machine fights by itself. The setting stores these numbers.
struct AutoPlay {
    static constexpr int OFF = 0, ON = 1, WITHOUT_SKILLS = 2;
    static constexpr int MODES = 3;
};
