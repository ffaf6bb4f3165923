/*
 * Shows a confirm request as long as no other is on the screen, and drops it otherwise. Display
 * fills in every part from the request and stores its two handlers; OnButton starts the fade and
 * then runs the handler for the pressed button.
 */
#include "game/ui/framework/basic_confirm_panel.h"

#include "engine/object/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/element.h"
#include "engine/ui/label.h"

DESCRIBE(BasicConfirmPanel)
{
    FIELDS(m_DescText, m_BtnOK, m_BtnCancel, m_CongratIcon, m_EmptyCloseBtn);
    OPTIONAL_FIELDS(m_ItemRow1, m_ItemRow2, m_BtnDelete, m_BlackMask);
    OPERATIONS(OnButton);
}

bool BasicConfirmPanel::CanDisplay(const PopupInfo& popupInfo) const
{
    return !object().isActive() && dynamic_cast<const ConfirmPanel::ConfirmPopupInfo*>(&popupInfo);
}

void BasicConfirmPanel::Display(const PopupInfo& popupInfo)
{
    using enum ConfirmPanel::PanelType;
    // A dialog that fades out is still active, so CanDisplay would refuse the request. Switching
    // it off at once makes room for the new one.
    if (object().isActive() && IsClosing()) object().setOn(false);
    if (!CanDisplay(popupInfo)) return;
    const auto& request = static_cast<const ConfirmPanel::ConfirmPopupInfo&>(popupInfo);
    FadeInPanel();

    m_DescText->setSize(float(request.m_FontSize));
    m_DescText->setText(request.m_Tips);
    m_DescText->object().setOn(!request.m_Tips.empty());
    if (m_ItemRow1) m_ItemRow1->setOn(false);
    if (m_ItemRow2) m_ItemRow2->setOn(false);
    if (m_BtnDelete) m_BtnDelete->object().setOn(false);

    auto isOneOf = [&](std::initializer_list<ConfirmPanel::PanelType> types) {
        return std::find(types.begin(), types.end(), request.m_PanelType) != types.end();
    };
    m_BtnOK->object().setOn(isOneOf({OK_ONLY, OK_CANCEL, GREEN_ONLY, YELLOW_ONLY, RED_ONLY}));
    m_BtnCancel->object().setOn(isOneOf({OK_CANCEL, GREEN_CANCEL, YELLOW_CANCEL, RED_CANCEL}));
    m_CongratIcon->setOn(request.m_ShowGetTitle);
    m_EmptyCloseBtn->setEnabled(request.m_ShowEmptyCloseBtn);
    m_HandlerList = {request.m_Handler1, request.m_Handler2};
    ConfirmPanel::ShowMask(m_BlackMask, request);
}

void BasicConfirmPanel::OnButton(int index)
{
    if (IsClosing()) return;
    // A copy, because the handler may open this dialog again, which overwrites m_HandlerList while
    // the handler still runs. Hiding comes first, or it would close that new dialog.
    const Callback<> handler = m_HandlerList.at(size_t(index));
    AdvanceHide();
    handler();
}
