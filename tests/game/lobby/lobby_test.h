#pragma once
#include "game_test.h"
#include "scripted_room.h"

#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/scene/scenes.h"
#include "game/account/battles/coop_battle_event_data.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/core/text/say.h"
#include "game/hub/ui_main_scene.h"
#include "game/lobby/ui_network_lobby_auto_panel.h"
#include "game/net/commands/login_commands.h"
#include "game/net/room/nl_room_manager.h"
#include "game/net/sending.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "server/game_server.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

#include <filesystem>

// A player who has signed in and stands in the hub, with a room server that the test plays.
class LobbyTest : public GameTest {
protected:
    void SetUp() override { RuntimeDataManager::I()->lastPlayerLevel = 200; } // no popup about levels

    void enterHub()
    {
        openScene("Tarvex_MainScene");
        const UIMainScene& scene = *engine.world().find("MainScene")->get<UIMainScene>();
        ASSERT_TRUE(waitFor([&] { return arrived("IndexPanel") && scene.IsReady(); }));
    }
    void signIn()
    {
        openScene("Tarvex_LoginScene");
        ASSERT_TRUE(waitFor([] { return InventoryNet::I() && InventoryNet::I()->loadFinished; }));
        device.server.serve([this](const Request& request) { return server.play(request); });
        GameConfig::EnableOnlineMode = true;
        Sending<CmdX72GLogin> login;
        login->uId = "somebody";
        login->AutoCreatePlayer = 1;
        login.send();
        ASSERT_TRUE(waitFor([&] { return login.done(); }));
        RuntimeDataManager::I()->NeedShowNewPopup = false;
        enterHub();
    }
    void openLobby()
    {
        UIMiddlePanel::Instance()->ShowFadePanelByName("NetworkLobbyAutoPanel");
        ASSERT_TRUE(waitFor([&] { return arrived("NetworkLobbyAutoPanel"); }));
    }

    static bool arrived(const std::string& screen)
    {
        const UIFadePanel* shown = UIMiddlePanel::Instance() ? UIMiddlePanel::Instance()->ShowingPanel() : nullptr;
        return shown && shown->object().name() == screen && shown->IsReadyFade();
    }
    // Says it, and goes away again.
    void expectNotice(const std::string& text)
    {
        EXPECT_TRUE(waitFor([&] { return sees(text); }, 2)) << text;
        engine.run(0.5);
        PopupPanel::Instance()->GetConfirmPanel()->Hide();
        engine.run(0.5);
    }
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

    // build/pictures/lobby_NAME.png is for the eye.
    void savePicture(const std::string& name)
    {
        const auto graphics = Graphics::offscreen(1280, 720);
        engine.step(0);
        std::filesystem::create_directories("build/pictures");
        EXPECT_TRUE(Drawing::savePicture("build/pictures/lobby_" + name + ".png"));
    }

    GameServer server;
    ScriptedRoom room{device.server};
};
