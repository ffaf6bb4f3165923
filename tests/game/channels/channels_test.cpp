#include "game/hub_test.h"

#include "engine/crypto/bytes.h"
#include "engine/net/address.h"
#include "engine/scene/scenes.h"
#include "game/account/guild/guild_records.h"
#include "game/account/inventory_net.h"
#include "game/account/server_state.h"
#include "game/account/server_status_data.h"
#include "game/account/shop_records.h"
#include "game/channels/data_eye_plugin_helper.h"
#include "game/channels/store.h"
#include "game/channels/store_receiver.h"
#include "game/channels/store_stand_in.h"
#include "game/core/config/game_config.h"
#include "game/core/config/scene_names.h"
#include "game/net/guild_manager.h"
#include "game/net/payment/itemmall_pay_manager.h"
#include "game/net/stores/plugin_manager.h"
#include "game/net/stores/role_reports.h"
#include "game/ui/framework/popup_panel.h"
#include "server/game_server.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

// The stores through which the game is sold, each played by a stand-in that takes only what the plugin of that store
// would take.

namespace {
using Target = GameConfig::BuildTarget;

// Flattens Java arguments to one line, with "|" between them. The suffix keeps number types apart:
// a long 5 gives "5l" and a float 6.5 gives "6.5f". A string "6" and a 32-bit 6 both give "6", so
// a comparison cannot tell those two apart.
std::string textOf(const JavaValues& values)
{
    std::string text;
    for (const JavaValue& value : values) {
        // Compares addresses, not values, so an argument equal to the first one still gets its
        // separator.
        if (&value != &values.front()) text += "|";
        if (const auto* words = std::get_if<std::string>(&value)) text += *words;
        if (const auto* number = std::get_if<int32_t>(&value)) text += std::to_string(*number);
        if (const auto* number = std::get_if<int64_t>(&value)) text += std::to_string(*number) + "l";
        if (const auto* number = std::get_if<float>(&value)) text += toText(*number) + "f";
        if (const auto* flag = std::get_if<bool>(&value)) text += *flag ? "yes" : "no";
    }
    return text;
}

class Stores : public HubTest {
protected:
    // Must run before the game first asks for its store. The callback reads `reply` at the moment
    // of each question, so a test may change the answers later.
    void buildFor(Target target)
    {
        GameConfig::GameBuildTarget = target;
        store = std::make_unique<StoreStandIn>([this](const StoreStandIn::Question& question) {
            questions.push_back(question);
            // The server hears of the payment before the store answers, so the order is already
            // paid when the game comes to ask for it. This happens whatever `reply` says.
            if (question.subject == StoreStandIn::PAY) server.answer("/paid?" + question.order);
            store->Answer(question, reply);
        });
    }
    // Opens the login page and waits for the list of servers.
    void comeToSignIn()
    {
        server.realm.hasNews = false;
        // Each request is noted and then answered as usual, so listening changes nothing for the
        // game.
        device.server.serve([this](const Request& request) {
            note(request);
            return server.play(request);
        });
        openScene("Tarvex_LoginScene");
        engine.run(1);
        player.tap("LoginPage/Start");
        // Either caption will do, because the button does not read the same for each store.
        ASSERT_TRUE(waitFor([] { return sees(say(UIText::SIGN_IN)) || sees(say(UIText::SIGN_IN_QQ)); }));
        engine.run(0.5);
    }
    // Unpacks a request: what follows "p=" is unescaped, decoded from base64 and split into
    // fields. For c=Login, m=ucLogin and d={"SessionId":"x"} the entry in `logins` is ucLogin
    // {"SessionId":"x"}. Everything after "p=" to the end of the address is taken, so it has to be
    // the last parameter.
    void note(const Request& request)
    {
        const size_t at = request.address.find("p=");
        const auto wrapped =
            at == request.address.npos ? std::nullopt : fromBase64(unescape(request.address.substr(at + 2), true));
        // Requests without "p=" and those that are not base64 are passed over; they still get
        // their answer from the server.
        if (!wrapped) return;
        std::map<std::string, std::string> fields;
        // The leading :: reaches the textOf for bytes, which the one for Java values hides in this
        // namespace. A field without "=" becomes both name and value, since npos + 1 wraps round
        // to 0.
        for (const std::string& field : split(::textOf(*wrapped), "&"))
            fields[field.substr(0, field.find('='))] = unescape(field.substr(field.find('=') + 1), true);
        if (fields["c"] == "Login") logins.push_back(fields["m"] + " " + fields["d"]);
    }
    // The arguments of the last call of this method of the plugin.
    std::string told(const std::string& method) const
    {
        const auto& calls = device.java.calls();
        // Goes backwards, so that a method called several times gives its latest arguments.
        const auto last =
            std::find_if(calls.rbegin(), calls.rend(), [&](const auto& call) { return call.method == method; });
        // "nothing" means that the method was not called; a call without arguments gives an empty
        // text.
        return last == calls.rend() ? "nothing" : textOf(last->arguments);
    }
    // Counts from the start of the test, so a number expected late includes the calls made during
    // sign-in.
    int timesTold(const std::string& method) const
    {
        return int(std::ranges::count(device.java.calls(), method, &JavaBridge::Call::method));
    }
    // Signs in a player the server does not know. The tap sends a first login, the server's answer
    // brings up the box for a name, and Ok sends a second login that creates him. It needs
    // comeToSignIn() before it and a `reply` of YES. A failed ASSERT leaves only this helper, and
    // the calling test goes on.
    void signIn()
    {
        player.tap("SignIn/Store");
        ASSERT_TRUE(waitFor([] { return sees("怎么称呼你"); })) << "nobody knows him yet";
        engine.run(0.5);
        player.tap("ChangeNamePopup/Box/Ok");
        waitForHub();
    }

    // Stays empty in tests that do not call buildFor(), which then must not use it.
    std::unique_ptr<StoreStandIn> store;
    // Read anew at each question; NOTHING leaves the game waiting.
    StoreStandIn::Reply reply = StoreStandIn::YES;
    // Questions of each kind in the order they came, so right after a payment the last one holds
    // its order.
    std::vector<StoreStandIn::Question> questions;
    // One entry for each login request, as the method, a space and the JSON of its fields.
    std::vector<std::string> logins;
};

// What one store expects. `begins` and `payment` are compared whole, while `login` is only the
// beginning of the request, because fields such as AutoCreatePlayer follow it.
struct StoreRow {
    Target target;
    const char* begins; // arguments of "init"
    const char* login;  // the request to our server: method and fields
    const char* pays;
    const char* payment; // for 650 fen; ORDER, ROLE and NAME stand for what differs from run to run
};

// GoogleTest finds this by the type of the row and prints the name of the store, where it would
// otherwise print the bytes of the struct.
void PrintTo(const StoreRow& row, std::ostream* out) { *out << nameOf(row.target); }

// The same 650 fen look different from store to store: "650" where fen are counted, "6.50" for
// yuan as text, "6.5f" for yuan as a float and "6" where only whole yuan are passed. A new store
// needs one row here, and the test below then runs for it.
const StoreRow ROWS[] = {
    {Target::VESKAL_DEFAULT, "VeskalPluginMsgManager|0", R"(veskalLogin {"UserKey":"somebody-UserKey")", "pay",
     "1|coins|ORDER|650"},
    {Target::XIAOMI, "1000000000000004711|1000000004711|XiaoMiPluginMsgManager|0",
     R"(xiaoMiLogin {"UserId":"somebody-UserId","Session":"somebody-Session")", "miUniPayOnline",
     "ORDER|ROLE|6|5000|8|40||NAME|ROLE|1"},
    {Target::QIHU, "QiHu360PluginMsgManager|1", R"(qiHu360Login {"AccessToken":"somebody-AccessToken")", "purchase",
     "塔维克斯|somebody-AccessToken|360|ORDER|650|coins|id|http://127.0.0.1/paid|360|somebody||"},
    {Target::UC, "104714|0|UCPluginMsgManager|0", R"(ucLogin {"SessionId":"somebody-SessionId")", "purchase",
     "ORDER|6.50|0|MD5|"},
    {Target::HUAWEI, "HuaWeiPluginMsgManager|1",
     R"(huaWeiLogin {"PlayerId":"somebody-PlayerId","PlayerLv":"somebody-PlayerLv","Ts":"somebody-Ts","AccessToken":"somebody-AccessToken")",
     "purchase", "ORDER|600;1|6.50|coins|coins"},
    {Target::VIVO, "0a1b2c3d4e5f60718293a4b5c6d7e8f9|VivoPluginMsgManager|0",
     R"(vivoLogin {"OpenId":"somebody-OpenId","AuthToken":"somebody-AuthToken")", "purchase",
     "ORDER|650|coins|coins|600|1"},
    {Target::OPPO, "1047113|OppoPluginMsgManager|0", R"(oppoLogin {"SsoId":"somebody-SsoId","Token":"somebody-Token")",
     "purchase", "ORDER|650|coins|coins|600;1"},
    {Target::IQIYI, "IQiYiPluginMsgManager|0",
     R"(iQiYiLogin {"Uid":"somebody-Uid","TimeStamp":"somebody-TimeStamp","Sign":"somebody-Sign")", "purchase",
     "ORDER|1|ROLE|6"},
    {Target::KAOPU, "KaopuPluginMsgManager|1", R"(kaopuLogin {"OpenId":"somebody-OpenId","Url":"somebody-Url")",
     "purchase", "ORDER|6|塔维克斯|SERVER|NAME|金币|10"},
    {Target::MUZHIWAN, "MuZhiWanPluginMsgManager", R"(MuZhiWanLogin {"token":"somebody-token")", "pay",
     "6|coins|coins|ORDER"},
    {Target::M4399, "104712|M4399PluginMsgManager", R"(M4399Login {"uId":"somebody-uId","token":"somebody-token")",
     "recharge", "6|ORDER|coins"},
    {Target::YOUXIDUO,
     "tarvex_dev_1|bWFkZSB1cCBmb3IgZGV2ZWxvcG1lbnQ=|bWFkZSB1cCBmb3IgZGV2ZWxvcG1lbnQsIHRvbw==|YouXiDuoPluginMsgManager|"
     "0",
     R"(youXiDuoLogin {"uId":"somebody","token":"token")", "recharge", "id|coins|6.50|ORDER"},
    {Target::PENGYOUWAN, "1a2b3c4d|PengYouWanPluginMsgManager",
     R"(PengYouWanLogin {"uId":"somebody-uId","token":"somebody-token")", "openCharge", "coins|6|id|ORDER|coins"},
    {Target::JIANGUO, "JianGuoPluginMsgManager", R"(JianGuoLogin {"uId":"somebody-uId","token":"somebody-token")",
     "pay", "ROLE|6|SERVER|coins|id||ORDER"},
    {Target::GUOPAN, "104711|LANTERNREACH0001|GuoPanPluginMsgManager",
     R"(GuoPanLogin {"uId":"somebody-uId","token":"somebody-token")", "recharge",
     "coins|coins|6.5f|12f|1|ORDER|id|ORDER|ROLE|NAME|1|1|10f"},
    {Target::DOVEVI, "AmigoPluginMsgManager", R"(DoveviLogin {"uId":"somebody-uId","token":"somebody-token")",
     "recharge", "ORDER|"},
    {Target::PPTV, "PptvPluginMsgManager",
     R"(PptvLogin {"uId":"somebody-uId","token":"somebody-token","userName":"somebody-userName","platformId":"somebody-platformId","subPlatformId":"somebody-subPlatformId")",
     "recharge", "1|NAME|ROLE|40|8|50000|GUILD|ORDER|coins|1|6f|id|DETAIL|600;1"},
    {Target::X72G, "47|X72GPluginMsgManager", R"(X72GLogin {"uId":"somebody-uId")", "pay", "coins|1|6|ORDER"},
    {Target::DIYIYOU, "DiYiYouPluginMsgManager|1|4711", R"(DiYiYouLogin {"Token":"somebody-Token")", "pay",
     "1|coins|ORDER|6.50|ROLE|NAME|1|SERVER|40|8"},
    {Target::TENCENT, "TencentPluginMsgManager|0",
     R"(tencentLogin {"OpenId":"somebody-OpenId","AccessToken":"somebody-AccessToken","LoginPlatform":"somebody-LoginPlatform","PayToken":"somebody-PayToken","Pf":"somebody-Pf","PfKey":"somebody-PfKey")",
     "purchase", "ORDER|1|600|PICTURE"},
};

class EachStore : public Stores, public testing::WithParamInterface<StoreRow> {};
}

// Takes one row through a whole visit: init, sign-in of a new player, a purchase and the question
// before leaving. The steps build on each other, as the payment can name the player and the guild
// that the sign-in brought.
TEST_P(EachStore, SignsInTakesTheMoneyAndLetsGo)
{
    const StoreRow& row = GetParam();
    buildFor(row.target);
    comeToSignIn();
    EXPECT_EQ(told("init"), row.begins);
    signIn();
    // The first login only asks whether the player is known, the second one creates him under the
    // chosen name. Both must carry the same proof from the store.
    ASSERT_EQ(logins.size(), 2u);
    for (const std::string& login : logins) EXPECT_TRUE(login.starts_with(row.login)) << login;
    EXPECT_NE(logins[0].find(R"("AutoCreatePlayer":0)"), std::string::npos);
    EXPECT_NE(logins[1].find(R"("AutoCreatePlayer":1)"), std::string::npos);

    ItemmallData coins;
    // The price and the former price differ, so a row shows which of them was passed: GUOPAN gets
    // both, as 6.5f and 12f.
    coins.Id = 1, coins.Rmb = 650, coins.OriginalCost = 1200;
    coins.Name = "coins", coins.ProductIdentifier = "id", coins.ResourceType = "GOLDCOIN";
    // Empty as long as the purchase is under way. Success writes the number of rewards and failure
    // writes the error, so a refused purchase shows its reason in the comparison with "1".
    std::string outcome;
    const int gold = InventoryNet::I()->playerInfo.Goldcoin;
    ItemmallPayManager::Instance()->MsgRequestPurchase(
        coins, {[&](const ItemmallPurchaseDetail& detail) { outcome = std::to_string(detail.m_Rewards.size()); },
                [&](const std::string& error) { outcome = error; }});
    ASSERT_TRUE(waitFor([&] { return !outcome.empty(); }));
    EXPECT_EQ(outcome, "1");
    EXPECT_EQ(InventoryNet::I()->playerInfo.Goldcoin, gold + 120);

    const NetPlayerInfo& role = InventoryNet::I()->playerInfo;
    std::string expected = row.payment;
    const std::map<std::string, std::string> words{
        {"ORDER", questions.back().order},
        {"ROLE", std::to_string(role.Id)},
        {"NAME", role.Nickname},
        {"SERVER", ServerState::I()->ServerList.at(0).Name},
        {"GUILD", std::to_string(server.realm.guildOf(*server.realm.account(role.Id))->id)},
        {"DETAIL", coins.GetDisplayDetail()}};
    // Puts the values of this run in place of the words. With order A17, "ORDER|650" becomes
    // "A17|650". The search goes on behind the inserted value, so a nickname that contains NAME
    // cannot keep the loop going for ever.
    for (const auto& [word, value] : words)
        for (size_t at = 0; (at = expected.find(word, at)) != expected.npos; at += value.size())
            expected.replace(at, word.size(), value);
    std::string given = told(row.pays);
    // The position is looked up after the words have been replaced, so it fits the text that was
    // really given. The picture itself is not compared: "iVBOR" is how the signature of a PNG
    // begins in base64, and the rest is cut away on that evidence.
    if (const size_t picture = expected.find("PICTURE"); picture != expected.npos) {
        EXPECT_TRUE(given.substr(picture).starts_with("iVBOR")) << "a PNG file";
        given.replace(picture, given.npos, "PICTURE");
    }
    EXPECT_EQ(given, expected);

    // The store's own question, or ours.
    questions.clear();
    popups().ConfirmExit({}, true);
    // The result is dropped on purpose, since staying is right for some stores. The wait only
    // gives an answer time to arrive.
    waitFor([&] { return device.isQuitting(); }, 0.5);
    // Exactly one of the two must ask. If the store was asked, our box must not be there; if it
    // was not, our box must be.
    EXPECT_EQ(questions.empty(), sees(say(PopupText::LEAVE_GAME)));
    const bool canQuit = row.target != Target::DIYIYOU; // this store sends no answer
    EXPECT_EQ(device.isQuitting(), !questions.empty() && canQuit);
}

// GoogleTest wants names that are unique and made of letters, digits and underscores, so a target
// may have only one row.
INSTANTIATE_TEST_SUITE_P(Every, EachStore, testing::ValuesIn(ROWS),
                         [](const auto& info) { return std::string(nameOf(info.param.target)); });

// ---- what only some of them do

TEST_F(Stores, OneThatIsNotReadyAsksForPatience)
{
    // The target comes first, because the class name of the plugin is taken from the store of this
    // build.
    GameConfig::GameBuildTarget = Target::UC;
    // This plugin hands out its instance and answers nothing else. No message that init succeeded
    // ever comes, so the tap must bring a word of patience and must not reach the plugin's
    // "login".
    device.java.play(Store::OfThisBuild()->JavaClassName(), [](const JavaBridge::Call& call) -> JavaValue {
        return call.method == "instance" ? JavaValue(call.instance) : JavaValue();
    });
    comeToSignIn();
    player.tap("SignIn/Store");
    engine.run(0.5);
    EXPECT_TRUE(sees(say(PopupText::SIGN_IN_WARMING_UP)));
    EXPECT_EQ(timesTold("login"), 0);
}

TEST_F(Stores, OneWantsToKnowTheDeviceOfANewcomer)
{
    // Played before the login page opens. Methods other than "instance" and "getIMEI" give an
    // empty value.
    device.java.play("com.brindlework.quillodeviceinfoplugin.DeviceInfoPlugin",
                     [](const JavaBridge::Call& call) -> JavaValue {
                         if (call.method == "instance") return call.instance;
                         return call.method == "getIMEI" ? JavaValue("861234") : JavaValue();
                     });
    buildFor(Target::VESKAL_DEFAULT);
    comeToSignIn();
    signIn();
    ASSERT_EQ(logins.size(), 2u);
    // The number of the device goes along only with the second login, the one that creates the
    // player.
    EXPECT_EQ(logins[0].find("861234"), std::string::npos);
    EXPECT_NE(logins[1].find(R"("Imei":"861234")"), std::string::npos) << logins[1];
}

TEST_F(Stores, AMachineWithoutOnePlaysItInAWindow)
{
    GameConfig::GameBuildTarget = Target::M4399;
    comeToSignIn();
    // "Close" must leave him on the login page with the button still usable, which the second
    // round needs for its tap. "Yes" must lead on to the question for his name.
    for (const char* answer : {"Close", "Yes"}) {
        player.tap("SignIn/Store");
        ASSERT_TRUE(waitFor([] { return sees("Sign in?"); }));
        if (*answer == 'Y') savePicture("store_window");
        player.tap(std::string("StoreWindow/Box/") + answer);
        // The wait is also used to see that nothing comes: after "Close" the full 2.5 seconds pass
        // without the box.
        EXPECT_EQ(waitFor([] { return sees("怎么称呼你"); }, 2.5), *answer == 'Y');
    }
}

TEST_F(Stores, ASignInThatSaysTooLittleKeepsNothingOfTheFormerPlayer)
{
    buildFor(Target::GUOPAN);
    // The login page is not open yet, so the object that receives the store's messages is made
    // here by hand.
    PluginManager::Instance();
    engine.run(0.1);
    int times = 0;
    StoreReceiver::OnLoginSuccessEvent->add([&](const std::string&) { ++times; });
    // GUOPAN has two fields, uId and token. They are filled from the parts between semicolons, and
    // the third part is dropped.
    store->Say("OnLoginSuccess", "lin;secret;more");
    frame();
    EXPECT_EQ(StoreReceiver::SignIn(), (std::map<std::string, std::string>{{"uId", "lin"}, {"token", "secret"}}));
    EXPECT_TRUE(StoreReceiver::IsSignedIn());
    // One part is too few for two fields, so both become empty. If only uId were replaced, "lin"
    // would go to the server with the token "secret" of the sign-in before.
    store->Say("OnLoginSuccess", "lin");
    frame();
    EXPECT_EQ(StoreReceiver::SignIn(), (std::map<std::string, std::string>{{"uId", ""}, {"token", ""}}));
    EXPECT_EQ(times, 2);
    // A message this store does not use must pass without harm, even with nothing attached.
    store->Say("OnPurchaseOK"); // a message of other stores
    frame();
    comeToSignIn();
    store->Say("OnLoginSuccess", "lin");
    EXPECT_TRUE(waitFor([] { return sees(say(PopupText::SIGN_IN_FAILED)); })) << "the server says no to that one";
}

TEST_F(Stores, ANewNameIsOnlyForTheSignInThatFollows)
{
    buildFor(Target::DOVEVI);
    comeToSignIn();
    player.tap("SignIn/Store");
    ASSERT_TRUE(waitFor([] { return sees("怎么称呼你"); }));
    engine.run(0.5);
    // Ok turns to the store again before the server is asked. With the store silent, the second
    // login stays unsent and the chosen name is left over.
    reply = StoreStandIn::NOTHING;
    player.tap("ChangeNamePopup/Box/Ok");
    engine.run(2.5);
    reply = StoreStandIn::YES;
    player.tap("SignIn/Store"); // possibly another player
    // Still only the second request, since the broken-off attempt sent none. It must ask with 0,
    // or the name chosen before would create a player for whoever signs in now.
    ASSERT_TRUE(waitFor([&] { return logins.size() == 2; }));
    EXPECT_NE(logins[1].find(R"("AutoCreatePlayer":0)"), std::string::npos) << logins[1];
}

TEST_F(Stores, WhoGivesUpAPaymentMayBuyTheSameAgain)
{
    buildFor(Target::YOUXIDUO);
    comeToSignIn();
    signIn();
    reply = StoreStandIn::NOTHING;
    ItemmallData coins;
    coins.Id = 1;
    ItemmallPayManager& payments = *ItemmallPayManager::Instance();
    bool isTold = false;
    // The store is asked but stays silent, so the purchase hangs until the cancellation below.
    // Only the callback for errors is given.
    payments.MsgRequestPurchase(coins, {{}, [&](const std::string&) { isTold = true; }});
    ASSERT_TRUE(waitFor([&] { return payments.IsWaitingPurchase(); }));
    EXPECT_TRUE(payments.IsBuying(coins.Id));
    store->Say("OnRechargeCancel");
    frame();
    // A cancellation frees the item for another attempt without calling the error callback.
    EXPECT_FALSE(payments.IsBuying(coins.Id));
    EXPECT_FALSE(isTold) << "he knows";
}

TEST_F(Stores, AnotherPlayerBeginsAnew)
{
    buildFor(Target::KAOPU);
    comeToSignIn();
    // Nobody is signed in yet, so there is nothing to clear away and the scene must not change.
    store->Say("OnLogout");
    engine.run(0.1);
    EXPECT_EQ(Scenes::current().activeName(), SceneNames::Login) << "he is where he can sign in";
    signIn();
    store->Say("OnLogout");
    // CleanUp is only passed through on the way back to Login, so it is waited for first. The
    // sign-in must be forgotten by then.
    EXPECT_TRUE(waitFor([] { return Scenes::current().activeName() == SceneNames::CleanUp; }));
    EXPECT_FALSE(StoreReceiver::IsSignedIn());
    EXPECT_TRUE(waitFor([] { return Scenes::current().activeName() == SceneNames::Login; }));
    engine.run(0.5);
    EXPECT_EQ(timesTold("init"), 2) << "the new object listens";
}

TEST_F(Stores, OneThatLeavesTheQuestionToTheGameIsHeardInAnotherSceneToo)
{
    buildFor(Target::PPTV);
    comeToSignIn();
    reply = StoreStandIn::NOTHING;
    // The question goes to the store while the login page is open and gets no answer. PPTV's reply
    // is sent only after the hub has opened, so whatever waits for it must not hang on the scene
    // that has gone.
    popups().ConfirmExit({}, true);
    reply = StoreStandIn::YES;
    signIn();
    device.java.send(Store::OfThisBuild()->Listener(), "OnShowConfirmExit", "");
    EXPECT_TRUE(waitFor([] { return sees(say(PopupText::LEAVE_GAME)); }, 1));
}

TEST_F(Stores, HearWhoPlays)
{
    buildFor(Target::QIHU);
    comeToSignIn();
    signIn();
    NetPlayerInfo& role = InventoryNet::I()->playerInfo;
    EXPECT_EQ(timesTold("uploadData"), 2);
    EXPECT_TRUE(told("uploadData").starts_with("createRole|1|")) << told("uploadData");
    EXPECT_NE(told("uploadData").find(R"([{"roleId":)"), std::string::npos);
    const int level = role.Level;
    // Three updates but only two new levels, so two reports are added to the two from the sign-in:
    // 2 + 2 = 4.
    for (int gained : {1, 1, 2}) {
        role.Level = level + gained;
        role.infoUpdated();
    }
    EXPECT_EQ(timesTold("uploadData"), 4) << "each level once, also one that follows at once";
    // The list of members is empty until the server has answered, and the report can name his rank
    // in the guild only after that.
    GuildManager::I()->GetMyGuildDetail({});
    ASSERT_TRUE(waitFor([] { return GuildManager::I()->MyGuild()->m_GuildMemberList.has_value(); }));
    RoleReports::LevelUp();
    EXPECT_NE(told("uploadData").find("|1|会长|"), std::string::npos) << "the master of his guild";
    role.ServerId = 99;
    // Goes through a copy, because each removal changes the group the entries come from.
    for (const auto& one : std::vector(InventoryNet::I()->friendInfoGroup.GetNetObjectList()))
        InventoryNet::I()->friendInfoGroup.RemoveNetObject(one->ObjectId());
    RoleReports::LevelUp();
    // With server 99 and no friends left, the fields that have nothing to tell say 无 and are not
    // left out.
    EXPECT_TRUE(told("uploadData").starts_with("levelUp|99|无|" + std::to_string(role.FriendCode)))
        << told("uploadData");
    EXPECT_TRUE(told("uploadData").ends_with("|无"));
}

TEST_F(Stores, ABuildWithoutAStoreIsSilent)
{
    GameConfig::GameBuildTarget = Target::DEBUG;
    const auto reports = std::make_shared<std::vector<std::string>>(); // the last one comes with the end of the game
    // The lambda holds its own share of the vector, which therefore outlives the body of the test.
    // A reference to a local one would dangle at that last report.
    device.java.play(DataEyePluginHelper::AGENT, [reports](const JavaBridge::Call& call) -> JavaValue {
        reports->push_back(call.method + " " + textOf(call.arguments));
        return {};
    });
    PluginManager::Instance();
    engine.run(0.1);
    // "openAdTracking " ends with a space because the method has no arguments.
    EXPECT_EQ(*reports, (std::vector<std::string>{"setReportMode 2", "setDebugMode yes", "openAdTracking ",
                                                  "init 0123456789ABCDEF0123456789ABCDEF|DEBUG"}));
    Store::Call("login");
    EXPECT_EQ(timesTold("login"), 0);

    PluginManager::Instance()->SetPluginChannelId("MARKET_7");
    EXPECT_EQ(GameConfig::GetChannelId(), "MARKET_7");
}

TEST_F(Stores, AnInvitationIsSharedWithThePlayersName)
{
    buildFor(Target::VESKAL_DEFAULT);
    device.java.play("com.brindlework.quilloweixinplugin.QuilloWeiXinPlugin",
                     [](const JavaBridge::Call& call) -> JavaValue {
                         return call.method == "instance" ? JavaValue(call.instance) : JavaValue();
                     });
    openScene("Tarvex_LoginScene");
    NetPlayerInfo& role = InventoryNet::I()->playerInfo;
    // The space, the "&" and the Chinese character have to be escaped, or the "&" would end the
    // name and begin another field of the address.
    role.Nickname = "灯 & Lin";
    role.InviteCode = 0;
    PluginManager::Instance()->Share(0);
    EXPECT_EQ(told("share"), "nothing");
    // This is 2^53 + 1, which a double cannot hold. Anywhere the code went through one, it would
    // end in 992. The 0 before it stands for no code, and then nothing is shared.
    role.InviteCode = 9007199254740993;
    PluginManager::Instance()->Share(1);
    const std::string page = "http://127.0.0.1:8780/html/share/?NICKNAME=" + escapeForm(role.Nickname) +
                             "&SHARECODE=9007199254740993|塔维克斯|";
    EXPECT_TRUE(told("share").starts_with(page)) << told("share").substr(0, 200);
    EXPECT_TRUE(told("share").ends_with("|1"));
}
