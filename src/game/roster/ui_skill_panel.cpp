/*
 * Shows a unit's card and skill slots for a given id. The card takes the table entry, while the
 * slots prefer the player's own unit if the account has one.
 */
#include "game/roster/ui_skill_panel.h"

#include "game/account/inventory_net.h"
#include "game/roster/skill_slot.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/team/ui_card_panel.h"
#include "game/ui/framework/row_list.h"

DESCRIBE(UISkillPanel)
{
    FIELDS(m_Card, m_SkillSlots);
    OPERATIONS(SetSelectedCharInfo);
}

void UISkillPanel::SetSelectedCharInfo(int charInfoId)
{
    const CharInfo* info = StaticResManager::GetInfoByID<CharInfo>(charInfoId);
    // An id without a table entry leaves the former display as it was.
    if (!info) return;
    m_Card->SetCardDetail(*info);
    if (const auto unit = account().GetUnitInfo(charInfoId))
        UIUpgradeCardSkillSlot::Fill(*m_SkillSlots, *unit);
    else
        UIUpgradeCardSkillSlot::Fill(*m_SkillSlots, *info);
}
