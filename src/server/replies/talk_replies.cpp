/*
 * Carries what people write in the world chat, in a guild and to a friend, and speaks for the
 * neighbours. Public chats are rows of text columns in the order of CHAT, and the code reaches
 * into them by index: 0 is the sender, 4 the rank, 5 the time, 6 the words. Nothing runs in the
 * background: the neighbours' lines are made up when somebody asks for messages, as if they had
 * been said since the last line. Private talks lie in the account of each player who takes part,
 * and tell sorts them by sender for the reply.
 */
#include "engine/data/date.h"
#include "game/core/config/game_config.h"
#include "game/core/util/util.h"
#include "server/replies/replies.h"
#include "server/world/guild_life.h"

// World chat, guild chat and private messages.

// ---- for many

static const char* const CHAT = "FriendCode Nickname VipLevel FaceIconId GuildRank Time Msg CoopRoomId";
using Chat = std::vector<std::vector<std::string>>;

// chatter knows this line by its address, not by its text, so the list below holds the constant
// itself. A copy of the words would be posted without a code.
static const char* const INVITATION = "新来的船长，填我的邀请码，两边都有礼物："; // followed by the code
static const char* const SMALL_TALK[] = {"有人一起打联机吗？差一个。",
                                         "今晚灯廊没什么风，好跑。",
                                         "盐漠那一关，带剪系进去省力。",
                                         "谁见过我的扳手？红柄的。",
                                         "要塞第七波，第三次了。明天再说。",
                                         "奥鲁码头的面馆又开门了。",
                                         "刚给纸鹭升了一星，跑得像没重量一样。",
                                         "竞技场前十的都不睡觉吗？",
                                         "默潮又关了两盏灯，我去点回来。",
                                         "公会还收人，晚上都在。",
                                         "先升等级，再升星。别问我怎么知道的。",
                                         "雪线上信号不好，刚才那句没听见。",
                                         "谁借我一台岩系的？打完就还。",
                                         "体力满了，人困了。",
                                         INVITATION};
static const char* const INVITATION_IN_ENGLISH = "New here! Take my invite code, and we both get a gift: ";
static const char* const SMALL_TALK_IN_ENGLISH[] = {"One seat left for co-op tonight.",
                                                    "Paper wraps rock, and I keep forgetting.",
                                                    "Lantern four is lit again. You're welcome.",
                                                    "My pilot asked for a day off. I said, which day?",
                                                    "Salt desert first, then soup.",
                                                    "Whoever sent the parcel: thank you!",
                                                    "Anyone up for the fortress?",
                                                    "Third school, third opinion.",
                                                    "The noodle bar at Oru is open again.",
                                                    "Levels first, then stars. Don't ask how I know.",
                                                    "Full of energy and half asleep.",
                                                    "Has anyone seen my wrench? Red handle.",
                                                    INVITATION_IN_ENGLISH};
static const char* const ANSWERS[] = {"哈哈，同意。",       "灯下见。",         "刚到，说到哪了？",
                                      "好主意，算我一个。", "这话我记下来了。", "欢迎欢迎，随便坐。"};
static const char* const ANSWERS_IN_ENGLISH[] = {"Well said!", "Count me in.", "Hear, hear!",
                                                 "See you under the lamp."};

// The length comes from the array's type, so the index stays in range however the lists grow or
// shrink.
template<size_t N>
static const char* anyOf(const char* const (&words)[N], size_t dice)
{
    return words[dice % N];
}

// Adds what neighbours have said since the last line. They answer a player, but not when two players talk in turn.
static void chatter(const Realm& realm, Chat& chat, const std::vector<int>& speakers)
{
    constexpr double LONGEST = 900, ANSWER = 6; // seconds
    const auto isPlayer = [&](size_t back) {
        // Counts lines from the end, 1 being the last. A line that doesn't exist is nobody's, so a
        // player who opens the chat still gets an answer.
        return chat.size() >= back && !realm.neighbour(std::stoi(chat[chat.size() - back][0]));
    };
    // The written time is taken as eight hours ahead of UTC; taking them off makes it comparable
    // with realm.now().
    double last = chat.empty() ? 0 : Date::parse(chat.back()[5], Date()).toUnix() - 8 * 3600;
    // After a long silence just the last 900 seconds are filled, not the whole gap.
    if (std::abs(realm.now() - last) > LONGEST) last = realm.now() - LONGEST; // or the clock was set back
    while (!speakers.empty()) {
        // The choice follows from the time of the previous line alone. If the next line is not due
        // yet, a later call with the same last line comes to the same speaker and words.
        const size_t dice = size_t(last) * 2654435761u >> 7;
        const bool isAnswer = isPlayer(1) && !isPlayer(2);
        // An answer comes after 6 seconds, other talk after 40 to 89.
        last += isAnswer ? ANSWER : 40 + double(dice % 50);
        if (last > realm.now()) return;
        const Person who = *realm.person(speakers[dice % speakers.size()]);
        // A name that begins with an ASCII letter has a positive first byte, while the UTF-8 bytes
        // of a Chinese one are negative where char is signed. The neighbour then speaks the
        // language of the name.
        const bool isEnglish = who.name[0] > 0;
        const char* const thought =
            isEnglish  ? isAnswer ? anyOf(ANSWERS_IN_ENGLISH, dice / 7) : anyOf(SMALL_TALK_IN_ENGLISH, dice / 7)
             : isAnswer ? anyOf(ANSWERS, dice / 7)
                       : anyOf(SMALL_TALK, dice / 7);
        std::string words = Util::AsPrinted(thought);
        const auto isTheSame = [&](const auto& line) { return line[6].starts_with(words); };
        // Nobody repeats one of the last five lines. The time has already moved on, so the next
        // round rolls another speaker and thought, and the loop still comes to its end. The min
        // keeps a short chat from being read before its beginning.
        if (std::any_of(chat.end() - ptrdiff_t(std::min<size_t>(chat.size(), 5)), chat.end(), isTheSame)) continue;
        // Added after the comparison above, so that two invitations count as the same line even
        // though their codes differ.
        if (thought == INVITATION || thought == INVITATION_IN_ENGLISH) words += Realm::inviteCodeOf(who.friendCode);
        addLine(chat, chatLine(realm, nullptr, who.friendCode, words, last));
    }
}

// The message, checked as the game does it: a letter counts once, a Chinese character twice.
static std::string wordsOf(Turn& turn)
{
    constexpr int LONGEST = GameConfig::MESSAGE_MAX_LENGTH;
    const std::string message = turn.shownText("Message", LONGEST);
    std::string words;
    // The function returns the counted length and fills words with what is valid. That copy just
    // shows whether anything is left; the message itself is returned.
    refuseUnless(Util::GetValidMessageStr(message, LONGEST, words) <= LONGEST && !words.empty());
    return message;
}

static std::vector<std::string> lineOf(Turn& turn, const Guild* guild, const std::string& words)
{
    return chatLine(turn.realm, guild, turn.me.own("FriendCode"), words, turn.realm.now(), turn.number("CoopRoomId"));
}

// Replies with the new line only: the game shows the first line and asks for the others by itself.
static Json worldMessage(Turn& turn)
{
    // Checked before paying, so a message that is refused costs no speaker.
    const std::string words = wordsOf(turn);
    turn.me.pay({"ITEM", GameConfig::WORLD_SPEAKER_ITEMID, 1});
    addLine(turn.realm.chat, lineOf(turn, nullptr, words));
    return object({{"WorldMessage", table(CHAT, {turn.realm.chat.back()})}});
}

static Json worldMessages(Turn& turn)
{
    std::vector<int> speakers;
    for (const Neighbour& neighbour : turn.realm.neighbours()) speakers.push_back(neighbour.friendCode);
    // Fills the time since the last line before replying, with all neighbours as possible
    // speakers.
    chatter(turn.realm, turn.realm.chat, speakers);
    return object({{"WorldMessage", table(CHAT, turn.realm.chat)}});
}

static Json sendGuildMessage(Turn& turn)
{
    Guild* guild = turn.realm.guildOf(turn.me);
    refuseUnless(guild, Refusal::NO_GUILD);
    addLine(guild->chat, lineOf(turn, guild, wordsOf(turn)));
    return object({{"GuildMessage", table(CHAT, {guild->chat.back()})}});
}

static Json guildMessages(Turn& turn)
{
    liveOn(turn.realm); // lets the neighbours talk first
    Guild* guild = turn.realm.guildOf(turn.me);
    // Without a guild the reply is an empty table and not a refusal as in sendGuildMessage.
    if (!guild) return object({{"GuildMessage", table(CHAT, {})}});
    for (auto& line : guild->chat)
        if (const auto member = guild->members.find(std::stoi(line[0])); member != guild->members.end())
            line[4] = std::to_string(member->second);
    return object({{"GuildMessage", table(CHAT, guild->chat)}});
}

// ---- between two. Each keeps the talk by the other one, as rows of sender, time and words.

static std::vector<Json>& talkOf(Account& account, int other)
{
    // The list is made empty at the first access, so callers needn't ask whether the two have ever
    // talked.
    return account.histories["Talk " + std::to_string(other)];
}

static void write(Turn& turn, int from, int to, const std::string& words)
{
    const Json line = list({from, turn.realm.date(), words});
    // Writes the same line into the account of either side, filed under the other one's code. A
    // neighbour has no account, so such a talk lies with the player alone.
    for (const auto& [keeper, other] : {std::pair(from, to), std::pair(to, from)})
        if (Account* account = turn.realm.playerWith(keeper)) addLine(talkOf(*account, other), line);
}

// Adds the messages of both, the player's first.
static void tell(Turn& turn, int other, Json& rows)
{
    const int mine = turn.me.own("FriendCode");
    // Goes through the talk twice, once for each sender, and keeps the order of time within each.
    // A side that has said nothing gets no row.
    for (const auto& [from, to] : {std::pair(mine, other), std::pair(other, mine)}) {
        std::vector<std::vector<std::string>> lines;
        for (const Json& line : talkOf(turn.me, other))
            if (line[0].as<int>() == from) lines.push_back({line[1].text(), line[2].text()});
        if (!lines.empty())
            rows.append(list({std::to_string(from), std::to_string(to), table("Time Msg", lines).write()}));
    }
}

// The first row names the columns; tell adds the data below it.
static Json letters() { return list({list({"OwnerFriendCode", "TargetFriendCode", "MessageArray"})}); }

static Json friendMessages(Turn& turn)
{
    const int mine = turn.me.own("FriendCode");
    const std::string GREETINGS[] = {words("晚上一起飞？", "Fly with me tonight?"),
                                     words("你的机甲借我用了一下，赢了！", "Borrowed your Tarvex and won!"),
                                     words("新船不错。", "Nice ship you have there.")};
    Json rows = letters();
    size_t greeted = 0;
    for (const auto& [code, bond] : turn.me.others) {
        if (bond != Account::Bond::FRIEND) continue;
        // Counts neighbours among the friends, whether they greet now or did so earlier. So the
        // first three by friend code each get a line of their own, and a fourth stays silent.
        const bool greets = greeted < std::size(GREETINGS) && turn.realm.neighbour(code);
        // Just an empty talk gets a greeting, so asking again doesn't repeat it.
        if (greets && talkOf(turn.me, code).empty()) write(turn, code, mine, Util::AsPrinted(GREETINGS[greeted]));
        greeted += greets;
        tell(turn, code, rows);
    }
    return object({{"PlayerFriendMessage", rows}});
}

// Neighbours answer at once, since the game does not poll for private messages.
static Json sendFriendMessage(Turn& turn)
{
    const int mine = turn.me.own("FriendCode"), other = turn.number("TargetFriendCode");
    const auto bond = turn.me.others.find(other);
    // Requests that are still open don't count: both a stranger and somebody merely asked are
    // refused.
    refuseUnless(bond != turn.me.others.end() && bond->second == Account::Bond::FRIEND, Refusal::NO_SUCH_PLAYER);
    write(turn, mine, other, wordsOf(turn));
    const std::string REPLIES[] = {words("好，灯下见。", "See you under the lamp."),
                                   words("等我换个机师，马上来。", "Let me swap pilots, and I'm there."),
                                   words("哈哈，就这么办。", "Ha! Let's do that."),
                                   words("今天手气不错，走！", "I feel lucky today. Come on!"),
                                   words("收到。路上小心。", "Got it. Fly safe.")};
    if (turn.realm.neighbour(other))
        write(turn, other, mine,
              Util::AsPrinted(REPLIES[(size_t(other) + talkOf(turn.me, other).size() / 2) % std::size(REPLIES)]));
    Json rows = letters();
    // Sends the whole talk with this friend, the new lines included, but not those with others.
    tell(turn, other, rows);
    return object({{"PlayerFriendMessage", rows}});
}

// The two BackgroundRequest entries are where the neighbours' public talk moves on; sending a
// message doesn't make them speak.
const Replies TALK_REPLIES{
    {"Community SendWorldMessage", worldMessage},   {"BackgroundRequest GetWorldMessage", worldMessages},
    {"Guild SendGuildMessage", sendGuildMessage},   {"BackgroundRequest GetGuildMessage", guildMessages},
    {"Community GetFriendMessage", friendMessages}, {"Community SendFriendMessage", sendFriendMessage},
};
