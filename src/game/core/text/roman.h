#pragma once
#include <string>

// 14 is XIV. Nothing for 0; an error for what has no Roman number.
std::string ToRoman(int number);
