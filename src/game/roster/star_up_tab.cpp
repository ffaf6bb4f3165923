/*
 * Keeps the member's shards and stars as ShowStars last received them, and decides from them what
 * a press does. Below the last star a press starts the StarUp of the derived class or says that
 * shards are short; at the last star only the exchange for skill points is left. Before the first
 * ShowStars both star counts are 0, which counts as the last star.
 */
#include "game/roster/star_up_tab.h"

#include "game/core/text/say.h"
#include "game/roster/skill_point_exchange.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/ui_char_rare_star_bar.h"
#include "game/ui/widgets/ui_shard_bar.h"
#include "texts/PopupText.h"

#include <algorithm>

DESCRIBE(StarUpTab)
{
    FIELDS(m_ShardBar, m_UpgradeBtn, m_ButtonRedIcon, m_StarMaxText, m_ExchangeBtnRedPoint);
    OPTIONAL_FIELDS(m_NowStarBar, m_NextStarBar);
    OPERATIONS(ExecuteUpgrade, OnDropInfoBtnPress, OnExchangeBtnPress);
}

void StarUpTab::ShowStars(const Shards& shards, int star, int maxStar, bool canRise)
{
    m_Shards = shards;
    m_Star = star;
    m_MaxStar = maxStar;
    const bool isLast = IsAtLastStar();
    if (m_NowStarBar) m_NowStarBar->Show(star, maxStar);
    // Capped for the last star: 4 of 6 previews 5, and 6 of 6 stays at 6.
    if (m_NextStarBar) m_NextStarBar->Show(std::min(star + 1, maxStar), maxStar);
    m_ShardBar->SetShardBar(shards.held, shards.needed, isLast, true);
    m_UpgradeBtn->setOn(!isLast);
    m_StarMaxText->setOn(isLast);
    m_ButtonRedIcon->setOn(!isLast && canRise);
    m_ExchangeBtnRedPoint->setOn(isLast && shards.held > 0);
}

void StarUpTab::ExecuteUpgrade()
{
    if (m_Press.isSame()) return;
    if (IsAtLastStar())
        popups().Confirm(say(PopupText::STARS_FULL));
    else if (m_Shards.areEnough())
        start(StarUp());
    else
        ShardsAreShort();
}

void StarUpTab::OnExchangeBtnPress()
{
    if (IsAtLastStar())
        SkillPointExchangePopUp::PopUpPilotSkillPointExchange(m_Shards.id, m_Shards.kind);
    else
        popups().Confirm(say(PopupText::SPARE_SHARDS_AT_FULL_STARS));
}
