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
// Replies of the server change it and so redraw the screens that follow it. Besides lookups it answers what is claimed
// and how strong the player is, and it keeps the models of his party loaded.
class InventoryNet : public Component {
public:
    // Made on first use. Once it is destroyed this is null until the game restarts; see Single::once.
    static InventoryNet* I();
    static bool IsDestroy(); // true once it is destroyed; ask this in clean-up code

    // Whether the account has arrived.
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

    // ---- lookups: null or 0 for what the account does not have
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

    // Adds currencies, shards and items at once. Whole units, pilots and ships come with the next reply of the server.
    void UpdateInventoryByResourceData(const ResourceData& resouceGot);

    bool IsStageWon(int stageId) const; // once is enough
    // 1: the stage is open. Else what is missing: -2 player level, -4 the stage before it, -6 the same chapter by day.
    int IsStageRequirementPass(const StageInfo& stageInfo) const;

    // ---- what is done and which prizes are claimed
    bool isRewarded(Feature feature, int flag) const;
    bool IsTutorialPassed(int flagId) const; // always true without a server
    bool IsDepositGiftUnlock() const;
    bool IsTimedGiftBought(int reqLevel) const; // also true above level 45, where no gift is offered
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
    // Points of the last step claimed in this quest; 0 when the last claim was in another one.
    int GetLastGuildQuestRewarded(int curQuestId) const;
    // Damage of the player in the special event that runs now: his best fight, and all together.
    int GetSpecialEventMaxDamage() const;
    int GetSpecialEventAccDamage() const;

    // ---- battle points. Each call goes through the account again.
    int GetPartyBattlePoint(const NetPartyInfo& party) const; // of its units with their pilots
    int GetCurrentPartyBattlePoint() const;
    int GetTotalBattlePoint() const;            // of all unlocked units and pilots
    int GetCharUnionBattlePoint() const;        // of all unions that are complete
    UnitAttrib GetCharCollectionAttrib() const; // added to every unit in battle
    // The unions that need this unit, or this pilot.
    std::vector<CharUnionInfo*> GetUnionInfoListByUnitId(int id, bool isPilot) const;
    // Those of them whose members are all unlocked and have at least this star.
    std::vector<UnlockFriendPowerData> GetUnlockUnionInfoListByStar(const std::vector<CharUnionInfo*>& existList,
                                                                    int unlockLevel) const;
    // Whether a unit has no pilot while another pilot is free: in a team that is being edited, or in the current party.
    bool CheckTeamPilotFunction(const std::vector<UnitPilotObj>& unitPilotList,
                                const std::unordered_set<int>& usedPilotList = {}) const;
    bool CheckTeamPilotFunction() const;

    // ---- loading the party: between Start and End, models and pictures of the current party are kept loaded
    void StartLoadPartyRes();
    void EndLoadPartyRes();
    void StartUpdatePartyRes() { m_PartyChanged = true; } // done in the next frame
    void FreePartyRes();                                  // unloads units and pilots, not the ship
    // Whether units and pilots are loaded or have failed. The ship does not count.
    bool IsLoadPartyResFinish() const;
    // Null before the first StartLoadPartyRes.
    const ReportProgressResult* GetLoadPartyResProgress() const { return m_PartyResProgress.get(); }
    // Members of the current party that the account has, in the order of the seats. At most one ship and one captain.
    std::vector<std::shared_ptr<NetUnitInfo>> EnumPartyUnitInfo() const;
    std::vector<std::shared_ptr<NetPilotInfo>> EnumPartyPilotInfo() const;
    std::vector<std::shared_ptr<NetShipInfo>> EnumPartyShipInfo() const;
    std::vector<std::shared_ptr<NetShipCaptainInfo>> EnumPartyShipCaptainInfo() const;

    // Opens a stage for a day in a game without a server.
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
    void fillDemoDay();
    void BeginDemoDay();
    Task KeepDemoDays();
    void fillDemoRoster();
    void fillDemoFriends();
    void fillDemoStages();
    void fillDemoOffers();
    const NetRecordSimpleInfo* simpleRecord(Feature feature) const
    {
        return recordSimpleGroup.GetNetObject(int(feature)).get();
    }
    int notedFor(Feature feature, int currentId) const;

    int partyShipId() const;
    template<class Act>
    void eachPartyList(Act act); // calls act(loaded, members) for each kind
    void loadWhoJoined();
    void releaseWhoLeft();
    bool m_LoadPartyRes = false;
    bool m_PartyChanged = false;
    bool m_SomeMayHaveLeft = false;
    int m_PartyShipId = 0;
    std::vector<std::shared_ptr<NetUnitInfo>> m_PartyUnitRes; // loaded here and not freed yet
    std::vector<std::shared_ptr<NetPilotInfo>> m_PartyPilotRes;
    std::vector<std::shared_ptr<NetShipInfo>> m_PartyShipRes;
    std::vector<std::shared_ptr<NetShipCaptainInfo>> m_PartyCaptainRes;
    std::shared_ptr<ReportProgressResult> m_PartyResProgress;

    DESCRIBED(InventoryNet, Component)
};

inline InventoryNet& account() { return *InventoryNet::I(); }
inline NetPlayerInfo& player() { return account().playerInfo; }
inline NetDailyStatusInfo& today() { return account().dailyStatusInfo; }
