#pragma once
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

template<class T>
concept Number = std::integral<T> || std::floating_point<T>;

// The whole text must be the number; blanks around it are allowed. The point is "." in every language, exponents are
// for fractions only, nothing separates groups. Anything else, and what T cannot hold, gives none.
template<Number T>
std::optional<T> readNumber(std::string_view text);

std::string toText(std::integral auto value) { return std::to_string(value); }

// Short, for people: 7 digits for float, 15 for double. "6.5", "12", "1E-05".
std::string toText(float value);
std::string toText(double value);

// As many digits as it takes to read the same value back.
std::string toExactText(float value);
std::string toExactText(double value);
// The same, written to `to`, which has room for 32 characters; returns the end.
char* writeExact(char* to, float value);
char* writeExact(char* to, double value);

// With exactly this many decimals. A tie rounds away from zero.
std::string toFixedText(double value, int decimals);
