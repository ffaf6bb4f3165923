#pragma once

class Album;
class Drawings;

// Icons of items, on a background in the colour of their rarity, and of skills, without a background.
void makeIcons(Album& album, const Drawings& drawings);
// Badges, frames, money: what the interface shows again and again.
void makeMarks(Album& album, const Drawings& drawings);
void makeStorePictures(Album& album, const Drawings& drawings);
void makePlaces(Album& album, const Drawings& drawings); // of the story
