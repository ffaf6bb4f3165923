/*
 * Gives out the prizes for returning players: single steps from three lists, and a last prize once
 * all steps are claimed. oldHand() takes every OldHand request and chooses by method; a method
 * other than the three it names leads to the last prize. Claimed days and payments are noted as a
 * comma-separated RewardedFlag and missions in rows of their own, and hasTakenAll() reads both
 * back.
 */
#include "server/replies/replies.h"

// Prizes for players who come back after a long time: for days, payments and missions, and for all of them together.

using enum Feature;

// Whether every step of the three lists is claimed. The first column of each list names the step.
static bool hasTakenAll(const Account& me, const Json& all)
{
    const auto isAll = [](const Json& steps, const auto& isTaken) {
        // Row 0 holds the column names, so the steps begin at 1. A list without steps counts as
        // claimed.
        for (size_t row = 1; row < steps.size(); ++row)
            if (!isTaken(steps[row][0].text())) return false;
        return true;
    };
    const auto isNoted = [&](Feature feature) {
        const Row* record = me.findNoted(feature);
        // The text is split once and kept in the returned function. Whole entries are compared, so
        // step 1 isn't found in "11". Without a record no step is claimed.
        return [taken = split(record ? record->text("RewardedFlag") : "", ",")](const std::string& step) {
            return std::ranges::count(taken, step) > 0;
        };
    };
    const auto isDone = [&](const std::string& step) {
        const Row* mission = me.find("PlayerOldHandReturnMissionInfo", readNumber<int>(step).value_or(0));
        return mission && mission->number("Rewarded") > 0;
    };
    return isAll(all["DayGift"], isNoted(OLD_HAND_LOGIN)) && isAll(all["Payment"], isNoted(OLD_HAND_PAYMENT)) &&
           isAll(all["MissionGift"], isDone);
}

static Json oldHand(Turn& turn)
{
    Row& status = turn.me.record("PlayerOldHandStatusInfo");
    // The end of the period holds for all prizes, the last one included.
    refuseUnless(!turn.realm.hasCome(status.text("ValidPeriodEndTime")));
    const Json all = turn.realm.welcomeBack();
    if (turn.method == "rewardLogin") {
        refuseUnless(status.number("LoginCount") >= turn.number("LoginDay"));
        turn.me.mark(OLD_HAND_LOGIN, "RewardedFlag", turn.number("LoginDay"));
        return won(turn, giftsOf(rowsOf(all["DayGift"], "LoginDay", turn.number("LoginDay"))));
    }
    if (turn.method == "rewardPayment") {
        // The sum needed comes from the table; the request only names the group.
        refuseUnless(status.number("PaymentCount") >=
                     rowOf(all["Payment"], "GroupId", turn.number("GroupId")).number("ReqMoney"));
        turn.me.mark(OLD_HAND_PAYMENT, "RewardedFlag", turn.number("GroupId"));
        return won(turn, giftsOf(rowsOf(all["Payment"], "GroupId", turn.number("GroupId"))));
    }
    if (turn.method == "rewardMission") {
        Row& mission = turn.me.row("PlayerOldHandReturnMissionInfo", turn.number("MissionId"));
        refuseUnless(mission.number("CurCount") > 0);
        // Checked after the progress, so TAKEN is the answer only for a mission that was
        // fulfilled.
        refuseUnless(mission.number("Rewarded") == 0, Refusal::TAKEN);
        mission.set("Rewarded", 1);
        return won(turn, giftsOf(rowsOf(all["MissionGift"], "MissionId", turn.number("MissionId"))));
    }
    refuseUnless(hasTakenAll(turn.me, all));
    refuseUnless(status.number("RewardedCompleteGift") == 0, Refusal::TAKEN);
    status.set("RewardedCompleteGift", 1);
    std::vector<Gift> gifts;
    for (int index : {1, 2}) gifts.push_back(giftOf(rowOf(all["CompleteGift"], "Index", index)));
    return won(turn, gifts);
}

const Replies WELCOME_BACK_REPLIES{
    {"OldHand *", oldHand},
};
