#pragma once
#include "game/battle/stage/trap_victim.h"

class SafeModVector;
class Unit;

// What traps do to a unit; TrapTypeEnum says it in a line each. The dead and the invincible feel nothing, and begin to
// feel it when that ends.
class UnitTrapVictim : public TrapVictim {
public:
    void postToModifierVector(SafeModVector& modifierVector) const;
    void DamageUnit(TrapArea& trap);

    bool internal_trapCanBeTriggered(TrapArea& trap) override;
    void onTrapEnter(TrapArea& trap) override;

protected:
    struct UnitSufferTrapData;

    void created() override;
    void contactGoesOn(const Contact& contact) override { stayInTrap(contact); }
    Suffering createSufferTrapData(TrapArea& trap) override;
    bool affectedByTrap(TrapArea& trap) override;
    void onTrapEffectStart(TrapArea& trap, SufferTrapBaseData& sufferData) override;
    void onTrapEffectStop(TrapArea& trap, SufferTrapBaseData& sufferData) override;
    void onTrapEffectStay(TrapArea& trap, SufferTrapBaseData& sufferData) override;

private:
    void teleport(const TrapArea& trap);

    Ref<Unit> unitComponent;
    double skipTeleportTime = 0;

    DESCRIBED(UnitTrapVictim, TrapVictim)
};
