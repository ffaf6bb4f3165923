/*
 * Reads the server's date texts and compares them with a time. windowState() takes that time from
 * its caller, and isInWindow() gives it the server's clock. The same time supplies the day for a
 * text without a date, so both ends of a window are read against one moment.
 */
#include "game/account/server_clock.h"

#include "engine/device/log.h"
#include "engine/object/static.h"
#include "game/account/runtime_data_manager.h"

#include <set>

Date serverTime()
{
    const RuntimeDataManager* state = RuntimeDataManager::I();
    return state ? state->ServerDateTime : Date();
}

static std::optional<Date> readDate(std::string_view text, Date today)
{
    Date date;
    if (Date::read(text, date, today) != Date::Answer::Read) return {};
    return date;
}

std::optional<Date> readServerDate(std::string_view text) { return readDate(text, serverTime()); }

Date dateOrPast(std::string_view text)
{
    static Static<std::set<std::string, std::less<>>> s_Told;
    const std::optional<Date> date = readServerDate(text);
    // Each bad text is logged once, however often it is read. An empty one simply means no date
    // and is not logged.
    if (!date && !text.empty() && s_Told->emplace(text).second) Log::warning("The server sent a date that is none");
    return date.value_or(Date());
}

// The day is taken to begin at 03:00. 02:00 goes back to 23:00 of the day before, whose midnight
// plus 27 hours is 03:00 today; 03:00 itself gives 03:00 tomorrow.
Date nextDailyReset(Date time) { return (time - Span::ofHours(3)).midnight() + Span::ofHours(27); }

bool isInWindow(const std::string& startTime, const std::string& endTime)
{
    return windowState(startTime, endTime, serverTime()) == WINDOW_OPEN;
}

WindowState windowState(const std::string& startTime, const std::string& endTime, Date time)
{
    if (startTime.empty() || endTime.empty()) return WINDOW_OVER;
    const std::optional<Date> start = readDate(startTime, time);
    // An unreadable start counts as still ahead and an unreadable end as over, so neither opens
    // the window.
    if (!start || *start > time) return WINDOW_AHEAD;
    const std::optional<Date> end = readDate(endTime, time);
    return end && *end > time ? WINDOW_OPEN : WINDOW_OVER;
}
