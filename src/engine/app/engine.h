#pragma once
#include "engine/device/device.h"
#include "engine/object/world.h"
#include "engine/physics/physics_world.h"
#include "engine/scene/scenes.h"

// The running game: everything that lives and the services that move it. There is one at a time.
class Engine {
public:
    Engine(); // on a device in memory, for tests
    explicit Engine(Device& device);
    ~Engine();

    // One frame that took so many real seconds.
    void step(double seconds);
    // Many frames, for tests and tools.
    void run(double seconds, double frameLength = 1.0 / 60);
    // Frames until the condition holds; false when it does not within so many seconds.
    template<class Condition>
    bool runUntil(Condition holds, double seconds)
    {
        for (double passed = 0; passed < seconds; passed += 1.0 / 60) {
            if (holds()) return true;
            step(1.0 / 60);
        }
        return false;
    }

    World& world() { return m_World; }
    Scenes& scenes() { return m_Scenes; }

private:
    struct FreshStart {
        FreshStart();
    };
    explicit Engine(std::unique_ptr<Device> own);
    void tellNotices();

    FreshStart m_FreshStart;
    std::unique_ptr<Device> m_OwnDevice;
    Device& m_Device;
    PhysicsWorld m_Physics;
    World m_World;
    Scenes m_Scenes;
};
