#pragma once
#include "game/ui/framework/confirm_panel.h"

// A simpler dialog for the same requests: a message, OK and Cancel. It ignores new requests while it is shown.
class BasicConfirmPanel : public FadingPopup {
public:
    bool CanDisplay(const PopupInfo& popupInfo) const override;
    void Display(const PopupInfo& popupInfo) override;
    void AdvanceHide() { Hide(); }
    void OnButton(int index); // as in ConfirmPanel

private:
    Ref<UILabel> m_DescText;
    Ref<SceneObject> m_ItemRow1, m_ItemRow2;
    Ref<UIButton> m_BtnOK, m_BtnCancel, m_BtnDelete;
    Ref<SceneObject> m_CongratIcon;
    Ref<UIElement> m_BlackMask;
    Ref<UIButton> m_EmptyCloseBtn;
    std::array<Callback<>, 2> m_HandlerList;

    DESCRIBED(BasicConfirmPanel, FadingPopup)
};
