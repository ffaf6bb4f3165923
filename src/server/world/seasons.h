#pragma once
#include "server/world/turn.h"

// Events of the event centre come, end and come back; the timetable says when.

// Refuses while this event is away, in words that the game shows.
void refuseUnlessOpen(const Turn& turn, const char* event);

// The prizes of the step that the player names, once, when he has come so far: "AccumulatePayment".
Reply claimStep(const char* event);

// What has ended since the last look begins anew for everybody: nothing of it is counted or claimed. Prizes that were
// reached and not collected come by mail; of a single day's events only those that were paid for.
void keepUpWithEvents(Realm& realm);

int paidInAll(const Account& account);                           // in hundredths
Json daysOfRecharge(const Realm& realm, const Account& account); // of this season, one after the other
