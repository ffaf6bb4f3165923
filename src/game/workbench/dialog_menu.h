#pragma once
#include "engine/event/event.h"
#include "engine/ui/immediate.h"

class UILabel;

// Asks one thing in the middle of the screen and goes with its object once it is answered. It needs no screen of the
// interface; those ask with a popup.
class DialogMenu : public Component {
public:
    enum : int { TYPE_OK = 1, TYPE_YESNO, TYPE_NONE }; // the last has no button: whoever shows it removes it
    enum : int { RESULT_YES = 1, RESULT_OK = 1, RESULT_NO = 2 };
    using OnDialogDelegate = Callback<int>;

    // All places are those of a screen of this size, which is fitted into the real one.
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
