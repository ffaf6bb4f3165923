#include "game/battle/stage/enemy_spawn_point.h"

#include "engine/math/random.h"
#include "engine/object/scene_object.h"
#include "engine/physics/colliders.h"
#include "engine/physics/physics_world.h"
#include "engine/time/clocks.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/units/unit.h"
#include "game/core/util/vector3b.h"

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

// Units must not land on top of objects, where they couldn't be reached.
static bool isTaken(const Vector3& place)
{
    constexpr float OVER = 6, BODY = 0.75f, STEP = 0.4f; // metres; obstacles lower than a step are ignored
    LayerMask things = LayerMask::all();
    things.value &= ~Unit::allUnitsLayerMask().value;
    const auto landing = physics().sweepSphere(place + Vector3(0, OVER, 0), BODY, Vector3(0, -2 * OVER, 0), things);
    return landing && landing->point.y > place.y + STEP;
}

// How far it is to whoever stands there or comes down just now. Machines stand beside each other, not in each other.
static constexpr float APART = 2;

static float roomAt(const Vector3& place)
{
    float room = APART;
    for (const Ref<Collider>& body : physics().inSphere(place + EnemySpawner::SPAWN_FOR_LANDING, 2 * APART))
        if (body->object().get<Unit>()) room = std::min(room, Vector3B::HDistance(body->object().position(), place));
    return room;
}

Vector3 EnemySpawnPoint::RandomPos() const
{
    constexpr float ABOVE_GROUND = 0.05f;
    constexpr int TRIES = 32;
    Vector3 best;
    float most = -1;
    for (int i = 0; i < TRIES && most < APART; ++i) {
        const float across = chance().real(-0.5f, 0.5f);
        const Vector3 place = object().world().pointToWorld({across, ABOVE_GROUND, chance().real(-0.5f, 0.5f)});
        const float room = isTaken(place) ? 0 : roomAt(place);
        if (room > most) best = place, most = room;
    }
    return best;
}
