#pragma once
#include "engine/object/component.h"

class EnemySpawnProgramme;
class StageInfo;

// Straight into a fight, for whoever works on battles: `./play --scene Battle`, with the settings `battle_stage` and
// `battle_team`. It goes past the loading scene, and puts up with stages whose map or enemies nobody has made yet.
class QuickBattle : public Component {
protected:
    void started() override;

private:
    Task Begin();
    static void chooseTeam();
    static void provideEnemies(StageInfo& stage);

    DESCRIBED(QuickBattle, Component)
};
