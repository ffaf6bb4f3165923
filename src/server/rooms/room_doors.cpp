/*
 * Joins the network to the rooms. Control lines come through a WebDoor and go straight to welcome;
 * datagrams come to one UDP socket and are sorted by sender into a Line for each address. What the
 * rooms say during their step leaves only with the next poll, so a poll is useful both before and
 * after it.
 */
#include "server/rooms/room_doors.h"

#include "server/rooms/room_server.h"
#include "server/rooms/web_door.h"

#include <boost/asio.hpp>

namespace asio = boost::asio;
using asio::ip::udp;
using boost::system::error_code;

struct RoomDoors::State {
    State(RoomServer& rooms, int controlPort, int actionPort)
        : rooms(rooms), door(controlPort, [&rooms](auto line, auto&) { rooms.welcome(std::move(line)); }),
          actions(io, {asio::ip::address_v4::loopback(), uint16_t(actionPort)})
    {
        // receive_from then reports would_block when nothing is there, which is how receiveActions
        // knows that it is done.
        actions.non_blocking(true);
    }

    void receiveActions()
    {
        constexpr int AT_ONCE = 500; // so that a flood does not stop everything else
        // Failed receives count too. Of 620 waiting datagrams 500 are taken now and 120 in the
        // next poll.
        for (int taken = 0; taken < AT_ONCE; ++taken) {
            udp::endpoint from;
            error_code error;
            const size_t size = actions.receive_from(asio::buffer(arrived), from, 0, error);
            if (error == asio::error::would_block) return;
            if (error) continue; // the port of a player who has left
            std::unique_ptr<Line>& place = places[from];
            if (!place) {
                LinePair pair;
                place = std::move(pair.game);
                // The rooms get their end before the first datagram is sent into the other, and
                // that datagram tells them whose line it is.
                rooms.hear(std::move(pair.server));
            }
            // The buffer is reused, so only the first size bytes belong to this datagram.
            place->send(std::string(arrived.data(), size));
        }
    }
    void sendActions()
    {
        // Messages go out before the error is looked at, so the last ones are still sent. An
        // address that writes again after its line was dropped gets a new one.
        std::erase_if(places, [this](auto& entry) {
            const Line::News news = entry.second->poll();
            for (const std::string& datagram : news.messages) {
                error_code lost; // lost datagrams are normal
                actions.send_to(asio::buffer(datagram), entry.first, 0, lost);
            }
            return !news.error.empty();
        });
    }

    RoomServer& rooms;
    // Must stand before the socket, which is built on it and has to be destroyed first.
    asio::io_context io{1};
    WebDoor door;
    udp::socket actions;
    std::vector<char> arrived = std::vector<char>(65'536); // for a datagram
    std::map<udp::endpoint, std::unique_ptr<Line>> places; // from which datagrams come
};

RoomDoors::RoomDoors(RoomServer& rooms, int controlPort, int actionPort)
    : m_State(std::make_unique<State>(rooms, controlPort, actionPort))
{
}
RoomDoors::~RoomDoors() = default;

int RoomDoors::controlPort() const { return m_State->door.port(); }
// Asks the socket, because with port 0 the system has chosen the number.
int RoomDoors::actionPort() const { return m_State->actions.local_endpoint().port(); }

void RoomDoors::poll()
{
    m_State->door.poll();
    m_State->receiveActions();
    m_State->sendActions();
}
