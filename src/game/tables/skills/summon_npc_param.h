#pragma once
#include "engine/reflect/type.h"

class CharInfo;

// Whom a skill calls for help.
struct SummonNPCParam {
    // How far a summoned machine has been raised; its level comes with the skill.
    struct GuestCharParam {
        int Star = 1;
        int Quality = 0;

        DESCRIBED(GuestCharParam)
    };

    Ref<CharInfo> guestCharInfo;
    GuestCharParam guestCharParam;
    std::string npcSubIndex; // an enemy's helper: its entry in the spawn programme of the stage

    DESCRIBED(SummonNPCParam)
};
