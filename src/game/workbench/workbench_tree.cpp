/*
 * Shows the objects of the room as an indented list, with a description of the picked one beside
 * it. The list is worked out anew in each late frame from the Workbench, so it needs no events to
 * notice picks, new objects or changed names. A press on a row changes the pick, and the next pass
 * opens the tree there. Rows hold no state of the tree beyond the object they show at the moment.
 */
#include "engine/text/format.h"
#include "engine/ui/event_system.h"
#include "engine/ui/label.h"
#include "engine/ui/rect.h"
#include "game/ui/framework/row_list.h"
#include "game/workbench/workbench.h"

// One object of the tree. A press picks it.
class WorkbenchTreeRow : public Component {
public:
    void Show(SceneObject& object, int depth);
    void Press()
    {
        Workbench::live()->Pick(m_Object.get());
        UIEventSystem::current()->select(nullptr); // this row is about to show another object
    }

private:
    Ref<UILabel> m_Name;
    Ref<SceneObject> m_Object;

    DESCRIBED(WorkbenchTreeRow, Component)
};

DESCRIBE(WorkbenchTreeRow)
{
    FIELDS(m_Name);
    OPERATIONS(Press);
}

void WorkbenchTreeRow::Show(SceneObject& object, int depth)
{
    constexpr float STEP = 16;
    // Kept for Press, which has to pick whatever the row shows by then.
    m_Object = &object;
    get<UIElement>()->setLit(&object == Workbench::live()->Picked());
    m_Name->setText(object.name());
    m_Name->setStyle(object.isActive() ? "" : "quiet");
    // Shifts by half of the indent and narrows by the whole of it. For a label anchored by its
    // middle, the left edge moves in while the right one stays: depth 3 shifts by 24 and narrows
    // by 80, which leaves 64 on the left and 16 on the right.
    m_Name->rect().setAnchoredPosition({STEP * float(depth) / 2, 0});
    m_Name->rect().setSizeOffset({-STEP * float(depth + 2), 0});
}

// The things of the room, opened down to the one that is picked, and what is to be said of that one.
class WorkbenchTree : public Component {
protected:
    void lateFrame() override;

private:
    struct Place {
        SceneObject* object;
        int depth;
    };
    static void Open(const SceneObject& object, int depth, std::vector<Place>& places);
    static std::string About(const SceneObject& object);

    Ref<RowList> m_Rows;
    Ref<UILabel> m_About;

    DESCRIBED(WorkbenchTree, Component)
};

DESCRIBE(WorkbenchTree) { FIELDS(m_Rows, m_About); }

void WorkbenchTree::lateFrame()
{
    std::vector<Place> places;
    Open(Workbench::live()->Things(), 0, places);
    // The places point at live objects, so they are used up within this call and not kept for
    // another frame.
    m_Rows->Fill<WorkbenchTreeRow>(
        places, [](WorkbenchTreeRow& row, const Place& place) { row.Show(*place.object, place.depth); });
    const SceneObject* picked = Workbench::live()->Picked();
    m_About->setText(picked ? About(*picked) : "Press a thing to pick it.");
}

void WorkbenchTree::Open(const SceneObject& object, int depth, std::vector<Place>& places)
{
    const SceneObject* picked = Workbench::live()->Picked();
    for (SceneObject* child : object.children()) {
        places.push_back({child, depth});
        // Goes down only along the way to the pick and into the pick itself. If the room holds A
        // and B, and B holds C, picking B lists A and B at depth 0 and C at depth 1. A parent is
        // added before its children, which gives the order of the rows.
        if (picked && (picked == child || picked->isBelow(*child))) Open(*child, depth + 1, places);
    }
}

std::string WorkbenchTree::About(const SceneObject& object)
{
    const Vector3& place = object.position();
    std::string text = format("{0}\nat {1:F2}, {2:F2}, {3:F2}", object.name(), place.x, place.y, place.z);
    // Lists components by their concrete type, so a derived one appears under its own name.
    for (const Component* component : object.components())
        text += format("\n{0}{1}", component->concreteType().name(), component->isEnabled() ? "" : " (off)");
    return text;
}
