/*
 * Creates the rows of a list on demand and folds some of them away over a few frames. The folded
 * rows are remembered in m_Folded until the next Fill() restores them through Unfold().
 */
#include "game/ui/framework/row_list.h"

#include "engine/time/clocks.h"
#include "engine/ui/group.h"
#include "engine/ui/rect.h"

DESCRIBE(RowList) { FIELDS(m_Row); }

SceneObject& RowList::RowAt(size_t place)
{
    // Adds at most one row, so places must be asked for in order, as Fill() does.
    if (place == m_Rows.size()) m_Rows.push_back(&SceneObject::copy(*m_Row, object()));
    return *m_Rows[place];
}

static void fold(SceneObject& row, float height, float alpha)
{
    UIRect::of(row)->setPreferredSize({-1, height});
    if (UIGroup* group = row.get<UIGroup>()) group->setAlpha(alpha);
}

Task RowList::FoldRows(std::vector<Ref<SceneObject>> rows)
{
    constexpr double TIME = 0.18;
    m_Folded = rows;
    std::vector<float> heights;
    // Read before the first fold(), which replaces the preferred height. Halfway, at 0.09 s, a row
    // of 80 is 40 high with alpha 0.5.
    for (const Ref<SceneObject>& row : rows) heights.push_back(UIRect::of(*row)->height());
    for (double passed = 0; !rows.empty() && passed < TIME; passed += clocks().unscaledStep()) {
        const float open = float(1 - passed / TIME);
        for (size_t place = 0; place < rows.size(); ++place) fold(*rows[place], heights[place] * open, open);
        co_await nextFrame();
    }
}

// Also restores rows when the screen was left while they folded.
void RowList::Unfold()
{
    for (const Ref<SceneObject>& row : std::exchange(m_Folded, {})) fold(*row, -1, 1);
}
