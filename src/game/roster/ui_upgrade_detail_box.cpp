/*
 * Lists a unit's level, attributes, collection bonus and, where the layout has them, its skills,
 * pilots and unions. ShowUnit and ShowFresh share Show for the common part; only ShowUnit fills
 * the optional lists.
 */
#include "game/roster/ui_upgrade_detail_box.h"

#include "engine/data/stable_sort.h"
#include "engine/text/format.h"
#include "engine/ui/scroll_view.h"
#include "game/account/inventory_net.h"
#include "game/roster/attribute_table.h"
#include "game/roster/collection_bonus.h"
#include "game/roster/member_icon.h"
#include "game/roster/skill_slot.h"
#include "game/roster/unions.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/scroll_rect_extensions.h"

#include <utility>

DESCRIBE(UIUpgradeDetailBox)
{
    FIELDS(m_TextLevel, m_Attributes, m_CollectionBonusList);
    OPTIONAL_FIELDS(m_SkillSlots, m_PilotIconList, m_FriendPowerTitle, m_FriendPowerList);
}

void UIUpgradeDetailBox::ShowUnit(const NetUnit& unit, UICardPanel&, bool)
{
    UIScrollView* list = get<UIScrollView>();
    // Scrolls to the top only for a different unit, so a refresh of the same one keeps the
    // player's place. The exchange stands first, so the id is stored even without a scroll view.
    if (std::exchange(m_ShownId, unit->CharInfoId) != unit->CharInfoId && list)
        ScrollRectExtensions::ScrollToTop(*list);
    Show(*unit);
    if (m_SkillSlots) UIUpgradeCardSkillSlot::Fill(*m_SkillSlots, *unit);
    if (m_PilotIconList) ShowPilots(*unit->charInfo());
    if (m_FriendPowerList) ShowUnions(*unit->charInfo());
}

// Leaves the optional lists and m_ShownId untouched.
void UIUpgradeDetailBox::ShowFresh(const CharInfo& unit) { Show(fresh(unit)); }

void UIUpgradeDetailBox::Show(const NetUnitInfo& unit)
{
    // The second number is the player's level, not a limit from the unit's table entry.
    m_TextLevel->setText(format("Lv {0}/{1}", unit.Level, player().Level));
    m_Attributes->Show(unit.GetUnitAttrib());
    UICollectionBonusSlot::Fill(*m_CollectionBonusList, *unit.charInfo(), unit.Star);
}

// The pilots who have trained with it; first those who gain most.
void UIUpgradeDetailBox::ShowPilots(const CharInfo& unit)
{
    std::vector<std::pair<int, PilotInfo*>> trained;
    for (const Ref<PilotInfo>& pilot : StaticResManager::GetInfoList<PilotInfo>()) {
        if (!pilot) continue;
        // Compares addresses, so the unit must be the table's own entry; a copy would match no
        // pilot.
        for (const auto& skilled : pilot->skilledInfo)
            if (skilled.targetChar == &unit) trained.emplace_back(skilled.displayPercent, pilot.get());
    }
    // Pilots with equal gain keep their order in the table.
    stableSort(trained, [](const auto& a, const auto& b) { return a.first > b.first; });
    m_PilotIconList->Fill<MemberIcon>(trained, [](MemberIcon& icon, const auto& pilot) { icon.Show(*pilot.second); });
}

void UIUpgradeDetailBox::ShowUnions(const CharInfo& unit)
{
    const auto unions = account().GetUnionInfoListByUnitId(unit.charInfoId, false);
    // Without unions the title goes too, so it doesn't stand over an empty list.
    show(m_FriendPowerTitle, !unions.empty());
    m_FriendPowerList->Fill(unions, &UIFriendPowerSlot::SetUnionInfo);
}
