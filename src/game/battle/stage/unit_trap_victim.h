/*
 * Extends the contact bookkeeping of TrapVictim with the rules for units: who may enter, what each
 * effect does, and how long a teleport blocks the next one.
 */
#pragma once
#include "game/battle/stage/trap_victim.h"

class SafeModVector;
class Unit;

// The effects of traps on a unit, see TrapTypeEnum. Dead and invincible units are not affected until that
// ends.
class UnitTrapVictim : public TrapVictim {
public:
    void postToModifierVector(SafeModVector& modifierVector) const;
    void DamageUnit(TrapArea& trap);

    bool internal_trapCanBeTriggered(TrapArea& trap) override;
    void onTrapEnter(TrapArea& trap) override;

protected:
    struct UnitSufferTrapData;

    void created() override;
    // Without this, a unit refused at first would not be tried again, and HP_DAMAGE would never
    // repeat.
    void contactGoesOn(const Contact& contact) override { stayInTrap(contact); }
    Suffering createSufferTrapData(TrapArea& trap) override;
    bool affectedByTrap(TrapArea& trap) override;
    void onTrapEffectStart(TrapArea& trap, SufferTrapBaseData& sufferData) override;
    void onTrapEffectStop(TrapArea& trap, SufferTrapBaseData& sufferData) override;
    void onTrapEffectStay(TrapArea& trap, SufferTrapBaseData& sufferData) override;

private:
    void teleport(const TrapArea& trap);

    Ref<Unit> unitComponent;
    // Game time in seconds until which TELEPORT_ONE traps refuse the unit.
    double skipTeleportTime = 0;

    DESCRIBED(UnitTrapVictim, TrapVictim)
};
