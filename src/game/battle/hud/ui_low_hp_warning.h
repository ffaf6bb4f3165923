#pragma once
#include "engine/object/component.h"

// Flares up at each hit that the player's machine takes below half of its hit points. What it plays ends by itself.
class UILowHPWarning : public Component {
public:
    void OnPlayerHurt();

protected:
    void created() override;

private:
    DESCRIBED(UILowHPWarning, Component)
};
