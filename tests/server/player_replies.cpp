/*
 * Answers the player's own requests: profile, upgrades, parties, missions, friends, chat, mail and
 * the regular polling. PLAYER_REPLIES ties request names to handlers, some of them made by
 * setOwn(), upgrade() and mission(), which return a handler fitted to one column or table. What
 * belongs to the player is read and written through turn.me, what is shared, such as neighbours
 * and chat, through turn.realm, and the game's own tables come from StaticResManager. A handler
 * refuses by throwing Refusal, so the checks stand before the changes. What give() returns goes
 * into the reply as the list of things received.
 */
#include "game/tables/gift_info.h"
#include "game/tables/mission_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "replies.h"

// ---- the player

static Reply setOwn(const char* name)
{
    // The same name is the field of the request and the column of the record. The handler keeps
    // only the pointer, so the name must be a literal or something else that lasts as long as the
    // table of replies.
    return [=](Turn& turn) {
        turn.me.record("PlayerInfo").set(name, turn.text(name));
        return object();
    };
}

static Json changeFace(Turn& turn)
{
    // setOwn() makes the handler and it is called on the spot; its empty reply is dropped for the
    // one below.
    setOwn("FaceIconId")(turn);
    return object({{"PlayerInfo", object({{"FaceIconId", turn.number("FaceIconId")}})}});
}

static Json markTutorial(Turn& turn)
{
    // mark() refuses a step that is marked already. Swallowing that here lets the game repeat a
    // step and still get its normal answer.
    try {
        turn.me.mark(1, "RecordFlag", turn.number("StepId"));
    } catch (const Refusal&) { // a step may be passed twice
    }
    return object();
}

static Json keycode(Turn& turn)
{
    if (turn.text("Keycode") != "LANTERN") throw Refusal{540};
    // Marked before the gift is given: if mark() refuses, the throw skips give() and the code pays
    // out nothing more.
    turn.me.mark(30, "RewardedFlag", 1);
    return object({{"Resources", turn.me.give({{"PIBOCOIN", 0, 200}, {"ITEM", 3033, 1}})}});
}

static Json inviteCodeReward(Turn& turn)
{
    const auto* goal = StaticResManager::GetInfoByID<InviteCodeInfo>(turn.number("InviteCodeInfoId"));
    if (!goal) throw Refusal{541};
    // As with the keycode, the mark comes first. It is made under the goal's own Id, so each goal
    // is counted apart.
    turn.me.mark(29, "RewardedFlag", goal->Id);
    return object({{"Resources", turn.me.give(giftsOf(goal->rewardItemArray))}});
}

// ---- upgrades: the costs are those of the tables, where the server looks closely

static Json raise(Turn& turn, const char* table, const char* key, const std::string& column)
{
    // The one way by which upgrade() raises a column, be it a level, a skill or a gem. Only
    // "Level" costs cash here.
    Row& row = turn.me.row(table, turn.number(key));
    const int from = turn.number("FromValue"), to = turn.number("ToValue");
    // FromValue must be what the row holds now, which stops a repeated request: after 3 to 5 has
    // gone through, the same request finds 5 and gets 550. A step down or to the same value is
    // refused too.
    if (row.number(column) != from || to <= from) throw Refusal{550};
    if (column == "Level") {
        int cost = 0;
        const auto* unit = StaticResManager::GetInfoByID<CharInfo>(turn.number(key));
        // Each level is paid for by the level it starts from, so the target's own cost isn't
        // counted. Where the id has no CharInfo, 3 to 5 costs 300 + 400 = 700.
        for (int level = from; level < to; ++level) cost += unit ? unit->GetLevelUpCashCost(level) : 100 * level;
        // Paid before the row is written, so a throw from pay() leaves the level as it was.
        turn.me.pay("Cash", cost);
    }
    row.set(column, to);
    return object({{"ExchangeGain", 0}, {"MaxLevelGain", 1}});
}

// "unlock", "exchangeSkillPoint", "equipCaptain", or "upgrade" and the column.
static Reply upgrade(const char* table, const char* key, const char* kind)
{
    // One handler serves units, pilots, ships and captains; the table, the key and the kind of
    // gift are captured when PLAYER_REPLIES is built.
    return [=](Turn& turn) {
        // Unlocking is a gift of one piece of this kind, so the new row is left to give().
        if (turn.method == "unlock") {
            turn.me.give({{kind, turn.number(key), 1}});
            return object();
        }
        if (turn.method == "exchangeSkillPoint") {
            // One shard makes one of item 3074: the count leaves the row and the same count comes
            // back as a gift.
            turn.me.row(table, turn.number(key)).add("ShardCount", -turn.number("ExchangeCount"));
            turn.me.give({{"ITEM", 3074, turn.number("ExchangeCount")}});
            return object({{"ExchangeGain", turn.number("ExchangeCount")}});
        }
        if (turn.method == "equipCaptain") {
            turn.me.row(table, turn.number(key)).set("EquippedShipCaptainInfoId", turn.number("ShipCaptainInfoId"));
            return object();
        }
        // GemType is an index into this list, so the order matters.
        static const char* const GEMS[] = {"GemLevelHp",     "GemLevelLuk",   "GemLevelPhyAtk",
                                           "GemLevelPhyDef", "GemLevelSpAtk", "GemLevelSpDef"};
        // The request counts skill slots from 0, the columns from 1: SkillSlot 0 with
        // upgradeSkillLevel ends as SkillLevel1.
        const std::string slot = std::to_string(turn.number("SkillSlot") + 1);
        // Cuts off "upgrade", seven letters: upgradeLevel becomes Level. The rest has to be a
        // column's name, apart from the gem and skill cases below.
        std::string column = turn.method.substr(7);
        // The name of the method doesn't tell which gem is meant, GemType does. The clamp keeps
        // the index inside the list, so 9 is taken as 5, GemLevelSpDef.
        if (column.ends_with("GemLevel")) column = GEMS[std::clamp(turn.number("GemType"), 0, 5)];
        if (column == "SkillLevel" || column == "SkillMaxLevel") column += slot;
        return raise(turn, table, key, column);
    };
}

static Json upgradeGems(Turn& turn)
{
    Row& unit = turn.me.row("PlayerUnitInfo", turn.number("CharInfoId"));
    // All six gems in one request, each column beside the field that asks for it. The max means
    // that a gem never goes down: at 4 a wish of 2 leaves 4, a wish of 6 makes it 6.
    for (const auto& [column, wish] :
         std::initializer_list<std::pair<const char*, const char*>>{{"GemLevelHp", "HpToValue"},
                                                                    {"GemLevelLuk", "LukToValue"},
                                                                    {"GemLevelPhyAtk", "AtkToValue"},
                                                                    {"GemLevelPhyDef", "DefToValue"},
                                                                    {"GemLevelSpAtk", "SpAtkToValue"},
                                                                    {"GemLevelSpDef", "SpDefToValue"}})
        unit.set(column, std::max(unit.number(column), turn.number(wish)));
    return object({{"ExchangeGain", 0}});
}

// ---- parties

static Json setParty(Turn& turn)
{
    Row& party = turn.me.row("PlayerPartyInfo", turn.number("PartyGroupId"));
    // Three seats times two kinds make six columns, LeaderCharInfoId to MemberTwoPilotInfoId. The
    // request uses the same names, so one string serves for both.
    for (const char* seat : {"Leader", "MemberOne", "MemberTwo"})
        for (const char* who : {"CharInfoId", "PilotInfoId"})
            party.set(std::string(seat) + who, turn.number((std::string(seat) + who).c_str()));
    return object({{"Result", "Ok"}});
}

static Json switchParty(Turn& turn)
{
    setOwn("PartyGroupId")(turn);
    return object({{"Result", "Ok"}});
}

// ---- missions

template<class Info>
static Reply mission(const char* table)
{
    // Info is the static table to look in and the argument is the player's table for it, so the
    // two must belong together.
    return [=](Turn& turn) {
        const auto* info = StaticResManager::GetInfoByID<Info>(turn.number("MissionId"));
        if (!info) throw Refusal{542};
        Row& mission = turn.me.row(table, info->InfoId());
        // A mission pays once: a second request finds Rewarded set and gets 502. The flag is set
        // before the gift is given.
        if (mission.number("Rewarded")) throw Refusal{502};
        mission.set("Rewarded", 1);
        return object({{"Resources", turn.me.give(giftsOf(info->rewardItemArray))}});
    };
}

static Json mainMission(Turn& turn)
{
    const auto* info = StaticResManager::GetInfoByID<MainMissionInfo>(turn.number("MissionGroupId"));
    // As an unsigned number a negative progress becomes huge, so the single comparison with the
    // size below refuses it as well.
    const size_t step = size_t(turn.number("FinishProgress"));
    if (!info || step >= info->subMissionInfo.size()) throw Refusal{542};
    // FinishProgress counts from 0 and Progress holds the number of steps done: finishing step 0
    // stores 1.
    turn.me.row("PlayerMainMissionInfo", info->missionGroupId).set("Progress", int(step) + 1);
    // giftsOf() takes a list, so the one reward of the step is wrapped in a vector.
    return object({{"Resources", turn.me.give(giftsOf(std::vector{info->subMissionInfo[step].rewardItem}))}});
}

// ---- friends, chat, mail

static Json friends(Turn& turn)
{
    Json some = Json::array();
    // Looked up for every method but needed only by some. A null target is no refusal yet, since
    // the lists and RemoveFriendRequestAll are answered first.
    const Neighbour* target = turn.realm.neighbour(turn.number("TargetFriendCode"));
    // The neighbours are split by friend code: those divisible by 4 are recommended, the rest are
    // friends already. So 200004 is in one list and 200001 in the other, and none is in both.
    if (turn.method == "GetFriendList" || turn.method == "GetRecommandList")
        for (const Neighbour& neighbour : turn.realm.neighbours())
            if ((neighbour.friendCode % 4 == 0) == (turn.method == "GetRecommandList"))
                some.append(turn.realm.profile(neighbour));
    if (turn.method == "GetRecommandList") return object({{"PlayerFriendRecommandInfo", some}});
    if (turn.method == "GetFriendList") return object({{"PlayerFriendInfo", some}});
    if (turn.method == "RemoveFriendRequestAll") return object();
    // From here on each method concerns one neighbour. Those not named below, such as a removal,
    // get an empty reply if the neighbour exists.
    if (!target) throw Refusal{535};
    if (turn.method == "SearchFriend") return object({{"PlayerFriendSearchInfo", list({turn.realm.profile(*target)})}});
    if (turn.method == "AcceptFriendRequest")
        return object({{"PlayerFriendInfo", list({turn.realm.profile(*target)})}});
    return object();
}

// The columns of each chat table sent from here. chatLine() fills them by position, so a new
// column needs a new field there in the same place.
static const char* const CHAT = "FriendCode Nickname VipLevel FaceIconId GuildRank Time Msg CoopRoomId";

static std::vector<std::string> chatLine(Turn& turn)
{
    return {std::to_string(turn.me.own("FriendCode")),
            turn.me.record("PlayerInfo").text("Nickname"),
            "8",
            "1001",
            "0",
            turn.realm.date(),
            turn.text("Message"),
            std::to_string(turn.number("CoopRoomId"))};
}

static Json worldMessage(Turn& turn)
{
    // The log belongs to the realm, so all players read the same one, and the reply holds all of
    // it with the new line last.
    turn.realm.chat.push_back(chatLine(turn));
    return object({{"WorldMessage", table(CHAT, turn.realm.chat)}});
}

static Json guildMessage(Turn& turn)
{
    Guild* guild = turn.realm.guildOf(turn.me);
    // Sending and polling share this handler. Only a request that has a Message adds a line, so
    // GetGuildMessage just reads. Without a guild the table is empty and nothing is refused.
    if (guild && turn.data["Message"]) guild->chat.push_back(chatLine(turn));
    return object({{"GuildMessage", table(CHAT, guild ? guild->chat : std::vector<std::vector<std::string>>())}});
}

static Json friendMessages(Turn& turn)
{
    // MessageArray is a table inside a table: the inner one is written out as text first, because
    // a row holds only strings.
    std::vector<std::vector<std::string>> rows{{"200002", std::to_string(turn.me.own("FriendCode")),
                                                table("Time Msg", {{turn.realm.date(-1), "晚上一起飞？"}}).write()}};
    // A message just sent comes back as a row that has the player as owner and the friend as
    // target, the reverse of the row above.
    if (turn.data["Message"])
        rows.push_back({std::to_string(turn.me.own("FriendCode")), turn.text("TargetFriendCode"),
                        table("Time Msg", {{turn.realm.date(), turn.text("Message")}}).write()});
    return object({{"PlayerFriendMessage", table("OwnerFriendCode TargetFriendCode MessageArray", rows)}});
}

static Json mails(Turn& turn)
{
    std::vector<std::vector<std::string>> rows;
    // LastMailId 0 asks for all mails, any other value for the older ones only: with 20 the ids
    // below 20 are sent and 20 itself is not.
    for (const auto& [id, mail] : turn.me.rows("PlayerMailInfo"))
        if (turn.number("LastMailId") == 0 || id < turn.number("LastMailId"))
            rows.push_back({std::to_string(id), "0", mail.text("DescContent"), mail.text("ResourceType"), "0",
                            mail.text("Qty"), "0", "0", "0", mail.text("CreateOn")});
    return object({{"PlayerMailInfo",
                    table("Id DescNameId DescContent ResourceType ResourceId Qty Level Star Quality CreateOn", rows)}});
}

static Json takeMails(Turn& turn)
{
    std::vector<std::vector<std::string>> taken;
    std::vector<Gift> gifts;
    for (int id : turn.numbers("MailIdList")) {
        const Row* mail = turn.me.find("PlayerMailInfo", id);
        // An id that is unknown, or already taken earlier in the same list, is passed over, so
        // each mail pays once and the rest of the list still goes through.
        if (!mail) continue;
        taken.push_back({std::to_string(id)});
        // Read before the row is removed, since mail points into that row and must not be used
        // afterwards.
        gifts.push_back({mail->text("ResourceType"), mail->number("ResourceId"), mail->number("Qty")});
        turn.me.remove("PlayerMailInfo", id);
    }
    return object({{"ConsumeMail", table("MailId", taken)}, {"ConsumeItem", turn.me.give(gifts)}});
}

// ---- what the game asks again and again

static Json announcements(Turn& turn)
{
    return object({{"AdHocAnnouncement", table("MsgType PlayerName MsgPara MsgParaExtra",
                                               {{"1", turn.realm.neighbours()[0].name, "1010", "0"}})},
                   {"UrgentAnnouncement", list({"维修将在三点开始。"})}});
}

static Json mailOverview(Turn& turn)
{
    const auto& mails = turn.me.rows("PlayerMailInfo");
    // The rows are ordered by id, so rbegin() is the newest mail. On an empty map it can't be
    // read, hence the 0.
    return object({{"LastMailId", mails.empty() ? 0 : mails.rbegin()->first}, {"MailCount", int(mails.size())}});
}

// A key with "*" stands for a whole group, and its handler tells the methods apart by turn.method.
// upgradeGemOnce has an entry of its own, because it sets six columns where upgrade() sets one.
const Replies PLAYER_REPLIES{
    {"PlayerDetail changeName", setOwn("Nickname")},
    {"PlayerDetail changeFaceIcon", changeFace},
    {"PlayerDetail changeHelper", setOwn("HelperId")},
    {"PlayerDetail markTutorialPass", markTutorial},
    {"PlayerDetail bindInviteCode",
     [](Turn& turn) {
         turn.me.record("PlayerInfo").set("BindedInviteCode", turn.text("BindInviteCode"));
         return object({{"Resources", turn.me.give({{"PIBOCOIN", 0, 50}})}});
     }},
    {"PlayerDetail loadInviteCodeDetail",
     [](Turn&) {
         return object({{"Records", lines("Id CurValue", {"1 12", "2 3"})}});
     }},
    {"PlayerDetail rewardInviteCode", inviteCodeReward},
    {"Keycode useKeycode", keycode},
    {"UpgradeUnit *", upgrade("PlayerUnitInfo", "CharInfoId", "CHAR")},
    {"UpgradeUnit upgradeGemOnce", upgradeGems},
    {"UpgradePilot *", upgrade("PlayerPilotInfo", "PilotInfoId", "PILOT")},
    {"UpgradeShip *", upgrade("PlayerShipInfo", "ShipInfoId", "SHIP")},
    {"UpgradeShipCaptain *", upgrade("PlayerShipCaptainInfo", "ShipCaptainInfoId", "SHIP_CAPTAIN")},
    {"PartyGroup setPartyGroup", setParty},
    {"PartyGroup switchPartyGroup", switchParty},
    {"Mission finishDailyMission", mission<DailyMissionInfo>("PlayerDailyMissionInfo")},
    {"Mission finishNewbieDailyMission", mission<NewbieDailyMissionInfo>("PlayerNewbieDailyMissionInfo")},
    {"Mission finishMainMission", mainMission},
    {"Friend *", friends},
    {"Community GetFriendMessage", friendMessages},
    {"Community SendFriendMessage", friendMessages},
    {"Community SendWorldMessage", worldMessage},
    {"Guild SendGuildMessage", guildMessage},
    {"Mail GetMailBoxDetail", mails},
    {"Mail ConsumeMail", takeMails},
    {"BackgroundRequest GetAnnouncement", announcements},
    {"BackgroundRequest GetMailOverview", mailOverview},
    {"BackgroundRequest GetWorldMessage",
     [](Turn& turn) {
         // The same log that worldMessage() sends, but without adding a line.
         return object({{"WorldMessage", table(CHAT, turn.realm.chat)}});
     }},
    {"BackgroundRequest GetGuildMessage", guildMessage},
};
