#pragma once
#include "engine/device/java_bridge.h"
#include "engine/object/static.h"

// One of our plugins in Java: a class with one instance. `init` tells it which object listens; its answers come as
// messages to that object (see StoreReceiver). Before `init`, and in builds without the class, calls do nothing. Other
// Java errors reach the caller.
class JavaPlugin {
public:
    explicit JavaPlugin(std::string className) : m_ClassName(std::move(className)) {}

    void init(const JavaValues& arguments); // again after each restart of the game
    bool isReady() const { return m_State.read().isReady; }
    void call(const std::string& method, const JavaValues& arguments = NO_ARGUMENTS);
    std::string askText(const std::string& method);
    bool askBool(const std::string& method);

private:
    struct State {
        JavaObject instance;
        bool isReady = false;
    };
    struct Kept : Static<State> {
        const State& read() const { return *this; }
    };
    std::string m_ClassName;
    Kept m_State;
};
