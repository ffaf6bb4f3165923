#pragma once
#include "game/ui/framework/fading_popup.h"

class UIInputField;
class UILabel;

// Where the player types a name: the first one on a server, or a new one that costs Pibo coins. It checks the name and
// the coins; the caller sends the name and pays.
class ChangeNamePopup : public FadingPopup {
public:
    enum class PopupType { FirstCreate, ChangeName };
    struct ChangeNamePopupInfo : PopupInfo {
        PopupType m_PopupType = PopupType::FirstCreate;
        Callback<const std::string&> m_OkHandler; // gets the name without forbidden characters
        Callback<> m_CloseHandler;
        std::string m_DefaultInputText; // empty proposes a random name
        int m_ChangeNamePrice = 0;      // Pibo coins
    };

    bool CanDisplay(const PopupInfo& popupInfo) const override;
    void Display(const PopupInfo& popupInfo) override;
    std::string GetInputText() const;

    // Bound to the buttons.
    void RandomName();
    void OnChangeNameBtnPress();
    void OnCancelButton();

private:
    void Refuse(const std::string& text);

    Ref<SceneObject> m_FirstCreateTitle, m_ChangeNameTitle, m_FirstCreateBtnText, m_ChangeNameBtnText,
        m_ChangeNamePriceObj;
    Ref<UILabel> m_ChangeNamePrice;
    Ref<UIInputField> m_InputField;

    Callback<const std::string&> m_Handler_Ok;
    Callback<> m_Handler_Cancel;
    int m_price = 0;

    DESCRIBED(ChangeNamePopup, FadingPopup)
};
