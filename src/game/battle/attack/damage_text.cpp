/*
 * Shows the result of a hit as floating text. `SetDamage` chooses the visible parts, then sets
 * colour and scale from the flags, and last writes the number and the drawing order. Later colours
 * replace earlier ones, while scales multiply.
 */
#include "game/battle/attack/damage_text.h"

#include "engine/math/random.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect.h"
#include "game/ui/widgets/parts.h"

DESCRIBE(DamageText)
{
    FIELDS(m_TextScale, m_DamageText, m_CriticalText, m_NormalColor, m_NormalFontScale, m_CriticalColor,
           m_CriticalFontScale, m_EnhancedOverrideColor, m_EnhancedColor, m_EnhancedFontScale, m_BlockedOverrideColor,
           m_BlockedColor, m_BlockedFontScale);
    // The miss text may be absent, so `paint` checks it; the other two are used unchecked.
    OPTIONAL_FIELDS(m_MissText);
}

void DamageText::paint(const Color& color, bool missToo)
{
    m_DamageText->setColor(color);
    m_CriticalText->setColor(color);
    if (missToo && m_MissText) m_MissText->setColor(color);
}

void DamageText::SetDamage(DamageResult damageResult, int sortingOrder)
{
    // Compares the whole value: MISS together with an amount or another flag is shown as a number.
    const bool isMiss = damageResult == DamageResult::MISS;
    const bool isCritical = !isMiss && has(damageResult, DamageResult::CRITICAL);
    show(m_DamageText, !isMiss);
    show(m_CriticalText, isCritical);
    show(m_MissText, isMiss);
    float scale = isCritical ? m_CriticalFontScale : m_NormalFontScale;
    if (!isMiss) paint(isCritical ? m_CriticalColor : m_NormalColor, true);
    // ENHANCED wins if BLOCKED is set too. A critical scale of 1.5 and an enhanced one of 1.2 give
    // 1.8.
    if (has(damageResult, DamageResult::ENHANCED)) {
        if (m_EnhancedOverrideColor) paint(m_EnhancedColor, false);
        scale *= m_EnhancedFontScale;
    } else if (has(damageResult, DamageResult::BLOCKED)) {
        if (m_BlockedOverrideColor) paint(m_BlockedColor, false);
        scale *= m_BlockedFontScale;
    }

    int shown = amountOf(damageResult);
    // Above the limit the text is no longer the true amount, so it must not be read back for
    // calculations.
    if (shown > EXACT_UP_TO) shown = std::min(shown + chance().whole(5, 30), LARGEST_SHOWN);
    m_DamageText->setText(std::to_string(shown));
    m_TextScale->setLocalScale(Vector3(scale));
    // Each part may lie on a canvas of its own, so the order is set for each; absent parts are
    // passed over.
    for (const UIElement* part : {static_cast<UIElement*>(m_DamageText.get()), m_CriticalText.get(), m_MissText.get()})
        if (UICanvas* sheet = part ? part->rect().canvas() : nullptr) sheet->setOrder(sortingOrder);
}
