// The servers of the game on this machine: `./play` starts them, docs/server.md tells what they can do.

#include "engine/app/engine.h"
#include "engine/device/log.h"
#include "engine/device/settings.h"
#include "engine/device/system_device.h"
#include "engine/scene/content.h"
#include "engine/scene/resources.h"
#include "engine/scene/scenes.h"
#include "engine/time/clocks.h"
#include "game/core/config/game_config.h"
#include "game/core/text/language_string.h"
#include "game/core/text/text_res_lang.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "server/game_server.h"
#include "server/rooms/next_visitor.h"
#include "server/rooms/room_doors.h"
#include "server/rooms/talk_door.h"
#include "server/world/realm_file.h"

#include <boost/asio.hpp>
#include <boost/beast.hpp>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/prctl.h>
#include <thread>

namespace asio = boost::asio;
namespace http = boost::beast::http;
using asio::ip::tcp;

namespace {
// An HTTP connection. It lives until it is closed.
class Visitor : public std::enable_shared_from_this<Visitor> {
public:
    Visitor(tcp::socket socket, GameServer& server)
        : m_Stream(std::move(socket)), m_Timer(m_Stream.get_executor()), m_Server(server)
    {
    }

    void listen()
    {
        m_Stream.expires_after(PATIENCE);
        m_Request = {};
        http::async_read(m_Stream, m_Buffer, m_Request,
                         [self = shared_from_this()](boost::system::error_code error, size_t) {
                             if (!error) self->answer();
                         });
    }

private:
    void answer()
    {
        if (comesFromWebPage(m_Request)) return tell({.status = 403});
        m_Server.answer(std::string(m_Request.target()), m_Request.body(),
                        [self = shared_from_this()](GameServer::Answer answer) { self->tell(std::move(answer)); });
    }
    void tell(GameServer::Answer answer)
    {
        if (answer.silent) return listen(); // sends nothing
        m_Response = {http::status(answer.status), m_Request.version()};
        m_Response.keep_alive(m_Request.keep_alive());
        m_Response.body() = std::move(answer.body);
        m_Response.prepare_payload();
        if (answer.late == 0) return send();
        m_Timer.expires_after(std::chrono::milliseconds(int64_t(answer.late * 1000)));
        m_Timer.async_wait([self = shared_from_this()](boost::system::error_code) { self->send(); });
    }
    void send()
    {
        m_Stream.expires_after(PATIENCE);
        http::async_write(m_Stream, m_Response, [self = shared_from_this()](boost::system::error_code error, size_t) {
            if (!error && self->m_Response.keep_alive()) self->listen();
        });
    }

    // Closes connections that are idle for longer, as the program can open only a limited number.
    static constexpr std::chrono::seconds PATIENCE{60};

    boost::beast::tcp_stream m_Stream;
    asio::steady_timer m_Timer;
    boost::beast::flat_buffer m_Buffer;
    http::request<http::string_body> m_Request;
    http::response<http::string_body> m_Response;
    GameServer& m_Server;
};

// The game takes all dates for those of China. So that days, meals and events keep the hours of the player's own clock,
// that of the servers differs from it by as much as his time does from China's.
class PlayersHours : public SystemDevice {
public:
    using SystemDevice::SystemDevice;
    std::chrono::system_clock::time_point calendar() const override
    {
        const auto now = SystemDevice::calendar();
        return now + zoneShift(now) - std::chrono::hours(8);
    }
};

asio::awaitable<void> open(tcp::acceptor& door, GameServer& server)
{
    for (;;) std::make_shared<Visitor>(co_await nextVisitor(door), server)->listen();
}

asio::awaitable<void> keepRooms(RoomDoors& doors, TalkDoor* talk, GameServer& server)
{
    using namespace std::chrono;
    asio::steady_timer timer(co_await asio::this_coro::executor);
    for (auto last = steady_clock::now();;) {
        timer.expires_after(milliseconds(4));
        co_await timer.async_wait(asio::use_awaitable);
        const auto now = steady_clock::now();
        const double passed = duration<double>(now - std::exchange(last, now)).count();
        doors.poll();
        server.bots.step(passed);
        server.rooms.step(passed);
        doors.poll();
        if (talk) talk->poll();
    }
}

// The game doesn't need it, so a port in use is only a warning.
std::unique_ptr<TalkDoor> openTalk(int port)
{
    try {
        return std::make_unique<TalkDoor>(port);
    } catch (const boost::system::system_error& error) {
        Log::warning("No echo and chat at port " + std::to_string(port) + ": " + error.code().message());
        return nullptr;
    }
}
}

// Opens at this port. While another program has it, tries again so many ports further on.
static auto openAt(int& port, int step, const auto& open)
{
    for (;; port += step, std::this_thread::sleep_for(std::chrono::milliseconds(1))) try {
            return open(port);
        } catch (const boost::system::system_error& error) {
            if (error.code() != asio::error::address_in_use) throw;
        }
}

// Opens the door to a world. Two servers would overwrite each other's changes, so only one at a time has a world. Its
// lock ends with the program and tells the port. If others have it, this game plays there, and these take over later.
static tcp::acceptor openDoor(asio::io_context& loop, const std::string& world, int& port, const auto& tellAddress)
{
    constexpr int TRIES = 50; // a server that was just killed may still be ending
    const auto place = [](int port) { return tcp::endpoint(asio::ip::address_v4::loopback(), uint16_t(port)); };
    const int lock = ::open((world + ".lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    bool isTold = false;
    for (int tries = 0; flock(lock, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;) {
        std::this_thread::sleep_for(std::chrono::milliseconds(100)); // in which they write their port
        if (isTold) continue;
        int theirs = port;
        boost::system::error_code error;
        if (pread(lock, &theirs, sizeof theirs, 0) >= 0) tcp::socket(loop).connect(place(theirs), error);
        if (!error) {
            Log::warning(
                "The servers of another game are open: this one plays there, with the prices that they began with");
            port = theirs;
            tellAddress();
            isTold = true;
        } else if (++tries == TRIES) { // they are in another network, such as that of a container
            throw std::runtime_error("Another server has this world open: " + world);
        }
    }
    tcp::acceptor door = openAt(port, isTold ? 0 : 1, [&](int port) { return tcp::acceptor(loop, place(port)); });
    if (pwrite(lock, &port, sizeof port, 0) < 0) Log::warning("A second game may not find these servers");
    return door;
}

// Opens the map of today's room stage, on which bots walk.
static void openMap(Engine& engine, int stageId)
{
    const auto* stage = StaticResManager::GetInfoByID<StageInfo>(stageId);
    if (!stage || !Resources::open("build/packs/alone/Resources.pack")) return;
    engine.scenes().open(stage->levelName, Scenes::Mode::ADD);
    engine.run(1);
}

static void serve(int argc, char** argv)
{
    settings().takeFrom(argc, argv);
    if (!settings().has("language")) settings().set("language", GameConfig::MachineLanguage());
    const std::string host = settings().text("frontend_host"), folder = SystemDevice::dataFolder("tarvex/world");
    int port = std::stoi(host.substr(host.find(':') + 1));
    const std::string world = folder + "/" + std::to_string(port) + ".db";
    const auto address = [&] { return "http://127.0.0.1:" + std::to_string(port); };
    const auto tellAddress = [&] { // `./play` waits for this line
        std::printf("%s\n", address().c_str());
        std::fflush(stdout);
    };
    asio::io_context loop(1);
    tcp::acceptor door = openDoor(loop, world, port, tellAddress);

    PlayersHours device({.userFolder = folder});
    Engine engine(device);
    clocks().setFixedLength(settings().number("fixed_step")); // bots count frames as games do
    Content content("build/made");
    SceneObject::make("Tables").add<StaticResManager>().useTables(*content.object("StaticTables"));
    TextResLang::findTextResInstance(content.object("TextRes")->get<LanguageString>()); // letters name events by them
    engine.run(0.1);

    GameServer server(address());
    server.realm.newbies = settings().flag("newbies", true);
    std::optional<RealmFile> file;
    if (server.realm.newbies) file.emplace(server.realm, world);
    if (file)
        server.keep = [&](std::function<void(bool)> then) {
            file->save([&loop, then = std::move(then)](bool isOnDisk) mutable {
                asio::post(loop, [then = std::move(then), isOnDisk] { then(isOnDisk); });
            });
        };
    server.realm.hasNews = !file;                              // a saved world has no made-up news
    server.bots.random = Random(uint64_t(std::time(nullptr))); // different bots at each start
    server.realm.dice = Random(uint64_t(std::time(nullptr)) + 1);
    if (const auto kind = enumerationOf(StageType()).valueOf(settings().text("coop", "")))
        server.realm.coopType = StageType(*kind);

    openMap(engine, server.realm.activities()["CoopBattleEvent"]["StageId"].as<int>().value_or(0));

    asio::co_spawn(loop, open(door, server), asio::detached);
    server.answer("/rooms?" + settings().text("rooms", ""));
    const int controlPort = int(settings().number("room_port", server.realm.roomPort)),
              actionPort = int(settings().number("room_action_port", server.realm.roomActionPort));
    int shift = 0; // games are told where the rooms are
    RoomDoors rooms =
        openAt(shift, 1, [&](int shift) { return RoomDoors(server.rooms, controlPort + shift, actionPort + shift); });
    server.realm.roomPort = rooms.controlPort();
    server.realm.roomActionPort = rooms.actionPort();
    const std::unique_ptr<TalkDoor> talk = openTalk(settings().integer("talk_port", 7272));
    asio::co_spawn(loop, keepRooms(rooms, talk.get(), server), asio::detached);
    asio::signal_set end(loop, SIGINT, SIGTERM);
    end.async_wait([&](auto...) { loop.stop(); });
    tellAddress();
    loop.run();
}

int main(int argc, char** argv)
{
    prctl(PR_SET_PDEATHSIG, SIGTERM); // end together with the parent, `./play`
    try {
        serve(argc, argv);
        return 0;
    } catch (const boost::system::system_error& error) {
        Log::error("The servers cannot open: " + error.code().message());
        return 1;
    } catch (const std::exception& error) {
        Log::error(error.what());
        return 1;
    }
}
