#pragma once
#include "game/ui/framework/fading_popup.h"

class SceneObject;
class UILabel;

// The result of studying: the limit of a skill has risen, or the attempt has failed.
class ConfirmPilotSkillLvUpPanel : public FadingPopup {
public:
    static void PopUpPilotSkillLevelUp(int levelsGained);

private:
    Ref<UILabel> m_DescText;
    Ref<SceneObject> m_LevelUpIcon, m_FailIcon;

    DESCRIBED(ConfirmPilotSkillLvUpPanel, FadingPopup)
};
