#pragma once
class Album;

// The small white pictures of which strikes, shots and steps are made. Templates give them their colours.
void makeEffects(Album& album);
