/*
 * Draws a shared boss from values its caller passes in, and keeps no state beyond its widgets.
 * Show, ShowLevel, ShowHealth and ShowKilled each set their own part, so a card reused for another
 * boss needs all that apply.
 */
#include "game/rivals/boss_card.h"

#include "engine/animation/clip_player.h"
#include "engine/text/format.h"
#include "engine/ui/slider.h"
#include "game/tables/stages/stage_info.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_card_graphic_image.h"
#include "game/ui/widgets/ui_char_element_type.h"

DESCRIBE(BossCard)
{
    FIELDS(m_BossImage, m_BossElementType, m_BossKilledIcon, m_GrayMat);
    OPTIONAL_FIELDS(m_BossLvText, m_BossHpText, m_BossHpBar, m_Breath);
}

void BossCard::Show(const StageInfo* stage)
{
    const bool isThere = stage && stage->bossModelInfo;
    show(m_BossImage, isThere);
    show(m_BossElementType, isThere);
    if (!isThere) return;
    m_BossImage->SetCardGraphic(stage->bossModelInfo.get());
    m_BossElementType->SetByElementType(stage->bossElement);
}

void BossCard::ShowLevel(int level, std::string_view pattern) { write(m_BossLvText, format(pattern, level)); }

void BossCard::ShowHealth(double share, const std::string& text, double leastBar)
{
    constexpr double SECRET = 0.2;
    const bool isSecret = share > 0 && share < SECRET;
    // `leastBar` must not exceed 1, the upper bound of the clamp. With 0.05, a share of 0.01 still
    // fills 0.05 of the bar.
    if (m_BossHpBar) m_BossHpBar->setValue(std::clamp(share, leastBar, 1.0));
    write(m_BossHpText, isSecret ? "???%" : text);
    if (m_Breath) m_Breath->setEnabled(isSecret);
}

void BossCard::ShowKilled(bool isKilled)
{
    show(m_BossKilledIcon, isKilled);
    m_BossImage->setMaterial(isKilled ? m_GrayMat : Ref<Material>());
}
