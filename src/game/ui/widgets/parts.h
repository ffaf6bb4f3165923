#pragma once
#include "engine/object/scene_object.h"
#include "engine/ui/label.h"

// Widgets are laid out in many ways, and a layout may leave parts out. These pass over what is not there.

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
