#pragma once
#include <string>

// One of the marks that come with the game, as Base64 of a PNG file: stores and other apps take pictures so.
std::string StorePicture(const std::string& mark);
