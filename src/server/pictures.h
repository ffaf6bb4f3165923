#pragma once
#include <string>

// A PNG file for any name, always the same one: a banner out of a ship's card, or its head for a logo.
std::string pictureNamed(const std::string& name);
