#include "engine/device/device.h"
#include "engine/object/scene_object.h"
#include "engine/ui/button.h"
#include "game/account/inventory_net.h"
#include "game/hub/ui_main_menu_top_bar.h"
#include "game/lobby/coop_panel.h"
#include "game/lobby/room_entry.h"
#include "game/lobby/ui_capture_screen_panel.h"
#include "game/net/commands/guild_commands.h"
#include "game/net/room/nl_room_manager.h"
#include "game/net/sending.h"
#include "game/tables/stages/battle_kind.h"
#include "game/team/ui_char_detail_box.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_card_graphic_image.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

// A room with a number: its players, who is ready, and the host's start button. The lobby hands its connection over to
// this screen; leaving the screen leaves the room.
class UINetworkRoomPanel : public CoopPanel {
public:
    void OnReadyBtn();
    void OnStartBtn();
    void OnGuildBtn(); // invites the guild through its chat
    void OnInfoBtn() { OnInfoBtnPress(); }
    void OnBuyCountBtn() { BuyPlayCount(); }
    void ResetStatus(); // leaves the room and returns to the lobby

protected:
    void enabled() override;
    void disabled() override;
    void OnPlaysBought() override { SetupPanel(); }

private:
    void SetupPanel();
    void UpdatePlayerInfo();
    void UpdateStartBtn();
    Task Invite();
    void Leave();
    void NetworkMessageHandler(const NLPacket::NLMessagePack& pack) override;
    void NetworkDisconnectHandler(bool isNormal) override;

    // A seat for each player; the lists are equally long.
    std::vector<Ref<UICharDetailBox>> m_PlayerBoxs;
    std::vector<Ref<UICardGraphicImage>> m_PlayerImage;
    std::vector<Ref<UILabel>> m_PlayerNames;
    std::vector<Ref<SceneObject>> m_HostObj, m_ReadyText;
    Ref<UILabel> m_EventTilte, m_RoomID;
    Ref<UIButton> m_StartBtn, m_ReadyBtn, m_GuildBtn;

    DESCRIBED(UINetworkRoomPanel, CoopPanel)
};

DESCRIBE(UINetworkRoomPanel)
{
    FIELDS(m_PlayerBoxs, m_PlayerImage, m_PlayerNames, m_HostObj, m_ReadyText, m_EventTilte, m_RoomID, m_StartBtn,
           m_ReadyBtn, m_GuildBtn);
    OPERATIONS(OnReadyBtn, OnStartBtn, OnGuildBtn, OnInfoBtn, OnBuyCountBtn, ResetStatus);
}

using enum NLHandlerType;

static constexpr int HOST = 1; // the place of the player who opened the room

// ---- coming and going

// Whoever opened the chat would leave the room, and a host would close it for all.
static void allowChat(bool isAllowed)
{
    if (UIMainMenuTopBar* bar = UIMainMenuTopBar::Instance()) bar->AllowChat(isAllowed);
}

void UINetworkRoomPanel::enabled()
{
    CoopPanel::enabled();
    m_ConnectStep = JOINING_ROOM;
    allowChat(false);
    Listen();
    device().screenSleep = Device::NEVER_SLEEPS;
    RoomEntry::showParty(account().GetCurrentPartyInfo().get());
    SetupPanel();
    // Lost while this screen was opening. `--layout` shows the screen without others to go back to.
    if (!m_Room->Connected && UIMiddlePanel::Instance()) NetworkDisconnectHandler(false);
}

void UINetworkRoomPanel::disabled()
{
    allowChat(true);
    if (m_Room && m_ConnectStep != LAUNCHING_GAME)
        m_Room->object().destroy(); // not RoomEntry::leave(): the lobby may already have a new connection
    StopListening();
}

void UINetworkRoomPanel::Leave() { UIMiddlePanel::LeavePanel(object().getAbove<UIFadePanel>()); }

void UINetworkRoomPanel::ResetStatus()
{
    stopAllTasks();
    if (m_Room) m_Room->object().destroy();
    StopListening();
    Leave();
}

// ---- what is shown

void UINetworkRoomPanel::SetupPanel()
{
    const StageInfo* stage = RoomEntry::stage();
    write(m_EventTilte, stage ? say(kindOf(stage->stageType).title) : "");
    SetupSeasonTime();
    ShowPlayCount();
    write(m_RoomID, format("ID:{0}", m_Room->m_RoomId));
    UpdatePlayerInfo();
    show(m_GuildBtn, m_Room->m_IsHost);
    m_GuildBtn->setInteractable(true);
    UpdateStartBtn();
}

void UINetworkRoomPanel::UpdatePlayerInfo()
{
    const auto seated = RoomSeats{m_PlayerBoxs, m_PlayerImage, m_PlayerNames}.Fill();
    for (size_t seat = 0; seat < seated.size(); ++seat) {
        const auto& [place, player] = seated[seat];
        show(m_HostObj[seat], place == HOST);
        show(m_ReadyText[seat], place != HOST && player->m_Ready);
    }
}

void UINetworkRoomPanel::UpdateStartBtn()
{
    const bool isHost = m_Room->m_IsHost;
    show(m_ReadyBtn, !isHost);
    show(m_StartBtn, isHost);
    m_ReadyBtn->setInteractable(!isHost && !m_Room->IsReady());
    const auto& players = m_Room->m_RoomPlayerMap;
    m_StartBtn->setInteractable(std::all_of(players.begin(), players.end(), [](const auto& player) {
        return player.first == HOST || !player.second || player.second->m_Ready;
    }));
}

// ---- buttons

void UINetworkRoomPanel::OnReadyBtn()
{
    RoomEntry::turnReady();
    // Shown at once: the server doesn't send a player's own message back.
    const auto me = m_Room->m_RoomPlayerMap.find(m_Room->m_PlayerIndex);
    if (me != m_Room->m_RoomPlayerMap.end() && me->second) me->second->m_Ready = m_Room->m_IsReady;
    UpdatePlayerInfo();
    UpdateStartBtn();
}

// Asks the server to start. The battle opens, for the host too, when the server sends this message to all.
void UINetworkRoomPanel::OnStartBtn()
{
    const auto& players = m_Room->m_RoomPlayerMap;
    const auto isReady = [](const auto& player) { return !player.second || player.second->m_Ready; };
    const bool areReady = std::all_of(players.begin(), players.end(), isReady);
    if (players.size() < RoomEntry::ENOUGH_PLAYERS || !areReady) {
        popups().Confirm(
            say(players.size() < RoomEntry::ENOUGH_PLAYERS ? PopupText::COOP_NEEDS_THREE : PopupText::COOP_NOT_READY));
        return;
    }
    m_ConnectStep = MATCH_MAKING_SYNC_ACK;
    if (m_Room->IsHost() && m_Room->m_PlayerSenderId >= 1)
        m_Room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_START));
}

void UINetworkRoomPanel::OnGuildBtn() { start(Invite()); }

Task UINetworkRoomPanel::Invite()
{
    Sending<CmdGuildSendMessage> call;
    call->Message = say(UIText::COOP_GUILD_CALL);
    call->CoopRoomId = m_Room->m_RoomId;
    co_await call.send();
    if (call.refused()) co_return;
    popups().Confirm(say(PopupText::COOP_GUILD_CALLED));
    m_GuildBtn->setInteractable(false);
}

// ---- messages of the room

void UINetworkRoomPanel::NetworkMessageHandler(const NLMessagePack& pack)
{
    const auto answered = [this](CONNECT_STEP asked, CONNECT_STEP got) {
        const bool fits = m_ConnectStep == asked || m_ConnectStep == JOINING_ROOM;
        m_ConnectStep = fits ? got : CONNECTION_ERROR;
        if (fits) UpdatePlayerInfo();
    };
    switch (pack.MsgType) {
    case SYS_PLAYER_LEAVE:
        if (pack.Para1 == HOST) {
            popups().Confirm(say(PopupText::COOP_ROOM_CLOSED));
            return Leave();
        }
        [[fallthrough]];
    case SYS_PLAYER_ROOM_SYNC_INFO_ACK:
    case SYS_PLAYER_ROOM_READY: UpdatePlayerInfo(); return UpdateStartBtn();
    case SYS_PLAYER_ROOM_AUTO_ACK: return answered(MATCH_MAKING_JOIN, MATCH_MAKING_JOIN_ACK);
    case SYS_PLAYER_ROOM_HOST_ACK:
    case SYS_PLAYER_ROOM_JOIN_ACK: return answered(MATCH_MAKING_WAIT, MATCH_MAKING_WAIT_ACK);
    case SYS_PLAYER_ROOM_START: return Launch();
    default: return;
    }
}

void UINetworkRoomPanel::NetworkDisconnectHandler(bool isNormal)
{
    if (m_ConnectStep == IDLE) return;
    m_ConnectStep = CONNECTION_ERROR;
    Leave();
    if (!isNormal) ShowNotConnected();
}
