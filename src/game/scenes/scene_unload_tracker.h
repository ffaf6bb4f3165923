#pragma once
#include "engine/event/event.h"

#include <memory>

// Tells once that a scene has gone, or will not come: then two other scenes have closed without it. It outlives the
// scene that made it.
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
