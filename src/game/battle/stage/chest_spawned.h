#pragma once
#include "engine/object/component.h"

class EnemySpawner;

// Connects a chest with its spawner and reports once that it is gone.
class ChestSpawned : public Component {
public:
    void init(EnemySpawner& spawner);
    void onDie();

protected:
    void destroyed() override { report(); }

private:
    bool report(); // false if it was reported before

    Ref<EnemySpawner> bornSpawner; // null after the report

    DESCRIBED(ChestSpawned, Component)
};
