#include "engine/ui/button.h"

#include "engine/input/input.h"

DESCRIBE_AS(UIButton, "Button", __COUNTER__) { OPTIONAL_FIELDS(onClick); }

// The event stays alive during the call, even if a handler destroys the button or replaces the event.
static void raise(std::shared_ptr<Event<>> event)
{
    if (event) event->raiseGuarded();
}

void UIButton::OnPointerClick(PointerEvent& event)
{
    if (event.id != MOUSE_RIGHT && event.id != MOUSE_MIDDLE && isInteractable()) raise(onClick);
}

void UIButton::OnSubmit(KeyEvent& event)
{
    if (!isInteractable()) return;
    event.isUsed = true;
    raise(onClick);
}
