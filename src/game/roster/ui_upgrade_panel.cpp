/*
 * Shows one of the player's machines on a card, with tabs for its improvements, dots on the tabs
 * that have something to do, and a separate panel for its skills. The base screen is given the
 * ranked ids, the tab names and the answer whether a tab may open. What ties the methods together
 * is the selected id: they look the unit up in the account again each time and keep no record of
 * their own.
 */
#include "game/roster/ui_upgrade_panel.h"

#include "game/account/inventory_net.h"
#include "game/account/roster/improvements.h"
#include "game/core/config/game_config.h"
#include "game/core/text/say.h"
#include "game/roster/skill_slot.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/team/ui_card_panel.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"

// All that a machine can do, whether the player has it or not.
class UISkillPanel : public Component {
public:
    void SetSelectedCharInfo(int charInfoId);

private:
    Ref<UICardPanel> m_Card;
    Ref<RowList> m_SkillSlots;

    DESCRIBED(UISkillPanel, Component)
};

DESCRIBE(UISkillPanel)
{
    FIELDS(m_Card, m_SkillSlots);
    OPERATIONS(SetSelectedCharInfo);
}

void UISkillPanel::SetSelectedCharInfo(int charInfoId)
{
    const CharInfo* info = StaticResManager::GetInfoByID<CharInfo>(charInfoId);
    if (!info) return;
    m_Card->SetCardDetail(*info);
    // The account's record goes first; without one, the slots are filled from the table entry
    // alone.
    if (const auto unit = account().GetUnitInfo(charInfoId))
        UIUpgradeCardSkillSlot::Fill(*m_SkillSlots, *unit);
    else
        UIUpgradeCardSkillSlot::Fill(*m_SkillSlots, *info);
}

DESCRIBE(UIUpgradePanel)
{
    FIELDS(m_UnitCGPanel, m_SkillDetailPanel);
    OPERATIONS(SetSelectedCharInfo, OnSkillDetailPress);
}

std::vector<int> UIUpgradePanel::OwnList() const
{
    // Each unit gives a list of sort keys, battle points first. A locked unit, or one without a
    // table entry, gives an empty list. The id is negated, so that it sorts against the other
    // keys: where high values lead, the lower id wins a tie.
    return rankedIds(account().unitGroup.GetNetObjectList(), [](const NetUnitInfo& unit) {
        const CharInfo* info = unit.isUnlocked() ? unit.charInfo() : nullptr;
        if (!info) return std::vector<int>();
        return std::vector{
            unit.GetBattlePoint(), unit.Quality,   unit.Star,       info->initUnitAttrib.GetTotalBattlePoint(),
            info->initQuality,     info->initStar, -unit.CharInfoId};
    });
}

// ---- showing

std::vector<UIUpgradePanel::Tab> UIUpgradePanel::Tabs() const
{
    std::vector<Tab> tabs;
    // The order must match DETAIL to GEM_UP, because ShowDot and MayOpen address the tabs by those
    // numbers.
    for (TextName<> name : {PanelTitleText::TAB_DETAILS, PanelTitleText::TAB_LEVEL, PanelTitleText::TAB_STARS,
                            PanelTitleText::TAB_UNIT_REFIT, PanelTitleText::TAB_GEMS})
        tabs.push_back({say(name), say(name)});
    return tabs;
}

bool UIUpgradePanel::ShowMember(int id)
{
    const NetUnit unit = account().GetUnitInfo(id);
    if (!unit || !unit->charInfo()) return false;
    m_UnitCGPanel->SetCardDetail(*unit);
    // At the highest star a single leftover shard is enough to light the dot for stars.
    const bool hasSpareShards = unit->Star >= unit->charInfo()->maxStar && unit->ShardCount > 0;
    ShowDot(LEVEL_UP, Improvements::CanLevelUp(*unit));
    ShowDot(STAR_UP, unit->CanStarUp() || hasSpareShards);
    ShowDot(QUALITY_UP, Improvements::CanRefit(*unit));
    ShowDot(GEM_UP, Improvements::CanRaiseGem(*unit));
    return true;
}

void UIUpgradePanel::FillTab(int tab, bool byAccount)
{
    TabBody(tab).get<IUnitTab>()->ShowUnit(account().GetUnitInfo(SelectedId()), *m_UnitCGPanel, byAccount);
}

bool UIUpgradePanel::MayOpen(int tab)
{
    // Reaching the limit exactly is enough; the other tabs open at any level.
    if (tab != GEM_UP || player().Level >= GameConfig::GEM_UPGRADE_LV_LIMIT) return true;
    popups().Confirm(say(PopupText::OPENS_AT_LEVEL, GameConfig::GEM_UPGRADE_LV_LIMIT));
    return false;
}

// ---- for others

void UIUpgradePanel::OnSkillDetailPress() { m_SkillDetailPanel->SetSelectedCharInfo(SelectedId()); }

bool UIUpgradePanel::CanRareUp() const
{
    const NetUnit unit = account().GetUnitInfo(SelectedId());
    // With a cost of 30 shards, 30 held give true and 29 false. At the highest star the cost is
    // not even asked for.
    return unit && unit->charInfo() && unit->Star < unit->charInfo()->maxStar &&
           unit->ShardCount >= unit->nextStarShardCost();
}
