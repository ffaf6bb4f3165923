#include "engine/data/date.h"

#include "engine/device/device.h"
#include "engine/reflect/kind.h"
#include "engine/text/format_error.h"

#include <chrono>
#include <cmath>

using std::chrono::year_month_day;

static constexpr std::chrono::sys_days FIRST_DAY = std::chrono::year(1) / 1 / 1;
static constexpr int64_t DAYS = (std::chrono::sys_days(std::chrono::year(10000) / 1 / 1) - FIRST_DAY).count();
static constexpr int64_t DAYS_TO_1970 = -FIRST_DAY.time_since_epoch().count();
static constexpr int64_t LAST_STEP = DAYS * Span::DAY - 1;

static year_month_day calendarOf(int64_t steps) { return FIRST_DAY + std::chrono::days(steps / Span::DAY); }

// Whole seconds and their fraction apart: together they do not fit a double to the last step.
static int64_t toSteps(double seconds)
{
    constexpr double MOST = INT64_MAX / Span::SECOND / 2;
    if (std::isnan(seconds)) return 0;
    seconds = std::clamp(seconds, -MOST, MOST);
    double whole = std::floor(seconds);
    return int64_t(whole) * Span::SECOND + std::llround((seconds - whole) * Span::SECOND);
}

Span Span::ofSeconds(double seconds) { return Span(toSteps(seconds)); }

Date::Date(int year, int month, int day, int hour, int minute, int second)
{
    year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    bool onClock = hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
    if (year < 1 || year > 9999 || !date.ok() || !onClock) throw std::out_of_range("no such date");
    m_Steps = (std::chrono::sys_days(date) - FIRST_DAY).count() * Span::DAY + hour * Span::HOUR +
              minute * Span::MINUTE + second * Span::SECOND;
}

Date Date::fromUnix(double seconds) { return Date(DAYS_TO_1970 * Span::DAY) + Span::ofSeconds(seconds); }
double Date::toUnix() const { return Span(m_Steps - DAYS_TO_1970 * Span::DAY).totalSeconds(); }

int Date::year() const { return int(calendarOf(m_Steps).year()); }
int Date::month() const { return unsigned(calendarOf(m_Steps).month()); }
int Date::day() const { return unsigned(calendarOf(m_Steps).day()); }

Date Date::operator+(Span span) const
{
    if (span.steps() > LAST_STEP - m_Steps) return Date(LAST_STEP);
    return Date(std::max<int64_t>(m_Steps + span.steps(), 0));
}

Date Date::utcNow() { return fromUnix(std::chrono::duration<double>(device().calendar().time_since_epoch()).count()); }

Date Date::now() { return utcNow().toLocal(); }

static Span zoneShift(Date utc)
{
    std::chrono::system_clock::time_point moment{std::chrono::seconds(int64_t(std::floor(utc.toUnix())))};
    return Span(device().zoneShift(moment).count() * Span::SECOND);
}

Date Date::toLocal() const { return isNever() ? *this : *this + zoneShift(*this); }

Date Date::toUtc() const
{
    if (isNever()) return *this;
    // The shift of the right moment, which a first guess may miss by the hour of summer time.
    return *this - zoneShift(*this - zoneShift(*this));
}

namespace {
// Walks over a text; a number that is missing or too long ends the walk for good.
struct Reader {
    const char* at;
    const char* end;
    bool failed = false;

    bool take(char wanted)
    {
        if (at == end || *at != wanted) return false;
        ++at;
        return true;
    }

    int number(int fewest, int most)
    {
        int value = 0, digits = 0;
        for (; at < end && *at >= '0' && *at <= '9' && digits < most; ++at, ++digits) value = value * 10 + (*at - '0');
        failed |= digits < fewest;
        return value;
    }

    // The digits of a fraction of a second; those past the last step are dropped.
    int64_t fraction()
    {
        int64_t steps = 0, worth = Span::SECOND;
        const char* start = at;
        for (; at < end && *at >= '0' && *at <= '9'; ++at) steps += (*at - '0') * (worth /= 10);
        failed |= at == start;
        return steps;
    }
};
}

static bool isBlank(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }

Date::Answer Date::read(std::string_view text, Date& date, Date day)
{
    while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
    while (!text.empty() && isBlank(text.back())) text.remove_suffix(1);
    if (text.empty()) return Answer::Empty;

    Reader reader{text.data(), text.data() + text.size()};
    int64_t steps = day.midnight().m_Steps;
    bool hasTime = true;
    if (text.size() > 2 && text[1] != ':' && text[2] != ':') {
        int first = reader.number(1, 4);
        bool yearFirst = reader.at - text.data() == 4;
        char separator = yearFirst && reader.take('-') ? '-' : '/';
        if (separator == '/' && !reader.take('/')) return Answer::Unreadable;
        int second = reader.number(1, 2);
        if (!reader.take(separator)) return Answer::Unreadable;
        int third = yearFirst ? reader.number(1, 2) : reader.number(4, 4);

        int year = yearFirst ? first : third;
        year_month_day found{std::chrono::year(year), std::chrono::month(yearFirst ? second : first),
                             std::chrono::day(yearFirst ? third : second)};
        if (reader.failed || year < 1 || !found.ok()) return Answer::Unreadable;
        steps = (std::chrono::sys_days(found) - FIRST_DAY).count() * Span::DAY;
        hasTime = reader.at != reader.end;
        if (hasTime && !reader.take(' ') && !reader.take('T')) return Answer::Unreadable;
    } else if (day.isNever()) {
        return Answer::Unreadable;
    }

    if (hasTime) {
        int hour = reader.number(1, 2);
        if (!reader.take(':')) return Answer::Unreadable;
        int minute = reader.number(2, 2);
        int second = reader.take(':') ? reader.number(2, 2) : 0;
        int64_t fraction = reader.take('.') ? reader.fraction() : 0;
        int64_t time = hour * Span::HOUR + minute * Span::MINUTE + second * Span::SECOND + fraction;
        // 24:00 is the next midnight.
        if (reader.failed || reader.at != reader.end || minute > 59 || second > 59 || time > Span::DAY)
            return Answer::Unreadable;
        steps += time;
    }
    date = Date(std::min(steps, LAST_STEP));
    return Answer::Read;
}

Date Date::parse(std::string_view text)
{
    Date date;
    if (read(text, date) != Answer::Read) throw FormatError("no date: \"" + std::string(text.substr(0, 40)) + "\"");
    return date;
}

Date Date::parse(std::string_view text, const Date& missing)
{
    Date date = missing;
    read(text, date);
    return date;
}

std::string Date::text() const
{
    year_month_day date = calendarOf(m_Steps);
    std::string text = "00/00/0000 00:00:00";
    auto put = [&text](size_t last, int number) {
        for (; number; number /= 10) text[last--] = '0' + number % 10;
    };
    put(1, unsigned(date.month()));
    put(4, unsigned(date.day()));
    put(9, int(date.year()));
    put(12, hour());
    put(15, minute());
    put(18, second());
    return text;
}

// In authored data and in records a date is its text; an empty one means "never".
struct DateForm {
    static bool read(Date& date, const Value& value)
    {
        auto text = value.as<std::string>();
        if (!text) return false;
        Date::Answer answer = Date::read(*text, date);
        if (answer == Date::Answer::Empty) date = Date();
        return answer != Date::Answer::Unreadable;
    }
    static Value write(const Date& date) { return {date.isNever() ? "" : date.text()}; }
};

const Kind KindOf<Date>::kind = SpecialKind<Date, DateForm>::make();
