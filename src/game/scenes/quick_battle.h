#pragma once
#include "engine/object/component.h"

// Straight into a fight, for whoever works on battles: `./play --scene Battle`, with the settings `battle_stage` and
// `battle_team`. It goes past the loading scene.
class QuickBattle : public Component {
protected:
    void started() override;

private:
    Task Begin();
    static void chooseTeam();

    DESCRIBED(QuickBattle, Component)
};
