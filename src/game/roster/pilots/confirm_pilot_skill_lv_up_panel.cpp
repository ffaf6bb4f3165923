/*
 * Fetches the popup by name, sets its icons and text by the number of levels gained, and fades it
 * in.
 */
#include "game/roster/pilots/confirm_pilot_skill_lv_up_panel.h"

#include "engine/object/scene_object.h"
#include "engine/ui/label.h"
#include "game/core/text/say.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

DESCRIBE(ConfirmPilotSkillLvUpPanel) { FIELDS(m_DescText, m_LevelUpIcon, m_FailIcon); }

void ConfirmPilotSkillLvUpPanel::PopUpPilotSkillLevelUp(int levelsGained)
{
    auto* popup = dynamic_cast<ConfirmPilotSkillLvUpPanel*>(popups().GetPopup("ConfirmPilotSkillLvUpPopup"));
    // The cast gives null for a missing popup as well as for one of another type; then nothing is
    // shown.
    if (!popup) return;
    popup->m_LevelUpIcon->setOn(levelsGained > 0);
    popup->m_FailIcon->setOn(levelsGained < 1);
    popup->m_DescText->setText(levelsGained > 0 ? say(PopupText::STUDY_SUCCEEDED, levelsGained)
                                                : say(PopupText::STUDY_FAILED));
    popup->FadeInPanel();
}
