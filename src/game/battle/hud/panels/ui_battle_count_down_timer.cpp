/*
 * Counts down from a maximum that the battle announces by event. The event stores that maximum,
 * and frame() subtracts the battle's duration from it, writing the label only when the whole
 * second changes. Until the first event the maximum is 0, so the label stays at 0.
 */
#include "engine/object/component.h"
#include "engine/object/scene_object.h"
#include "engine/ui/label.h"
#include "game/battle/modes/battle_manager.h"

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

DESCRIBE(UIBattleCountDownTimer) { FIELDS(m_Timer); }

void UIBattleCountDownTimer::started()
{
    SetText(0);
    if (BattleManager* battle = BattleManager::I())
        battle->battleStartCountDownTimeEvent.add(this, &UIBattleCountDownTimer::onBattleStartCountDownTime);
}

void UIBattleCountDownTimer::SetText(int current) { m_Timer->setText(std::to_string(current)); }

// In co-op battles each wave starts a new count-down.
void UIBattleCountDownTimer::onBattleStartCountDownTime(int maxCountDown)
{
    m_MaxCountDown = maxCountDown;
    // The time passed is read from the battle, not set to 0: a maximum of 90 announced at 30.6
    // seconds shows 60.
    m_CurDisplaySec = int(BattleManager::I()->m_BattleDuration());
    SetText(std::max(0, m_MaxCountDown - m_CurDisplaySec));
}

void UIBattleCountDownTimer::frame()
{
    const BattleManager* battle = BattleManager::I();
    const int passed = battle ? int(battle->m_BattleDuration()) : 0;
    // Passed seconds are cut to whole ones, so what is left is rounded up: 12.9 of 90 shows 78.
    // Past the maximum it stays at 0.
    if (std::exchange(m_CurDisplaySec, passed) != passed) SetText(std::max(0, m_MaxCountDown - passed));
}
