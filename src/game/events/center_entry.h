#pragma once
#include "game/account/events/event_records.h"

// The entry of a kind that runs, else the first of the kind; none when the server lists none.
const EventCenterData* centerEntry(EventCenterData::Type type);
// Its title, and below what there is to say.
std::string wordsOf(const EventCenterData& entry);
