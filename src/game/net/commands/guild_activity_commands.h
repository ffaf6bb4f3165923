/*
 * Declares the guild commands for the quest, supply runs and the battle front, and the one that
 * restores energy. Most are put together from readers alone: ReadPart for optional parts of a
 * reply, ReadGuild where the guild itself comes back, ReadRows for lists. Results that share the
 * activity status derive from GuildStatusResult, so one reader serves them all. A battle on the
 * front is started with a BossIndex and finished with the BattleRecordId from the start's reply.
 */
#pragma once
#include "game/net/commands/guild_commands.h"

// What a guild does together: the quest, supply runs, the battle front and its bosses.

using ReadAccountAndGuild = ReadAll<ReadAccount, ReadGuild>;

// A part of the member that has a reading of its own; without it the result has none.
template<FixedText NAME, auto PART>
struct ReadPart {
    static bool read(const Json& member, auto& cmd)
    {
        auto& part = cmd.Result().*PART;
        // Emptied first, so a command sent a second time does not keep the part of the earlier
        // reply.
        part.reset();
        if (const Json json = member[std::string_view(NAME)]) part.emplace().ReadJsonResult(json);
        // A missing part is no failure. Callers have to look whether the optional holds a value
        // before they use it.
        return true;
    }
};
// Base of the results that carry the status. ReadGuildStatus points at the member of this struct
// and so works on each result derived from it.
struct GuildStatusResult {
    std::optional<GuildActivityStatus> m_ActivityStatus;
};
using ReadGuildStatus = ReadPart<"ActivityStatus", &GuildStatusResult::m_ActivityStatus>;

// ---- the quest
struct GuildGetActivityDetailResult : GuildStatusResult {
    std::optional<GuildQuestSetting> m_QuestSetting;
};
// The status and the quest setting are read independently; either may be there without the other.
struct CmdGuildGetActivityDetail
    : GuildCommand<"GetGuildActivityDetail", LogonCommandData, GuildGetActivityDetailResult, ReadGuildStatus,
                   ReadPart<"QuestSetting", &GuildGetActivityDetailResult::m_QuestSetting>> {};
REQUEST(GuildGetActivityQuestRewardData, TargetQuestPoint); // the step
struct CmdGuildGetActivityQuestReward
    : GuildCommand<"GetGuildActivityQuestReward", GuildGetActivityQuestRewardData, ResourcesResult, ReadResources> {};
REQUEST(GuildStartActivityQuestBonusData, UsePibocoin); // 0: the guild pays with its resources
// Two bases and no field of its own: ReadGuild serves the first and ReadGuildStatus the second.
struct GuildStartActivityQuestBonusResult : GuildDetailResult, GuildStatusResult {};
struct CmdGuildStartActivityQuestBonus
    : GuildCommand<"StartGuildActivityQuestBonus", GuildStartActivityQuestBonusData, GuildStartActivityQuestBonusResult,
                   ReadAccount, ReadGuildStatus, ReadGuild> {};
// Starts the bonus of the battle front with the same request, result and readers; only the
// server's method is another.
struct CmdGuildStartGBFBonus : Renamed<CmdGuildStartActivityQuestBonus, "StartGuildBattleFrontBonus"> {};

// ---- supply runs
REQUEST(GuildSupplyStartData, SupplyTypeId, CharInfoIdA, CharInfoIdB, CharInfoIdC);
// The reply touches the account only. What the run has brought comes later, with
// CmdGuildSupplyReceive.
struct CmdGuildSupplyStart : GuildCommand<"SupplyStart", GuildSupplyStartData, NoData, ReadAccount> {};
REQUEST(GuildSupplyReceiveData, SupplyTypeId);
struct CmdGuildSupplyReceive
    : GuildCommand<"SupplyReceive", GuildSupplyReceiveData, GuildDetailResult, ReadAccountAndGuild> {};

// ---- the battle front
struct GuildGetBattleFrontDetailResult : GuildStatusResult {
    std::optional<GuildBattleFrontSetting> m_BattleFrontSetting;
    std::optional<GuildBattleFrontOverviewRecord> m_BattleOverviewRecord;
};
// Three optional parts, each under its own name in the reply. For two of them that name is longer
// than the field's.
struct CmdGuildGetBattleFrontDetail
    : GuildCommand<"GetBattleFrontDetail", LogonCommandData, GuildGetBattleFrontDetailResult,
                   ReadPart<"GuildBattleFrontSetting", &GuildGetBattleFrontDetailResult::m_BattleFrontSetting>,
                   ReadPart<"GuildBattleFrontOverviewRecord", &GuildGetBattleFrontDetailResult::m_BattleOverviewRecord>,
                   ReadGuildStatus> {};
REQUEST(GuildBossData, BossIndex);
struct GuildGetBattleFrontSingleBossDetailResult {
    // Not optional, unlike the parts above: it is cleared and then read from the whole reply, not
    // from a part with a name.
    GuildBattleFrontSingleBossRecord m_SingleRecord;
};
struct CmdGuildGetBattleFrontSingleBossDetail
    : GuildCommand<"GetGBFSingleBossRecord", GuildBossData, GuildGetBattleFrontSingleBossDetailResult> {
    bool ReadJsonResult(const Json& member) override;
};

struct GuildStartBattleFrontStageData : LogonCommandData {
    int BossIndex = 0;
    std::vector<int> CharInfoIds;
    std::vector<int> PilotInfoIds;
    int ShipInfoId = 0;
    WIRE(GuildStartBattleFrontStageData, LogonCommandData, BossIndex, CharInfoIds, PilotInfoIds, ShipInfoId)
};
// BossHPDisplay and BonusDamage are copied into the battle when it begins, while StageId and
// BattleRecordId are also fields of the finishing report.
struct GuildStartBattleFrontStageResult {
    uint32_t BattleRecordId = 0;
    int BossHPDisplay = 0; // per cent
    int StageId = 0;
    int BonusDamage = 0;
    WIRE(GuildStartBattleFrontStageResult, void, BattleRecordId, BossHPDisplay, StageId, BonusDamage)
};
struct CmdGuildStartBattleFrontStage
    : GuildCommand<"StartGBFBattle", GuildStartBattleFrontStageData, GuildStartBattleFrontStageResult> {
    // Needed because those values have to be put into the battle before it begins.
    bool ReadJsonResult(const Json& member) override;
};
struct GuildFinishBattleFrontStageData : LogonCommandData {
    uint32_t BattleRecordId = 0;
    int StageId = 0;
    int BattleDuration = 0;
    // Sent again at the end, although the start has named it already, together with the stage from
    // the reply.
    int BossIndex = 0;
    int DamageRecord = 0;
    int MaxBossDamage = 0;
    int MaxBossSkillDamage = 0;
    int ShipInfoId = 0;
    int ShipSkillUsed = 0;
    WIRE(GuildFinishBattleFrontStageData, LogonCommandData, BattleRecordId, StageId, BattleDuration, BossIndex,
         DamageRecord, MaxBossDamage, MaxBossSkillDamage, ShipInfoId, ShipSkillUsed)
};
struct GuildFinishBattleFrontStageResult {
    // The boss's health after the fight, in the same measure as at the start.
    int BossHPDisplay = 0;
    int ScoreGain = 0;
    std::vector<ResourceData> m_RewardItemArray;
    WIRE(GuildFinishBattleFrontStageResult, void, BossHPDisplay, ScoreGain)
};
// The rows arrive as RewardItemArray and go into m_RewardItemArray, so the name in the reply must
// be given apart from the field.
struct CmdGuildFinishBattleFrontStage
    : GuildCommand<"FinishGBFBattle", GuildFinishBattleFrontStageData, GuildFinishBattleFrontStageResult, ReadFields,
                   ReadAccount, ReadRows<"RewardItemArray", &GuildFinishBattleFrontStageResult::m_RewardItemArray>> {};

// Only the master may.
struct CmdGuildResetBattleFrontBoss
    : GuildCommand<"GBFGuildMasterActiveReset", LogonCommandData, GuildDetailResult, ReadAccountAndGuild> {};
// One unit at a time, while the reply brings rows for the player's units.
REQUEST(GuildReviveBattleFrontUnitData, CharInfoId);
struct GuildReviveBattleFrontUnitResult {
    std::vector<GuildBattleFrontUnitHistory> m_PlayerUnitHistory;
};
struct CmdGuildReviveBattleFrontUnit
    : GuildCommand<"GBFPlayerUnitRevive", GuildReviveBattleFrontUnitData, GuildReviveBattleFrontUnitResult, ReadAccount,
                   ReadRows<"PlayerUnitHistory", &GuildReviveBattleFrontUnitResult::m_PlayerUnitHistory>> {};

// ---- energy against the boss of several servers
REQUEST(GuildRecoverXServerBossEnergyData, ExpectedCost);
// Sends the cost that the player was shown, and gets both account and guild back.
struct CmdGuildRecoverXServerBossEnergy
    : GuildCommand<"GuildRecoverXServerBossEnergy", GuildRecoverXServerBossEnergyData, GuildDetailResult,
                   ReadAccountAndGuild> {};
