/*
 * Duplicates a tree of scene objects in two phases. A recursive walk first makes a blank
 * counterpart of each object and each unmarked component, then field values go over, and
 * references that point into the source tree are turned to the counterparts. In between, the
 * originals carry a pointer to their counterpart in m_Twin, which the constructor clears again
 * before it returns. The copy functions then set the root's place where one is given and hand it
 * to the current World, which attaches it and wakes it.
 */
#include "engine/math/rotation.h"
#include "engine/object/world.h"
#include "engine/time/frame_times.h"

// Copies a tree of objects: first every object and component with its fields, then the references among them.
class TreeCopy {
public:
    // The const_cast is needed because the originals hold their m_Twin while the copy is made;
    // their other members are only read here.
    explicit TreeCopy(const SceneObject& source)
        : m_Source(const_cast<SceneObject&>(source)), m_Root(clone(m_Source, nullptr))
    {
        for (const auto& [from, to] : m_Components) copyFields(*to, *from);
        // Waits until the fields of the whole tree are filled, and runs while the twins are still
        // set, so an implementation can look them up.
        for (const auto& [from, to] : m_Components) to->copiedFrom(*from);
        for (const auto& [from, to] : m_Components) from->m_Twin = nullptr;
        for (SceneObject* object : m_Objects) object->m_Twin = nullptr;
    }
    SceneObject& root() { return m_Root; }

private:
    // Goes from parents to children, and notes each pair for the later steps of the constructor.
    SceneObject& clone(SceneObject& from, SceneObject* parent)
    {
        SceneObject& to = SceneObject::makeTemplate(from.m_Name, parent);
        from.m_Twin = &to;
        m_Objects.push_back(&from);
        to.m_Tag = from.m_Tag;
        to.m_Layer = from.m_Layer;
        to.m_On = from.m_On;
        to.m_Local = from.local();
        to.m_Components.reserve(from.m_Components.size());
        for (Component* component : from.m_Components) {
            // A reference to a marked component finds no twin and keeps pointing at the original.
            if (component->m_Marked) continue;
            auto* copy = static_cast<Component*>(static_cast<Referable*>(component->m_Type->create()));
            copy->m_Type = component->m_Type;
            copy->m_Object = &to;
            copy->m_Enabled = component->m_Enabled;
            to.m_Components.push_back(copy);
            // The copy already knows its type, object and enabled state, but its fields still have
            // their initial values.
            copy->joined();
            component->m_Twin = copy;
            m_Components.emplace_back(component, copy);
        }
        to.m_Children.reserve(from.m_Children.size());
        for (SceneObject* child : from.m_Children) clone(*child, &to);
        return to;
    }

    static void copyFields(Component& to, const Component& from)
    {
        // Run-time fields keep what the new component gave them.
        for (const Field& field : from.m_Type->fields())
            if (!field.is(Field::RUN_TIME))
                copyField(field.in(static_cast<void*>(&to)), field.in(static_cast<const void*>(&from)), *field.kind);
    }

    static void copyField(void* to, const void* from, const Kind& kind)
    {
        // The assignment takes references over as they are, still pointing into the source;
        // turnInwards() corrects them afterwards. Events are left out, since copyBindings() fills
        // them.
        if (kind.shape != Shape::Event && kind.assign) kind.assign(to, from);
        if (isPlain(kind)) return;
        turnInwards(to, from, kind);
    }

    // Neither a reference nor anything that holds one or must not be shared.
    static bool isPlain(const Kind& kind)
    {
        // Relies on the order of the enumerators in Shape: a new one that can hold references must
        // stand between Enum and Special.
        if (kind.shape <= Shape::Enum || kind.shape >= Shape::Special) return true;
        if (kind.shape == Shape::List) return isPlain(*kind.element);
        if (kind.shape != Shape::Record) return false;
        const auto& fields = kind.record().fields();
        return std::all_of(fields.begin(), fields.end(), [](const Field& field) { return isPlain(*field.kind); });
    }

    static void turnInwards(void* to, const void* from, const Kind& kind)
    {
        switch (kind.shape) {
        case Shape::Reference: {
            const Referable* target = kind.reference->get(to);
            // A reference to a child within the source now leads to that child's copy; one to an
            // object outside the tree has no twin and stays.
            if (target && target->twin()) kind.reference->set(to, target->twin());
            break;
        }
        case Shape::Event: {
            kind.event->copyBindings(to, from);
            std::vector<Binding>* bindings = kind.event->bindings(to);
            if (!bindings) break;
            for (Binding& binding : *bindings) {
                turnInwards(binding.target);
                turnInwards(binding.fixedObject);
            }
            break;
        }
        case Shape::SharedRecord: {
            const void* source = kind.shared->get(from);
            // The copy gets a record of its own, so that turning its fields does not change the
            // one the source holds.
            kind.shared->clone(to);
            if (source) turnFieldsInwards(kind.shared->get(to), source, kind.record());
            break;
        }
        case Shape::Record: turnFieldsInwards(to, from, kind.record()); break;
        case Shape::List:
            // The list was assigned before, so index i names matching elements on both sides.
            for (size_t i = 0; i < kind.list->size(to); ++i)
                if (!isPlain(*kind.element))
                    turnInwards(kind.list->at(to, i), kind.list->at(const_cast<void*>(from), i), *kind.element);
            break;
        default: break;
        }
    }
    static void turnFieldsInwards(void* to, const void* from, const Type& type)
    {
        for (const Field& field : type.fields())
            if (!isPlain(*field.kind)) turnInwards(field.in(to), field.in(from), *field.kind);
    }
    static void turnInwards(Ref<Referable>& reference)
    {
        if (reference && reference->twin()) reference = reference->twin();
    }

    SceneObject& m_Source;
    const FrameTimes::Work m_Work{"copy of", m_Source.name()};
    std::vector<SceneObject*> m_Objects;
    std::vector<std::pair<Component*, Component*>> m_Components;
    // Must stay the last member: its initializer runs clone(), which fills the two lists above.
    SceneObject& m_Root;
};

// The copy is complete before it is attached, so the parent may even lie within the source tree.
static SceneObject& place(TreeCopy&& copy, SceneObject* parent)
{
    World& world = World::current();
    world.adopt({&copy.root()}, world.activeScene(), parent);
    return copy.root();
}

SceneObject& SceneObject::copy(const SceneObject& source) { return place(TreeCopy(source), nullptr); }

SceneObject& SceneObject::copy(const SceneObject& source, SceneObject& parent)
{
    return place(TreeCopy(source), &parent);
}

SceneObject& SceneObject::copy(const SceneObject& source, const Vector3& position, const Quaternion& rotation)
{
    TreeCopy copy(source);
    // Set before the root is adopted, so that callbacks already see the final place.
    copy.root().m_Local.position = position;
    copy.root().m_Local.rotation = rotation;
    return place(std::move(copy), nullptr);
}

SceneObject& SceneObject::copy(const SceneObject& source, SceneObject& parent, const Vector3& position,
                               const Quaternion& rotation)
{
    TreeCopy copy(source);
    // Position and rotation are given in the world and stored relative to the parent. Below an
    // unrotated, unscaled parent at (10, 0, 0), the position (12, 0, 0) becomes (2, 0, 0).
    copy.root().m_Local.position = parent.world().pointToLocal(position);
    copy.root().m_Local.rotation = inverse(parent.rotation()) * rotation;
    return place(std::move(copy), &parent);
}

Component& SceneObject::copyThrough(const Component& source, const std::function<SceneObject&()>& copy)
{
    // The place is looked up before the copy is made, since callbacks during the copy may change
    // the list. The third component of the source is found again at index 2.
    const std::vector<Component*> originals = source.object().components();
    size_t place = size_t(std::find(originals.begin(), originals.end(), &source) - originals.begin());
    return *copy().m_Components.at(place);
}
