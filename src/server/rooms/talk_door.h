#pragma once
#include "server/rooms/web_door.h"

// For trying out sockets: under "/echo" it says again whatever it hears, everywhere else people meet and talk. They say
//
//     { "type":"login","room_id":"1","client_name":"Mei"}
//     {"type":"say","to_client_name":"","to_client_id":"all","content":"Hello"}
//
// and everybody hears "Mei is here" and "Mei: Hello".
class TalkDoor {
public:
    explicit TalkDoor(int port = 0) : m_Door(port, [this](auto line, auto& path) { welcome(std::move(line), path); }) {}

    int port() const { return m_Door.port(); }
    void poll();

private:
    struct Guest {
        std::unique_ptr<Line> line;
        bool isEcho = false, isGone = false;
        std::string name = "Somebody";
    };
    void welcome(std::unique_ptr<Line> line, const std::string& path);
    void hear(Guest& guest, const std::string& message);
    void tellAll(const std::string& text);

    WebDoor m_Door;
    std::vector<std::unique_ptr<Guest>> m_Guests;
};
