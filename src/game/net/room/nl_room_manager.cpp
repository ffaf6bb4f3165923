#include "game/net/room/nl_room_manager.h"

#include "engine/object/static.h"

DESCRIBE(NLRoomManager) {}

static Static<Ref<NLRoomManager>> s_Instance;

NLRoomManager* NLRoomManager::I() { return s_Instance->get(); }
void NLRoomManager::created() { s_Instance = this; }
