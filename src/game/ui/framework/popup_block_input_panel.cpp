/*
 * Sets up the waiting layer from a request: how dark it is, whether the wait panel shows, and
 * which text it has.
 */
#include "game/ui/framework/popup_block_input_panel.h"

#include "engine/object/scene_object.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "texts/PopupText.h"

DESCRIBE(PopupBlockInputPanel) { FIELDS(m_Image, m_WaitPanel, m_Text); }

void PopupBlockInputPanel::Display(const PopupInfo& popupInfo)
{
    // Another kind of request throws std::bad_cast here, before the panel has changed.
    const auto& request = dynamic_cast<const BlockInputPopupInfo&>(popupInfo);
    m_Image->setColor({0, 0, 0, request.m_Darken ? 1.0f : 0.0f});
    m_WaitPanel->setOn(request.m_ShowWait);
    // With none of these the block is invisible.
    m_Text->object().setOn(request.m_Darken || request.m_ShowWait || !request.m_Text.empty());
    ChangeText(request.m_Text.empty() ? say(PopupText::PLEASE_WAIT) : request.m_Text);
    PopupBase::Display(popupInfo);
}

// Leaves the visibility alone, so a text set on an invisible block stays hidden.
void PopupBlockInputPanel::ChangeText(const std::string& text) { m_Text->setText(text); }
