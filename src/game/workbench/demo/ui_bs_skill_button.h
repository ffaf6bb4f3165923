#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

class BSSkillInfo;
class Material;
class RecordPicture;
class SkillInfo;
class Sprite;
class UIButton;
class UIImage;

// The button of one skill, with its icon, cost and targets.
class UIBSSkillButton : public Component {
public:
    // Without a skill the button is hidden.
    void SetSkillDetail(BSSkillInfo* skillInfo, const SkillInfo* skillIcon);
    void SetSelected(bool isSelected);
    void SetEnable(bool isEnable);

    Event<BSSkillInfo*> OnSkillSelected;

private:
    void OnSkillButtonSelected(bool isSelected);

    Ref<UIButton> m_ButtonObject;
    Ref<UIImage> m_SelectedObject;
    Ref<UIImage> m_ActionPointImg;
    Ref<UIImage> m_TargetLimitImg;
    Ref<RecordPicture> m_SkillIcon;
    Ref<SceneObject> m_PlainSign; // shown for skills without an icon
    Ref<Material> m_GrayScaleMaterial;
    std::vector<Ref<Sprite>> m_ActionPointSprites; // by cost
    std::vector<Ref<Sprite>> m_TargetLimitSprites; // one, all, a row, the front row, the back row, a column
    Ref<BSSkillInfo> m_SkillInfo;

    DESCRIBED(UIBSSkillButton, Component)
};

// Numbers beyond the end of the list use its last picture.
Ref<Sprite> spriteFor(const std::vector<Ref<Sprite>>& sprites, int number);
