#pragma once
#include <string>

class Album;
class Drawings;

// The broad pictures that fill the time while something loads; `made` is the folder with the models.
void makeBanners(Album& album, const Drawings& drawings, const std::string& made);
