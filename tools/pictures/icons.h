#pragma once

class Album;
class Sketches;

// Icons of items, on a background in the colour of their rarity, and of skills, without a background.
void makeIcons(Album& album, const Sketches& drawings);
// Badges, frames, money: what the interface shows again and again.
void makeMarks(Album& album, const Sketches& drawings);
void makeStorePictures(Album& album, const Sketches& drawings);
void makePlaces(Album& album, const Sketches& drawings); // of the story
