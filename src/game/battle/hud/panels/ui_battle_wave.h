#pragma once
#include "engine/object/component.h"

class UILabel;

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
