#pragma once
#include "engine/net/transport.h"
#include "server/rooms/room_bots.h"
#include "server/world/realm.h"

#include <functional>

// All servers of the game in one: front end, commands, pictures, bundles and rooms. It keeps the world in memory;
// RealmFile saves it. Tests and developers can order troubles:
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
        bool silent = false;  // no answer at all
        bool isBound = false; // must wait until its changes are on disk
        std::string unkept;   // sent instead when they can't be saved
    };
    // A fault for the next commands of this name; without a name for any command.
    struct Trouble {
        std::string command;
        int times = 1;
        int code = 0;    // refuses with this code
        Json param = {}; // sent with the code
        double late = 0;
        bool silent = false;
        bool broken = false; // badly signed
    };

    // The address under which the game reaches it.
    explicit GameServer(std::string address = "http://127.0.0.1:8780");

    // `target` is a path with its query, `form` the body of a POST request.
    Answer answer(const std::string& target, const std::string& form = {});
    // The same, but `tell` is called only when the changes are saved.
    void answer(const std::string& target, const std::string& form, std::function<void(Answer)> tell);
    // For tests, which play against it without a network:
    //     phone.server.serve([&](const Request& request) { return server.play(request); });
    StandInTransport::Reply play(const Request& request);

    std::vector<Trouble> troubles;
    Realm realm;
    RoomServer rooms; // call step() for them
    RoomBots bots{rooms, realm};
    int refusedSignatures = 0;
    // Saves the changes of a command and calls back with whether that worked. Replies wait for it.
    std::function<void(std::function<void(bool)>)> keep = [](const auto& then) { then(true); };

private:
    struct Command;
    Answer answerCommand(const Command& command, const std::string& salt);
    std::string replyOnce(const Command& command);
    std::string reply(const Command& command);
    Json run(const Command& command);
    Account* signedIn(const Command& command); // nullptr when the token is wrong or was replaced by a later sign-in
    Answer control(const std::string& query);
    Answer controlRooms(const std::string& query);

    const std::string m_Address;
};
