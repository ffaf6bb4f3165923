#pragma once
#include "game/account/battles/ranking_type.h"
#include "game/ui/framework/ui_middle_panel.h"

class TabBar;
class UIRankingSubPanel;
class UIScrollView;

// All rankings, with a tab for each. The server can add and remove tabs; the special event's rankings are only there
// during the event.
class UIRankingPanel : public Component, public IRankingPages {
public:
    void ChangeRankingPage(RankingType rT) override;
    static std::string GetNameByRankingType(RankingType type);

    void OnGoPlayBtnPressed();
    void OnUpBtnPress();
    void OnDownBtnPress();
    void OnScrollMove(const Vector2& pos);

protected:
    void enabled() override;

private:
    void UpdateToggleBtn();
    void OpenTab(int tab);
    void Scroll(float steps);

    RankingType m_PageType = RankingType::PvpRank; // remembered for the next visit
    std::vector<RankingType> m_RealDisplayPanelArray;

    // ---- authored
    std::vector<RankingType> m_ShowPanelArray;
    Ref<TabBar> m_ToggleBtnList;
    Ref<UIRankingSubPanel> m_SubPanel, m_GuildSubPanel;
    Ref<UIScrollView> m_ScrollRect;
    Ref<SceneObject> m_UpBtn, m_DownBtn;

    DESCRIBED(UIRankingPanel, Component)
};
