/*
 * Keeps the object tree, the components on each object and their placements. A move in the tree
 * runs through detach and attach, which bring sibling lists, scene, watchers and drivers up to
 * date. World placements are computed lazily: a write marks the object and everything below it as
 * old, and the next read works out the value from the parent's. Activation and the queue of
 * destroyed objects belong to the World, which is called once the tree and the placement are in
 * order.
 */
#include "engine/object/scene_object.h"

#include "engine/device/log.h"
#include "engine/math/rotation.h"
#include "engine/object/world.h"

#include <algorithm>

DESCRIBE(SceneObject) { OPERATIONS(setOn); }

SceneObject& SceneObject::make(std::string name, SceneObject* parent)
{
    if (parent && parent->m_Template) return makeTemplate(std::move(name), parent);
    auto* object = new SceneObject;
    object->m_Name = std::move(name);
    World& world = World::current();
    world.adopt({object}, world.activeScene(), parent);
    return *object;
}

SceneObject& SceneObject::makeTemplate(std::string name, SceneObject* parent)
{
    auto* object = new SceneObject;
    object->m_Name = std::move(name);
    object->m_Template = true;
    if (parent) {
        object->m_Parent = parent;
        parent->m_Children.push_back(object);
        if (parent->m_Driver) parent->m_Driver->childrenChanged();
    }
    return *object;
}

void SceneObject::dropTemplate()
{
    // The loop needs the copy that children() answers, since each child erases itself from
    // m_Children.
    for (SceneObject* child : children()) child->dropTemplate();
    for (Component* component : std::exchange(m_Components, {})) delete component;
    if (m_Parent) std::erase(m_Parent->m_Children, this);
    delete this;
}

void SceneObject::setLayer(int layer)
{
    if (layer >= 0 && layer < 32) m_Layer = layer;
}

// ---- switches

void SceneObject::setOn(bool on)
{
    if (m_On == on) return;
    m_On = on;
    if (m_Parent && m_Parent->m_Driver) m_Parent->m_Driver->childrenChanged(); // callbacks read the new layout
    if (m_Template) return;
    if (on && (!m_Parent || m_Parent->m_Active)) World::current().activate({this});
    if (!on && m_Active) World::current().deactivate(*this);
}

void SceneObject::destroy()
{
    // A second call ends here, so an object enters m_Doomed only once.
    if (m_Marked) return;
    World& world = World::current();
    world.mark(*this);
    world.m_Doomed.push_back(this);
    // Searches from above skip it from now on; it still knows its parent.
    SceneObject* parent = m_Parent;
    Scene* scene = m_Scene;
    // This clears m_Parent, hence the saved value that is put back for path() and root().
    detach();
    m_Parent = parent;
    m_Scene = scene;
}

// ---- tree

void SceneObject::attach(SceneObject* parent, Scene* scene)
{
    m_Parent = parent;
    // Must come before siblings(), because a root object finds its list through m_Scene.
    setSceneBelow(scene);
    if (std::vector<SceneObject*>* list = siblings()) list->push_back(this);
    placementChanged();
    tellParentChanged();
    if (m_Driver) m_Driver->parentChanged();
    if (parent && parent->m_Driver) parent->m_Driver->childrenChanged();
    // Whatever is put below an object that is being destroyed is destroyed with it.
    if ((parent && parent->m_Marked) || (!parent && scene && scene->m_Closing)) destroy();
}

void SceneObject::detach()
{
    if (m_Driver) m_Driver->beforeParentChange();
    if (std::vector<SceneObject*>* list = siblings()) std::erase(*list, this);
    if (m_Parent && m_Parent->m_Driver) m_Parent->m_Driver->childrenChanged();
    m_Parent = nullptr;
}

std::vector<SceneObject*>* SceneObject::siblings() const
{
    if (m_Parent) return &m_Parent->m_Children;
    return m_Scene ? &m_Scene->m_Roots : nullptr;
}

void SceneObject::setSceneBelow(Scene* scene)
{
    m_Scene = scene;
    // Having no scene is what makes a template, so one that is moved below an object in a scene
    // stops being a template here, with its whole subtree.
    m_Template = !scene;
    for (SceneObject* child : m_Children) child->setSceneBelow(scene);
}

void SceneObject::setParent(SceneObject* parent, Keep keep)
{
    if (parent == m_Parent || m_Marked) return;
    // A loop in the tree would keep root() and setSceneBelow() from ever ending.
    if (parent && (parent == this || parent->isBelow(*this)))
        return Log::error("An object cannot stand below itself: " + parent->path(), path());
    if (parent && parent->m_Template && !m_Template)
        return Log::error("What lives cannot become a part of a template: " + parent->path(), path());
    // Copied before the move, since world() answers from the new parent afterwards.
    Placement placement = keep == Keep::WORLD ? world() : local();
    Scene* scene = parent ? parent->m_Scene : m_Scene;
    detach();
    attach(parent, scene);
    if (keep == Keep::WORLD) {
        if (parent) {
            const Placement& frame = parent->world();
            // Takes the parent's scale out: a world scale of 2 below a parent scale of 4 is stored
            // as 0.5. A parent scale of 0 gives 0 instead of a division by zero.
            auto part = [](float of, float whole) { return whole == 0 ? 0.0f : of / whole; };
            placement = {frame.pointToLocal(placement.position),
                         inverse(frame.rotation) * placement.rotation,
                         {part(placement.scale.x, frame.scale.x), part(placement.scale.y, frame.scale.y),
                          part(placement.scale.z, frame.scale.z)}};
        }
        setLocal(placement);
    }
    // Comes last, so that whatever activation runs finds the object at its new place.
    bool active = m_On && (!parent || parent->m_Active);
    if (active && !m_Active) World::current().activate({this});
    if (!active && m_Active) World::current().deactivate(*this);
}

SceneObject& SceneObject::root()
{
    SceneObject* at = this;
    while (at->m_Parent) at = at->m_Parent;
    return *at;
}

bool SceneObject::isBelow(const SceneObject& other) const
{
    for (const SceneObject* at = m_Parent; at; at = at->m_Parent)
        if (at == &other) return true;
    return false;
}

std::string SceneObject::path() const { return m_Parent ? m_Parent->path() + "/" + m_Name : m_Name; }

// An object that destroy() has taken out of the list gets the list's size as its position; the
// root of a template, which has no list, gets 0.
size_t SceneObject::siblingPosition() const
{
    const std::vector<SceneObject*>* list = siblings();
    return list ? size_t(std::find(list->begin(), list->end(), this) - list->begin()) : 0;
}

void SceneObject::setSiblingPosition(size_t place)
{
    std::vector<SceneObject*>* list = siblings();
    if (m_Marked || !list) return;
    // Erased first, so the place counts among the others: in A, B, C, moving A to 2 leaves B, C
    // and gives B, C, A.
    std::erase(*list, this);
    list->insert(list->begin() + ptrdiff_t(std::min(place, list->size())), this);
    if (m_Parent && m_Parent->m_Driver) m_Parent->m_Driver->childrenChanged();
}

// ---- finding

SceneObject* SceneObject::findChild(std::string_view path) const { return findPath(m_Children, path, Which::ALL); }

SceneObject* SceneObject::findPath(const std::vector<SceneObject*>& among, std::string_view path, Which which)
{
    std::string_view name = path.substr(0, path.find('/'));
    for (SceneObject* object : among) {
        if (object->m_Name != name || (which == Which::ACTIVE && !object->m_Active)) continue;
        if (name.size() == path.size()) return object;
        // For "A/B" the name is "A" and the rest, from index 2, is "B". If this A has no B below
        // it, the loop goes on to the next sibling called A.
        if (SceneObject* found = findPath(object->m_Children, path.substr(name.size() + 1), which)) return found;
    }
    return nullptr;
}

SceneObject* SceneObject::findBelow(std::string_view name)
{
    if (m_Name == name) return this;
    for (SceneObject* child : m_Children)
        if (SceneObject* found = child->findBelow(name)) return found;
    return nullptr;
}

void SceneObject::reportMissing(const std::type_info& wanted) const
{
    const Type* type = Type::find(wanted);
    Log::error("There is no " + std::string(type ? type->name() : wanted.name()) + " on this object", path());
}

void SceneObject::reportUnanswered(std::string_view message) const
{
    Log::error("Nobody on this object answers to " + std::string(message), path());
}

// ---- components

std::vector<Component*> SceneObject::components() const
{
    std::vector<Component*> present;
    for (Component* component : m_Components)
        if (!component->m_Marked) present.push_back(component);
    return present;
}

Component& SceneObject::add(const Type& type)
{
    // Needed components are added first, by recursion, and so stand earlier in the list; a
    // component of a derived class counts as present. They stay even if making this one then
    // throws.
    for (const Type& (*needed)() : type.needs()) {
        auto isNeeded = [&](const Component* component) {
            return !component->m_Marked && component->m_Type->isA(needed());
        };
        if (std::none_of(m_Components.begin(), m_Components.end(), isNeeded)) add(needed());
    }
    void* made = type.create();
    if (!made) throw std::runtime_error("Nothing can be made of the abstract class " + std::string(type.name()));
    auto* component = static_cast<Component*>(static_cast<Referable*>(made));
    component->m_Type = &type;
    component->m_Object = this;
    component->m_MarkedWithObject = m_Marked;
    m_Components.push_back(component);
    // By now the component knows its type and object and stands in the list. It is brought alive
    // at once only on an active object.
    component->joined();
    if (m_Active) World::current().bringAlive(*component);
    return *component;
}

int SceneObject::sendMessage(std::string_view name, Arguments arguments, bool onlyCreated)
{
    int answers = 0;
    // Walks a copy, so components added by a handler are not called. The mark is tested again
    // because an earlier handler may have set it.
    for (Component* component : components())
        if (!component->m_Marked && (component->m_Created || !onlyCreated))
            answers += component->m_Type->call(component, name, arguments);
    return answers;
}

// ---- placement

const Placement& SceneObject::local() const
{
    if (m_Driver) m_Driver->settle();
    return m_Local;
}

const Placement& SceneObject::newWorld() const
{
    // Clearing the flag lets the next change be announced again. Reading the parent's world()
    // below refreshes the ancestors too, which keeps the rule that below an old object everything
    // is old; placementChanged() relies on it to stop early.
    m_WorldIsOld = false;
    if (!m_Parent) return m_World = m_Local;
    // Part by part, not as a whole: skeletons come through here in every frame.
    const Placement& frame = m_Parent->world();
    m_World.position = frame.pointToWorld(m_Local.position);
    m_World.rotation = frame.rotation * m_Local.rotation;
    m_World.scale = frame.scale * m_Local.scale;
    return m_World;
}

void SceneObject::tellPlacementChanged()
{
    // Set before the watchers are called, so one that reads world() gets the new value. Watchers
    // must not register or leave during the call, as the loop walks the list itself.
    m_WorldIsOld = true;
    ++m_Moves;
    for (PlaceWatcher* watcher : m_Watchers) watcher->placeChanged();
    for (SceneObject* child : m_Children) child->placementChanged();
}

void SceneObject::tellParentChanged()
{
    for (PlaceWatcher* watcher : m_Watchers) watcher->parentChanged();
    for (SceneObject* child : m_Children) child->tellParentChanged();
}

// For the driver's own results: unlike writeLocal, it does not call placementWritten(), so a
// driver is not told of its own write.
void SceneObject::setDrivenPlacement(const Placement& placement)
{
    m_Local = placement;
    placementChanged();
}

template<class Write>
void SceneObject::writeLocal(Write write)
{
    // The driver is told last and so finds the new value already stored.
    write();
    placementChanged();
    if (m_Driver) m_Driver->placementWritten();
}

void SceneObject::setLocal(const Placement& placement)
{
    writeLocal([&] { m_Local = placement; });
}

void SceneObject::setLocalPosition(const Vector3& position)
{
    // Only one part is replaced, so the driver must first bring the other two up to date. setLocal
    // replaces all three and can skip this.
    if (m_Driver) m_Driver->settle();
    writeLocal([&] { m_Local.position = position; });
}

void SceneObject::setLocalRotation(const Quaternion& rotation)
{
    if (m_Driver) m_Driver->settle();
    writeLocal([&] { m_Local.rotation = rotation; });
}

void SceneObject::setLocalScale(const Vector3& scale)
{
    if (m_Driver) m_Driver->settle();
    writeLocal([&] { m_Local.scale = scale; });
}

void SceneObject::setPosition(const Vector3& position)
{
    setLocalPosition(m_Parent ? m_Parent->world().pointToLocal(position) : position);
}

void SceneObject::setRotation(const Quaternion& rotation)
{
    // The parent's rotation times this result gives the wanted one back: with the parent at 90
    // degrees about an axis and 120 wanted about the same axis, 30 is stored.
    setLocalRotation(m_Parent ? inverse(m_Parent->rotation()) * rotation : rotation);
}

void SceneObject::setForward(const Vector3& direction, const Vector3& up) { setRotation(lookRotation(direction, up)); }
