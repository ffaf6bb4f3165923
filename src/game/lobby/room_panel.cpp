/*
 * Ties a panel's two handlers to the events of the room manager and unties them again, with m_Room
 * set only in between.
 */
#include "game/lobby/room_panel.h"

#include "game/net/room/nl_room_manager.h"

DESCRIBE(RoomPanel) {}

void RoomPanel::Listen()
{
    // Drops an earlier registration, so that listening twice doesn't add the handlers twice.
    StopListening();
    m_Room = NLRoomManager::I();
    m_Room->serverDisconnectedEvent.add(this, &RoomPanel::NetworkDisconnectHandler);
    m_Room->syncHandlerEvent.add(this, &RoomPanel::NetworkMessageHandler);
}

void RoomPanel::StopListening()
{
    if (m_Room) {
        m_Room->serverDisconnectedEvent.remove(this, &RoomPanel::NetworkDisconnectHandler);
        m_Room->syncHandlerEvent.remove(this, &RoomPanel::NetworkMessageHandler);
    }
    m_Room = nullptr;
}
