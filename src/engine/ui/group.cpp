/*
 * Registers a group with the UIRect of its object, where interactableAt finds it on its way up the
 * parents. A change of alpha only renews the look, while a change of interactability also goes to
 * the controls below.
 */
#include "engine/ui/group.h"

#include "engine/object/scene_object.h"
#include "engine/ui/control.h"
#include "engine/ui/rect.h"

DESCRIBE_AS(UIGroup, "Group", __COUNTER__)
{
    FIELD_NAMED(alpha, m_Alpha);
    FIELD_NAMED(interactable, m_Interactable);
    NEEDS(UIRect);
}

void UIGroup::joined() { UIRect::of(object())->m_Group = this; }

UIGroup::~UIGroup()
{
    // Clears only its own entry, since another group may have registered there since.
    if (UIRect* rect = UIRect::of(object()); rect && rect->m_Group == this) rect->m_Group = nullptr;
}

void UIGroup::setAlpha(float alpha)
{
    if (m_Alpha == alpha) return;
    m_Alpha = alpha;
    UIRect::of(object())->lookChanged();
}

void UIGroup::setInteractable(bool interactable)
{
    m_Interactable = interactable;
    fieldsWritten();
}

bool UIGroup::interactableAt(const SceneObject& object)
{
    // One enabled group that forbids use is enough; a group further down cannot allow it again.
    for (const SceneObject* at = &object; at; at = at->parent())
        if (const UIRect* rect = UIRect::of(*at);
            rect && rect->group() && rect->group()->isEnabled() && !rect->group()->m_Interactable)
            return false;
    return true;
}

void UIGroup::fieldsWritten()
{
    UIRect::of(object())->lookChanged();
    // A disabled group forbids nothing. Disabling one with m_Interactable false turns this from
    // false to true, so the controls are told; disabling an interactable one tells them nothing.
    const bool lets = m_Interactable || !isEnabled();
    if (std::exchange(m_Told, lets) != lets) tellBelow(object());
}

void UIGroup::tellBelow(const SceneObject& object)
{
    for (UIControl* control : object.getBelow<UIControl>(false)) control->interactabilityChanged();
}
