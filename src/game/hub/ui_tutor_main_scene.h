#pragma once
#include "engine/object/component.h"

// Who gives the lessons of the hub. There are none yet; so far it notes what the player has learnt without them, which
// opens the news and the machines' own ways of fighting.
class UITutorMainScene : public Component {
public:
    void CheckNeedTutorial(); // each time the home screen comes

private:
    DESCRIBED(UITutorMainScene, Component)
};
