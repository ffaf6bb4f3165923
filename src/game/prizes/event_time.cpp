/*
 * Compares an event's dates, given as text, with the server's clock and writes them out for the
 * player. An event runs from its start, inclusive, to its end, exclusive.
 */
#include "game/prizes/event_time.h"

#include "game/account/server_clock.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

// At the very second of the end this is already false, just when eventTimeText starts to say that
// the event is over.
bool isEventOpen(const std::string& startTime, const std::string& endTime)
{
    const std::optional<Date> end = readServerDate(endTime);
    return end && readServerDate(startTime).value_or(Date()) <= serverTime() && serverTime() < *end;
}

// Both texts that come here take their eight values in this order: month, day, hour and minute of
// the start, then of the end.
static std::string datesIn(const TextName<8>& text, const Date& start, const Date& end)
{
    return say(text, start.month(), start.day(), start.hour(), start.minute(), end.month(), end.day(), end.hour(),
               end.minute());
}

std::string eventSpanText(const std::string& startTime, const std::string& endTime)
{
    const std::optional<Date> start = readServerDate(startTime), end = readServerDate(endTime);
    return start && end ? datesIn(UIText::EVENT_SPAN, *start, *end) : "";
}

std::string eventTimeText(const std::string& startTime, const std::string& endTime)
{
    const std::optional<Date> end = readServerDate(endTime);
    const Date start = readServerDate(startTime).value_or(Date());
    // A missing end is handled here and reads as not open yet, so *end is valid below.
    if (!end || serverTime() < start) return say(PopupText::EVENT_NOT_OPEN);
    if (serverTime() >= *end) return say(PopupText::EVENT_OVER);
    return datesIn(UIText::EVENT_TIME, start, *end);
}
