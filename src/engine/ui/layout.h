#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "engine/render/text.h"

class UIRect;

// Arranges the children of an element in their order. Those that are switched off take no room. A child that stretches
// across takes the whole breadth; one that stretches along shares what the others leave.
class UILayout : public Component {
public:
    ~UILayout() override;

    float spacing() const { return m_Spacing.x; }
    void setSpacing(float spacing) { setSpacing({spacing, spacing}); }
    void setSpacing(const Vector2& spacing);
    // Left, bottom, right, top.
    const Vector4& padding() const { return m_Padding; }
    void setPadding(const Vector4& padding);
    void setAlignment(TextAlignment alignment);

    // How often the children were arranged.
    int arrangements() const { return m_Arrangements; }
    void fieldsWritten() override { changed(); }

    // For rectangles.
    bool isOn() const { return isEnabled() && !isMarked(); }
    virtual float measure(int axis) const = 0; // with padding
    void arrange(int axis) const;

protected:
    void joined() override;
    void enabled() override { changed(); }
    void disabled() override { changed(); }
    virtual void place(int axis) const = 0;
    void changed();

    UIRect& rect() const;
    std::vector<UIRect*> shown() const;
    float before(int axis) const { return axis == 0 ? m_Padding.x : m_Padding.y; }
    float around(int axis) const { return axis == 0 ? m_Padding.x + m_Padding.z : m_Padding.y + m_Padding.w; }
    // 0 the start (left, bottom), 0.5 the middle, 1 the end.
    float align(int axis) const { return axis == 0 ? int(m_Alignment) % 3 * 0.5f : 1 - int(m_Alignment) / 3 * 0.5f; }

    Vector2 m_Spacing{8, 8};
    Vector4 m_Padding{0, 0, 0, 0};
    TextAlignment m_Alignment = TextAlignment::TopLeft;

private:
    friend class UIRect;
    void forget();

    mutable uint8_t m_Arranged = 0; // one bit for each axis
    mutable int m_Arrangements = 0;

    DESCRIBED(UILayout, Component)
};

// Side by side from left to right, or one below the other.
class UILine : public UILayout {
public:
    float measure(int axis) const override;

protected:
    explicit UILine(int along) : m_Along(along) {}
    void place(int axis) const override;

private:
    const int m_Along;
    DESCRIBED(UILine, UILayout)
};

class UIRow final : public UILine {
public:
    UIRow() : UILine(0) {}
    DESCRIBED(UIRow, UILine)
};

class UIColumn final : public UILine {
public:
    UIColumn() : UILine(1) {}
    DESCRIBED(UIColumn, UILine)
};

// Cells of one size, as many in a line as there is room for. The lines run to the right, or down.
class UIGrid final : public UILayout {
public:
    const Vector2& cell() const { return m_Cell; }
    void setCell(const Vector2& cell);
    void setDownwards(bool downwards);

    float measure(int axis) const override;

protected:
    void place(int axis) const override;

private:
    int along() const { return m_Downwards ? 1 : 0; } // the axis of the lines
    int inLine() const;

    Vector2 m_Cell{100, 100};
    int m_Columns = 0; // in each line; 0 is as many as there is room for
    bool m_Downwards = false;
    DESCRIBED(UIGrid, UILayout)
};
