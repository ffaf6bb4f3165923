/*
 * Carries WebSocket and datagram connections on one network thread. RealLine, on the side of the
 * game, posts start, send and close to that thread; only poll reaches across directly, taking the
 * news under a mutex. Each session connects and then receives in one coroutine until an error ends
 * it, and that error becomes the reason the game sees. Pending operations hold the session, so it
 * may outlive its line by the time it takes to close.
 */
#include "engine/net/real_lines.h"

#include "engine/net/address.h"

#include <boost/asio.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <mutex>

namespace asio = boost::asio;
namespace websocket = boost::beast::websocket;
using asio::ip::tcp;
using asio::ip::udp;
using boost::system::error_code;

struct RealLines::Loop {
    // The 1 says that one thread runs this loop; the guard below keeps `run` from returning while
    // there is nothing to do.
    asio::io_context io{1};
    asio::executor_work_guard<asio::io_context::executor_type> guard = asio::make_work_guard(io);
};

namespace {

constexpr std::chrono::seconds LONGEST_CONNECTING{10};
constexpr size_t LONGEST_MESSAGE = 1 << 20;

// One connection. Only the network thread uses it, except for `takeNews`. It exists as long as any of its operations is
// under way.
class Session : public std::enable_shared_from_this<Session> {
public:
    explicit Session(asio::io_context& io) : io(io), m_Deadline(io) {}
    virtual ~Session() = default;

    // Separate from the constructor, because shared_from_this works only once a shared pointer
    // owns the session. The deadline spans looking up the name, connecting and the handshake
    // together.
    void start()
    {
        m_Deadline.expires_after(LONGEST_CONNECTING);
        m_Deadline.async_wait([self = shared_from_this()](error_code error) {
            // Cancelling the timer calls this too, but with an error, and then nothing must fail.
            if (!error) self->fail("no answer in time");
        });
        asio::co_spawn(io, run(shared_from_this()), asio::detached);
    }
    virtual void send(std::string message) = 0;
    virtual void close() = 0; // in good order
    void cut()                // at once
    {
        // Closing a socket does not stop a connect that has yet to begin, so the flag is kept for
        // stopIfCut to find.
        m_IsCut = true;
        closeSocket();
    }

    Line::News takeNews()
    {
        std::lock_guard lock(m_Mutex);
        // Copied rather than moved: whether it is open and why it ended are told at each poll, the
        // messages once.
        Line::News news = m_News;
        m_News.messages.clear();
        return news;
    }

    asio::io_context& io;

protected:
    virtual asio::awaitable<void> connect() = 0;
    virtual asio::awaitable<std::string> receive() = 0;
    virtual void closeSocket() = 0;

    // To be asked once the address is known: connecting would open the socket again.
    void stopIfCut() const
    {
        if (m_IsCut) throw boost::system::system_error(asio::error::operation_aborted);
    }

    // Read without the lock, which is enough on the network thread, as no other thread writes it.
    bool isOpen() const { return m_News.isOpen; }
    void fail(const std::string& reason)
    {
        {
            std::lock_guard lock(m_Mutex);
            // The first reason stays. Cutting makes the pending operations fail in turn, and their
            // "aborted" would hide the true cause.
            if (m_News.error.empty()) m_News.error = reason;
        }
        m_Deadline.cancel();
        cut();
    }

private:
    static std::string reasonOf(error_code error)
    {
        // A WebSocket may end with a proper goodbye or by the bare end of the stream; the game
        // sees no difference.
        if (error == websocket::error::closed || error == asio::error::eof) return "closed by server";
        return error.message();
    }

    // Keeps itself alive.
    asio::awaitable<void> run(std::shared_ptr<Session>)
    {
        try {
            co_await connect();
            m_Deadline.cancel();
            {
                std::lock_guard lock(m_Mutex);
                m_News.isOpen = true;
            }
            while (true) {
                std::string message = co_await receive();
                // Taken only after the wait, so that the game's poll is never held up until a
                // message comes.
                std::lock_guard lock(m_Mutex);
                m_News.messages.push_back(std::move(message));
            }
        } catch (const boost::system::system_error& error) {
            fail(reasonOf(error.code()));
        }
    }

    asio::steady_timer m_Deadline;
    bool m_IsCut = false;
    std::mutex m_Mutex;
    Line::News m_News;
};

struct Place {
    std::string host, port, path;
};

// "ws://host:port/path"; the port may be missing.
Place placeOf(const std::string& address)
{
    const std::string server = serverOf(address);
    std::string authority = server.substr(server.find("//") + 2);
    const size_t pathAt = address.find('/', address.find("//") + 2);
    std::string path = pathAt == address.npos ? "/" : address.substr(pathAt);
    const size_t colon = authority.rfind(':');
    // The colons in a bare "[::1]" belong to the host, so a closing bracket at the end means that
    // there is no port.
    if (colon == authority.npos || authority.ends_with(']')) return {authority, "80", path};
    return {authority.substr(0, colon), authority.substr(colon + 1), path};
}

class WebSocketSession : public Session {
public:
    WebSocketSession(asio::io_context& io, Place place)
        : Session(io), m_Place(std::move(place)), m_Resolver(io), m_Stream(io)
    {
    }

    void send(std::string message) override
    {
        m_Outgoing.push_back(std::move(message));
        // The stream allows one write at a time. With more than one message in the queue a write
        // is under way, and its handler goes on to the next; before the opening, messages just
        // wait.
        if (isOpen() && m_Outgoing.size() == 1) write();
    }

    void close() override
    {
        if (!isOpen()) return cut();
        m_IsClosing = true;
        // Otherwise the goodbye waits until the write handler has sent the last message.
        if (m_Outgoing.empty()) sayGoodbye();
    }

private:
    void closeSocket() override
    {
        error_code ignored;
        m_Resolver.cancel();
        // Together with the resolver's cancel, this ends whatever the coroutine waits for with an
        // error, and so lets it finish.
        m_Stream.next_layer().close(ignored);
    }

    asio::awaitable<void> connect() override
    {
        const auto places = co_await m_Resolver.async_resolve(m_Place.host, m_Place.port, asio::use_awaitable);
        stopIfCut();
        co_await asio::async_connect(m_Stream.next_layer(), places, asio::use_awaitable);
        // Small messages go out at once instead of being held back to be joined with later ones.
        m_Stream.next_layer().set_option(tcp::no_delay(true));
        // Ten seconds for the handshake and for closing, no limit on silence, and no pings.
        m_Stream.set_option(websocket::stream_base::timeout{LONGEST_CONNECTING, websocket::stream_base::none(), false});
        m_Stream.read_message_max(LONGEST_MESSAGE);
        m_Stream.binary(true);
        co_await m_Stream.async_handshake(m_Place.host + ":" + m_Place.port, m_Place.path, asio::use_awaitable);
        // Starts the queue with what was sent before the opening; the write handler works through
        // the rest.
        if (!m_Outgoing.empty()) write();
    }

    asio::awaitable<std::string> receive() override
    {
        std::string message;
        auto buffer = asio::dynamic_buffer(message);
        co_await m_Stream.async_read(buffer, asio::use_awaitable);
        co_return message;
    }

    void write()
    {
        // The buffer only points into the front string, so that must stay until the handler pops
        // it. Appending to a deque leaves its elements where they are.
        m_Stream.async_write(asio::buffer(m_Outgoing.front()),
                             [this, self = shared_from_this()](error_code error, size_t) {
                                 if (error) return fail(error.message());
                                 m_Outgoing.pop_front();
                                 if (!m_Outgoing.empty())
                                     write();
                                 else if (m_IsClosing)
                                     sayGoodbye();
                             });
    }

    void sayGoodbye()
    {
        // Cut follows whether or not the other end answered the goodbye.
        m_Stream.async_close(websocket::close_code::normal, [self = shared_from_this()](error_code) { self->cut(); });
    }

    const Place m_Place;
    tcp::resolver m_Resolver;
    websocket::stream<tcp::socket> m_Stream;
    std::deque<std::string> m_Outgoing; // the first one is under way
    bool m_IsClosing = false;
};

// Connected, so that strangers are not heard.
class DatagramSession : public Session {
public:
    DatagramSession(asio::io_context& io, Place place)
        : Session(io), m_Place(std::move(place)), m_Resolver(io), m_Socket(io)
    {
    }

    void send(std::string message) override
    {
        error_code lost; // as datagrams may be
        // Until the socket is open, messages are kept for connect to send.
        if (m_Socket.is_open())
            m_Socket.send(asio::buffer(message), 0, lost);
        else
            m_Early.push_back(std::move(message));
    }

    void close() override { cut(); }

private:
    void closeSocket() override
    {
        error_code ignored;
        m_Resolver.cancel();
        m_Socket.close(ignored);
    }

    asio::awaitable<void> connect() override
    {
        const auto places = co_await m_Resolver.async_resolve(m_Place.host, m_Place.port, asio::use_awaitable);
        stopIfCut();
        co_await asio::async_connect(m_Socket, places, asio::use_awaitable);
        // A full send buffer then loses a datagram instead of halting the thread that serves all
        // connections.
        m_Socket.non_blocking(true);
        // The list is taken out first, since send may add to it.
        for (std::string& message : std::exchange(m_Early, {})) send(std::move(message));
    }

    asio::awaitable<std::string> receive() override
    {
        // More than the largest datagram can hold, so none is cut short.
        std::string message(65'536, '\0');
        while (true) {
            // Errors land here instead of being thrown, so that one kind can be passed over
            // without ending the session.
            error_code error;
            const size_t size = co_await m_Socket.async_receive(asio::buffer(message),
                                                                asio::redirect_error(asio::use_awaitable, error));
            // Nobody listened a moment ago; that may change.
            if (error == asio::error::connection_refused) continue;
            if (error) throw boost::system::system_error(error);
            co_return message.substr(0, size);
        }
    }

    const Place m_Place;
    udp::resolver m_Resolver;
    udp::socket m_Socket;
    std::vector<std::string> m_Early;
};

// Stands in for a connection that may not be made, so the caller learns of it at the first poll,
// as of other failures.
class Forbidden : public Line {
    void send(std::string) override {}
    News poll() override { return {.error = "this address is not allowed"}; }
};

// The side of the game.
class RealLine : public Line {
public:
    explicit RealLine(std::shared_ptr<Session> session) : m_Session(std::move(session))
    {
        // The constructor only posts; the session is touched by the network thread alone from then
        // on, apart from takeNews.
        asio::post(m_Session->io, [session = m_Session] { session->start(); });
    }
    ~RealLine() override
    {
        // Does not wait for the goodbye. The posted call holds the session until it has run, but
        // the loop must still exist, so lines have to go before their RealLines.
        asio::post(m_Session->io, [session = m_Session] { session->close(); });
    }
    void send(std::string message) override
    {
        asio::post(m_Session->io, [session = m_Session, message = std::move(message)]() mutable {
            session->send(std::move(message));
        });
    }
    News poll() override { return m_Session->takeNews(); }

private:
    std::shared_ptr<Session> m_Session;
};

}

RealLines::RealLines() : m_Loop(std::make_unique<Loop>())
{
    m_Thread = std::thread([this] { m_Loop->io.run(); });
}

RealLines::~RealLines()
{
    // Handlers that have not run yet are given up, goodbyes included. The thread must be joined
    // before the loop it uses is destroyed.
    m_Loop->io.stop();
    m_Thread.join();
}

std::unique_ptr<Line> RealLines::connect(const std::string& address)
{
    const std::string scheme = schemeOf(address);
    if (!isAbsoluteAddress(address) || (scheme != "ws" && scheme != "udp")) return std::make_unique<Forbidden>();
    if (scheme == "ws")
        return std::make_unique<RealLine>(std::make_shared<WebSocketSession>(m_Loop->io, placeOf(address)));
    return std::make_unique<RealLine>(std::make_shared<DatagramSession>(m_Loop->io, placeOf(address)));
}
