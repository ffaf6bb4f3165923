/*
 * Draws a row of stars where the first m_Rare are full and those from m_MaxRare on are hidden:
 * with 3 of 5, three are full and two empty.
 */
#include "game/ui/widgets/ui_char_rare_star_bar.h"

#include "engine/ui/image.h"
#include "game/ui/widgets/parts.h"

DESCRIBE(UICharRareStarBar)
{
    FIELDS(m_RareArray, m_EmptySprite, m_StarSprite);
    OPTIONAL_FIELDS(m_SuperStarImage);
}

void UICharRareStarBar::Show(int stars, int maxStars)
{
    // Stored without a Redraw, since setRareStar draws both values at once.
    m_MaxRare = std::clamp(maxStars, 0, capacity());
    setRareStar(stars);
}

void UICharRareStarBar::setRareStar(int stars)
{
    m_Rare = std::clamp(stars, 0, capacity());
    Redraw();
}

void UICharRareStarBar::setMaxRareStar(int stars)
{
    m_MaxRare = std::clamp(stars, 0, capacity());
    Redraw();
}

void UICharRareStarBar::Redraw()
{
    // The count is clamped to the row, so this needs a row of at least seven.
    const bool isSuper = m_SuperStarImage && m_Rare == SUPER_STAR_INDEX;
    show(m_SuperStarImage, isSuper);
    for (int i = 0; i < capacity(); ++i) {
        UIImage& star = *m_RareArray[size_t(i)];
        star.setSprite(i < m_Rare ? m_StarSprite : m_EmptySprite);
        star.object().setOn(!isSuper && i < m_MaxRare);
    }
}
