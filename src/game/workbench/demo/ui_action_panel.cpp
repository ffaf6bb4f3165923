/*
 * Mirrors the battle's action queue in a fixed row of boxes, the acting machine first. A redraw
 * comes from the end of a turn or from a late frame that finds the queue's length changed. Both
 * lead to the same method, which reads the whole queue afresh and lets each box look up its own
 * portrait.
 */
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/widgets/parts.h"
#include "game/workbench/demo/bs_battle_manager.h"

// One machine in the order of turns.
class UITurnBox : public Component {
public:
    void SetTurnBoxDetail(SideIndex sideIndex, int charInfoId);

private:
    Ref<SceneObject> m_PlayerSide, m_EnemySide;
    Ref<RecordPicture> m_PlayerFace, m_EnemyFace;

    DESCRIBED(UITurnBox, Component)
};
DESCRIBE(UITurnBox) { FIELDS(m_PlayerSide, m_EnemySide, m_PlayerFace, m_EnemyFace); }

void UITurnBox::SetTurnBoxDetail(SideIndex sideIndex, int charInfoId)
{
    show(m_PlayerSide, sideIndex == SideIndex::PLAYER_SIDE);
    show(m_EnemySide, sideIndex == SideIndex::ENEMY_SIDE);
    const CharInfo* unit = StaticResManager::GetInfoByID<CharInfo>(charInfoId);
    // Both faces get the picture, though just the one on the machine's side is visible. An id
    // without a table entry shows an empty texture, so no portrait of an earlier machine stays
    // behind.
    for (const Ref<RecordPicture>& face : {m_PlayerFace, m_EnemyFace})
        face->Show(unit ? unit->headIconRef : DynLoadedInlineTexture2D());
}

// The order of turns: who acts now, and who comes after.
class UIActionPanel : public Component {
protected:
    void started() override { BSBattleManager::I()->onTurnEndEvent.add(this, &UIActionPanel::UpdateTurnBoxUI); }
    void lateFrame() override
    {
        // Machines that join or fall are shown at once.
        if (BSBattleManager::I() && BSBattleManager::I()->GetActionQueue().size() != m_Shown) UpdateTurnBoxUI();
    }

private:
    void UpdateTurnBoxUI();

    std::vector<Ref<UITurnBox>> m_TurnBoxList;
    size_t m_Shown = 0;

    DESCRIBED(UIActionPanel, Component)
};
DESCRIBE(UIActionPanel) { FIELDS(m_TurnBoxList); }

void UIActionPanel::UpdateTurnBoxUI()
{
    const BSTurnRules::Queue& queue = BSBattleManager::I()->GetActionQueue();
    // Remembering the length here keeps lateFrame from redrawing until it changes again. A new
    // order of equal length waits for the end of the turn.
    m_Shown = queue.size();
    for (size_t i = 0; i < m_TurnBoxList.size(); ++i) {
        // With 8 boxes and 5 machines the last 3 boxes are hidden; machines beyond the last box
        // are not shown.
        show(m_TurnBoxList[i], i < queue.size());
        if (i < queue.size()) m_TurnBoxList[i]->SetTurnBoxDetail(queue[i]->SideIndex, queue[i]->UnitInfo->CharInfoId);
    }
}
