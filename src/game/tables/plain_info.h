#pragma once
#include "engine/object/component.h"
#include "game/tables/indexed_info.h"
#include "game/tables/resource_data_slim.h"

// Declares a table that is only a list of records.
#define PLAIN_INFO_RES(Name, Record, array)                                                                            \
    class Name : public Component {                                                                                    \
    public:                                                                                                            \
        std::vector<Ref<Record>> array;                                                                                \
                                                                                                                       \
        DESCRIBED(Name, Component)                                                                                     \
    };
