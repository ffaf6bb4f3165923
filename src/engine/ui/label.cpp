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

void UILabel::setFont(Ref<Font> font)
{
    m_Font = std::move(font);
    fieldsWritten();
}

void UILabel::setWrap(bool wrap)
{
    m_Wrap = wrap;
    fieldsWritten();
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
            .outlineColor = m_OutlineColor};
}

const Text& UILabel::laidOut(float width, const Color& color) const
{
    // A line that just fits must not wrap for the sake of rounding.
    if (m_WrappedFor != width || m_WrappedIn != color)
        m_Wrapped = Text(m_Text, look(color), m_Wrap ? width + 0.01f : Text::NO_WRAP);
    m_WrappedFor = width;
    m_WrappedIn = color;
    return m_Wrapped;
}

float UILabel::preferredLength(int axis) const
{
    if (axis == 1) return laidOut(rect().width(), m_WrappedIn).height();
    if (!std::exchange(m_SingleKnown, true)) m_Single = Text(m_Text, look({}));
    return m_Single.width();
}

void UILabel::setMark(const std::optional<Mark>& mark)
{
    if (m_Mark == mark) return;
    m_Mark = mark;
    lookChanged();
}

float UILabel::widthOf(std::string_view text) const
{
    return Text(std::string(text) + "|", look({})).width() - Text("|", look({})).width();
}

void UILabel::drawMark(UIBrush& brush, float textWidth) const
{
    const Rectangle& area = brush.area;
    const float height = Text("|", look({})).height() * 1.1f;
    const float left = area.x + (area.width - textWidth) * float(int(m_Alignment) % 3) / 2;
    const float top = area.y + area.height - (area.height - height) * float(int(m_Alignment) / 3) / 2;
    brush.quad(nullptr, {left + m_Mark->from, top - height, m_Mark->width, height}, {0, 0, 1, 1},
               Theme::current().color("accent") * Color(1, 1, 1, m_Mark->width > CARET ? 0.4f : 1));
}

void UILabel::draw(UIBrush& brush)
{
    const Rectangle area = rect().area(); // letters find their own pixels
    const Text& text = laidOut(area.width, Theme::current().textColor(*this));
    if (m_Mark) drawMark(brush, text.width());
    text.draw(brush.shapes, area, m_Alignment, brush.placement, {m_Tint.r, m_Tint.g, m_Tint.b, m_Tint.a * brush.alpha});
}
