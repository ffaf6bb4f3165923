/*
 * Answers the player's own requests: profile, codes, parties, missions, friends, chat and mail.
 * PLAYER_REPLIES at the end binds request names to handlers, which take a Turn, check it with
 * refuseUnless, change the account in turn.me or the shared turn.realm, and return Json for the
 * game. Handlers that give something mark it as taken first and then answer through won.
 * Friendships and chat reach beyond one account, so those handlers also write to other accounts,
 * guilds or the realm.
 */
#include "game/core/config/game_config.h"
#include "game/tables/gift_info.h"
#include "game/tables/mission_info.h"
#include "guild_life.h"
#include "replies.h"
#include "texts/PopupText.h"

// ---- the player

static Reply setOwn(const char* name)
{
    // The handler keeps only the pointer to the name, so the name has to outlive it; the callers
    // pass string literals. The same name serves as the request field and as the column of
    // PlayerInfo. Other handlers call the result at once, as in setOwn("Nickname")(turn), to store
    // a field before they answer in their own way.
    return [=](Turn& turn) {
        turn.me.record("PlayerInfo").set(name, turn.text(name));
        return object();
    };
}

static Json changeFace(Turn& turn)
{
    setOwn("FaceIconId")(turn);
    // The new face goes back in the answer, which the empty object from setOwn would not do.
    return object({{"PlayerInfo", object({{"FaceIconId", turn.number("FaceIconId")}})}});
}

static Json markTutorial(Turn& turn)
{
    try {
        // A refusal from mark is swallowed here, so repeating a step still gets the normal empty
        // answer instead of an error.
        turn.me.mark(1, "RecordFlag", turn.number("StepId"));
    } catch (const Refusal&) { // a step may be passed twice
    }
    return object();
}

// The first name was given at the sign-in.
static Json changeName(Turn& turn)
{
    // An empty name is refused before anything is paid, and the name is stored only after the
    // payment.
    refuseUnless(!turn.text("Nickname").empty());
    turn.me.pay({"PIBOCOIN", 0, GameConfig::CHANGE_NICKNAME_COST});
    return setOwn("Nickname")(turn);
}

static Json keycode(Turn& turn)
{
    refuseUnless(turn.text("Keycode") == "LANTERN", Refusal::NO_SUCH_CODE);
    // One note serves as the mark for the code: 0 means unused, and it becomes 1 before the gift
    // is given, so a second try ends here with CODE_USED.
    refuseUnless(turn.me.notes.number("Keycode") == 0, Refusal::CODE_USED);
    turn.me.notes.set("Keycode", 1);
    return won(turn, {{"PIBOCOIN", 0, 200}, {"ITEM", 3033, 1}});
}

// How far friends who came by the player's code have brought each goal.
static constexpr std::pair<int, int> INVITED[] = {{1, 2}, {2, 2}, {3, 1}, {4, 0}, {5, 3600}, {6, 3600}, {7, 3600}};

static Json inviteCodeReward(Turn& turn)
{
    const InviteCodeInfo& goal = infoOf<InviteCodeInfo>(turn, "InviteCodeInfoId");
    // The search compares only the first number of each pair. A goal that is not in INVITED gives
    // end, and the test for end must come first, as end must not be read. Goal 2 stands at 2, so
    // it passes while ReqValue1 is 2 or less; goal 4 stands at 0 and passes only if nothing is
    // required.
    const auto friends = std::ranges::find(INVITED, goal.Id, &std::pair<int, int>::first);
    refuseUnless(friends != std::end(INVITED) && friends->second >= goal.ReqValue1);
    // The mark comes before the reward, so if mark refuses, nothing is given.
    turn.me.mark(29, "RewardedFlag", goal.Id);
    return won(turn, giftsOf(goal.rewardItemArray));
}

static Json bindInviteCode(Turn& turn)
{
    // The text "0" stands for no code bound yet. Binding overwrites it, which is what refuses a
    // second reward of 50.
    refuseUnless(turn.me.about("PlayerInfo").text("BindedInviteCode") == "0", Refusal::TAKEN);
    refuseUnless(turn.text("BindInviteCode") != turn.me.about("PlayerInfo").text("InviteCode"));
    turn.me.record("PlayerInfo").set("BindedInviteCode", turn.text("BindInviteCode"));
    return won(turn, {{"PIBOCOIN", 0, 50}});
}

static Json invitedFriends(Turn&)
{
    std::vector<std::string> rows;
    for (const auto& [goal, value] : INVITED) rows.push_back(std::to_string(goal) + " " + std::to_string(value));
    return object({{"Records", lines("Id CurValue", rows)}});
}

// ---- parties

static Json setParty(Turn& turn)
{
    // The group is looked up with find first, so that a number the player has no party for is
    // refused before row is asked for it.
    refuseUnless(turn.me.find("PlayerPartyInfo", turn.number("PartyGroupId")));
    Row& party = turn.me.row("PlayerPartyInfo", turn.number("PartyGroupId"));
    // Seat and role are joined to six names, from LeaderCharInfoId to MemberTwoPilotInfoId. Each
    // is both the request field and the column, so the two must stay spelled alike.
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

// How far the player is; some missions look at himself.
static int countOf(Turn& turn, const Row& row, std::string_view kind)
{
    // The level and the sign-ins are kept elsewhere in the account, so CurCount of the mission's
    // row is not looked at for these two kinds.
    if (kind == "PLAYER_LEVEL") return turn.me.own("Level");
    if (kind == "LOGIN_BONUS") return turn.me.about("PlayerDailyInfo").number("ResetCount");
    return row.number("CurCount");
}

template<class Info>
static Reply mission(const char* table)
{
    // One body serves both mission tables; Info gives the static data and table names the player's
    // rows. The goal must be reached and Rewarded must still be 0, and setting it to 1 is what
    // keeps a reward from being taken twice.
    return [=](Turn& turn) {
        const Info& info = infoOf<Info>(turn, "MissionId");
        Row& mission = turn.me.row(table, info.InfoId());
        const std::string kind = nameOf(info.missionType);
        if (kind == "ENERGY_CHECK_IN") // breakfast is the second quarter of the day
            refuseUnless(turn.realm.clock().hour() / 6 == info.reqCount, PopupText::CANT_CLAIM_NOW);
        else
            refuseUnless(countOf(turn, mission, kind) >= info.reqCount);
        refuseUnless(mission.number("Rewarded") == 0, Refusal::TAKEN);
        mission.set("Rewarded", 1);
        if constexpr (requires { info.missionResetType; }) { // only what is asked every day counts for the boxes
            refuseUnless(turn.me.own("RankExp") >= info.minRankExpReq);
            // Missions of the kind DAILY_FINISH_COUNT are left out, or claiming a box would itself
            // count towards the next one.
            if (info.missionResetType == MissionResetType::DAILY && kind != "DAILY_FINISH_COUNT")
                turn.me.did("DAILY_FINISH_COUNT");
        }
        return won(turn, giftsOf(info.rewardItemArray));
    };
}

static bool isDone(Turn& turn, const MainMissionInfo& info, const MainMissionInfo::SubMissionInfo& step)
{
    const auto countRows = [&](const char* table, const char* column, int atLeast) {
        // Rows with Level 0 are never counted, whatever their other columns hold. For
        // CHAR_STAR_COUNT with missionTypePara 3 and reqCount 5, five units of Level 1 or more
        // need at least 3 in Star.
        return int(std::ranges::count_if(turn.me.rows(table), [&](const auto& one) {
            return one.second.number("Level") > 0 && one.second.number(column) >= atLeast;
        }));
    };
    using enum MainMissionInfo::MainMissionType;
    switch (info.missionType) {
    case STAGE_FINISH: {
        // Here reqCount is not an amount but the key of the stage that has to be won. A stage
        // without a row counts as not won.
        const Row* stage = turn.me.find("PlayerStageInfo", step.reqCount);
        return stage && stage->number("WinCount") > 0;
    }
    case PLAYER_LEVEL: return turn.me.own("Level") >= step.reqCount;
    case CHAR_UNLOCK_COUNT: return countRows("PlayerUnitInfo", "Level", 1) >= step.reqCount;
    case CHAR_STAR_COUNT: return countRows("PlayerUnitInfo", "Star", info.missionTypePara) >= step.reqCount;
    case CHAR_QUALITY_COUNT: return countRows("PlayerUnitInfo", "Quality", info.missionTypePara) >= step.reqCount;
    case PILOT_UNLOCK_COUNT: return countRows("PlayerPilotInfo", "Level", 1) >= step.reqCount;
    case PILOT_STAR_COUNT: return countRows("PlayerPilotInfo", "Star", info.missionTypePara) >= step.reqCount;
    case PLAYER_RANK_TITLE: return GameConfig::GetPlayerTitleRank(turn.me.own("RankExp")) >= step.reqCount;
    }
    // A mission type without a case above counts as not done, so mainMission refuses it.
    return false;
}

static Json mainMission(Turn& turn)
{
    const MainMissionInfo& info = infoOf<MainMissionInfo>(turn, "MissionGroupId");
    Row& mission = turn.me.row("PlayerMainMissionInfo", info.missionGroupId);
    const size_t step = size_t(turn.number("FinishProgress"));
    // Steps are taken strictly in order. With three steps and Progress at 1, only FinishProgress 1
    // is accepted; afterwards only 2, and at 3 the bounds test refuses everything. A negative
    // number turns into a huge size_t and fails the same test, so the index below stays in range.
    refuseUnless(step < info.subMissionInfo.size() && mission.number("Progress") == int(step));
    refuseUnless(isDone(turn, info, info.subMissionInfo[step]));
    mission.add("Progress", 1);
    return won(turn, giftsOf(std::vector{info.subMissionInfo[step].rewardItem}));
}

// ---- friends. A neighbour who is asked says yes at the next look at the list, another player when he likes.

using Bond = Account::Bond;

static bool isAtHand(Turn& turn, int code, Bond bond)
{
    const auto known = turn.me.others.find(code);
    return known != turn.me.others.end() && known->second == bond;
}

static bool isFull(const Account& account)
{
    // Only settled friendships take up a place; open requests in either direction do not count.
    const auto isFriend = [](const auto& other) { return other.second == Bond::FRIEND; };
    return std::ranges::count_if(account.others, isFriend) >= GameConfig::FRIEND_MAX;
}

// Asks, or agrees when the other one has asked. Both sides know of it.
static void befriend(Turn& turn, int code)
{
    const int mine = turn.me.own("FriendCode");
    refuseUnless(code != mine && turn.realm.person(code), Refusal::NO_SUCH_PLAYER);
    refuseUnless(!isAtHand(turn, code, Bond::FRIEND), Refusal::FRIENDS_ALREADY);
    refuseUnless(!isAtHand(turn, code, Bond::ASKED), Refusal::ASKED_ALREADY);
    // The pointer is null when the code belongs to a person without an account here, such as a
    // neighbour. Then only the player's own list is checked and written.
    Account* other = turn.realm.playerWith(code);
    refuseUnless(!isFull(turn.me) && !(other && isFull(*other)), Refusal::FRIENDS_FULL);
    // The old bond must be read before the next line overwrites it. Without a bond, the two sides
    // become ASKED and ASKED_ME; if the player's side was ASKED_ME, both become FRIEND.
    const bool isAgreed = isAtHand(turn, code, Bond::ASKED_ME);
    turn.me.others[code] = isAgreed ? Bond::FRIEND : Bond::ASKED;
    if (other) other->others[mine] = isAgreed ? Bond::FRIEND : Bond::ASKED_ME;
}

static void part(Turn& turn, int code)
{
    // Both sides lose the bond, whatever it was, so this ends a friendship and also turns down a
    // request. Erasing a code that is not there does nothing.
    turn.me.others.erase(code);
    if (Account* other = turn.realm.playerWith(code)) other->others.erase(turn.me.own("FriendCode"));
}

static Json friends(Turn& turn)
{
    const int target = turn.number("TargetFriendCode");
    const std::string& method = turn.method;
    if (method == "GetFriendList") {
        for (auto& [code, bond] : turn.me.others)
            if (bond == Bond::ASKED && turn.realm.neighbour(code)) bond = Bond::FRIEND;
        return turn.realm.friends(turn.me);
    }
    if (method == "GetRecommandList") {
        Json some = Json::array();
        for (const Neighbour& neighbour : turn.realm.neighbours())
            if (!turn.me.others.contains(neighbour.friendCode)) some.append(turn.realm.profileOf(neighbour.friendCode));
        return object({{"PlayerFriendRecommandInfo", some}});
    }
    if (method == "SearchFriend") {
        refuseUnless(turn.realm.person(target).has_value(), Refusal::NO_SUCH_PLAYER);
        return object({{"PlayerFriendSearchInfo", list({turn.realm.profileOf(target)})}});
    }
    if (method == "RemoveFriendRequestAll") {
        // The loop runs over a copy, because part erases from turn.me.others and would invalidate
        // the iterator of the map being walked.
        for (const auto& [code, bond] : std::map(turn.me.others))
            if (bond == Bond::ASKED_ME) part(turn, code);
        return object();
    }
    if (method == "SendFriendRequest") return befriend(turn, target), object();
    // What gets this far needs an existing bond: FRIEND for RemoveFriend, ASKED_ME for the rest.
    // That is why befriend below always finds a request to agree to, and why any other method ends
    // in part.
    refuseUnless(isAtHand(turn, target, method == "RemoveFriend" ? Bond::FRIEND : Bond::ASKED_ME),
                 Refusal::NO_SUCH_PLAYER);
    if (method == "AcceptFriendRequest") {
        befriend(turn, target);
        return object({{"PlayerFriendInfo", list({turn.realm.profileOf(target)})}});
    }
    part(turn, target);
    return object();
}

// ---- chat

static const char* const CHAT = "FriendCode Nickname VipLevel FaceIconId GuildRank Time Msg CoopRoomId";

static std::vector<std::string> chatLine(Turn& turn)
{
    // The five arguments pick another chatLine, so this does not call itself. The values it
    // returns have to follow the order of the columns in CHAT.
    return chatLine(turn.realm, turn.me.own("FriendCode"), turn.text("Message"), turn.realm.now(),
                    turn.number("CoopRoomId"));
}

// The game shows the first line of the answer as what was said, and asks for the others itself.
static Json worldMessage(Turn& turn)
{
    // The speaker item is taken before the line is added to the chat of the whole realm.
    turn.me.pay({"ITEM", GameConfig::WORLD_SPEAKER_ITEMID, 1});
    addLine(turn.realm.chat, chatLine(turn));
    return object({{"WorldMessage", table(CHAT, {turn.realm.chat.back()})}});
}

static Json sendGuildMessage(Turn& turn)
{
    Guild* guild = turn.realm.guildOf(turn.me);
    refuseUnless(guild, Refusal::NO_GUILD);
    addLine(guild->chat, chatLine(turn));
    return object({{"GuildMessage", table(CHAT, {guild->chat.back()})}});
}

static Json guildMessages(Turn& turn)
{
    // This runs before the chat is read, so lines it adds are already in this answer. A player
    // without a guild gets an empty table here, not a refusal as when sending.
    liveOn(turn.realm);
    const Guild* guild = turn.realm.guildOf(turn.me);
    return object({{"GuildMessage", table(CHAT, guild ? guild->chat : std::vector<std::vector<std::string>>())}});
}

// Both sides, by the other one. Whoever is written to answers.
static Json friendMessages(Turn& turn)
{
    const std::string mine = std::to_string(turn.me.own("FriendCode"));
    std::vector<Json>& letters = turn.me.histories["Letters"];
    const auto write = [&](const std::string& from, const std::string& to, const std::string& text) {
        // A letter is a row of sender, receiver and a small table that is written out as text, so
        // the message sits as a string inside the outer table.
        addLine(letters, list({from, to, table("Time Msg", {{turn.realm.date(), text}}).write()}));
    };
    // Greetings are written only while the history is empty, and from four friends at most. A
    // player without friends gets none, and the next request tries again.
    if (letters.empty())
        for (const auto& [code, bond] : turn.me.others)
            if (bond == Account::Bond::FRIEND && letters.size() < 4) write(std::to_string(code), mine, "晚上一起飞？");
    // Reading and sending share this handler; only a request with a Message adds letters, the
    // player's own and then the reply. Both get the whole history back.
    if (turn.data["Message"]) {
        refuseUnless(turn.realm.person(turn.number("TargetFriendCode")).has_value(), Refusal::NO_SUCH_PLAYER);
        write(mine, turn.text("TargetFriendCode"), turn.text("Message"));
        write(turn.text("TargetFriendCode"), mine, "好，灯下见。");
    }
    Json rows = list({list({"OwnerFriendCode", "TargetFriendCode", "MessageArray"})});
    for (const Json& letter : letters) rows.append(letter);
    return object({{"PlayerFriendMessage", rows}});
}

// ---- mail

// The next ten below the one that the player names.
static Json mails(Turn& turn)
{
    Json rows = list({list({"Id", "DescContent", "ResourceType", "ResourceId", "Qty", "CreateOn"})});
    const auto& all = turn.me.rows("PlayerMailInfo");
    // Ids run downwards from the newest. The heading already counts as a row, hence <= and not <.
    // With ten per request and mails 1 to 25, LastMailId 0 gives 25 to 16, then 16 gives 15 to 6,
    // and 6 gives the last five.
    for (auto mail = all.rbegin(); mail != all.rend() && rows.size() <= size_t(GameConfig::MAIL_PER_REQUEST); ++mail)
        if (turn.number("LastMailId") == 0 || mail->first < turn.number("LastMailId")) {
            Json row = Json::array();
            // The heading row decides which columns are read and in which order, so a new column
            // needs adding only there.
            for (const Json& column : rows[0]) row.append(mail->second.text(column.text()));
            rows.append(row);
        }
    return object({{"PlayerMailInfo", rows}});
}

static Json takeMails(Turn& turn)
{
    std::vector<std::vector<std::string>> taken;
    std::vector<Gift> gifts;
    for (int id : turn.numbers("MailIdList")) {
        const Row* mail = turn.me.find("PlayerMailInfo", id);
        // Unknown ids are passed over. An id named twice is found only once, as the mail is
        // removed below, so it pays once and is listed once in the answer.
        if (!mail) continue;
        taken.push_back({std::to_string(id)});
        // The gift is read out before remove, since the row that mail points to is gone
        // afterwards. All gifts are then given in one go after the loop.
        gifts.push_back({mail->text("ResourceType"), mail->number("ResourceId"), mail->number("Qty")});
        turn.me.remove("PlayerMailInfo", id);
    }
    return object({{"ConsumeMail", table("MailId", taken)}, {"ConsumeItem", turn.me.give(gifts)}});
}

// ---- what the game asks again and again

static Json announcements(Turn& turn)
{
    if (!turn.realm.hasNews) return object();
    // The first neighbour lends the name, so the realm must have at least one neighbour when it
    // has news.
    return object({{"AdHocAnnouncement", table("MsgType PlayerName MsgPara MsgParaExtra",
                                               {{"1", turn.realm.neighbours()[0].name, "1010", "0"}})},
                   {"UrgentAnnouncement", list({"维修将在三点开始。"})}});
}

static Json mailOverview(Turn& turn)
{
    const auto& mails = turn.me.rows("PlayerMailInfo");
    // The highest id is the newest mail. An empty box has no last entry to read, so it reports 0.
    return object({{"LastMailId", mails.empty() ? 0 : mails.rbegin()->first}, {"MailCount", int(mails.size())}});
}

// Keys are the service and the method with a space between. "Friend *" stands for the whole
// service, which is why friends looks at turn.method itself. Entries with brackets, such as
// setOwn("HelperId"), are built once when the table is made and then serve every request.
const Replies PLAYER_REPLIES{
    {"PlayerDetail changeName", changeName},
    {"PlayerDetail changeFaceIcon", changeFace},
    {"PlayerDetail changeHelper", setOwn("HelperId")},
    {"PlayerDetail markTutorialPass", markTutorial},
    {"PlayerDetail bindInviteCode", bindInviteCode},
    {"PlayerDetail loadInviteCodeDetail", invitedFriends},
    {"PlayerDetail rewardInviteCode", inviteCodeReward},
    {"Keycode useKeycode", keycode},
    {"PartyGroup setPartyGroup", setParty},
    {"PartyGroup switchPartyGroup", switchParty},
    {"Mission finishDailyMission", mission<DailyMissionInfo>("PlayerDailyMissionInfo")},
    {"Mission finishNewbieDailyMission", mission<NewbieDailyMissionInfo>("PlayerNewbieDailyMissionInfo")},
    {"Mission finishMainMission", mainMission},
    {"Friend *", friends},
    {"Community GetFriendMessage", friendMessages},
    {"Community SendFriendMessage", friendMessages},
    {"Community SendWorldMessage", worldMessage},
    {"Guild SendGuildMessage", sendGuildMessage},
    {"Mail GetMailBoxDetail", mails},
    {"Mail ConsumeMail", takeMails},
    {"BackgroundRequest GetAnnouncement", announcements},
    {"BackgroundRequest GetMailOverview", mailOverview},
    {"BackgroundRequest GetWorldMessage",
     [](Turn& turn) {
         return object({{"WorldMessage", table(CHAT, turn.realm.chat)}});
     }},
    {"BackgroundRequest GetGuildMessage", guildMessages},
};
