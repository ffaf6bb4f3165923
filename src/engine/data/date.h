#pragma once
#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

struct Kind;
template<class T>
struct KindOf;

// A length of time, in steps of 100 ns. It may be negative.
class Span {
public:
    static constexpr int64_t SECOND = 10'000'000, MINUTE = 60 * SECOND, HOUR = 60 * MINUTE, DAY = 24 * HOUR;

    constexpr Span() = default;
    constexpr explicit Span(int64_t steps) : m_Steps(steps) {}
    static Span ofSeconds(double seconds);
    static Span ofMinutes(double minutes) { return ofSeconds(minutes * 60); }
    static Span ofHours(double hours) { return ofSeconds(hours * 3600); }
    static Span ofDays(double days) { return ofSeconds(days * 86400); }

    // As a clock shows it: 26 hours are 1 day and 2 hours.
    int days() const { return m_Steps / DAY; }
    int hours() const { return m_Steps / HOUR % 24; }
    int minutes() const { return m_Steps / MINUTE % 60; }
    int seconds() const { return m_Steps / SECOND % 60; }

    // The whole length in one unit: 26 hours are 1.083 days.
    double totalDays() const { return double(m_Steps) / DAY; }
    double totalHours() const { return double(m_Steps) / HOUR; }
    double totalMinutes() const { return double(m_Steps) / MINUTE; }
    double totalSeconds() const { return double(m_Steps) / SECOND; }

    constexpr int64_t steps() const { return m_Steps; }
    constexpr Span operator-() const { return Span(-m_Steps); }
    constexpr Span operator+(Span other) const { return Span(m_Steps + other.m_Steps); }
    constexpr Span operator-(Span other) const { return Span(m_Steps - other.m_Steps); }
    constexpr auto operator<=>(const Span&) const = default;

private:
    int64_t m_Steps = 0;
};

// A day and a time, from year 1 to 9999, without a time zone: the caller must know whether it is the server's time, the
// device's or UTC.
class Date {
public:
    enum class Answer { Read, Empty, Unreadable };

    constexpr Date() : m_Steps(0) {} // "never": before every other date
    Date(int year, int month, int day, int hour = 0, int minute = 0, int second = 0); // throws when it does not exist
    static Date fromUnix(double seconds);                                             // since the beginning of 1970
    double toUnix() const;

    // Year first with "-" or "/", or MM/dd/yyyy; then the time, if any, as H:mm or H:mm:ss. Only the answer Read
    // changes `date`. A time alone means that time on `day`, which should come from the clock that the text is from.
    static Answer read(std::string_view text, Date& date, Date day = {});
    static Date parse(std::string_view text);                      // throws a FormatError
    static Date parse(std::string_view text, const Date& missing); // never throws
    std::string text() const;                                      // MM/dd/yyyy HH:mm:ss, for players and files alike

    bool isNever() const { return m_Steps == 0; }
    int year() const;
    int month() const;
    int day() const;
    int hour() const { return m_Steps / Span::HOUR % 24; }
    int minute() const { return m_Steps / Span::MINUTE % 60; }
    int second() const { return m_Steps / Span::SECOND % 60; }
    Date midnight() const { return Date(m_Steps - m_Steps % Span::DAY); }

    static Date now(); // as the device shows it
    static Date utcNow();
    // From UTC to the time that the device shows, and back.
    Date toLocal() const;
    Date toUtc() const;

    // Both stop at the ends of the calendar.
    Date operator+(Span span) const;
    Date operator-(Span span) const { return *this + -span; }
    Span operator-(Date other) const { return Span(m_Steps - other.m_Steps); }
    constexpr auto operator<=>(const Date&) const = default;

private:
    explicit constexpr Date(int64_t steps) : m_Steps(steps) {}
    int64_t m_Steps;
};

template<>
struct KindOf<Date> {
    static const Kind kind;
};
