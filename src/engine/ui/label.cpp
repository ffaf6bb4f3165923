/*
 * Lays out a text and draws it into the area of its rect, on top of an optional mark that shows a
 * caret or a selection. Two layouts are kept: one for the last width and colour, and one without a
 * width that tells how wide the text would like to be. Whatever changes the letters or their size
 * goes through `fieldsWritten`, which drops both. Alignment comes in only after the layout.
 */
#include "engine/ui/label.h"

#include "engine/ui/rect.h"
#include "engine/ui/theme.h"

DESCRIBE_AS(UILabel, "Label", __COUNTER__)
{
    FIELD_NAMED(text, m_Text);
    FIELD_NAMED(size, m_Size);
    FIELD_NAMED(align, m_Alignment);
    OPTIONAL_FIELD_NAMED(font, m_Font);
    FIELD_NAMED(wrap, m_Wrap);
    FIELD_NAMED(markup, m_Markup);
    FIELD_NAMED(outline, m_Outline);
    FIELD_NAMED(outlineColor, m_OutlineColor);
    FIELD_NAMED(style, m_Style);
}

void UILabel::fieldsWritten()
{
    // No rect has this width, so the next `laidOut` builds the text anew.
    m_WrappedFor = -1;
    m_SingleKnown = false;
    contentChanged();
}

std::string UILabel::whatIsWrong() const { return Theme::current().wrongText(m_Style); }

void UILabel::setText(std::string text)
{
    if (m_Text == text) return;
    m_Text = std::move(text);
    fieldsWritten();
}

void UILabel::setSize(float size)
{
    if (m_Size == size) return;
    m_Size = size;
    fieldsWritten();
}

void UILabel::setAlignment(TextAlignment alignment)
{
    m_Alignment = alignment;
    lookChanged();
}

void UILabel::setMarkup(bool markup)
{
    m_Markup = markup;
    fieldsWritten();
}

void UILabel::setOutline(float width, const Color& color)
{
    m_Outline = width;
    m_OutlineColor = color;
    fieldsWritten();
}

void UILabel::setStyle(std::string style)
{
    m_Style = std::move(style);
    fieldsWritten();
}

float UILabel::size() const { return m_Size > 0 ? m_Size : Theme::current().textSize(m_Style); }

TextLook UILabel::look(const Color& color) const
{
    return {.font = m_Font,
            .size = size(),
            .color = color,
            .markup = m_Markup,
            .outline = m_Outline,
            .outlineColor = m_OutlineColor,
            .keepsBlanks = m_Mark.has_value()};
}

// The reference is to `m_Wrapped`, which a call with another width or colour replaces, so don't
// keep it.
const Text& UILabel::laidOut(float width, const Color& color) const
{
    // Rounding must not wrap a line that just fits.
    if (m_WrappedFor != width || m_WrappedIn != color)
        m_Wrapped = Text(m_Text, look(color), m_Wrap ? width + 0.01f : Text::NO_WRAP);
    m_WrappedFor = width;
    m_WrappedIn = color;
    return m_Wrapped;
}

float UILabel::preferredLength(int axis) const
{
    // The height depends on the width, which must be settled first. Passing the last colour keeps
    // measuring from replacing the layout that was drawn.
    if (axis == 1) return laidOut(rect().width(), m_WrappedIn).height();
    if (!std::exchange(m_SingleKnown, true)) m_Single = Text(m_Text, look({}));
    return m_Single.width();
}

void UILabel::setMark(const std::optional<Mark>& mark)
{
    if (m_Mark == mark) return;
    const bool isNew = m_Mark.has_value() != mark.has_value();
    m_Mark = mark;
    // A mark that comes or goes switches `keepsBlanks` and thus the layout; one that only moves
    // needs no new layout.
    isNew ? fieldsWritten() : lookChanged();
}

Text UILabel::lineOf(std::string_view text) const
{
    TextLook look = this->look({});
    look.keepsBlanks = true;
    return Text(text, look);
}

float UILabel::leftOf(const Text& text) const
{
    const Rectangle& area = rect().area();
    // The remainder picks the column: with 40 units free, 0, 1 and 2 shift the text by 0, 20 and
    // 40.
    return area.x + (area.width - text.width()) * float(int(m_Alignment) % 3) / 2;
}

size_t UILabel::byteNear(float x) const
{
    const Text& text = laidOut(rect().width(), m_WrappedIn);
    return text.byteNear(x - leftOf(text));
}

void UILabel::drawMark(UIBrush& brush, const Text& text) const
{
    const Rectangle& area = brush.area;
    // Taken from a fixed letter, so an empty text has a caret of full height, too.
    const float height = lineOf("|").height() * 1.1f;
    // The quotient picks the row, and y grows upwards: for an area from 0 to 50 and a bar of 30,
    // rows 0, 1 and 2 put the top at 50, 40 and 30.
    const float top = area.y + area.height - (area.height - height) * float(int(m_Alignment) / 3) / 2;
    const auto bar = [&](float from, float width, float alpha) {
        const float left = std::min(leftOf(text) + from, area.x + area.width - width); // not over the right edge
        brush.quad(nullptr, {left, top - height, width, height}, {0, 0, 1, 1},
                   Theme::current().color("accent") * Color(1, 1, 1, alpha));
    };
    if (m_Mark->from == m_Mark->to) return bar(text.caretAt(m_Mark->from), CARET, 1);
    for (const Text::Span& span : text.between(m_Mark->from, m_Mark->to)) bar(span.from, span.to - span.from, 0.4f);
}

void UILabel::draw(UIBrush& brush)
{
    const Rectangle area = rect().area(); // letters are moved to whole pixels one by one
    const Text& text = laidOut(area.width, Theme::current().textColor(*this));
    if (m_Mark) drawMark(brush, text);
    // Tint and alpha are applied only here, so fading a label keeps its layout.
    text.draw(brush.shapes, area, m_Alignment, brush.placement, {m_Tint.r, m_Tint.g, m_Tint.b, m_Tint.a * brush.alpha});
}
