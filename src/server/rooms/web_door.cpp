/*
 * Accepts WebSockets on the loopback address and joins each to a Line, whose other end goes to the
 * welcome function. What a visitor sends is read by the coroutine run() and put on the line; what
 * the server answers is fetched by Visitor::poll() and sent by a chain of write() calls. Both run
 * inside WebDoor::poll(), on the caller's thread, so they share their state without locks.
 */
#include "server/rooms/web_door.h"

#include "server/rooms/next_visitor.h"

#include <boost/asio.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>

namespace asio = boost::asio;
namespace http = boost::beast::http;
namespace websocket = boost::beast::websocket;
using asio::ip::tcp;
using boost::system::error_code;

namespace {
// One WebSocket, connected to the server by a line.
class Visitor : public std::enable_shared_from_this<Visitor> {
public:
    explicit Visitor(tcp::socket socket) : m_Stream(std::move(socket)) { m_Stream.binary(true); }

    asio::awaitable<void> run(const WebDoor::Welcome& welcome)
    {
        const auto self = shared_from_this();
        try {
            m_Stream.next_layer().set_option(tcp::no_delay(true));
            m_Stream.read_message_max(1 << 20);
            boost::beast::flat_buffer head;
            http::request<http::string_body> request;
            co_await http::async_read(m_Stream.next_layer(), head, request, asio::use_awaitable);
            // Refused before the handshake is answered. The exception ends in the catch below like
            // a lost connection, so welcome() does not hear of him.
            if (comesFromWebPage(request)) throw boost::system::system_error(asio::error::access_denied);
            co_await m_Stream.async_accept(request, asio::use_awaitable);
            LinePair pair;
            m_Line = std::move(pair.game);
            welcome(std::move(pair.server), std::string(request.target()));
            while (m_Line) {
                std::string message;
                auto buffer = asio::dynamic_buffer(message);
                co_await m_Stream.async_read(buffer, asio::use_awaitable);
                if (m_Line) m_Line->send(std::move(message));
            }
        } catch (const boost::system::system_error&) { // disconnected, or not let in
        }
        m_Line.reset();
        m_IsOver = true;
    }

    void poll()
    {
        constexpr std::chrono::seconds LONGEST{10}; // for the greeting, and for the last words
        const auto now = std::chrono::steady_clock::now();
        if (m_Line) m_SeenAt = now;
        // m_SeenAt stands still before the greeting and after the line is gone, so a socket
        // without a line is cut after ten seconds in either state.
        if (now - m_SeenAt > LONGEST) cut();
        if (!m_Line) return;
        Line::News news = m_Line->poll();
        // Taken before new messages are added: a queue that was not empty has a write under way,
        // whose handler goes on with the rest. A WebSocket stream allows one write at a time, so a
        // second must not start here.
        const bool isIdle = m_Outgoing.empty();
        for (std::string& message : news.messages) {
            m_Unheard += message.size();
            m_Outgoing.push_back(std::move(message));
        }
        constexpr size_t PATIENCE = 16 << 20; // bytes that may wait for a slow reader
        if (m_Unheard > PATIENCE) return cut();
        if (!news.error.empty()) m_Line.reset(); // the server has closed the line; the rest is still sent
        if (isIdle) write();
    }
    bool isOver() const { return m_IsOver; }
    void cut()
    {
        // Closing makes the pending read fail, which ends run() and sets m_IsOver.
        error_code ignored;
        m_Stream.next_layer().close(ignored);
    }

private:
    void write()
    {
        if (m_Outgoing.empty()) {
            if (!m_Line) cut();
            return;
        }
        // The buffer points into the first message, so that one stays in the deque until the
        // handler has run; self keeps the visitor alive as long.
        m_Stream.async_write(asio::buffer(m_Outgoing.front()),
                             [this, self = shared_from_this()](error_code error, size_t) {
                                 if (error) return cut();
                                 m_Unheard -= m_Outgoing.front().size();
                                 m_Outgoing.pop_front();
                                 write();
                             });
    }

    websocket::stream<tcp::socket> m_Stream;
    std::unique_ptr<Line> m_Line;
    std::deque<std::string> m_Outgoing; // the first one is being sent
    size_t m_Unheard = 0;               // bytes of them
    bool m_IsOver = false;
    std::chrono::steady_clock::time_point m_SeenAt = std::chrono::steady_clock::now(); // last time with a line
};
}

struct WebDoor::State {
    State(int port, Welcome welcome)
        : welcome(std::move(welcome)), door(io, {asio::ip::address_v4::loopback(), uint16_t(port)})
    {
        asio::co_spawn(io, open(), asio::detached);
    }

    asio::awaitable<void> open()
    {
        for (;;) {
            visitors.push_back(std::make_shared<Visitor>(co_await nextVisitor(door)));
            asio::co_spawn(io, visitors.back()->run(welcome), asio::detached);
        }
    }

    // Declared before io, so it is destroyed after the coroutines that hold a reference to it.
    Welcome welcome;
    asio::io_context io{1};
    tcp::acceptor door;
    std::vector<std::shared_ptr<Visitor>> visitors;
};

WebDoor::WebDoor(int port, Welcome welcome) : m_State(std::make_unique<State>(port, std::move(welcome))) {}
WebDoor::~WebDoor() = default;

int WebDoor::port() const { return m_State->door.local_endpoint().port(); }

void WebDoor::poll()
{
    m_State->io.poll();
    for (const auto& visitor : m_State->visitors) visitor->poll();
    // A second round moves on the writes and closings begun just now. Visitors are erased after
    // it, outside the loop over them.
    m_State->io.poll();
    std::erase_if(m_State->visitors, [](const auto& visitor) { return visitor->isOver(); });
}
