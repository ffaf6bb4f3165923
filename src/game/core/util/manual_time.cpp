/*
 * Keeps one reading of the date and of the elapsed span in static values, which can be read
 * without an instance. The live component refreshes them through mark() in its frames and fixed
 * steps.
 */
#include "game/core/util/manual_time.h"

#include "engine/object/single.h"
#include "engine/time/clocks.h"
#include "game/core/config/start_value.h"

DESCRIBE(ManualTime) {}

static StartValue<Date> s_LatestTime([] { return Date::now(); });
static StartValue<Span> s_LatestTimeSpan([] { return Span(); });
// Frames and fixed steps remember their last marks apart. With frames at 10.00 and 10.02 and a
// step at 10.01, the second frame still gets 0.02 seconds.
static StartValue<double> s_LatestUpdateFrame([] { return clocks().real(); });
static StartValue<double> s_LatestFixedFrame([] { return clocks().real(); });

Date ManualTime::time() { return s_LatestTime; }

Span ManualTime::timespan() { return s_LatestTimeSpan; }

float ManualTime::deltaTime() { return float(s_LatestTimeSpan->totalSeconds()); }

static void mark(StartValue<double>& latest)
{
    const double now = clocks().real();
    // Must come before `latest` is overwritten, or the span would be 0.
    s_LatestTimeSpan = Span::ofSeconds(now - latest);
    s_LatestTime = Date::now();
    latest = now;
}

void ManualTime::markFrame() { mark(s_LatestUpdateFrame); }

void ManualTime::markFixedFrame() { mark(s_LatestFixedFrame); }

// Lasts until the next mark, which reads the device's date again.
void ManualTime::setTime(Date newCurTime) { s_LatestTime = newCurTime; }

ManualTime* ManualTime::Instance() { return Single<ManualTime>::live(); }

void ManualTime::created()
{
    if (Single<ManualTime>::claim(this)) World::current().survive(object());
}

void ManualTime::destroyed() { Single<ManualTime>::release(this); }
