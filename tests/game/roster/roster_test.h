#pragma once
#include "game_test.h"

#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/hub/ui_main_scene.h"
#include "game/net/commands/login_commands.h"
#include "game/net/sending.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "server/game_server.h"

#include <filesystem>

// The hub of a player without a server, who goes to his collections.
class RosterTest : public GameTest {
protected:
    void SetUp() override
    {
        GameConfig::EnableOnlineMode = false;
        InventoryNet::I();
        RuntimeDataManager::I()->lastPlayerLevel = 40; // that of the account
        enter();
    }
    void enter()
    {
        openScene("Tarvex_MainScene");
        const UIMainScene& scene = *engine.world().find("MainScene")->get<UIMainScene>();
        ASSERT_TRUE(waitFor([&] { return arrivedAt("IndexPanel") && scene.IsReady(); }));
    }

    static bool arrivedAt(const std::string& screen)
    {
        const UIFadePanel* panel = UIMiddlePanel::Instance()->ShowingPanel();
        return panel && panel->object().name() == screen && panel->IsReadyFade();
    }
    // Presses a button that leads there.
    void go(const std::string& button, const std::string& screen)
    {
        player.tap(button);
        ASSERT_TRUE(waitFor([&] { return arrivedAt(screen); }, 3)) << button;
    }

    // build/pictures/roster_NAME.png is for the eye.
    void savePicture(const std::string& name, int width = 1280, int height = 720)
    {
        device.screen.width = width;
        device.screen.height = height;
        engine.run(0.5);
        const auto graphics = Graphics::offscreen(width, height);
        engine.step(0);
        std::filesystem::create_directories("build/pictures");
        EXPECT_TRUE(Drawing::savePicture("build/pictures/roster_" + name + ".png"));
    }

    InventoryNet& account() { return *InventoryNet::I(); }
};

// The same with a server.
class OnlineRosterTest : public RosterTest {
protected:
    void SetUp() override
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
        RuntimeDataManager::I()->lastPlayerLevel = 200; // no popup about levels
        enter();
    }

    GameServer server;
};
