#pragma once
#include "engine/object/component.h"
#include "game/account/guild/guild_war_records.h"

#include <array>
#include <memory>

class UIButton;
class UIFadePanel;
class UIGuildWarGuildPopup;
class UIGuildWarTeamPanel;
class UIInvItemSlot;
class UILabel;

// A moon on the map, with the guild that holds it.
class UIGuildSatelliteSlot : public Component {
public:
    void SetupSlot(int index, const XServerGuildWarPlanet& planet, bool isSelected, bool isOwn);
    void SetupSelectIcon(bool isSelected);
    void OnSelectBtnPress();

private:
    int m_Index = 0;
    Ref<UIInvItemSlot> m_ItemIcon; // the first of its rewards
    Ref<UILabel> m_GuildName, m_SatelliteName;
    Ref<SceneObject> m_SelectIcon, m_OwnIcon;

    DESCRIBED(UIGuildSatelliteSlot, Component)
};

// The map of the guild war, in which guilds of several servers fight for moons of three grades. It leads through all
// phases, from signing up to the rewards, and updates itself while it is open.
class UIGuildWarStagePanel : public Component {
public:
    void OnToggleBtn_Easy(bool isOn) { ShowGrade(isOn, 0); }
    void OnToggleBtn_Normal(bool isOn) { ShowGrade(isOn, 1); }
    void OnToggleBtn_Hard(bool isOn) { ShowGrade(isOn, 2); }
    void SelectPlanet(int selectIndex);
    void OnJoinBtnPress();
    void OnjoinedBtnPress();
    void OnGetRewardBtn();
    void OnInfoBtnPress();
    void OnPlanetInfoBtnPress();
    void OnStartBtnPress(Ref<UIFadePanel> fadePanel);
    void OnSetTeamBtnPress(Ref<UIFadePanel> fadePanel);

    // The guild power that a grade admits. `most` 0 means no upper limit.
    struct Limits {
        int least = 0, most = 0;
        bool admits(int power) const { return power >= least && (most == 0 || power <= most); }
    };
    static Limits limitsOf(const std::vector<XServerGuildWarPlanet>& planets);

protected:
    void enabled() override;

private:
    Task KeepUp();
    Task Refresh();
    Task UpdateLoop();
    Task Join();
    Task Apply(int planet);
    Task ShowJoined();
    Task TakeReward();
    Task SetTeam(Ref<UIFadePanel> fadePanel);
    void SetupPanel();
    void SetupPlanet();
    void ShowGrade(bool isOn, int grade);
    void UpdateTime();
    void UpdateBtnGroup();
    const XServerGuildWarPlanet* Selected() const;

    std::array<std::vector<XServerGuildWarPlanet>, 3> m_PlanetList; // by grade
    std::array<Limits, 3> m_Limits;
    int m_PanelType = 0; // the grade that is shown
    int m_PlanetIndex = 0;
    int m_EventState = -1;
    int m_MyRank = 0;
    int m_BattlePoint = 0;
    bool m_IsCalResult = false;                             // the results are not there yet
    std::shared_ptr<XServerGuildWarGuildDetail> m_CurGuild; // the player's guild; none before the first reply

    // ---- authored
    std::vector<Ref<UIGuildSatelliteSlot>> m_GuildSatelliteSlotList;
    Ref<UILabel> m_TimeCountText, m_BattlePointText, m_EasyLimitBpText, m_NormalLimitBpText, m_HardLimitBpText;
    Ref<UIButton> m_JoinBtn, m_GetRewardBtn;
    Ref<SceneObject> m_JoinedGuildBtn, m_SetTeamBtn, m_PlanetInfoBtn, m_StartBtn;
    Ref<UIGuildWarGuildPopup> m_GuildListPopup;
    Ref<UIGuildWarTeamPanel> m_TeamPanel;

    DESCRIBED(UIGuildWarStagePanel, Component)
};
