/*
 * Registers the fields and operations that files may name: a reference under FIELDS has to be
 * filled or written as none, one under OPTIONAL_FIELDS may be missing.
 */
#include "authored_types.h"

DESCRIBE(Picture)
{
    FIELDS(color);
    OPTIONAL_FIELDS(frame);
}
DESCRIBE(Lamp)
{
    FIELDS(power, color);
    OPTIONAL_FIELDS(picture);
}
DESCRIBE(Lantern) { FIELDS(wicks); }
DESCRIBE(Knob) { OPTIONAL_FIELDS(onClick, onChange); }
DESCRIBE(Row) { FIELDS(title, price, buy, finishes); }
DESCRIBE(Group) { FIELDS(costs); }
DESCRIBE(Shop)
{
    FIELDS(title, rowTemplate, light, knobs, rows, groups, corner, hint, onGo);
    OPTIONAL_FIELDS(outside);
    OPERATIONS(Open, Turn, Show);
    OVERLOAD(Pick, int);
    OVERLOAD(Pick, std::string);
}
