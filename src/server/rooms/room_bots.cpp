/*
 * Fills rooms in which a person waits with bots, and plays the part of each bot from its arrival
 * to its leaving. A step first decides whether another bot is due, then lets each bot answer what
 * its RoomGuest has heard, and last drops those whose line is closed. What a bot does next hangs
 * on moments stored in it and compared with m_Now, which step advances. The server's rooms and
 * players are only read here; bots change them through messages, as other players do.
 */
#include "server/rooms/room_bots.h"

#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_unit_info.h"
#include "game/account/roster/passive_modifiers.h"
#include "game/tables/units/safe_mod_vector.h"
#include "server/world/realm.h"
#include "server/world/teams.h"

using enum NLHandlerType;

// The fighter keeps a reference to the room of the same Bot, so a Bot must stay where it was
// built. The list constructs it in place and never moves it.
struct RoomBots::Bot {
    Bot(RoomServer& rooms, const Neighbour& neighbour) : neighbour(neighbour), room(rooms, true) {}
    bool bringsMachineLike(const NLPlayerInfo& other);

    // Points into the list of the Realm, which must outlive the bot. somebodyLike compares this
    // address to see who is here already.
    const Neighbour& neighbour;
    NetUnitInfo unit;
    NetPilotInfo pilot;
    // Shared with the RoomGuest after introduce, so a later change to it shows in his next answer
    // to a SYNC_INFO.
    const std::shared_ptr<NLPlayerInfo> info = std::make_shared<NLPlayerInfo>();
    RoomGuest room;
    std::optional<int> wishedStage;
    int wishedRoom = 0;
    bool hasAsked = false;
    double readyAt = 0, loadedAt = 0, leavesAt = 0; // 0: not yet known
    std::optional<BotFighter> fighter;
};

RoomBots::RoomBots(RoomServer& rooms, const Realm& realm) : m_Rooms(rooms), m_Realm(realm) {}
RoomBots::~RoomBots() = default;

void RoomBots::step(double seconds)
{
    m_Now += seconds;
    comeWhereNeeded();
    for (Bot& bot : m_Bots) live(bot, seconds);
    // leave() only closes the line. Bots are erased here, after the loop, because live must not
    // remove the element that the loop stands on.
    m_Bots.remove_if([](const Bot& bot) { return bot.room.isGone(); });
}

// ---- who comes

void RoomBots::comeWhereNeeded()
{
    std::optional<int> battleStage;
    int roomId = 0;
    size_t coming = 0;
    // Bots that have no room yet. While there is one, no other is planned, which makes them come
    // one by one.
    for (const Bot& bot : m_Bots) coming += bot.room.room == 0;
    for (const RoomServer::Player& player : m_Rooms.players())
        if (player.wishedStage && !player.isBot) battleStage = player.wishedStage;
    for (const auto& [id, room] : m_Rooms.rooms()) {
        if (room.stage != RoomServer::Stage::OPEN || room.members.size() >= RoomServer::FEWEST) continue;
        // A matched room is reached by its stage, an invited one only by its number, so there the
        // stage is cleared, even if a waiting player has set it above.
        battleStage = room.isMatched ? std::optional(room.battleStage) : std::nullopt;
        roomId = id;
    }
    // Forgets the planned moment as soon as nobody needs a bot or one is on its way. The next need
    // draws a new delay: at 100 seconds, a matched player gets his bot between 103 and 109, an
    // invited room between 108 and 116.
    if (!areAllowed || (!battleStage && !roomId) || coming > 0) {
        m_NextAt = 0;
    } else if (m_NextAt == 0) {
        const bool isInvited = !battleStage; // a room with invited players; leaves time for friends
        m_NextAt = isInvited ? soon(8, 16) : soon(3, 9);
    } else if (m_Now >= m_NextAt) {
        m_NextAt = 0;
        come(battleStage, roomId);
    }
}

// Of a few random neighbours the one nearest to that level.
const Neighbour* RoomBots::somebodyLike(int level)
{
    const std::vector<Neighbour>& all = m_Realm.neighbours();
    const Neighbour* best = nullptr;
    for (int tries = 0; tries < 8; ++tries) {
        const Neighbour& one = all[size_t(random.whole(0, int(all.size())))];
        const bool isHere =
            std::any_of(m_Bots.begin(), m_Bots.end(), [&](const Bot& bot) { return &bot.neighbour == &one; });
        // The strict comparison keeps the first of two equally near ones. For level 10 and draws
        // of 14, 8 and 12, 8 replaces 14, and 12 does not replace 8.
        if (!isHere && (!best || std::abs(one.level - level) < std::abs(best->level - level))) best = &one;
    }
    // Null if each draw hit somebody who is here already.
    return best;
}

void RoomBots::come(std::optional<int> battleStage, int room)
{
    int level = 1;
    for (const RoomServer::Player& player : m_Rooms.players())
        if (!player.isBot && (player.wishedStage || player.room == room)) level = player.level;
    const Neighbour* neighbour = somebodyLike(level);
    // m_NextAt is 0 again by now, so the next step draws a new delay.
    if (!neighbour) return; // tries again later
    Bot& bot = m_Bots.emplace_back(m_Rooms, *neighbour);
    bot.wishedStage = battleStage;
    bot.wishedRoom = room;
    bot.leavesAt = soon(20, 40); // if no room is found by then
}

// ---- what they do there

static int hardestBlow(const NetUnitInfo& unit, const NetPilotInfo* pilot)
{
    // The pilot's modifiers go on top of the unit's own values; without a pilot the vector stays
    // empty. The stronger of the two kinds of attack counts.
    SafeModVector modifiers;
    if (pilot) pilot->postToModifierVector(unit.charInfo(), modifiers);
    UnitAttrib strength;
    strength.applyModifier(unit.GetUnitAttrib(), modifiers);
    return std::max(strength.phyAtk, strength.spAtk);
}

// Takes his machine at the highest level at which it strikes no harder than the other player's.
bool RoomBots::Bot::bringsMachineLike(const NLPlayerInfo& other)
{
    const auto theirs = other.GetUnitInfo();
    // He has shown no machine yet. Nothing is written to info, so live asks again in the next
    // step.
    if (!theirs) return false;
    const int most = hardestBlow(*theirs, other.GetPilotInfo().get());
    // A copy, because teamOf is given a whole Neighbour and only the level is to vary.
    Neighbour younger = neighbour;
    for (younger.level = 1; younger.level <= neighbour.level; ++younger.level) {
        const Team team = teamOf(younger, 1);
        if (team.fighters.empty()) return false;
        const Fighter& fighter = team.fighters[0];
        NetUnitInfo machine;
        machine.CharInfoId = fighter.unit;
        machine.Star = fighter.star;
        machine.Quality = fighter.quality;
        NetPilotInfo hands;
        hands.PilotInfoId = fighter.pilot;
        hands.Star = fighter.pilotStar;
        machine.Level = hands.Level = fighter.level;
        // Level 1 is taken even if it strikes harder, so that there is always something to bring.
        // Above that the first level that is too strong ends the search: with blows of 80, 100 and
        // 130 against 110, the machine of level 2 stays.
        if (younger.level > 1 && hardestBlow(machine, &hands) > most) break;
        unit = machine;
        pilot = hands;
    }
    info->playerName = neighbour.name;
    info->CopyFromUnitInfo(&unit);
    info->CopyFromPilotInfo(&pilot);
    return true;
}

// By the first player there; none until he has.
const NLPlayerInfo* RoomBots::shownBy(int room) const
{
    const auto found = m_Rooms.rooms().find(room);
    if (found == m_Rooms.rooms().end()) return nullptr;
    for (const auto& [index, member] : found->second.members)
        if (!member->isBot && member->shown) return &*member->shown;
    // Until somebody has shown his machine, live finds null here and the bot stays without one.
    return nullptr;
}

void RoomBots::live(Bot& bot, double seconds)
{
    for (const NLMessagePack& pack : bot.room.step(seconds)) {
        switch (pack.MsgType) {
        case SYS_PLAYER_ROOM_JOIN_ACK:
            // Para2 is the number of the room, and 0 means refused. The closed line gets the bot
            // removed at the end of this step.
            if (pack.Para2 < 1) return bot.room.leave();
            bot.leavesAt = 0;
            break;
        case SYS_PLAYER_ROOM_START: bot.loadedAt = soon(2, 7); break;
        // The new fighter also hears this very message, since it is passed on below the switch.
        case SYS_GAME_START: bot.fighter.emplace(bot.room, random, bot.unit, &bot.pilot); break;
        case SYS_GAME_END: bot.leavesAt = soon(4, 12); break;
        default: break;
        }
        if (bot.fighter) bot.fighter->hear(pack);
    }
    // True once for each moment: exchange returns the old time, which is not 0, and leaves 0
    // behind. A moment of 12.5 gives false at 12.4, true at 12.51 and false from then on.
    const auto isTime = [this](double& moment) { return moment > 0 && m_Now >= moment && std::exchange(moment, 0); };
    // Before it has given out a senderId, the server ignores requests like these, so the bot waits
    // for his and then asks a single time.
    if (bot.room.senderId && !std::exchange(bot.hasAsked, true))
        bot.room.say(bot.wishedStage ? NLMessagePack(SYS_PLAYER_ROOM_AUTO, bot.neighbour.level, *bot.wishedStage)
                                     : NLMessagePack(SYS_PLAYER_ROOM_JOIN, 0, bot.wishedRoom));
    // CharInfoId 0 means that the bot has not chosen a machine. It can choose only when a person
    // in the room has shown his, as that sets the limit.
    if (bot.room.room && bot.info->CharInfoId == 0)
        if (const NLPlayerInfo* host = shownBy(bot.room.room); host && bot.bringsMachineLike(*host)) {
            bot.room.introduce(bot.info);
            bot.readyAt = soon(1, 4);
        }
    if (isTime(bot.readyAt)) {
        // Both are needed: the message sets the flag in the server and tells those present, while
        // info tells those who ask later.
        bot.info->ready = true;
        bot.room.say(NLMessagePack(SYS_PLAYER_ROOM_READY, bot.room.index, 1));
    }
    if (isTime(bot.loadedAt)) bot.room.say(NLMessagePack(SYS_PLAYER_ROOM_LOADED));
    if (isTime(bot.leavesAt)) return bot.room.leave();
    if (bot.fighter) bot.fighter->step(seconds);
}
