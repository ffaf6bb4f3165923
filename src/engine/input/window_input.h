#pragma once
struct Rectangle;

// Reads the events of the game's window since the last call: fingers, mouse, keys, gamepads, text, changes of the
// window. Does nothing without a window.
void readWindow();

// The player types here, in pixels from the bottom left: there the device lists the words that it offers.
void typeAt(const Rectangle& place);
