#pragma once
#include "game/ui/framework/fading_popup.h"

class SceneObject;
class UILabel;

// How a lesson went: the limit of a skill is higher, or not this time.
class ConfirmPilotSkillLvUpPanel : public FadingPopup {
public:
    static void PopUpPilotSkillLevelUp(int levelsGained);

private:
    Ref<UILabel> m_DescText;
    Ref<SceneObject> m_LevelUpIcon, m_FailIcon;

    DESCRIBED(ConfirmPilotSkillLvUpPanel, FadingPopup)
};
