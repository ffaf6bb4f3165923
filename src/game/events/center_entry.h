#pragma once
#include "game/account/events/event_records.h"

// The running entry of this kind, else the first one of the kind; null when the server lists none.
const EventCenterData* centerEntry(EventCenterData::Type type);
// The title with the message below it.
std::string wordsOf(const EventCenterData& entry);
