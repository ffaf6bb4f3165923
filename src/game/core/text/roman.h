#pragma once
#include <string>

// 14 becomes "XIV", 0 an empty text. Throws below 0 and above 3999.
std::string ToRoman(int number);
