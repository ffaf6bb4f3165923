/*
 * Draws a question with immediate controls and, apart from that, fits long texts into a label. A
 * dialog draws nothing until initInstance has filled it; then each pass draws it and checks its
 * buttons, and the first answer goes to the callback and ends the dialog. setDialogText uses none
 * of this state. DialogTrial joins the two: it copies a template dialog, asks, and writes the
 * wrapped answer into its label.
 */
#include "game/workbench/dialog_menu.h"

#include "engine/device/device.h"
#include "engine/text/unicode.h"
#include "engine/ui/label.h"

#include <glm/ext/matrix_transform.hpp>

DESCRIBE(DialogMenu)
{
    FIELDS(dialogButtonYesRect, dialogButtonNoRect, dialogButtonOkRect, dialogStyle, dialogOkButtonStyle,
           dialogYesButtonStyle, dialogNoButtonStyle);
}

void DialogMenu::initInstance(const Vector2& dialogPos, std::string dialogText, int buttonsType,
                              OnDialogDelegate buttonCallback)
{
    instDialogPos = dialogPos;
    instDialogText = std::move(dialogText);
    instButtonsType = buttonsType;
    instButtonCallback = std::move(buttonCallback);
    m_IsAsked = true;
}

void DialogMenu::OnPass(UIImmediate& ui)
{
    if (!m_IsAsked) return;
    const Vector2 screen(device().screen.width, device().screen.height), base(BASE_GUI_WIDTH, BASE_GUI_HEIGHT);
    // The smaller ratio keeps the whole layout visible, and the rest is split into equal margins.
    // At 1920 x 1080 the scale is min(2, 1.6875) = 1.6875, so the layout is 1620 wide with 150
    // free on each side.
    const float scale = std::min(screen.x / base.x, screen.y / base.y);
    const Matrix4 matrix = ui.matrix;
    ui.matrix = glm::scale(glm::translate(Matrix4(1), Vector3((screen - base * scale) * 0.5f, 0)), {scale, scale, 1});
    const int result = drawGUI(ui, instDialogPos, instDialogText, instButtonsType);
    if (result) {
        // The callback runs while the dialog still exists, and the matrix is put back afterwards
        // for whatever is drawn next.
        instButtonCallback(result);
        object().destroy();
    }
    ui.matrix = matrix;
}

int DialogMenu::drawGUI(UIImmediate& ui, const Vector2& dialogPos, std::string_view diagText, int buttonsType) const
{
    const Rectangle area{dialogPos.x, dialogPos.y, dialogSize.x, dialogSize.y};
    ui.label(area, diagText, dialogStyle);
    ui.openGroup(area);
    // The result is kept rather than returned at once, so that the group is closed on each path.
    int result = 0;
    if (buttonsType == TYPE_YESNO) {
        if (ui.button(dialogButtonNoRect, {}, dialogNoButtonStyle)) result = RESULT_NO;
        if (ui.button(dialogButtonYesRect, {}, dialogYesButtonStyle)) result = RESULT_YES;
    } else if (buttonsType == TYPE_OK) {
        if (ui.button(dialogButtonOkRect, {}, dialogOkButtonStyle)) result = RESULT_OK;
    }
    ui.closeGroup();
    return result;
}

void DialogMenu::setDialogText(UILabel& textLine, const std::string& testStr, std::string_view dialogText)
{
    // The label itself serves as the ruler, so its font and size count. Its text is overwritten
    // many times before the final one is set.
    textLine.setText(testStr);
    const float mostWidth = textLine.preferredWidth();
    const size_t mostLines = split(testStr, "\n").size();

    std::string wrapped;
    size_t lines = 0, start = 0, lastBreak = std::string::npos;
    for (size_t at = 0; at < dialogText.size() && lines < mostLines;) {
        std::string_view rest = dialogText.substr(at);
        const char32_t character = takeCharacter(rest);
        // A byte offset just after the whole character, so a cut never falls inside a multi-byte
        // one.
        const size_t next = dialogText.size() - rest.size();
        const bool endsLine = character == '\n' || character == '\r';
        if (endsLine || character == ' ') lastBreak = at;
        textLine.setText(std::string(dialogText.substr(start, next - start)));
        // The first character of a line is accepted even if it is too wide; otherwise the loop
        // could stand still.
        if (!endsLine && (at == start || textLine.preferredWidth() <= mostWidth)) {
            at = next;
            continue;
        }
        // Breaks at the last space, or before the character that no longer fits if there was none.
        // With room for 5 equal letters, "ab cde" gives "ab" and "cde", while "abcdefg" gives
        // "abcde" and "fg".
        const size_t end = endsLine || lastBreak == std::string::npos ? at : lastBreak;
        wrapped.append(dialogText.substr(start, end - start)).append("\n");
        start = end;
        if (endsLine)
            start += dialogText.substr(end).starts_with("\r\n") ? 2 : 1;
        else
            while (start < dialogText.size() && dialogText[start] == ' ') ++start;
        ++lines;
        lastBreak = std::string::npos;
        at = start;
    }
    // The loop adds a line only when it breaks, so the last one is still missing here. If the
    // lines are used up, the rest is dropped.
    if (lines < mostLines) wrapped += dialogText.substr(start);
    textLine.setText(wrapped);
}

// Opens a dialog and shows the answer.
class DialogTrial : public Component {
public:
    void Ask();

private:
    void OnAnswer(int result);

    Ref<DialogMenu> m_Dialog; // the template
    Ref<UILabel> m_Answer;
    std::string m_Sample; // how much room the answer has
    Ref<DialogMenu> m_Asked;

    DESCRIBED(DialogTrial, Component)
};

DESCRIBE(DialogTrial)
{
    FIELDS(m_Dialog, m_Answer, m_Sample);
    OPERATIONS(Ask);
}

void DialogTrial::Ask()
{
    // One question at a time: a second call while a dialog is open does nothing.
    if (m_Asked) return;
    m_Asked = &SceneObject::copy(*m_Dialog);
    m_Asked->initInstance(DialogMenu::defaultPos, "Shall this text be broken into lines?", DialogMenu::TYPE_YESNO,
                          {this, &DialogTrial::OnAnswer});
}

void DialogTrial::OnAnswer(int result)
{
    static constexpr char LONG[] =
        "So be it: each line ends between two words, and whatever finds no room is left out.";
    DialogMenu::setDialogText(*m_Answer, m_Sample, result == DialogMenu::RESULT_YES ? LONG : "Then not.");
}
