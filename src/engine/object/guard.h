#pragma once
#include <string_view>

class Component;
class SceneObject;

// Inside a catch block: tells the log which callback failed, and whose.
void reportError(const Component& component, std::string_view callback);
void reportError(const SceneObject& object, std::string_view callback);

// Calls something that others wrote. An error that comes out of it is logged and ends this call only.
template<class Whose, class Call>
void guard(const Whose& whose, std::string_view callback, const Call& call)
{
    try {
        call();
    } catch (...) {
        reportError(whose, callback);
    }
}
