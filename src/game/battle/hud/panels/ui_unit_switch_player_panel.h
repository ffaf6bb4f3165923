#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"

class UIUnitSubHeader;
class Unit;

// The faces of the player's machines. The one in the fight is lit; a touch on another one brings it in.
class UIUnitSwitchPlayerPanel : public Component {
public:
    void SetIconColor(size_t index, const Color& color);

protected:
    void started() override;

private:
    void OnControlUnitChanged(Unit* oldUnit, Unit* nextUnit);

    std::vector<Ref<UIUnitSubHeader>> m_IconArray;

    DESCRIBED(UIUnitSwitchPlayerPanel, Component)
};
