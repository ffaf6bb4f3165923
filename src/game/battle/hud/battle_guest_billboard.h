/*
 * Declares a component that finds its unit, looks up that unit's player name in a task and keeps
 * the label facing the camera.
 */
#pragma once
#include "engine/object/component.h"

class UILabel;
class Unit;

// The name of another player over his machine.
class BattleGuestBillboard : public Component {
protected:
    void created() override;
    void started() override;
    void lateFrame() override;

private:
    Task FindName();
    void ShowName(const std::string& name);

    Ref<Unit> m_TargetUnit;
    Ref<UILabel> m_UnitName;

    DESCRIBED(BattleGuestBillboard, Component)
};
