#pragma once
#include "engine/object/component.h"

// Flashes at each hit that leaves the player's machine with less than half of its hit points. The animation hides it
// again.
class UILowHPWarning : public Component {
public:
    void OnPlayerHurt();

protected:
    void created() override;

private:
    DESCRIBED(UILowHPWarning, Component)
};
