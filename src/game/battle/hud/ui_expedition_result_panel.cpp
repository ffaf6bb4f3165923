/*
 * Shows how an attack or a revenge ended, with the rank and the items. ShowEnd is the entry: it
 * switches the panel on, lets SetupPanel choose titles and groups, and then fills up to two grids
 * through fill(). The buttons leave the battle, most of them naming the panel to go to.
 */
#include "game/battle/hud/ui_expedition_result_panel.h"

#include "game/account/resource_data.h"
#include "game/battle/hud/battle_return.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_resource_item_slot.h"

DESCRIBE(UIExpeditionResultPanel)
{
    FIELDS(m_WinPanel, m_LosePanel, m_AttackWinTitle, m_RevengeWinTitle, m_AttackLoseTitle, m_RevengeLoseTitle,
           m_RevengeItemObj, m_AttackItemTitle, m_RevengeItemTitle, m_ExpeditionItemObj, m_ItemGrid_Revenge,
           m_ItemGrid_Expedition, m_ItemPrefab, m_RankText, m_UpRankText, m_UpRankIcon);
    OPTIONAL_FIELDS(m_DownRankText, m_DownRankIcon);
    OPERATIONS(OnBackBtnPressed, OnBackToMainBtnPressed, OnTarvexLvUpBtnPressed, OnPilotLvUpBtnPressed);
}

void UIExpeditionResultPanel::ShowEnd(const VersusEnd& end)
{
    object().setOn(true);
    SetupPanel(end.isWin, end.rank, end.rankDifference, end.isRevenge);
    // Either list may be missing, and then its grid is left as it is.
    if (end.rewards) SetupItemList_Revenge(*end.rewards);
    if (end.saved) SetupItemList_Expedition(*end.saved);
}

void UIExpeditionResultPanel::SetupPanel(bool isWin, int curRank, int rankDiff, bool isRevenge)
{
    // A lost revenge also uses m_WinPanel, under its own title. Only a lost attack shows
    // m_LosePanel.
    show(m_WinPanel, isWin || isRevenge);
    show(m_LosePanel, !isWin && !isRevenge);
    // Stays on for both kinds of fight, since the rewards go into its grid either way; the titles
    // below tell them apart.
    show(m_RevengeItemObj, true);
    show(m_ExpeditionItemObj, isRevenge);
    show(m_RevengeItemTitle, isRevenge);
    show(m_AttackItemTitle, !isRevenge);
    show(m_UpRankText, rankDiff > 0);
    show(m_UpRankIcon, rankDiff > 0);
    // A fall in rank is not pointed out: with a rankDiff of -3 the signs for up and down are both
    // hidden, and only the new rank is written.
    show(m_DownRankText, false);
    show(m_DownRankIcon, false);
    show(m_RevengeWinTitle, isWin && isRevenge);
    show(m_AttackWinTitle, isWin && !isRevenge);
    show(m_RevengeLoseTitle, !isWin && isRevenge);
    show(m_AttackLoseTitle, !isWin && !isRevenge);
    write(m_RankText, curRank);
    write(m_UpRankText, rankDiff);
}

void UIExpeditionResultPanel::SetupItemList_Revenge(const std::vector<ResourceData>& dataList)
{
    fill(m_ItemList_Revenge, *m_ItemGrid_Revenge, dataList);
}
void UIExpeditionResultPanel::SetupItemList_Expedition(const std::vector<ResourceData>& dataList)
{
    fill(m_ItemList_Expedition, *m_ItemGrid_Expedition, dataList);
}

void UIExpeditionResultPanel::fill(Cells& cells, SceneObject& grid, const std::vector<ResourceData>& dataList)
{
    // Cells are kept between calls. With five from before and three items now, all five are hidden
    // and the first three come back.
    for (const Ref<UIResourceItemSlot>& cell : cells) show(cell, false);
    for (size_t i = 0; i < dataList.size(); ++i) {
        // i grows by one at a time, so a single new cell is enough for cells[i] to exist below.
        if (i == cells.size()) cells.push_back(&SceneObject::copy(*m_ItemPrefab, grid));
        show(cells[i], true);
        cells[i]->SetInfoByResource(dataList[i], false, false, false, false);
    }
}

void UIExpeditionResultPanel::OnBackBtnPressed() { leaveBattleFor("ExpeditionPanel", "needGetList"); }
void UIExpeditionResultPanel::OnBackToMainBtnPressed() { leaveBattleFor(); }
void UIExpeditionResultPanel::OnTarvexLvUpBtnPressed() { leaveBattleFor("TarvexListPanel"); }
void UIExpeditionResultPanel::OnPilotLvUpBtnPressed() { leaveBattleFor("PilotListPanel"); }
