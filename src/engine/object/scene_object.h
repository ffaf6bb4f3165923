#pragma once
#include "engine/math/placement.h"
#include "engine/object/component.h"

class Scene;

// What is kept when an object gets another parent.
enum class Keep {
    LOCAL, // its values inside the parent: everything in the interface
    WORLD, // its place in the world: models, effects, equipment
};

// Lets a floor above work out an object's local placement, such as the layout of the interface.
class PlacementDriver {
public:
    virtual ~PlacementDriver() = default;
    // Called before a placement is read; brings the local one up to date with `setDrivenPlacement`.
    virtual void settle() = 0;
    virtual void placementWritten() {}
    virtual void beforeParentChange() {}
    virtual void parentChanged() {}
    // A child was added, removed, moved among the others or switched on or off.
    virtual void childrenChanged() {}
};

// Keeps something in step with where an object stands, as physics does.
class PlaceWatcher {
public:
    virtual ~PlaceWatcher() = default;
    // The object moved. Told again only after its world() has been read.
    virtual void placeChanged() = 0;
    // The object or an ancestor hangs below another parent now.
    virtual void parentChanged() {}
};

// A thing in a scene: a name, a place in the tree, components. Hold it as Ref<SceneObject>.
class SceneObject final : public Referable {
public:
    // A new root object of the active scene, or a child; its components are added next.
    static SceneObject& make(std::string name, SceneObject* parent = nullptr);
    // A tree that is never active and no search finds, to make copies of. Whoever makes one destroys it.
    static SceneObject& makeTemplate(std::string name, SceneObject* parent = nullptr);
    // Destroys a template with everything below it, at once and without callbacks, since it was never active.
    void dropTemplate();

    // ---- copies. Fields, switches and authored bindings are copied; references into the copied tree point into the
    // copy. A root object of the active scene with the source's own values.
    static SceneObject& copy(const SceneObject& source);
    static SceneObject& copy(const SceneObject& source, const Vector3& position, const Quaternion& rotation);
    // Under a parent, with the source's local values.
    static SceneObject& copy(const SceneObject& source, SceneObject& parent);
    static SceneObject& copy(const SceneObject& source, SceneObject& parent, const Vector3& position,
                             const Quaternion& rotation);
    // Through a component: answers the same one of the copy.
    template<std::derived_from<Component> T, class... Where>
    static T& copy(const T& source, Where&&... where)
    {
        return static_cast<T&>(copyThrough(source, [&]() -> SceneObject& { return copy(source.object(), where...); }));
    }

    static void* operator new(size_t size) { return Pool::take(size); }
    static void operator delete(void* memory, size_t size) { Pool::give(memory, size); }
    const Type& concreteType() const override { return type(); }
    Referable* twin() const override { return m_Twin; }

    const std::string& name() const { return m_Name; }
    void setName(std::string name) { m_Name = std::move(name); }
    const std::string& tag() const { return m_Tag; }
    void setTag(std::string tag) { m_Tag = std::move(tag); }
    int layer() const { return m_Layer; }
    void setLayer(int layer);

    // Its own switch; active means on, and every ancestor on.
    bool isOn() const { return m_On; }
    void setOn(bool on);
    bool isActive() const { return m_Active; }
    bool isTemplate() const { return m_Template; }
    // Destruction was asked for and comes at the end of the frame.
    bool isMarked() const { return m_Marked; }
    void destroy();
    void destroy(double gameSeconds);

    // ---- tree
    SceneObject* parent() const { return m_Parent; }
    void setParent(SceneObject* parent, Keep keep);
    SceneObject& root();
    bool isBelow(const SceneObject& other) const; // itself does not count
    std::string path() const;
    Scene* scene() const { return m_Scene; }
    // A copy of the list: it may be walked while the tree changes.
    std::vector<SceneObject*> children() const { return m_Children; }
    size_t childCount() const { return m_Children.size(); }
    SceneObject* child(size_t place) const { return place < m_Children.size() ? m_Children[place] : nullptr; }
    size_t siblingPosition() const;
    void setSiblingPosition(size_t place); // past the end means last

    // ---- finding below this object, inactive objects too; none when there is nothing
    SceneObject* findChild(std::string_view path) const; // "A/B" of direct children
    SceneObject* findBelow(std::string_view name);       // first match depth first, this object first

    // ---- components
    template<std::derived_from<Component> T>
    T& add()
    {
        return static_cast<T&>(add(T::type()));
    }
    Component& add(const Type& type);
    std::vector<Component*> components() const;
    // One by one, without a copy; those marked for destruction count, too.
    size_t componentCount() const { return m_Components.size(); }
    Component& component(size_t place) const { return *m_Components[place]; }
    template<class T>
    T* get() const
    {
        for (Component* component : m_Components)
            if (T* found = as<T>(component)) return found;
        return nullptr;
    }
    template<class T>
    std::vector<T*> getAll() const
    {
        std::vector<T*> all;
        for (Component* component : m_Components)
            if (T* found = as<T>(component)) all.push_back(found);
        return all;
    }
    // For callers that cannot go on without: logs what is missing and where.
    template<class T>
    T* need() const
    {
        T* found = get<T>();
        if (!found) reportMissing(typeid(T));
        return found;
    }
    // On this object or its nearest ancestor that has one.
    template<class T>
    T* getAbove() const
    {
        for (const SceneObject* at = this; at; at = at->m_Parent)
            if (T* found = at->get<T>()) return found;
        return nullptr;
    }
    // On this object and everything below it, parents first.
    template<class T>
    std::vector<T*> getBelow(bool inactiveToo = true) const
    {
        std::vector<T*> all;
        collectBelow(all, inactiveToo);
        return all;
    }
    template<class T>
    T* getFirstBelow(bool inactiveToo = true) const
    {
        if (!inactiveToo && !m_Active) return nullptr;
        if (T* found = get<T>()) return found;
        for (const SceneObject* child : m_Children)
            if (T* found = child->getFirstBelow<T>(inactiveToo)) return found;
        return nullptr;
    }

    // ---- messages: calls the operation of that name on each component that has a fitting one, inactive objects too
    template<class... Args>
    int send(std::string_view name, const Args&... args)
    {
        const std::array<Argument, sizeof...(Args)> arguments{Argument(args)...};
        return sendMessage(name, arguments);
    }
    // For callers that count on an answer: logs when nobody has a fitting operation.
    template<class... Args>
    int sendNeeded(std::string_view name, const Args&... args)
    {
        const int answers = send(name, args...);
        if (!answers) reportUnanswered(name);
        return answers;
    }
    // To each direct child in order, hidden pages too. Components that were never created hear nothing.
    template<class... Args>
    int sendToChildren(std::string_view name, const Args&... args)
    {
        const std::array<Argument, sizeof...(Args)> arguments{Argument(args)...};
        int answers = 0;
        for (SceneObject* child : children()) answers += child->sendMessage(name, arguments, true);
        return answers;
    }
    int sendMessage(std::string_view name, Arguments arguments, bool onlyCreated = false);

    // ---- placement; a written one counts at once
    const Placement& local() const;
    const Placement& world() const
    {
        if (m_Driver) m_Driver->settle();
        return m_WorldIsOld ? newWorld() : m_World;
    }
    void setLocal(const Placement& placement);
    const Vector3& localPosition() const { return local().position; }
    const Quaternion& localRotation() const { return local().rotation; }
    const Vector3& localScale() const { return local().scale; }
    const Vector3& position() const { return world().position; }
    const Quaternion& rotation() const { return world().rotation; }
    const Vector3& worldScale() const { return world().scale; }
    void setLocalPosition(const Vector3& position);
    void setLocalRotation(const Quaternion& rotation);
    void setLocalScale(const Vector3& scale);
    void setPosition(const Vector3& position);
    void setRotation(const Quaternion& rotation);
    Vector3 right() const { return rotation() * Vector3(1, 0, 0); }
    Vector3 up() const { return rotation() * Vector3(0, 1, 0); }
    Vector3 forward() const { return rotation() * Vector3(0, 0, 1); }
    void setForward(const Vector3& direction, const Vector3& up = {0, 1, 0});
    // Changes whenever the place in the world may have changed since it was last read.
    uint32_t moves() const { return m_Moves; }

    void watchPlace(PlaceWatcher& watcher) { m_Watchers.push_back(&watcher); }
    void unwatchPlace(PlaceWatcher& watcher) { std::erase(m_Watchers, &watcher); }

    void setDriver(PlacementDriver* driver) { m_Driver = driver; }
    PlacementDriver* driver() const { return m_Driver; }
    void setDrivenPlacement(const Placement& placement);
    // Call it when the driver will give another placement: world positions are then computed again when they are read.
    void drivenPlacementIsOld() { placementChanged(); }

    // What the animation and the loader write.
    DESCRIBED(SceneObject)

private:
    friend class World;
    friend class TreeCopy;
    friend class Component;
    friend class Scene;
    friend class Describer;
    SceneObject() = default;
    ~SceneObject() override = default;

    template<class T>
    static T* as(Component* component)
    {
        if (component->m_Marked) return nullptr;
        if constexpr (Described<T> && std::derived_from<T, Component>)
            return component->concreteType().isA(T::type()) ? static_cast<T*>(component) : nullptr;
        else
            return dynamic_cast<T*>(component);
    }
    template<class T>
    void collectBelow(std::vector<T*>& all, bool inactiveToo) const
    {
        if (!inactiveToo && !m_Active) return;
        for (Component* component : m_Components)
            if (T* found = as<T>(component)) all.push_back(found);
        for (const SceneObject* child : m_Children) child->collectBelow(all, inactiveToo);
    }
    static Component& copyThrough(const Component& source, const std::function<SceneObject&()>& copy);
    enum class Which { ALL, ACTIVE };
    static SceneObject* findPath(const std::vector<SceneObject*>& among, std::string_view path, Which which);
    void reportMissing(const std::type_info& wanted) const;
    void reportUnanswered(std::string_view message) const;
    void attach(SceneObject* parent, Scene* scene);
    void detach();
    std::vector<SceneObject*>* siblings() const; // none for the root of a template
    void setSceneBelow(Scene* scene);
    const Placement& newWorld() const;
    template<class Write>
    void writeLocal(Write write);
    void placementChanged()
    {
        if (!m_WorldIsOld || !m_Moves) tellPlacementChanged(); // else everything below is old, too
    }
    void tellPlacementChanged();
    void tellParentChanged();

    // Where it stands comes first and together: skeletons are walked in every frame, and memory is what that costs.
    mutable bool m_WorldIsOld = true;
    bool m_On = true;
    bool m_Active = false;
    bool m_Template = false;
    bool m_Marked = false;
    bool m_Gone = false;
    uint32_t m_Moves = 0;
    PlacementDriver* m_Driver = nullptr;
    SceneObject* m_Parent = nullptr;
    Placement m_Local;
    mutable Placement m_World;
    std::vector<SceneObject*> m_Children;
    std::vector<PlaceWatcher*> m_Watchers;
    std::vector<Component*> m_Components;
    std::string m_Name;
    std::string m_Tag;
    int m_Layer = 0;
    Scene* m_Scene = nullptr;
    SceneObject* m_Twin = nullptr;
};

template<class T>
T* Component::get() const
{
    return m_Object->get<T>();
}
