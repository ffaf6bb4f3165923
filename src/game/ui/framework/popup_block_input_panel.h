#pragma once
#include "game/ui/framework/popup_base.h"

class UIImage;
class UILabel;

// Lies over everything while the player has to wait, and takes all input.
class PopupBlockInputPanel : public PopupBase {
public:
    struct BlockInputPopupInfo : PopupInfo {
        bool m_Darken = false;
        bool m_ShowWait = false;
        std::string m_Text; // "please wait" when it is empty
    };

    bool CanDisplay(const PopupInfo&) const override { return true; }
    void Display(const PopupInfo& popupInfo) override;
    void ChangeText(const std::string& text);

private:
    Ref<UIImage> m_Image;
    Ref<SceneObject> m_WaitPanel;
    Ref<UILabel> m_Text;

    DESCRIBED(PopupBlockInputPanel, PopupBase)
};
