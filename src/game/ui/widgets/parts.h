#pragma once
#include "engine/object/scene_object.h"
#include "engine/ui/label.h"

// A layout may leave out parts of a widget. These functions do nothing for a missing part.

inline void show(const Ref<SceneObject>& part, bool isShown)
{
    if (part) part->setOn(isShown);
}
template<std::derived_from<Component> T>
void show(const Ref<T>& part, bool isShown)
{
    if (part) part->object().setOn(isShown);
}
inline void write(const Ref<UILabel>& label, std::string text)
{
    if (label) label->setText(std::move(text));
}
inline void write(const Ref<UILabel>& label, int number) { write(label, std::to_string(number)); }
