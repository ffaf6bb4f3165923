#pragma once
#include <string>
#include <string_view>

struct Rectangle;

// Reads the events of the game's window since the last call: fingers, mouse, keys, gamepads, text, changes of the
// window. Does nothing without a window.
void readWindow();

// While the player types, the device lists the words that it offers beside this place, in pixels from the bottom left.
void offerWordsAt(const Rectangle& place);

// What the player's keyboard says on keys that an American one calls so: on a French one "W A S D" is "Z Q S D".
std::string keyCaps(std::string_view names);
