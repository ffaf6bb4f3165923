#include "game/battle/units/unit.h"
#include "game/battle/units/unit_controller_base.h"

// Stands on the track and does nothing.
class UnitAIRacing : public UnitControllerBase {
public:
    bool isAI() const override { return true; }
    void onStart() override {}
    void onUpdate() override {}

    DESCRIBED(UnitAIRacing, UnitControllerBase)
};

DESCRIBE(UnitAIRacing) {}
