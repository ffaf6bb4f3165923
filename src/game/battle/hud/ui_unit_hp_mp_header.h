#pragma once
#include "game/battle/hud/ui_unit_hp_mp_header_base.h"

// The large header, for the machine that the player steers.
class UIUnitHpMpHeader : public UIUnitHpMpHeaderBase {
public:
    void OnControlUnitChanged(Unit* oldUnit, Unit* nextUnit);

protected:
    void started() override;

private:
    DESCRIBED(UIUnitHpMpHeader, UIUnitHpMpHeaderBase)
};
