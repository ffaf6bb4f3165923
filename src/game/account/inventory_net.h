#pragma once
#include "engine/object/component.h"
#include "game/account/net_object_group.h"
#include "game/account/player_records.h"
#include "game/account/progress_records.h"
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_ship_info.h"
#include "game/account/roster/net_unit_info.h"
#include "game/account/roster/party_records.h"
#include "game/account/social/social_records.h"
#include "game/core/config/unit_pilot_obj.h"

#include <unordered_set>

class ReportProgressResult;
enum class Feature;
struct ResourceData;

// The player's account, as the server last told it.
//
//     follow(this, &UIStatusBar::Refresh, player(), account().itemGroup); // follow.h
//     if (account().GetItemQty(TICKET) == 0) return popups().Confirm(...);
//
// Replies change it and tell the screens. There are three more groups of operations below the lookups: what was
// rewarded, how strong the player is, and loading the party.
class InventoryNet : public Component {
public:
    // The live one; made on first use, and after it has gone not before the restart has forgotten it.
    static InventoryNet* I();
    static bool IsDestroy(); // whoever only tidies up asks this first

    // The account is there and can be used.
    bool loadFinished = false;
    void OnlineLoadFinish() { loadFinished = true; }

    NetPlayerInfo playerInfo;
    NetDailyStatusInfo dailyStatusInfo;
    NetStatusInfo statusInfo;
    NetOldHandStatusInfo oldHandStatusInfo;

    NetObjectGroup<NetUnitInfo> unitGroup;
    NetObjectGroup<NetPilotInfo> pilotGroup;
    NetObjectGroup<NetPartyInfo> partyGroup;
    NetObjectGroup<NetShipInfo> shipGroup;
    NetObjectGroup<NetShipCaptainInfo> shipCaptainGroup;
    NetObjectGroup<NetChapterInfo> chapterHistoryGroup;
    NetObjectGroup<NetStageInfo> stageHistoryGroup;
    NetObjectGroup<NetExpeditionInfo> expeditionHistoryGroup;
    NetObjectGroup<NetItemInfo> itemGroup;
    NetObjectGroup<NetMainMissionInfo> mainMissionGroup;
    NetObjectGroup<NetDailyMissionInfo> dailyMissionGroup;
    NetObjectGroup<NetNewbieDailyMissionInfo> newbieDailyMissionGroup;
    NetObjectGroup<NetOldHandReturnMissionInfo> oldHandReturnMissionGroup;
    NetObjectGroup<NetChallengeMissionInfo> challengeStageGroup;
    NetObjectGroup<NetChallengeUnitInfo> challengeUnitGroup;
    NetObjectGroup<NetChallengePilotInfo> challengePilotGroup;
    NetObjectGroup<NetChallengeChestInfo> challengeChestInfoGroup;
    NetObjectGroup<NetChallengeDropInfo> challengeDropInfoGroup;
    NetObjectGroup<NetRecordSimpleInfo> recordSimpleGroup;
    NetObjectGroup<NetRecordSimpleInfo> serverRecordSimpleGroup;
    NetObjectGroup<NetFriendInfo> friendInfoGroup{true};
    NetObjectGroup<NetFriendInfo> friendRequestInfoGroup{true};
    NetObjectGroup<NetGuildSupplyInfo> guildSupplyInfoGroup;
    NetObjectGroup<NetGuildInviteInfo> guildInviteListGroup{true};
    NetObjectGroup<NetMailInfo> mailGroup{true};
    int mailCountHist = 0; // unread mails, as last counted

    // ---- lookups: none or 0 for what the account does not have
    std::shared_ptr<NetUnitInfo> GetUnitInfo(int charInfoId) const { return unitGroup.GetNetObject(charInfoId); }
    std::shared_ptr<NetPilotInfo> GetPilotInfo(int pilotInfoId) const { return pilotGroup.GetNetObject(pilotInfoId); }
    std::shared_ptr<NetPartyInfo> GetPartyInfo(int partyGroupId) const { return partyGroup.GetNetObject(partyGroupId); }
    std::shared_ptr<NetPartyInfo> GetCurrentPartyInfo() const { return GetPartyInfo(playerInfo.PartyGroupId); }
    std::shared_ptr<NetShipInfo> GetShipInfo(int shipInfoId) const { return shipGroup.GetNetObject(shipInfoId); }
    std::shared_ptr<NetShipCaptainInfo> GetShipCaptainInfo(int captainId) const
    {
        return shipCaptainGroup.GetNetObject(captainId);
    }
    std::shared_ptr<NetChapterInfo> GetChapterHistory(int chapterId) const
    {
        return chapterHistoryGroup.GetNetObject(chapterId);
    }
    std::shared_ptr<NetStageInfo> GetStageHistory(int stageId) const { return stageHistoryGroup.GetNetObject(stageId); }
    std::shared_ptr<NetChallengeMissionInfo> GetChallengeStageInfo(int stageId) const
    {
        return challengeStageGroup.GetNetObject(stageId);
    }
    std::shared_ptr<NetChallengeUnitInfo> GetChallengeUnitInfo(int charInfoId) const
    {
        return challengeUnitGroup.GetNetObject(charInfoId);
    }
    int GetItemQty(int itemInfoId) const;
    int GetResourceOwnQty(const ResourceData& data) const; // shards and items only

    // Adds what was won to the account at once. Whole units and the like come with the server's next sections.
    void UpdateInventoryByResourceData(const ResourceData& resouceGot);

    // Above 0: the stage is open. -2 the player's level, -4 the stage before it, -6 the same chapter by day is missing.
    int IsStageRequirementPass(const StageInfo& stageInfo) const;

    // ---- what is done and what was rewarded already
    bool IsTutorialPassed(int flagId) const; // all, without a server
    bool IsDepositGiftUnlock() const;
    bool IsTimedGiftBought(int reqLevel) const; // nothing is offered above level 45
    bool IsNewbieGiftRewarded(int reqLevel) const;
    bool IsDepositGiftRewarded(int reqLevel) const;
    bool IsAccumulatePaymentRewarded(int groupId) const;
    bool IsDailyPaymentRewarded(int groupId) const;
    bool IsAccumulatePibocoinUsageRewarded(int groupId) const;
    bool IsDailyPibocoinUsageRewarded(int groupId) const;
    bool IsAccumulateLoginRewarded(int loginDay) const;
    bool IsCollectRewarded(int groupId, int rewardCount) const;
    int GetCollectRewardedCount(int groupId) const;
    bool IsPibocoinTreasureRewarded(int requirePibocoin) const;
    bool IsPermanentLoginRewarded(int day) const;
    bool IsOldHandLoginRewarded(int day) const;
    bool IsOldHandPaymentRewarded(int groupId) const;
    bool IsDayFirstRechargeRewarded(int dayFirstRechargeId) const;
    bool IsDaySingleRechargeRewarded(int groupId) const;
    bool IsDayContinueRechargeRewarded(int continueDays) const;
    bool IsDailyVipLevelGiftRewarded(int dailyVipLevel) const;
    bool IsEnergyPurchaseRewarded(int groupdId) const;
    bool IsActPibocoinDrawEggRewarded(int groupdId) const;
    bool IsDailyStageRewarded(int groupdId) const;
    bool IsDailyCashUsageRewarded(int groupdId) const;
    bool IsInviteCodeRewarded(int inviteCodeInfoId) const;
    // 0 for another quest than the last rewarded one.
    int GetLastGuildQuestRewarded(int curQuestId) const;
    // Of the special event that runs now.
    int GetSpecialEventMaxDamage() const;
    int GetSpecialEventAccDamage() const;

    // ---- how strong he is; each asks the whole account anew
    int GetPartyBattlePoint(const NetPartyInfo& party) const; // of its machines with their pilots
    int GetCurrentPartyBattlePoint() const;
    int GetTotalBattlePoint() const;            // of all units and pilots that he owns
    int GetCharUnionBattlePoint() const;        // of all unions that are complete
    UnitAttrib GetCharCollectionAttrib() const; // added to every unit in battle
    // The unions that need this unit, or this pilot.
    std::vector<CharUnionInfo*> GetUnionInfoListByUnitId(int id, bool isPilot) const;
    // Those of them that are complete with everybody at this star or above.
    std::vector<UnlockFriendPowerData> GetUnlockUnionInfoListByStar(const std::vector<CharUnionInfo*>& existList,
                                                                    int unlockLevel) const;
    // Whether a seat without a pilot could be filled: in a team that is being put together, or in the current party.
    bool CheckTeamPilotFunction(const std::vector<UnitPilotObj>& unitPilotList,
                                const std::unordered_set<int>& usedPilotList = {}) const;
    bool CheckTeamPilotFunction() const;

    // ---- loading the party: from start to end, the models and pictures of the current party are there and follow it
    void StartLoadPartyRes();
    void EndLoadPartyRes();
    void StartUpdatePartyRes() { m_PartyChanged = true; } // looked at in the next frame
    void FreePartyRes();                                  // gives units and pilots back
    // Units and pilots are there or have failed; nobody waits for the ship.
    bool IsLoadPartyResFinish() const;
    // None before the first start.
    const ReportProgressResult* GetLoadPartyResProgress() const { return m_PartyResProgress.get(); }
    // Whom the account has of the current party, in the order of its seats; the ship and its captain are one or none.
    std::vector<std::shared_ptr<NetUnitInfo>> EnumPartyUnitInfo() const;
    std::vector<std::shared_ptr<NetPilotInfo>> EnumPartyPilotInfo() const;
    std::vector<std::shared_ptr<NetShipInfo>> EnumPartyShipInfo() const;
    std::vector<std::shared_ptr<NetShipCaptainInfo>> EnumPartyShipCaptainInfo() const;

    // Opens a stage for a day, in games without a server.
    void AddTestEvent(int stageId);

protected:
    void created() override;
    void started() override;
    void frame() override;
    void destroyed() override;

private:
    Task LoadAccount();
    // Without a server everybody plays the same account; see demo_account.cpp.
    void BuildDemoAccount();
    void fillDemoPlayer();
    void fillDemoRoster();
    void fillDemoFriends();
    void fillDemoStages();
    void fillDemoOffers();
    const NetRecordSimpleInfo* simpleRecord(Feature feature) const
    {
        return recordSimpleGroup.GetNetObject(int(feature)).get();
    }
    bool isRewarded(Feature feature, int flag) const;
    int notedFor(Feature feature, int currentId) const;

    int partyShipId() const;
    template<class Act>
    void eachPartyList(Act act); // what is loaded of a kind, and who is in the party
    void loadWhoJoined();
    void releaseWhoLeft();
    bool m_LoadPartyRes = false;
    bool m_PartyChanged = false;
    bool m_SomeMayHaveLeft = false;
    int m_PartyShipId = 0;
    std::vector<std::shared_ptr<NetUnitInfo>> m_PartyUnitRes; // loaded here and not given back yet
    std::vector<std::shared_ptr<NetPilotInfo>> m_PartyPilotRes;
    std::vector<std::shared_ptr<NetShipInfo>> m_PartyShipRes;
    std::vector<std::shared_ptr<NetShipCaptainInfo>> m_PartyCaptainRes;
    std::shared_ptr<ReportProgressResult> m_PartyResProgress;

    DESCRIBED(InventoryNet, Component)
};

inline InventoryNet& account() { return *InventoryNet::I(); }
inline NetPlayerInfo& player() { return account().playerInfo; }
inline NetDailyStatusInfo& today() { return account().dailyStatusInfo; }
