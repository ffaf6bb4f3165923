#pragma once

// What can be claimed or done on the pages of the event centre. Activities with a record of their own know it
// themselves: see `CanReward` and `CanStartDraw`.
namespace EventMarks {

bool levelGifts();
bool depositGifts(); // once they are paid for
bool permanentLogin();
bool dailyVipGift();
bool inviteCode(); // there is none yet, or friends have reached something

bool firstRecharge();
bool singleRecharge();
bool daysOfRecharge();
bool energyPurchase();
bool pibocoinDraws();
bool cashUsage();
bool dailyStages();
bool supplyBox();
bool redPacket();
bool treasure();

// For those who come back after a long time. Each list is walked up to the first step that is not reached; the last
// gift is for whoever has taken everything.
bool isWelcomeBackOpen();
struct WelcomeBack {
    bool missions = false, days = false, payments = false, lastGift = false;
    bool any() const { return missions || days || payments || lastGift; }
};
WelcomeBack welcomeBack();

}
