#pragma once
#include "engine/reflect/type.h"

// Finds the target of an authored reference; the field stays as it was when there is none.
class ReferenceFinder {
public:
    virtual ~ReferenceFinder() = default;
    virtual bool find(void* field, const Kind& kind, const Value& value) = 0;
    virtual bool bind(void* event, const Kind& kind, const Value& value) = 0;
};

// Puts an authored value into a field. False when it does not fit; what fits before a misfit in a list or record stays.
bool fill(void* field, const Kind& kind, const Value& value, ReferenceFinder* references = nullptr);

// A record or component from a map of its fields; unknown names are skipped. False when a value did not fit.
bool fillFields(void* object, const Type& type, const Value& fields, ReferenceFinder* references = nullptr);

// The authored form of what a field holds; none for references and events.
Value authored(const void* field, const Kind& kind);

// Whole numbers of any width by kind.
void storeWhole(void* field, const Kind& kind, int64_t value);
int64_t loadWhole(const void* field, const Kind& kind);
// Stores only what fits; false for anything else.
bool setWhole(void* field, const Kind& kind, int64_t value);
