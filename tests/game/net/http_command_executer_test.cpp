/*
 * Follows commands through HttpCommandExecuter, from sending to popup, scene change and handler.
 * Every handler appends to outcome, so its text shows who was called, in which order and how
 * often. A reply stays in force until it is replaced, which lets a test change the server's mind
 * while a popup is open. Later tests cover tasks that await a command, background commands,
 * account updates and picture downloads.
 */
#include "diary.h"
#include "online.h"

#include "engine/render/image.h"
#include "engine/render/texture.h"
#include "game/account/inventory_net.h"
#include "game/account/server_state.h"
#include "game/account/server_status_data.h"
#include "game/core/config/game_config.h"
#include "game/net/agents.h"
#include "game/net/commands/background_commands.h"
#include "game/net/commands/party_commands.h"
#include "game/net/commands/player_commands.h"
#include "game/net/sending.h"

namespace {
class Executer : public Online {
protected:
    // The server answers everything so, and the game has time to react.
    void reply(const std::string& json)
    {
        phone.server.serve([=](const Request&) { return StandInTransport::Reply{.body = sealed(json)}; });
    }
    // Sends, lets the reply be handled and returns the command, so that a test can still ask
    // whether it is running. The trailing space keeps successive outcomes apart: "10 ok 7 533 ".
    template<class Cmd>
    std::shared_ptr<Cmd> send()
    {
        auto cmd = std::make_shared<Cmd>();
        HttpCommandExecuter::ExcuteCmd(
            cmd, [this] { outcome += "ok "; }, [this](int code) { outcome += std::to_string(code) + " "; });
        wait();
        return cmd;
    }
    void wait() { engine.run(0.2); }

    std::string outcome;
};
}

TEST_F(Executer, ReactsToEveryCodeOfTheServer)
{
    const std::string HUB = "Hub", RESTART = "Tarvex_CleanUpScene";
    // The codes stand on both sides of each change in behaviour. 211 and 214 still offer a choice,
    // for instance, while 212 and 213 between them lead only to the restart. Columns left out are
    // empty strings, meaning that no handler is called.
    struct {
        int code;
        std::string text, buttons;
        std::string okScene, okOutcome;
        std::string cancelScene, cancelOutcome;
    } const CASES[] = {
        {-5, "7", "ok", RESTART},
        {0, "7", "ok", RESTART},
        {1, "6", "ok", RESTART},
        {2, "37", "ok", RESTART},
        {3, "36", "ok", RESTART},
        {99, "7", "ok", RESTART},
        {100, "7", "ok", RESTART},
        {199, "7", "ok", RESTART},
        {200, "8", "ok cancel", HUB, "ok ", RESTART, ""},
        {211, "8", "ok cancel", HUB, "ok ", RESTART, ""},
        {212, "166", "ok", RESTART},
        {213, "166", "ok", RESTART},
        {214, "8", "ok cancel", HUB, "ok ", RESTART, ""},
        {299, "8", "ok cancel", HUB, "ok ", RESTART, ""},
        {300, "9", "ok cancel", HUB, "ok ", HUB, "300 "},
        {499, "9", "ok cancel", HUB, "ok ", HUB, "499 "},
        {500, "", "", HUB, "500 "},
        {1100, "", "", HUB, "1100 "},
        {1101, "too early", "ok", HUB},
        {1102, "45", "ok", HUB},
        {1103, "", "", HUB, "1103 "},
    };
    ServerState::I()->ServerConfigData->BuildDownloadURL = "https://tarvex/new";
    for (const auto& row : CASES)
        for (bool ok : {true, false}) {
            // Rows without a cancel button run once, as there is no second choice to try.
            if (!ok && row.buttons != "ok cancel") continue;
            SCOPED_TRACE(std::to_string(row.code) + (ok ? " ok" : " cancel"));
            outcome.clear();
            open(HUB);
            // The same ErrorParam goes with every code, but only two use it: 1101 shows PopupTips
            // word for word, and 1102 turns PopupIndex 45 into TEXT_Popup_45.
            reply(R"({"ErrorParam":{"PopupTips":"too early","PopupIndex":"45"},"ErrorCode":")" +
                  std::to_string(row.code) + "\"}");
            auto cmd = send<CmdMarkTutorial>();
            EXPECT_EQ(Dialog::text(), row.text.empty() || row.code == 1101 ? row.text : "TEXT_Popup_" + row.text);
            EXPECT_EQ(Dialog::buttons(), row.buttons);
            // From here on the server agrees, so a repeated command succeeds. After code 300, ok
            // sends again and gives "ok ", while cancel gives "300 " and stays in the hub; after
            // 200, cancel restarts without calling a handler.
            reply(R"({"Status":"Ok","markTutorialPass":{}})");
            if (!row.buttons.empty()) {
                // An open question keeps the command in the queue; it is released only after the
                // player has answered.
                EXPECT_TRUE(HttpCommandExecuter::IsRunning(*cmd));
                Dialog::press(ok);
                wait();
            }
            EXPECT_EQ(scene(), ok ? row.okScene : row.cancelScene);
            EXPECT_EQ(outcome, ok ? row.okOutcome : row.cancelOutcome);
            EXPECT_FALSE(HttpCommandExecuter::IsRunning(*cmd));
            EXPECT_FALSE(NetRequestManager::I()->isWaitingRequest());
        }
    // One address over all the cases: only code 2 leads to the download page, and it does so once.
    EXPECT_EQ(phone.openedAddresses, std::vector<std::string>{"https://tarvex/new"});
}

TEST_F(Executer, WithoutAServerATaskGoesOnAlone)
{
    GameConfig::EnableOnlineMode = false;
    auto& screen = SceneObject::make("Screen").add<Witness>();
    // The outcome is passed as a parameter because a coroutine keeps its parameters in its own
    // frame, while captures stay in the lambda object.
    const auto send = [](std::string* outcome) -> Task {
        Sending<CmdMarkTutorial> mark{{.StepId = 3}};
        // Offline, the callback given to send() takes the server's place and the command counts as
        // done. The second send has no such callback and is refused.
        co_await mark.send([&] { *outcome += "alone, "; });
        *outcome += mark.refused() ? "refused, " : "done, ";
        co_await mark.send();
        *outcome += mark.refused() ? "refused" : "done";
    };
    screen.start(send(&outcome));
    // Checked before any engine time has run, so neither send may suspend the task for a frame.
    EXPECT_EQ(outcome, "alone, done, refused");
    wait();
    EXPECT_EQ(Dialog::buttons(), "") << "nobody is told";
}

TEST_F(Executer, ATaskThatWaitsAlwaysGetsItsAnswer)
{
    auto& screen = SceneObject::make("Screen").add<Witness>();
    // The cases change scenes, and a task ends with the object that runs it. The screen must
    // outlive the change to receive its answer.
    World::current().survive(screen.object());
    auto send = [](std::string* outcome) -> Task {
        Sending<CmdMarkTutorial> mark;
        mark->StepId = 3;
        co_await mark.send();
        *outcome += mark.failed() ? "failed " + std::to_string(mark.code()) + " " : "ok ";
    };
    // Where the player is asked, the task resumes only after the press, with failed() set and code
    // 0, since no handler passed a code on.
    struct {
        std::string reply;
        bool asks;
        std::string outcome;
    } const CASES[] = {
        {R"({"Status":"Ok","markTutorialPass":{}})", false, "ok "},
        {R"({"ErrorCode":533})", false, "failed 533 "},
        {R"({"ErrorCode":1102,"ErrorParam":{"PopupIndex":12}})", true, "failed 0 "}, // a message calls no handler
        {R"({"ErrorCode":1})", true, "failed 0 "}, // nor does the way back to the sign-in
    };
    for (const auto& row : CASES) {
        SCOPED_TRACE(row.reply);
        outcome.clear();
        open("Hub");
        reply(row.reply);
        screen.start(send(&outcome));
        wait();
        EXPECT_EQ(Dialog::buttons(), row.asks ? "ok" : "");
        EXPECT_EQ(outcome, row.asks ? "" : row.outcome) << "it waits for the player";
        if (row.asks) Dialog::press(true);
        wait();
        EXPECT_EQ(outcome, row.outcome);
    }
    outcome.clear();
    // This reply stays pending longer than the test waits, so the task is still suspended when the
    // request manager is destroyed. That must wake it with a failure and not leave it hanging.
    phone.server.serve([](const Request&) { return StandInTransport::Reply{.polls = 1000}; });
    screen.start(send(&outcome));
    wait();
    NetRequestManager::DestoryInstance();
    wait();
    EXPECT_EQ(outcome, "failed 0 ");
}

TEST_F(Executer, OpensNothingButWebPages)
{
    // Code 2 opens the download address only for a web page. An empty address, a file and a phone
    // number are left unopened, yet the return to the clean-up scene still happens.
    for (const char* address : {"", "file:///etc/passwd", "tel:110"}) {
        open("Hub");
        ServerState::I()->ServerConfigData->BuildDownloadURL = address;
        reply(R"({"ErrorCode":2})");
        send<CmdMarkTutorial>();
        Dialog::press(true);
        wait();
        EXPECT_EQ(scene(), "Tarvex_CleanUpScene");
    }
    EXPECT_TRUE(phone.openedAddresses.empty());
}

TEST_F(Executer, BringsTheAccountUpToDateBeforeAnybodyHears)
{
    // A fragment without outer braces, to be joined into a success and an error reply alike.
    auto cash = [](int amount) { return R"("PlayerInfoSync":{"PlayerInfo":{"Cash":)" + std::to_string(amount) + "}}"; };
    InventoryNet::I()->playerInfo.infoUpdated.add(
        [this] { outcome += std::to_string(InventoryNet::I()->playerInfo.Cash) + " "; });
    reply(R"({"Status":"Ok","markTutorialPass":{},)" + cash(10) + "}");
    send<CmdMarkTutorial>();
    reply(R"({"ErrorCode":533,)" + cash(7) + "}");
    send<CmdMarkTutorial>();
    // The account's listener writes its number before the handler writes its word, for the success
    // (10, then ok) as well as for the error (7, then 533).
    EXPECT_EQ(outcome, "10 ok 7 533 ");
}

TEST_F(Executer, TellsOnceWhenAReplyCannotBeUsed)
{
    expectError("ExcuteCmd Exception: ");
    reply(R"({"ErrorCode":1101})"); // a message without its text
    send<CmdMarkTutorial>();
    // Joins popup text and outcome in one comparison: the caller hears -1, no popup appears, and
    // outcome is emptied for the next step.
    EXPECT_EQ(Dialog::text() + std::exchange(outcome, ""), "-1 ");
    reply(R"({"Status":"Ok","markTutorialPass":{"ServerTime":"soon"}})");
    send<CmdMarkTutorial>();
    EXPECT_EQ(outcome, "-1 ");

    reply(R"({"Status":"Ok","markTutorialPass":{}})");
    // The success handler throws after it was chosen, so the failure handler must not be called as
    // well; the outcome stays at "-1 ".
    HttpCommandExecuter::ExcuteCmd(
        std::make_shared<CmdMarkTutorial>(), [] { throw std::runtime_error("the screen fell over"); },
        [this](int) { outcome += "never "; });
    wait();
    EXPECT_EQ(outcome, "-1 ");
    send<CmdMarkTutorial>();
    EXPECT_EQ(outcome, "-1 ok ") << "the queue goes on";
}

TEST_F(Executer, CommandsInTheBackgroundDisturbNobody)
{
    // Code 250 asks the player, so this command stays in front with its popup open while the
    // background ones come and go.
    reply(R"({"ErrorCode":250})");
    auto waiting = send<CmdMarkTutorial>();
    ASSERT_EQ(Dialog::text(), "TEXT_Popup_8");

    // With nothing to serve, the background command gets -1 and the popup on screen stays as it
    // was.
    phone.server.serve({});
    send<CmdGetMailOverview>();
    EXPECT_EQ(outcome, "-1 ");
    // In front, a code in the three hundreds would ask the player; in the background it goes
    // straight to the handler.
    reply(R"({"ErrorCode":350})");
    send<CmdGetMailOverview>();
    EXPECT_EQ(outcome, "-1 350 ");
    EXPECT_EQ(Dialog::text(), "TEXT_Popup_8");

    InventoryNet::I()->playerInfo.Cash = 5;
    reply(R"({"Status":"Ok","GetMailOverview":{"MailCount":3},"PlayerInfoSync":{"PlayerInfo":{"Cash":9}}})");
    send<CmdGetMailOverview>();
    EXPECT_EQ(InventoryNet::I()->mailCountHist, 3);
    // The command's own result is taken over, but the account update sent along with it is not:
    // Cash stays 5, not 9.
    EXPECT_EQ(InventoryNet::I()->playerInfo.Cash, 5);

    // A message is shown even for a background command, on top of the waiting question. Its
    // handler hears 1102, unlike that of a command in front.
    reply(R"({"ErrorCode":1102,"ErrorParam":{"PopupIndex":12}})");
    send<CmdGetMailOverview>();
    EXPECT_EQ(outcome, "-1 350 ok 1102 ");
    EXPECT_EQ(Dialog::text(), "TEXT_Popup_12");
    Dialog::press(true);
    wait();
    EXPECT_EQ(Dialog::text(), "TEXT_Popup_8") << "the command in front still waits for its answer";
    EXPECT_TRUE(HttpCommandExecuter::IsRunning(*waiting));
}

TEST_F(Executer, ThePartyChangesWhenTheServerAgrees)
{
    NetPlayerInfo& player = InventoryNet::I()->playerInfo;
    GameConfig::EnableOnlineMode = false;
    // Offline, the group changes at once and nothing is sent.
    UpdateBattlePartyGroup(2);
    EXPECT_EQ(player.PartyGroupId, 2);
    EXPECT_TRUE(phone.server.requests().empty());

    GameConfig::EnableOnlineMode = true;
    player.infoUpdated.add([this] { outcome += "changed "; });
    reply(R"({"ErrorCode":600})");
    UpdateBattlePartyGroup(3);
    wait();
    EXPECT_EQ(player.PartyGroupId, 2);
    reply(R"({"Status":"Ok","switchPartyGroup":{"Result":"Ok"}})");
    UpdateBattlePartyGroup(3);
    wait();
    EXPECT_EQ(player.PartyGroupId, 3);
    // One "changed" for two requests: the refused switch left group 2 in place and told no
    // listener.
    EXPECT_EQ(outcome, "changed ");
}

TEST_F(Executer, AgentsFetchPicturesAndEndWithTheRestart)
{
    // The width of 3 serves as the mark of a decoded picture in the outcome.
    const std::string png = writePng(Image(3, 2));
    phone.server.serve([&](const Request& request) {
        if (request.address.ends_with("banner")) return StandInTransport::Reply{.body = png};
        if (request.address.ends_with("text")) return StandInTransport::Reply{.body = "no picture"};
        return StandInTransport::Reply{.status = 404};
    });
    auto fetch = [this](const std::string& address) {
        auto agent = std::make_shared<ImageDownloadAgent>();
        HttpCommandExecuter::AgentDoWork(agent, address, [=, this](bool loaded) {
            // "none" is a failure without a picture; "? " would show up if a failed download still
            // left one behind.
            outcome += loaded ? std::to_string(agent->Image->width()) + " " : agent->Image ? "? " : "none ";
        });
    };
    for (const char* address : {"http://pictures/banner", "http://pictures/text", "http://pictures/gone", ""}) {
        fetch(address);
        wait();
    }
    EXPECT_EQ(outcome, "3 none none none ");
    fetch("http://pictures/banner");
    // Destroyed while the banner is still on its way, so its handler must not be called and the
    // outcome gains no second "3".
    NetRequestManager::DestoryInstance();
    wait();
    EXPECT_EQ(outcome, "3 none none none ");
}
