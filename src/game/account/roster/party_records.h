#pragma once
#include "game/account/net_object.h"
#include "game/assets/loading/store_asset_path.h"

#include <array>

class CharInfo;
class PilotInfo;

// Three units with their pilots. The player has several parties and fights with one of them.
struct NetPartyInfo : NetObject {
    int PartyGroupId = 0;
    int LeaderCharInfoId = 0; // controlled by the player; 0: empty seat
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

// A unit of an opponent's team, with its values from the server. Loading it loads the unit, not the pilot.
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

    // Fails at once without a static record.
    Task loadRes() override;
    void freeRes() override;
    void addLoadResRefCount() override;
    bool isLoadResSuccess() const override;
    bool isLoadResFinish() const override;
    bool isLoadResInProgress() const override;
    void collectLoadResProgress(ReportProgressResult& result) const override;

    DESCRIBED(PvpTeamUnitSlot)
};
