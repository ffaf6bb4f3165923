#pragma once

class Album;
class Drawings;

// Things on the ground of their rarity, skills in two tones on none.
void makeIcons(Album& album, const Drawings& drawings);
// Badges, frames, money: what the interface shows again and again.
void makeMarks(Album& album, const Drawings& drawings);
void makeStorePictures(Album& album, const Drawings& drawings);
void makePlaces(Album& album, const Drawings& drawings); // of the story
