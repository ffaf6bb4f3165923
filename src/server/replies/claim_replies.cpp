/*
 * Checks whether a player has earned a gift, notes that it was taken and hands it over. Gifts
 * listed in tables go through claimFromTable(), which compares a number in the player's records
 * with the id of the entry; the timed, deposit and VIP gifts add a price, a condition or a note of
 * their own around it. The calendar, the online presents and the collected things keep their own
 * counters and dates in the player's rows.
 */
#include "game/account/events/event_records.h"
#include "game/core/config/game_config.h"
#include "game/tables/gift_info.h"
#include "server/replies/replies.h"
#include "server/world/seasons.h"

// Gifts that players claim when they have come so far, and presents of the day. Events whose prizes come in steps are
// answered in server/world/seasons.cpp.

using enum Feature;

// ---- gifts of the tables: for levels, days and VIP levels

struct Progress {
    // Names a record and the number in it that must have reached the id of the claimed entry.
    const char *record, *count;
};

// Makes the reply for one table. rewards is a pointer to a member of Info, so the same code reads
// lists of different names and types.
template<class Info>
static Reply claimFromTable(Feature feature, const char* field, auto rewards, Progress progress)
{
    return [=](Turn& turn) {
        const Info& info = infoOf<Info>(turn, field);
        // The id of an entry is also the level or day that it asks for: entry 30 is refused at 29
        // and given at 30.
        refuseUnless(turn.me.about(progress.record).number(progress.count) >= info.InfoId(), Refusal::LEVEL_TOO_LOW);
        std::vector<Gift> gifts;
        for (const auto& reward : info.*rewards) {
            // Decided when the template is compiled: only rewards that have a ReqVipLevel are
            // checked. One that asks for more is left out, and the others are still given.
            if constexpr (requires { reward.ReqVipLevel; })
                if (turn.me.own("VipLevel") < reward.ReqVipLevel) continue;
            gifts.push_back({nameOf(reward.ResourceType), reward.ResourceId, reward.Qty});
        }
        // Stands before the gifts are handed over, because mark() refuses an entry that was
        // already claimed.
        turn.me.mark(feature, "RewardedFlag", info.InfoId());
        return won(turn, gifts);
    };
}

static const Progress LEVEL{"PlayerInfo", "Level"};

static Json timedGift(Turn& turn)
{
    // The price is read from the entry of the same ReqLevel that is claimed in the next step.
    turn.me.pay({"PIBOCOIN", 0, infoOf<TimedGiftInfo>(turn, "ReqLevel").piboCost});
    return claimFromTable<TimedGiftInfo>(TIMED_GIFT, "ReqLevel", &TimedGiftInfo::rewardItemArray, LEVEL)(turn);
}

static Json depositGift(Turn& turn)
{
    // Null as long as nothing was noted for this feature. The RecordFlag is set by
    // unlockDepositGift, so the gifts stay closed until the plan is bought.
    const Row* plan = turn.me.findNoted(DEPOSIT_GIFT);
    refuseUnless(plan && !plan->text("RecordFlag").empty());
    return claimFromTable<DepositGiftInfo>(DEPOSIT_GIFT, "ReqLevel", &DepositGiftInfo::rewardItemArray, LEVEL)(turn);
}

static Json vipGift(Turn& turn)
{
    const int level = turn.number("VipLevel");
    const Json gifts = claimFromTable<VIPInfo>(DAILY_VIP_GIFT, "VipLevel", &VIPInfo::dailyRewardItemArray,
                                               {"PlayerDailyInfo", "DailyVipLevel"})(turn);
    // A player may claim for a lower level too, but only the claim for his daily level sets the
    // count. With a daily level of 5, a claim for 3 leaves it alone.
    if (level == turn.me.about("PlayerDailyInfo").number("DailyVipLevel"))
        turn.me.record("PlayerDailyInfo").set("DailyVipLevelRewardCount", 1);
    return gifts;
}

// ---- the calendar: the next day that is not taken, once a day; the others cost more each time

static Json dayGift(Turn& turn)
{
    Row& status = turn.me.record("PlayerStatusInfo");
    // Free and paid days move the same counter, so days are taken in order without gaps.
    const int day = status.number("DayGiftPickCount") + 1;
    // Both dates are cut to midnight, so that days are compared and not hours.
    const Date today = turn.realm.clock().midnight();
    const Date picked = Date::parse(status.text("DayGiftPickDate"), Date()).midnight();
    if (turn.method == "payPickDayGift") {
        // Paid days reach up to today's day of the month. On the 10th, with 6 days taken, days 7
        // to 10 can be bought and the 11th is refused.
        refuseUnless(day <= today.day() && picked == today); // only after the day's free gift
        // The price depends on how many were bought before, so the count is raised afterwards.
        turn.me.pay({"PIBOCOIN", 0, missedDayPrice(status.number("PayDayGiftPickCount"))});
        status.add("PayDayGiftPickCount", 1);
    } else {
        refuseUnless(day == turn.number("Day") && picked < today, Refusal::TAKEN);
        status.set("DayGiftPickDate", turn.realm.date());
    }
    status.set("DayGiftPickCount", day);
    const Row row = rowOf(turn.realm.activities()["DayGift"], "Day", day);
    Gift gift = giftOf(row);
    // A VipLevelDouble of 0 means that this day is not doubled for anyone.
    if (row.number("VipLevelDouble") && turn.me.own("VipLevel") >= row.number("VipLevelDouble")) gift.qty *= 2;
    return object({{"Reward", turn.me.give({gift})}});
}

// The wait grows with each present; after the last one they start again the next day.
static Json onlinePresent(Turn& turn)
{
    static constexpr int MINUTES[] = {3, 7, 15, 30};
    Row& today = turn.me.record("PlayerDailyInfo");
    refuseUnless(turn.realm.hasCome(today.text("OnlinePresentNextTime")));
    // The id counts from 1. With 1 noted the next wait is 3 minutes, with 4 it is 30, and with 5
    // the list is used up and the next reset is awaited.
    const size_t taken = size_t(std::max(today.number("OnlinePresentId"), 1)) - 1;
    // date() takes hours. Dividing by 60.0 keeps the fraction; whole numbers would make each of
    // these waits 0.
    today.set("OnlinePresentNextTime",
              taken < std::size(MINUTES) ? turn.realm.date(MINUTES[taken] / 60.0) : today.text("NextResetTime"));
    today.add("OnlinePresentId", 1);
    return won(turn, {{"CASH", 0, 2000}, {"ITEM", 3016, 2}});
}

// ---- things that are handed in for others

// Each flag holds a group, shifted by 16 bits, and how often it was claimed in the low bits.
static Json collect(Turn& turn)
{
    refuseUnlessOpen(turn, "EventCollect");
    const int group = turn.number("GroupId");
    const std::vector<Row> rows = rowsOf(turn.realm.activities()["EventCenterExtra"]["EventCollect"], "GroupId", group);
    refuseUnless(!rows.empty());
    Row& note = turn.me.noted(COLLECT);
    int times = 0;
    std::string others;
    // Takes out this group's count and collects the flags of the other groups, each with a comma
    // in front, so that they can be written back unchanged.
    for (const std::string& text : split(note.text("RewardedFlag"), ",")) {
        const int flag = readNumber<int>(text).value_or(0);
        // Group 3 claimed twice is 3 * 65536 + 2 = 196610. Only the lowest 8 bits are read as the
        // count, so a RewardLimitCount must not be above 255.
        if (flag >> 16 == group)
            times = flag & 255;
        else if (flag)
            others += "," + text;
    }
    Gift prize;
    // Rows of the type Collect are what the player hands in. A row of another type holds the prize
    // and the limit.
    for (const Row& row : rows) {
        if (row.text("Type") == "Collect") {
            turn.me.pay(giftOf(row));
            continue;
        }
        refuseUnless(times < row.number("RewardLimitCount"), Refusal::TAKEN);
        prize = giftOf(row);
    }
    note.set("RewardedFlag", std::to_string(group << 16 | (times + 1)) + others);
    return won(turn, {prize});
}

// Both calendar requests lead to dayGift(), which tells them apart by turn.method, so the name
// there and here must change together.
const Replies CLAIM_REPLIES{
    {"Activity pickNewbieGift",
     claimFromTable<NewbieGiftInfo>(NEWBIE_GIFT, "ReqLevel", &NewbieGiftInfo::rewardItemArray, LEVEL)},
    {"Activity buyTimedGift", timedGift},
    {"Activity pickDepositGift", depositGift},
    {"Activity unlockDepositGift",
     [](Turn& turn) {
         turn.me.pay({"GOLDCOIN", 0, GameConfig::DEPOSIT_GIFT_COST});
         turn.me.mark(DEPOSIT_GIFT, "RecordFlag", 1);
         return object();
     }},
    {"Activity rewardPermanentLogin",
     claimFromTable<PermanentLoginInfo>(PERMANENT_LOGIN, "Day", &PermanentLoginInfo::rewards,
                                        {"PlayerStatusInfo", "PermanentLoginCount"})},
    {"Activity rewardDailyVipGift", vipGift},
    {"Activity pickDayGift", dayGift},
    {"Activity payPickDayGift", dayGift},
    {"Activity pickOnlinePresent", onlinePresent},
    {"Activity rewardCollectEvent", collect},
    {"Activity GetUnitStarRewardRecord",
     [](Turn& turn) {
         return object(
             {{"UnitStarRewardRecord", payForStars(turn.realm, turn.me, turn.realm.activities()["UnitStarReward"])}});
     }},
};
