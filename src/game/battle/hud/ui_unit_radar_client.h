#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "game/battle/units/fight_sign.h"

class UIRect;
class UIUnitRadarCanvas;
class UIUnitRadarIcon;

// Shows a sign at the edge of the screen while its unit is out of sight.
class UIUnitRadarClient : public Component, public IFightSign {
public:
    static Ref<UIUnitRadarCanvas>& defaultHostPanel(); // none outside a battle

    void Init(bool isBoss) override;
    void takeAway() override { destroy(); }
    // None stands for the battle's panel, and for the present sign.
    void Init(UIRect* hostPanel, UIUnitRadarIcon* icon);

    virtual void radarObjectOn(const Vector3& viewportEdgePos, int rangeGrade);
    virtual void radarObjectOff(bool shortTimeHide);
    bool calcRadarObjectOn(Vector3& viewportEdgePos, int& rangeGrade) const;

protected:
    void started() override;
    void lateFrame() override;
    void disabled() override { radarObjectOff(false); }
    void destroyed() override { radarObjectOff(false); }

private:
    Ref<UIUnitRadarIcon> m_RadarObjectPrefab;
    float m_PrefabRadius = 0;
    Ref<UIUnitRadarIcon> m_RadarObjectInst;
    Ref<UIRect> m_HostPanel;

    DESCRIBED(UIUnitRadarClient, Component)
};
