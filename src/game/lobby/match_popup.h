#pragma once
#include "game/ui/framework/fading_popup.h"

class UILabel;

// Shows how long the search for other players has taken; see PopupPanel::PopUpMatchPopup.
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
