/*
 * Draws skills of machines in slots, and presents newly opened ones in a popup. Both Fill
 * functions turn their source into a list of Entry, which the shared fill writes into the rows
 * through SetSkillInfo. Level 0 means locked throughout. The popup reuses the same slot and works
 * through its list, one skill for each accepted press, until it hides itself.
 */
#include "game/roster/skill_slot.h"

#include "engine/text/format.h"
#include "engine/time/clocks.h"
#include "game/account/roster/net_unit_info.h"
#include "game/core/text/say.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/skills/skill_patterns.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

#include <utility>

DESCRIBE(UIUpgradeCardSkillSlot)
{
    FIELDS(m_SkillName, m_SkillIcon, m_Skill_CD, m_SkillMask);
    OPTIONAL_FIELDS(m_SkillDetail, m_SpList);
}
DESCRIBE(UIUnlockSkillPopup)
{
    FIELDS(m_Skill, m_CharName);
    OPERATIONS(OnCloseBtnPress);
}

void UIUpgradeCardSkillSlot::SetSkillInfo(const SkillInfo& skill, int level, int unlockLevel)
{
    m_SkillName->setText(skill.DisplayName());
    write(m_SkillDetail, skill.DisaplyDetail());
    m_SkillIcon->Show(skill.skillIconRef);
    m_SkillMask->setOn(level == 0);
    if (level == 0)
        m_Skill_CD->setText(say(UIText::OPENS_AT_LEVEL, unlockLevel));
    else if (const SkillLevelInfo* info = skill.levelInfo(level))
        m_Skill_CD->setText(format("CD {0}s", info->skillCoolDown));
    // The cost is taken from level 1, so a locked skill at level 0 shows it too. One mark stands
    // for 100: a cost of 300 lights the first three, as far as the list has that many.
    const SkillLevelInfo* first = skill.levelInfo(1);
    for (size_t i = 0; i < m_SpList.size(); ++i) m_SpList[i]->setOn(first && int(i) < first->spCost / 100);
}

// ---- all of a machine

static int unlockLevelOf(const CharInfo& unit, size_t place)
{
    // Without a pattern the required level is 0.
    return unit.skillUnlockPattern ? unit.skillUnlockPattern->GetUnlockSkillReqLevel(int(place)) : 0;
}

namespace {
struct Entry {
    const SkillInfo* skill;
    int level, unlockLevel;
};
}

static void fill(RowList& slots, const std::vector<Entry>& skills)
{
    slots.Fill<UIUpgradeCardSkillSlot>(skills, [](UIUpgradeCardSkillSlot& slot, const Entry& entry) {
        slot.SetSkillInfo(*entry.skill, entry.level, entry.unlockLevel);
    });
}

void UIUpgradeCardSkillSlot::Fill(RowList& slots, const NetUnitInfo& unit)
{
    std::vector<Entry> skills;
    // The unlock level goes with the place, not with the row. If place 1 has no skill, the skill
    // at place 2 becomes the second row but still asks for the level of place 2.
    for (size_t i = 0; i < unit.usableSkills().size(); ++i) {
        const auto& skill = unit.usableSkills()[i];
        if (skill.skillInfo())
            skills.push_back({skill.skillInfo(), skill.skilllevel(), unlockLevelOf(*unit.charInfo(), i)});
    }
    fill(slots, skills);
}

void UIUpgradeCardSkillSlot::Fill(RowList& slots, const CharInfo& unit)
{
    std::vector<Entry> skills;
    for (size_t i = 0; i < unit.skillAttacks.size(); ++i)
        if (unit.skillAttacks[i]) skills.push_back({unit.skillAttacks[i].get(), 1, unlockLevelOf(unit, i)});
    fill(slots, skills);
}

// ---- new ones

void UIUnlockSkillPopup::SetupPopup(const CharInfo& unit, std::vector<const SkillInfo*> unlockSkills)
{
    // The list holds plain pointers, so the skills must outlive the popup's use of them.
    m_NeedShowSkillInfoList = std::move(unlockSkills);
    m_CharName->setText(unit.DisplayName());
    ShowNext();
}

void UIUnlockSkillPopup::ShowNext()
{
    // An empty list hides the popup, both after the last skill and when it was set up with none.
    object().setOn(!m_NeedShowSkillInfoList.empty());
    if (m_NeedShowSkillInfoList.empty()) return;
    m_Skill->SetSkillInfo(*m_NeedShowSkillInfoList.front(), 1, 1);
    m_NeedShowSkillInfoList.erase(m_NeedShowSkillInfoList.begin());
    // A press meant for the previous skill must not skip this one. If it appears at 10.0 on the
    // game clock, a press at 10.6 is ignored and one at 11.0 counts.
    m_StartTime = clocks().game() + 1;
}

void UIUnlockSkillPopup::OnCloseBtnPress()
{
    if (clocks().game() >= m_StartTime) ShowNext();
}
