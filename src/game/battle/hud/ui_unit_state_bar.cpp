/*
 * Shows a value from 0 to 1 by resizing an image and moving an optional mark to its end.
 */
#include "game/battle/hud/ui_unit_state_bar.h"

#include "engine/math/numbers.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"

DESCRIBE(UIUnitStateBar)
{
    OPTIONAL_FIELDS(m_EndTransform);
    NEEDS(UIImage);
}

void UIUnitStateBar::created()
{
    m_ImageCompRef = get<UIImage>();
    // The size at creation counts as the full bar.
    m_dummySize = m_ImageCompRef->rect().size();
}

void UIUnitStateBar::SetColor(const Color& color)
{
    if (m_ImageCompRef) m_ImageCompRef->setColor(color);
}

void UIUnitStateBar::setFillAmount(float amount)
{
    percent = clamp01(amount);
    if (!m_ImageCompRef) return;
    m_ImageCompRef->rect().setSize({m_dummySize.x * percent, m_dummySize.y});
    if (!m_EndTransform) return;
    // With a full width of 200 and 0.25 filled, a left pivot puts the mark at -50, a right one at
    // 50.
    const float end = m_ImageCompRef->rect().pivot().x < 0.5f ? percent : 1 - percent;
    const Vector3 place = m_EndTransform->localPosition();
    m_EndTransform->setLocalPosition({m_dummySize.x * (end - 0.5f), place.y, place.z});
}
