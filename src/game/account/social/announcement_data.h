#pragma once
#include "engine/reflect/type.h"

// A line that runs over the top of the screen again and again.
struct AnnouncementData {
    int Id = 0;
    std::string StartTime;
    std::string Msg;
    int LoopEveryMinutes = 0;
    DESCRIBED(AnnouncementData)
};

// A line that runs once, about another player's success.
struct AdhocAnnouncementData {
    enum Type {
        EGG = 1,
        VIP,
        LEVEL,
        NEW_MEMBER, // a unit or a pilot
        REFIT,
        STARS,
        ARENA = 8, // the first place
        CHAPTER,
        FORTRESS,
        GUILD_WON, // against another one, for a place
        GUILD_PLACE,
        WORLD_BOSS,
        TREASURE,
        WHEEL, // or a box
    };
    int MsgType = 0;
    std::string PlayerName;
    int MsgPara = 0;
    int MsgParaExtra = 0;

    std::string Msg() const; // empty for an unknown MsgType
    DESCRIBED(AdhocAnnouncementData)
};
