#pragma once

// Whether there is something to claim or to do on a page of the event centre; red dots ask this. Events with tiers
// answer themselves, see `TierActivity::hasPrize`, and the wheel does in its record.
namespace EventMarks {

bool levelGifts();
bool depositGifts(); // only for players who have bought them
bool permanentLogin();
bool dailyVipGift();
bool inviteCode(); // the player has no code yet, or friends have reached a goal

bool firstRecharge();
bool supplyBox();
bool redPacket();
bool treasure();

// For players who come back after a long time. Each list is claimed in order, so only its next step counts. The last
// gift can be claimed when the three lists are done.
bool isWelcomeBackOpen();
struct WelcomeBack {
    bool missions = false, days = false, payments = false, lastGift = false;
    bool any() const { return missions || days || payments || lastGift; }
};
WelcomeBack welcomeBack();

}
