/*
 * Paints a badge by damage element. SetByElementType looks the element up through
 * FindTypeSpriteGroup, which searches this badge's own list and then asks
 * m_defaultTypeSpriteSource, and takes the background and icon from the group it gets. A group
 * that is only a fallback still supplies the background, but the icon is hidden.
 */
#include "game/ui/widgets/ui_char_element_type.h"

#include "engine/ui/image.h"
#include "game/ui/widgets/parts.h"

DESCRIBE(UICharElementType)
{
    FIELDS(m_TypeSpriteList);
    OPTIONAL_FIELDS(m_TypeBaseImage, m_TypeIconImage, m_defaultTypeSpriteSource);
}
DESCRIBE_AS(UICharElementType::ElementTypeSpriteGroup, "ElementTypeSpriteGroup", __COUNTER__)
{
    FIELDS(m_ElementType, m_BGColor);
    OPTIONAL_FIELDS(m_BGSprite, m_IconSprite);
}

void UICharElementType::SetByElementType(DamageElementType damageType)
{
    const ElementTypeSpriteGroup* group = nullptr;
    const bool isKnown = FindTypeSpriteGroup(damageType, group);
    // Null means that neither this badge nor its source had even a fallback; the badge then keeps
    // its present look.
    if (!group) return;
    if (m_TypeBaseImage) {
        m_TypeBaseImage->setSprite(group->m_BGSprite);
        m_TypeBaseImage->setColor(group->m_BGColor);
    }
    const bool hasIcon = isKnown && group->m_IconSprite;
    if (m_TypeIconImage && hasIcon) m_TypeIconImage->setSprite(group->m_IconSprite);
    show(m_TypeIconImage, hasIcon);
}

void UICharElementType::Tint(const Color& color)
{
    for (const Ref<UIImage>& part : {m_TypeBaseImage, m_TypeIconImage})
        if (part) part->setLook(UILook::NORMAL, color, nullptr);
}

bool UICharElementType::FindTypeSpriteGroup(DamageElementType damageType, const ElementTypeSpriteGroup*& group) const
{
    for (const ElementTypeSpriteGroup& own : m_TypeSpriteList)
        if (own.m_ElementType == damageType) {
            group = &own;
            return true;
        }
    const UICharElementType* source = m_defaultTypeSpriteSource.get();
    if (source && source != this && source->FindTypeSpriteGroup(damageType, group)) return true;
    // This badge's own first entry takes precedence over a fallback that the source may have left
    // in group.
    if (!m_TypeSpriteList.empty()) group = &m_TypeSpriteList.front();
    return false;
}
