/*
 * Goes through the player's own page: the face, the options, the gift codes and the friend's
 * invitation code. Most checks set the game's copy of the player, ::player(), against the server's
 * account, since the two may differ until an answer comes. The options need no server and are read
 * from GameConfigManager. Tabs are opened by their place in the row, so the numbers given to open
 * depend on the order of the buttons.
 */
#include "game/hub_test.h"

#include "engine/ui/input_field.h"
#include "engine/ui/slider.h"
#include "game/core/config/game_config_manager.h"
#include "game/net/stores/plugin_manager.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/tab_bar.h"
#include "game/ui/widgets/ui_player_face_icon.h"
#include "game/ui/widgets/ui_toggle_button.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"

// The player's own account, and what hangs on it.
struct Profile : HubTest {
    void open(size_t page)
    {
        player.tap(Player::find("Profile/Body/Tabs").get<TabBar>()->Buttons()[page]->object());
        engine.run(0.5);
    }
    void redeem(const std::string& code)
    {
        // Gives the answer to the code before time to arrive, so its notice isn't taken for this
        // one's.
        engine.run(0.5);
        Player::find("GiftCode/Box/Field").get<UIInputField>()->setValue(code);
        player.tap("GiftCode/Box/Redeem");
    }
};

TEST_F(Profile, AFaceIsChosenAndKept)
{
    enterOnline();
    go("PlayerInfo/Face", "PlayerDetailPanel");
    savePicture("profile");
    Account& mine = *server.realm.account(::player().Id);
    const int before = ::player().FaceIconId;
    player.tap("Who/Picture");
    engine.run(0.7);
    savePicture("profile_faces");
    // The reference is used again after the page was left and reopened, so it relies on the panel
    // keeping its objects.
    SceneObject& faces = Player::find("Faces/Box/List/Choices");
    // Each tap changes the game's copy at once, and the last one, place 4, decides. The server's
    // account must still have the old face until the list is closed.
    for (size_t face : {3, 5, 4}) player.tap(*faces.child(face));
    const int chosen = ::player().FaceIconId;
    EXPECT_NE(chosen, before);
    EXPECT_EQ(mine.own("FaceIconId"), before) << "the server hears of it at the end";
    player.tap("Faces/Box/Close");
    EXPECT_TRUE(waitFor([&] { return mine.own("FaceIconId") == chosen; }));

    engine.run(0.5);
    player.tap("Who/Picture");
    engine.run(0.7);
    UIMiddlePanel::Instance()->BackToLastPanel();
    ASSERT_TRUE(arrives("IndexPanel"));
    go("PlayerInfo/Face", "PlayerDetailPanel");
    player.tap("Who/Picture");
    engine.run(0.7);
    EXPECT_TRUE(faces.isActive()) << "the list was open when he left the page";

    server.troubles.push_back({.command = "PlayerDetail changeFaceIcon", .code = 503});
    // The game shows this face before the server has agreed, so a refusal has to bring back the
    // chosen one.
    player.tap(*faces.child(7));
    player.tap("Faces/Box/Close");
    EXPECT_TRUE(waitFor([&] { return ::player().FaceIconId == chosen; })) << "it was refused";
}

TEST_F(Profile, OptionsActAtOnceAndAreKept)
{
    enterAlone();
    go("Bar/Settings", "PlayerDetailPanel");
    savePicture("options");
    // A step is 0.1, so twelve would take off 1.2; a volume that began lower has to stop at 0. If
    // it sank further, one press up would not give 0.1.
    for (int press = 0; press < 12; ++press) player.tap("Options/Sound/MusicLess");
    EXPECT_FLOAT_EQ(GameConfigManager::I()->EnableBGM, 0);
    player.tap("Options/Sound/MusicMore");
    EXPECT_FLOAT_EQ(GameConfigManager::I()->EnableBGM, 0.1f);
    for (int press = 0; press < 3; ++press) player.tap("Camera/Near");
    EXPECT_NEAR(GameConfigManager::I()->CameraZoomLevel, 0.7, 0.001);
    player.tap("CloseUps/Off");
    EXPECT_FALSE(GameConfigManager::I()->EnableSkillSlowMotion);
    // Pressed after Off, so this check can't pass merely on the setting the test began with.
    player.tap("CloseUps/On");
    EXPECT_TRUE(GameConfigManager::I()->EnableSkillSlowMotion);
    player.tap("Options/Game/Call");
    EXPECT_TRUE(device.openedAddresses.back().starts_with("tel://"));
    player.tap("Body/Help");
    engine.run(0.3);
    savePicture("help");
    EXPECT_TRUE(sees("充值问题"));
    open(2); // back to where he came from
    EXPECT_TRUE(sees("切换账号"));
}

TEST_F(Profile, GiftCodesSayWhatIsWrongWithThem)
{
    enterOnline();
    go("PlayerInfo/Face", "PlayerDetailPanel");
    open(1);
    savePicture("profile_vip");
    EXPECT_TRUE(sees("VIP 8 礼包"));
    open(3);
    savePicture("gift_code");
    const int pibo = ::player().Pibocoin;
    redeem("LANTERN");
    ASSERT_TRUE(waitFor([&] { return ::player().Pibocoin == pibo + 200; }));
    engine.run(0.5);
    popups().GetConfirmPanel()->Hide();
    // Redeemed before the list below, where PAPERBOAT is refused as one of a kind. The confirm
    // panel is hidden after each success to free the screen for the next code.
    redeem("PAPERCRANE");
    engine.run(1);
    popups().GetConfirmPanel()->Hide();
    // Only the first entry names std::pair, and the others take their type from it. The second
    // code differs from a known one just by a space at its end, so codes are compared without
    // trimming.
    for (const auto& [code, text] : {std::pair("LANTERN", PopupText::GIFT_CODE_USED),
                                     {"LANTERN ", PopupText::GIFT_CODE_UNKNOWN},
                                     {"PAPERBOAT", PopupText::GIFT_CODE_ONE_OF_A_KIND},
                                     {"FIRSTNIGHT", PopupText::GIFT_CODE_EXPIRED}}) {
        redeem(code);
        expectNotice(say(text));
    }
}

TEST_F(Profile, AFriendsCodeIsWorthSomethingToBoth)
{
    enterOnline();
    GameConfig::GameBuildTarget = GameConfig::BuildTarget::VESKAL_DEFAULT;
    device.java.play("com.brindlework.quilloweixinplugin.QuilloWeiXinPlugin",
                     [](const JavaBridge::Call& call) -> JavaValue {
                         return call.method == "instance" ? JavaValue(call.instance) : JavaValue();
                     });
    // The plugin manager is destroyed and made again so that the new one starts with the build
    // target and the Java class set above. Time runs in between to let the old one go first.
    PluginManager::Instance()->object().destroy();
    engine.run(0.1);
    PluginManager::Instance();
    engine.run(0.1);
    Account &lin = server.realm.player("lin", "Lin"), &mine = *server.realm.account(::player().Id);
    const std::string code = lin.about("PlayerInfo").text("InviteCode");
    constexpr int INVITATIONS = 32;
    World::current().find("Hub")->findChild("EventCenter")->send("setPageType", INVITATIONS);
    player.tap("Events/EventCenter");
    engine.run(1);
    player.tap("Share/Circle");
    EXPECT_EQ(device.java.calls().back().method, "share");
    const auto bind = [&](const std::string& number) {
        engine.run(0.5);
        Player::find("Came/Field").get<UIInputField>()->setValue(number);
        player.tap("Came/NotYet/Bind");
    };
    bind(code);
    expectNotice(say(PopupText::INVITE_CODE_LEVEL, 15));
    ::player().Level = 15;
    // The game and the server each keep a level. Both are raised to 15, or one of them could still
    // refuse the code.
    mine.record("PlayerInfo").set("Level", 15);
    // The player's own code and one that is too short get the same notice.
    for (const std::string& number : {std::to_string(::player().InviteCode), std::string("12")}) {
        bind(number);
        expectNotice(say(PopupText::INVITE_CODE_FAILED));
    }
    savePicture("invite_code");
    // Taken before the code is bound. Binding brings 50000 and puts one letter in Lin's box; the
    // first goal then brings 20000 more, which makes the 70000 at the end.
    const int cash = ::player().Cash, letters = int(lin.rows("PlayerMailInfo").size());
    bind(code);
    EXPECT_TRUE(waitFor([&] { return ::player().Cash == cash + 50000; }));
    EXPECT_EQ(int(lin.rows("PlayerMailInfo").size()), letters + 1);
    engine.run(1);
    popups().GetConfirmPanel()->Hide();
    engine.run(1);
    EXPECT_TRUE(sees(code));
    EXPECT_TRUE(sees(say(UILabelText::INVITED_BY)) && !sees(say(UILabelText::WHO_INVITED_YOU)));
    player.tap(*Player::find("Invite/List/Goals").child(0)->findChild("Claim"));
    EXPECT_TRUE(waitFor([&] { return ::player().Cash == cash + 70000; }));
}
