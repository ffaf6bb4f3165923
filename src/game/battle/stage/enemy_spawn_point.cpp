#include "game/battle/stage/enemy_spawn_point.h"

#include "engine/math/random.h"
#include "engine/object/scene_object.h"
#include "engine/time/clocks.h"

DESCRIBE(EnemySpawnPoint) { FIELDS(spawnDirectionType); }

float EnemySpawnPoint::SpawnHotRate()
{
    const double now = clocks().game();
    if (now > prevSpawnUpdateTime)
        setSpawnHotRate(prevSpawnHotRate * std::exp2(float(prevSpawnUpdateTime - now) * COOL_DOWN_RATE));
    return prevSpawnHotRate;
}

void EnemySpawnPoint::setSpawnHotRate(float hotRate)
{
    prevSpawnHotRate = hotRate;
    prevSpawnUpdateTime = clocks().game();
}

Vector3 EnemySpawnPoint::RandomPos() const
{
    constexpr float ABOVE_GROUND = 0.05f;
    const float across = chance().real(-0.5f, 0.5f);
    return object().world().pointToWorld({across, ABOVE_GROUND, chance().real(-0.5f, 0.5f)});
}
