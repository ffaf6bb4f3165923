#include "game_test.h"

#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/tables/static_res_manager.h"
#include "game/core/tables/unit_info.h"
#include "game/net/net_request_manager.h"

using FirstLight = GameTest;

TEST_F(FirstLight, LogosLeadToTheLoginPageAndAPlayerEntersWithoutAServer)
{
    openScene("Tarvex_StartScene");
    ASSERT_TRUE(waitFor([] { return sees("TARVEX"); }));
    EXPECT_TRUE(engine.scenes().isOpen("Tarvex_StartScene"));
    ASSERT_TRUE(waitFor([&] { return engine.scenes().isOpen("Tarvex_LoginScene"); }, 20));
    engine.run(0.5);
    player.tap("LoginPage/Start");
    expectError("There is no scene \"Tarvex_LoadingScene\""); // it comes with the battles
    engine.run(5);
    EXPECT_TRUE(InventoryNet::I()->loadFinished);
    EXPECT_TRUE(StaticResManager::GetInfoByID<CharInfo>(1003));
}

TEST_F(FirstLight, ARestartTakesAllManagersDownAndBringsThemBack)
{
    openScene("Tarvex_LoginScene");
    size_t roots = 0;
    for (int round = 0; round < 10; ++round) {
        engine.run(0.5);
        const Ref<InventoryNet> account = InventoryNet::I();
        const Ref<NetRequestManager> requests = NetRequestManager::I();
        ASSERT_TRUE(account && requests && RuntimeDataManager::I());
        if (round == 1) roots = engine.world().roots().size();
        if (round > 1) { EXPECT_EQ(engine.world().roots().size(), roots); }
        engine.scenes().open("Tarvex_CleanUpScene");
        ASSERT_TRUE(waitFor([&] { return !requests; }, 1));
        ASSERT_TRUE(waitFor([&] { return engine.scenes().isOpen("Tarvex_LoginScene"); }, 1));
        EXPECT_FALSE(account);
    }
}
