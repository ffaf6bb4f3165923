#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"

class UIFaceIcon;
class UIImage;
class UILabel;
class UIUnitStateBar;
class Unit;

// The face of a machine of the player's side with all its gauges. Events mark it; the next frame redraws it once.
class UIUnitHpMpHeaderBase : public Component {
public:
    static constexpr int POINTS_EACH = 100; // of skill and dash points that one image stands for

    // Its place among the players of a room by damage; hidden everywhere else.
    void UpdateDamageRank();
    void SetColor(const Color& color); // not the dash points and the shield
    Unit* target() const { return m_TargetUnit.get(); }

protected:
    void frame() override;
    // One handler for hit points and shields.
    void OnUnitHPMPChanged(Unit* targetUnit);
    void Follow(Unit* unit);
    void Leave(Unit* unit);
    void ShowFace();

    Ref<UIUnitStateBar> m_HpBar, m_DamageShieldBar;
    Ref<UIFaceIcon> m_UnitFace;
    bool m_IsHPMPChanged = false;
    Ref<Unit> m_TargetUnit;
    std::vector<Ref<UIImage>> m_SpPoints, m_DashPoints;
    Ref<UILabel> m_DamageRank;

private:
    DESCRIBED(UIUnitHpMpHeaderBase, Component)
};
