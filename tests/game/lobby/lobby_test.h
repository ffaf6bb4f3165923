/*
 * Gives the lobby tests their common ground: a fixture that opens the lobby, waits for messages
 * from the game, and owns the scripted room at the other end of the line.
 */
#pragma once
#include "game/hub_test.h"
#include "scripted_room.h"

#include "game/account/battles/boss_event_data.h"
#include "game/core/text/say.h"
#include "game/lobby/ui_network_lobby_auto_panel.h"
#include "game/net/room/nl_room_manager.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

// A player who goes to the lobby, with a room server that the test plays.
class LobbyTest : public HubTest {
protected:
    void openLobby()
    {
        UIMiddlePanel::Instance()->ShowFadePanelByName("NetworkLobbyAutoPanel");
        ASSERT_TRUE(arrives("NetworkLobbyAutoPanel"));
    }
    // Keeps asking the room until the message comes. Messages of other kinds that arrive earlier
    // are dropped, so wait for them in the order they are sent. A timeout fails the test but
    // doesn't stop it, and the result is then empty.
    std::optional<NLMessagePack> hears(NLHandlerType type, double seconds = 5)
    {
        std::optional<NLMessagePack> pack;
        EXPECT_TRUE(waitFor([&] { return (pack = room.hears(type)).has_value(); }, seconds)) << nameOf(type);
        return pack;
    }

    // ---- others in the room
    static std::shared_ptr<NLPlayerInfo> member(const std::string& name, int unit, int pilot, bool ready = false)
    {
        auto info = std::make_shared<NLPlayerInfo>();
        info->playerName = name;
        info->ready = ready;
        info->CharInfoId = unit, info->Level = 30, info->Star = 3, info->Quality = 4;
        info->PilotInfoId = pilot, info->PilotLevel = 20, info->PilotStar = 2;
        return info;
    }

    ScriptedRoom room{device.server};
};
