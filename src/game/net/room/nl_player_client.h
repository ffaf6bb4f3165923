#pragma once
#include "game/net/room/nl_packets.h"

// A member of the room, as this client knows him.
struct NLPlayerClient {
    std::string m_PlayerName;
    bool m_Ready = false;
    bool m_Connected = false;
    std::shared_ptr<NetUnitInfo> m_UnitInfo;   // none for a unit that the tables do not know
    std::shared_ptr<NetPilotInfo> m_PilotInfo; // none without a pilot

    void InitByPlayerInfo(const NLPlayerInfo& info);
    std::shared_ptr<NLPlayerInfo> GetPlayerInfo() const;
};
