/*
 * Shows whether a fight in the guild war was won: ShowEnd switches the panel on and passes the
 * outcome to SetupPanel, and the button leaves for the war's own panel.
 */
#include "engine/object/component.h"
#include "game/battle/hud/battle_return.h"
#include "game/battle/modes/displays.h"
#include "game/core/text/say.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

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

DESCRIBE(UIGuildWarResultPanel)
{
    FIELDS(m_WinTitle, m_LoseTitle, m_ResultText);
    OPERATIONS(OnBackBtnPressed);
}

void UIGuildWarResultPanel::ShowEnd(const VersusEnd& end)
{
    object().setOn(true);
    SetupPanel(end.isWin, end.rank, end.rankDifference);
}

// The rank and its difference stay unnamed because nothing here reads them.
void UIGuildWarResultPanel::SetupPanel(bool isWin, int, int)
{
    // Both titles are set on each call, so none remains from an earlier outcome.
    show(m_WinTitle, isWin);
    show(m_LoseTitle, !isWin);
    write(m_ResultText, say(isWin ? UIText::WAR_FIGHT_WON : UIText::WAR_FIGHT_LOST));
}

void UIGuildWarResultPanel::OnBackBtnPressed() { leaveBattleFor("GuildWarPanel"); }
