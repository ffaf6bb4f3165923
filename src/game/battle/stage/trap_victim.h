#pragma once
#include "engine/object/component.h"
#include "engine/physics/contact.h"

#include <memory>
#include <set>
#include <string>

class TrapArea;

// Somebody on whom traps act. It follows what it touches: whoever a trap refuses may be taken in later while it stays,
// and the effect of a trap begins and ends with what the victim can feel, not only at its border.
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
    void disabled() override; // it leaves all traps, at once
    // For classes that want to be taken in later and to feel changes inside: they call it from contactGoesOn.
    void stayInTrap(const Contact& contact);

    virtual Suffering createSufferTrapData(TrapArea& trap);
    virtual bool affectedByTrap(TrapArea& trap) { return (void)trap, true; }
    virtual void onTrapEffectStart(TrapArea& trap, SufferTrapBaseData& sufferData);
    virtual void onTrapEffectStop(TrapArea& trap, SufferTrapBaseData& sufferData);
    virtual void onTrapEffectStay(TrapArea& trap, SufferTrapBaseData& sufferData) { (void)trap, (void)sufferData; }

    std::vector<Suffering> trapTable; // all that it is in

private:
    Suffering find(const TrapArea& trap) const;
    void tryToEnter(TrapArea* trap);
    void startEffect(TrapArea& trap, SufferTrapBaseData& sufferData);

    std::set<std::string> trapNameTriggered;

    DESCRIBED(TrapVictim, Component)
};
