/*
 * Answers the game's requests about friends, the mailbox, gift codes and invite codes;
 * SOCIAL_REPLIES ties the command names to the handlers. A handler checks its conditions with
 * refuseUnless, changes turn.me and, where the other person has an account, that account as well,
 * and returns the Json to send. Bonds are kept on both sides, so befriend and part write to both
 * accounts. For a person without an account playerWith gives null, and just the player's own side
 * changes. Gifts are handed out after the letter, note or mark that stands for them has been
 * changed.
 */
#include "game/account/social/invitations.h"
#include "game/core/config/game_config.h"
#include "game/tables/gift_info.h"
#include "server/replies/replies.h"
#include "server/world/seasons.h"
#include "texts/PopupText.h"

// Friends, letters, and codes that give something.

// ---- friends

using Bond = Account::Bond;

static bool isAtHand(Turn& turn, int code, Bond bond)
{
    // A code that is missing from the map matches no bond, so the caller can ask about strangers,
    // too.
    const auto known = turn.me.others.find(code);
    return known != turn.me.others.end() && known->second == bond;
}

// Sends a request, or accepts the other one's. Changes both accounts.
static void befriend(Turn& turn, int code)
{
    const int mine = turn.me.own("FriendCode");
    refuseUnless(code != mine, PopupText::CANT_DO_THAT);
    refuseUnless(turn.realm.person(code).has_value(), Refusal::NO_SUCH_PLAYER);
    // Who has just said yes is on the player's list only after the next reply; until then, he has been asked.
    refuseUnless(!isAtHand(turn, code, Bond::FRIEND),
                 turn.me.isSought ? Refusal::ASKED_ALREADY : Refusal::FRIENDS_ALREADY);
    refuseUnless(!isAtHand(turn, code, Bond::ASKED), Refusal::ASKED_ALREADY);
    // Null for somebody who exists but has no account; the full-list check below and the mirrored
    // bond then fall away.
    Account* other = turn.realm.playerWith(code);
    refuseUnless(!turn.me.hasAllFriends(), Refusal::FRIENDS_FULL);
    refuseUnless(!other || !other->hasAllFriends(), PopupText::THEIR_FRIENDS_FULL);
    // Has to be read before the next line overwrites the bond. If the other one had asked, both
    // sides become FRIEND; otherwise the player holds ASKED and the other one ASKED_ME.
    const bool isAgreed = isAtHand(turn, code, Bond::ASKED_ME);
    turn.me.others[code] = isAgreed ? Bond::FRIEND : Bond::ASKED;
    turn.me.isSought |= isAgreed; // so that this reply brings the new friend
    if (!other) return;
    other->others[mine] = isAgreed ? Bond::FRIEND : Bond::ASKED_ME;
    other->isSought = true;
}

// Drops the bond on both sides, whatever it was, so it serves for ending a friendship as well as
// for turning down a request. Erasing a code that isn't there does nothing.
static void part(Turn& turn, int code)
{
    turn.me.others.erase(code);
    if (Account* other = turn.realm.playerWith(code)) other->others.erase(turn.me.own("FriendCode"));
}

static Json friends(Turn& turn)
{
    const int target = turn.number("TargetFriendCode");
    const std::string& method = turn.method;
    if (method == "GetFriendList") return turn.realm.friends(turn.me);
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
        // Walks over a copy, because part erases from turn.me.others and would pull the current
        // element from under the loop.
        for (const auto& [code, bond] : std::map(turn.me.others))
            if (bond == Bond::ASKED_ME) part(turn, code);
        return object();
    }
    if (method == "SendFriendRequest") return befriend(turn, target), object();
    if (method == "AcceptFriendRequest") refuseUnless(!isAtHand(turn, target, Bond::FRIEND), Refusal::FRIENDS_ALREADY);
    // Removing needs a friend; whatever other method gets this far needs a request that waits for
    // an answer. So befriend, called below, finds ASKED_ME and seals the friendship instead of
    // sending a request.
    refuseUnless(isAtHand(turn, target, method == "RemoveFriend" ? Bond::FRIEND : Bond::ASKED_ME),
                 Refusal::NO_SUCH_PLAYER);
    method == "AcceptFriendRequest" ? befriend(turn, target) : part(turn, target);
    return object();
}

// ---- letters

// The next page: letters with ids below LastMailId, the latest first.
static Json mails(Turn& turn)
{
    std::set<int> next;
    const auto& all = turn.me.rows("PlayerMailInfo");
    // Runs from the highest id down until the page is full. LastMailId 0 sets no limit: with
    // letters 3, 5 and 9 it begins at 9, while LastMailId 9 begins at 5.
    for (auto mail = all.rbegin(); mail != all.rend() && next.size() < size_t(GameConfig::MAIL_PER_REQUEST); ++mail)
        if (turn.number("LastMailId") == 0 || mail->first < turn.number("LastMailId")) next.insert(mail->first);
    return object({{"PlayerMailInfo", turn.me.tableOf("PlayerMailInfo", &next)}});
}

// What lay in several letters is told as one sum.
static Json summed(const Json& given)
{
    // Gifts are the same if type and id agree: 100 CASH from one letter and 50 from another become
    // one entry of 150. The order is that of first appearance.
    std::vector<Gift> sums;
    for (const Gift& gift : giftsOf(rowsOf(given))) {
        const auto same =
            std::ranges::find_if(sums, [&](const Gift& sum) { return sum.type == gift.type && sum.id == gift.id; });
        if (same == sums.end())
            sums.push_back(gift);
        else
            same->qty += gift.qty;
    }
    return resources(sums);
}

static Json takeMails(Turn& turn)
{
    std::vector<std::vector<std::string>> taken;
    std::vector<Gift> gifts;
    for (int id : turn.numbers("MailIdList")) {
        const Row* mail = turn.me.find("PlayerMailInfo", id);
        // Ids without a letter are passed over. As a letter is removed once it is read, an id that
        // comes twice in the list pays once.
        if (!mail) continue;
        taken.push_back({std::to_string(id)});
        // Copied before remove, since the row behind mail is gone afterwards.
        gifts.push_back({mail->text("ResourceType"), mail->number("ResourceId"), mail->number("Qty")});
        turn.me.remove("PlayerMailInfo", id);
    }
    return object({{"ConsumeMail", table("MailId", taken)}, {"ConsumeItem", summed(turn.me.give(gifts))}});
}

// The game asks for this at home and in the mailbox. Neighbours open eggs for everybody's goal while nobody looks, and
// a machine gets its stars in the hangar: the prizes for that don't wait until their pages are opened.
static Json mailOverview(Turn& turn)
{
    // Both payments come before the mailbox is read, so a letter that they add is already in the
    // count below.
    payForDraws(turn.realm);
    payForStars(turn.realm, turn.me, turn.realm.activities()["UnitStarReward"]);
    const auto& mails = turn.me.rows("PlayerMailInfo");
    return object({{"LastMailId", mails.empty() ? 0 : mails.rbegin()->first}, {"MailCount", int(mails.size())}});
}

// ---- gift codes. Of one kind a player uses a single one.

struct GiftCode {
    // The kind is also the name of the note under which keycode remembers the code that was used.
    std::string code, kind;
    bool isOver;
    std::vector<Gift> gifts;
};
// The notes keep a code's place in this array, counted from 1, so new codes belong at the end. One
// put in between would shift the numbers already noted.
static const GiftCode GIFT_CODES[] = {
    {"LANTERN", "Keycode", false, {{"PIBOCOIN", 0, 200}, {"ITEM", 3033, 1}}},
    {"PAPERCRANE", "Crane", false, {{"CASH", 0, 30000}, {"ENERGY", 0, 60}}},
    {"PAPERBOAT", "Crane", false, {{"CASH", 0, 30000}, {"ENERGY", 0, 60}}},
    {"FIRSTNIGHT", "First", true, {}},
};

static Json keycode(Turn& turn)
{
    const auto code = std::ranges::find(GIFT_CODES, turn.text("Keycode"), &GiftCode::code);
    refuseUnless(code != std::end(GIFT_CODES), Refusal::NO_SUCH_CODE);
    refuseUnless(!code->isOver, Refusal::CODE_EXPIRED);
    // Places count from 1 so that 0 can mean that no code of this kind was used. After PAPERCRANE
    // the note "Crane" holds 2: PAPERCRANE again is CODE_USED, and PAPERBOAT, which is 3, is
    // CODE_OF_A_KIND.
    const int number = int(code - std::begin(GIFT_CODES)) + 1, used = turn.me.notes.number(code->kind);
    refuseUnless(used != number, Refusal::CODE_USED);
    refuseUnless(used == 0, Refusal::CODE_OF_A_KIND);
    turn.me.notes.set(code->kind, number);
    return won(turn, code->gifts);
}

// ---- whom the player has brought along

// Invited players that a well-stocked world begins with, by goal.
static constexpr std::pair<int, int> EARLIER[] = {{1, 2}, {2, 2}, {3, 1}, {4, 0}, {5, 3600}, {6, 3600}, {7, 3600}};

static int progressOf(Turn& turn, const InviteCodeInfo& goal)
{
    const auto earlier = std::ranges::find(EARLIER, goal.Id, &std::pair<int, int>::first);
    // Goals outside EARLIER, and worlds with newbies set, start from 0. Goal 1 otherwise starts at
    // 2, so one more invited player of the needed level makes 3.
    int progress = turn.realm.newbies || earlier == std::end(EARLIER) ? 0 : earlier->second;
    const std::string code = turn.me.about("PlayerInfo").text("InviteCode");
    for (const Account* other : turn.realm.players()) {
        if (other->about("PlayerInfo").text("BindedInviteCode") != code) continue;
        // Such goals add up what the invited have paid; the others count the invited whose level
        // has reached ReqValue2. Either sum is measured against ReqValue1 in inviteCodeReward.
        if (goal.Type == InviteCodeInfo::InviteCodeType::Rmb)
            progress += paidInAll(*other);
        else
            progress += other->own("Level") >= goal.ReqValue2;
    }
    return progress;
}

static Json inviteCodeReward(Turn& turn)
{
    const InviteCodeInfo& goal = infoOf<InviteCodeInfo>(turn, "InviteCodeInfoId");
    refuseUnless(progressOf(turn, goal) >= goal.ReqValue1);
    turn.me.mark(Feature::INVITE_CODE, "RewardedFlag", goal.Id);
    return won(turn, giftsOf(goal.rewardItemArray));
}

static Json invitedFriends(Turn& turn)
{
    std::vector<std::string> rows;
    for (const Ref<InviteCodeInfo>& goal : StaticResManager::GetInfoList<InviteCodeInfo>())
        rows.push_back(std::to_string(goal->Id) + " " + std::to_string(progressOf(turn, *goal)));
    return object({{"Records", lines("Id CurValue", rows)}});
}

// Neighbours have codes, too, and post them in the chat.
static Json bindInviteCode(Turn& turn)
{
    // The text "0" stands for a player who has not named an inviter yet, so a code can be bound
    // once.
    refuseUnless(turn.me.about("PlayerInfo").text("BindedInviteCode") == "0", Refusal::TAKEN);
    refuseUnless(turn.me.own("Level") <= LAST_INVITED_LEVEL, Refusal::TAKEN);
    // Text that is no number is looked up as 0 instead of stopping the reply here.
    const int other = Realm::whoInvites(readNumber<int64_t>(turn.text("BindInviteCode")).value_or(0));
    refuseUnless(other != turn.me.own("FriendCode") && turn.realm.person(other));
    // Kept as the text that was sent, because progressOf compares it with the inviter's InviteCode
    // as text.
    turn.me.record("PlayerInfo").set("BindedInviteCode", turn.text("BindInviteCode"));
    if (Account* inviter = turn.realm.playerWith(other))
        inviter->post(Letter::INVITED_CAME, turn.me.name(), {"PIBOCOIN", 0, 50}, turn.realm.date());
    return won(turn, giftsOf(giftsForInvited()));
}

// One entry covers the whole Friend group, since friends tells the methods apart by turn.method.
const Replies SOCIAL_REPLIES{
    {"Friend *", friends},
    {"Mail GetMailBoxDetail", mails},
    {"Mail ConsumeMail", takeMails},
    {"BackgroundRequest GetMailOverview", mailOverview},
    {"Keycode useKeycode", keycode},
    {"PlayerDetail bindInviteCode", bindInviteCode},
    {"PlayerDetail loadInviteCodeDetail", invitedFriends},
    {"PlayerDetail rewardInviteCode", inviteCodeReward},
};
