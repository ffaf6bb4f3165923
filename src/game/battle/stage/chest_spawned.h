#pragma once
#include "engine/object/component.h"

class EnemySpawner;

// Ties a chest to the spawner that placed it, which hears once that it is gone.
class ChestSpawned : public Component {
public:
    void init(EnemySpawner& spawner);
    void onDie();

protected:
    void destroyed() override { report(); }

private:
    bool report(); // false when it was done already

    Ref<EnemySpawner> bornSpawner; // until it is reported gone

    DESCRIBED(ChestSpawned, Component)
};
