#pragma once
#include "engine/reflect/type.h"

class CharInfo;
class NetUnitInfo;

// Whom a skill calls for help.
struct SummonNPCParam {
    Ref<CharInfo> guestCharInfo;
    std::shared_ptr<NetUnitInfo> guestCharParam;
    std::string npcSubIndex;

    DESCRIBED(SummonNPCParam)
};
