#pragma once

// A device makes the program for a new kind of thing while it draws the first one, which can take it longer than
// several frames. This draws a little of everything that a fight shows, where nobody sees it. Call it while something
// loads; the device keeps the programs, so later calls do nothing.
void rehearseDrawing();
