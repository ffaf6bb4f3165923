#pragma once
#include "engine/object/component.h"

// Starts the game anew, for another account or after a lost connection: everything goes, the long-lived managers last
// and in their order, and the first scene with a server comes again.
class UISceneCleanUpPage : public Component {
public:
    // Objects of this name go with the managers, those with lower numbers first.
    static void AddDelayCleanUp(const std::string& objectName, int destroyOrder);

protected:
    void started() override { start(CleanUp()); }

private:
    Task CleanUp();

    DESCRIBED(UISceneCleanUpPage, Component)
};
