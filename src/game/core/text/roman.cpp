/*
 * Builds the numeral by greedy subtraction, from the largest value down.
 */
#include "game/core/text/roman.h"

#include <stdexcept>

std::string ToRoman(int number)
{
    if (number < 0 || number > 3999) throw std::out_of_range("Value must be between 1 and 3999");
    // The values must fall, and pairs such as IV need rows of their own: 14 takes X, then IV, but
    // without the 4 it would become XIIII.
    constexpr std::pair<int, const char*> NUMERALS[] = {{1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"},
                                                        {90, "XC"},  {50, "L"},   {40, "XL"}, {10, "X"},   {9, "IX"},
                                                        {5, "V"},    {4, "IV"},   {1, "I"}};
    std::string roman;
    for (const auto& [value, numeral] : NUMERALS)
        for (; number >= value; number -= value) roman += numeral;
    return roman;
}
