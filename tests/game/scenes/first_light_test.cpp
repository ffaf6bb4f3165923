/*
 * Follows the game from its first logos through the opening film to the title and the main scene,
 * without a server, and then tears it down and starts it again. Scenes are opened by name and the
 * engine runs until the next is open. What happens on the way is noted in a diary and compared as
 * one string. The restart tests watch the managers through Refs, which turn empty when their
 * object is gone.
 */
#include "game_test.h"

#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/net/net_request_manager.h"
#include "game/net/replies/cmd_helper.h"
#include "game/scenes/ui_scene_start_page.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "texts/UILabelText.h"

using FirstLight = GameTest;

// The game's name is drawn, not written.
static bool showsSign()
{
    // A scene that has no such object counts as not showing the sign, so this can be asked while
    // scenes change.
    const SceneObject* sign = World::current().find("Game");
    return sign && sign->isActive();
}

TEST_F(FirstLight, LogosLeadToTheLoginPageAndAPlayerEntersWithoutAServer)
{
    // Answers for the device's push service and notes the name of each method called, so the diary
    // shows both calls and their order.
    device.java.play(UISceneStartPage::PUSH_SERVICE, [](const JavaBridge::Call& call) {
        note(call.method);
        return JavaValue();
    });
    openScene("Tarvex_StartScene");
    EXPECT_EQ(takeDiary(), "enable onAppStart");
    ASSERT_TRUE(waitFor(showsSign));
    EXPECT_TRUE(engine.scenes().isOpen("Tarvex_StartScene"));
    ASSERT_TRUE(waitFor([&] { return engine.scenes().isOpen("Tarvex_LoginScene"); }, 20));
    engine.run(0.5);
    player.tap("LoginPage/Start");
    ASSERT_TRUE(waitFor([&] { return engine.scenes().isOpen("Tarvex_MainScene"); }));
    // The main scene alone is not enough: the account must be loaded and the tables must hold a
    // known unit.
    EXPECT_TRUE(InventoryNet::I()->loadFinished);
    EXPECT_TRUE(StaticResManager::GetInfoByID<CharInfo>(1003));
}

TEST_F(FirstLight, AFilmComesBeforeTheTitleUntilItEndsOrIsTouched)
{
    settings().set("opening_film", "true");
    openScene("Tarvex_LoginScene");
    ASSERT_TRUE(waitFor([&] { return engine.scenes().isOpen("Opening"); }, 1));
    engine.run(2);
    EXPECT_FALSE(sees(say(UILabelText::MOTTO)));
    player.tap("Lines/Anywhere");
    engine.run(0.5);
    EXPECT_TRUE(sees(say(UILabelText::MOTTO)));
    EXPECT_FALSE(engine.scenes().isOpen("Opening"));
    EXPECT_FALSE(engine.scenes().isOpen("Tarvex_MainScene")); // the touch only ended the film

    // The second time nobody touches the screen, so the title has to come when the film ends by
    // itself, within 30 seconds.
    openScene("Tarvex_LoginScene");
    EXPECT_TRUE(waitFor([] { return sees(say(UILabelText::MOTTO)); }, 30));
}

TEST_F(FirstLight, AStoreShowsItsLogoBeforeTheLastOneOrInItsPlace)
{
    // The first store's logo replaces the game's own sign, so its line ends without TARVEX. For
    // the other three the sign still comes last.
    struct {
        GameConfig::BuildTarget store;
        std::string logos;
    } const builds[] = {
        {GameConfig::BuildTarget::M4399, "THREE SCHOOLS 4399"},
        {GameConfig::BuildTarget::IQIYI, "THREE SCHOOLS iQIYI TARVEX"},
        {GameConfig::BuildTarget::X72G, "THREE SCHOOLS 72G TARVEX"},
        {GameConfig::BuildTarget::MUZHIWAN, "THREE SCHOOLS MuZhiWan TARVEX"},
    };
    for (const auto& [store, logos] : builds) {
        GameConfig::GameBuildTarget = store;
        openScene("Tarvex_StartScene");
        std::string last;
        while (engine.scenes().isOpen("Tarvex_StartScene")) {
            std::vector<std::string> texts = Player::textsInView();
            if (showsSign()) texts.push_back("TARVEX");
            // Texts of 20 bytes or more are passed over. A short one is noted only when it differs
            // from the short one before it, so a logo that stands for 50 frames gives one entry.
            for (const std::string& text : texts)
                if (text.size() < 20 && text != std::exchange(last, text)) note(text);
            // Without a new frame the scene would never move on and the loop would not end.
            frame();
        }
        EXPECT_EQ(takeDiary(), logos);
    }
}

TEST_F(FirstLight, ARestartTakesAllManagersDownAndBringsThemBack)
{
    openScene("Tarvex_LoginScene");
    size_t roots = 0;
    for (int round = 0; round < 10; ++round) {
        engine.run(0.5);
        // The Refs don't keep the managers alive. After the restart they must be empty, although
        // they are still in scope.
        const Ref<InventoryNet> account = InventoryNet::I();
        const Ref<NetRequestManager> requests = NetRequestManager::I();
        ASSERT_TRUE(account && requests && RuntimeDataManager::I());
        // The count is taken after the first restart and not in the fresh game. The later rounds
        // must match it, or something is left over from each restart.
        if (round == 1) roots = engine.world().roots().size();
        if (round > 1) {
            EXPECT_EQ(engine.world().roots().size(), roots);
        }
        engine.scenes().open("Tarvex_CleanUpScene");
        ASSERT_TRUE(waitFor([&] { return !requests; }, 1));
        ASSERT_TRUE(waitFor([&] { return engine.scenes().isOpen("Tarvex_LoginScene"); }, 1));
        EXPECT_FALSE(account);
    }
}

TEST_F(FirstLight, ALoginPageThatIsStuckCanBeStartedAnewFromOutside)
{
    openScene("Tarvex_LoginScene");
    ASSERT_TRUE(waitFor([] { return InventoryNet::I() && InventoryNet::I()->loadFinished; }));
    const Ref<InventoryNet> before = InventoryNet::I();
    // The first row names the columns, the second is the call: ReloadScene on the UISceneLoginPage
    // of the object LoginPage.
    CmdHelper::HandleBugRecovery(Json::parse(R"({"RecoverDatas":[["Type","Params1","Params2","Params3"],
        ["InvokeFunc","LoginPage","UISceneLoginPage","ReloadScene"]]})"));
    // The login scene has the same name before and after, so only the vanished account proves that
    // the game really began anew.
    EXPECT_TRUE(waitFor([&] { return !before; }, 1));
    EXPECT_TRUE(waitFor([&] { return engine.scenes().isOpen("Tarvex_LoginScene"); }, 1));
}
