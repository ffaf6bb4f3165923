#pragma once
#include "engine/event/event.h"
#include "engine/object/pool.h"
#include "engine/object/task.h"
#include "engine/reflect/type.h"

class SceneObject;

// A piece of behaviour on a scene object. Derive, override what you need, describe fields and operations:
//
//     class Lamp : public Component {
//     protected:
//         void frame() override { ... }
//     private:
//         float m_Power = 1;
//         DESCRIBED(Lamp, Component)
//     };
//
// Only callbacks that the class overrides are called. An error thrown out of one is logged and ends that call only.
class Component : public Referable {
public:
    static void* operator new(size_t size) { return Pool::take(size); }
    static void operator delete(void* memory, size_t size) { Pool::give(memory, size); }

    const Type& concreteType() const override { return *m_Type; }
    Referable* twin() const override { return m_Twin; }
    SceneObject& object() const { return *m_Object; }

    // The component's own switch; it runs while this is on and its object is active.
    bool isEnabled() const { return m_Enabled; }
    void setEnabled(bool enabled);
    bool isActiveAndEnabled() const;
    // Destruction was asked for and comes at the end of the frame.
    bool isMarked() const { return m_Marked || m_MarkedWithObject; }
    bool isCreated() const { return m_Created; }
    // Asks for its destruction; the object and its other components stay.
    void destroy();

    // The first component of a class or interface on the same object.
    template<class T>
    T* get() const;

    // Runs the first step at once. The task ends for good when the object is hidden or destroyed.
    TaskHandle start(Task task);
    void stop(const TaskHandle& task);
    void stopAllTasks();

    enum class Later { GAME_TIME, REAL_TIME };
    // Calls an operation of this component once, in the first frame at or after the time, never in this one.
    template<class T>
    void callLater(void (T::*method)(), double seconds, Later clock = Later::GAME_TIME)
    {
        armCall(laterCall(method), seconds, clock, false);
    }
    // The same unless such a call is pending already.
    template<class T>
    void callOnceLater(void (T::*method)(), double seconds, Later clock = Later::GAME_TIME)
    {
        armCall(laterCall(method), seconds, clock, true);
    }
    template<class T>
    void cancelCalls(void (T::*method)())
    {
        cancelCalls(laterCall(method));
    }
    void cancelAllCalls();

    // Where this stands, for the log: "Canvas/ShopPanel (UIShopPanel)".
    std::string pathText() const;

    struct LaterCall {
        std::array<char, 2 * sizeof(void*)> method{};
        void (*call)(Component&, const LaterCall&) = nullptr;
        bool operator==(const LaterCall&) const = default;
    };

    // Code that writes described fields of a running component directly, such as an animation, calls this afterwards.
    virtual void fieldsWritten() {}

protected:
    Component() = default;

    // Called when the component is added to its object, in templates too, before its fields are filled. Use it only
    // for what others may need from an object that was never active.
    virtual void joined() {}
    // Called on a copy when its fields are filled. References into the copied tree point into the copy.
    virtual void copiedFrom(const Component& source) { (void)source; }
    virtual void created() {} // once, at the first activation, all fields in place
    virtual void enabled() {} // at each activation
    virtual void started() {} // once, before the first step, never inside the call that made the component
    virtual void fixedStep() {}
    virtual void frame() {}
    virtual void lateFrame() {}
    virtual void disabled() {}
    // What plays by itself starts in `shown`: after all `created` and `enabled` of an activation, before the call that
    // activates returns. `hidden` is its counterpart. Both come to components that are switched off, too.
    virtual void shown() {}
    virtual void hidden() {}
    virtual void destroyed() {} // exactly once, also when the component never was active
    virtual void paused(bool) {}
    virtual void focused(bool) {}
    virtual void quitting() {}

private:
    friend class SceneObject;
    friend class World;
    friend class TaskRunner;
    friend class TreeCopy;
    template<class>
    friend struct ::TypeExtra;

    template<class T>
    static LaterCall laterCall(void (T::*method)())
    {
        LaterCall later;
        std::memcpy(later.method.data(), &method, sizeof(method));
        later.call = [](Component& self, const LaterCall& later) {
            void (T::*method)();
            std::memcpy(&method, later.method.data(), sizeof(method));
            (static_cast<T&>(self).*method)();
        };
        return later;
    }
    void armCall(const LaterCall& call, double seconds, Later clock, bool onlyOnce);
    void cancelCalls(const LaterCall& call);

    static constexpr uint32_t NEVER = UINT32_MAX;
    uint32_t m_RunsFrom = NEVER; // the first pass that may step it
    bool m_Enabled = true;
    bool m_Created = false;
    bool m_EnabledCalled = false;
    bool m_Shown = false;
    bool m_Started = false;
    bool m_AwaitsStart = false;
    bool m_Marked = false;
    bool m_MarkedWithObject = false;
    bool m_DestroyedCalled = false;
    const Type* m_Type = nullptr;
    SceneObject* m_Object = nullptr;
    uint64_t m_EnableOrder = 0;
    Component* m_Twin = nullptr;
    std::vector<std::shared_ptr<RunningTask>> m_Tasks;

    DESCRIBED(Component)
};

// Which callbacks a class overrides, found out once for each class.
enum Callbacks : uint32_t {
    FIXED_STEP = 1,
    FRAME = 2,
    LATE_FRAME = 4,
    STARTED = 8,
    SHOWN = 16,
};

template<std::derived_from<Component> T>
struct TypeExtra<T> {
    template<class M>
    static constexpr bool overridden(M)
    {
        return !std::same_as<M, void (Component::*)()>;
    }
    static constexpr uint32_t value =
        (overridden(&T::fixedStep) ? FIXED_STEP : 0) | (overridden(&T::frame) ? FRAME : 0) |
        (overridden(&T::lateFrame) ? LATE_FRAME : 0) | (overridden(&T::started) ? STARTED : 0) |
        (overridden(&T::shown) || overridden(&T::hidden) ? SHOWN : 0);
};
