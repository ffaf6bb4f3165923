#include "game/ui/framework/row_list.h"

DESCRIBE(RowList) { FIELDS(m_Row); }

SceneObject& RowList::RowAt(size_t place)
{
    if (place == m_Rows.size()) m_Rows.push_back(&SceneObject::copy(*m_Row, object()));
    return *m_Rows[place];
}
