#pragma once
#include "game/ui/framework/fading_popup.h"

class UILabel;

// Counts the seconds while a room is looked for; see PopupPanel::PopUpMatchPopup.
class MatchPopup : public FadingPopup {
public:
    bool CanDisplay(const PopupInfo& popupInfo) const override;
    void Display(const PopupInfo& popupInfo) override;
    void OnButton(int index);

private:
    Task Count();

    Ref<UILabel> m_DescText, m_TimeText;
    Callback<> m_Handler;

    DESCRIBED(MatchPopup, FadingPopup)
};
