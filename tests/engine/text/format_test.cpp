/*
 * Pins down format(): which places it fills, how the number patterns round, and what it does with
 * text it can't fill. Such a place stays in the result as written and is reported in the log. The
 * last test throws random pieces at it and needs only that every call returns.
 */
#include "engine/text/format.h"

#include "comma_locale.h"
#include "engine/device/log.h"
#include "engine/reflect/kind.h"

#include <gtest/gtest.h>
#include <random>

enum class Lamp { Out, Lit };
ENUM_NAMES(Lamp, Out, Lit)

TEST(Format, FillsItsPlacesInAnyOrder)
{
    CommaLocale locale;
    EXPECT_EQ(format("{1} of {0}, {1}!", 3, "two"), "two of 3, two!");
    EXPECT_EQ(format("{0:D2}:{1:D2}", 7, 123), "07:123");
    EXPECT_EQ(format("{0:D3} {0:F1} {0:0.00}", -5), "-005 -5.0 -5.00");
    // 1234.0625 lies exactly between two values at three decimals and goes up to 1234.063. The
    // plain form gives the same digits because a float is shown with seven significant ones.
    EXPECT_EQ(format("{0:F1} {0:F3} {0:0.00} {0}", 1234.0625f), "1234.1 1234.063 1234.06 1234.063");
    EXPECT_EQ(format("{0:N2} {1:N0} {2:N0} {3:N0}", -1234567.5, 999, 1000, INFINITY),
              "-1,234,567.50 999 1,000 Infinity");
    EXPECT_EQ(format("{0:p2}", 0.12345), "12.35%");
    EXPECT_EQ(format("{{{0}}}", true), "{True}");
    EXPECT_EQ(format("{0}{1}{2}{3}", Lamp::Lit, std::optional<int>(), nullptr, std::string("!")), "Lit!");
    EXPECT_EQ(format("{0}", "{1}", "not searched again"), "{1}");
}

TEST(Format, LeavesWhatItCannotFillAndSaysSoOnce)
{
    LogReader log;
    for (const char* text :
         {"{", "}", "{}", "{x}", "{5}", "{-1}", "{0:X4}", "{0,5}", "{0:D}", "{0:F99}", "a { b", "{99999999999}"}) {
        EXPECT_EQ(format(text, 1), text);
        EXPECT_EQ(format(text, 1), text);
    }
    // Twelve texts were each formatted twice, so a repeated text adds no second line.
    EXPECT_EQ(log.lines().size(), 12u);
    EXPECT_EQ(format("{ {0}", 1), "{ 1");
    EXPECT_EQ(format("{0:D2}", 1.5), "{0:D2}");
}

TEST(Format, AnswersEveryText)
{
    // The fixed seed makes a failure repeatable.
    std::mt19937 random(7);
    const std::string_view pieces[] = {"{", "}", "{0", "{1:", "{2}", ":", "D2", "F", "0.00", "p2", "9", " ", "银"};
    for (int i = 0; i < 20'000; ++i) {
        std::string text;
        for (int length = random() % 12; length > 0; --length) text += pieces[random() % std::size(pieces)];
        format(text, int(random()), std::bit_cast<float>(uint32_t(random())), "text");
    }
}
