#pragma once
#include "game/account/resource_data.h"

#include <cstdint>

// The battle in progress: its id at the server and what the player wins. Some kinds of battle derive a class with more
// values; use `dynamic_cast` to read these.
struct ClientBattleResult {
    virtual ~ClientBattleResult() = default;

    uint32_t battleRecordId = 0; // 0: the server does not know of it
    int rewardExp = 0;
    int rewardCash = 0;
    int starFlag = 0; // a bit for each of the three stars
    std::vector<ResourceData> rewardData;
    std::vector<ResourceData> firstPassRewardData;
    bool isFinished = false; // the rewards have arrived
};

struct GuildBattleFrontResult : ClientBattleResult {
    int bossIndex = 0;
    int startHpDisplay = 0;
    int bonusDamage = 0;
    int endHpDisplay = 0;
    int scoreGain = 0;
};

struct ExpeditionStrikeBattleResult : ClientBattleResult {
    bool isRevenge = false;
};

struct SpecialEventResult : ClientBattleResult {
    int eventId = 0;
    int scoreGain = 0;
    int damageDeal = 0;
};

struct WorldBossResult : ClientBattleResult {
    int bossHP = 0;
    int bossAtk = 0;
    int mobHP = 0;
    int mobAtk = 0;
    int scoreGain = 0;
    std::vector<ResourceData> lastHitRewardData;
};

struct XServerBossResult : ClientBattleResult {
    int scoreGain = 0;
};

struct FactionWarResult : ClientBattleResult {
    int scoreGain = 0;
};

struct NetBattleResult : ClientBattleResult {
    int waveClear = 0;
    int OccupyCount = 0; // turrets held; negative in battles without turrets
    int rankNumber = 0;
};
