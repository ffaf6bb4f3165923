#pragma once
#include "game/account/resource_data.h"

#include <cstdint>

// The one battle in progress: what the server calls it and what it brought. Each kind of battle may add its own
// numbers; readers ask by `dynamic_cast`.
struct ClientBattleResult {
    virtual ~ClientBattleResult() = default;

    uint32_t battleRecordId = 0; // 0: not told to the server
    int rewardExp = 0;
    int rewardCash = 0;
    int starFlag = 0; // a bit for each of the three stars
    std::vector<ResourceData> rewardData;
    std::vector<ResourceData> firstPassRewardData;
    bool isFinished = false; // the rewards are in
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
    int OccupyCount = 0; // negative where nothing is held
    int rankNumber = 0;
};
