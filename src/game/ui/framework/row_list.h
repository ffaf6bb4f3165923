#pragma once
#include "engine/object/scene_object.h"

// Shows one row for each element of a list:
//
//     with: {Column: , RowList: {m_Row: screens/CrewRow}}
//
//     m_Crew->Fill(pilots, &CrewRow::Show);      // calls Show(pilot) on the row of each
//     m_Drops->Fill<UIInvItemSlot>(rewards, [](UIInvItemSlot& slot, const RewardItemRec& reward) { ... });
//
// Rows are copied when they are first needed and kept; those that are left over are hidden.
class RowList : public Component {
public:
    template<class Things, class Row, class Thing>
    void Fill(const Things& things, void (Row::*show)(Thing))
    {
        Fill<Row>(things, [show](Row& row, const auto& thing) { (row.*show)(thing); });
    }
    template<class Row, class Things, class Show>
    requires(!std::is_member_function_pointer_v<Show>) void Fill(const Things& things, const Show& show)
    {
        Unfold();
        size_t count = 0;
        for (const auto& thing : things) {
            SceneObject& row = RowAt(count++);
            show(*row.get<Row>(), thing);
            row.setOn(true);
        }
        for (; count < m_Rows.size(); ++count) m_Rows[count]->setOn(false);
    }

    // Folds up the rows for which `goes` is true, so that the others move together. Call Fill() again afterwards:
    //
    //     co_await m_Letters->Fold<UIMailSlot>([](UIMailSlot& row) { return isGone(row.MailId()); });
    template<class Row, class Goes>
    Task Fold(const Goes& goes)
    {
        std::vector<Ref<SceneObject>> rows;
        for (const Ref<SceneObject>& row : m_Rows)
            if (row->isActive() && goes(*row->get<Row>())) rows.push_back(row);
        return FoldRows(std::move(rows));
    }

private:
    Task FoldRows(std::vector<Ref<SceneObject>> rows);
    void Unfold();
    SceneObject& RowAt(size_t place);

    Ref<SceneObject> m_Row; // the template
    std::vector<Ref<SceneObject>> m_Rows;
    std::vector<Ref<SceneObject>> m_Folded;

    DESCRIBED(RowList, Component)
};
