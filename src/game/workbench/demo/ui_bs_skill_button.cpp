/*
 * Fills one skill button from a skill record and reports a press with that record. The panel that
 * owns the button calls SetSkillDetail first, then sets whether it can be pressed and whether it
 * is marked; the button decides neither by itself. Cost and target shape are turned into places in
 * sprite lists.
 */
#include "game/workbench/demo/ui_bs_skill_button.h"

#include "engine/ui/button.h"
#include "game/tables/skills/skill_info.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/widgets/parts.h"
#include "game/workbench/demo/bs_skill_info.h"

DESCRIBE(UIBSSkillButton)
{
    FIELDS(m_ButtonObject, m_SelectedObject, m_ActionPointImg, m_TargetLimitImg, m_SkillIcon, m_GrayScaleMaterial,
           m_ActionPointSprites, m_TargetLimitSprites);
    OPTIONAL_FIELDS(m_PlainSign);
    OPERATIONS(OnSkillButtonSelected);
}

// Negative numbers take the first picture, and an empty list gives none. With 4 sprites, 9 becomes
// 3.
Ref<Sprite> spriteFor(const std::vector<Ref<Sprite>>& sprites, int number)
{
    if (sprites.empty()) return nullptr;
    return sprites[size_t(std::clamp(number, 0, int(sprites.size()) - 1))];
}

// The result is a place in m_TargetLimitSprites, so both must keep the same order. Only a row
// looks at the limit as well: a row limited to the front gives 3.
static int shapeOf(const BSSkillInfo& skill)
{
    switch (skill.TargetType) {
    case BSSkillTargetType::SINGLE: return 0;
    case BSSkillTargetType::ALL: return 1;
    case BSSkillTargetType::COLUMN: return 5;
    case BSSkillTargetType::ROW: break;
    }
    switch (skill.TargetLimit) {
    case BSSkillTargetLimit::NONE: return 2;
    case BSSkillTargetLimit::FRONT_ONLY: return 3;
    case BSSkillTargetLimit::BACK_ONLY: return 4;
    case BSSkillTargetLimit::OWN_TEAM: break;
    }
    return 0;
}

void UIBSSkillButton::SetSkillDetail(BSSkillInfo* skillInfo, const SkillInfo* skillIcon)
{
    m_SkillInfo = skillInfo;
    show(m_ButtonObject, skillInfo);
    // A hidden button keeps its old pictures, but its skill is already cleared, so it can report
    // nothing.
    if (!skillInfo) return;
    show(m_SkillIcon, skillIcon);
    show(m_PlainSign, !skillIcon);
    if (skillIcon) m_SkillIcon->Show(skillIcon->skillIconRef);
    m_ActionPointImg->setSprite(spriteFor(m_ActionPointSprites, skillInfo->ActionPointCost));
    m_TargetLimitImg->setSprite(spriteFor(m_TargetLimitSprites, shapeOf(*skillInfo)));
}

void UIBSSkillButton::OnSkillButtonSelected(bool isSelected)
{
    // The control also calls this when it is deselected, which must not count as a choice.
    if (isSelected && m_SkillInfo) OnSkillSelected(m_SkillInfo.get());
}

void UIBSSkillButton::SetSelected(bool isSelected) { show(m_SelectedObject, isSelected); }

void UIBSSkillButton::SetEnable(bool isEnable)
{
    // An empty material takes the grey one off again.
    m_SkillIcon->setMaterial(isEnable ? Ref<Material>() : m_GrayScaleMaterial);
    m_ButtonObject->setInteractable(isEnable);
}
