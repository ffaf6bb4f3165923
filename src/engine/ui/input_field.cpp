/*
 * Edits one line of UTF-8 text that a label shows. focus makes the object the selected one and
 * asks the device for text; OnUpdateSelected then applies typed text and keys until leave. m_Caret
 * and m_SelectedFrom are byte offsets into m_Value, equal when nothing is selected, and should
 * stand between whole characters. Text that is still being composed is kept apart in m_Composed
 * and only inserted for display. The label doesn't follow by itself: show has to run after a
 * change.
 */
#include "engine/ui/input_field.h"

#include "engine/input/input.h"
#include "engine/input/window_input.h"
#include "engine/time/clocks.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/key_way.h"
#include "engine/ui/rect.h"

DESCRIBE_AS(UIInputField, "InputField", __COUNTER__)
{
    FIELD_NAMED(value, m_Value);
    FIELD_NAMED(placeholder, m_Placeholder);
    FIELD_NAMED(readOnly, m_ReadOnly);
    OPTIONAL_FIELD_NAMED(label, m_Label);
    OPTIONAL_FIELDS(onSubmit);
}

void UIInputField::created()
{
    if (!m_Label) m_Label = object().getFirstBelow<UILabel>();
    if (m_Label) {
        // Typed characters must appear as they are, not be read as markup.
        m_Label->setMarkup(false);
        // Remembered because showAround changes the label's alignment while a long text is edited.
        m_Alignment = m_Label->alignment();
    }
    show();
}

void UIInputField::disabled() { leave(); }

static std::string onOneLine(std::string_view text)
{
    std::string line(text);
    // Breaks are removed without a space in their place: "a\nb" becomes "ab".
    std::erase_if(line, [](char c) { return c == '\n' || c == '\r'; });
    return line;
}

void UIInputField::setValue(std::string_view value)
{
    std::string line = onOneLine(value);
    if (line == m_Value) return; // keeps a hint that other code has put into the label
    m_Value = std::move(line);
    // The old offsets may lie beyond the new text, so the caret goes to its end and the selection
    // is dropped.
    m_Caret = m_SelectedFrom = m_Value.size();
    show();
}

void UIInputField::setPlaceholder(std::string text)
{
    m_Placeholder = std::move(text);
    show();
}

// ---- what is seen

static constexpr Color FAINT{1, 1, 1, 0.65f}; // what stands in an empty field

void UIInputField::show()
{
    if (!m_Label) return;
    const bool isEmpty = m_Value.empty() && !m_HasFocus;
    m_Label->setLook(UILook::NORMAL, isEmpty ? FAINT : Color(), {});
    if (m_HasFocus) {
        std::string text = m_Value;
        // Works on a copy, so that unfinished text doesn't get into the value. The caret is then
        // shown behind it.
        text.insert(m_Caret, m_Composed);
        return showAround(m_Caret + m_Composed.size(), text);
    }
    m_FirstShown = 0;
    m_Label->setAlignment(m_Alignment);
    m_Label->setText(isEmpty ? m_Placeholder : m_Value);
    m_Label->setMark({});
}

// Steps back over UTF-8 continuation bytes, which have the form 10xxxxxx, to the start of the
// character. In "aé", three bytes long, 3 leads to 1; at 0 it stays.
static size_t before(const std::string& text, size_t place)
{
    while (place > 0 && (text[--place] & 0xC0) == 0x80) {
    }
    return place;
}

// The counterpart: in "aé", 1 leads to 3, the end of the text, where it stays.
static size_t after(const std::string& text, size_t place)
{
    while (place < text.size() && ++place < text.size() && (text[place] & 0xC0) == 0x80) {
    }
    return place;
}

// Shows the part of a long text around the caret.
void UIInputField::showAround(size_t caret, const std::string& text)
{
    // Leaves room for the caret, which would otherwise be cut off behind the last letter.
    const float room = m_Label->rect().width() - UILabel::CARET;
    auto fits = [&](size_t from, size_t to) {
        return m_Label->lineOf(std::string_view(text).substr(from, to - from)).width() <= room;
    };
    // A caret to the left of the window pulls the window along.
    m_FirstShown = std::min(m_FirstShown, caret);
    if (!fits(m_FirstShown, caret)) {
        // Search backwards from the caret, because a very long text may have been pasted.
        m_FirstShown = caret;
        while (m_FirstShown > 0 && fits(before(text, m_FirstShown), caret)) m_FirstShown = before(text, m_FirstShown);
    }
    while (m_FirstShown > 0 && fits(before(text, m_FirstShown), text.size())) m_FirstShown = before(text, m_FirstShown);

    // The loop above has already moved the window back as far as the rest of the text fits, so
    // deleting at the end doesn't leave empty room.
    const std::string shown = text.substr(m_FirstShown);
    const Text line = m_Label->lineOf(shown);
    const bool fitsAll = m_FirstShown == 0 && line.width() <= room;
    // A text that is too long is aligned to the side where one begins to read it.
    const int edge = line.beginsAtRight() ? 2 : 0;
    // Keeps the row and replaces the column, with three columns to a row: 4 becomes 3 for text
    // read from the left and 5 for text read from the right.
    m_Label->setAlignment(fitsAll ? m_Alignment : TextAlignment(int(m_Alignment) / 3 * 3 + edge));
    m_Label->setText(shown);
    // Without a selection both ends must be the caret behind the composed text; m_SelectedFrom
    // lies before it and would mark that text as selected.
    const size_t other = m_SelectedFrom == m_Caret ? caret : m_SelectedFrom;
    // Offsets before the window become 0 rather than wrapping around: with the window at 5, byte 8
    // gives 3 and byte 2 gives 0.
    const auto inShown = [&](size_t byte) { return std::max(byte, m_FirstShown) - m_FirstShown; };
    m_Label->setMark(UILabel::Mark{inShown(std::min(caret, other)), inShown(std::max(caret, other))});
}

// ---- focus

void UIInputField::focus()
{
    if (m_HasFocus || m_ReadOnly || !isInteractable()) return;
    // Must come before askForText(true). Selecting makes a field that had the focus leave, and its
    // leave turns text entry off.
    if (UIEventSystem* events = UIEventSystem::current())
        events->select(&object()); // typed text goes to the selected object
    m_HasFocus = true;
    // Selects the whole value, so the first letter typed replaces it.
    m_SelectedFrom = 0;
    m_Caret = m_Value.size();
    input().askForText(true);
    offerWordsAt(KeyWay::placeOf(*this));
    show();
}

void UIInputField::leave()
{
    // Several paths lead here, some one after the other, such as a submit and then a deselection;
    // only the first has an effect.
    if (!std::exchange(m_HasFocus, false)) return;
    m_Composed.clear();
    input().askForText(false);
    show();
}

void UIInputField::OnPointerDown(PointerEvent& event)
{
    UIControl::OnPointerDown(event);
    Vector2 local;
    // Without focus a press places no caret; the click that follows gives the focus and selects
    // everything.
    if (!m_HasFocus || !m_Label || !UICanvas::toLocal(m_Label->rect(), event.position, local)) return;
    // The label also shows the text that is still being composed, which the value lacks.
    size_t place = m_FirstShown + m_Label->byteNear(local.x);
    // Takes the composed bytes out of places behind the caret. With the caret at 3 and 4 composed
    // bytes, 9 becomes 5, while 5 lies within the composed text and becomes 3.
    if (place > m_Caret) place = std::max(m_Caret, place - std::min(place, m_Composed.size()));
    m_Caret = m_SelectedFrom = std::min(place, m_Value.size());
    show();
}

void UIInputField::OnPointerClick(PointerEvent&) { focus(); }

void UIInputField::OnDeselect()
{
    leave();
    UIControl::OnDeselect();
}

// ---- keys

void UIInputField::OnUpdateSelected(KeyEvent& event)
{
    if (!m_HasFocus) return;
    if (!isInReach()) return leave(); // a dialog has covered it
    event.isUsed = true;              // while typing, keys neither move the selection nor press buttons
    Input& input = ::input();
    // The former text is kept for two reasons: it shows whether composing ended in this very
    // frame, and whether the label has to change.
    const std::string composed = std::exchange(m_Composed, input.composedText());
    // Other keys then belong to the text entry of the device.
    const bool isComposing = !composed.empty() || !m_Composed.empty();
    // A Return that finishes composing must not submit as well, so the frame in which the composed
    // text disappears still counts as composing.
    const bool isDone = !isComposing && input.key("Return").wentDown;
    const std::string value = m_Value;
    const size_t caret = m_Caret, selectedFrom = m_SelectedFrom;
    // The last letter and Return may come in the same frame.
    std::string typed = onOneLine(input.typedText());
    if (accepted) typed = accepted(typed);
    // Runs before the test for Return below, so that a submit includes letters from the same
    // frame.
    if (!typed.empty()) replaceSelection(typed);
    if (isDone || (!isComposing && input.button("Cancel").wentDown)) {
        // Taken from the input, so that the key that ends typing doesn't also work elsewhere.
        for (const char* key : {"Return", "Escape", "PadB"}) input.take(key);
        leave();
        // Cancel leaves too, but keeps the typed text and raises nothing. The handler runs last,
        // after the focus is gone, so it may change the field or focus it again.
        if (const auto submit = onSubmit; submit && isDone) submit->raiseGuarded();
        return;
    }
    if (!isComposing) edit();
    if (value != m_Value || caret != m_Caret || selectedFrom != m_SelectedFrom || composed != m_Composed) show();
}

void UIInputField::edit()
{
    const bool isSelecting = m_Caret != m_SelectedFrom;
    if (strikes("Backspace")) {
        // Without a selection, one character is selected first and then removed the same way. At
        // the start of the text that selection is empty and nothing happens.
        if (!isSelecting) m_SelectedFrom = before(m_Value, m_Caret);
        replaceSelection("");
    }
    if (strikes("Delete")) {
        if (!isSelecting) m_SelectedFrom = after(m_Value, m_Caret);
        replaceSelection("");
    }
    // Without Shift an arrow moves the caret to the end of the selection.
    const bool extends = input().key("Left Shift").held || input().key("Right Shift").held;
    const auto [low, high] = std::minmax({m_Caret, m_SelectedFrom});
    for (const char* key : {"Left", "Right"}) {
        if (!strikes(key)) continue;
        // In text that begins at the right, the left arrow leads forwards.
        const bool isBack = (*key == 'L') != (m_Label && m_Label->lineOf(m_Value).beginsAtRight());
        const size_t next = isBack ? before(m_Value, m_Caret) : after(m_Value, m_Caret);
        // With 2 to 5 selected, Right goes to 5. With Shift the caret itself moves on by one
        // character and the other end stays.
        moveCaret(!isSelecting || extends ? next : isBack ? low : high, extends);
    }
    if (input().key("Home").wentDown) moveCaret(0, extends);
    if (input().key("End").wentDown) moveCaret(m_Value.size(), extends);
    if (input().key("Select All").wentDown) {
        m_SelectedFrom = 0;
        m_Caret = m_Value.size();
    }
}

// A key that is held repeats after a moment.
bool UIInputField::strikes(std::string_view key)
{
    const KeyState state = input().key(key);
    const double now = clocks().unscaled();
    // A key pressed at 10.0 strikes at once, again from 10.4 and then every 0.05 seconds.
    // m_NextStrike is shared by all keys, so a new press also delays one that is already held.
    if (!state.wentDown && !(state.held && now >= m_NextStrike)) return false;
    m_NextStrike = now + (state.wentDown ? 0.4 : 0.05);
    return true;
}

void UIInputField::replaceSelection(std::string_view text)
{
    const size_t from = std::min(m_Caret, m_SelectedFrom);
    // With nothing selected the length is 0 and this is a plain insertion at the caret. With 2 to
    // 5 selected, "ab" replaces three bytes and the caret ends at 4.
    m_Value.replace(from, std::max(m_Caret, m_SelectedFrom) - from, text);
    m_Caret = m_SelectedFrom = from + text.size();
}

void UIInputField::moveCaret(size_t to, bool extends)
{
    m_Caret = to;
    // When extending, m_SelectedFrom stays as the fixed end, and the caret may pass to either side
    // of it.
    if (!extends) m_SelectedFrom = to;
}
