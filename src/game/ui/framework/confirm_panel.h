#pragma once
#include "engine/render/text.h"
#include "game/account/resource_data.h"
#include "game/ui/framework/fading_popup.h"

class UIButton;
class UIElement;
class UIInputField;
class UILabel;
class UIResourceItemSlot;
class UIScrollView;

// The dialog of the game: a message, optionally a title, rewards and an input line, and one of ten sets of buttons. A
// new request replaces the one that is shown, whose handlers then never run.
class ConfirmPanel : public FadingPopup {
public:
    enum class PanelType {
        OK_ONLY,
        OK_CANCEL,
        GREEN_CANCEL,
        GREEN_ONLY,
        YELLOW_CANCEL,
        YELLOW_ONLY,
        RED_CANCEL,
        RED_ONLY,
        OK_NO_CLOSE,
        CUSTOM,
    };

    struct ConfirmPopupInfo : PopupInfo {
        PanelType m_PanelType = PanelType::OK_ONLY;
        std::string m_Tips; // empty hides it
        TextAlignment m_TipsAlign = TextAlignment::Center;
        std::string m_TitleStr; // empty hides the title bar
        std::string m_BtnText;  // of the main button; empty for the usual text of this PanelType
        bool m_ShowGetTitle = false;
        bool m_ShowEmptyCloseBtn = false; // a tap beside the dialog closes it, instead of the button in its corner
        Callback<> m_Handler1;            // cancel, close, a tap beside the dialog
        Callback<> m_Handler2;            // the main button
        bool m_ShowInputBox = false;
        std::string m_DefaultInputText;
        bool m_ShowBlackMask = true;
        bool m_BlackMaskColorBlack = true;
        int m_FontSize = 28;
        std::vector<ResourceData> m_ResourceDataList; // rewards or costs; empty hides the list
        bool m_NeedCheckCritCoin = false;             // marks lucky coins: twice and three times the usual sum
    };

    bool CanDisplay(const PopupInfo& popupInfo) const override;
    void Display(const PopupInfo& popupInfo) override;
    // Bound to the buttons: 0 closes, 1 is the main one. Hides the dialog, then runs the handler.
    void OnButton(int index);
    std::string GetInputText() const;
    // Whether the player had none of this resource before these rewards, which the account already includes.
    static bool IsNewGainResource(size_t index, const std::vector<ResourceData>& resourceDataList);
    // Shows or hides the dark mask behind a dialog, as the request says.
    static void ShowMask(const Ref<UIElement>& mask, const ConfirmPopupInfo& request);

private:
    void ShowButtons(const ConfirmPopupInfo& request);
    void ShowResources(const ConfirmPopupInfo& request);

    Ref<UILabel> m_DescText;
    Ref<SceneObject> m_ItemRow1;
    Ref<UIScrollView> m_ItemScrollRect;
    Ref<UIResourceItemSlot> m_ResourceItemPrefab;
    Ref<SceneObject> m_InputBox;
    Ref<UIInputField> m_InputField;
    Ref<UIButton> m_BtnOK, m_BtnCancel, m_BtnOK_GetItem, m_BtnChange, m_BtnRed;
    Ref<UILabel> m_BtnOKText, m_GreenBtnText, m_YellowBtnText, m_RedBtnText;
    Ref<SceneObject> m_TitleBar;
    Ref<UILabel> m_TitleText;
    Ref<SceneObject> m_CongratIcon;
    Ref<UIElement> m_BlackMask;
    Ref<UIButton> m_EmptyCloseBtn;
    Ref<SceneObject> m_CloseBtn;

    std::array<Callback<>, 2> m_HandlerList;
    std::vector<Ref<UIResourceItemSlot>> m_ItemSlotList; // made once, and hidden when there are fewer rows

    DESCRIBED(ConfirmPanel, FadingPopup)
};
