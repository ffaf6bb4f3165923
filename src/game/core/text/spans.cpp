/*
 * Turns spans of time into words in the language of the game: one function strings the units
 * together, the other picks a single one.
 */
#include "game/core/text/spans.h"

#include "game/core/text/say.h"
#include "texts/UIText.h"

std::string spanText(Span span)
{
    std::string text;
    for (const auto& [count, unit] : {std::pair(span.days(), UIText::DAYS_AFTER),
                                      {span.hours(), UIText::HOURS_AFTER},
                                      {span.minutes(), UIText::MINUTES_AFTER},
                                      {span.seconds(), UIText::SECONDS_AFTER}})
        if (count > 0) text += std::to_string(count) + say(unit);
    return text;
}

std::string agoText(Span ago)
{
    // Cuts off the fraction, so 1.9 hours reads as 1. Number and unit together are the one filling
    // that AGO takes.
    const auto whole = [](double count, TextName<> unit) {
        return say(UIText::AGO, std::to_string(int(count)) + say(unit));
    };
    // The limit is strict: exactly one day is told as 24 hours.
    if (ago.totalDays() > 1) return whole(ago.totalDays(), UIText::DAYS_AFTER);
    if (ago.totalHours() > 1) return whole(ago.totalHours(), UIText::HOURS_AFTER);
    if (ago.totalMinutes() > 5) return whole(ago.totalMinutes(), UIText::MINUTES_AFTER);
    return say(UIText::ONLINE);
}
