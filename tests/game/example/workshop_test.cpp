/*
 * Drives the workshop page by taps and compares what the screen says with the account behind it.
 * SetUp logs a player in against the fixture's own server before it puts the page on a sheet. Both
 * tests then go through askLevelUp, which opens the question for the first row and presses one
 * button in the dialog that answers.
 */
#include "game_test.h"
#include "keep_picture.h"

#include "engine/render/graphics.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/login_commands.h"
#include "game/net/http_command_executer.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "server/game_server.h"

// The page over a scene of the game, with a player who is known to the server.
struct WorkshopTest : GameTest {
    void SetUp() override
    {
        openScene("Tarvex_LoginScene");
        ASSERT_TRUE(waitFor([] { return InventoryNet::I() && InventoryNet::I()->loadFinished; }));
        World::current().find("LoginPage")->setOn(false);
        device.server.serve([this](const Request& request) { return server.play(request); });
        GameConfig::EnableOnlineMode = true;
        const auto login = std::make_shared<CmdX72GLogin>();
        login->Data().uId = "somebody";
        login->Data().AutoCreatePlayer = 1;
        HttpCommandExecuter::ExcuteCmd(login);
        ASSERT_TRUE(waitFor([&] { return !HttpCommandExecuter::IsRunning(*login); }));

        // The login has to be done by now: the page reads the account's machines and cash as soon
        // as it is enabled.
        pages.put("Sheet.yaml", "{with: {Canvas: , CanvasScalarAspectRatio: }, children: [{use: Workshop}]}");
        pages.make("Sheet").child(0)->get<UIFadePanel>()->FadeInPanel();
        engine.run(1);
    }

    // Presses the button of the first machine, and one in the dialog that says this.
    void askLevelUp(const std::string& text, const std::string& answer = "Corner/Close")
    {
        player.tap("WorkshopRow/LevelUp");
        engine.run(0.5);
        EXPECT_TRUE(sees(text));
        player.tap("ConfirmPanel/Box/" + answer);
        engine.run(0.5);
    }
    // build/pictures/workshop.png is for the eye.
    void savePicture()
    {
        const auto graphics = Graphics::offscreen(1280, 720);
        engine.step(0);
        keepPicture("workshop");
    }

    GameServer server;
    Content pages{std::vector<std::string>{"content", "build/made", "tests/game/example"}};
};

TEST_F(WorkshopTest, ShowsAnElementAndRaisesALevel)
{
    const std::string shear = "折刀";
    EXPECT_TRUE(sees(shear));
    // The row can only vanish if the first tab goes off as well, because IsWanted lets every
    // unlocked machine through while that one is on.
    player.tap("Tabs/Paper");
    EXPECT_FALSE(sees(shear));

    const InventoryNet& account = *InventoryNet::I();
    // A copy, because the account's own unit changes with the level: the old price and the old
    // level are both needed afterwards.
    const NetUnitInfo before = *account.unitGroup.GetNetObjectList().front();
    const int cash = account.playerInfo.Cash;
    askLevelUp("把邮包升到", "Buttons/Ok");
    EXPECT_TRUE(waitFor([&] { return sees(std::to_string(cash - before.nextLevelCashCost())); }));
    EXPECT_EQ(account.GetUnitInfo(before.CharInfoId)->Level, before.Level + 1);
    savePicture();
}

TEST_F(WorkshopTest, SaysWhyThereIsNoNextLevel)
{
    // The page's own checks still pass, so the question is the usual one and only the server's
    // answer to the command differs.
    server.troubles.push_back({.command = "UpgradeUnit upgradeLevel", .code = 550});
    askLevelUp("把邮包升到", "Buttons/Ok");
    EXPECT_TRUE(waitFor([&] { return sees("现在做不了"); }));
    player.tap("ConfirmPanel/Box/Corner/Close");
    engine.run(0.5);
    // AskLevelUp looks at the level before the cash, so the cash is tried first; with Level at 1
    // the other message wins although Cash is still 10.
    InventoryNet::I()->playerInfo.Cash = 10;
    askLevelUp("现金不够");
    InventoryNet::I()->playerInfo.Level = 1;
    askLevelUp("等级不能超过");
}
