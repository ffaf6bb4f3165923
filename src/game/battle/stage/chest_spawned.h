#pragma once
#include "engine/object/component.h"

class EnemySpawner;

// Ties a chest to the spawner that placed it.
class ChestSpawned : public Component {
public:
    void init(EnemySpawner& spawner);

private:
    Ref<EnemySpawner> bornSpawner; // until it is reported gone

    DESCRIBED(ChestSpawned, Component)
};
