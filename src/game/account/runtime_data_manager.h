#pragma once
#include "engine/data/date.h"
#include "engine/event/event.h"
#include "engine/object/component.h"
#include "game/account/net_object_group.h"
#include "game/core/config/unit_pilot_obj.h"

class InventoryNet;
class StageInfo;
class Texture;
class TimedGiftInfo;
enum class StageType;
struct AccumulateLoginData;
struct AccumulateLoginPrizeDataFormatted;
struct AccumulatePaymentData;
struct AccumulatePaymentPrizeDataFormatted;
struct AccumulatePibocoinUsageData;
struct ActPibocoinDrawEggData;
struct AdhocAnnouncementData;
struct AnnouncementData;
struct ClientBattleResult;
struct CollectDataFormatted;
struct ComboGiftData;
struct ComboGiftRecord;
struct CoopBattleEventData;
struct DailyCashUsageData;
struct DailyPaymentData;
struct DailyPibocoinUsageData;
struct DailyStageData;
struct DayContinueRechargeData;
struct DayContinueRechargeRecord;
struct DayFirstRechargeData;
struct DayGiftData;
struct DayShiftedGoldcoinRechargeData;
struct DayShopData;
struct DaySingleRechargeData;
struct EnergyPurchaseData;
struct EventCenterData;
struct EventDrawEggData;
struct EventGiftData;
struct EventGiftItemData;
struct EventStageData;
struct EventStageDropData;
struct FactionWarDetailData;
struct GameLoginSetting;
struct GuildShopData;
struct InviteCodeRecordData;
struct ItemmallData;
struct ItemmallGiftData;
struct ItemmallRecordData;
struct LuckyRouletteData;
struct NetFriendInfo;
struct NetPilotInfo;
struct NetShipInfo;
struct NetUnitInfo;
struct NewsDataFormatted;
struct OldHandReturnMissionGiftDataFormatted;
struct OldHandReturnSettingData;
struct OldHandSettingCompleteGiftData;
struct PibocoinTreasureData;
struct PvpBattleResult;
struct PvpShopData;
struct PvpTeamDetail;
struct RankPrizeData;
struct RankTitleShopData;
struct RedPackPickedRecordData;
struct RedPackRecordData;
struct ServerConfigData;
struct ServerListData;
struct ServerNameListData;
struct SpecialEventStageData;
struct StarWarShopData;
struct StarWarShopInfo;
struct SupplyBoxData;
struct TimedDrawEggData;
struct UnitAttrib;
struct UnitStarRewardData;
struct UnitStarRewardRecord;
struct WorldBossSeasonDetail;
struct XServerBossEventData;
struct XServerGuildRankingSlot;
struct XServerGuildWarEventDetail;
struct XServerGuildWarGuildDetail;
struct XServerGuildWarPlanet;
struct XServerGuildWarPlayerDetail;
struct XServerGuildWarPlayerSimpleInfo;
struct XServerGuildWarRewardGroup;

// What belongs to the running client and not to the account: the chosen server, its clock, what it offers just now, and
// the next battle. Whoever reads a record includes the header of that record.
//
// A record is replaced whole when the server sends a newer one; who keeps the pointer keeps the old one. The server
// clock stands still until the server has told its time.
class RuntimeDataManager : public Component {
public:
    // One unit of a battle.
    struct BattleUnitInfo {
        std::string m_HeaderName; // over a helper's unit; empty for the player's own
        std::shared_ptr<NetUnitInfo> m_UnitInfo;
        std::shared_ptr<NetPilotInfo> m_PilotInfo;
    };
    template<class T>
    using Record = std::shared_ptr<T>;

    RuntimeDataManager();
    ~RuntimeDataManager() override;

    // The live one; made on first use, and after it has gone not before the restart has forgotten it.
    static RuntimeDataManager* I();
    static bool IsDestroy();

    // ---- the server
    std::string HttpServerUrl; // ends in "?"
    std::string loginToken;
    bool ForceRelogin = false; // it wants everybody to sign in anew
    Record<::ServerConfigData> ServerConfigData;
    std::vector<ServerListData> ServerList;
    std::vector<ServerNameListData> ServerNameList;
    Record<::GameLoginSetting> GameLoginSetting;

    // ---- its clock; see server_clock.h
    Date ServerDateTime;
    Span NextResetTimeSpan;   // to the next 03:00; nothing else happens then
    double LastCheckTime = 0; // real time of its last step
    void StartServerTimer();
    // "ServerTime" of a reply: seconds since 1970, UTC.
    void setServerTime(double unixSeconds);

    // ---- the next battle, or the one that runs
    Ref<StageInfo> battleStageInfo;
    StageType battleStageType() const;
    int battleStageStartWave = 0; // both 0: the whole stage
    int battleStageEndWave = 0;
    std::string battleEndLevelName = "Tarvex_MainScene";
    Record<ClientBattleResult> battleRecord;
    std::vector<BattleUnitInfo> battleUnitArray;   // the first is steered by the player
    std::vector<BattleUnitInfo> battleAIUnitArray; // fight beside him by themselves
    Record<UnitAttrib> battleUnitAttribBonus;
    std::vector<Record<NetShipInfo>> battleShipArray; // one or none

    // Screens choose one of these before they load a battle; false: there is nobody to fight. The start command comes
    // afterwards, since its reply brings the record with the server's number of the battle.
    bool SetDefaultBattleInfo(); // the current party
    bool SetGuildBattleInfo(const std::vector<UnitPilotObj>& tarvexObjList, int shipID);
    bool SetStarWarBattleInfo(const std::vector<std::shared_ptr<NetFriendInfo>>& friendHelper); // with friends' leaders
    // Leaves the record to the caller.
    bool SetFactionWarBattleInfo(const std::vector<int>& charInfoIds, const std::vector<int>& pilotInfoIds, int shipID);

    // ---- what screens remember from one to the next
    int lastPlayerLevel = 0;
    int showingIndex = -1; // the chapter
    int showingHardMode = 0;
    int LastShowChapter = -1; // of the expeditions
    bool NeedShowNewPopup = true;
    bool disableTutorial = false;
    bool needCheckTimedGift = true;
    Date timedGiftCountTime; // from here the offer counts down
    Ref<TimedGiftInfo> timedGiftInfo;
    int SelectShipId = 0;
    int SelectShipCaptain = 0;
    int SelectExpeditonStrikeTarget = 0;
    int RevengeExpeditonID = 0;
    std::vector<UnitPilotObj> ExpeditionStrikeUnitList;
    Ref<Texture> CaptureLoadingScreen;

    // ---- news and messages
    Event<> OnNewsDataLoaded;
    std::vector<NewsDataFormatted> NewsDataFormattedList;
    Date m_NextGetAnnouncementTime;
    std::vector<AnnouncementData> AnnouncementDataList;
    std::vector<AdhocAnnouncementData> AdHocAnnouncementDataList;
    std::vector<std::string> UrgentAnnouncementDataList;
    NetObjectGroup<NetFriendInfo> FriendRecommandInfoGroup;

    // ---- shops
    std::vector<ItemmallData> ItemmallDataList;
    std::vector<ItemmallGiftData> ItemmallGiftDataList;
    std::vector<ItemmallRecordData> ItemmallRecordDataList;
    std::vector<DayShopData> DayShopDataList;
    std::vector<PvpShopData> PvpShopDataList;
    std::vector<RankTitleShopData> RankTitleShopDataList;
    std::vector<GuildShopData> GuildShopDataList;
    Record<::StarWarShopInfo> StarWarShopInfo;
    std::vector<StarWarShopData> StarWarShopDataList;
    std::vector<Record<ComboGiftData>> ComboGiftDataList;
    std::vector<ComboGiftRecord> ComboGiftRecordList;
    std::vector<EventGiftData> EventGiftDataList;
    std::vector<EventGiftItemData> EventGiftItemDataList;

    // ---- activities
    std::vector<DayGiftData> DayGiftDataList;
    std::vector<Record<EventCenterData>> EventCenterDataList;
    std::vector<EventStageData> EventStageDataList;
    std::vector<EventStageDropData> EventStageDropDataList;
    std::vector<CollectDataFormatted> CollectDataList;
    std::vector<PibocoinTreasureData> PibocoinTreasureDataList;
    std::vector<EventDrawEggData> EventDrawEggDataList;
    std::vector<Record<TimedDrawEggData>> TimedDrawEggDataList;
    std::vector<InviteCodeRecordData> InviteCodeRecordList;
    Record<::AccumulatePaymentData> AccumulatePaymentData;
    Record<::DailyPaymentData> DailyPaymentData;
    Record<::AccumulatePibocoinUsageData> AccumulatePibocoinUsageData;
    Record<::DailyPibocoinUsageData> DailyPibocoinUsageData;
    Record<::AccumulateLoginData> AccumulateLoginData;
    Record<::LuckyRouletteData> LuckyRouletteData;
    Record<::SupplyBoxData> SupplyBoxData;
    Record<::ActPibocoinDrawEggData> ActPibocoinDrawEggData;
    Record<::EnergyPurchaseData> EnergyPurchaseData;
    Record<::DailyStageData> DailyStageData;
    Record<::DailyCashUsageData> DailyCashUsageData;
    Record<::DayFirstRechargeData> DayFirstRechargeData;
    Record<::DaySingleRechargeData> DaySingleRechargeData;
    Record<::DayContinueRechargeData> DayContinueRechargeData;
    Record<::DayContinueRechargeRecord> DayContinueRechargeRecord;
    std::vector<DayShiftedGoldcoinRechargeData> DayShiftedGoldcoinRechargeDataList;
    Record<::UnitStarRewardData> UnitStarRewardData;
    std::vector<UnitStarRewardRecord> UnitStarRewardRecordList;
    int RedPackDayPickedCount = 0;
    std::vector<RedPackRecordData> RedPackServerRecordList;
    std::vector<RedPackRecordData> RedPackGuildRecordList;
    std::vector<RedPackPickedRecordData> RedPackPickedRecordList;

    // ---- for players who come back
    Record<::OldHandReturnSettingData> OldHandReturnSettingData;
    std::vector<AccumulateLoginPrizeDataFormatted> OldHandDayGiftDataList;
    std::vector<AccumulatePaymentPrizeDataFormatted> OldHandPaymentDataList;
    std::vector<OldHandReturnMissionGiftDataFormatted> OldHandMissionDataList;
    std::vector<OldHandSettingCompleteGiftData> OldHandCompleteGiftDataList;

    // ---- bosses, wars and rankings; none until there is one, but for the first two and PvpAttackTeam
    Record<::SpecialEventStageData> SpecialEventStageData;
    Record<::FactionWarDetailData> FactionWarDetailData;
    Record<::WorldBossSeasonDetail> WorldBossSeasonDetail;
    Record<::CoopBattleEventData> CoopBattleEventData;
    Record<::XServerBossEventData> XServerBossEventData;
    Record<XServerGuildRankingSlot> XServerBossGuildRank;
    Record<::XServerGuildWarEventDetail> XServerGuildWarEventDetail;
    std::vector<XServerGuildWarPlanet> XServerGuildWarPlanetList;
    std::vector<XServerGuildWarRewardGroup> XServerGuildWarRewardGroupList;
    Record<XServerGuildWarPlayerDetail> m_XServerGuildWarTeam;
    Record<XServerGuildWarPlanet> m_XServerGuildWarSelectPlanet;
    std::vector<Record<XServerGuildWarGuildDetail>> m_OccupationGuildList;
    std::vector<XServerGuildWarPlayerSimpleInfo> m_GuildWarDisplayPlayerList;
    Record<PvpBattleResult> GuildWarResult;
    Record<PvpTeamDetail> PvpAttackTeam;
    Record<PvpBattleResult> PvpShowBattleResult;
    Record<PvpBattleResult> ExpeditionAttackResult;
    std::vector<RankPrizeData> DrawEggRankPrizeList;
    std::vector<RankPrizeData> FortressRankPrizeList;
    std::vector<RankPrizeData> PvpRankPrizeList;
    std::vector<RankPrizeData> GBFRankPrizeList;
    std::vector<RankPrizeData> RmbRankPrizeList;
    std::vector<RankPrizeData> SpecialEventRankPrizeList;
    std::vector<RankPrizeData> SpecialEventHighDamageRankPrizeList;
    std::vector<RankPrizeData> StarWarSpeedRankPrizeList;
    std::vector<RankPrizeData> TimedDrawEggRankPrizeList;

    // ---- what stores want to hear back
    std::string QiHuUserId;
    std::string QiHuUsername;
    std::string QiHuNotifyUrl;
    int64_t UCPlayerCreateOn = 0;

    // The same entries in another order.
    template<class T>
    static std::vector<T> ShuffleList(const std::vector<T>& list)
    {
        std::vector<T> shuffled;
        for (size_t place : shuffledPlaces(list.size())) shuffled.push_back(list[place]);
        return shuffled;
    }

protected:
    void created() override;
    void destroyed() override;

private:
    Task UpdateServerTime();
    void prepareBattle(const InventoryNet& account, int shipId);
    static std::vector<size_t> shuffledPlaces(size_t count);

    TaskHandle m_ServerTimer;

    DESCRIBED(RuntimeDataManager, Component)
};
