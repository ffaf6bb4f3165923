#pragma once
#include "game_test.h"
#include "keep_picture.h"

#include "engine/render/graphics.h"
#include "engine/scene/scenes.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/tutor_flag.h"
#include "game/core/config/game_config.h"
#include "game/hub/ui_main_scene.h"
#include "game/net/commands/login_commands.h"
#include "game/net/sending.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "server/game_server.h"

// A player in the hub, for tests of the screens there:
//
//     enterAlone();                           // or enterOnline()
//     go("Launch", "StagePanel");             // press a button, arrive at a screen
//     player.tap("Node8");
//     expectNotice(say(PopupText::STAGE_LOCKED));
//
// Without a server the account has level 40, most machines and all stages won. Tests may change it; raise `infoUpdated`
// of the record to redraw the screens. Online, only the account of `server` counts, so give the player things there
// (`server.realm.account(id)`). `server.troubles` makes the server refuse requests.
class HubTest : public GameTest {
protected:
    void enterAlone()
    {
        GameConfig::EnableOnlineMode = false;
        InventoryNet::I();
        openHub();
    }
    // Signs in and closes the news.
    void enterOnline()
    {
        openScene("Tarvex_LoginScene");
        ASSERT_TRUE(waitFor([] { return InventoryNet::I() && InventoryNet::I()->loadFinished; }));
        serve();
        Sending<CmdX72GLogin> login;
        login->uId = "somebody";
        login->AutoCreatePlayer = 1;
        login.send();
        ASSERT_TRUE(waitFor([&] { return login.done(); }));
        RuntimeDataManager::I()->NeedShowNewPopup = false;
        openHub();
    }
    // The game is online from here on.
    void serve()
    {
        device.server.serve([this](const Request& request) { return server.play(request); });
        GameConfig::EnableOnlineMode = true;
    }
    // Switches off the lessons in fights, and those in the hub after the next reply of the server.
    void skipLessons()
    {
        RuntimeDataManager::I()->disableTutorial = true;
        server.realm.account(InventoryNet::I()->playerInfo.Id)
            ->mark(Feature::TUTORIAL, "RecordFlag", SUPPRESS_ALL_TUTORIAL);
    }
    // Opens the hub again, as after a battle.
    void openHub()
    {
        openScene("Tarvex_MainScene");
        waitForHub();
    }
    void waitForHub()
    {
        ASSERT_TRUE(waitFor([&] { return engine.scenes().isOpen("Tarvex_MainScene"); }, 60));
        const UIMainScene& scene = *engine.world().find("MainScene")->get<UIMainScene>();
        ASSERT_TRUE(waitFor([&] { return arrived(shown()) && scene.IsReady(); }));
    }

    // The name of the present screen, also while it is still opening; empty at first.
    static std::string shown()
    {
        const UIFadePanel* screen = UIMiddlePanel::Instance() ? UIMiddlePanel::Instance()->ShowingPanel() : nullptr;
        return screen ? screen->object().name() : "";
    }
    // The screen is open and can be used.
    static bool arrived(const std::string& screen)
    {
        return !screen.empty() && shown() == screen && UIMiddlePanel::Instance()->ShowingPanel()->IsReadyFade();
    }
    bool arrives(const std::string& screen, double seconds = 5)
    {
        return waitFor([&] { return arrived(screen); }, seconds);
    }
    void go(const std::string& button, const std::string& screen)
    {
        player.tap(button);
        ASSERT_TRUE(arrives(screen)) << button;
    }
    // Holds the icon of a machine and drags it onto a seat.
    void carry(SceneObject& icon, const std::string& seat)
    {
        const Vector2 way = Player::middle(Player::find(seat)) - Player::middle(icon);
        const int finger = player.press(icon);
        engine.run(0.7);
        for (int step = 0; step < 8; ++step) player.move(finger, way / 8.0f);
        player.lift(finger);
        engine.run(0.1);
    }
    // Expects a notice with this text and closes it.
    void expectNotice(const std::string& text)
    {
        EXPECT_TRUE(waitFor([&] { return sees(text); }, 2)) << text;
        engine.run(0.5);
        for (const char* name : {"ConfirmPanel", "PiboExchangePanel"}) // not all have a cross
            if (auto* popup = PopupPanel::Instance()->GetPopup(name)) popup->Hide();
        engine.run(0.5);
    }

    // build/pictures/NAME.png is for the eye; SCREEN=2400x1080 in the environment shows what a phone does.
    void savePicture(const std::string& name, int width = 1280, int height = 720)
    {
        if (const char* screen = std::getenv("SCREEN")) std::sscanf(screen, "%dx%d", &width, &height);
        device.screen.width = width;
        device.screen.height = height;
        engine.run(0.5);
        const auto graphics = Graphics::offscreen(width, height);
        engine.step(0);
        keepPicture(name);
    }

    GameServer server;
};
