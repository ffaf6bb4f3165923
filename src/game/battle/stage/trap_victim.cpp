/*
 * Turns the collider contacts of an object into entries in trapTable, one for each trap that has
 * taken it in, and runs the effects of those traps. Entering and being affected are separate:
 * tryToEnter asks the trap for admission, while affectedByTrap decides whether the effect runs for
 * somebody inside. The affected flag of the entry links the two, and onTrapStay compares it with
 * the current answer to start, continue or stop the effect.
 */
#include "game/battle/stage/trap_victim.h"

#include "engine/object/scene_object.h"
#include "engine/physics/collider.h"
#include "game/battle/stage/trap_area.h"

#include <algorithm>

DESCRIBE(TrapVictim) {}

// ---- contacts

void TrapVictim::tryToEnter(TrapArea* trap)
{
    if (!trap || !isActiveAndEnabled() || !trap->victimLayerMask.has(object().layer()) || trap->isVictim(*this)) return;
    if (trap->TrapCanBeTriggered(*this)) trap->onVictimEnter(*this);
}

void TrapVictim::contactBegan(const Contact& contact) { tryToEnter(TrapArea::getTrapArea(contact.other)); }

void TrapVictim::stayInTrap(const Contact& contact)
{
    // Somebody who touches the trap without being its victim was refused earlier, so each call
    // tries the entry again.
    TrapArea* trap = TrapArea::getTrapArea(contact.other);
    if (trap && trap->isVictim(*this))
        onTrapStay(*trap);
    else
        tryToEnter(trap);
}

void TrapVictim::contactEnded(const Contact& contact)
{
    if (TrapArea* trap = TrapArea::getTrapArea(contact.other); trap && trap->isVictim(*this)) trap->onVictimExit(*this);
}

void TrapVictim::disabled()
{
    // Walks over a copy, because an exit that arrives at onTrapExit erases from trapTable and
    // would invalidate the iterators.
    for (const Suffering& suffering : std::vector(trapTable))
        if (suffering->trap) suffering->trap->onVictimExit(*this);
    trapTable.clear();
}

// ---- effects

TrapVictim::Suffering TrapVictim::find(const TrapArea& trap) const
{
    const auto found =
        std::ranges::find_if(trapTable, [&trap](const Suffering& suffering) { return suffering->trap == &trap; });
    // Returns a shared pointer, so the entry outlives its removal from the table while a caller
    // still uses it.
    return found == trapTable.end() ? nullptr : *found;
}

TrapVictim::Suffering TrapVictim::createSufferTrapData(TrapArea&) { return std::make_shared<SufferTrapBaseData>(); }

void TrapVictim::startEffect(TrapArea& trap, SufferTrapBaseData& sufferData)
{
    trapNameTriggered.insert(trap.object().name());
    onTrapEffectStart(trap, sufferData);
}

void TrapVictim::onTrapEnter(TrapArea& trap)
{
    // The entry is made even if affectedByTrap refuses; onTrapStay can then start the effect
    // later.
    const Suffering suffering = createSufferTrapData(trap);
    suffering->trap = &trap;
    trapTable.push_back(suffering);
    if (affectedByTrap(trap)) startEffect(trap, *suffering);
}

void TrapVictim::onTrapStay(TrapArea& trap)
{
    const Suffering suffering = find(trap);
    if (!suffering) return;
    const bool isAffected = affectedByTrap(trap);
    if (isAffected && !suffering->affected)
        startEffect(trap, *suffering);
    else if (isAffected)
        onTrapEffectStay(trap, *suffering);
    else if (suffering->affected)
        onTrapEffectStop(trap, *suffering);
}

void TrapVictim::onTrapExit(TrapArea& trap)
{
    const Suffering suffering = find(trap);
    if (!suffering) return;
    if (suffering->affected) onTrapEffectStop(trap, *suffering);
    std::erase(trapTable, suffering);
}

// Overrides must call this; otherwise affected stays false and onTrapStay starts the effect again
// each time.
void TrapVictim::onTrapEffectStart(TrapArea&, SufferTrapBaseData& sufferData) { sufferData.affected = true; }
void TrapVictim::onTrapEffectStop(TrapArea&, SufferTrapBaseData& sufferData) { sufferData.affected = false; }
