#include "engine/ui/input_field.h"

#include "engine/input/input.h"
#include "engine/time/clocks.h"
#include "engine/ui/event_system.h"
#include "engine/ui/rect.h"

DESCRIBE_AS(UIInputField, "InputField", __COUNTER__)
{
    FIELD_NAMED(value, m_Value);
    FIELD_NAMED(placeholder, m_Placeholder);
    FIELD_NAMED(readOnly, m_ReadOnly);
    OPTIONAL_FIELD_NAMED(label, m_Label);
}

void UIInputField::created()
{
    if (!m_Label) m_Label = object().getFirstBelow<UILabel>();
    if (m_Label) {
        m_Label->setMarkup(false);
        m_Alignment = m_Label->alignment();
    }
    show();
}

void UIInputField::disabled() { leave(); }

static std::string onOneLine(std::string_view text)
{
    std::string line(text);
    std::erase_if(line, [](char c) { return c == '\n' || c == '\r'; });
    return line;
}

void UIInputField::setValue(std::string_view value)
{
    std::string line = onOneLine(value);
    if (line == m_Value) return; // a hint in its label stays
    m_Value = std::move(line);
    show();
}

static constexpr Color FAINT{1, 1, 1, 0.65f}; // what stands in an empty field

void UIInputField::show()
{
    if (!m_Label) return;
    const bool isEmpty = m_Value.empty() && !m_HasFocus;
    m_Label->setText(isEmpty ? m_Placeholder : m_Value + m_Composed + (m_HasFocus ? "|" : ""));
    // Of a long text the player sees what is being typed.
    const bool isLong = m_HasFocus && m_Label->preferredWidth() > m_Label->rect().width();
    m_Label->setAlignment(isLong ? TextAlignment::Right : m_Alignment);
    m_Label->setLook(UILook::NORMAL, isEmpty ? FAINT : Color(), {});
}

void UIInputField::focus()
{
    if (m_HasFocus || m_ReadOnly || !isInteractable()) return;
    if (UIEventSystem* events = UIEventSystem::current()) events->select(&object()); // what is typed goes there
    m_HasFocus = true;
    input().askForText(true);
    show();
}

void UIInputField::leave()
{
    if (!std::exchange(m_HasFocus, false)) return;
    m_Composed.clear();
    input().askForText(false);
    show();
}

void UIInputField::OnPointerClick(PointerEvent&) { focus(); }

void UIInputField::OnDeselect()
{
    leave();
    UIControl::OnDeselect();
}

void UIInputField::OnUpdateSelected(KeyEvent& event)
{
    if (!m_HasFocus) return;
    event.isUsed = true; // letters move nothing and press nothing
    const Input& input = ::input();
    if (input.key("Escape").wentDown || input.key("Return").wentDown) return leave();

    const std::string before = m_Value, composedBefore = m_Composed;
    m_Value += onOneLine(input.typedText());
    m_Composed = input.composedText();
    // A held key erases on after a moment.
    const KeyState erase = input.key("Backspace");
    if (erase.wentDown || (erase.held && clocks().unscaled() >= m_NextErase)) {
        m_NextErase = clocks().unscaled() + (erase.wentDown ? 0.4 : 0.05);
        if (m_Composed.empty() && !m_Value.empty()) {
            size_t end = m_Value.size() - 1;
            while (end > 0 && (m_Value[end] & 0xC0) == 0x80) --end;
            m_Value.resize(end);
        }
    }
    if (m_Value != before || m_Composed != composedBefore) show();
}
