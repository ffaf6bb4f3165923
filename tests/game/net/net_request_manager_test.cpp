#include "online.h"

#include "engine/device/log.h"
#include "engine/net/address.h"
#include "game/net/agents.h"
#include "game/net/commands/player_commands.h"
#include "game/net/commands/social_commands.h"

namespace {
class Queue : public Online {
protected:
    using Reply = StandInTransport::Reply;
    static constexpr double LATE = 21; // one second longer than the time limit

    // Puts a command into the queue; its request is written down once it is answered.
    void ask(const std::string& name)
    {
        NetRequestManager::I()->SendNetworkRequest("http://server/?p=" + name, false, false,
                                                   [this, name](const std::shared_ptr<NetRequest>& request) {
                                                       answered += name + " ";
                                                       request->resultCode = NetLoadResult::NET_COMPLETED;
                                                   });
    }
    std::string sent() const
    {
        std::string names;
        for (const Request& request : phone.server.requests())
            names += request.address.substr(request.address.find('=') + 1) + " ";
        return names;
    }
    void frames(int count)
    {
        for (int i = 0; i < count; ++i) engine.step(0.01);
    }

    std::string answered;
};
}

TEST_F(Queue, SendsOneCommandAfterTheOther)
{
    phone.server.serve([](const Request&) { return Reply{.body = sealed("{}"), .polls = 5}; });
    ask("a");
    ask("b");
    frames(4);
    EXPECT_EQ(sent(), "a ");
    frames(20);
    EXPECT_EQ(sent(), "a b ");
    EXPECT_EQ(answered, "a b ");
    EXPECT_FALSE(NetRequestManager::I()->isWaitingRequest());
}

TEST_F(Queue, TriesOnceMoreByItselfAndAsksThen)
{
    phone.server.serve([](const Request&) { return Reply{.silent = true}; });
    ask("a");
    engine.run(LATE, 0.1);
    EXPECT_EQ(sent(), "a a ");
    EXPECT_EQ(Dialog::text(), "");
    engine.run(LATE, 0.1);
    EXPECT_EQ(Dialog::text(), "TEXT_Popup_8");

    ask("b");
    Dialog::press(true);
    engine.run(LATE, 0.1);
    EXPECT_EQ(sent(), "a a a ");
    EXPECT_EQ(Dialog::text(), "TEXT_Popup_8") << "only the first time-out passes unseen";
    Dialog::press(false);
    frames(2);
    EXPECT_EQ(scene(), "Tarvex_CleanUpScene");
    EXPECT_EQ(sent(), "a a a b ") << "the one behind it moves up";
    EXPECT_EQ(answered, "");

    engine.run(2 * LATE, 0.1);
    const Ref<PopupPanel> restart = PopupPanel::Instance();
    Dialog::press(false);
    frames(2);
    EXPECT_FALSE(restart) << "giving up also starts a restart anew that got stuck";
}

TEST_F(Queue, BringsALostQuestionBack)
{
    phone.server.serve({});
    ask("a");
    frames(4);
    ASSERT_EQ(Dialog::text(), "TEXT_Popup_8");
    PopupPanel::Instance()->ConfirmOnlyOKBtn("your turn");
    frames(4);
    EXPECT_EQ(Dialog::text(), "your turn");
    Dialog::press(true);
    frames(2);
    EXPECT_EQ(Dialog::text(), "TEXT_Popup_8");
    open("Battle");
    frames(2);
    EXPECT_EQ(Dialog::text(), "TEXT_Popup_8");

    phone.server.serve([](const Request&) { return Reply{.body = sealed("{}")}; });
    Dialog::press(true);
    frames(6);
    EXPECT_EQ(Dialog::text(), "");
    EXPECT_EQ(answered, "a ");
}

TEST_F(Queue, BeginsAnewAfterARestart)
{
    phone.server.serve([](const Request&) { return Reply{.silent = true}; });
    ask("a");
    frames(2);
    NetRequestManager::DestoryInstance();
    phone.server.serve([](const Request&) { return Reply{.body = sealed("{}")}; });
    ask("b"); // in the same frame
    frames(6);
    EXPECT_EQ(answered, "b ");

    NetRequestManager::I()->object().destroy(); // as the clean-up scene does it
    frames(2);
    ask("c");
    frames(6);
    EXPECT_EQ(answered, "b c ");
}

TEST_F(Queue, TakesInputAtOnceAndShowsItselfWhenTheWaitIsLong)
{
    content.put("Manager.yaml", "{with: {NetRequestManager: {m_BlockingLayer: Layer}}, children: [{name: Layer, "
                                "active: false, with: {Group: }}]}");
    UIGroup& layer = *content.make("Manager").findChild("Layer")->get<UIGroup>();
    phone.server.serve([](const Request&) { return Reply{.body = sealed("{}"), .polls = 40}; });
    clocks().setScale(0);
    ask("a");
    EXPECT_TRUE(layer.object().isActive());
    engine.run(1.9, 0.1);
    EXPECT_EQ(layer.alpha(), 0);
    engine.run(0.3, 0.1);
    EXPECT_EQ(layer.alpha(), 1);
    engine.run(3, 0.1);
    EXPECT_EQ(answered, "a ");
    EXPECT_FALSE(layer.object().isActive());
}

TEST_F(Queue, BelievesOnlySignedReplies)
{
    const std::string json = R"({"Note":"灯"})";
    const std::string sign = Hash::md5(json + *GameConfig::MD5_SALT);
    std::string shouted = sign;
    for (char& digit : shouted) digit = char(std::toupper(digit));
    const struct {
        std::string reply;
        std::optional<std::string> json;
    } CASES[] = {
        {"|" + sign + "|" + json, json},
        {"|" + Hash::md5(json + *GameConfig::FRONTEND_MD5_SALT) + "|" + json, json},
        {"^" + sign + "^" + toBase64(json), json},
        {"|" + Hash::md5(*GameConfig::MD5_SALT) + "|", ""},
        {"^" + sign + "^no Base64", {}},
        {"|" + sign + "^" + json, {}},
        {"|" + shouted + "|" + json, {}},
        {"|" + sign + "|" + json + " ", {}},
        {json, {}},
        {"", {}},
    };
    for (const auto& [reply, expected] : CASES) EXPECT_EQ(NetRequestManager::ValidateData(reply), expected) << reply;

    for (const std::string& body : {std::string("<html>"), sealed(""), sealed("{\"a\" 1}")}) {
        phone.server.serve([&](const Request&) { return Reply{.body = body}; });
        ask("a");
        frames(6);
        EXPECT_EQ(Dialog::text(), "TEXT_Popup_8") << body;
        phone.server.serve([](const Request&) { return Reply{.body = sealed("{}")}; });
        Dialog::press(true);
        frames(6);
    }
    EXPECT_EQ(answered, "a a a ");
}

TEST_F(Queue, PostsTheSameFieldsThatAGetWouldBring)
{
    NetRequestManager::I()->SendNetworkRequest("http://server/pay?p=a%2Bb%3D%3D", true, false, {});
    frames(2);
    const Request& request = phone.server.requests().at(0);
    EXPECT_TRUE(request.post);
    EXPECT_EQ(request.address, "http://server/pay");
    EXPECT_EQ(request.form, (std::vector<std::pair<std::string, std::string>>{{"p", "a+b=="}}));
}

TEST_F(Queue, KeepsThePlayersSecretsOutOfTheLog)
{
    LogReader log;
    phone.server.serve([](const Request& request) -> Reply {
        if (request.address.find("/endless") != std::string::npos) return {.silent = true};
        return {.body = "token=reply", .status = 500, .error = ""};
    });
    int pictures = 0;
    for (const char* picture : {"http://cdn/a.png?token=1", "http://me:token@cdn/endless?token=2", "javascript:token"})
        HttpCommandExecuter::AgentDoWork(std::make_shared<ImageDownloadAgent>(), Json(picture),
                                         [&](bool loaded) { pictures += loaded ? 100 : 1; });
    ask("token");
    phone.java.send("Nobody", "OnLogin", "token");
    engine.run(LATE, 0.1);
    EXPECT_EQ(pictures, 2);
    engine.run(10, 0.1);
    EXPECT_EQ(pictures, 3) << "a picture that never ends is given up";
    EXPECT_GE(log.lines().size(), 5u);
    EXPECT_FALSE(log.saw("token"));
}
