#pragma once
#include "engine/ui/control.h"
#include "engine/ui/label.h"

#include <functional>

// One line that the player types. The label is written only when the value or the focus changes, so other code can put
// a hint into it.
//
// The first touch selects everything, so that typing replaces it. A second touch puts the caret between two letters.
class UIInputField : public UIControl, public IPointerClick, public IUpdateSelected, public ISubmit, public ICancel {
public:
    const std::string& value() const { return m_Value; }
    void setValue(std::string_view value);
    void setPlaceholder(std::string text); // shown while the field is empty

    bool hasFocus() const { return m_HasFocus; }
    // Opens the device's text entry.
    void focus();
    void leave();

    // What the field takes of the letters that the player types or pastes; all of them while there is none.
    std::function<std::string(std::string_view)> accepted;
    // The player has finished with Return.
    std::shared_ptr<Event<>> onSubmit = std::make_shared<Event<>>();

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnDeselect() override;
    void OnUpdateSelected(KeyEvent& event) override;
    void OnSubmit(KeyEvent&) override { focus(); }
    void OnCancel(KeyEvent&) override { leave(); }

protected:
    void created() override;
    void disabled() override;

private:
    void show();
    void showAround(size_t caret, const std::string& text);
    void edit();
    bool strikes(std::string_view key);
    void replaceSelection(std::string_view text);
    void moveCaret(size_t to, bool extends);

    std::string m_Value;
    std::string m_Placeholder;
    bool m_ReadOnly = false;
    Ref<UILabel> m_Label; // by default the first label below
    TextAlignment m_Alignment = TextAlignment::Left;
    bool m_HasFocus = false;
    std::string m_Composed;
    size_t m_Caret = 0, m_SelectedFrom = 0; // bytes of the value; what lies between them is selected
    size_t m_FirstShown = 0;                // of a text that is longer than the field
    double m_NextStrike = 0;

    DESCRIBED(UIInputField, UIControl)
};
