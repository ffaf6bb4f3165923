#pragma once
#include "server/world/turn.h"

// The events of the event centre. They run in seasons, see content/server/offers.yaml.

// The row in the timetable of one of the activities, as the offer names it. What is not on offer any more is over with
// the day.
std::string seasonOf(const char* section);

// Refuses with a text while this event is not running.
void refuseUnlessOpen(const Turn& turn, const std::string& event);

// "Activity rewardAccumulatePayment" and so on, for each event with prizes in steps: gives those of the requested step
// once, when the player has reached it.
extern const Replies EVENT_CLAIMS;

// Closes the events that have ended since the last call: resets every player's counts and claims, and mails prizes that
// were reached but not claimed. Daily events mail only those that depend on payments.
void keepUpWithEvents(Realm& realm);

// The same for the event that a returning player has for himself, once it is over.
void closeReturnEvent(const Realm& realm, Account& account);

// Mails what a player's stars have earned since this event began. Answers how often each goal has paid.
Json payForStars(const Realm& realm, Account& account, const Json& event);

// Mails the prizes for draw counts: for the player's own draws and, to all who have drawn in this season, for
// everybody's together.
void payForDraws(Realm& realm);

int paidInAll(const Account& account);                           // in hundredths of a yuan
Json daysOfRecharge(const Realm& realm, const Account& account); // consecutive days with payments in this season
