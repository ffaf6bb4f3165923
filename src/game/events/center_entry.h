#pragma once
#include "game/account/events/event_records.h"

// The entry of a kind that runs, else the first of the kind; none when the server lists none.
const EventCenterData* centerEntry(EventCenterData::Type type);
