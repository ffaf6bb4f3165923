#pragma once
#include "engine/object/component.h"

class UILabel;

// Shows the seconds that are left.
class UIBattleCountDownTimer : public Component {
protected:
    void started() override;
    void frame() override;

private:
    void onBattleStartCountDownTime(int maxCountDown);
    void SetText(int current);

    Ref<UILabel> m_Timer;
    int m_MaxCountDown = 0;
    int m_CurDisplaySec = 0; // seconds of the battle that have passed, as last shown

    DESCRIBED(UIBattleCountDownTimer, Component)
};
