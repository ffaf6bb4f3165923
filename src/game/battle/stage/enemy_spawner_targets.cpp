/*
 * Manages the targets that enemies go for, switches map features by name and passes commands to
 * the player's side. Targets live in two lists, the attackable parts and their scene objects, and
 * each target also holds this spawner in its referer list. Through that link replaceTarget() and
 * onTargetLost() arrive here when a target changes or is lost. Adding, removing and replacing
 * therefore have to update all three places.
 */
#include "engine/object/scene_object.h"
#include "engine/physics/collider.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/attack/unit_attrib_interface.h"
#include "game/battle/stage/enemy_spawner.h"

#include <algorithm>

// Several features may share a name, and all of them are returned in their authored order. Empty
// entries are skipped.
std::vector<SceneObject*> EnemySpawner::FindAllMapFeatures(const std::string& mapFeatureName) const
{
    std::vector<SceneObject*> found;
    for (const Ref<SceneObject>& feature : mapFeatures)
        if (feature && feature->name() == mapFeatureName) found.push_back(feature.get());
    return found;
}

SceneObject* EnemySpawner::FindFirstMapFeatures(const std::string& mapFeatureName) const
{
    const std::vector<SceneObject*> found = FindAllMapFeatures(mapFeatureName);
    return found.empty() ? nullptr : found.front();
}

void EnemySpawner::MapFeaturesSetActive(const std::string& mapFeatureName, bool activeFlag)
{
    ForEachMapFeatures(mapFeatureName, [activeFlag](SceneObject& feature) { feature.setOn(activeFlag); });
}

// Works on a separate list of the matches, so the action may change mapFeatures without disturbing
// the loop.
void EnemySpawner::ForEachMapFeatures(const std::string& mapFeatureName,
                                      const std::function<void(SceneObject&)>& action)
{
    for (SceneObject* feature : FindAllMapFeatures(mapFeatureName)) action(*feature);
}

// A target with several colliders is listed once for each of them.
void EnemySpawner::AddPrimaryTarget(const SceneObjectName& name)
{
    for (SceneObject* feature : FindAllMapFeatures(name.mapFeatureName))
        for (const Collider* collider : feature->getBelow<Collider>(false))
            if (IAttacked* target = IAttackedStatic::getIAttacked(*collider);
                target && target->object().name() == name.gameObjectName)
                AddPrimaryTarget(*target);
}

// Both lists are extended together, so a target and its object have the same index.
// replaceTarget() and the removal by name rely on this.
void EnemySpawner::AddPrimaryTarget(IAttacked& target)
{
    target.RefererList().push_back(this);
    primaryTargets->push_back(&target);
    primaryTargetGameObjects->push_back(&target.object());
}

namespace {
// Removes one entry per call: a target that is listed for three colliders is still listed twice
// afterwards. The result tells whether there was an entry.
template<class T, class Wanted>
bool removeFirst(std::vector<Ref<T>>& list, const Wanted* wanted)
{
    const auto found = std::ranges::find_if(list, [wanted](const Ref<T>& entry) { return entry.get() == wanted; });
    if (found == list.end()) return false;
    list.erase(found);
    return true;
}
}

void EnemySpawner::RemovePrimaryTarget(const std::vector<std::string>& gameObjectNames)
{
    // Runs backwards, so that erasing an entry does not shift those still to be visited.
    for (size_t place = primaryTargets->size(); place-- > 0;) {
        if (place >= primaryTargets->size()) continue; // listeners may have removed others
        const Ref<IAttacked> target = (*primaryTargets)[place];
        if (!target || std::ranges::find(gameObjectNames, target->object().name()) == gameObjectNames.end()) continue;
        IAttackedStatic::leaveReferers(*target, *this);
        primaryTargets->erase(primaryTargets->begin() + long(place));
        primaryTargetGameObjects->erase(primaryTargetGameObjects->begin() + long(place));
        // Raised after both lists are up to date, because listeners may change them again. A
        // target that is already dead did not survive and raises nothing.
        if (!target->UnitAttribComponent()->IsDead()) primaryTargetSurvivedEvent(target.get());
    }
}

void EnemySpawner::RemovePrimaryTarget(IAttacked* target)
{
    // Null and targets that are not listed are ignored, so no event is raised for them.
    if (!target || !removeFirst(*primaryTargets, target)) return;
    IAttackedStatic::leaveReferers(*target, *this);
    removeFirst(*primaryTargetGameObjects, &target->object());
    if (!target->UnitAttribComponent()->IsDead()) primaryTargetSurvivedEvent(target);
}

// The new target takes over the old one's place in both lists, and no event is raised. If the old
// one is not listed, the new one is simply added.
void EnemySpawner::replaceTarget(IAttacked* oldTarget, IAttacked* newTarget)
{
    const auto old =
        std::ranges::find_if(*primaryTargets, [oldTarget](const auto& entry) { return entry.get() == oldTarget; });
    if (old == primaryTargets->end()) {
        AddPrimaryTarget(*newTarget);
        return;
    }
    IAttackedStatic::leaveReferers(*oldTarget, *this);
    newTarget->RefererList().push_back(this);
    (*primaryTargetGameObjects)[size_t(old - primaryTargets->begin())] = &newTarget->object();
    *old = newTarget;
}

void EnemySpawner::onTargetLost(IAttacked* lostTarget)
{
    const bool wasTarget = removeFirst(*primaryTargets, lostTarget);
    removeFirst(*primaryTargetGameObjects, &lostTarget->object());
    if (!wasTarget) return;
    primaryTargetDecreaseEvent(lostTarget);
    // Delayed rather than raised at once, so that a new target can still be added in the meantime.
    if (primaryTargets->empty()) callLater(&EnemySpawner::onPrimaryTargetEmpty, 0);
}

void EnemySpawner::onPrimaryTargetEmpty()
{
    // Checked again after the delay: if the last target was lost but another has been added since,
    // the event is not raised.
    if (primaryTargets->empty()) primaryTargetEmptyEvent();
}

// Hands the command on in the form its type needs. A command whose feature or target cannot be
// found is dropped instead of being sent with a made-up position.
void EnemySpawner::ChangePlayerAICommand(const EnemySpawnProgramme::UnitAICommand& command)
{
    if (!playerAICommandHandler) return;
    SceneObject* feature = FindFirstMapFeatures(command.targetFeatureName);
    switch (command.commandType) {
    case CommandEnum::STOP:
    case CommandEnum::STAND:
    // These need no place, so they are passed on even without a feature, with a zero position.
    case CommandEnum::PATROL_WORLD: playerAICommandHandler(command.commandType, nullptr, Vector3(0)); break;
    case CommandEnum::PATROL:
    case CommandEnum::MOVE_POS:
        if (feature) playerAICommandHandler(command.commandType, nullptr, feature->position());
        break;
    case CommandEnum::CHASE_TARGET:
    case CommandEnum::NORMAL_ATTACK: {
        // An attack needs more than a place: the feature must have a collider that leads to
        // something attackable.
        const Collider* collider = feature ? feature->get<Collider>() : nullptr;
        if (IAttacked* target = collider ? IAttackedStatic::getIAttacked(*collider) : nullptr)
            playerAICommandHandler(command.commandType, target, feature->position());
        break;
    }
    case CommandEnum::PLAYER_MOVE:
    case CommandEnum::SKILL:
    case CommandEnum::INTERACT: break; // not a command for units
    }
}
