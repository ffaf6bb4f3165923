#pragma once
#include <string>

class Album;
class Drawings;

// Pilots and captains: for each the large card, and the face for lists.
void makePeople(Album& album, const Drawings& drawings);
// Those who speak to the player in lessons.
void makeSpeakers(Album& album, const Drawings& drawings);
// Machines of both sides and ships; `made` is the folder with their models.
void makeMachines(Album& album, const Drawings& drawings, const std::string& made);
