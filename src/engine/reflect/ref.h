#pragma once
#include <concepts>
#include <cstdint>
#include <functional>
#include <typeinfo>
#include <utility>

class Type;

// Anything a Ref can point at: scene objects, components, assets.
// It must be the first base of its class, so that its address is the address of the whole thing.
class Referable {
public:
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;

    // Never 0, fixed for life, never given out twice in a run.
    uint32_t instance() const { return m_Link->instance; }
    // How many Refs point here.
    uint32_t holders() const { return m_Link->holders - 1; }
    // The description of the class that this really is.
    virtual const Type& concreteType() const = 0;
    // While a tree of objects is being copied: what stands for this one in the copy.
    virtual Referable* twin() const { return nullptr; }

protected:
    Referable();
    virtual ~Referable();
    // From here on every Ref to this reads as none.
    void turnToNone() { m_Link->target = nullptr; }
    // Each Ref counts as a use; `unheld` is called when the last one goes.
    void countUses() { m_Link->counted = true; }
    virtual void unheld() {}

private:
    friend class RefBase;
    struct Link {
        Referable* target;
        uint32_t instance;
        uint32_t holders;
        bool counted;
    };
    Link* m_Link;
};

// The part of a reference that is the same for every class.
class RefBase {
public:
    RefBase() = default;
    RefBase(const RefBase& other) : m_Link(other.m_Link) { hold(); }
    RefBase(RefBase&& other) noexcept : m_Link(other.m_Link) { other.m_Link = nullptr; }
    ~RefBase() { drop(); }
    RefBase& operator=(const RefBase& other)
    {
        RefBase copy(other);
        std::swap(m_Link, copy.m_Link);
        return *this;
    }
    RefBase& operator=(RefBase&& other) noexcept
    {
        std::swap(m_Link, other.m_Link);
        return *this;
    }

    // The number of what this points or pointed at; 0 when it never pointed anywhere.
    uint32_t instance() const { return m_Link ? m_Link->instance : 0; }
    Referable* target() const { return m_Link ? m_Link->target : nullptr; }

protected:
    explicit RefBase(const Referable* target) : m_Link(target ? target->m_Link : nullptr) { hold(); }
    [[noreturn]] static void throwNone(const std::type_info& wanted);

private:
    void hold()
    {
        if (m_Link) ++m_Link->holders;
    }
    void drop()
    {
        if (m_Link && --m_Link->holders <= 1) lastHolderGone();
    }
    void lastHolderGone();

    Referable::Link* m_Link = nullptr;
};

// A checked reference: reads as none once its target is gone. T may be an interface that a component implements.
template<class T>
class Ref : public RefBase {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : RefBase(referable(target)), m_Target(target) {}
    template<class U>
    requires(!std::same_as<U, T> && std::convertible_to<U*, T*>) Ref(const Ref<U>& other)
        : RefBase(other), m_Target(other.get())
    {
    }

    T* get() const { return target() ? m_Target : nullptr; }
    explicit operator bool() const { return target() != nullptr; }
    T* operator->() const
    {
        if (!target()) throwNone(typeid(T));
        return m_Target;
    }
    T& operator*() const { return *operator->(); }

    // Same target, also when it has gone meanwhile.
    template<class U>
    bool operator==(const Ref<U>& other) const
    {
        return instance() == other.instance();
    }
    bool operator==(const T* other) const { return get() == other; }
    bool operator==(std::nullptr_t) const { return !target(); }

private:
    static const Referable* referable(const T* target)
    {
        if constexpr (std::derived_from<T, Referable>)
            return target;
        else
            return dynamic_cast<const Referable*>(target);
    }

    T* m_Target = nullptr;
};

template<class T>
Ref<T> ref(T* target)
{
    return Ref<T>(target);
}

// The same target seen as another class or interface, or none.
template<class T, class U>
Ref<T> refAs(const Ref<U>& other)
{
    return Ref<T>(dynamic_cast<T*>(other.get()));
}

template<class T>
struct std::hash<Ref<T>> {
    size_t operator()(const Ref<T>& ref) const { return ref.instance(); }
};
