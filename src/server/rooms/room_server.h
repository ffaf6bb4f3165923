#pragma once
#include "engine/net/kcp_session.h"
#include "game/net/room/nl_packets.h"
#include "server/rooms/bad_line.h"

#include <list>

// The server of the rooms in which players fight together. It tells the members of a room what the others do, finds
// players for each other, and names a new host when one leaves. It has no sockets and no clock of its own: RoomDoors
// brings players from the network, and it moves by being stepped. See docs/server.md.
class RoomServer {
public:
    static constexpr int SEATS = 5;
    static constexpr int FEWEST = 3; // players that a matched room needs to start

    struct Player {
        std::unique_ptr<Line> control;       // none once he is gone
        std::unique_ptr<Line> actions;       // none until his first datagram
        std::unique_ptr<KcpSession> session; // from the start of the fight
        bool isBot = false;
        double heardAt = 0;
        int senderId = 0; // 0: has not asked for it yet
        int room = 0;     // 0: in none
        int index = 0;    // in the room, 1 for the first
        bool isReady = false;
        bool isLoaded = false;
        double mayAct = 0;                 // so many of his actions may go on at once
        std::optional<int> wishedStage;    // waits for others for this stage
        int level = 1;                     // the player's, later that of his machine
        std::optional<NLPlayerInfo> shown; // his machine and its pilot, once he has told the room
    };
    enum class Stage { OPEN, LOADING, FIGHTING };
    struct Room {
        bool isMatched = false; // the server has put the players together and starts the fight
        int battleStage = 0;    // of a matched one
        Stage stage = Stage::OPEN;
        double startedAt = 0;
        int host = 1;
        std::map<int, Player*> members; // by index
    };

    // A player comes in. Bots never host.
    void welcome(std::unique_ptr<Line> control, bool isBot = false);
    // A new address that sends datagrams; the first one says whose they are.
    void hear(std::unique_ptr<Line> actions);
    // For tests without a network: phone.server.serveLines([&](const std::string& address) { return
    // rooms.connect(address); })
    std::unique_ptr<Line> connect(const std::string& address);
    // Handles what has arrived. Call it every few hundredths of a second.
    void step(double seconds);

    // Troubles.
    LineTroubles& troubles() { return m_Network.troubles; }
    bool isSilent = false;        // ignores everybody
    void cutOff(int playerIndex); // the players of that index, in every room

    const std::map<int, Room>& rooms() const { return m_Rooms; }
    const std::list<Player>& players() const { return m_Players; }

private:
    void takeControl(Player& player);
    void takeActions(Player& player, double seconds);
    void recogniseActions();
    void handle(Player& from, const NLMessagePack& pack, const std::string& bytes);
    void enter(Player& player, int roomId);
    void open(Player& host, bool isMatched, int battleStage = 0);
    void match();
    void keepTime();
    void start(Room& room);
    void startFight(Room& room);
    void leave(Player& player);
    void relay(Player& from, const NLMessagePack& pack, const std::string& bytes);
    static void tell(Player& player, NLMessagePack pack);
    static void tellAll(Room& room, const NLMessagePack& pack);
    static bool all(const Room& room, bool Player::*flag);

    BadNetwork m_Network;
    std::list<Player> m_Players;
    std::vector<std::unique_ptr<Line>> m_Strangers; // addresses that have not said yet whose they are
    std::map<int, Room> m_Rooms;                    // by the number with which players join
    int m_LastRoom = 1000;
};
