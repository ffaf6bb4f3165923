#pragma once
#include "game/account/events/activity_records.h"

// The stage that players fight together, the hours of the day for it, and the server of the rooms.
struct CoopBattleEventData {
    int Id = 0;
    int StageId = 0;
    std::string EventStartTime;
    std::string EventEndTime;
    std::string TodayStartTime;
    std::string TodayEndTime;
    std::string ImgUrl;
    Ref<Texture> Image;
    std::string ServerIP;
    int TCPPort = 0; // WebSocket
    int UDPPort = 0; // KCP
    std::vector<BonusUnitGroup> m_BonusUnitList;
    std::vector<PrizeDisplay> m_PrizeDisplayList;

    // 1: open today; 0: closed; -1: opens later.
    int isEventOpen(Date serverTime) const;
    void ReadJsonResult(const Json& json);
    DESCRIBED(CoopBattleEventData)
};
