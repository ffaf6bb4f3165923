#pragma once
#include "game/account/guild/guild_war_records.h"
#include "game/ui/framework/ui_transition_manager.h"

class RowList;
class Sprite;
class UIButton;
class UIImage;
class UILabel;

// The row of a player of another guild who can be attacked.
class UIGuildWarPlayerSlot : public Component {
public:
    void SetupGuild(int index, const XServerGuildWarPlayerSimpleInfo& guildData);
    void SelectTarget(bool isSelect);
    void OnSelectIconBtnPress() { m_SelectIconAction(m_Index); }
    Callback<int> m_SelectIconAction;

private:
    int m_Index = 0;
    Ref<SceneObject> m_CurImage;
    Ref<UILabel> m_PlayerText;

    DESCRIBED(UIGuildWarPlayerSlot, Component)
};

// The fight for one moon: the guilds' scores, the log, and five opponents to choose from. New opponents are drawn after
// each attack.
class UIGuildWarStageDetailPanel : public TransitionController {
public:
    static constexpr int MaxPlayCount = 10;

    void OnStartBtnPress();
    void OnInfoBtnPress();

protected:
    void enabled() override;

private:
    void SetupPanel();
    Task Refresh(XServerGuildWarPlanet planet);
    Task ShowLog();
    Task UpdateLoop();
    Task Attack(XServerGuildWarPlayerSimpleInfo target);
    void ShowRanking(const std::vector<std::shared_ptr<XServerGuildWarGuildDetail>>& guilds, int planet);
    void SetAttackList();
    void SelectAttackTarget(int index);
    void UpdateTime();
    void UpdateBtnGroup();

    std::shared_ptr<XServerGuildWarGuildDetail> m_CurGuild;
    int playCount = 0;
    int m_AttackTargetIndex = 0;

    // ---- authored
    Ref<RowList> m_PlayerSlotList, m_RankSlotList, m_GuildWarTextList;
    Ref<UILabel> m_WinnerGuildNameText, m_SatelliteText, m_GuildWarDateText, m_FightCountText, m_GuildRankText,
        m_GuildScoreText;
    Ref<UIButton> m_StartBtn;
    Ref<UIImage> m_Moon;
    std::vector<Ref<Sprite>> m_Moons; // as on the map
    Ref<SceneObject> m_NoFights;      // text for an empty log

    DESCRIBED(UIGuildWarStageDetailPanel, TransitionController)
};
