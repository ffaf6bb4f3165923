#pragma once
#include "engine/reflect/type.h"

// What a unit can take and deal, in plain numbers.
struct UnitAttrib {
    int hpMax = 0;
    int luck = 0;
    int phyAtk = 0;
    int phyDef = 0;
    int spAtk = 0;
    int spDef = 0;
    int moveSpeed = 0;
    int orderSpeed = 0;

    DESCRIBED(UnitAttrib)
};
