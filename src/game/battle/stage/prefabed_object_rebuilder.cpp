/*
 * Rebuilds stored map objects from their prefabs. reproduceMapObjects chooses the records, all of
 * them or by chance with a minimum; reproduce then makes each object through InstantiateRuntime,
 * restores its parent, name, state and animation, and lets applyCommon give it a random push.
 */
#include "game/battle/stage/prefabed_object_rebuilder.h"

#include "engine/animation/clip_player.h"
#include "engine/device/log.h"
#include "engine/math/random.h"
#include "engine/math/rotation.h"
#include "engine/object/scene_object.h"
#include "engine/physics/body.h"

DESCRIBE(MapObjectRec)
{
    FIELDS(sourcePrefabPath, name, active, localPosition, localEulerAngles, animationName, rootGameObject);
}

DESCRIBE(PrefabedObjectRebuilder)
{
    FIELDS(storedMapObjects, randomVelocityFlag, randomVelocity, randomVelocityMinSpeed, randomVelocityMaxSpeed,
           reproduceChanceEnable, reproduceChanceProbability, reproduceMinCount);
    OPERATIONS(Reproduce);
}

PrefabedObjectRebuilder::Members PrefabedObjectRebuilder::loadResMembers()
{
    Members members;
    // The pointers lead into storedMapObjects, so they hold only until that list grows or shrinks.
    for (MapObjectRec& record : storedMapObjects) members.push_back(&record.sourcePrefabPath);
    return members;
}

void PrefabedObjectRebuilder::reproduceMapObjects()
{
    if (!reproduceChanceEnable) {
        for (const MapObjectRec& record : storedMapObjects) reproduce(record);
        return;
    }
    std::vector<const MapObjectRec*> others;
    for (const MapObjectRec& record : storedMapObjects)
        if (reproduceChanceProbability > chance().real(0, 1))
            reproduce(record);
        else
            others.push_back(&record);
    // Fills up to the minimum from the records that lost the draw. With 10 records, 3 drawn and a
    // minimum of 5, two more come from the other 7. Each pick leaves the list, so no record is
    // made twice.
    for (int made = int(storedMapObjects.size() - others.size()); made < reproduceMinCount && !others.empty(); ++made) {
        const auto pick = others.begin() + chance().whole(0, int(others.size()));
        reproduce(**pick);
        others.erase(pick);
    }
}

void PrefabedObjectRebuilder::reproduce(const MapObjectRec& record)
{
    SceneObject* made = InstantiateRuntime(record);
    if (!made) return Log::warning(pathText() + ": there is no " + record.sourcePrefabPath.assetPath);
    // Other objects stay outside this one, at the world placement InstantiateRuntime gave them.
    if (!record.rootGameObject) {
        made->setParent(&object(), Keep::WORLD);
        made->setLocal(
            {record.localPosition, rotationFromAngles(record.localEulerAngles), record.sourcePrefab()->localScale()});
    }
    if (!record.name.empty()) made->setName(record.name);
    made->setOn(record.active);
    if (auto* player = made->get<ClipPlayer>(); player && !record.animationName.empty())
        if (const ClipPlayer::State* state = player->state(record.animationName)) {
            player->clip = state->clip;
            player->play(record.animationName);
        }
    applyCommon(*made);
}

// Null if the prefab is not available, which reproduce reports. Stored positions and angles are
// relative to this object and are turned into world values here.
SceneObject* PrefabedObjectRebuilder::InstantiateRuntime(const MapObjectRec& record)
{
    const Ref<SceneObject> prefab = record.sourcePrefab();
    if (!prefab) return nullptr;
    const Placement& place = object().world();
    return &SceneObject::copy(*prefab, place.pointToWorld(record.localPosition),
                              place.rotation * rotationFromAngles(record.localEulerAngles));
}

void PrefabedObjectRebuilder::applyCommon(SceneObject& made)
{
    auto* body = made.get<Body>();
    if (!randomVelocityFlag || !body) return;
    Vector3 push;
    // Each axis gets a random share of its own, with the sign of randomVelocity.
    for (int axis = 0; axis < 3; ++axis) push[axis] = chance().real(0, 1) * randomVelocity[axis];
    const float speed = glm::length(push);
    if (speed < randomVelocityMinSpeed)
        push = speed > 0 ? push * (randomVelocityMinSpeed / speed) : push;
    else if (speed > randomVelocityMaxSpeed)
        push *= randomVelocityMaxSpeed / speed;
    body->addVelocity(push);
}
