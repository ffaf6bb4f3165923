/*
 * Connects players on the network with the rooms: control messages come over WebSockets, actions
 * as UDP datagrams, both on the loopback address. Each WebSocket and each datagram sender gets a
 * LinePair, whose game end stays here while the server end goes to the RoomServer. Nothing moves
 * between calls of RoomDoors::poll(), which runs the handlers, the coroutines and both directions
 * of traffic on the caller's thread, so no locks are needed.
 */
#include "room_doors.h"

#include "room_server.h"

#include <boost/asio.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>

namespace asio = boost::asio;
namespace websocket = boost::beast::websocket;
using asio::ip::tcp;
using asio::ip::udp;
using boost::system::error_code;

namespace {
// One WebSocket, and the end of the line that its player has in the rooms.
class Visitor : public std::enable_shared_from_this<Visitor> {
public:
    explicit Visitor(tcp::socket socket) : m_Stream(std::move(socket)) { m_Stream.binary(true); }

    asio::awaitable<void> run(RoomServer& rooms)
    {
        // Keeps the visitor alive while the coroutine is suspended, whoever else lets go of him.
        const auto self = shared_from_this();
        try {
            m_Stream.next_layer().set_option(tcp::no_delay(true));
            // One message may have at most 1,048,576 bytes; a longer one makes the read fail and
            // ends the visit.
            m_Stream.read_message_max(1 << 20);
            co_await m_Stream.async_accept(asio::use_awaitable);
            LinePair pair;
            m_Line = std::move(pair.game);
            rooms.welcome(std::move(pair.server));
            while (m_Line) {
                std::string message;
                auto buffer = asio::dynamic_buffer(message);
                co_await m_Stream.async_read(buffer, asio::use_awaitable);
                // Asked again because poll() may have dropped the line while the read was waiting.
                if (m_Line) m_Line->send(std::move(message));
            }
        } catch (const boost::system::system_error&) { // he hung up, in whatever way
        }
        m_Line.reset();
        m_IsOver = true;
    }

    void poll()
    {
        // There is no line before the handshake is done, nor after the end.
        if (!m_Line) return;
        Line::News news = m_Line->poll();
        // Must be read before the new messages are added. A WebSocket stream allows one
        // async_write at a time, so a new chain starts only if none is running; a running one
        // picks up the additions itself.
        const bool isIdle = m_Outgoing.empty();
        std::move(news.messages.begin(), news.messages.end(), std::back_inserter(m_Outgoing));
        if (!news.error.empty()) m_Line.reset(); // the rooms sent him away
        if (isIdle) write();
    }
    bool isOver() const { return m_IsOver; }
    // Closing the socket makes the pending read in run() fail, and that is what sets m_IsOver.
    void cut()
    {
        error_code ignored;
        m_Stream.next_layer().close(ignored);
    }

private:
    void write()
    {
        if (m_Outgoing.empty()) {
            // The line is gone and the last message is out, so a player sent away still gets
            // everything said to him before.
            if (!m_Line) cut();
            return;
        }
        // The buffer only points into the front string, which therefore stays in the queue until
        // the handler runs. Adding to the back of a deque doesn't move it.
        m_Stream.async_write(asio::buffer(m_Outgoing.front()),
                             [this, self = shared_from_this()](error_code error, size_t) {
                                 if (error) return cut();
                                 m_Outgoing.pop_front();
                                 write();
                             });
    }

    websocket::stream<tcp::socket> m_Stream;
    std::unique_ptr<Line> m_Line;
    std::deque<std::string> m_Outgoing; // the first one is under way
    bool m_IsOver = false;
};
}

struct RoomDoors::State {
    State(RoomServer& rooms, int controlPort, int actionPort)
        : rooms(rooms), door(io, {asio::ip::address_v4::loopback(), uint16_t(controlPort)}),
          actions(io, {asio::ip::address_v4::loopback(), uint16_t(actionPort)})
    {
        // Without this receive_from() would wait for the next datagram and hold up the whole of
        // poll().
        actions.non_blocking(true);
        asio::co_spawn(io, open(), asio::detached);
    }

    asio::awaitable<void> open()
    {
        for (;;) {
            visitors.push_back(std::make_shared<Visitor>(co_await door.async_accept(asio::use_awaitable)));
            asio::co_spawn(io, visitors.back()->run(rooms), asio::detached);
        }
    }

    void receiveActions()
    {
        for (;;) {
            // Large enough for any UDP datagram; it is cut to the received length below.
            std::string datagram(65'536, '\0');
            udp::endpoint from;
            error_code error;
            datagram.resize(actions.receive_from(asio::buffer(datagram), from, 0, error));
            if (error == asio::error::would_block) return;
            if (error) continue; // a player is gone and his port said so
            // Makes an empty place for an unknown sender, which the next lines fill.
            std::unique_ptr<Line>& place = places[from];
            if (!place) {
                LinePair pair;
                place = std::move(pair.game);
                rooms.hear(std::move(pair.server));
            }
            place->send(std::move(datagram));
        }
    }
    void sendActions()
    {
        std::erase_if(places, [this](auto& entry) {
            // The last messages are sent before the place is erased. If the same sender writes
            // again, he gets a new line.
            const Line::News news = entry.second->poll();
            for (const std::string& datagram : news.messages) {
                error_code lost; // as datagrams may be
                actions.send_to(asio::buffer(datagram), entry.first, 0, lost);
            }
            return !news.error.empty();
        });
    }

    RoomServer& rooms;
    // Declared before the sockets, which are built from it and must be destroyed before it.
    asio::io_context io{1};
    tcp::acceptor door;
    udp::socket actions;
    std::vector<std::shared_ptr<Visitor>> visitors;
    std::map<udp::endpoint, std::unique_ptr<Line>> places; // from which datagrams come
};

RoomDoors::RoomDoors(RoomServer& rooms, int controlPort, int actionPort)
    : m_State(std::make_unique<State>(rooms, controlPort, actionPort))
{
}
RoomDoors::~RoomDoors() = default;

// Asked from the socket, so that it is the real port even if 0 was given and the system chose one.
int RoomDoors::controlPort() const { return m_State->door.local_endpoint().port(); }
int RoomDoors::actionPort() const { return m_State->actions.local_endpoint().port(); }

void RoomDoors::poll()
{
    // Incoming messages first, then what the rooms have to say; the second run of io lets writes
    // begun in between make progress at once.
    m_State->io.poll();
    m_State->receiveActions();
    for (const auto& visitor : m_State->visitors) visitor->poll();
    m_State->sendActions();
    m_State->io.poll();
    // Only now, as no loop over the visitors is running.
    std::erase_if(m_State->visitors, [](const auto& visitor) { return visitor->isOver(); });
}
