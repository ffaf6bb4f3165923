#pragma once
#include "engine/data/date.h"
#include "engine/object/scene_object.h"
#include "game/account/progress_records.h"
#include "game/account/resource_data.h"

class UIInvItemSlot;
class UILabel;

// The pages of the missions screen; `Max` counts those that have a tab.
enum class DAILY_MISSION_PANEL_TYPE { Daily, Main, Rank, Max, Limited };

// Where a mission sends the player.
enum class DailyMissionSubType {
    Shop_UsePiboCoin,
    Buy_Energy,
    Buy_GCoin,
    Draw_Card,
    Upgrade_Tarvex,
    Upgrade_Pilot,
    Clear_Mission,
    Clear_Hard_Mission,
    Clear_EventStage,
    Clear_PVPBattle,
    Clear_StarWar,
    Clear_FortressReset,
    Guild,
    Clear_Expedition,
    Upgrade_Ship,
    Rank_Title,
    Clear_Faction_War,
    Daily_Check_In,
};
ENUM_NAMES(DailyMissionSubType, Shop_UsePiboCoin, Buy_Energy, Buy_GCoin, Draw_Card, Upgrade_Tarvex, Upgrade_Pilot,
           Clear_Mission, Clear_Hard_Mission, Clear_EventStage, Clear_PVPBattle, Clear_StarWar, Clear_FortressReset,
           Guild, Clear_Expedition, Upgrade_Ship, Rank_Title, Clear_Faction_War, Daily_Check_In)

// A mission in a list: what is asked, how far it is, what it brings, and one button: to where it is done, or to take
// the prizes. It stands on a page of the missions screen.
class UIDailyMissionSlot : public Component {
public:
    // How much of one kind; each kind that is not money or the like stands in words.
    struct Mark {
        ResourceDataEnum kind = ResourceDataEnum::NONE;
        Ref<SceneObject> mark;
        Ref<UILabel> count;
        DESCRIBED(Mark)
    };

    void SetupSlot(const MissionSlotData& mission); // a step of a main mission
    void SetupSlot(const Ref<DailyMissionInfo>& mission);
    void SetupSlot(); // announces one that is still to come
    void CheckMissionIsClear();

    void OnGoBtnPress();
    void OnGetBtnPress();

    // For lessons, which look for a row of their own.
    bool canGet() const;
    const MissionSlotData* mainInfo() const { return m_MainInfo.m_MainInfo ? &m_MainInfo : nullptr; }
    const DailyMissionInfo* dailyInfo() const { return m_DailyInfo.get(); }

    Task EndTimeCountDown(Date targetTime);

private:
    void SetupTexts(const std::string& name, bool isLimited, int lostRankExp);
    void SetItemInfo(std::vector<ResourceData> rewards);
    void ShowButtons(bool canGo, bool canGet, bool isEarly);
    void setClearMissionCount(int curCount, int maxCount);

    MissionSlotData m_MainInfo; // one of these two
    Ref<DailyMissionInfo> m_DailyInfo;
    DailyMissionSubType m_MissionSubType = DailyMissionSubType::Clear_Mission;
    std::vector<ResourceData> m_Rewards;

    // ---- authored
    Ref<UIInvItemSlot> m_MissionIcon;
    Ref<UILabel> m_MissionName, m_ClearMissionCount, m_ItemText, m_EndGameText, m_LostRankExpText;
    std::vector<Mark> m_Marks;
    Ref<SceneObject> m_GoBtn, m_GetBonusBtn, m_CantGetBonusBtn, m_EndGameObj;
    Ref<SceneObject> m_BgImg, m_BgImg_RankMission; // the second one when a failure costs standing

    DESCRIBED(UIDailyMissionSlot, Component)
};
