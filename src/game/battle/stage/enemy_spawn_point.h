#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

// An area where enemies appear; the object's scale is its size. Recently used ones are avoided for a moment.
class EnemySpawnPoint : public Component {
public:
    enum class SpawnDirectionEnum { TOWARDS_PLAYER, BACKWARDS_PLAYER, TRANSFORM_DIRECTION };

    static constexpr float COOL_DOWN_RATE = 10; // halvings a second

    SpawnDirectionEnum spawnDirectionType = SpawnDirectionEnum::TOWARDS_PLAYER;

    float SpawnHotRate();
    void setSpawnHotRate(float hotRate);
    Vector3 RandomPos() const;

private:
    double prevSpawnUpdateTime = 0;
    float prevSpawnHotRate = 0;

    DESCRIBED(EnemySpawnPoint, Component)
};
ENUM_NAMES(EnemySpawnPoint::SpawnDirectionEnum, TOWARDS_PLAYER, BACKWARDS_PLAYER, TRANSFORM_DIRECTION)
