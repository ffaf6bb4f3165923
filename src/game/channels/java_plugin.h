#pragma once
#include "engine/device/java_bridge.h"
#include "engine/object/static.h"

// A plugin of ours on the Java side: a class with one instance, which is told who listens and then does as it is asked.
// What it finds out comes as messages (see StoreReceiver). Until `init` nothing happens, and nothing ever does where
// the build brought no such class along; whatever else goes wrong is the caller's to know.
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
