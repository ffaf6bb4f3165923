/*
 * Writes the popup's texts each time it is enabled and reports its two main buttons as events, so
 * the work on the room is left to the listeners.
 */
#include "game/lobby/ui_netword_lobby_setting_panel.h"

#include "engine/object/scene_object.h"
#include "engine/text/number.h"
#include "engine/ui/input_field.h"
#include "game/core/text/say.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

DESCRIBE(UINetwordLobbySettingPanel)
{
    FIELDS(titleText, hints, roomIDText, btnCreateText, btnSearchText, roomIdInput, m_HostRoomEvent, m_JoinRoomEvent);
    OPERATIONS(OnHostButton, OnJoinButton, OnNetworkLobbyAutoPanelClose);
}

void UINetwordLobbySettingPanel::Display()
{
    write(titleText, say(UIText::PLAY_WITH_FRIENDS));
    write(hints, say(UIText::COOP_OWN_ROOM));
    write(roomIDText, say(UIText::ROOM_NUMBER));
    write(btnCreateText, say(UIText::OPEN_ROOM));
    write(btnSearchText, say(UIText::ENTER_ROOM));
    // The preset number is used up here: 42 is filled in once, and the next opening shows 0 again.
    roomIdInput->setValue(std::to_string(std::exchange(m_defaultRoomId, 0)));
}

void UINetwordLobbySettingPanel::OnHostButton() { (*m_HostRoomEvent)(); }
// UINetworkLobbyAutoPanel::JoinRoom answers any number below zero with a message instead of
// connecting.
void UINetwordLobbySettingPanel::OnJoinButton()
{
    (*m_JoinRoomEvent)(readNumber<int>(roomIdInput->value()).value_or(-1));
}
void UINetwordLobbySettingPanel::OnNetworkLobbyAutoPanelClose() { object().setOn(false); }
