/*
 * Takes the player from the lobby into a quick match or a numbered room. StepServer connects and
 * identifies him; then MatchMakingCoroutine goes on to search, exchange data and wait for the
 * start, while HostCoroutine and JoinCoroutine end in EnterRoom. The coroutines and the handlers
 * talk through m_ConnectStep alone: messages, Cancel and a disconnect change it, and a coroutine
 * goes on only if it finds the value it expects. Take clears up after a step that fails, so its
 * callers just return.
 */
#include "engine/device/device.h"
#include "engine/object/scene_object.h"
#include "engine/time/clocks.h"
#include "engine/ui/button.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/inventory_net.h"
#include "game/lobby/room_entry.h"
#include "game/lobby/ui_network_lobby_auto_panel.h"
#include "game/net/room/nl_room_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "texts/UIText.h"

// The steps from the lobby into a room. Each one sends a request and waits until `m_ConnectStep` changes: by the
// answer, when the player cancels, or when the connection ends.

using enum NLHandlerType;

struct UINetworkLobbyAutoPanel::Step {
    // The first value is set while the step runs, the second one means that it has succeeded. Any
    // other change ends the step too, mostly as a failure.
    CONNECT_STEP waits, leadsTo;
    TextName<> tip;
    bool (*isThere)(const NLRoomManager& room) = nullptr; // without it, a message ends the step
    // Chooses the popup with the running time, which brings its own text, so the tip isn't shown
    // then.
    bool countsSeconds = false;
};

// Used twice in a quick match, for the other players and then for the start message, so these two
// waits can take up to 40 seconds together.
static constexpr double PATIENCE = 20; // seconds

// ---- steps

Ref<PopupBase> UINetworkLobbyAutoPanel::ShowDialog(Step step)
{
    const Callback<> cancel{this, &UINetworkLobbyAutoPanel::Cancel};
    if (step.countsSeconds) return popups().PopUpMatchPopup(cancel);
    return popups().ConfirmCustom(say(step.tip), say(UIText::NEVER_MIND), cancel);
}

Task UINetworkLobbyAutoPanel::Take(Step step, std::string failure)
{
    const Ref<PopupBase> dialog = ShowDialog(step);
    m_ConnectStep = step.waits;
    while (m_ConnectStep == step.waits) {
        // Tested before the first wait, so a condition that already holds costs no frame.
        if (step.isThere && step.isThere(*m_Room))
            m_ConnectStep = step.leadsTo;
        else
            co_await nextFrame();
    }
    dialog->Hide();
    // A match can be found so quickly that one step is skipped.
    if (m_ConnectStep == step.leadsTo || m_ConnectStep == MATCH_MAKING_WAIT_ACK) co_return;
    // A cancelled step ends without a message, since the player asked for it. Other failures show
    // the caller's text or, if there is none, the general one.
    if (m_ConnectStep != CONNECTION_CANCEL && failure.empty()) ShowNotConnected();
    if (m_ConnectStep != CONNECTION_CANCEL && !failure.empty()) popups().Confirm(failure);
    ResetStatus();
}

Task UINetworkLobbyAutoPanel::StepServer()
{
    constexpr auto isConnected = [](const NLRoomManager& room) { return room.Connected; };
    constexpr auto isKnown = [](const NLRoomManager& room) { return room.m_PlayerSenderId > 0; };
    static constexpr Step CALL{CONNECT_TO_SERVER, CONNECT_TO_SERVER_ACK, UIText::COOP_CALLING, isConnected};
    static constexpr Step SHOW_PAPERS{TOKEN_CHECKING, TOKEN_CHECKING_ACK, UIText::COOP_CHECKING, isKnown};
    m_BuyCountBtn->setInteractable(false);
    // Has to come before the call: it sets m_Room, which the conditions of both steps read, and no
    // early message is missed.
    Listen();
    // ResetStatus gives this back to the system.
    device().screenSleep = Device::NEVER_SLEEPS;
    RoomEntry::callServer();
    co_await Take(CALL);
    // After a failure Take has left IDLE here, and the caller's own test for TOKEN_CHECKING_ACK
    // then fails as well.
    if (m_ConnectStep != CONNECT_TO_SERVER_ACK) co_return;
    RoomEntry::sayWhoIAm();
    co_await Take(SHOW_PAPERS);
}

// ---- quick match

static NLMessagePack matchRequest(const NetPartyInfo* party)
{
    const auto leader = party ? account().GetUnitInfo(party->LeaderCharInfoId) : nullptr;
    NLMessagePack request(SYS_PLAYER_ROOM_AUTO, player().Level, RoomEntry::event()->StageId);
    // The request carries the strength of the leader with his pilot in the frame field, or 0
    // without a leader.
    request.FrameIndex = leader ? leader->GetBattlePoint(account().GetPilotInfo(party->LeaderPilotInfoId).get()) : 0;
    return request;
}

Task UINetworkLobbyAutoPanel::MatchMakingCoroutine()
{
    static constexpr Step ASK{MATCH_MAKING_JOIN, MATCH_MAKING_JOIN_ACK, UIText::COOP_FINDING_ROOM};
    static constexpr Step WAIT{MATCH_MAKING_WAIT, MATCH_MAKING_WAIT_ACK, UIText::COOP_FINDING_PLAYERS, nullptr, true};
    co_await StepServer();
    if (m_ConnectStep != TOKEN_CHECKING_ACK) co_return;
    m_Room->SendMessagePack(matchRequest(account().GetPartyInfo(m_CurTeamIndex).get()));
    co_await Take(ASK);
    // Passed over when the room was found within the same frame: the two answers then move the
    // step from MATCH_MAKING_JOIN straight to MATCH_MAKING_WAIT_ACK.
    if (m_ConnectStep == MATCH_MAKING_JOIN_ACK) co_await Take(WAIT);
    if (m_ConnectStep == MATCH_MAKING_WAIT_ACK) co_await StepSyncMatchMaking();
    if (m_ConnectStep == MATCH_MAKING_SYNC_ACK) co_await WaitForStart();
}

// Exchanges the players' data, and reports ready as soon as there are enough players.
Task UINetworkLobbyAutoPanel::StepSyncMatchMaking()
{
    // Set by hand, because this step waits for a number of players with a time limit, which Take
    // doesn't offer.
    m_ConnectStep = MATCH_MAKING_SYNC;
    RoomEntry::showParty(account().GetPartyInfo(m_CurTeamIndex).get());
    popups().PopupBlockInput(false, true, say(UIText::COOP_ALL_READY));
    // Unscaled time keeps the limit at real seconds, whatever the speed of the game.
    const double end = clocks().unscaled() + PATIENCE;
    while (clocks().unscaled() < end && m_Room->m_RoomPlayerMap.size() < RoomEntry::ENOUGH_PLAYERS)
        co_await nextFrame();
    // Counted again because the loop also ends by time; a player who arrives in the last frame
    // still counts.
    if (m_Room->m_RoomPlayerMap.size() >= RoomEntry::ENOUGH_PLAYERS) {
        // turnReady switches the flag, so it has to start from false to end up as ready.
        m_Room->m_IsReady = false;
        RoomEntry::turnReady();
        m_ConnectStep = MATCH_MAKING_SYNC_ACK;
        co_return;
    }
    popups().HideBlockInput();
    ShowNotConnected();
    ResetStatus();
}

// The start message opens the battle and thereby ends this task.
Task UINetworkLobbyAutoPanel::WaitForStart()
{
    popups().PopupBlockInput(false, true, say(UIText::COOP_ALL_READY));
    // Getting past this line means that no start message came in time.
    co_await realSeconds(PATIENCE);
    popups().HideBlockInput();
    popups().Confirm(say(UIText::COOP_NO_START));
    ResetStatus();
}

// ---- a room with a number

void UINetworkLobbyAutoPanel::OnHostButton()
{
    // The event is needed by callServer, which reads the address from it.
    if (m_ConnectStep == IDLE && RoomEntry::event()) start(HostCoroutine());
}

void UINetworkLobbyAutoPanel::JoinRoom(int roomId)
{
    if (m_ConnectStep != IDLE || !RoomEntry::event()) return;
    // Only numbers below zero are turned down here; any other, 0 included, is sent to the room
    // server to decide.
    if (roomId >= 0) {
        start(JoinCoroutine(roomId));
        return;
    }
    popups().Confirm(say(UIText::NO_SUCH_ROOM));
    ResetStatus();
}

Task UINetworkLobbyAutoPanel::HostCoroutine()
{
    static constexpr Step OPEN{MATCH_MAKING_WAIT, MATCH_MAKING_WAIT_ACK, UIText::COOP_FINDING_ROOM};
    co_await StepServer();
    if (m_ConnectStep != TOKEN_CHECKING_ACK) co_return;
    m_Room->CreateRoom();
    co_await Take(OPEN);
    if (m_ConnectStep == MATCH_MAKING_WAIT_ACK) co_await EnterRoom();
}

Task UINetworkLobbyAutoPanel::JoinCoroutine(int roomId)
{
    static constexpr Step JOIN{MATCH_MAKING_WAIT, MATCH_MAKING_WAIT_ACK, UIText::COOP_FINDING_ROOM};
    co_await StepServer();
    if (m_ConnectStep != TOKEN_CHECKING_ACK) co_return;
    m_Room->JoinRoom(roomId);
    const std::string failure = say(UIText::COOP_JOIN_FAILED);
    // A refused number gets its own text, as the connection itself may be fine.
    co_await Take(JOIN, failure);
    if (m_ConnectStep == MATCH_MAKING_WAIT_ACK) co_await EnterRoom();
}

// Opens the room screen, which takes over the connection. Tries again while that screen is still closing from last
// time.
Task UINetworkLobbyAutoPanel::EnterRoom()
{
    m_ConnectStep = JOINING_ROOM;
    // Also empties m_Room, so disabled() doesn't close the connection when this screen makes way
    // for the next one.
    StopListening();
    UIMiddlePanel& screens = *UIMiddlePanel::Instance();
    const UIFadePanel* own = object().getAbove<UIFadePanel>();
    // Asks once per frame until the panel on show is no longer this one.
    for (; screens.ShowingPanel() == own; co_await nextFrame()) screens.ShowFadePanelByName("NetworkRoomPanel");
}

// ---- messages of the room

void UINetworkLobbyAutoPanel::NetworkMessageHandler(const NLMessagePack& pack)
{
    switch (pack.MsgType) {
    case SYS_PLAYER_ROOM_AUTO_ACK:
        // This answer fits only the step that asked for it; at any other step it counts as an
        // error.
        m_ConnectStep = m_ConnectStep == MATCH_MAKING_JOIN ? MATCH_MAKING_JOIN_ACK : CONNECTION_ERROR;
        return;
    case SYS_PLAYER_ROOM_HOST_ACK:
    case SYS_PLAYER_ROOM_JOIN_ACK: {
        // The answer may come before the waiting step has begun, hence the second value.
        const bool isAsked = m_ConnectStep == MATCH_MAKING_WAIT || m_ConnectStep == MATCH_MAKING_JOIN_ACK;
        // An answer without a valid room number is a refusal: with id 0 the step becomes
        // CONNECTION_ERROR, and Take shows the failure.
        m_ConnectStep = isAsked && m_Room->m_RoomId > 0 ? MATCH_MAKING_WAIT_ACK : CONNECTION_ERROR;
        return;
    }
    case SYS_PLAYER_ROOM_START: return Launch();
    default: return;
    }
}

void UINetworkLobbyAutoPanel::NetworkDisconnectHandler(bool)
{
    // Without the test a disconnect in the idle lobby would leave an error step behind, and the
    // buttons, which need IDLE, would stop working.
    if (m_ConnectStep != IDLE) m_ConnectStep = CONNECTION_ERROR;
}
