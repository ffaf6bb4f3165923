#pragma once
#include "engine/event/event.h"

#include <memory>

// Calls an action once, when a scene has closed. If the scene was never opened, it does so when two others have closed.
// Keeps itself alive until then, also when the scene that made it is closed.
class SceneUnloadTracker : public std::enable_shared_from_this<SceneUnloadTracker> {
public:
    explicit SceneUnloadTracker(std::string sceneName) : sceneName(std::move(sceneName)) {}

    void attach();
    void detach();
    Event<> unloadAction;

private:
    void onLevelWasUnloaded(const std::string& scene);

    const std::string sceneName;
    int sceneLostUnloadCount = 1;
};
