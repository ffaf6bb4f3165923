#pragma once
#include "engine/render/text.h"
#include "engine/scene/content.h"
#include "engine/ui/element.h"

// A text. Without any styling it has the look that the theme gives to texts in its place.
class UILabel : public UIElement, public IAuthoredCheck {
public:
    std::string whatIsWrong() const override;

    UILabel() : UIElement(false) {}

    const std::string& text() const { return m_Text; }
    void setText(std::string text);
    // 0 is the size of its style.
    float size() const;
    void setSize(float size);
    TextAlignment alignment() const { return m_Alignment; }
    void setAlignment(TextAlignment alignment);
    // Colours and sizes inside the text; names of players go through literalText().
    void setMarkup(bool markup);
    void setOutline(float width, const Color& color);
    float outline() const { return m_Outline; }
    const Color& outlineColor() const { return m_OutlineColor; }
    // A kind of text of the theme: "title", "body", "small", "number" and so on.
    const std::string& style() const { return m_Style; }
    void setStyle(std::string style);

    // The room that the present text takes.
    float preferredWidth() const { return preferredLength(0); }
    float preferredHeight() const { return preferredLength(1); }
    float preferredLength(int axis) const override;

    // For input fields: the caret before a byte of the text, or a selection between two bytes.
    struct Mark {
        size_t from, to;
        bool operator==(const Mark&) const = default;
    };
    static constexpr float CARET = 2; // its width
    void setMark(const std::optional<Mark>& mark);
    // The byte before which a caret stands that is put there, in the rectangle's own units.
    size_t byteNear(float x) const;
    // A text as it would stand on one line here, with blanks at its end.
    Text lineOf(std::string_view text) const;

    void fieldsWritten() override;

protected:
    void draw(UIBrush& brush) override;

private:
    TextLook look(const Color& color) const;
    float leftOf(const Text& text) const;
    void drawMark(UIBrush& brush, const Text& text) const;
    const Text& laidOut(float width, const Color& color) const;

    std::string m_Text;
    float m_Size = 0;
    TextAlignment m_Alignment = TextAlignment::Left;
    Ref<Font> m_Font;
    bool m_Wrap = true; // lines break at the rectangle's edge
    bool m_Markup = true;
    float m_Outline = 0;
    Color m_OutlineColor{0, 0, 0, 1};
    std::string m_Style;
    std::optional<Mark> m_Mark;

    // For the width of the rectangle, and on one line.
    mutable Text m_Wrapped, m_Single;
    mutable float m_WrappedFor = -1;
    mutable Color m_WrappedIn;
    mutable bool m_SingleKnown = false;

    DESCRIBED(UILabel, UIElement)
};
