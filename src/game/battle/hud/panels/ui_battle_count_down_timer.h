#pragma once
#include "engine/object/component.h"

class UILabel;

// The whole seconds that are left.
class UIBattleCountDownTimer : public Component {
protected:
    void started() override;
    void frame() override;

private:
    void onBattleStartCountDownTime(int maxCountDown);
    void SetText(int current);

    Ref<UILabel> m_Timer;
    int m_MaxCountDown = 0;
    int m_CurDisplaySec = 0; // of battle time, as shown

    DESCRIBED(UIBattleCountDownTimer, Component)
};
