/*
 * Runs a lobby in which players gather in slots, report ready and are started by the host.
 * Reconnect is the way in, both when the panel opens and after the host has left: it clears the
 * display, connects, identifies the player and then unlocks the buttons. The buttons mostly just
 * send requests; NetworkMessageHandler takes the answers and redraws through ShowRoom and
 * ReloadDisplay. m_MatchMakingMode marks a quick match, where the player is reported ready without
 * pressing anything.
 */
#include "game/lobby/ui_network_lobby_panel.h"

#include "engine/device/log.h"
#include "engine/object/scene_object.h"
#include "engine/text/number.h"
#include "engine/ui/button.h"
#include "game/account/inventory_net.h"
#include "game/lobby/room_entry.h"
#include "game/net/room/nl_room_manager.h"
#include "game/team/sortie.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_player_face_icon.h"

DESCRIBE(UINetPlayerSlot) { FIELDS(m_Icon, m_DisplayName, m_ReadyText); }
DESCRIBE(UINetworkLobbyPanel)
{
    FIELDS(m_TxtRoomId, m_HostBtn, m_JoinBtn, m_AutoMatchBtn, m_StartBtn, m_ReadyBtn, m_PlayerSlotList);
    OPERATIONS(OnHostButton, OnJoinButton, OnAutoMatchButton, OnReadyButton, OnStartButton);
}

using enum NLHandlerType;

void UINetPlayerSlot::SetupSlot(int playerUniqueId, const NLPlayerInfo* playerData)
{
    // Id 0 marks a free slot, which is hidden; without data the slot is free whatever id was
    // passed.
    PlayerInfoId = playerData ? playerUniqueId : 0;
    IsReady = playerData && playerData->ready;
    object().setOn(PlayerInfoId);
    if (!PlayerInfoId) return;
    m_Icon->SetupBtn(playerData->CharInfoId, false, -1);
    write(m_DisplayName, literalText(playerData->playerName));
    show(m_ReadyText, IsReady);
}

// ---- the connection

void UINetworkLobbyPanel::enabled() { m_Connecting = start(Reconnect()); }

void UINetworkLobbyPanel::disabled()
{
    StopListening();
    // A battle that is being launched goes on with this connection.
    if (!m_IsLaunchingGame) RoomEntry::leave();
}

Task UINetworkLobbyPanel::Reconnect()
{
    m_IsLaunchingGame = m_MatchMakingMode = false;
    for (UIButton* button : {m_HostBtn.get(), m_JoinBtn.get(), m_AutoMatchBtn.get()}) {
        button->object().setOn(true);
        // Visible but locked until the end of this task, when the server knows the player.
        button->setInteractable(false);
    }
    show(m_StartBtn, false);
    show(m_ReadyBtn, false);
    write(m_TxtRoomId, "");
    // Comes before leaving, so that closing the old connection isn't reported to this panel. It
    // also empties m_Room, which makes ReloadDisplay below clear all slots.
    StopListening();
    RoomEntry::leave(); // a new client starts without the old room's state
    ReloadDisplay();
    // The event and the party are read from the account, so its data has to be there first.
    do co_await nextFrame();
    while (!InventoryNet::I() || !account().loadFinished);
    // Without an event there is no server to call, and the three buttons stay locked.
    if (!RoomEntry::event()) co_return;

    // Sets m_Room, which the two waiting loops below read.
    Listen();
    RoomEntry::callServer();
    while (!m_Room->Connected) co_await nextFrame();
    RoomEntry::sayWhoIAm();
    while (!m_Room->m_PlayerSenderId) co_await nextFrame();
    for (UIButton* button : {m_HostBtn.get(), m_JoinBtn.get(), m_AutoMatchBtn.get()}) button->setInteractable(true);
}

// ---- buttons

bool UINetworkLobbyPanel::MayEnter() const { return m_Room && m_Room->m_RoomId < 1 && m_Room->m_PlayerSenderId > 0; }

void UINetworkLobbyPanel::OnHostButton()
{
    // An earlier quick match may have left the flag set; in a room of his own the host needs the
    // start button.
    m_MatchMakingMode = false;
    if (MayEnter()) m_Room->CreateRoom();
}

void UINetworkLobbyPanel::OnJoinButton()
{
    if (MayEnter()) popups().ConfirmInput("Room Number", {this, &UINetworkLobbyPanel::JoinRoom});
}

void UINetworkLobbyPanel::JoinRoom(const std::string& roomNumber)
{
    m_MatchMakingMode = false;
    const std::optional<int> number = readNumber<int>(roomNumber);
    // Asked again, because the connection may have changed while the input popup was open.
    if (number && MayEnter()) m_Room->JoinRoom(*number);
}

void UINetworkLobbyPanel::OnAutoMatchButton()
{
    // The mode isn't set here but when the server answers, so an unanswered request changes
    // nothing.
    if (MayEnter()) m_Room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_AUTO));
}

void UINetworkLobbyPanel::OnReadyButton()
{
    if (m_Room) RoomEntry::turnReady();
}

void UINetworkLobbyPanel::OnStartButton()
{
    if (m_Room && m_Room->IsHost() && m_Room->m_PlayerSenderId > 0)
        m_Room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_START));
}

// ---- messages of the room

void UINetworkLobbyPanel::ReloadDisplay()
{
    // All slots are cleared first, so players who have left disappear.
    for (const Ref<UINetPlayerSlot>& slot : m_PlayerSlotList) slot->SetupSlot(0, nullptr);
    bool areReady = true;
    // Without a room an empty map stands in, and the loop has nothing to do.
    const auto players = m_Room ? m_Room->m_RoomPlayerMap : decltype(m_Room->m_RoomPlayerMap)();
    for (const auto& [place, player] : players) {
        areReady = areReady && player->m_Ready;
        // Places count from 1, slots from 0: place 1 goes to slot 0. With three slots, a player at
        // place 4 isn't shown, but his ready state has already been counted above.
        if (place < 1 || size_t(place) > m_PlayerSlotList.size()) continue;
        m_PlayerSlotList[size_t(place) - 1]->SetupSlot(place, player->GetPlayerInfo().get());
    }
    m_StartBtn->setInteractable(areReady);
}

void UINetworkLobbyPanel::ShowRoom()
{
    write(m_TxtRoomId, m_Room->m_RoomId);
    for (const Ref<UIButton>& button : {m_HostBtn, m_JoinBtn, m_AutoMatchBtn}) show(button, false);
    RoomEntry::showParty(account().GetCurrentPartyInfo().get());
    // A quick match has no button to press, so ready is reported at once. Otherwise the host gets
    // the start button and the others the ready button.
    if (m_MatchMakingMode)
        OnReadyButton();
    else
        show(m_Room->IsHost() ? m_StartBtn : m_ReadyBtn, true);
}

void UINetworkLobbyPanel::NetworkMessageHandler(const NLMessagePack& pack)
{
    switch (pack.MsgType) {
    case SYS_PLAYER_LEAVE:
        // The room ends with its host, so everything starts over from a new connection. When
        // another player leaves, the slots are just redrawn.
        if (pack.Para1 == 1) {
            popups().Confirm("Host Leave");
            // A Reconnect still waiting from before would otherwise run beside the new one.
            stop(m_Connecting);
            m_Connecting = start(Reconnect());
            return;
        }
        [[fallthrough]];
    case SYS_PLAYER_ROOM_SYNC_INFO_ACK:
    case SYS_PLAYER_ROOM_READY: return ReloadDisplay();
    // Only notes the mode; ShowRoom reads it when the answer with the room arrives.
    case SYS_PLAYER_ROOM_AUTO_ACK: m_MatchMakingMode = true; return;
    case SYS_PLAYER_ROOM_HOST_ACK:
    case SYS_PLAYER_ROOM_JOIN_ACK:
        if (m_Room->m_RoomId > 0) return ShowRoom();
        write(m_TxtRoomId, "");
        popups().Confirm("Wrong Room Id");
        return;
    case SYS_PLAYER_ROOM_START:
        // Set before the sortie begins, so that disabled() leaves the connection open when this
        // panel closes.
        m_IsLaunchingGame = true;
        RoomEntry::prepareBattle();
        return Sortie::begin();
    default: return;
    }
}

void UINetworkLobbyPanel::NetworkDisconnectHandler(bool isNormal)
{
    if (!isNormal) Log::error("Cannot connect to network server");
    ReloadDisplay();
}
