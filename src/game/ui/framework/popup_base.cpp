/*
 * Gives popups their defaults: they accept no request, while Display, Hide and IsDisplay work on
 * the object's active state.
 */
#include "game/ui/framework/popup_base.h"

#include "engine/object/scene_object.h"

DESCRIBE(PopupBase) { OPERATIONS(Hide); }

bool PopupBase::CanDisplay(const PopupInfo&) const { return false; }
void PopupBase::Display(const PopupInfo&) { object().setOn(true); }
void PopupBase::Hide() { object().setOn(false); }
bool PopupBase::IsDisplay() const { return object().isActive(); }
