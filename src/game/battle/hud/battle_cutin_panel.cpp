/*
 * Shows a cut-in and undoes its effects when it ends. A derived class subscribes in listen and can
 * call play with its display task and Freeze to stop the battle; disabled then ends the freeze and
 * shows the interface again.
 */
#include "game/battle/hud/battle_cutin_panel.h"

#include "engine/object/scene_object.h"
#include "engine/render/camera.h"
#include "engine/time/clocks.h"
#include "game/battle/hud/battle_freeze.h"
#include "game/battle/hud/ui_unit_radar_canvas.h"
#include "game/battle/hud/ui_unit_radar_client.h"
#include "game/battle/modes/battle_manager.h"
#include "game/core/config/game_config_manager.h"
#include "game/ui/widgets/parts.h"

DESCRIBE(BattleCutinPanel) {}

void BattleCutinPanel::enabled()
{
    // Showing the cut-in enables it again; the flag keeps that call from subscribing twice and
    // from hiding what play has just shown.
    if (std::exchange(m_IsListening, true)) return;
    listen();
    hide();
}

bool BattleCutinPanel::isShowing() const { return object().isOn(); }
bool BattleCutinPanel::canShow() const
{
    return !isShowing() && (!GameConfigManager::IsValid() || GameConfigManager::I()->EnableBossSkillAnimation);
}

void BattleCutinPanel::hide() { object().setOn(false); }

void BattleCutinPanel::play(Task display)
{
    object().setOn(true);
    if (object().isActive())
        start(std::move(display));
    else
        hide();
}

void BattleCutinPanel::Freeze()
{
    // A clock at 0 is stored as 1, because disabled takes 0 to mean that nothing was frozen.
    m_oldTimeScale = clocks().scale() > 0 ? float(clocks().scale()) : 1;
    BattleFreeze::Begin(*this);
}

void BattleCutinPanel::disabled()
{
    if (std::exchange(m_oldTimeScale, 0.0f) <= 0) return;
    BattleFreeze::End(*this);
    putAway();
    SetDisplayUIScene(true);
    hide(); // if only a parent was hidden, it must not come back with it
}

void BattleCutinPanel::SetDisplayUIScene(bool display)
{
    show(UIUnitRadarClient::defaultHostPanel(), display);
    if (const BattleManager* battle = BattleManager::I()) show(battle->m_BattleUICam, display);
}
