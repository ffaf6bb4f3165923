#pragma once
#include <string>

class Album;
class Sketches;

// Pilots and captains: for each the large card, and the face for lists.
void makePeople(Album& album, const Sketches& drawings);
// Those who speak to the player in lessons.
void makeSpeakers(Album& album, const Sketches& drawings);
// Machines of both sides and ships; `made` is the folder with their models.
void makeMachines(Album& album, const Sketches& drawings, const std::string& made);
