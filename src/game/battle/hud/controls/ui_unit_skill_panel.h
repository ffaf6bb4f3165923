#pragma once
#include "engine/object/component.h"

class ShipInfo;
class SkillButton;
class SkillInfo;
class UIButton;
class Unit;

// Keeps the buttons in step with the machine that the player steers: its skills, what they cost and when they are
// ready. It also switches between fighting by hand and letting the machine fight by itself. Once the fight is decided
// all controls fade: the last blow has the picture to itself.
class UIUnitSkillPanel : public Component {
public:
    void OnAIModePressed(int diff); // 1 goes on to the next mode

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
