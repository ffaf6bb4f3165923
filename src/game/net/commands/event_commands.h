/*
 * Declares small commands that mostly send one or two numbers and get resources back, read by
 * ReadResources into a ResourcesResult. Red packets are the exception: one command serves several
 * server methods, and its replies go into shared state instead of a result.
 */
#pragma once
#include "game/net/reply_reading.h"

// Players who come back, draws, red packets and missions.

// ---- for players who come back
REQUEST(OldHandRewardLoginData, LoginDay);
struct CmdOldHandRewardLogin
    : HttpCommandBase<"OldHand", "rewardLogin", OldHandRewardLoginData, ResourcesResult, ReadResources> {};
REQUEST(OldHandRewardMissionData, MissionId);
struct CmdOldHandRewardMission
    : HttpCommandBase<"OldHand", "rewardMission", OldHandRewardMissionData, ResourcesResult, ReadResources> {};
REQUEST(OldHandRewardPaymentData, GroupId);
struct CmdOldHandRewardPayment
    : HttpCommandBase<"OldHand", "rewardPayment", OldHandRewardPaymentData, ResourcesResult, ReadResources> {};
// Sends no number, as there is only one such gift to ask for.
struct CmdOldHandRewardCompleteGift
    : HttpCommandBase<"OldHand", "rewardCompleteGift", LogonCommandData, ResourcesResult, ReadResources> {};

// ---- draws
struct DrawEggData : LogonCommandData {
    std::string DrawType;      // "cash" or "pibocoin"
    bool IsFreeDraw = false;   // one of today's free ones; never for ten at once
    bool IsTicketDraw = false; // paid with tickets
    // With 10, IsFreeDraw has to stay false.
    int DrawCount = 0;         // 1 or 10
    WIRE(DrawEggData, LogonCommandData, DrawType, IsFreeDraw, IsTicketDraw, DrawCount)
};
struct CmdDrawEgg : HttpCommandBase<"DrawEgg", "draw", DrawEggData, ResourcesResult, ReadResources> {};
REQUEST(ActTimedDrawEggData, TimedDrawEggId, DrawCount);
struct CmdTimedDrawEgg
    : HttpCommandBase<"DrawEgg", "drawTimedDrawEgg", ActTimedDrawEggData, ResourcesResult, ReadResources> {};

// ---- red packets. The lists come into RuntimeDataManager.
struct RedPackData : LogonCommandData {
    // The names double as the server's method names, through nameOf() in CmdRedPack. Renaming one
    // changes the call that is sent.
    enum class CmdMode { GetServerRecordList, GetGuildRecordList, GetPickedRecordList, SendRedPack, GetDayPickedCount };
    CmdMode Mode = CmdMode::GetServerRecordList;
    DESCRIBED(RedPackData, LogonCommandData)
};
// A mode added to the enum has to be added here too, since its method name is looked up in this
// list.
ENUM_NAMES(RedPackData::CmdMode, GetServerRecordList, GetGuildRecordList, GetPickedRecordList, SendRedPack,
           GetDayPickedCount)
struct CmdRedPack : HttpCommandBase<"RedPack", "", RedPackData> {
    // Replaces the empty name given to the base, so Mode must be set before the command is sent.
    std::string MethodName() const override { return nameOf(Data().Mode); }
    bool ReadJsonResult(const Json& member) override;
};
REQUEST(RedPackPickData, GuildMode, RedPackId); // GuildMode 1: a packet for the guild
struct RedPackPickResult {
    std::vector<ResourceData> Rewards;
};
// Rewards go into the result, while the day's count goes into ActivityState.
struct CmdRedPackPick : HttpCommandBase<"RedPack", "PickRedPack", RedPackPickData, RedPackPickResult> {
    bool ReadJsonResult(const Json& member) override;
};

// ---- missions
REQUEST(FinishDailyMissionData, MissionId);
struct CmdFinishDailyMission
    : HttpCommandBase<"Mission", "finishDailyMission", FinishDailyMissionData, ResourcesResult, ReadResources> {};
// Same data, result and reader as the daily mission; only the method name differs.
struct CmdFinishNewbieDailyMission : Renamed<CmdFinishDailyMission, "finishNewbieDailyMission"> {};
REQUEST(FinishMainMissionData, MissionGroupId, FinishProgress); // the step of the group
struct CmdFinishMainMission
    : HttpCommandBase<"Mission", "finishMainMission", FinishMainMissionData, ResourcesResult, ReadResources> {};
