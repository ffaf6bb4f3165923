/*
 * Checks both directions between numbers and text under a foreign locale: strict reading, the
 * short form for people, the exact form that reads back unchanged, and fixed decimals. Reading
 * gives a value only if the whole text is a number that fits the type; otherwise the result is
 * empty.
 */
#include "engine/text/number.h"

#include "comma_locale.h"

#include <gtest/gtest.h>
#include <random>

struct NumberText : testing::Test {
    // A member, so that it's in force for the whole of each test.
    CommaLocale locale;
};

TEST_F(NumberText, IsReadWholeOrNotAtAll)
{
    EXPECT_EQ(readNumber<int>(" -2147483648\r\n"), INT32_MIN);
    EXPECT_EQ(readNumber<int>("+007"), 7);
    EXPECT_EQ(readNumber<uint64_t>("18446744073709551615"), UINT64_MAX);
    EXPECT_EQ(readNumber<float>("-.5"), -0.5f);
    EXPECT_EQ(readNumber<double>("12e-1"), 1.2);
    // Too small for a float reads as zero, while too large, such as 1e39 below, is refused.
    EXPECT_EQ(readNumber<float>("1e-60"), 0.0f);
    for (const char* text : {"", " ", "+", "-", "+-1", "--1", "1 2", "1,000", "0x10", "1e3", "1.0", "2147483648", "一"})
        EXPECT_FALSE(readNumber<int>(text)) << text;
    for (const char* text : {"", "-", ".", "inf", "-inf", "nan", "0x1p3", "6,5", "1e", "1e999", "1.5x"})
        EXPECT_FALSE(readNumber<double>(text)) << text;
    EXPECT_FALSE(readNumber<unsigned>("-1"));
    EXPECT_FALSE(readNumber<float>("1e39"));
}

TEST_F(NumberText, IsWrittenShortForPeople)
{
    // A float gets at most seven significant digits, and an exponent from 1E+07 upwards and below
    // 0.0001. So 12345678 becomes 1.234568E+07. 9999999.5f has no float of its own and is already
    // 10000000 before it's written.
    std::pair<float, const char*> cases[] = {
        {6.5f, "6.5"},
        {12, "12"},
        {-0.0f, "0"},
        {0.1f, "0.1"},
        {0.0001f, "0.0001"},
        {0.00001f, "1E-05"},
        {1234567, "1234567"},
        {1e7f, "1E+07"},
        {12345678, "1.234568E+07"},
        {100, "100"},
        {0.00048828125f, "0.0004882813"},
        {9999999.5f, "1E+07"},
        {1 / 3.0f, "0.3333333"},
    };
    for (auto [value, text] : cases) EXPECT_EQ(toText(value), text);
    EXPECT_EQ(toText(1 / 3.0), "0.333333333333333");
    EXPECT_EQ(toText(1e15), "1E+15");
    // The sum is really -0.30000000000000004; fifteen significant digits round the tail away.
    EXPECT_EQ(toText(-0.1 - 0.2), "-0.3");
    EXPECT_EQ(toText(INT64_MIN), "-9223372036854775808");
}

TEST_F(NumberText, InExactFormReadsBackToTheSameValue)
{
    EXPECT_EQ(toExactText(0.1f), "0.1");
    EXPECT_EQ(toExactText(16777216.0f), "16777216");
    EXPECT_EQ(toExactText(1e-5f), "1E-05");
    EXPECT_EQ(toExactText(0.1 + 0.2), "0.30000000000000004");
    EXPECT_EQ(toExactText(-5e-324), "-5E-324");

    std::mt19937_64 random(1);
    for (int i = 0; i < 20'000; ++i) {
        uint64_t bits = random();
        auto value = std::bit_cast<double>(bits);
        auto single = std::bit_cast<float>(uint32_t(bits));
        // Random bits also produce infinities and NaN, which readNumber refuses, so those are
        // skipped.
        EXPECT_TRUE(!std::isfinite(value) || readNumber<double>(toExactText(value)) == value) << value;
        EXPECT_TRUE(!std::isfinite(single) || readNumber<float>(toExactText(single)) == single) << single;
    }
}

TEST_F(NumberText, WithFixedDecimalsRoundsTiesAwayFromZero)
{
    // 0.125 and 2.5 are exact in binary and therefore real ties. 9.995 shows a carry into a new
    // digit, and -0.001 shows that a result of zero loses its minus sign.
    std::tuple<double, int, const char*> cases[] = {
        {0.125, 2, "0.13"},  {-0.125, 2, "-0.13"},
        {2.5, 0, "3"},       {0.5, 0, "1"},
        {0.49, 0, "0"},      {9.995, 1, "10.0"},
        {0.0097, 2, "0.01"}, {0.001, 2, "0.00"},
        {-0.001, 2, "0.00"}, {1e20, 1, "100000000000000000000.0"},
        {12, 3, "12.000"},
    };
    for (auto [value, decimals, text] : cases) EXPECT_EQ(toFixedText(value, decimals), text);
}
