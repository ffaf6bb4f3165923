#pragma once
#include <string>

// A picture of the game as a PNG file in Base64, the form in which stores and other apps take pictures.
std::string StorePicture(const std::string& mark);
