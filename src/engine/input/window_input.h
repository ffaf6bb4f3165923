#pragma once

// Reads the events of the game's window since the last call: fingers, mouse, keys, gamepads, text, changes of the
// window. Does nothing without a window.
void readWindow();
