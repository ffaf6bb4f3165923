#include "engine/ui/pointer.h"

#include "engine/device/log.h"

uint32_t callbacksOf(const Component& component)
{
    static std::unordered_map<const Type*, uint32_t> known;
    auto [place, isNew] = known.try_emplace(&component.concreteType());
    if (isNew) place->second = PointerCallbacks::of(component);
    return place->second;
}

void reportEventError(const SceneObject& object, const std::exception& error)
{
    Log::error(std::string("A pointer event failed: ") + error.what(), object.path());
}
