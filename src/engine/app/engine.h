#pragma once
#include "engine/object/world.h"
#include "engine/scene/scenes.h"

// The running game: everything that lives and the services that move it. There is one at a time.
class Engine {
public:
    Engine();
    ~Engine();

    // One frame that took so many real seconds.
    void step(double seconds);
    // Many frames, for tests and tools.
    void run(double seconds, double frameLength = 1.0 / 60);

    World& world() { return m_World; }
    Scenes& scenes() { return m_Scenes; }

private:
    struct FreshStart {
        FreshStart();
    };
    FreshStart m_FreshStart;
    World m_World;
    Scenes m_Scenes;
};
