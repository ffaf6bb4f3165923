#pragma once
#include <string>

// A PNG file for any name, always the same one: bands of two colours at the size of a banner, or of a logo.
std::string pictureNamed(const std::string& name);
