#pragma once
#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

// All texts are UTF-8. A byte that belongs to no character reads as U+FFFD, never as an error, and nothing here
// depends on the language of the device.

// Takes the first character off a text that is not empty.
char32_t takeCharacter(std::string_view& text);
void appendCharacter(std::string& text, char32_t character); // U+FFFD for what is no character, such as half a pair

// Names and messages are limited, weighed and cut in UTF-16 units: most characters are one, emoji two.
std::u16string toUnits(std::string_view text);
std::string fromUnits(std::u16string_view units);
size_t countUnits(std::string_view text);
std::string_view cutToUnits(std::string_view text, size_t count); // leaves out a character that fits only by half

std::string toLower(std::string_view text);
std::string toNfc(std::string_view text);  // an accent and its letter become one character
std::string toNfkc(std::string_view text); // wide, circled and other styled forms become plain ones as well

// Every blank that Unicode knows, wide ones and line breaks included.
bool isWhiteSpace(char32_t character);
std::string_view trimmed(std::string_view text);

enum class EmptyPieces { Keep, Drop };
std::vector<std::string> split(std::string_view text, std::string_view separator, EmptyPieces = EmptyPieces::Keep);

// Names, keys and paths compare exactly, with ==. This compares letter by letter, whatever their case.
bool equalIgnoringCase(std::string_view a, std::string_view b);

// The order of a dictionary, the same on all machines. Below 0, 0 or above 0, like std::string::compare.
// Texts that count as equal here also have the same hash here.
int compareInDictionary(std::string_view a, std::string_view b);
size_t dictionaryHash(std::string_view text);
