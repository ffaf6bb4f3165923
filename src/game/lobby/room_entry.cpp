/*
 * Reads the co-op event from the player's state and sends the messages with which a player enters
 * a room, shows his party and reports ready. Nothing is stored here; the functions work on the one
 * room manager. callServer comes first, and sayWhoIAm needs a standing connection.
 */
#include "game/lobby/room_entry.h"

#include "engine/object/scene_object.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/net/room/nl_room_manager.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"

using enum NLHandlerType;

const CoopBattleEventData* RoomEntry::event() { return state().CoopBattleEventData.get(); }
StageInfo* RoomEntry::stage() { return event() ? StaticResManager::GetInfoByID<StageInfo>(event()->StageId) : nullptr; }

void RoomEntry::callServer()
{
    // The event is used without a check, so callers make sure beforehand that there is one.
    room().SetServerDetail(event()->ServerIP, uint16_t(event()->TCPPort), uint16_t(event()->UDPPort));
    room().ConnectToServer();
}

void RoomEntry::sayWhoIAm()
{
    NLMessagePack token(SYS_PLAYER_TOKEN, player().Id, player().ServerId);
    token.FrameIndex = GameConfig::BundleVersion;
    room().SendMessagePack(token);
}

void RoomEntry::showParty(const NetPartyInfo* party)
{
    auto me = std::make_shared<NLPlayerInfo>();
    // Without a party the message still carries the name and the ready state.
    if (party) {
        me->CopyFromUnitInfo(account().GetUnitInfo(party->LeaderCharInfoId).get());
        me->CopyFromPilotInfo(account().GetPilotInfo(party->LeaderPilotInfoId).get());
    }
    me->playerName = player().Nickname;
    me->ready = room().IsReady();
    // The player's own data goes out in the form of an answer, unasked; the second message is the
    // question to the others.
    room().SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_SYNC_INFO_ACK, room().m_PlayerIndex, 0, me));
    room().SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_SYNC_INFO, room().m_PlayerIndex));
}

void RoomEntry::turnReady()
{
    if (room().m_RoomId < 1 || room().m_PlayerSenderId < 1) return;
    // Switched before sending, because the message carries the new state.
    room().m_IsReady = !room().m_IsReady;
    room().SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_READY, room().m_PlayerIndex, room().m_IsReady));
}

void RoomEntry::leave()
{
    if (!NLRoomManager::IsDestroy()) room().object().destroy();
}

void RoomEntry::prepareBattle()
{
    room().ReadyLoadingProgress();
    state().SetDefaultBattleInfo();
    state().battleStageInfo = stage();
}
