#pragma once
#include "engine/object/component.h"

class UIUnitRadarIcon;

// Holds the signs of those out of sight. If there are several, the newest one is used.
class UIUnitRadarCanvas : public Component {
public:
    Ref<UIUnitRadarIcon> m_RadarNPCPrefab, m_RadarNPCBossPrefab;

protected:
    void created() override;
    void destroyed() override;

private:
    DESCRIBED(UIUnitRadarCanvas, Component)
};
