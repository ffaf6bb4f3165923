/*
 * Turns the failing component or object into its path and logs that with the callback's name.
 */
#include "engine/object/guard.h"

#include "engine/device/log.h"
#include "engine/object/scene_object.h"

void reportError(const Component& component, std::string_view callback)
{
    Log::exception(component.pathText(), callback);
}

void reportError(const SceneObject& object, std::string_view callback) { Log::exception(object.path(), callback); }
