/*
 * Gives the children of a rectangle their corners and lengths, one axis at a time and only when
 * asked. UIRect::length() calls arrange(), which settles the own length and lets place() hand the
 * shown children theirs through UIRect::arrange(). measure() goes the other way and tells a
 * rectangle that fits its contents how long they are. The setters end in changed(), which drops
 * what was arranged, so that the next question starts anew.
 */
#include "engine/ui/layout.h"

#include "engine/ui/rect.h"

DESCRIBE_AS(UILayout, "Layout", __COUNTER__)
{
    FIELD_NAMED(spacing, m_Spacing);
    FIELD_NAMED(padding, m_Padding);
    FIELD_NAMED(align, m_Alignment);
    NEEDS(UIRect);
}
DESCRIBE_AS(UILine, "Line", __COUNTER__) {}
DESCRIBE_AS(UIRow, "Row", __COUNTER__) {}
DESCRIBE_AS(UIColumn, "Column", __COUNTER__) {}
DESCRIBE_AS(UIGrid, "Grid", __COUNTER__)
{
    FIELD_NAMED(cell, m_Cell);
    FIELD_NAMED(columns, m_Columns);
    FIELD_NAMED(downwards, m_Downwards);
}

UIRect& UILayout::rect() const { return *UIRect::of(object()); }

void UILayout::joined()
{
    rect().m_Layout = this;
    changed();
}

UILayout::~UILayout()
{
    if (UIRect* rect = UIRect::of(object()); rect && rect->m_Layout == this) rect->m_Layout = nullptr;
}

void UILayout::changed()
{
    m_Arranged = 3; // forget() must not stop here: the children may have places from before
    forget();
    rect().contentChanged();
}

void UILayout::forget()
{
    if (!m_Arranged) return;
    m_Arranged = 0;
    UIRect::forgetBelow(object());
}

void UILayout::arrange(int axis) const
{
    if (m_Arranged & (1 << axis)) return;
    rect().length(axis);
    // Set before place(), so that a child asking for its length during the work gets an early
    // return here instead of an endless loop.
    m_Arranged |= 1 << axis;
    // Adds 0 for the widths and 1 for the heights, so both passes together count once.
    m_Arrangements += axis;
    // Children that are off still get a length and a corner, as arranger() answers this layout for
    // them too.
    for (size_t i = 0; i < object().childCount(); ++i)
        if (UIRect* child = UIRect::of(*object().child(i)); child && !child->object().isOn())
            child->arrange(axis, before(axis), child->wantedLength(axis));
    place(axis);
}

std::vector<UIRect*> UILayout::shown() const
{
    std::vector<UIRect*> shown;
    shown.reserve(object().childCount());
    for (size_t i = 0; i < object().childCount(); ++i)
        if (UIRect* child = UIRect::of(*object().child(i)); child && child->object().isOn()) shown.push_back(child);
    return shown;
}

void UILayout::setSpacing(const Vector2& spacing)
{
    m_Spacing = spacing;
    changed();
}

void UILayout::setPadding(const Vector4& padding)
{
    m_Padding = padding;
    changed();
}

void UILayout::setAlignment(TextAlignment alignment)
{
    m_Alignment = alignment;
    changed();
}

// ---- rows and columns

float UILine::measure(int axis) const
{
    float sum = 0, largest = 0;
    int count = 0;
    for (const UIRect* child : shown()) {
        const float wanted = child->wantedLength(axis);
        sum += wanted;
        largest = std::max(largest, wanted);
        ++count;
    }
    if (axis != m_Along) return largest + around(axis);
    return sum + float(std::max(count - 1, 0)) * m_Spacing[axis] + around(axis);
}

void UILine::place(int axis) const
{
    const std::vector<UIRect*> children = shown();
    const float room = rect().length(axis) - around(axis);
    if (axis != m_Along) {
        for (const UIRect* child : children) {
            const float length = child->stretches(axis) ? room : child->wantedLength(axis);
            child->arrange(axis, before(axis) + (room - length) * align(axis), length);
        }
        return;
    }

    std::vector<float> lengths;
    // With a room of 300, a spacing of 8 and wanted lengths of 60, 80 and 0, 300 - 16 - 140 = 144
    // is left, all of it for the third if that one alone stretches.
    float left = room - float(std::max(int(children.size()) - 1, 0)) * m_Spacing[axis];
    int sharing = 0;
    for (const UIRect* child : children) {
        lengths.push_back(child->wantedLength(axis));
        left -= lengths.back();
        sharing += child->stretches(axis);
    }
    const float share = sharing ? std::max(left, 0.0f) / float(sharing) : 0;
    // Rows begin at the left, columns at the top.
    float pen = sharing ? 0 : left * (axis == 0 ? align(0) : 1 - align(1));
    for (size_t i = 0; i < children.size(); ++i) {
        const float length = lengths[i] + (children[i]->stretches(axis) ? share : 0);
        // y grows upwards, so a column counts down from the top: in a room of 100, lengths of 30
        // and 20 with a spacing of 8 start at 70 and 42.
        children[i]->arrange(axis, before(axis) + (axis == 0 ? pen : room - pen - length), length);
        pen += length + m_Spacing[axis];
    }
}

// ---- grids

void UIGrid::setCell(const Vector2& cell)
{
    m_Cell = cell;
    changed();
}

void UIGrid::setDownwards(bool downwards)
{
    m_Downwards = downwards;
    changed();
}

int UIGrid::inLine() const
{
    if (m_Columns > 0) return m_Columns;
    const int axis = along();
    // The extra spacing stands for the gap that the last cell lacks: a length of 316, cells of 100
    // and a spacing of 8 give (316 + 8) / 108 = 3. The small addend below keeps rounding from
    // losing a cell.
    const float room = rect().length(axis) - around(axis) + m_Spacing[axis];
    return std::max(1, int(room / std::max(m_Cell[axis] + m_Spacing[axis], 1.0f) + 0.001f));
}

float UIGrid::measure(int axis) const
{
    // Along the lines inLine() must not be asked, since it reads the very length that a fitting
    // rectangle is having measured here.
    const int count = int(shown().size());
    // Without a fixed number of cells in a line, the preferred length is that of a single line.
    const int inLine = axis != along() ? this->inLine() : m_Columns > 0 ? std::min(m_Columns, count) : count;
    const int cells = axis == along() ? inLine : (count + inLine - 1) / inLine;
    return float(cells) * m_Cell[axis] + float(std::max(cells - 1, 0)) * m_Spacing[axis] + around(axis);
}

void UIGrid::place(int axis) const
{
    const std::vector<UIRect*> children = shown();
    const int inLine = this->inLine();
    const int count = int(children.size());
    const int cells = axis == along() ? std::min(inLine, count) : (count + inLine - 1) / inLine;
    const float room = rect().length(axis) - around(axis);
    const float step = m_Cell[axis] + m_Spacing[axis];
    // Taken from a full line, so a shorter last line starts where the others do instead of being
    // aligned by itself.
    const float left = room - (float(cells) * step - m_Spacing[axis]);
    for (int i = 0; i < count; ++i) {
        const float pen = step * float(axis == along() ? i % inLine : i / inLine);
        const float corner = axis == 0 ? left * align(0) + pen : room - left * (1 - align(1)) - pen - m_Cell.y;
        children[size_t(i)]->arrange(axis, before(axis) + corner, m_Cell[axis]);
    }
}
