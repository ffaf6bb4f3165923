/*
 * Shows a unit's present and next level, raises the level for cash and then presents the skills
 * that this opened. ShowUnit supplies the unit and card that the other methods use, so it must
 * come first. Raise sends the command, and Celebrate plays the card's animation before the skill
 * popup.
 */
#include "game/roster/ui_upgrade_char_level_panel.h"

#include "engine/object/scene_object.h"
#include "game/account/alone.h"
#include "game/account/inventory_net.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/net/sending.h"
#include "game/roster/skill_slot.h"
#include "game/tables/units/unit_info.h"
#include "game/team/ui_card_panel.h"

DESCRIBE(UIUpgradeCharLevelPanel) { FIELDS(m_UnlockSkillPopup); }

int UIUpgradeCharLevelPanel::CashCost(int level) const { return m_CurAttrib->charInfo()->GetLevelUpCashCost(level); }
std::string UIUpgradeCharLevelPanel::Name() const { return m_CurAttrib->charInfo()->DisplayName(); }

void UIUpgradeCharLevelPanel::ShowUnit(const NetUnit& unit, UICardPanel& card, bool)
{
    m_CurAttrib = unit;
    m_CardPanel = &card;
    // The next level is worked out on a copy, so the shown unit keeps its own.
    NetUnitInfo next = *unit;
    ++next.Level;
    const auto strengthOf = [](const NetUnitInfo& of) {
        return Strength{of.Level, of.GetUnitAttrib(), of.GetBattlePoint()};
    };
    ShowLevels(strengthOf(*unit), strengthOf(next));
}

bool UIUpgradeCharLevelPanel::IsTellingOfSkills() const
{
    // Covers both phases: the animation that leads to the popup, and the popup itself.
    return m_IsBlockInput || m_UnlockSkillPopup->object().isActive();
}

Task UIUpgradeCharLevelPanel::Raise(int level, int cost)
{
    // Both are kept before the wait, since m_CurAttrib may be another unit, or have its new level,
    // afterwards.
    const int id = m_CurAttrib->CharInfoId, from = m_CurAttrib->Level;
    Sending<CmdUpgradeUnit> up{
        {.Type = UpgradeUnitData::UpgradeType::Level, .CharInfoId = id, .FromValue = from, .ToValue = level}};
    co_await up.send([&] {
        Alone::Pay(cost);
        Alone::Change(account().unitGroup, id, [&](NetUnitInfo& unit) { unit.Level = level; });
    });
    if (up.refused()) co_return;
    Celebrate(id, from);
}

// By id: the player may have browsed to another machine when the flash ends.
void UIUpgradeCharLevelPanel::Celebrate(int id, int from)
{
    const NetUnit unit = account().GetUnitInfo(id);
    std::vector<const SkillInfo*> opened;
    // Takes skills above the old level and up to the new one. From level 10 to 15, skills that
    // need 12 or 15 count, but one that needs 10 was open before.
    for (const auto& skill : unit->usableSkills())
        if (skill.skillInfo() && skill.reqLevel > from && skill.reqLevel <= unit->Level)
            opened.push_back(skill.skillInfo());
    // Set before the animation starts, because its callback clears it; input stays free if there
    // is no skill to show or the card can't flash.
    m_IsBlockInput = !opened.empty() && m_CardPanel->CanFlash();
    m_CardPanel->PlayLevelUpAnimation({this, [this, unit, opened] {
                                           m_IsBlockInput = false;
                                           // A tab that was left during the animation opens no
                                           // popup.
                                           if (!opened.empty() && isActiveAndEnabled())
                                               m_UnlockSkillPopup->SetupPopup(*unit->charInfo(), opened);
                                       }});
}
