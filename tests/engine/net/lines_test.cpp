#include "engine/net/kcp.h"
#include "engine/net/kcp_session.h"
#include "engine/net/lzf.h"
#include "engine/net/network.h"
#include "engine/net/transport.h"
#include "engine/net/web_socket.h"

#include <boost/asio.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <chrono>
#include <gtest/gtest.h>
#include <random>
#include <thread>

namespace asio = boost::asio;
namespace websocket = boost::beast::websocket;
using asio::ip::tcp;
using asio::ip::udp;

// ---- inside the program

TEST(WebSocket, TellsItsStateBetweenFramesOnly)
{
    auto* transport = new StandInTransport;
    Network network{std::unique_ptr<Transport>(transport)};
    std::unique_ptr<Line> server;
    transport->serveLines([&](const std::string& address) -> std::unique_ptr<Line> {
        if (address != "ws://room:8200/ws") return nullptr;
        LinePair pair;
        server = std::move(pair.server);
        return std::move(pair.game);
    });

    WebSocket room("ws://room:8200/ws"), nobody("ws://nobody/");
    EXPECT_FALSE(room.done() || nobody.done());
    room.send("token");
    network.poll(0);
    EXPECT_TRUE(room.isOpen());
    EXPECT_EQ(nobody.error(), "no connection");
    EXPECT_EQ(server->poll().messages, std::vector<std::string>{"token"});

    server->send("first");
    server->send("last");
    server.reset();
    EXPECT_FALSE(room.take());
    EXPECT_TRUE(room.isOpen());
    network.poll(0);
    EXPECT_EQ(room.error(), "closed by server");
    EXPECT_EQ(room.take(), "first");
    EXPECT_EQ(room.take(), "last");
    EXPECT_FALSE(room.take());

    room = WebSocket("ws://room:8200/ws");
    room.close();
    room.close();
    network.poll(0);
    EXPECT_TRUE(room.done());
    EXPECT_EQ(room.error(), "");
    EXPECT_FALSE(server->poll().isOpen);
}

// Two ends and the bad network between them.
struct BadLine {
    struct Flying {
        uint32_t at;
        int end;
        std::string datagram;
        bool operator<(const Flying& other) const { return at < other.at; }
    };

    explicit BadLine(unsigned seed) : random(seed) {}
    KcpSession::Output to(int end)
    {
        return [this, end](const std::string& datagram) {
            for (int copies = random() % 10 == 0 ? 2 : 1; copies > 0; --copies)
                if (random() % 5) flying.insert({now + 20 + uint32_t(random() % 30), end, datagram});
        };
    }

    std::mt19937 random;
    uint32_t now = 0u - 5'000; // the clock wraps around during the test
    std::multiset<Flying> flying;
    KcpSession ends[2] = {{7, to(1)}, {7, to(0)}};
};

static uint32_t sendThroughBadLine(unsigned seed)
{
    constexpr int MESSAGES = 10'000;
    auto message = [](int number) { return std::to_string(number) + std::string(number % 100 ? 40 : 5'000, 'x'); };
    BadLine line(seed);
    int sent = 0, received[2] = {};
    uint32_t began = line.now;
    while (received[0] < MESSAGES || received[1] < MESSAGES) {
        line.now += 16;
        if (line.now - began > 3'600'000) return ADD_FAILURE() << "stuck at " << received[0], 0;
        for (int i = 0; i < 5 && sent < MESSAGES; ++i, ++sent)
            for (KcpSession& end : line.ends) EXPECT_TRUE(end.send(message(sent)));
        while (!line.flying.empty() && int32_t(line.now - line.flying.begin()->at) >= 0) {
            auto arrived = line.flying.extract(line.flying.begin());
            line.ends[arrived.value().end].input(arrived.value().datagram, line.now);
        }
        for (int end = 0; end < 2; ++end) {
            while (auto whole = line.ends[end].take())
                if (*whole != message(received[end]++)) return ADD_FAILURE() << received[end], 0;
            line.ends[end].update(line.now);
            EXPECT_FALSE(line.ends[end].isDead());
        }
    }
    return line.now - began;
}

TEST(KcpSession, DeliversEverythingInOrderThroughABadNetwork)
{
    const uint32_t length = sendThroughBadLine(1);
    EXPECT_EQ(sendThroughBadLine(1), length);
    EXPECT_NE(sendThroughBadLine(2), length);
}

TEST(KcpSession, WaitsForRoomAndGivesUpOnADeadLine)
{
    uint32_t now = 0;
    std::vector<std::string> toB, toA;
    KcpSession a(1, [&](std::string datagram) { toB.push_back(std::move(datagram)); });
    KcpSession b(1, [&](std::string datagram) { toA.push_back(std::move(datagram)); });
    auto pass = [&](int steps) {
        while (steps-- > 0) {
            now += 16;
            for (const std::string& datagram : std::exchange(toB, {})) b.input(datagram, now);
            for (const std::string& datagram : std::exchange(toA, {})) a.input(datagram, now);
            a.update(now);
            b.update(now);
        }
    };
    // The receiver sleeps for a while; nothing may get lost meanwhile.
    for (int i = 0; i < 500; ++i) a.send(std::to_string(i));
    pass(1'000);
    int received = 0;
    for (int step = 0; step < 2'000 && received < 500; ++step) {
        while (auto message = b.take()) EXPECT_EQ(*message, std::to_string(received++));
        pass(1);
    }
    EXPECT_EQ(received, 500);
    EXPECT_FALSE(a.send(std::string(200'000, 'x')));

    a.send("anybody there?");
    for (int step = 0; step < 200'000 && !a.isDead(); ++step) a.update(now += 16), toB.clear();
    EXPECT_TRUE(a.isDead());
}

TEST(Lzf, BringsEveryMessageBack)
{
    std::mt19937 random(5);
    for (size_t size : {0, 1, 2, 3, 4, 31, 32, 33, 264, 1000, 65'536, 1 << 20}) {
        std::string noise(size, '\0');
        for (char& byte : noise) byte = char(random());
        EXPECT_EQ(unpackLzf(packLzf(noise)), noise) << size;
        EXPECT_EQ(unpackLzf(packLzf(std::string(size, 'x'))), std::string(size, 'x')) << size;
    }
    EXPECT_EQ(packLzf(""), "");
    EXPECT_LT(packLzf(std::string(1000, 'x')).size(), 50u);
    EXPECT_FALSE(unpackLzf(packLzf(std::string((1 << 20) + 1, 'x'))));
}

TEST(Lines, BearWhateverArrives)
{
    std::mt19937 random(9);
    std::string datagram;
    KcpSession sender(7, [&](std::string made) { datagram = std::move(made); });
    KcpSession session(7, [](const std::string&) {});
    const std::string packed = packLzf("a lantern and a lantern and a lantern");
    for (uint32_t round = 0; round < 30'000; ++round) {
        sender.send("message");
        session.send("message");
        sender.update(round * 16);
        std::string damaged = datagram, stream = packed;
        for (int changes = 1 + random() % 3; changes > 0; --changes) {
            if (!damaged.empty()) damaged[4 + random() % (damaged.size() - 4)] = char(random());
            stream[random() % stream.size()] = char(random());
        }
        session.input(damaged.substr(0, random() % (damaged.size() + 1)), round * 16);
        session.input(damaged, round * 16);
        session.update(round * 16);
        while (session.take()) {
        }
        unpackLzf(stream);
    }
}

// ---- through sockets

// Polls until the condition holds; false after ten seconds.
static bool comesTrue(Network& network, const std::function<bool()>& isSo)
{
    for (int i = 0; i < 5'000; ++i) {
        network.poll(i * 0.002);
        if (isSo()) return true;
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return false;
}

TEST(RealLines, AWebSocketTalksToARealServer)
{
    asio::io_context io;
    tcp::acceptor acceptor(io, {asio::ip::address_v4::loopback(), 0});
    const std::string address = "ws://127.0.0.1:" + std::to_string(acceptor.local_endpoint().port()) + "/ws";
    // Sends every message back until it gets "end".
    std::thread server([&] {
        for (int connections = 0; connections < 3; ++connections) {
            websocket::stream<tcp::socket> client(acceptor.accept());
            boost::system::error_code error;
            client.accept();
            client.ping({}, error);
            while (!error) {
                std::string message;
                auto buffer = asio::dynamic_buffer(message);
                client.read(buffer, error);
                if (message == "large") message.resize(2 << 20);
                if (message == "end")
                    client.close(websocket::close_code::normal, error);
                else
                    client.write(asio::buffer(message), error);
            }
        }
    });

    Network network(makeRealTransport());
    WebSocket room(address);
    for (int i = 0; i < 100; ++i) room.send(std::to_string(i));
    room.send("end");
    ASSERT_TRUE(comesTrue(network, [&] { return !room.error().empty(); }));
    EXPECT_EQ(room.error(), "closed by server");
    for (int i = 0; i < 100; ++i) EXPECT_EQ(room.take(), std::to_string(i));

    room = WebSocket(address);
    room.send("large");
    EXPECT_TRUE(comesTrue(network, [&] { return !room.error().empty(); }));
    EXPECT_FALSE(room.take());

    // What was sent before the end still arrives.
    room = WebSocket(address);
    EXPECT_TRUE(comesTrue(network, [&] { return room.isOpen(); }));
    room.send(std::string(500'000, 'x'));
    room.close();
    server.join();
    acceptor.close();

    for (const std::string& nowhere : {address, std::string("http://127.0.0.1/"), std::string("ws:")}) {
        room = WebSocket(nowhere);
        EXPECT_FALSE(room.done());
        EXPECT_TRUE(comesTrue(network, [&] { return room.done(); }));
        EXPECT_NE(room.error(), "") << nowhere;
    }
    room = WebSocket(address); // destroyed while connecting, together with the network
}

TEST(RealLines, KcpOutlastsAServerThatComesLate)
{
    asio::io_context io;
    udp::socket server(io, {asio::ip::address_v4::loopback(), 0});
    const udp::endpoint place = server.local_endpoint();
    server.close();

    Network network(makeRealTransport());
    std::string heard;
    Kcp battle("127.0.0.1", place.port(), 7, [&](std::string_view message) {
        heard += message;
        if (message == "end") battle.close(); // also from within its own handler
    });
    uint32_t now = 0;
    battle.send("move");
    battle.send("end");
    for (int i = 0; i < 5; ++i) {
        comesTrue(network, [] { return true; });
        battle.pump(now += 16);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    EXPECT_FALSE(battle.isClosed());

    server = udp::socket(io, place);
    server.non_blocking(true);
    udp::endpoint client;
    KcpSession echo(7, [&](const std::string& datagram) { server.send_to(asio::buffer(datagram), client); });
    EXPECT_TRUE(comesTrue(network, [&] {
        battle.pump(now += 16);
        std::string datagram(2'000, '\0');
        boost::system::error_code nothing;
        datagram.resize(server.receive_from(asio::buffer(datagram), client, 0, nothing));
        echo.input(datagram, now);
        while (auto message = echo.take()) echo.send(*message);
        if (!datagram.empty()) echo.update(now);
        return battle.isClosed();
    }));
    EXPECT_EQ(heard, "moveend");
}
