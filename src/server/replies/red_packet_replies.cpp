/*
 * Lists, sends and opens red packets without keeping a record for each packet. The offer is worked
 * out anew for each request: the neighbours' packets from the day, the players' from the
 * SentPackets note of their accounts. Who has opened what stands in each account's PickedPackets
 * note, so pickRedPacket counts a packet's takers by reading the notes of all players. The notes
 * Packets and PacketDay together hold the day's count.
 */
#include "game/core/config/game_config.h"
#include "server/replies/replies.h"

// Red packets. Each neighbour gives one a day to everybody and, if he has a guild, one to that; the number tells whose
// it is. Packets of players are numbered from FROM_PLAYERS.

static constexpr int PACKET_SHARES = 5, FROM_PLAYERS = 1'000'000;

// The event's row decides. Too early and too late are separate refusals, so the game can tell the
// player which it is.
static void refuseUnlessPackets(Turn& turn)
{
    const Row event = rowOf(turn.realm.activities()["EventCenter"], "Id", 3);
    if (!turn.realm.hasCome(event.text("StartTime"))) throw Refusal{Refusal::PACKETS_NOT_YET};
    if (turn.realm.hasCome(event.text("EndTime"))) throw Refusal{Refusal::PACKETS_OVER};
}

// Returns the cells in the order of the column names in redPackets. pickRedPacket also reads cells
// 0, 1 and 9 by position, so a new cell in between would break both.
static std::vector<std::string> packetOf(Turn& turn, int playerId, int friendCode, bool isForGuild, int number)
{
    const Person from = turn.realm.person(friendCode).value_or(Person());
    const Guild* guild = from.guild ? &std::as_const(turn.realm).guilds.at(from.guild) : nullptr;
    // The rank is at least 1, even for somebody without a guild or not listed among its members.
    const int rank = guild && guild->members.contains(friendCode) ? std::max(guild->members.at(friendCode), 1) : 1;
    return {std::to_string(playerId),   from.name,
            std::to_string(from.face),  std::to_string(from.level),
            std::to_string(from.vip),   std::to_string(from.guild),
            guild ? guild->name : "",   std::to_string(rank),
            std::to_string(isForGuild), std::to_string(number)};
}

static std::vector<std::vector<std::string>> packets(Turn& turn, bool isForGuild)
{
    std::vector<std::vector<std::string>> all;
    // Runs from 1 to 999 and then starts over, so the numbers of neighbours' packets have at most
    // six digits.
    const int day = turn.realm.day() % 999 + 1;
    const Guild* own = turn.realm.guildOf(turn.me);
    const auto& neighbours = turn.realm.neighbours();
    for (int who = 0; who < int(neighbours.size()); ++who) {
        const Neighbour& from = neighbours[size_t(who)];
        if (isForGuild && (!own || from.guild != own->id)) continue;
        // On day 12 the third neighbour (who = 2) offers 12004 to everybody and 12005 to the
        // guild. With up to 500 neighbours, the days don't overlap and the highest number, 999999,
        // stays below FROM_PLAYERS.
        all.push_back(packetOf(turn, from.friendCode, from.friendCode, isForGuild, day * 1000 + 2 * who + isForGuild));
    }
    if (isForGuild) return all;
    // Pieces that are empty or no number become 0 and are passed over.
    for (const Account* from : turn.realm.players())
        for (const std::string& number : split(from->notes.text("SentPackets"), ","))
            if (const int packet = readNumber<int>(number).value_or(0))
                all.push_back(packetOf(turn, from->id, from->own("FriendCode"), false, packet));
    return all;
}

// The packets that a player has opened, the latest last: number, time, coins and sender.
static std::vector<std::vector<std::string>> pickedBy(const Account& account)
{
    std::vector<std::vector<std::string>> picked;
    // A line without exactly four parts is skipped, among them the empty piece after the last line
    // break.
    for (const std::string& one : split(account.notes.text("PickedPackets"), "\n"))
        if (const auto parts = split(one, "\t"); parts.size() == 4) picked.push_back(parts);
    return picked;
}

static int packetsToday(const Turn& turn)
{
    // Nothing resets the count at the start of a day; it just stops being valid. With a PacketDay
    // of 7 and a ResetCount of 8, the answer is 0 whatever Packets says.
    const bool isToday = turn.me.notes.number("PacketDay") == turn.me.about("PlayerDailyInfo").number("ResetCount");
    return isToday ? turn.me.notes.number("Packets") : 0;
}

static Json redPackets(Turn& turn)
{
    if (turn.method == "GetDayPickedCount") return object({{"Result", packetsToday(turn)}});
    if (turn.method == "SendRedPack") {
        refuseUnlessPackets(turn);
        turn.me.pay({"ITEM", GameConfig::RED_POCKET_ITEM_ID, 1});
        turn.me.notes.add("PacketsSent", 1);
        std::vector<std::string> sent = split(turn.me.notes.text("SentPackets"), ",");
        // The twelfth packet of player 7 gets 1000712. The last two digits start over after 99,
        // but the five that are kept still differ from each other.
        sent.push_back(std::to_string(FROM_PLAYERS + turn.me.id * 100 + turn.me.notes.number("PacketsSent") % 100));
        std::string kept; // the latest five
        // The test of the size keeps the unsigned subtraction from wrapping around. Of seven
        // numbers the loop starts at index 2, and the two oldest are no longer offered.
        for (size_t i = sent.size() > 5 ? sent.size() - 5 : 0; i < sent.size(); ++i)
            if (!sent[i].empty()) kept += (kept.empty() ? "" : ",") + sent[i];
        turn.me.notes.set("SentPackets", kept);
        return object();
    }
    if (turn.method == "GetPickedRecordList") {
        std::vector<std::vector<std::string>> rows;
        // Puts the stored order (number, time, coins, sender) into that of the columns; the
        // guild's name is not stored and stays empty.
        for (const auto& one : pickedBy(turn.me)) rows.push_back({one[3], "", one[2], one[0], one[1]});
        return object({{"Result", table("PlayerName GuildName Pibocoin RedPackId PickOn", rows)}});
    }
    // Every other method ends here and gets a list; only GetGuildRecordList gets that of the
    // guild.
    return object(
        {{"Result", table("PlayerId PlayerName FaceIconId Level VipLevel GuildId GuildName GuildRank GuildMode "
                          "RedPackId",
                          packets(turn, turn.method == "GetGuildRecordList"))}});
}

static Json pickRedPacket(Turn& turn)
{
    refuseUnlessPackets(turn);
    if (turn.me.own("Level") < GameConfig::GET_RED_POCKET_LEVEL_LIMIT) throw Refusal{Refusal::PACKET_LEVEL};
    const std::string number = turn.text("RedPackId");
    // Used twice: for the player's own picks and, further down, for those of everybody.
    const auto isIt = [&](const std::vector<std::string>& picked) { return picked[0] == number; };
    std::vector<std::vector<std::string>> picked = pickedBy(turn.me);
    if (std::ranges::any_of(picked, isIt)) throw Refusal{Refusal::PACKET_TAKEN};
    if (packetsToday(turn) >= GameConfig::GetRedPocketEventCount(turn.me.own("VipLevel")))
        throw Refusal{Refusal::PACKETS_SPENT};
    // Searching the offer anew means that a made-up or outdated number is refused, and a guild's
    // packet is found only by its members.
    const auto offered = packets(turn, turn.number("GuildMode") == 1);
    const auto packet = std::ranges::find_if(offered, [&](const auto& one) { return one[9] == number; });
    // Nobody can open a packet of his own.
    refuseUnless(packet != offered.end() && (*packet)[0] != std::to_string(turn.me.id));
    const auto takers = std::ranges::count_if(
        turn.realm.players(), [&](const Account* one) { return std::ranges::any_of(pickedBy(*one), isIt); });
    if (takers >= PACKET_SHARES) throw Refusal{Refusal::PACKET_EMPTY};

    const int coins = turn.realm.dice.whole(5, 21);
    picked.push_back({number, std::to_string(int64_t(turn.realm.now())), std::to_string(coins), (*packet)[1]});
    std::string kept;
    // Both the check for a second pick and the count of takers rely on these 40 entries. With a
    // shorter list, a packet still on offer could drop out and be opened again.
    for (size_t i = picked.size() > 40 ? picked.size() - 40 : 0; i < picked.size(); ++i)
        kept += picked[i][0] + "\t" + picked[i][1] + "\t" + picked[i][2] + "\t" + picked[i][3] + "\n";
    // Must be computed before PacketDay is written: packetsToday would otherwise take an old day's
    // count for today's.
    const int count = packetsToday(turn) + 1;
    turn.me.notes.set("PickedPackets", kept);
    turn.me.notes.set("Packets", count);
    turn.me.notes.set("PacketDay", turn.me.about("PlayerDailyInfo").number("ResetCount"));
    return object({{"Rewards", turn.me.give({{"PIBOCOIN", 0, coins}})}, {"PickCount", count}});
}

// redPackets would answer PickRedPack with a mere list, so the exact name has to win over the
// pattern.
const Replies RED_PACKET_REPLIES{
    {"RedPack *", redPackets},
    {"RedPack PickRedPack", pickRedPacket},
};
