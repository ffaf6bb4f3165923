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
    int MsgType = 0;
    std::string PlayerName;
    int MsgPara = 0;
    int MsgParaExtra = 0;

    std::string Msg() const; // empty for an unknown MsgType
    DESCRIBED(AdhocAnnouncementData)
};
