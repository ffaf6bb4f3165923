/*
 * Takes the packed game through its online life: patching, title, news, enrolling, signing in,
 * battles and restarts. The game's requests go to a GameServer in the same process, and the hook
 * named trouble may then change the reply, to play a lost connection, a broken file, a redirect or
 * another version. Helpers such as start, enroll and signIn build on one another and expect the
 * login scene to be open. Several tests compare counts of root objects, open packs or requested
 * bundles before and after, to find what a restart, battle or model has left behind.
 */
#include "game_test.h"
#include "keep_picture.h"

#include "engine/input/input.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/scene/pack_contents.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/assets/bundles/asset_bundle_manager_singleton.h"
#include "game/assets/bundles/file_info_table.h"
#include "game/assets/references/dyn_loaded_res.h"
#include "game/battle/models/ui_char_model_rt_loader.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "game/battle/modes/versus_battle.h"
#include "game/battle/units/unit.h"
#include "game/core/config/game_config.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/text/text_res_lang.h"
#include "game/core/util/hash.h"
#include "game/tables/stages/battle_kind.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/popup_panel.h"
#include "server/game_server.h"
#include "texts/PopupText.h"

#include <filesystem>

namespace {
// The game as it is packed for players, who have no bundles yet, and its servers.
class OnlineWay : public GameTest {
protected:
    OnlineWay()
    {
        // A constructor can't use ASSERT, which returns from the function, so a missing pack is
        // only recorded here.
        EXPECT_TRUE(Resources::open("build/packs/online/Resources.pack"));
        std::filesystem::copy("build/packs/online/AssetBundle", device.programFolder + "/AssetBundle");
        GameConfig::EnableOnlineMode = true;
        GameConfig::EnableAssetBundleMode = true;
        // The server works out its answer before trouble sees it. A request whose reply is
        // replaced has therefore still taken effect on the server.
        device.server.serve([this](const Request& request) {
            StandInTransport::Reply reply = server.play(request);
            if (trouble) trouble(request, reply);
            return reply;
        });
    }

    // What the front-end server says to the next requests, in place of its own answer.
    static void say(StandInTransport::Reply& reply, const std::string& status)
    {
        // The status is pasted in as it stands, so it must be valid JSON. The body is the digest
        // of text and salt between bars, then the text. Inside this class the name hides the free
        // function say, which the tests therefore call as ::say.
        const std::string json = R"({"Status":"Ok","getServerStatus":)" + status + "}";
        reply = {.body = "|" + Hash::md5(json + *GameConfig::FRONTEND_MD5_SALT) + "|" + json};
    }
    static bool isStatusRequest(const Request& request)
    {
        // The addresses that tests redirect to also contain this word, so requests after a
        // redirect are recognised as well.
        return request.address.find("FrontEnd") != std::string::npos;
    }
    // Waits until this text is shown and no longer moves.
    bool isAsked(const std::string& text)
    {
        // The extra half second runs even if the text never came. The result tells only whether it
        // was seen within 30 seconds.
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
    // From the title to the controls of the sign-in.
    void start()
    {
        // Needs the title to be open. The news must be closed first because they come up before
        // the sign-in controls can be used.
        engine.run(0.5);
        player.tap("LoginPage/Start");
        ASSERT_TRUE(isAsked(NEWS));
        player.tap("News/Box/Close");
        engine.run(0.3);
    }
    // Signs in as a new player, up to the question for his name.
    void enroll()
    {
        // Ends with the question for the name still open. The caller either types a name or takes
        // the suggested one with Ok.
        start();
        player.tap("SignIn/Enroll");
        ASSERT_TRUE(isAsked("游客登录"));
        player.tap("SignIn/Login");
        ASSERT_TRUE(isAsked("怎么称呼你"));
    }
    void signIn()
    {
        player.tap("SignIn/Login");
        // The nickname is filled when the account's data has come, so this waits for the sign-in
        // itself before it waits for the scene.
        ASSERT_TRUE(waitFor([] { return InventoryNet::I() && !InventoryNet::I()->playerInfo.Nickname.empty(); }));
        ASSERT_TRUE(arrives("Tarvex_MainScene"));
    }
    // Without lessons.
    void winTheFirstFight()
    {
        ASSERT_TRUE(waitFor([] { return InventoryNet::I()->playerInfo.Id; }));
        // Lessons are switched off on both sides: in the running game and as a mark in the
        // server's account.
        RuntimeDataManager::I()->disableTutorial = true;
        server.realm.account(InventoryNet::I()->playerInfo.Id)->mark(Feature::TUTORIAL, "RecordFlag", 0);
        ASSERT_TRUE(arrives("Tarvex_StoryBattleScene"));
        engine.run(2);
        // The machine plays the fight itself and gets up to 180 seconds to win it.
        GameConfigManager::I()->EnableAIPlay = 1;
        ASSERT_TRUE(waitFor([] { return BattleManager::I()->m_GameState == BattleState::WINNING; }, 180));
        engine.run(5);
        // Drawing is switched on for just this one frame, which is all the picture needs.
        Drawing::setSwitchedOn(true);
        frame();
        keepPicture("first_victory");
        Drawing::setSwitchedOn(false);
        player.tap("Ends/Won/Leave");
    }
    size_t bundlesFetched() const
    {
        // Counts requests and not successes, so a bundle that fails and is asked for again counts
        // twice.
        const auto& requests = device.server.requests();
        return size_t(std::count_if(requests.begin(), requests.end(),
                                    [](const Request& request) { return request.address.ends_with(".bytes"); }));
    }

    GameServer server;
    // Called after the server's own answer; when empty, replies pass unchanged. Tests change it or
    // the variables it refers to while the game runs.
    std::function<void(const Request&, StandInTransport::Reply&)> trouble;
    const std::string REQUEST_FAILED = "刚才那一下没成功", NEW_BUILD = "新版本来了", NO_WIFI = "现在没连Wi-Fi",
                      NEWS = "灯港快讯", FORGET = "清除游客账号", LATER = "pictures/enemies";
};
}

TEST_F(OnlineWay, AGuestPatchesEnrollsNamesHimselfAndComesBack)
{
    // What he types takes the place of the name that the game has thought of.
    auto isSignedIn = [] { return InventoryNet::I() && InventoryNet::I()->playerInfo.Nickname == "Wren"; };
    bool isConnected = false; // for bundles
    trouble = [&](const Request& request, StandInTransport::Reply& reply) {
        // Only bundles are cut off. Status and manifest still come through, so the patcher gets as
        // far as downloading before it asks.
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
    // On a fresh device there is no guest to forget. The same text has to be there after the
    // restart below, when one is stored.
    EXPECT_FALSE(sees(FORGET));
    enroll();
    player.tap("ChangeNamePopup/Box/Input");
    player.type("Wren");
    // Return confirms the name in place of the Ok button. It is let go only after the name has
    // come back with the account.
    input().pressKey("Return", true);
    ASSERT_TRUE(waitFor(isSignedIn));
    input().pressKey("Return", false);
    EXPECT_TRUE(InventoryNet::I()->GetCurrentPartyInfo());
    engine.run(1);

    const size_t fetched = bundlesFetched();
    engine.scenes().open("Tarvex_CleanUpScene");
    ASSERT_TRUE(arrives("Tarvex_PatcherScene"));
    ASSERT_TRUE(arrives("Tarvex_LoginScene"));
    EXPECT_EQ(bundlesFetched(), fetched) << "everything is kept on the device";
    EXPECT_TRUE(isAsked(FORGET));
    start();
    // No enrolling this time: the guest stored on the device signs in, and the name he typed comes
    // back from the server.
    signIn();
    EXPECT_TRUE(isSignedIn());

    // Several restarts, also during the patch.
    size_t roots = 0;
    for (int round = 0; round < 10; ++round) {
        const Ref<InventoryNet> account = InventoryNet::I();
        engine.scenes().open("Tarvex_CleanUpScene");
        ASSERT_TRUE(arrives("Tarvex_PatcherScene"));
        EXPECT_FALSE(account);
        // In odd rounds a second restart comes 0.05 seconds into the patch, so half-finished work
        // has to be dropped as well.
        if (round % 2) {
            engine.run(0.05);
            engine.scenes().open("Tarvex_CleanUpScene");
            engine.run(0.05);
        }
        ASSERT_TRUE(arrives("Tarvex_LoginScene"));
        start();
        signIn();
        EXPECT_TRUE(isSignedIn());
        // The first round sets the number and the nine after it must keep it, whether or not their
        // patch was interrupted.
        if (round == 0) roots = engine.world().roots().size();
        EXPECT_EQ(engine.world().roots().size(), roots);
    }
}

// Everything that a battle needs comes before it, and goes when its map has gone.
TEST_F(OnlineWay, ABattleLeavesNothingBehind)
{
    openScene("Tarvex_StartScene");
    ASSERT_TRUE(arrives("Tarvex_LoginScene"));
    enroll();
    player.tap("ChangeNamePopup/Box/Ok");
    ASSERT_TRUE(arrives("Tarvex_MainScene"));
    size_t before = 0;
    // Two story stages, a versus fight and a fight in a room follow one another, then a story
    // stage again, so that leftovers of one kind show up before the next.
    for (const int stageId : {10101, 10102, GameConfig::PVP_STAGE_ID, server.realm.coopStage(), 10103}) {
        engine.run(3);
        // The news come up by themselves only on the first visit, before stage 10101, and not
        // after coming back from a battle.
        EXPECT_EQ(sees(NEWS), stageId == 10101) << "once after the sign-in";
        const size_t open = PackContents::open().size();
        // Stages numbered below 10103 are let off: before the first there is nothing to compare
        // with, and before the second the screens have just loaded their own assets. From there on
        // the number of open packs must equal that of the visit before.
        EXPECT_TRUE(stageId < 10103 || open == before)
            << open; // after the first battle some assets stay loaded for screens
        before = open;
        RuntimeDataManager& state = *RuntimeDataManager::I();
        ASSERT_TRUE(state.SetDefaultBattleInfo());
        StageInfo& stage = *StaticResManager::GetInfoByID<StageInfo>(stageId);
        state.battleStageInfo = &stage;
        const bool isVersus = stage.stageType == StageType::PVPStage;
        // A versus fight needs its result before the loading scene opens, and a fight in a room
        // needs somebody in the room.
        if (isVersus) state.PvpShowBattleResult = sampleVersusBattle();
        if (kindOf(stage.stageType).isFoughtInRoom) BattleCoopManager::EnterAlone();
        engine.scenes().open("Tarvex_LoadingScene");
        ASSERT_TRUE(arrives(kindOf(stage.stageType).scene));
        ASSERT_TRUE(
            waitFor([] { return BattleManager::I() && BattleManager::I()->m_GameState == BattleState::RUNNING; }, 20));
        // Counted once the fight is running. Ten seconds later the number must be the same, which
        // shows that loading was finished beforehand.
        const size_t fetched = bundlesFetched();
        engine.run(10);
        EXPECT_TRUE(isVersus || bundlesFetched() == fetched)
            << "nothing is loaded in the middle of a fight, but whom a long team sends later";
        BattleManager::I()->ExitGame();
        ASSERT_TRUE(arrives("Tarvex_MainScene"));
    }
}

// Machines that are shown one after the other free all their assets, also when they are replaced while loading or in
// the middle of an animation, or while the screen is hidden.
TEST_F(OnlineWay, MachinesThatWereOnlyLookedAtLeaveNothingBehind)
{
    openScene("Tarvex_PatcherScene");
    ASSERT_TRUE(arrives("Tarvex_LoginScene"));
    engine.run(0.5);
    enroll();
    player.tap("ChangeNamePopup/Box/Ok");
    ASSERT_TRUE(arrives("Tarvex_MainScene"));
    engine.run(5);
    SceneObject& figure = *engine.world().find("Stage")->findChild("Team/Leader/Figure");
    UICharModelRTLoader& loader = *figure.get<UICharModelRTLoader>();
    // Counts the units whose model is loaded at this moment, whoever has asked for it.
    const auto models = [] {
        const auto& units = StaticResManager::GetInfoList<CharInfo>();
        return std::ranges::count_if(
            units, [](const Ref<CharInfo>& unit) { return unit->modelPrefabRef->isLoadResSuccess(); });
    };
    // The figure's own model is removed before counting, so the number holds only what others keep
    // loaded.
    loader.DestroyCharModel();
    engine.run(1);
    const auto before = models();
    for (int change = 0; change < 100; ++change) {
        // 7 and 20 have no common factor, so twenty changes visit the first twenty units once
        // each, out of order: 0, 7, 14, 1, 8 and so on.
        loader.SetCharInfo(StaticResManager::GetInfoList<CharInfo>()[size_t(change * 7 % 20)].get());
        // The pause runs from 0 to 0.4 seconds. Some models are replaced before they have loaded,
        // others when they stand there.
        engine.run(0.05 * double(change % 9));
        if (change % 3 == 0) loader.ModelAnimation();
        if (change % 5 == 0) loader.PlayReadyAnimation(0);
        // Switched 25 times in 100 changes, so models are also exchanged while the figure is
        // hidden.
        if (change % 4 == 0) figure.setOn(!figure.isOn());
    }
    // After an odd number of switches the figure isn't as it was at the start, so it is switched
    // on again before counting.
    figure.setOn(true);
    engine.run(1);
    // Of the hundred only the last model may remain, and there must be only one unit below the
    // figure.
    EXPECT_EQ(models(), before + 1);
    EXPECT_EQ(figure.getBelow<Unit>().size(), 1u);
    loader.DestroyCharModel();
    engine.run(1);
    EXPECT_EQ(models(), before);
}

// build/pictures/hub_*.png are for the eye.
TEST_F(OnlineWay, NewcomersAndOldHandsComeHome)
{
    const auto graphics = Graphics::offscreen(1280, 720);
    for (bool isNew : {true, false}) {
        // Decides on the server what kind of player enrolls next. A newcomer is sent into the
        // first fight before he sees the hub.
        server.realm.newbies = isNew;
        Drawing::setSwitchedOn(false);
        // Clears the stored kind of login, so that the second round enrolls another guest and
        // doesn't continue with the first.
        device.preferences.set("LoginType", "");
        // In the second round the managers are still running, so the game is taken down and begun
        // again.
        openScene(isNew ? "Tarvex_StartScene" : "Tarvex_CleanUpScene");
        ASSERT_TRUE(arrives("Tarvex_LoginScene"));
        enroll();
        player.tap("ChangeNamePopup/Box/Ok");
        if (isNew) winTheFirstFight();
        ASSERT_TRUE(arrives("Tarvex_MainScene"));
        ASSERT_TRUE(waitFor([] { return sees("出击"); }));
        engine.run(4);
        Drawing::setSwitchedOn(true);
        frame();
        keepPicture(isNew ? "hub_new" : "hub_old");
    }
}

TEST_F(OnlineWay, ThePatcherFollowsRedirectsButNotForEver)
{
    int requests = 0;
    const std::string home = GameConfig::FrontEndServerUrl;
    trouble = [&](const Request& request, StandInTransport::Reply& reply) {
        // Only status requests are counted. The eighth gets the server's real answer, and those
        // before and after it are sent on to the other address.
        if (isStatusRequest(request) && ++requests != 8)
            say(reply, R"({"NextVersionServerUrl":"http://127.0.0.1:8780/FrontEnd.php?"})");
    };
    openScene("Tarvex_PatcherScene");
    ASSERT_TRUE(isAsked(REQUEST_FAILED));
    // The first try gives up after six requests. After Ok the seventh is sent on once more and the
    // eighth succeeds, so the patcher reaches the login.
    EXPECT_EQ(requests, 6);
    answer("Ok");
    EXPECT_TRUE(arrives("Tarvex_LoginScene"));
    EXPECT_NE(*GameConfig::FrontEndServerUrl, home);
    engine.scenes().open("Tarvex_CleanUpScene");
    EXPECT_TRUE(arrives("Tarvex_PatcherScene"));
    // The address reached through redirects holds only until the restart, which begins at the
    // first one again.
    EXPECT_EQ(*GameConfig::FrontEndServerUrl, home) << "the other may be dead by now";
}

TEST_F(OnlineWay, AnOldBuildSendsThePlayerToTheNewOne)
{
    std::string address = "tel:12345"; // no page
    // The address is captured by reference, so the second round answers with the one set at the
    // end of the first.
    trouble = [&](const Request& request, StandInTransport::Reply& reply) {
        if (isStatusRequest(request))
            say(reply, R"({"VersionInfo":{"BuildVersion":42,"BuildDownloadURL":")" + address + "\"}}");
    };
    for (int i = 0; i < 2; ++i) {
        // Announced before the scene opens, because the error is reported while the patcher
        // compares the versions.
        expectError("my BuildVersion is 41, but server config buildVersion is 42");
        openScene("Tarvex_PatcherScene");
        ASSERT_TRUE(isAsked(NEW_BUILD));
        answer("Ok");
        EXPECT_TRUE(device.isQuitting());
        address = "https://example.org/tarvex";
    }
    // The game quits in both rounds, but only the web address was opened. The telephone link of
    // the first round is not in the list.
    EXPECT_EQ(device.openedAddresses, std::vector<std::string>{"https://example.org/tarvex"});
}

TEST_F(OnlineWay, EachRefusedSignInHasItsWords)
{
    openScene("Tarvex_PatcherScene");
    ASSERT_TRUE(arrives("Tarvex_LoginScene"));
    GameConfigManager& stored = *GameConfigManager::I();
    stored.LoginType = "guest";
    stored.LoginIdentifier = "guest1";
    // Plain text, not put through device.protect like the one further down, so it stands for a
    // credential that this device has not written.
    stored.LoginCredential = "of another device";
    start();
    // Each row queues one refusal and names the popup text it must bring. The same code can mean
    // different texts: 518 gives 30 when enrolling and 19 when signing in, and 504 depends on
    // which login command was refused. The row without a command lets the enrolling succeed, since
    // the login rows need an account.
    const struct {
        const char *button, *command;
        int code, text;
    } refusals[] = {
        {"Enroll", "Enroll guestEnroll", 518, 30}, {"Enroll", "Enroll guestEnroll", 519, 31},
        {"Enroll", "Enroll guestEnroll", 520, 32}, {"Enroll", "Enroll guestEnroll", 590, 128},
        {"Enroll", "Enroll guestEnroll", 505, 17}, {"Enroll", nullptr, 0, 0},
        {"Login", "Login getLoginKey", 504, 19},   {"Login", "Login guestLogin", 504, 22},
        {"Login", "Login guestLogin", 518, 19},
    };
    for (const auto& [button, command, code, text] : refusals) {
        // The list is replaced and not added to, so no refusal left over from one row can hit the
        // next.
        if (command) server.troubles = {{.command = command, .code = code}};
        player.tap(std::string("SignIn/") + button);
        engine.run(0.5);
        if (!command) continue; // he has an account now
        EXPECT_TRUE(sees(TextResLang::get(TextResGroupEnum::Popup, text))) << command << code;
        answer("Green");
    }
    // Too long for the server's key: nothing is sent.
    stored.LoginCredential = device.protect(std::string(80, 'x'));
    server.troubles = {{.command = "Login guestLogin", .code = 504}};
    player.tap("SignIn/Login");
    EXPECT_TRUE(isAsked(::say(PopupText::SIGN_IN_FAILED)));
    // The refusal queued above is still there, which proves that no such login command reached the
    // server.
    EXPECT_EQ(server.troubles.size(), 1u);
}

TEST_F(OnlineWay, MobileDownloadsAreAskedForAndABrokenSectionStartsAnew)
{
    device.onLocalNetwork = false;
    device.targetFrameRate = 60;
    openScene("Tarvex_PatcherScene");
    ASSERT_TRUE(isAsked(NO_WIFI));
    EXPECT_EQ(device.targetFrameRate, 16);
    // Reads the manifest, takes one bundle out and writes it back, so that the game later asks for
    // a bundle the list doesn't know.
    trouble = [&](const Request& request, StandInTransport::Reply& reply) {
        if (request.address.find("ABManifest.csv") == std::string::npos) return;
        FileInfoTable table;
        ReadFileInfoTable(reply.body, table);
        table.remove("prefab/textres");
        reply.body = writeFileInfoTable(table.values());
    };
    engine.scenes().open("Tarvex_CleanUpScene"); // restarts in the middle of it
    // The patcher had lowered the rate to 16. It must be restored even though the question was
    // never answered.
    EXPECT_TRUE(waitFor([&] { return device.targetFrameRate == 60; }, 1));

    ASSERT_TRUE(isAsked(NO_WIFI));
    // Declining doesn't get past the question; it is asked again.
    answer("Cancel");
    ASSERT_TRUE(isAsked(NO_WIFI));
    expectError("Download Asset bundle prefab/textres failed");
    answer("Ok");
    ASSERT_TRUE(isAsked(REQUEST_FAILED));
    EXPECT_EQ(device.targetFrameRate, 60);
    // From here the manifest is complete again. The Wi-Fi question returns after Ok, because the
    // section begins again from its start.
    trouble = {};
    answer("Ok");
    ASSERT_TRUE(isAsked(NO_WIFI));
    answer("Ok");
    EXPECT_TRUE(arrives("Tarvex_LoginScene"));
}

TEST_F(OnlineWay, WhoHasABrokenDownloadStartsOverOrClearsIt)
{
    bool isBroken = true;
    trouble = [&](const Request& request, StandInTransport::Reply& reply) {
        // Cuts this one bundle to 1000 bytes. The request succeeds, so the fault shows only in
        // what was received.
        if (isBroken && request.address.find("scenes-hub.bytes") != std::string::npos) reply.body.resize(1000);
    };
    openScene("Tarvex_PatcherScene");
    ASSERT_TRUE(isAsked(REQUEST_FAILED));
    const size_t fetched = bundlesFetched();
    player.tap("Buttons/Again");
    engine.run(0.5);
    ASSERT_TRUE(isAsked(REQUEST_FAILED));
    // Trying again may ask for two bundles at most. If finished ones were thrown away, the number
    // would rise by far more.
    EXPECT_LE(bundlesFetched(), fetched + 2) << "what came before was kept";

    player.tap("Buttons/Clear");
    ASSERT_TRUE(isAsked(::say(PopupText::CLEAR_DOWNLOADS)));
    // Clearing is a question on top of a question: after Cancel the first has to be there again,
    // or the patch would wait for ever.
    answer("Cancel");
    ASSERT_TRUE(isAsked(REQUEST_FAILED)) << "the patch waits for an answer to this";
    const size_t before = bundlesFetched();
    isBroken = false;
    player.tap("Buttons/Clear");
    ASSERT_TRUE(isAsked(::say(PopupText::CLEAR_DOWNLOADS)));
    answer("Ok");
    ASSERT_TRUE(arrives("Tarvex_LoginScene"));
    // More requests than the whole first try made. If that took 30, over 30 new ones must follow,
    // so the kept files were really cleared.
    EXPECT_GT(bundlesFetched(), before + fetched);
}

TEST_F(OnlineWay, AStalledDownloadAsksInEverySceneUntilSomebodyAnswers)
{
    openScene("Tarvex_PatcherScene");
    ASSERT_TRUE(arrives("Tarvex_LoginScene"));
    engine.run(0.5);
    bool isConnected = false;
    trouble = [&](const Request& request, StandInTransport::Reply& reply) {
        if (!isConnected && request.address.ends_with(".bytes")) reply = {.error = "no connection"};
    };
    // The patch has left this bundle out, so asking for it now starts a download, which the cut
    // connection makes fail.
    AssetBundleManagerSingleton::LoadAssetBundle(LATER);
    ASSERT_TRUE(isAsked(REQUEST_FAILED));
    engine.scenes().open("Tarvex_LoginScene");
    ASSERT_TRUE(isAsked(REQUEST_FAILED)) << "the question was lost with its scene";
    // Another message takes the same panel. Once it is answered the unanswered question must
    // return, since the download still waits.
    PopupPanel::Instance()->Confirm("Something else");
    ASSERT_TRUE(isAsked("Something else"));
    answer("Green");
    ASSERT_TRUE(isAsked(REQUEST_FAILED));
    isConnected = true;
    answer("Ok");
    EXPECT_TRUE(waitFor([&] { return AssetBundleManagerSingleton::GetLoadedResult(LATER) != nullptr; }));
    EXPECT_FALSE(sees(REQUEST_FAILED));
}

TEST_F(OnlineWay, TheNewsHavePagesAndTheWayOutIsAskedFor)
{
    openScene("Tarvex_PatcherScene");
    ASSERT_TRUE(arrives("Tarvex_LoginScene"));
    engine.run(0.5);
    player.tap("LoginPage/Start");
    ASSERT_TRUE(isAsked(NEWS));
    const std::string first = "灯港的灯塔修好了", second = "看看梯田上的风筝";
    EXPECT_TRUE(sees(first));
    // On the first page there is nothing to the left, so the button can't be tapped and the
    // attempt throws. The last page does the same on the right.
    EXPECT_THROW(player.tap("News/Box/Left"), std::exception);
    player.tap("Parts/Picture");
    EXPECT_EQ(device.openedAddresses, std::vector<std::string>{"http://127.0.0.1/harbour"});
    player.tap("News/Box/Right");
    EXPECT_TRUE(sees(second) && !sees(first));
    EXPECT_THROW(player.tap("News/Box/Right"), std::exception);
    player.tap("News/Box/Left");
    EXPECT_TRUE(sees(first) && !sees(second));

    PopupPanel::Instance()->ConfirmOnlyOKBtn("Read this");
    // Holds the key for a single frame, then leaves time for whatever closes or opens.
    const auto escape = [this] {
        input().pressKey("Escape", true);
        frame();
        input().pressKey("Escape", false);
        engine.run(0.5);
    };
    escape();
    EXPECT_TRUE(sees("Read this")) << "what needs an answer stays";
    answer("Ok");
    // The key goes to whatever lies on top: first the message, which only its button closes, then
    // the news, and with nothing left above the title the question about leaving.
    escape();
    EXPECT_FALSE(sees(first)) << "the board takes the key for itself";
    escape();
    ASSERT_TRUE(isAsked(::say(PopupText::LEAVE_GAME)));
    EXPECT_FALSE(device.isQuitting());
    answer("Ok");
    EXPECT_TRUE(device.isQuitting());
}

TEST_F(OnlineWay, WithoutServersTheGameBeginsAnewAndWithoutAnOpenOneThePlayerIsAskedToChoose)
{
    openScene("Tarvex_PatcherScene");
    // The first status has no server list at all and the second lists only a server with flag 0.
    // The first must lead to an error and a new start, the second to the choice of servers.
    for (const char* servers : {"", R"(,"ServerList":[["Id","Name","StatusFlag"],["7","Night","0"]])"}) {
        ASSERT_TRUE(isAsked("点击屏幕开始"));
        trouble = [&](const Request& request, StandInTransport::Reply& reply) {
            if (isStatusRequest(request))
                say(reply, std::string(R"({"VersionInfo":{"BuildVersion":41})") + servers + "}");
        };
        player.tap("LoginPage/Start");
        // Leaves before the error is checked, because with a list the sign-in goes on to the
        // choice of a server.
        if (*servers) break;
        ASSERT_TRUE(isAsked(::say(PopupText::SERVER_DATA_FAILED)));
        trouble = {};
        answer("Ok");
    }
    ASSERT_TRUE(isAsked("选择服务器"));
    player.tap("SignIn/Enroll");
    EXPECT_FALSE(sees("Night"));
}

TEST_F(OnlineWay, APlayerWhoCouldNotStartTriesAgainAndChoosesAServer)
{
    openScene("Tarvex_PatcherScene");
    ASSERT_TRUE(arrives("Tarvex_LoginScene"));
    const Json tip = Json::parse(R"({"PopupTips":"Back soon"})");
    // The codes for maintenance and closing bring fixed texts. Code 1101 carries its own text in
    // the parameter and is shown with another button.
    struct {
        GameServer::Trouble trouble;
        std::string text, button;
    } const failures[] = {
        {{.code = 525}, ::say(PopupText::MAINTENANCE), "Green"},
        {{.code = 526}, ::say(PopupText::CLOSED_NOW), "Green"},
        {{.code = 1101, .param = tip}, "Back soon", "Ok"}, // the screen's own handler isn't called
    };
    for (const auto& failure : failures) {
        engine.run(0.5);
        server.troubles = {failure.trouble};
        player.tap("LoginPage/Start");
        ASSERT_TRUE(isAsked(failure.text)) << failure.text;
        answer(failure.button);
    }
    int requests = 0;
    trouble = [&](const Request& request, StandInTransport::Reply& reply) {
        // The increment is never zero, so it only counts. Odd requests are sent to the address
        // with "ring&" and even ones to the one without, so that two addresses keep pointing at
        // each other.
        if (isStatusRequest(request) && ++requests)
            say(reply, std::string(R"({"NextVersionServerUrl":"http://127.0.0.1:8780/FrontEnd.php?)") +
                           (requests % 2 ? "ring&\"}" : "\"}"));
    };
    player.tap("LoginPage/Start");
    ASSERT_TRUE(isAsked(::say(PopupText::CLOSED_NOW)));
    EXPECT_EQ(requests, 6) << "a ring of servers";
    trouble = {};
    answer("Green");

    // After all the failures the same title still works, without a restart.
    start();
    EXPECT_TRUE(sees("灯港"));
    // Opens the list and taps the face that the server at this place should show. If it shows
    // another one, the tap doesn't work.
    auto press = [&](size_t place, const char* face) {
        player.tap("Server/Change");
        engine.run(0.5);
        player.tap(*Player::find("ServerPage/Box/List/Grid").child(place)->findChild(face));
    };
    press(3, "NotOpen");
    EXPECT_TRUE(sees("选择服务器")) << "a closed server cannot be chosen";
    player.tap("ServerPage/Box/Close");
    engine.run(0.3);
    // A full server can be chosen as well as a normal one. Either choice closes the page, and the
    // name seen afterwards belongs to the last.
    for (auto [place, face] : {std::pair(1, "Full"), std::pair(4, "Normal")}) {
        press(size_t(place), face);
        engine.run(0.3);
    }
    EXPECT_TRUE(sees("德姆"));
    EXPECT_FALSE(sees("选择服务器"));
}
