/*
 * Waits for scenes to close and then runs its action a single time.
 */
#include "game/scenes/scene_unload_tracker.h"

#include "engine/scene/scenes.h"

void SceneUnloadTracker::attach()
{
    Scenes::current().closed.add(shared_from_this(), &SceneUnloadTracker::onLevelWasUnloaded);
}
void SceneUnloadTracker::detach() { Scenes::current().closed.remove(this, &SceneUnloadTracker::onLevelWasUnloaded); }

void SceneUnloadTracker::onLevelWasUnloaded(const std::string& scene)
{
    // Counts only while the awaited scene isn't open: the first other scene to close brings 1 to
    // 0, the second brings it to -1 and ends the wait.
    if (!Scenes::current().isOpen(sceneName)) --sceneLostUnloadCount;
    if (scene != sceneName && sceneLostUnloadCount >= 0) return;
    const auto self = shared_from_this(); // only the event may hold it, and detach() ends that
    detach();
    std::exchange(unloadAction, {})();
}
