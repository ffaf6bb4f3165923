#pragma once
#include <string>

class Album;
class Sketches;

// The broad pictures that fill the time while something loads; `made` is the folder with the models.
void makeBanners(Album& album, const Sketches& drawings, const std::string& made);
