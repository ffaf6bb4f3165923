/*
 * Checks how dates and time spans are read, written and reckoned with. The text tests share a
 * fixture that keeps a CommaLocale alive, and still expect points in seconds to be read. Failure
 * comes in three forms: read() answers with a code, parse() throws, and parse() with a fallback
 * returns that.
 */
#include "engine/data/date.h"

#include "comma_locale.h"
#include "engine/device/memory_device.h"
#include "engine/text/format.h"
#include "engine/text/format_error.h"

#include <gtest/gtest.h>
#include <random>

struct DateText : testing::Test {
    CommaLocale locale;
};

TEST_F(DateText, IsReadInEveryAcceptedForm)
{
    Date day(2026, 2, 28), evening(2026, 2, 28, 19, 5);
    // Year or month may come first, with - or / and with a space or T before the time. Seconds,
    // fractions and leading zeros may be missing.
    for (const char* text :
         {"2026-02-28 19:05:00", "2026/2/28 19:05", "02/28/2026T19:05:00.000", " 2026-2-28T19:05 \n"})
        EXPECT_EQ(Date::parse(text), evening) << text;
    EXPECT_EQ(Date::parse("2026-02-28"), day);
    // 24:00:00 is the end of the day and becomes midnight of the next one, here across the end of
    // a month. Any later minute is refused below.
    EXPECT_EQ(Date::parse("2026-02-28 24:00:00"), Date(2026, 3, 1));
    EXPECT_EQ(Date::parse("2026-02-28 0:00:01.5") - day, Span::ofSeconds(1.5));

    Date date;
    // The third argument lends its day to a text that has only a time. Without it, "12:30" is
    // unreadable.
    EXPECT_EQ(Date::read("7:30", date, evening), Date::Answer::Read);
    EXPECT_EQ(date, Date(2026, 2, 28, 7, 30));
    EXPECT_EQ(Date::read("24:00", date, evening), Date::Answer::Read);
    EXPECT_EQ(date, Date(2026, 3, 1));
}

TEST_F(DateText, ThatIsNoneNeverThrowsUnlessAskedTo)
{
    // Starts out equal to before, so the check after the loop shows that no failed read has
    // written to it.
    Date before(2020, 1, 1), date = before;
    for (const char* text : {"", " \t"}) EXPECT_EQ(Date::read(text, date), Date::Answer::Empty);
    const std::string digits(10'000, '7');
    // Among them are a leap day in a common year, time zones, mixed separators and two-digit
    // years. The long digits go in through c_str() because a braced list needs one element type.
    for (std::string text : {"0", "2020-13-01", "0000-00-00 00:00:00", "2026-02-29", "12:30", "2026-02-28 19:05Z",
                             "2026-02-28+08:00", "2026-02/28", "2026-02-28 24:01", "2026-02-28 9", "2026-02-28 19:60",
                             "26-02-28", "02-28-2026", "2026-02-28 19:05:00.", "never", digits.c_str()}) {
        EXPECT_EQ(Date::read(text, date), Date::Answer::Unreadable) << text;
        EXPECT_THROW(Date::parse(text), FormatError);
        EXPECT_EQ(Date::parse(text, before), before);
    }
    EXPECT_EQ(date, before);
    EXPECT_THROW(Date(2026, 2, 29), std::out_of_range);
}

TEST_F(DateText, ReadsBackToTheSameSecond)
{
    std::mt19937_64 random(5);
    for (int i = 0; i < 10'000; ++i) {
        // Counting years of 365 days leaves out the leap days and so stays inside year 9999. The
        // steps are whole seconds because text() writes no fraction.
        Date date = Date(1, 1, 1) + Span::ofSeconds(random() % (9998ull * 365 * 86400));
        ASSERT_EQ(Date::parse(date.text()), date) << date.text();
    }
    EXPECT_EQ(format("{0}", Date(2026, 3, 9, 4, 5, 6)), "03/09/2026 04:05:06");
    EXPECT_EQ(Date().text(), "01/01/0001 00:00:00");
}

TEST(Date, CountsSecondsSince1970AndStopsAtTheEndsOfTheCalendar)
{
    EXPECT_EQ(Date::fromUnix(1'700'000'000.25), Date(2023, 11, 14, 22, 13, 20) + Span::ofSeconds(0.25));
    EXPECT_EQ(Date(2023, 11, 14, 22, 13, 20).toUnix(), 1'700'000'000);
    EXPECT_EQ(Date::fromUnix(-1), Date(1969, 12, 31, 23, 59, 59));
    // 1e12 seconds are over 31,000 years, beyond the calendar's end. Too late a date stops in year
    // 9999, and too early a one becomes never, which is the start of year 1.
    for (double endless : {1e300, 1e12, double(INFINITY)}) {
        EXPECT_EQ(Date::fromUnix(endless).year(), 9999);
        EXPECT_TRUE(Date::fromUnix(-endless).isNever());
        EXPECT_TRUE((Date(2020, 1, 1) - Span::ofDays(endless)).isNever());
    }
}

TEST(Span, HasPartsAndTotals)
{
    Span span = Date(2026, 3, 2, 3, 4, 5) - Date(2026, 2, 28, 1, 0, 0);
    // Parts are what is left after the larger unit: 50 hours, 4 minutes and 5 seconds show as 2
    // days and 2 hours, while totalHours() keeps all 50.
    EXPECT_EQ(format("{0} {1:D2}:{2:D2}:{3:D2}", span.days(), span.hours(), span.minutes(), span.seconds()),
              "2 02:04:05");
    EXPECT_DOUBLE_EQ(span.totalHours(), 50 + 4 / 60.0 + 5 / 3600.0);
    EXPECT_LT(-span, Span());
}

TEST(Date, TellsTheTimeOfTheDeviceAndOfTheWorld)
{
    // Date isn't handed the device; it only has to be alive while the time is asked for.
    MemoryDevice device;
    // The zone is the distance from UTC, so three and a half hours less turn 12:00 into 8:30.
    device.zone = std::chrono::minutes(-210);
    EXPECT_EQ(Date::utcNow(), Date(2026, 3, 1, 12));
    EXPECT_EQ(Date::now(), Date(2026, 3, 1, 8, 30));
    EXPECT_EQ(Date::now().toUtc(), Date::utcNow());
    EXPECT_TRUE(Date().toLocal().isNever());
}
