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

// A mission in a list of the missions screen: its goal, progress and prizes, and one button that leads to where it is
// done or claims the prizes.
class UIDailyMissionSlot : public Component {
public:
    // Icon and amount of a prize like money or energy. Other prizes are told in words.
    struct Mark {
        ResourceDataEnum kind = ResourceDataEnum::NONE;
        Ref<SceneObject> mark;
        Ref<UILabel> count;
        DESCRIBED(Mark)
    };

    void SetupSlot(const MissionSlotData& mission); // a step of a main mission
    void SetupSlot(const Ref<DailyMissionInfo>& mission);
    void SetupSlot(); // a placeholder for a mission to come
    void CheckMissionIsClear();

    void OnGoBtnPress();
    void OnGetBtnPress();

    // For lessons, which look for the row of a certain mission.
    bool canGet() const;
    const MissionSlotData* mainInfo() const { return m_MainInfo.m_MainInfo ? &m_MainInfo : nullptr; }
    const DailyMissionInfo* dailyInfo() const { return m_DailyInfo.get(); }

    Task EndTimeCountDown(Date targetTime);

private:
    void SetupTexts(const std::string& name, bool isLimited, int lostRankExp);
    void SetItemInfo(std::vector<ResourceData> rewards);
    void ShowButtons(bool canGo, bool canGet, bool isEarly);
    void setClearMissionCount(int curCount, int maxCount);

    MissionSlotData m_MainInfo; // one of the two is set
    Ref<DailyMissionInfo> m_DailyInfo;
    DailyMissionSubType m_MissionSubType = DailyMissionSubType::Clear_Mission;
    std::vector<ResourceData> m_Rewards;

    // ---- authored
    Ref<UIInvItemSlot> m_MissionIcon;
    Ref<UILabel> m_MissionName, m_ClearMissionCount, m_ItemText, m_EndGameText, m_LostRankExpText;
    std::vector<Mark> m_Marks;
    Ref<SceneObject> m_GoBtn, m_GetBonusBtn, m_CantGetBonusBtn, m_EndGameObj;
    Ref<SceneObject> m_BgImg, m_BgImg_RankMission; // the second one for missions whose failure costs RankExp

    DESCRIBED(UIDailyMissionSlot, Component)
};
