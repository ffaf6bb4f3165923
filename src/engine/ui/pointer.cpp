/*
 * Keeps each class's listening bits in a table by concrete type, so the dynamic casts run once per
 * class.
 */
#include "engine/ui/pointer.h"

uint32_t callbacksOf(const Component& component)
{
    static std::unordered_map<const Type*, uint32_t> known;
    auto [place, isNew] = known.try_emplace(&component.concreteType());
    if (isNew) place->second = PointerCallbacks::of(component);
    return place->second;
}
