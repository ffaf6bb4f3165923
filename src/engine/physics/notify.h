#pragma once
#include "engine/object/guard.h"
#include "engine/object/scene_object.h"

#include <unordered_map>

// Calls each component of the object that implements the interface, in component order, disabled ones included. An
// error ends that one call only. `goesOn` is asked before each call.
template<class Handler, class GoesOn, class Call>
void notify(SceneObject& object, const char* notice, const GoesOn& goesOn, const Call& call)
{
    static std::unordered_map<const Type*, bool> implements;
    for (Component* component : object.components()) {
        auto [known, isNew] = implements.try_emplace(&component->concreteType());
        if (isNew) known->second = dynamic_cast<Handler*>(component);
        if (!known->second || component->isMarked()) continue;
        if (!goesOn()) return;
        guard(*component, notice, [&] { call(*dynamic_cast<Handler*>(component)); });
    }
}
