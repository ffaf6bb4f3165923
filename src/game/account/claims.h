#pragma once

// Features for which the account records what is done and what is claimed: one NetRecordSimpleInfo each. The server
// uses the same numbers.
enum class Feature {
    TUTORIAL = 1,
    NEWBIE_GIFT = 2,
    GUILD_QUEST = 4,
    DEPOSIT_GIFT = 5,
    TIMED_GIFT = 6,
    ACCUMULATE_PAYMENT = 7,
    DAILY_PAYMENT = 8,
    ACCUMULATE_PIBOCOIN_USAGE = 9,
    DAILY_PIBOCOIN_USAGE = 10,
    SPECIAL_EVENT_MAX_DAMAGE = 11,
    SPECIAL_EVENT_ACC_DAMAGE = 12,
    ACCUMULATE_LOGIN = 13,
    COLLECT = 14,
    PIBOCOIN_TREASURE = 15,
    PERMANENT_LOGIN = 16,
    OLD_HAND_LOGIN = 17,
    OLD_HAND_PAYMENT = 18,
    DAY_FIRST_RECHARGE = 19,
    DAY_SINGLE_RECHARGE = 20,
    DAY_CONTINUE_RECHARGE = 21,
    DAILY_VIP_GIFT = 22,
    ENERGY_PURCHASE = 23,
    ACT_PIBOCOIN_DRAW_EGG = 24,
    DAILY_STAGE = 25,
    DAILY_CASH_USAGE = 26,
    TIMED_DRAW_EGG = 27,
    INVITE_CODE = 29,
    APPLE_RECEIPT = 31,
};
