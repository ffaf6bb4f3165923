#pragma once
#include "engine/object/component.h"

class NLRoomManager;
namespace NLPacket {
struct NLMessagePack;
}

// A panel that receives the room's messages while players gather.
class RoomPanel : public Component {
protected:
    void Listen();
    void StopListening();
    virtual void NetworkMessageHandler(const NLPacket::NLMessagePack& pack) = 0;
    virtual void NetworkDisconnectHandler(bool isNormal) = 0;

    Ref<NLRoomManager> m_Room; // set while listening

    DESCRIBED(RoomPanel, Component)
};
