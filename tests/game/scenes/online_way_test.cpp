#include "game_test.h"

#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/util/hash.h"
#include "server/game_server.h"

#include <filesystem>

namespace {
// The game as it is packed for players, who have no bundles yet, and its servers.
class OnlineWay : public GameTest {
protected:
    OnlineWay()
    {
        EXPECT_TRUE(Resources::open("build/packs/online/Resources.pack"));
        std::filesystem::copy("build/packs/online/AssetBundle", device.programFolder + "/AssetBundle");
        GameConfig::EnableOnlineMode = true;
        GameConfig::EnableAssetBundleMode = true;
        device.server.serve([this](const Request& request) {
            StandInTransport::Reply reply = server.play(request);
            if (trouble) trouble(request, reply);
            return reply;
        });
    }

    // What the front-end server says to the next requests, in place of its own answer.
    static void say(StandInTransport::Reply& reply, const std::string& status)
    {
        const std::string json = R"({"Status":"Ok","getServerStatus":)" + status + "}";
        reply.body = "|" + Hash::md5(json + *GameConfig::FRONTEND_MD5_SALT) + "|" + json;
    }
    static bool isStatusRequest(const Request& request)
    {
        return request.address.find("FrontEnd") != std::string::npos;
    }
    // Comes into view and stands there.
    bool isAsked(const std::string& text)
    {
        const bool seen = waitFor([&] { return sees(text); }, 30);
        engine.run(0.5);
        return seen;
    }
    bool arrives(const std::string& scene)
    {
        return waitFor([&] { return engine.scenes().isOpen(scene); }, 60);
    }
    void answer(const std::string& button)
    {
        player.tap("ConfirmPanel/Box/Buttons/" + button);
        engine.run(0.5);
    }
    size_t bundlesFetched() const
    {
        const auto& requests = device.server.requests();
        return size_t(std::count_if(requests.begin(), requests.end(),
                                    [](const Request& request) { return request.address.ends_with(".bytes"); }));
    }

    GameServer server;
    std::function<void(const Request&, StandInTransport::Reply&)> trouble;
    const std::string REQUEST_FAILED = "刚才那一下没成功", NEW_BUILD = "新版本来了", NO_WIFI = "现在没连Wi-Fi";
};
}

TEST_F(OnlineWay, AGuestPatchesEnrollsNamesHimselfAndComesBack)
{
    // He types behind the name that the game has thought of.
    auto isSignedIn = [] { return InventoryNet::I() && InventoryNet::I()->playerInfo.Nickname.ends_with("Wren"); };
    bool isConnected = false; // for bundles
    trouble = [&](const Request& request, StandInTransport::Reply& reply) {
        if (!isConnected && request.address.ends_with(".bytes")) reply = {.error = "no connection"};
    };
    openScene("Tarvex_StartScene");
    ASSERT_TRUE(arrives("Tarvex_PatcherScene"));
    ASSERT_TRUE(isAsked(REQUEST_FAILED));
    answer("Ok");
    ASSERT_TRUE(isAsked(REQUEST_FAILED)) << "it has failed again";
    isConnected = true;
    answer("Ok");
    ASSERT_TRUE(arrives("Tarvex_LoginScene"));

    engine.run(0.5);
    player.tap("LoginPage/Start");
    ASSERT_TRUE(isAsked("灯港快讯"));
    player.tap("News/Box/Close");
    player.tap("SignIn/Enroll");
    ASSERT_TRUE(isAsked("游客登录"));
    player.tap("SignIn/Login");
    ASSERT_TRUE(isAsked("怎么称呼你")); // nobody of this server yet
    player.tap("ChangeNamePopup/Box/Input");
    player.type("Wren");
    expectError("There is no scene \"Tarvex_LoadingScene\""); // it comes with the battles
    player.tap("ChangeNamePopup/Box/Ok");
    ASSERT_TRUE(waitFor(isSignedIn));
    EXPECT_TRUE(InventoryNet::I()->GetCurrentPartyInfo());
    engine.run(1);

    const size_t fetched = bundlesFetched();
    engine.scenes().open("Tarvex_CleanUpScene");
    ASSERT_TRUE(arrives("Tarvex_PatcherScene"));
    ASSERT_TRUE(arrives("Tarvex_LoginScene"));
    EXPECT_EQ(bundlesFetched(), fetched) << "everything is kept on the device";
    engine.run(0.5);
    player.tap("LoginPage/Start");
    ASSERT_TRUE(isAsked("灯港快讯"));
    player.tap("News/Box/Close");
    expectError("There is no scene \"Tarvex_LoadingScene\"");
    player.tap("SignIn/Login");
    ASSERT_TRUE(waitFor(isSignedIn));
    engine.run(1);
}

TEST_F(OnlineWay, ThePatcherFollowsRedirectsButNotForEver)
{
    int requests = 0;
    trouble = [&](const Request& request, StandInTransport::Reply& reply) {
        if (isStatusRequest(request) && ++requests != 8)
            say(reply, R"({"NextVersionServerUrl":"http://127.0.0.1:8780/FrontEnd.php?"})");
    };
    openScene("Tarvex_PatcherScene");
    ASSERT_TRUE(isAsked(REQUEST_FAILED));
    EXPECT_EQ(requests, 6);
    answer("Ok");
    EXPECT_TRUE(arrives("Tarvex_LoginScene"));
}

TEST_F(OnlineWay, AnOldBuildSendsThePlayerToTheNewOne)
{
    trouble = [&](const Request& request, StandInTransport::Reply& reply) {
        if (isStatusRequest(request))
            say(reply, R"({"VersionInfo":{"BuildVersion":42,"BuildDownloadURL":"https://example.org/tarvex"}})");
    };
    expectError("my BuildVersion is 41, but server config buildVersion is 42");
    openScene("Tarvex_PatcherScene");
    ASSERT_TRUE(isAsked(NEW_BUILD));
    answer("Ok");
    EXPECT_EQ(device.openedAddresses, std::vector<std::string>{"https://example.org/tarvex"});
    EXPECT_TRUE(device.isQuitting());
}

TEST_F(OnlineWay, MobileDownloadsAreAskedForAndABrokenSectionStartsAnew)
{
    device.onLocalNetwork = false;
    device.targetFrameRate = 60;
    openScene("Tarvex_PatcherScene");
    ASSERT_TRUE(isAsked(NO_WIFI));
    EXPECT_EQ(device.targetFrameRate, 16);
    answer("Cancel");
    ASSERT_TRUE(isAsked(NO_WIFI));
    trouble = [&](const Request& request, StandInTransport::Reply& reply) {
        if (request.address.find("staticdata.bytes") != std::string::npos) reply.body = "no bundle";
    };
    answer("Ok");
    ASSERT_TRUE(isAsked(REQUEST_FAILED));
    engine.scenes().open("Tarvex_CleanUpScene"); // gives up in the middle
    EXPECT_TRUE(waitFor([&] { return device.targetFrameRate == 60; }, 1));
}
