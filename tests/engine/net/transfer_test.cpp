#include "engine/net/address.h"
#include "engine/net/network.h"
#include "engine/net/transport.h"
#include "loopback_server.h"

#include <chrono>
#include <fstream>
#include <gtest/gtest.h>

// The rules of the queue, with a server inside the program.
struct StandIn : testing::Test {
    StandInTransport* transport = new StandInTransport;
    Network network{std::unique_ptr<Transport>(transport)};
    double now = 100;

    void frames(int count)
    {
        while (count-- > 0) network.poll(now += 0.1);
    }
};

TEST_F(StandIn, AnUrgentRequestPassesThirtySlowPictures)
{
    transport->serve([](const Request& request) {
        return StandInTransport::Reply{.body = "0123456789", .polls = request.urgent ? 1 : 10};
    });
    std::vector<Transfer> pictures;
    for (int i = 0; i < 30; ++i) pictures.emplace_back(Request{"http://cdn/" + std::to_string(i)});
    const Transfer elsewhere({"http://news/"});
    const Transfer command({.address = "http://cdn/login", .urgent = true});
    EXPECT_FALSE(command.done()) << "nothing happens inside the call";
    EXPECT_EQ(transport->requests().size(), 6u + 2u);

    frames(1);
    EXPECT_TRUE(command.done());
    frames(4);
    EXPECT_FLOAT_EQ(pictures[0].progress(), 0.5f);
    EXPECT_EQ(pictures[0].received(), 5u);
    EXPECT_EQ(pictures[6].progress(), 0);

    frames(5);
    EXPECT_EQ(pictures[5].progress(), 1);
    EXPECT_FALSE(pictures[6].done());
    pictures.erase(pictures.begin() + 6, pictures.begin() + 18); // six on their way, six waiting
    frames(30);
    for (const Transfer& picture : pictures) EXPECT_EQ(picture.body(), "0123456789");
    EXPECT_EQ(transport->requests().size(), 2u + 6u + 6u + 12u) << "dropped ones that still waited are never sent";
}

TEST_F(StandIn, EveryFailureEndsWithItsReason)
{
    transport->serve([](const Request& request) -> StandInTransport::Reply {
        if (request.address == "http://a/500") return {.body = "{\"Status\":1}", .status = 500};
        if (request.address == "http://a/silent") return {.silent = true};
        if (request.address == "http://a/large") return {.body = std::string(1000, 'x'), .polls = 10};
        return {.error = "no connection"};
    });
    struct Case {
        Request request;
        std::string error;
        int status;
    } cases[] = {
        {{"http://a/500"}, "HTTP status 500", 500},
        {{.address = "http://a/silent", .timeLimit = 0.5}, "no answer in time", 0},
        {{.address = "http://a/large", .sizeLimit = 300}, "larger than allowed", 0},
        {{"http://b/"}, "no connection", 0},
        {{"file:///etc/hostname"}, "this address is not allowed", 0},
        {{"javascript:alert(1)"}, "this address is not allowed", 0},
        {{""}, "this address is not allowed", 0},
    };
    std::vector<Transfer> transfers;
    for (const Case& one : cases) transfers.emplace_back(one.request);
    for (const Transfer& transfer : transfers) EXPECT_FALSE(transfer.done());
    frames(4);
    EXPECT_FALSE(transfers[1].done());
    frames(3);
    for (size_t i = 0; i < transfers.size(); ++i) {
        EXPECT_TRUE(transfers[i].failed()) << i;
        EXPECT_EQ(transfers[i].error(), cases[i].error);
        EXPECT_EQ(transfers[i].status(), cases[i].status);
        EXPECT_LT(transfers[i].progress(), 1);
    }
    EXPECT_EQ(transfers[0].body(), "{\"Status\":1}");
}

TEST_F(StandIn, AnAbortIsDoneAtOnceAndALateReplyReachesNobody)
{
    transport->serve([](const Request&) { return StandInTransport::Reply{.body = "late", .polls = 2}; });
    Transfer transfer({"http://a/"});
    frames(1);
    transfer.abort();
    transfer.abort();
    EXPECT_TRUE(transfer.done());
    EXPECT_TRUE(transfer.failed());
    frames(3);
    EXPECT_EQ(transfer.body(), "");

    transfer = Transfer({"http://a/again"});
    frames(2);
    EXPECT_EQ(transfer.body(), "late");

    Transfer never;
    never.abort();
    EXPECT_TRUE(never.done());
}

// The same through sockets.
struct RealNetwork : testing::Test {
    Network network{makeRealTransport()};

    // True when all are done within ten seconds.
    bool finish(const std::vector<const Transfer*>& transfers)
    {
        using Clock = std::chrono::steady_clock;
        const auto begin = Clock::now();
        while (Clock::now() - begin < std::chrono::seconds(10)) {
            network.poll(std::chrono::duration<double>(Clock::now() - begin).count());
            if (std::all_of(transfers.begin(), transfers.end(), [](const Transfer* one) { return one->done(); }))
                return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        return false;
    }
};

TEST_F(RealNetwork, SendsAddressesAndFormsByteForByte)
{
    std::string head, body;
    LoopbackServer server([&](const LoopbackServer::Asked& asked) {
        head = asked.path();
        body = asked.body;
        return LoopbackServer::page(std::string("\xEF\xBB\xBF\0\r\n", 6));
    });
    const std::string path = "/a/../Tarvex.php?p=" + std::string(64 << 10, 'A') + "%2b%2B=/+";
    const Transfer get({server.address(path)});
    ASSERT_TRUE(finish({&get}));
    EXPECT_EQ(head, path);
    EXPECT_EQ(get.body(), std::string("\xEF\xBB\xBF\0\r\n", 6));
    EXPECT_EQ(get.status(), 200);
    EXPECT_EQ(get.progress(), 1);

    const Transfer post({.address = server.address("/"), .form = {{"p", "a+b/="}, {"", "x y"}}, .post = true});
    ASSERT_TRUE(finish({&post}));
    EXPECT_EQ(body, "p=a%2Bb%2F%3D&=x+y");
}

TEST_F(RealNetwork, FollowsRedirectsButNeverOutOfTheWeb)
{
    LoopbackServer server([&](const LoopbackServer::Asked& asked) -> std::string {
        if (asked.path() == "/end") return LoopbackServer::page("here");
        if (asked.path() == "/broken") return "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf";
        const std::string target = asked.path() == "/moved"    ? "/end"
                                   : asked.path() == "/circle" ? "/circle"
                                                               : "file:///etc/hostname";
        return LoopbackServer::page("moved", "302 Found", "Location: " + target + "\r\n");
    });
    const Transfer moved({server.address("/moved")}), circle({server.address("/circle")}),
        file({.address = server.address("/file"), .localFile = true});
    const Transfer broken({server.address("/broken")}), nobody({"http://127.0.0.1:1/"});
    const Transfer large({.address = server.address("/end"), .sizeLimit = 3});
    ASSERT_TRUE(finish({&moved, &circle, &file, &broken, &nobody, &large}));
    EXPECT_EQ(moved.body(), "here");
    for (const Transfer* failed : {&circle, &file, &broken, &nobody}) EXPECT_TRUE(failed->failed());
    EXPECT_EQ(file.body(), "");
    EXPECT_EQ(large.error(), "larger than allowed");
}

TEST_F(RealNetwork, ReadsAFileOfTheGameWhenAllowed)
{
    const std::string path = testing::TempDir() + "a file#1";
    std::ofstream(path) << "bytes";
    const Transfer allowed({.address = fileAddress(path), .localFile = true}),
        missing({.address = fileAddress(path + "2"), .localFile = true});
    EXPECT_FALSE(allowed.done());
    ASSERT_TRUE(finish({&allowed, &missing}));
    EXPECT_EQ(allowed.body(), "bytes");
    EXPECT_TRUE(missing.failed());
    std::remove(path.c_str());
}

TEST(RealNetworkEnd, GivesUpWhatIsUnderWay)
{
    std::atomic<bool> ended = false;
    LoopbackServer server([&](const LoopbackServer::Asked&) {
        while (!ended) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return LoopbackServer::page("too late");
    });
    std::vector<Transfer> transfers;
    {
        Network network(makeRealTransport());
        for (int i = 0; i < 10; ++i) transfers.emplace_back(Request{server.address("/")});
        while (server.requests() < 6) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        transfers.erase(transfers.begin(), transfers.begin() + 4);
    }
    ended = true;
    for (const Transfer& transfer : transfers) EXPECT_EQ(transfer.error(), "aborted");
}
