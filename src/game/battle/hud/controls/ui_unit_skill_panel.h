#pragma once
#include "engine/object/component.h"

class ShipInfo;
class SkillButton;
class SkillInfo;
class UIButton;
class Unit;

// Shows the skills of the machine that the player steers, with costs and cool-downs, and switches automatic play. Once
// the fight is decided all controls fade out, to leave the last blow visible.
class UIUnitSkillPanel : public Component {
public:
    void OnAIModePressed(int diff); // 1 switches to the next mode, 0 only shows the present one

protected:
    void started() override;
    void frame() override;

private:
    void OnControlUnitChanged(Unit* oldUnit, Unit* nextUnit);
    void OnPlayerSkillUsed(SkillInfo* targetSkill, float realCoolDown);
    void OnShipSkillUsed(ShipInfo* targetShip, float remainSecond, float maxSecond);
    void OnUnitHPMPChanged(Unit* targetUnit);
    void OnBuffChanged(Unit* targetUnit);
    void OnUnitTransform(bool transformState);

    void bindSkill(size_t slot, Unit& unit);
    void showDash(Unit& unit);
    void bindShip();

    std::vector<Ref<SkillButton>> m_SkillButton; // by slot
    Ref<SkillButton> m_TransformButton;
    Ref<SkillButton> m_DashButton;
    Ref<SkillButton> m_ShipSkillButton;
    Ref<SceneObject> m_NewbieHints;
    Ref<UIButton> m_SwitchAIButton;
    Ref<SceneObject> m_AIObjDisable, m_AIObjFull, m_AIObjSemi;

    DESCRIBED(UIUnitSkillPanel, Component)
};
