#include "game/battle/hud/ui_guild_war_result_panel.h"

#include "game/battle/hud/battle_return.h"
#include "game/core/text/say.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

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

void UIGuildWarResultPanel::SetupPanel(bool isWin, int, int)
{
    show(m_WinTitle, isWin);
    show(m_LoseTitle, !isWin);
    write(m_ResultText, say(isWin ? UIText::WAR_FIGHT_WON : UIText::WAR_FIGHT_LOST));
}

void UIGuildWarResultPanel::OnBackBtnPressed() { leaveBattleFor("GuildWarPanel"); }
