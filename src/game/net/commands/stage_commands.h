/*
 * Declares what is sent and read around a stage: starting it, reporting how it ended, sweeping it
 * without a battle, opening reward boxes and resetting the tries of the day. A battle takes two
 * commands, a start that carries the line-up and later a report that carries the BattleRecordId. A
 * sweep needs one, whose reply holds a win for each run. Most of the commands are nothing but a
 * choice of operation, request, result and readers; only winning a stage has a reader of its own.
 */
#pragma once
#include "game/net/reply_reading.h"

// Battles of the story, of events, challenges and fortresses, and what stands between them.

template<FixedText METHOD, class D, class R = NoData, class... READING>
using StageCommand = HttpCommandBase<"Stage", METHOD, D, R, READING...>;

// ---- beginning
struct StartStageData : LogonCommandData {
    // The caller sets this one; enlist() fills the other three.
    int StageId = 0;
    std::vector<int> CharInfoIds; // the leader, then both members
    std::vector<int> PilotInfoIds;
    int ShipInfoId = 0;
    void enlist(); // the player's own party and ship
    WIRE(StartStageData, LogonCommandData, StageId, CharInfoIds, PilotInfoIds, ShipInfoId)
};
// The reply serves three readers: the fields of the result, the beginning of the battle and the
// account.
struct CmdStartStage : StageCommand<"startStage", StartStageData, StartBattleResult, ReadFields,
                                    BeginBattle<ClientBattleResult>, ReadAccount> {};
// Request, result and readers are those of CmdStartStage, so a change there reaches this and the
// next two as well. They differ in the operation that is called.
struct CmdStartChallengeStage : Renamed<CmdStartStage, "startChallengeStage"> {};
struct CmdStartEventStage : Renamed<CmdStartStage, "startEventStage"> {}; // also fortresses and star wars
struct CmdStartFortressStage : Renamed<CmdStartStage, "startFortressStage"> {};

// ---- winning and losing
struct WinStageData : LogonCommandData {
    uint32_t BattleRecordId = 0;
    int StageId = 0;
    int BattleDuration = 0;     // whole seconds, as in all reports
    // One number for all stars: 5, which is 101 in binary, stands for two of them.
    int BattleStarFlag = 0;     // a bit for each star
    // This and the next are maxima, not sums: hits of 300 and 500 give 500. They are kept apart by
    // the kind of attack.
    int MaxBossDamage = 0;      // the hardest single hit on a boss, by blade or gun
    int MaxBossSkillDamage = 0; // and by a special attack
    int ShipInfoId = 0;
    int ShipSkillUsed = 0;
    WIRE(WinStageData, LogonCommandData, BattleRecordId, StageId, BattleDuration, BattleStarFlag, MaxBossDamage,
         MaxBossSkillDamage, ShipInfoId, ShipSkillUsed)
};
// Also the result of one run of a sweep, so a change to it touches both ways of winning.
struct WinStageResult {
    int RewardCash = 0;
    int RewardExp = 0;
    std::vector<ResourceData> RewardItemArray;
    std::vector<ResourceData> FirstPassRewardItemArray;

    void ReadJsonResult(const Json& json);
    // The two item lists are missing here because ReadJsonResult reads them itself.
    WIRE(WinStageResult, void, RewardCash, RewardExp)
};
// Reads its reply by hand instead of naming readers, since the items need
// WinStageResult::ReadJsonResult.
struct CmdWinStage : StageCommand<"winStage", WinStageData, WinStageResult> {
    bool ReadJsonResult(const Json& member) override;
};

// Says which battle it was and how long it took; there is nothing about stars, damage or the ship.
struct LoseStageData : LogonCommandData {
    uint32_t BattleRecordId = 0;
    int StageId = 0;
    int BattleDuration = 0;
    WIRE(LoseStageData, LogonCommandData, BattleRecordId, StageId, BattleDuration)
};
struct LoseStageResult {
    // A field, not the accessor of the command: callers reach it as Result().Result.
    std::string Result;
    WIRE(LoseStageResult, void, Result)
};
struct CmdLoseStage : StageCommand<"loseStage", LoseStageData, LoseStageResult> {};

// Stands by itself instead of building on WinStageData: it counts kills and has no stars.
struct WinStarWarStageData : LogonCommandData {
    uint32_t BattleRecordId = 0;
    int StageId = 0;
    int BattleDuration = 0;
    int BattleEnemyKilled = 0;
    int BattleBossKilled = 0;
    // Enemies may be left when this report is sent, so the command alone does not mean that all
    // were beaten.
    int BattleResult = 0; // 1: no enemy is left
    int MaxBossDamage = 0;
    int MaxBossSkillDamage = 0;
    int ShipInfoId = 0;
    int ShipSkillUsed = 0;
    WIRE(WinStarWarStageData, LogonCommandData, BattleRecordId, StageId, BattleDuration, BattleEnemyKilled,
         BattleBossKilled, BattleResult, MaxBossDamage, MaxBossSkillDamage, ShipInfoId, ShipSkillUsed)
};
struct WinStarWarStageResult {
    std::vector<ResourceData> RewardItemArray;
};
struct CmdWinStarWarStage : StageCommand<"winStarWarStage", WinStarWarStageData, WinStarWarStageResult, ReadAccount,
                                         ReadRows<"RewardItemArray", &WinStarWarStageResult::RewardItemArray>> {};

// ---- sweeps: stages that were won before, without a battle
struct StageAutoResult {
    std::vector<WinStageResult> AutoStageResultArray; // one for each run
};
std::vector<WinStageResult> readSweep(const Json& runs);
// Shared by both sweeps; any command whose result has an AutoStageResultArray can use it. The list
// is replaced as a whole, and a reply without the array gives an empty one.
struct ReadSweep {
    static bool read(const Json& member, auto& cmd)
    {
        cmd.Result().AutoStageResultArray = readSweep(member["AutoResultArray"]);
        return true;
    }
};
// UsePibocoin 1: the player agreed to pay with them.
REQUEST(StartStageAutoData, StageId, PlayCount, UsePibocoin, ShipInfoId);
struct CmdStartStageAuto : StageCommand<"startStageAuto", StartStageAutoData, StageAutoResult, ReadAccount, ReadSweep> {
};
// Sends neither a stage nor a count nor a ship, unlike the sweep above, but the reply is read the
// same way.
struct CmdStartFortressStageAuto
    : StageCommand<"startFortressAuto", LogonCommandData, StageAutoResult, ReadAccount, ReadSweep> {};

// ---- boxes
REQUEST(GetChapterRewardData, ChapterId, HardMode, RewardIndex);
// Belongs to "Chapter" and not to "Stage", so it cannot use StageCommand.
struct CmdGetChapterReward
    : HttpCommandBase<"Chapter", "getChapterReward", GetChapterRewardData, ResourcesResult, ReadResources> {};
REQUEST(GetChallengeChestData, RewardIndex);
// The index alone tells the box; no stage or chapter goes with it.
struct CmdGetChallengeChest : StageCommand<"getChallengeChest", GetChallengeChestData, ResourcesResult, ReadResources> {
};
struct CmdGetChallengeChestInfo : StageCommand<"getChallengeChestInfo", LogonCommandData, NoData, ReadAccount> {};
// Asks for several stages at once. What comes back goes into the account, not into a result.
struct GetChallengeDropInfoData : LogonCommandData {
    std::vector<int> StageIds;
    WIRE(GetChallengeDropInfoData, LogonCommandData, StageIds)
};
struct CmdGetChallengeDropInfo : StageCommand<"getChallengeStageDrop", GetChallengeDropInfoData, NoData, ReadAccount> {
};

// ---- more tries for today
struct CmdStarWarRechargeCount : StageCommand<"rechargeStarWarCount", LogonCommandData, NoData, ReadAccount> {};
// With two resets already made today, the third one sends 2.
REQUEST(IncrStageDayResetCountData, StageId, CurResetCount); // of today, without this one
struct CmdIncrStageDayResetCount
    : StageCommand<"incrStageDayResetCount", IncrStageDayResetCountData, NoData, ReadAccount> {};
// This and the two requests below begin their field with a small letter, unlike StageId elsewhere.
REQUEST(ResetChallengeStageData, stageId);
struct CmdResetChallengeStage : StageCommand<"resetChallengeStage", ResetChallengeStageData, NoData, ReadAccount> {};
REQUEST(ResetChallengeUnitData, charInfoId);
struct CmdResetChallengeUnit : StageCommand<"resetChallengeUnit", ResetChallengeUnitData, NoData, ReadAccount> {};
REQUEST(ResetChallengePilotData, pilotInfoId);
struct CmdResetChallengePilot : StageCommand<"resetChallengePilot", ResetChallengePilotData, NoData, ReadAccount> {};
struct FortressResetProgressData : LogonCommandData {
    // Stays false for a free reset, so a caller that means to pay has to set it.
    bool IsPayReset = false; // no free one is left
    WIRE(FortressResetProgressData, LogonCommandData, IsPayReset)
};
struct CmdFortressResetProgress
    : StageCommand<"resetFortressProgress", FortressResetProgressData, NoData, ReadAccount> {};
