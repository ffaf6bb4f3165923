/*
 * Shows how a fight against other players ended, with one panel each for the arena, an expedition
 * and the guild war. Each takes a VersusEnd in ShowEnd, switches itself on and then fills its
 * titles, ranks and rewards from it. The buttons all go through leaveBattleFor, which notes the
 * wanted screen and opens the loading scene.
 */
#include "game/battle/hud/versus_end_panels.h"

#include "engine/scene/scenes.h"
#include "game/account/battles/pvp_battle_result.h"
#include "game/account/resource_data.h"
#include "game/account/roster/party_records.h"
#include "game/core/config/game_config.h"
#include "game/core/config/scene_names.h"
#include "game/core/text/say.h"
#include "game/ui/framework/ui_transition_manager.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/record_heads.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "game/ui/widgets/ui_resource_item_slot.h"
#include "texts/UIText.h"

// Leaves the battle and opens this screen of the hub, or the hub's first one.
static void leaveBattleFor(const std::string& panel = {}, const std::string& argument = {})
{
    // The wish is kept in a static, which outlives the battle's scene, and is set before the scene
    // is opened. Without a panel it stays untouched.
    if (!panel.empty())
        UITransitionManager::m_TransitionParam = std::make_shared<TransitionParamString>(panel, argument);
    Scenes::current().open(SceneNames::Loading);
}

DESCRIBE(UIPVPResultPanel)
{
    FIELDS(m_WinTitle, m_LoseTitle, m_TarvexLevelUpBtn, m_PilotLevelUpBtn, m_PvpBattlePointIcon, m_PvpBattlePointText,
           m_RankText, m_UpRankText, m_UpRankIcon, m_FaceIconPrefab, m_ListPos);
    OPTIONAL_FIELDS(m_DownRankText, m_DownRankIcon);
    OPERATIONS(OnBackBtnPressed, OnTarvexLvUpBtnPressed, OnPilotLvUpBtnPressed);
}

void UIPVPResultPanel::ShowEnd(const VersusEnd& end)
{
    object().setOn(true);
    SetupPanel(end.isWin, end.rank, end.rankDifference);
    SetRewardList(end.team);
}

void UIPVPResultPanel::SetupPanel(bool isWin, int curRank, int rankDiff)
{
    show(m_WinTitle, isWin);
    // The two level-up buttons are offered only after a defeat.
    for (const Ref<SceneObject>& part : {m_LoseTitle, m_TarvexLevelUpBtn, m_PilotLevelUpBtn}) show(part, !isWin);
    // Only a rise is shown: a difference of 3 brings up the mark and the number, while 0 or less
    // hides both. The marks for a fall stay off in every case.
    show(m_UpRankText, rankDiff > 0);
    show(m_UpRankIcon, rankDiff > 0);
    show(m_DownRankText, false);
    show(m_DownRankIcon, false);
    write(m_RankText, curRank);
    write(m_UpRankText, rankDiff);
}

void UIPVPResultPanel::SetRewardList(const std::vector<PvpTeamUnitSlot>& unitList)
{
    for (size_t i = 0; i < unitList.size(); ++i) {
        // Icons from an earlier call are used again, and a copy is made only when the list runs
        // out: three units on the first call make three icons.
        if (i == m_FaceIconList.size()) m_FaceIconList.push_back(&SceneObject::copy(*m_FaceIconPrefab, *m_ListPos));
        m_FaceIconList[i]->SetPvpUnitInfo(&unitList[i]);
        m_FaceIconList[i]->SetPvpCoin(ARENA_COINS_EACH);
    }
    const DynLoadedInlineTexture2D* coin = headOf(ResourceDataEnum::ITEM, GameConfig::PVP_POINT_ITEMID);
    // Without a picture for the coin the icon is hidden, so no empty image shows.
    show(m_PvpBattlePointIcon, coin);
    if (coin) showPicture(*m_PvpBattlePointIcon, coin);
    // The total is the share of one unit times the size of the team, so an empty team gives 0.
    write(m_PvpBattlePointText, ARENA_COINS_EACH * int(unitList.size()));
}

void UIPVPResultPanel::OnBackBtnPressed() { leaveBattleFor("ColiseumPanel"); }
void UIPVPResultPanel::OnTarvexLvUpBtnPressed() { leaveBattleFor("TarvexListPanel"); }
void UIPVPResultPanel::OnPilotLvUpBtnPressed() { leaveBattleFor("PilotListPanel"); }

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
    // Both lists are optional; a missing one leaves its cells as they are.
    if (end.rewards) SetupItemList_Revenge(*end.rewards);
    if (end.saved) SetupItemList_Expedition(*end.saved);
}

void UIExpeditionResultPanel::SetupPanel(bool isWin, int curRank, int rankDiff, bool isRevenge)
{
    // Only a lost attack uses m_LosePanel. A lost revenge stays on m_WinPanel, under its own
    // losing title.
    show(m_WinPanel, isWin || isRevenge);
    show(m_LosePanel, !isWin && !isRevenge);
    // The first list is shown for attack and revenge alike, and only its title differs; the second
    // belongs to a revenge alone.
    show(m_RevengeItemObj, true);
    show(m_ExpeditionItemObj, isRevenge);
    show(m_RevengeItemTitle, isRevenge);
    show(m_AttackItemTitle, !isRevenge);
    show(m_UpRankText, rankDiff > 0);
    show(m_UpRankIcon, rankDiff > 0);
    show(m_DownRankText, false);
    show(m_DownRankIcon, false);
    // Exactly one of these four titles is on, as they cover each pairing of result and kind of
    // fight once.
    show(m_RevengeWinTitle, isWin && isRevenge);
    show(m_AttackWinTitle, isWin && !isRevenge);
    show(m_RevengeLoseTitle, !isWin && isRevenge);
    show(m_AttackLoseTitle, !isWin && !isRevenge);
    write(m_RankText, curRank);
    write(m_UpRankText, rankDiff);
}

// Despite the name, these are the rewards of an attack too; ShowEnd passes them without asking
// which kind of fight it was.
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
    // Hiding all cells first clears leftovers: after five items, a list of two shows two cells and
    // keeps three hidden for later.
    for (const Ref<UIResourceItemSlot>& cell : cells) show(cell, false);
    for (size_t i = 0; i < dataList.size(); ++i) {
        // The index can exceed the cells by none at most, since each step adds the one it lacks.
        if (i == cells.size()) cells.push_back(&SceneObject::copy(*m_ItemPrefab, grid));
        show(cells[i], true);
        cells[i]->SetInfoByResource(dataList[i], false, false, false, false);
    }
}

// The only button here that passes an argument along with its screen.
void UIExpeditionResultPanel::OnBackBtnPressed() { leaveBattleFor("ExpeditionPanel", "needGetList"); }
void UIExpeditionResultPanel::OnBackToMainBtnPressed() { leaveBattleFor(); }
void UIExpeditionResultPanel::OnTarvexLvUpBtnPressed() { leaveBattleFor("TarvexListPanel"); }
void UIExpeditionResultPanel::OnPilotLvUpBtnPressed() { leaveBattleFor("PilotListPanel"); }

// The end of a fight in the guild war.
class UIGuildWarResultPanel : public Component, public IVersusEnd {
public:
    // The class is declared in this source file, so code elsewhere deals with it through
    // IVersusEnd.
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

// The rank and its change are accepted but not read; the outcome alone picks the title and the
// sentence.
void UIGuildWarResultPanel::SetupPanel(bool isWin, int, int)
{
    show(m_WinTitle, isWin);
    show(m_LoseTitle, !isWin);
    write(m_ResultText, say(isWin ? UIText::WAR_FIGHT_WON : UIText::WAR_FIGHT_LOST));
}

void UIGuildWarResultPanel::OnBackBtnPressed() { leaveBattleFor("GuildWarPanel"); }
