#pragma once

// Takes over what has happened in the game's window since the last call: fingers, mouse, keys, gamepads, typed text,
// and what the system did to the window. Without a window there is nothing to do.
void readWindow();
