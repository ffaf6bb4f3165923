/*
 * Fills the popup for a newly reached level from its request, and keeps a copy of that request
 * because the button needs the handler long after Display has returned.
 */
#include "game/ui/framework/lv_unlock_panel.h"

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/core/text/text_res_lang.h"
#include "game/ui/framework/tutor_mode.h"
#include "texts/UIText.h"

DESCRIBE(LvUnlockPanel)
{
    FIELDS(m_Image, m_TitleTxt, m_DescTxt, m_LevelTxt, m_MissionBtn);
    OPERATIONS(OnLevelButton);
}

bool LvUnlockPanel::CanDisplay(const PopupInfo& popupInfo) const
{
    return dynamic_cast<const LvUnlockInfo*>(&popupInfo);
}

void LvUnlockPanel::Display(const PopupInfo& popupInfo)
{
    // A request of another kind leaves the panel as it was; this check is also what makes the
    // static_cast below valid.
    if (!CanDisplay(popupInfo)) return;
    m_LvUnlockInfo = static_cast<const LvUnlockInfo&>(popupInfo);
    const int level = m_LvUnlockInfo.PopUpLevel;
    m_Image->setSprite(m_LvUnlockInfo.ImageSprite);
    m_TitleTxt->setText(TextResLang::get(TextResGroupEnum::LvUnlockTitle, level));
    m_DescTxt->setText(TextResLang::get(TextResGroupEnum::LvUnlockDesc, level));
    m_LevelTxt->setText(say(UIText::OPENS_LATER, level));
    m_MissionBtn->object().setOn(!UITutorSystem::InTutorMode);
    object().setOn(true);
}

void LvUnlockPanel::OnLevelButton()
{
    // The handler runs while the popup is still shown; Hide follows once it returns.
    m_LvUnlockInfo.m_LevelHandler();
    Hide();
}
