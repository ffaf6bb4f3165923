#pragma once
#include "engine/reflect/type.h"

// Runs over the top of the screen again and again.
struct AnnouncementData {
    int Id = 0;
    std::string StartTime;
    std::string Msg;
    int LoopEveryMinutes = 0;
    DESCRIBED(AnnouncementData)
};

// Runs once: somebody has had great luck.
struct AdhocAnnouncementData {
    int MsgType = 0;
    std::string PlayerName;
    int MsgPara = 0;
    int MsgParaExtra = 0;

    std::string Msg() const; // empty for news that this version does not know
    DESCRIBED(AdhocAnnouncementData)
};
