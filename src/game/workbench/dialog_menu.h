#pragma once
#include "engine/event/event.h"
#include "engine/ui/immediate.h"

class UILabel;

// A plain question in the middle of the screen. Its object is destroyed by the answer. It works without a canvas;
// screens of the game use popups instead.
class DialogMenu : public Component {
public:
    enum : int { TYPE_OK = 1, TYPE_YESNO, TYPE_NONE }; // TYPE_NONE has no button; the caller has to remove it
    enum : int { RESULT_YES = 1, RESULT_OK = 1, RESULT_NO = 2 };
    using OnDialogDelegate = Callback<int>;

    // Positions are for a screen of this size and are scaled to the real one.
    static constexpr int BASE_GUI_WIDTH = 960, BASE_GUI_HEIGHT = 640;
    static constexpr Vector2 dialogSize{560, 300};
    static constexpr Vector2 defaultPos{200, 170}; // in the middle

    void initInstance(const Vector2& dialogPos, std::string dialogText, int buttonsType,
                      OnDialogDelegate buttonCallback);
    // Draws one; answers the button that was pressed, or 0.
    int drawGUI(UIImmediate& ui, const Vector2& dialogPos, std::string_view diagText, int buttonsType) const;

    // Breaks a text into lines that are as wide as the sample, and no more of them than that has.
    static void setDialogText(UILabel& textLine, const std::string& testStr, std::string_view dialogText);

protected:
    void disabled() override { UIImmediate::onPass().remove(this, &DialogMenu::OnPass); }
    void enabled() override { UIImmediate::onPass().add(this, &DialogMenu::OnPass); }

private:
    void OnPass(UIImmediate& ui);

    Rectangle dialogButtonYesRect{95, 220, 131, 60};
    Rectangle dialogButtonNoRect{335, 220, 131, 60};
    Rectangle dialogButtonOkRect{215, 220, 131, 60};
    UIImmediateStyle dialogStyle, dialogOkButtonStyle, dialogYesButtonStyle, dialogNoButtonStyle;

    Vector2 instDialogPos{0, 0};
    std::string instDialogText;
    int instButtonsType = 0;
    OnDialogDelegate instButtonCallback;
    bool m_IsAsked = false;

    DESCRIBED(DialogMenu, Component)
};
