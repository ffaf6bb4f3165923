/*
 * Draws a guild's emblem from the number of its icon, with a substitute picture when no head is
 * found for it.
 */
#include "game/people/ui_guild_icon.h"

#include "engine/ui/button.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/record_heads.h"

DESCRIBE(UIGuildIcon)
{
    FIELDS(m_FaceIcon, m_EmptyHeadIcon);
    OPTIONAL_FIELDS(m_IconBtn, m_SelectIcon);
}

void UIGuildIcon::SetupBtn(int iconId, bool isSelect)
{
    const DynLoadedInlineTexture2D* head = headOf(ResourceDataEnum::CHAR, iconId);
    showPicture(*m_FaceIcon, head);
    show(m_FaceIcon, head);
    show(m_EmptyHeadIcon, !head);
    show(m_SelectIcon, isSelect);
    // Kept even when no head was found, so FaceIconId returns what was asked for.
    m_FaceIconId = iconId;
}
