#include "game/roster/ui_upgrade_panel.h"

#include "game/account/inventory_net.h"
#include "game/account/roster/improvements.h"
#include "game/core/config/game_config.h"
#include "game/core/text/say.h"
#include "game/roster/ui_skill_panel.h"
#include "game/roster/unit_tab.h"
#include "game/tables/units/unit_info.h"
#include "game/team/ui_card_panel.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"

DESCRIBE(UIUpgradePanel)
{
    FIELDS(m_UnitCGPanel, m_SkillDetailPanel);
    OPERATIONS(SetSelectedCharInfo, OnSkillDetailPress);
}

std::vector<int> UIUpgradePanel::OwnList() const
{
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
    if (tab != GEM_UP || player().Level >= GameConfig::GEM_UPGRADE_LV_LIMIT) return true;
    popups().Confirm(say(PopupText::OPENS_AT_LEVEL, GameConfig::GEM_UPGRADE_LV_LIMIT));
    return false;
}

// ---- for others

void UIUpgradePanel::OnSkillDetailPress() { m_SkillDetailPanel->SetSelectedCharInfo(SelectedId()); }

bool UIUpgradePanel::CanRareUp() const
{
    const NetUnit unit = account().GetUnitInfo(SelectedId());
    return unit && unit->charInfo() && unit->Star < unit->charInfo()->maxStar &&
           unit->ShardCount >= unit->nextStarShardCost();
}
