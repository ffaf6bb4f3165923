#pragma once
#include "game/core/serial/csv_serializer.h"

// Also lays out the value types of space: a colour `tint` stands in the columns tint.r to tint.a, the keys of a curve
// in a table of their own. Dates stay out.
class EngineCSVSerializer : public CSVSerializer {
protected:
    const Layout* customLayout(const Kind& kind) const override;
    bool isSingleValue(const Kind& kind) const override;
};
