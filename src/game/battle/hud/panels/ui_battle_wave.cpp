/*
 * Writes the wave numbers that the enemy spawner reports into two labels. It waits for the
 * battle's start event and only then binds SetWaveNumber() to the spawner. Until a report comes,
 * both numbers are zero.
 */
#include "engine/object/component.h"
#include "engine/object/scene_object.h"
#include "engine/ui/label.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/tables/stages/battle_kind.h"

// The number of the present wave of enemies and of all.
class UIBattleWave : public Component {
protected:
    void started() override;

private:
    void onBattleStart();
    void SetWaveNumber(int current, int max);

    Ref<UILabel> m_WaveCur;
    Ref<UILabel> m_WaveMax;

    DESCRIBED(UIBattleWave, Component)
};

DESCRIBE(UIBattleWave) { FIELDS(m_WaveCur, m_WaveMax); }

void UIBattleWave::started()
{
    SetWaveNumber(0, 0);
    if (BattleManager* battle = BattleManager::I()) battle->battleStartEvent.add(this, &UIBattleWave::onBattleStart);
    // The handler is added for battles without waves, too; only the display is turned off.
    if (!state().battleKind().hasWaves) object().setOn(false);
}

void UIBattleWave::onBattleStart()
{
    // Without a spawner the zeros from started() stay.
    if (EnemySpawner* spawner = BattleManager::I()->m_EnemySpawnerRoot.get())
        spawner->waveNumberChanged.add(this, &UIBattleWave::SetWaveNumber);
}

void UIBattleWave::SetWaveNumber(int current, int max)
{
    m_WaveCur->setText(std::to_string(current));
    m_WaveMax->setText(std::to_string(max));
}
