#pragma once
#include "game/account/battles/ranking_records.h"
#include "server/world/turn.h"

// The rankings of players and guilds.
extern const Replies RANKING_REPLIES;     // "Ranking getLevelRank" and "Ranking getLevelRankPrize", for each of them
Json rankingSettings(const Realm& realm); // the list of rankings that the game shows
void sendRankingPrizes(Realm& realm, const std::set<int>& players); // the weekly ones, by mail
void sendRankingPrizes(Realm& realm, const std::set<int>& players, RankingType type, int day); // those of that day

// What all players and neighbours together have drawn in the season of eggs.
int drawsOfAll(const Realm& realm, bool isAtEnd = false);

int vipLevelOf(const Neighbour& one); // by what he has paid in all

// Counts a raid that was won.
void noteRaid(Account& account);
int raidRankOf(const Realm& realm, const Account& account); // from 1
// Keeps the fastest victory in Star Sortie.
void noteSortie(Account& account, int seconds);
