/*
 * Seats players in rooms, passes their messages to the right members and takes each room from open
 * through loading to fighting. A player has a control line for ordinary messages and, in a fight,
 * a session for actions, whose datagrams are tied to him by his senderId. A step assigns new
 * datagram lines, handles control messages, then actions, then matches players and checks times.
 * Whoever leaves is only emptied at first and removed at the end of the step, so that loops over
 * the players and the pointers in rooms stay valid.
 */
#include "server/rooms/room_server.h"

#include "engine/device/log.h"
#include "game/battle/units/room_ids.h"

#include <algorithm>
#include <cstring>
#include <random>

using enum NLHandlerType;

// ---- who hears what

namespace {
enum class From {
    ANYBODY,
    HIMSELF, // its first number must be the sender's index
    HOST,
    OWNER, // of the machine; the host takes over machines of players who have left
};
// NAMED means the member whose index is the second number.
enum class To { OTHERS, ALL, NAMED };
struct Way {
    NLHandlerType type;
    From from;
    To to;
};
// Types that are not listed are not passed on. For the rest, from decides whether the sender may
// say it and to decides who hears it.
constexpr Way WAYS[] = {
    {SYS_PLAYER_ROOM_SYNC_INFO, From::HIMSELF, To::OTHERS},
    {SYS_PLAYER_ROOM_SYNC_INFO_ACK, From::HIMSELF, To::ALL},
    {SYS_PLAYER_ROOM_READY, From::HIMSELF, To::OTHERS},
    {SYS_GAME_WAVE_START, From::HOST, To::OTHERS},
    {SYS_GAME_WAVE_CLEAR, From::HOST, To::OTHERS},
    {SYS_GAME_WAVE_PROGRAMSTEP, From::HOST, To::OTHERS},
    {SYS_GAME_END, From::HOST, To::OTHERS},
    {PLAYER_STATUS_STATISTIC, From::HOST, To::OTHERS},
    {PLAYER_SENT_EMOTION, From::HIMSELF, To::OTHERS},
    {PLAYER_STATUS_SYNC_DEAD, From::OWNER, To::OTHERS},
    {ENEMY_STATUS_SYNC_DEAD, From::ANYBODY, To::OTHERS},
    {ENEMY_STATUS_SPAWN, From::HOST, To::OTHERS},
    {ENEMY_STATUS_TARGET_CHANGE, From::ANYBODY, To::NAMED},
    {UNIT_STATUS_SYNC_ACTION, From::OWNER, To::OTHERS},
    {UNIT_STATUS_SYNC_ROTATION, From::OWNER, To::OTHERS},
};

}

void RoomServer::relay(Player& from, const NLMessagePack& pack, const std::string& bytes)
{
    const auto way =
        std::find_if(std::begin(WAYS), std::end(WAYS), [&](const Way& way) { return way.type == pack.MsgType; });
    if (way == std::end(WAYS) || !from.room) return;
    const Room& room = m_Rooms[from.room];
    // The first number names whom the message is about, so nobody can speak in another's name.
    if (way->from == From::HIMSELF && pack.Para1 != from.index) return;
    if (way->from == From::HOST && room.host != from.index) return;
    // Turrets and helpers always belong to the host.
    const bool isAboutHosts = pack.Para1 >= RoomIds::FIRST_TURRET && pack.Para1 < RoomIds::FIRST_ENEMY;
    // Applies to reports of dead enemies as well, although anybody may send those about enemies
    // proper.
    if ((way->from == From::OWNER || way->type == ENEMY_STATUS_SYNC_DEAD) && isAboutHosts && room.host != from.index)
        return;
    // Numbers below FIRST_TURRET are players. With host 1 and members 1 and 3, player 3 may speak
    // for 3, and the host for 1 and for the empty seat 2, but not for 3. Enemies pass whoever
    // sends them, as the room keeps no record of who moves them.
    if (way->from == From::OWNER && pack.Para1 != from.index && pack.Para1 < RoomIds::FIRST_TURRET &&
        (room.host != from.index || room.members.contains(pack.Para1)))
        return;

    // The bytes go on as they came, without being packed again. An action for a member without a
    // session is dropped.
    for (const auto& [index, member] : room.members) {
        if (way->to == To::OTHERS && index == from.index) continue;
        if (way->to == To::NAMED && index != pack.Para2) continue;
        if (!pack.isAction())
            member->control->send(bytes);
        else if (member->session)
            member->session->send(bytes);
    }
}

void RoomServer::tell(Player& player, NLMessagePack pack)
{
    if (player.control) player.control->send(pack.ToSendBytes());
}

void RoomServer::tellAll(Room& room, const NLMessagePack& pack)
{
    for (const auto& [index, member] : room.members) tell(*member, pack);
}

bool RoomServer::all(const Room& room, bool Player::*flag)
{
    // True for an empty room too; callers that need a number of players check it themselves.
    return std::all_of(room.members.begin(), room.members.end(),
                       [&](const auto& member) { return member.second->*flag; });
}

// ---- a step

void RoomServer::welcome(std::unique_ptr<Line> control, bool isBot)
{
    // Rooms keep pointers to players, so the container must never move its elements, which a list
    // guarantees.
    Player& player = m_Players.emplace_back();
    player.control = std::make_unique<BadLine>(std::move(control), BadLine::Kind::STREAM, m_Network);
    player.isBot = isBot;
    // Silence is counted from the arrival, or a newcomer would be thrown out at once on a server
    // that has run for long.
    player.heardAt = m_Network.now;
}

void RoomServer::hear(std::unique_ptr<Line> actions)
{
    // Nobody knows yet whose line this is; recogniseActions finds out from its first datagram.
    m_Strangers.push_back(std::make_unique<BadLine>(std::move(actions), BadLine::Kind::DATAGRAMS, m_Network));
}

std::unique_ptr<Line> RoomServer::connect(const std::string& address)
{
    LinePair pair;
    address.starts_with("ws:") ? welcome(std::move(pair.server)) : hear(std::move(pair.server));
    return std::move(pair.game);
}

void RoomServer::step(double seconds)
{
    // The clock runs on even while the server is silent. When it speaks again, waiting control
    // messages renew heardAt before keepTime looks at it.
    m_Network.now += seconds;
    if (isSilent) return;
    recogniseActions();
    for (Player& player : m_Players)
        if (player.control) takeControl(player);
    for (Player& player : m_Players)
        if (player.session) takeActions(player, seconds);
    match();
    keepTime();
    // Only now does nothing refer to those who left: leave has taken them out of their rooms, and
    // the loops are done.
    m_Players.remove_if([](const Player& player) { return !player.control; });
}

void RoomServer::takeControl(Player& player)
{
    const Line::News news = player.control->poll();
    for (const std::string& bytes : news.messages) {
        if (!player.control) return; // he has left meanwhile
        // Even a damaged message is a sign of life. Actions are not, so a player in a fight must
        // keep sending on the control line.
        player.heardAt = m_Network.now;
        NLMessagePack pack;
        if (pack.SetFromBytes(bytes))
            handle(player, pack, bytes);
        else
            Log::warning("A player sent a damaged message to his room.");
    }
    if (!news.error.empty()) leave(player);
}

void RoomServer::takeActions(Player& player, double seconds)
{
    const uint32_t now = uint32_t(int64_t(m_Network.now * 1000));
    if (player.actions) {
        const Line::News news = player.actions->poll();
        for (const std::string& datagram : news.messages) player.session->input(datagram, now);
    }
    // Nobody holds up the actions of others: what is more than any game says waits in his own session, which lets him
    // send no more until there is room again. So a game that catches up after a hiccup loses nothing.
    constexpr double MOST_ACTIONS = 150; // a second, three times as many as the busiest host has
    // An allowance that grows with time and is capped at one second's worth. At 60 steps a second
    // it gains 2.5 each time: 2 actions pass and 0.5 remains, so 3 may pass in the next step.
    // After a quiet second up to 150 pass at once.
    player.mayAct = std::min(player.mayAct + seconds * MOST_ACTIONS, MOST_ACTIONS);
    for (; player.mayAct >= 1; --player.mayAct) {
        const std::optional<std::string> bytes = player.session->take();
        // Leaves before the allowance is lowered, so an empty session costs nothing.
        if (!bytes) break;
        NLMessagePack pack;
        // What is no action is dropped here, though it has used up allowance, because other
        // messages belong on the control line.
        if (pack.SetFromBytes(*bytes) && pack.isAction()) relay(player, pack, *bytes);
    }
    // Has to run in each step, after the input, as it is what lets the session send and repeat.
    player.session->update(now);
}

// The first datagram from an address begins with the player's senderId.
void RoomServer::recogniseActions()
{
    std::erase_if(m_Strangers, [this](std::unique_ptr<Line>& line) {
        const Line::News news = line->poll();
        // A line that has said nothing yet stays among the strangers until it fails.
        if (news.messages.empty()) return !news.error.empty();
        uint32_t conversation = 0;
        if (news.messages[0].size() < sizeof conversation) return true;
        std::memcpy(&conversation, news.messages[0].data(), sizeof conversation);
        // Only somebody in a fight who has no datagram line yet can be meant, so a second address
        // does not replace the first.
        const auto player = std::find_if(m_Players.begin(), m_Players.end(), [&](const Player& player) {
            return player.session && !player.actions && uint32_t(player.senderId) == conversation;
        });
        if (player == m_Players.end()) return true;
        player->actions = std::move(line);
        // These have already been taken from the line and would otherwise be lost to the session.
        for (const std::string& datagram : news.messages)
            player->session->input(datagram, uint32_t(int64_t(m_Network.now * 1000)));
        return true;
    });
}

// ---- what players ask for

// Random, because the first datagram proves with it whose it is.
static int anySenderId()
{
    static std::random_device dice;
    // The remainder runs from 0 to INT32_MAX - 1, so the result runs from 1 to INT32_MAX. It is
    // never 0, which stands for a player without an id.
    return 1 + int(dice() % uint32_t(INT32_MAX));
}

void RoomServer::handle(Player& from, const NLMessagePack& pack, const std::string& bytes)
{
    if (pack.MsgType == SYS_PLAYER_PING)
        return tell(from, NLMessagePack(SYS_PLAYER_PING)); // the game expects an answer
    if (pack.MsgType == SYS_PLAYER_TOKEN) {
        // An id once given stays, since sessions are opened with it.
        if (from.senderId) return;
        from.senderId = anySenderId();
        return tell(from, NLMessagePack(SYS_PLAYER_TOKEN_ACK, from.senderId));
    }
    // Actions count only when they come through the session, where takeActions limits their
    // number.
    if (!from.senderId || pack.isAction()) return;

    if (!from.room) {
        if (pack.MsgType == SYS_PLAYER_ROOM_HOST) return open(from, false);
        if (pack.MsgType == SYS_PLAYER_ROOM_JOIN) return enter(from, pack.Para2);
        if (pack.MsgType != SYS_PLAYER_ROOM_AUTO) return;
        // Only noted here; match finds the room later in the same step.
        from.wishedStage = pack.Para2;
        from.level = pack.Para1;
        return tell(from, NLMessagePack(SYS_PLAYER_ROOM_AUTO_ACK));
    }

    Room& room = m_Rooms[from.room];
    if (pack.MsgType == SYS_PLAYER_ROOM_START) {
        // Matched rooms are started by keepTime when all are ready. An invited room starts when
        // its host says so, whoever is ready.
        if (!room.isMatched && room.stage == Stage::OPEN && room.host == from.index) start(room);
        return;
    }
    if (pack.MsgType == SYS_PLAYER_ROOM_LOADED) {
        from.isLoaded = true;
        return;
    }
    // Does not return, because the others have to hear it too.
    if (pack.MsgType == SYS_PLAYER_ROOM_READY && pack.Para1 == from.index) from.isReady = pack.Para2 > 0;
    if (const auto* info = pack.nested<NLPlayerInfo>()) {
        from.level = info->Level;
        // Kept for the bots, which choose their machines by it.
        from.shown = *info;
    }
    relay(from, pack, bytes);
}

void RoomServer::open(Player& host, bool isMatched, int battleStage)
{
    host.room = ++m_LastRoom;
    host.index = 1;
    host.isReady = false;
    // Ends the search, so that match does not seat him a second time.
    host.wishedStage.reset();
    Room& room = m_Rooms[host.room];
    room.isMatched = isMatched;
    room.battleStage = battleStage;
    room.members[1] = &host;
    tell(host, NLMessagePack(SYS_PLAYER_ROOM_HOST_ACK, 1, host.room));
}

void RoomServer::enter(Player& player, int roomId)
{
    const auto found = m_Rooms.find(roomId);
    if (found == m_Rooms.end() || found->second.stage != Stage::OPEN || found->second.members.size() >= SEATS)
        return tell(player, NLMessagePack(SYS_PLAYER_ROOM_JOIN_ACK)); // room 0 means refused
    Room& room = found->second;
    // Takes the lowest free index from 2 up: with 1, 2 and 4 taken, the newcomer becomes 3.
    // Indices of players who have left are used again.
    player.index = 2; // 1 is the one who opened the room
    while (room.members.contains(player.index)) ++player.index;
    player.room = roomId;
    player.isReady = false;
    player.wishedStage.reset();
    room.members[player.index] = &player;
    tell(player, NLMessagePack(SYS_PLAYER_ROOM_JOIN_ACK, player.index, roomId));
}

// Players who look for others join a matched room for their stage; two of them open one if there is none.
void RoomServer::match()
{
    for (Player& player : m_Players) {
        if (!player.wishedStage) continue;
        const auto room = std::find_if(m_Rooms.begin(), m_Rooms.end(), [&](const auto& entry) {
            const Room& room = entry.second;
            return room.isMatched && room.stage == Stage::OPEN && room.members.size() < SEATS &&
                   room.battleStage == *player.wishedStage;
        });
        if (room != m_Rooms.end()) {
            enter(player, room->first);
            continue;
        }
        const auto other = std::find_if(m_Players.begin(), m_Players.end(), [&](const Player& other) {
            // Two bots never open a room together; one of the two must be a person.
            return &other != &player && other.wishedStage == player.wishedStage && !(other.isBot && player.isBot);
        });
        if (other == m_Players.end()) continue;
        // The person becomes the host if the other is a bot. Between two people it is the one the
        // loop has reached.
        Player& host = player.isBot ? *other : player;
        Player& guest = player.isBot ? player : *other;
        // The stage is handed over as a plain number, because open clears the host's wish, and
        // that may be the one read here.
        open(host, true, *player.wishedStage);
        enter(guest, host.room);
    }
}

// ---- the way of a room

void RoomServer::start(Room& room)
{
    room.stage = Stage::LOADING;
    // Loading is limited from this moment, not from a player's last message.
    room.startedAt = m_Network.now;
    tellAll(room, NLMessagePack(SYS_PLAYER_ROOM_START));
}

void RoomServer::startFight(Room& room)
{
    room.stage = Stage::FIGHTING;
    for (const auto& [index, member] : room.members) {
        // Must exist before SYS_GAME_START goes out, since datagrams are matched only to players
        // with a session. The callback may hold the player, who owns the session.
        member->session =
            std::make_unique<KcpSession>(uint32_t(member->senderId), [member = member](std::string datagram) {
                // Until his first datagram has come there is no address. What is dropped here the
                // session sends again, as it gets no acknowledgement.
                if (member->actions) member->actions->send(std::move(datagram));
            });
    }
    tellAll(room, NLMessagePack(SYS_GAME_START));
}

void RoomServer::keepTime()
{
    constexpr double LONGEST_SILENCE = 20, LONGEST_LOADING = 60;
    for (Player& player : m_Players) {
        if (!player.control) continue;
        const Room* room = player.room ? &m_Rooms[player.room] : nullptr;
        // Loading games may be silent for longer.
        const bool isLoading = room && room->stage == Stage::LOADING && !player.isLoaded;
        // After 45 silent seconds a player who is still loading stays, as he has 60 from the
        // start. One who has reported that he is loaded is held to 20 again, counted from his last
        // message.
        if (m_Network.now - (isLoading ? room->startedAt : player.heardAt) >
            (isLoading ? LONGEST_LOADING : LONGEST_SILENCE))
            leave(player);
    }
    for (auto& [id, room] : m_Rooms) {
        if (room.stage == Stage::OPEN && room.isMatched && room.members.size() >= FEWEST && all(room, &Player::isReady))
            start(room);
        // A room that was started just above goes on from here in the same step.
        if (room.stage != Stage::LOADING) continue;
        // Looks only at those still there, so a player who leaves while loading does not hold up
        // the rest.
        if (all(room, &Player::isLoaded)) startFight(room);
    }
}

void RoomServer::leave(Player& player)
{
    // The missing control line is the mark of a player who has left; step removes him by it.
    player.control.reset();
    player.session.reset();
    player.actions.reset();
    player.wishedStage.reset();
    if (!player.room) return;
    const auto found = m_Rooms.find(std::exchange(player.room, 0));
    Room& room = found->second;
    // Before the others are told, so that the message goes only to those who remain. His index
    // stays readable for the comparison with the host below.
    room.members.erase(player.index);
    tellAll(room, NLMessagePack(SYS_PLAYER_LEAVE, player.index));
    // A bot never inherits a room, so a room without people has no heir and closes.
    const auto heir = std::find_if(room.members.begin(), room.members.end(),
                                   [](const auto& member) { return !member.second->isBot; });
    const bool wasHost = player.index == room.host;
    // The room closes with the player who invited the others.
    const bool isGivenUp = wasHost && room.stage == Stage::OPEN && !room.isMatched;
    if (heir == room.members.end() || isGivenUp) {
        for (const auto& [index, member] : room.members) {
            // People keep their control line and may look for another room, while bots are sent
            // away altogether.
            member->room = 0;
            if (member->isBot) member->control.reset();
        }
        m_Rooms.erase(found);
    } else if (wasHost) {
        room.host = heir->first;
        // Comes after SYS_PLAYER_LEAVE, so the members know already that the old host is gone.
        tellAll(room, NLMessagePack(PLAYER_BATTLE_HOST_TRANSFER, 0, room.host));
    }
}

void RoomServer::cutOff(int playerIndex)
{
    // Indices are counted within a room, so this takes the player with that index out of each
    // room.
    for (Player& player : m_Players)
        if (player.control && player.room && player.index == playerIndex) leave(player);
}
