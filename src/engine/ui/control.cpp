/*
 * Keeps track of whether a control is held, selected and usable, and shows this as the look of one
 * target element. Events change a flag first and then pass `look()` to `ApplyLook`, the one step
 * that derived controls extend. Groups above affect whether the control can be used, but not which
 * look is chosen.
 */
#include "engine/ui/control.h"

#include "engine/render/sprite.h"
#include "engine/ui/canvas.h"
#include "engine/ui/group.h"
#include "engine/ui/input_module.h"
#include "engine/ui/key_way.h"
#include "engine/ui/rect.h"
#include "engine/ui/scroll_view.h"

DESCRIBE_AS(UIControl, "Control", __COUNTER__)
{
    FIELD_NAMED(interactable, m_Interactable);
    OPTIONAL_FIELD_NAMED(target, m_Target);
    FIELD_NAMED(normalTint, m_NormalTint);
    FIELD_NAMED(pressedTint, m_PressedTint);
    FIELD_NAMED(selectedTint, m_SelectedTint);
    FIELD_NAMED(disabledTint, m_DisabledTint);
    OPTIONAL_FIELD_NAMED(pressedSprite, m_PressedSprite);
    OPTIONAL_FIELD_NAMED(selectedSprite, m_SelectedSprite);
    OPTIONAL_FIELD_NAMED(disabledSprite, m_DisabledSprite);
    // `isInReach` and `target` use the rectangle without checking that there is one.
    NEEDS(UIRect);
}

bool UIControl::isInteractable() const { return m_Interactable && UIGroup::interactableAt(object()); }

void UIControl::setInteractable(bool interactable)
{
    // Also while a group above stops presses, as on a screen that fades in.
    if (std::exchange(m_Interactable, interactable) != interactable && isActiveAndEnabled()) ApplyLook(look());
    // Remembered here, so that a later `interactabilityChanged` with the same result doesn't apply
    // the look again.
    m_ToldInteractable = isInteractable();
}

void UIControl::fieldsWritten()
{
    m_ToldInteractable = isInteractable();
    // Applied without comparing, because tints or sprites may have been written while
    // interactability stayed the same.
    ApplyLook(look());
}

void UIControl::interactabilityChanged()
{
    const bool interactable = isInteractable();
    // Compares the combined result. If the control's own flag is off, a group that opens above it
    // changes nothing: false stays false.
    if (std::exchange(m_ToldInteractable, interactable) != interactable && isActiveAndEnabled()) ApplyLook(look());
}

std::string UIControl::whatIsWrong() const
{
    for (const UIElement* element : object().getBelow<UIElement>())
        if (element->takesPointer()) return {};
    return "nothing here catches a finger: an Image does";
}

bool UIControl::isInReach() const
{
    const UIRect& rect = *UIRect::of(object());
    const UIElement* top = UICanvas::hit(UICanvas::toScreen(rect, rect.area().center()));
    // A hit on something below the control, such as a label on it, counts as well. Anything else
    // in front makes this false.
    return top && (&top->object() == &object() || top->object().isBelow(object()));
}

UIControl::Look UIControl::look() const
{
    if (!m_Interactable) return Look::DISABLED; // a group only stops presses; it makes nothing grey
    // Pressed goes before selected, as a press usually sets both. On release the control falls
    // back to the selected look.
    return m_Held ? Look::PRESSED : m_Selected ? Look::SELECTED : Look::NORMAL;
}

UIElement* UIControl::target() const
{
    if (m_Target) return m_Target.get();
    const auto& elements = UIRect::of(object())->elements();
    return elements.empty() ? nullptr : elements.front();
}

void UIControl::ApplyLook(Look look)
{
    UIElement* element = target();
    if (!element) return;
    // Both arrays are indexed by `Look`, so their order must match its values. The normal look has
    // no sprite and passes an empty reference.
    const Color* const tints[] = {&m_NormalTint, &m_PressedTint, &m_SelectedTint, &m_DisabledTint};
    const Ref<Sprite>* const sprites[] = {nullptr, &m_PressedSprite, &m_SelectedSprite, &m_DisabledSprite};
    element->setLook(look, *tints[int(look)], sprites[int(look)] ? *sprites[int(look)] : Ref<Sprite>());
}

// It may be hidden while pressed or selected.
void UIControl::enabled()
{
    const UIEventSystem* system = UIEventSystem::current();
    // A release may have been missed while hidden, so the module is asked whether the press still
    // lasts. This can only end a press, not begin one.
    m_Held = m_Held && system && system->activeModule() && system->activeModule()->isHeld(object());
    m_Selected = system && system->selected() == &object();
    m_ToldInteractable = isInteractable();
    ApplyLook(look());
}

void UIControl::OnPointerDown(PointerEvent&)
{
    m_Held = true;
    if (isInteractable() && UIEventSystem::current()) UIEventSystem::current()->select(&object());
    ApplyLook(look());
}

void UIControl::OnPointerUp(PointerEvent&)
{
    m_Held = false;
    ApplyLook(look());
}

void UIControl::OnSelect()
{
    m_Selected = true;
    ApplyLook(look());
}

void UIControl::OnDeselect()
{
    m_Selected = false;
    ApplyLook(look());
}

void UIControl::OnMove(KeyEvent& event)
{
    UIControl* next = KeyWay::next(*this, event.direction);
    // Without a neighbour the event stays unused and the selection where it is.
    if (!next) return;
    event.isUsed = true;
    UIEventSystem::current()->select(&next->object());
    // Scroll views can be nested, so each one above the new control is told to reveal it, the
    // innermost first.
    for (SceneObject* at = next->object().parent(); at; at = at->parent())
        if (UIScrollView* list = at->get<UIScrollView>()) list->reveal(*UIRect::of(next->object()));
}
