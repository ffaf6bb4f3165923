#pragma once
#include "engine/object/component.h"
#include "engine/physics/contact.h"

#include <memory>
#include <set>
#include <string>

class TrapArea;

// Base of everything that traps affect. It keeps the traps that it touches. A trap that refuses it at first may accept
// it later, and effects also start and stop while it stays inside, for example when it becomes invincible.
class TrapVictim : public Component, public IContactHandler {
public:
    struct SufferTrapBaseData {
        virtual ~SufferTrapBaseData() = default;
        Ref<TrapArea> trap;
        bool affected = false; // its effect is running
    };
    using Suffering = std::shared_ptr<SufferTrapBaseData>;

    // Whether a trap of this name has ever had an effect; the stars of a stage may ask for none.
    bool QueryTriggeredTrapName(const std::string& trapName) const { return trapNameTriggered.contains(trapName); }
    bool isInside(const TrapArea& trap) const { return find(trap) != nullptr; }

    virtual bool internal_trapCanBeTriggered(TrapArea& trap) { return (void)trap, true; }
    virtual void onTrapEnter(TrapArea& trap);
    virtual void onTrapExit(TrapArea& trap);
    virtual void onTrapStay(TrapArea& trap);

protected:
    void contactBegan(const Contact& contact) override;
    void contactEnded(const Contact& contact) override;
    void disabled() override; // leaves all traps
    // For classes that want to be taken in later and to feel changes inside: they call it from contactGoesOn.
    void stayInTrap(const Contact& contact);

    virtual Suffering createSufferTrapData(TrapArea& trap);
    virtual bool affectedByTrap(TrapArea& trap) { return (void)trap, true; }
    virtual void onTrapEffectStart(TrapArea& trap, SufferTrapBaseData& sufferData);
    virtual void onTrapEffectStop(TrapArea& trap, SufferTrapBaseData& sufferData);
    virtual void onTrapEffectStay(TrapArea& trap, SufferTrapBaseData& sufferData) { (void)trap, (void)sufferData; }

    std::vector<Suffering> trapTable; // traps that it touches

private:
    Suffering find(const TrapArea& trap) const;
    void tryToEnter(TrapArea* trap);
    void startEffect(TrapArea& trap, SufferTrapBaseData& sufferData);

    std::set<std::string> trapNameTriggered;

    DESCRIBED(TrapVictim, Component)
};
