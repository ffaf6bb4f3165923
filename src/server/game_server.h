#pragma once
#include "engine/net/transport.h"
#include "server/rooms/room_bots.h"
#include "server/world/realm.h"

#include <functional>

// All servers of the game in one: the front end, the commands, pictures, bundles and rooms. It knows the protocol from
// its own side, keeps players in memory (see RealmFile), and does as it is told:
//
//     server.troubles.push_back({.command = "Stage startStage", .code = 533});
//
// See docs/server.md.
class GameServer {
public:
    struct Answer {
        std::string body;
        int status = 200;
        double late = 0;      // seconds
        bool silent = false;  // never comes
        bool isBound = false; // counts only once the disk has what it tells
        std::string unkept;   // what is told instead when the disk is full
    };
    // What goes wrong with the next commands of that name, or of any name.
    struct Trouble {
        std::string command;
        int times = 1;
        int code = 0;    // refuses with this code
        Json param = {}; // of the code
        double late = 0;
        bool silent = false;
        bool broken = false; // badly signed
    };

    // The address under which the game reaches it.
    explicit GameServer(std::string address = "http://127.0.0.1:8780");

    // A path with its query, and the fields of a form as they were sent.
    Answer answer(const std::string& target, const std::string& form = {});
    // The same, for whoever must be able to rely on it: told as soon as what it has changed is kept.
    void answer(const std::string& target, const std::string& form, std::function<void(Answer)> tell);
    // For tests, which play against it without a network:
    //     phone.server.serve([&](const Request& request) { return server.play(request); });
    StandInTransport::Reply play(const Request& request);

    std::vector<Trouble> troubles;
    Realm realm;
    RoomServer rooms; // move only when they are stepped
    RoomBots bots{rooms, realm};
    int refusedSignatures = 0;
    // Writes down what a command has changed, and tells whether it is on disk. Until then there is no reply.
    std::function<void(std::function<void(bool)>)> keep = [](const auto& then) { then(true); };

private:
    struct Command;
    std::string replyOnce(const Command& command);
    std::string reply(const Command& command);
    Json run(const Command& command);
    Account* signedIn(const Command& command); // none when he is not, or has signed in elsewhere since
    Answer control(const std::string& query);
    Answer controlRooms(const std::string& query);

    const std::string m_Address;
};
