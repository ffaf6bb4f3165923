/*
 * Shows a short cut-in when the battle reports that a ship's skill was used. The event leads
 * through OnShipSkillUsed() to ShowUnit(), which fills in texts and picture before play() starts
 * the timed display.
 */
#include "game/battle/hud/ui_ship_skill_cutin_panel.h"

#include "game/battle/modes/battle_manager.h"
#include "game/tables/ships/ship_info.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_card_graphic_image.h"

DESCRIBE(UIShipSkillCutinPanel) { OPTIONAL_FIELDS(m_ShipImage, m_ShipName, m_ShipSkillName); }

void UIShipSkillCutinPanel::listen()
{
    if (BattleManager* battle = BattleManager::I())
        battle->onShipSkillUsed.add(this, &UIShipSkillCutinPanel::OnShipSkillUsed);
}

void UIShipSkillCutinPanel::OnShipSkillUsed(ShipInfo* shipInfo, float, float)
{
    if (shipInfo && canShow()) ShowUnit(*shipInfo);
}

void UIShipSkillCutinPanel::ShowUnit(const ShipInfo& targetShip)
{
    write(m_ShipSkillName, targetShip.SkillDisplayName());
    write(m_ShipName, targetShip.DisplayName());
    if (m_ShipImage) m_ShipImage->SetCardGraphic(&targetShip);
    play(SkillEffectCoroutine());
}

Task UIShipSkillCutinPanel::SkillEffectCoroutine()
{
    constexpr double SECONDS = 1.2;
    co_await nextFrame();
    Freeze();
    SetDisplayUIScene(false);
    // Counted in real time, because the battle stands still after Freeze().
    co_await realSeconds(SECONDS);
    // Nothing is restored here: hiding the panel leads to disabled() of the base, which does it.
    hide();
}
