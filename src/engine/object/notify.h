#pragma once
#include "engine/object/guard.h"
#include "engine/object/scene_object.h"

#include <unordered_map>

// Calls each component of the object that implements the interface, in component order, disabled ones included. An
// error ends that one call only. `goesOn` is asked before each call.
template<class Handler, class Call, class GoesOn>
void notify(SceneObject& object, const char* notice, const Call& call, const GoesOn& goesOn)
{
    static std::unordered_map<const Type*, bool> implements;
    // Handlers may add components; those hear of the next notice.
    const size_t count = object.componentCount();
    for (size_t i = 0; i < count; ++i) {
        Component& component = object.component(i);
        auto [known, isNew] = implements.try_emplace(&component.concreteType());
        if (isNew) known->second = dynamic_cast<Handler*>(&component);
        if (!known->second || component.isMarked()) continue;
        if (!goesOn()) return;
        guard(component, notice, [&] { call(*dynamic_cast<Handler*>(&component)); });
    }
}
template<class Handler, class Call>
void notify(SceneObject& object, const char* notice, const Call& call)
{
    notify<Handler>(object, notice, call, [] { return true; });
}
