#pragma once
#include "engine/data/date.h"
#include "engine/object/component.h"

#include <memory>

class BossCard;
class RowList;
class TabBar;
class UIButton;
class UILabel;
class UIWorldBossRankRewardPanel;
class UIWorldBossSeasonHeroPanel;
struct GetWorldBossDetailResult;

// The world boss, which all players of the server fight. During a season it comes at fixed hours.
class UIWorldBossStagePanel : public Component {
public:
    void OnStartBtnPress();
    void OnAddPlayCountBtnPress();
    void OnFullPowerBtnPress();
    void OnSeasonHeroBtnPress();
    void OnRankingRewardBtnPress();
    void OnEventInfoBtnPress();

protected:
    void enabled() override;
    void disabled() override;

private:
    void SetupPanel();
    Task LoadDetail();
    void ShowDetail();
    void ShowLocalDetail();
    bool ShowBoss(int stageId); // false closes the screen: the stage doesn't exist
    void SetupBossHp(int hp);
    void UpdateEnergy();
    void UpdateEventTime();
    void SetupSeasonTime();
    void UpdateSeasonTime();
    void OpenRanking(int page) const;
    bool CheckCanFightWorldBoss() const;
    void BuyEnergy();
    Task StrikeAtFullPower();
    Task ShowHeroes();

    std::shared_ptr<GetWorldBossDetailResult> m_CachedResult; // none before the first reply
    Date m_NextSeasonStartTime, m_NextSeasonEndTime;          // of the round that the countdown shows
    bool m_Waits = false;                                     // the round has not begun yet

    // ---- authored
    Ref<BossCard> m_Boss;
    Ref<TabBar> m_Rankings;
    Ref<RowList> m_RankSlotList, m_RankSlotList_Season, m_ItemList, m_IconList;
    Ref<UILabel> m_CurRank, m_CurScore, m_CurRank_Season, m_CurScore_Season, m_BestScoreText;
    Ref<UILabel> m_PlayCountText, m_RefreshTime, m_EventDateText, m_EventOpenTimeText, m_EventSeasonTimeText;
    Ref<UIButton> m_StartBtn, m_PayBtn;
    Ref<UIWorldBossSeasonHeroPanel> m_SeasonHeroPanel;
    Ref<UIWorldBossRankRewardPanel> m_RankingRewardPanel;

    DESCRIBED(UIWorldBossStagePanel, Component)
};
