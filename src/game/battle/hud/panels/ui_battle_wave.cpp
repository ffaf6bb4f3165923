#include "game/battle/hud/panels/ui_battle_wave.h"

#include "engine/object/scene_object.h"
#include "engine/ui/group.h"
#include "engine/ui/label.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/tables/stages/battle_kind.h"

DESCRIBE(UIBattleWave) { FIELDS(m_WaveCur, m_WaveMax); }

void UIBattleWave::started()
{
    SetWaveNumber(0, 0);
    if (BattleManager* battle = BattleManager::I()) battle->battleStartEvent.add(this, &UIBattleWave::onBattleStart);
    if (!state().battleKind().hasWaves) object().setOn(false);
}

void UIBattleWave::onBattleStart()
{
    if (EnemySpawner* spawner = BattleManager::I()->m_EnemySpawnerRoot.get())
        spawner->waveNumberChanged.add(this, &UIBattleWave::SetWaveNumber);
}

void UIBattleWave::SetWaveNumber(int current, int max)
{
    m_WaveCur->setText(std::to_string(current));
    m_WaveMax->setText(std::to_string(max));
    if (auto* group = get<UIGroup>()) group->setAlpha(max > 0); // hidden before the first wave
}
