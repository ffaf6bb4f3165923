/*
 * Converts between the player info of a packet and a room member; taking info in also marks the
 * member connected, a flag that the info built from him does not carry.
 */
#include "game/net/room/nl_player_client.h"

void NLPlayerClient::InitByPlayerInfo(const NLPlayerInfo& info)
{
    m_PlayerName = info.playerName;
    m_Ready = info.ready;
    m_Connected = true;
    m_UnitInfo = info.GetUnitInfo();
    m_PilotInfo = info.GetPilotInfo();
}

std::shared_ptr<NLPlayerInfo> NLPlayerClient::GetPlayerInfo() const
{
    auto info = std::make_shared<NLPlayerInfo>();
    info->CopyFromUnitInfo(m_UnitInfo.get());
    info->CopyFromPilotInfo(m_PilotInfo.get());
    info->playerName = m_PlayerName;
    info->ready = m_Ready;
    return info;
}
