#pragma once
#include "engine/object/component.h"

class UIUnitRadarIcon;

// The sheet along whose edges the signs of those out of sight stand. The newest one serves everybody.
class UIUnitRadarCanvas : public Component {
public:
    Ref<UIUnitRadarIcon> m_RadarNPCPrefab, m_RadarNPCBossPrefab;

protected:
    void created() override;
    void destroyed() override;

private:
    DESCRIBED(UIUnitRadarCanvas, Component)
};
