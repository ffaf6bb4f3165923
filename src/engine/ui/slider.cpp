/*
 * Keeps a value from 0 to 1 and shows it through the anchors of a fill and a handle. Pointers and
 * keys go through setValue(), which raises onChange; setValueQuietly() limits and shows the value
 * without telling anyone.
 */
#include "engine/ui/slider.h"

#include "engine/ui/canvas.h"
#include "engine/ui/rect.h"

DESCRIBE_AS(UISlider, "Slider", __COUNTER__)
{
    FIELD_NAMED(value, m_Value);
    FIELD_NAMED(bar, m_Bar);
    OPTIONAL_FIELD_NAMED(fill, m_Fill);
    OPTIONAL_FIELD_NAMED(handle, m_Handle);
    OPTIONAL_FIELDS(onChange);
    OPERATIONS(setValue);
}

void UISlider::created()
{
    if (m_Bar)
        for (UIElement* element : object().getBelow<UIElement>()) element->setCatchesPointer(false);
    // Limits the authored value. It returns early if nothing changes, so show() is called as well.
    setValueQuietly(m_Value);
    show();
}

void UISlider::fieldsWritten()
{
    UIControl::fieldsWritten();
    show();
}

void UISlider::setValueQuietly(double value)
{
    value = value > 0 ? std::min(value, 1.0) : 0; // also turns NaN into 0
    if (value == m_Value) return;
    m_Value = value;
    show();
}

void UISlider::setValue(double value)
{
    const double before = m_Value;
    setValueQuietly(value);
    // Compared after limiting: writing 1.5 when the value is 1 raises nothing.
    if (const auto event = onChange; event && m_Value != before) event->raiseGuarded(m_Value);
}

void UISlider::show()
{
    const float value = float(m_Value);
    if (m_Fill) m_Fill->setAnchors(m_Fill->anchorMin(), {value, m_Fill->anchorMax().y});
    if (m_Handle) m_Handle->setAnchors({value, m_Handle->anchorMin().y}, {value, m_Handle->anchorMax().y});
}

void UISlider::follow(const PointerEvent& event)
{
    if (m_Bar || !isInteractable()) return;
    const UIRect& rect = *UIRect::of(object());
    Vector2 local;
    // Measured from the left edge, wherever the pivot is: with a width of 200 and a centred pivot,
    // x 50 gives (50 + 100) / 200 = 0.75.
    if (UICanvas::toLocal(rect, event.position, local) && rect.width() > 0)
        setValue((local.x - rect.area().x) / rect.width());
}

void UISlider::OnPointerDown(PointerEvent& event)
{
    UIControl::OnPointerDown(event);
    follow(event);
}

void UISlider::OnDrag(PointerEvent& event) { follow(event); }

void UISlider::OnMove(KeyEvent& event)
{
    if (event.direction.x == 0 || m_Bar || !isInteractable()) return UIControl::OnMove(event);
    event.isUsed = true;
    setValue(m_Value + 0.05 * event.direction.x);
}
