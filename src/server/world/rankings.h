#pragma once
#include "game/account/battles/ranking_type.h"
#include "server/world/turn.h"

// Who leads in what: each ranking has an order, numbers and prizes of its own.
Json ranking(Turn& turn);                                                          // "getLevelRank"
Json rankingPrizes(Turn& turn);                                                    // "getLevelRankPrize"
Json rankingSettings();                                                            // which of them the game shows
void sendRankingPrizes(const Realm& realm, const std::vector<Account*>& accounts); // at the end of a week
void sendRankingPrizes(const Realm& realm, const std::vector<Account*>& accounts, RankingType type);

// Counts a raid that was won.
void noteRaid(Account& account);
int raidRankOf(const Realm& realm, const Account& account); // from 1
// Keeps the fastest victory in Star Sortie.
void noteSortie(Account& account, int seconds);
