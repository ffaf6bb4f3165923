#pragma once
#include "engine/object/scene_object.h"

// One row for each thing that a screen shows:
//
//     with: {Column: , RowList: {m_Row: screens/CrewRow}}
//
//     m_Crew->Fill(pilots, &CrewRow::Show);      // calls Show(pilot) on the row of each
//
// Rows are copied when they are first needed and kept; those that are left over are hidden.
class RowList : public Component {
public:
    template<class Things, class Row, class Thing>
    void Fill(const Things& things, void (Row::*show)(Thing))
    {
        size_t count = 0;
        for (const auto& thing : things) {
            SceneObject& row = RowAt(count++);
            (row.get<Row>()->*show)(thing);
            row.setOn(true);
        }
        for (; count < m_Rows.size(); ++count) m_Rows[count]->setOn(false);
    }

private:
    SceneObject& RowAt(size_t place);

    Ref<SceneObject> m_Row; // the template
    std::vector<Ref<SceneObject>> m_Rows;

    DESCRIBED(RowList, Component)
};
