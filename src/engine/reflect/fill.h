#pragma once
#include "engine/reflect/type.h"

// Puts an authored value into a field; of a record those members that it names. False when it does not fit; what fits
// before a misfit in a list or record stays. References and events never fit: they lead through a tree of objects.
bool fill(void* field, const Kind& kind, const Value& value);

// The authored form of what a field holds; none for references and events.
Value authored(const void* field, const Kind& kind);

// Whole numbers of any width by kind.
void storeWhole(void* field, const Kind& kind, int64_t value);
int64_t loadWhole(const void* field, const Kind& kind);
// Stores only what fits; false for anything else.
bool setWhole(void* field, const Kind& kind, int64_t value);
