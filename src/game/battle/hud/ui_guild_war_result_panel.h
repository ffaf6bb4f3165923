#pragma once
#include "engine/object/component.h"
#include "game/battle/modes/displays.h"

class UILabel;

// The end of a fight in the guild war.
class UIGuildWarResultPanel : public Component, public IVersusEnd {
public:
    void ShowEnd(const VersusEnd& end) override;
    void SetupPanel(bool isWin, int curRank, int rankDiff); // a war has no ranks
    void OnBackBtnPressed();

private:
    Ref<SceneObject> m_WinTitle, m_LoseTitle;
    Ref<UILabel> m_ResultText;

    DESCRIBED(UIGuildWarResultPanel, Component)
};
