#pragma once
#include "game/account/net_object.h"
#include "game/assets/loading/store_asset_path.h"

#include <array>

class CharInfo;
class PilotInfo;

// Three units with their pilots, as they go into battle. The player keeps several of these and fights with one.
struct NetPartyInfo : NetObject {
    int PartyGroupId = 0;
    int LeaderCharInfoId = 0; // the one that he steers; 0 is an empty seat
    int MemberOneCharInfoId = 0;
    int MemberTwoCharInfoId = 0;
    int LeaderPilotInfoId = 0;
    int MemberOnePilotInfoId = 0;
    int MemberTwoPilotInfoId = 0;
    bool IsDirty = false; // edited here and not sent yet

    int ObjectId() const override { return PartyGroupId; }
    // In the order leader, member one, member two; empty seats are 0.
    std::array<int, 3> EnumCharInfoId() const { return {LeaderCharInfoId, MemberOneCharInfoId, MemberTwoCharInfoId}; }
    std::array<int, 3> EnumPilotInfoId() const
    {
        return {LeaderPilotInfoId, MemberOnePilotInfoId, MemberTwoPilotInfoId};
    }

    DESCRIBED(NetPartyInfo)
};

// One of an opponent's team, who brings all numbers along. Loading it loads the unit; the pilot is no part of that.
struct PvpTeamUnitSlot : IStoreAssetPath {
    int CharInfoId = 0;
    int Level = 0;
    int Star = 0;
    int Quality = 0;
    int Element = 0;
    int PilotInfoId = 0;
    int PilotStar = 0;
    int BattlePoint = 0;

    CharInfo* charInfo() const;
    PilotInfo* pilotInfo() const;

    // Without a static record a load ends at once, and not well.
    Task loadRes() override;
    void freeRes() override;
    void addLoadResRefCount() override;
    bool isLoadResSuccess() const override;
    bool isLoadResFinish() const override;
    bool isLoadResInProgress() const override;
    void collectLoadResProgress(ReportProgressResult& result) const override;

    DESCRIBED(PvpTeamUnitSlot)
};
