#pragma once
#include "engine/reflect/type.h"

#include <algorithm>
#include <cstring>
#include <functional>

// One authored call: an operation of an object, with the event's own arguments or with a fixed one.
struct Binding {
    Ref<Referable> target;
    std::string operation;
    std::optional<Value> fixed;
    Ref<Referable> fixedObject; // when the fixed argument is an object

    // Without a fitting form the one without parameters runs; a target that is gone is skipped.
    void run(Arguments own) const;
};

// Takes a handler out of its event again.
struct HandlerToken {
    uint64_t number = 0;
    bool operator==(const HandlerToken&) const = default;
};

namespace detail {
uint64_t nextHandlerNumber();
void reportHandlerError(); // inside a catch block

// The class that an operation belongs to: a subscription is the same whichever derived class names it.
template<class M>
struct OwnerOf;
template<class C, class M>
struct OwnerOf<M C::*> {
    using type = C;
};
}

// A list of handlers that are called in order.
//
//     infoUpdated.add(this, &UIShopPanel::Refresh);    // silent once the panel is gone
//     infoUpdated.remove(this, &UIShopPanel::Refresh);
//     HandlerToken token = infoUpdated.add(this, [this](int id) { ... });
//     infoUpdated(id);
//
// A raise runs the handlers as they were when it began. Authored bindings run first.
template<class... Args>
class Event {
public:
    // A handler that is one operation of an object; equal to any other of the same object and operation.
    template<class T, class M>
    requires std::is_member_function_pointer_v<M>
    void add(T* owner, M method) { edit().push_back(methodHandler(owner, method)); }
    // At the front: newest first, for lists that give things back in reverse order.
    template<class T, class M>
    requires std::is_member_function_pointer_v<M>
    void addFirst(T* owner, M method) { edit().insert(edit().begin(), methodHandler(owner, method)); }
    // A plain shared object lives at least as long as its subscription.
    template<class T, class M>
    void add(std::shared_ptr<T> owner, M method)
    {
        Handler handler = methodHandler(owner.get(), method);
        handler.keep = owner;
        edit().push_back(std::move(handler));
    }
    HandlerToken add(std::function<void(Args...)> function) { return add(nullptr, std::move(function)); }
    // Silent once the owner is gone.
    HandlerToken add(Referable* owner, std::function<void(Args...)> function)
    {
        edit().push_back(functionHandler(owner, std::move(function)));
        return {m_Handlers->back().number};
    }
    HandlerToken addFirst(Referable* owner, std::function<void(Args...)> function)
    {
        edit().insert(edit().begin(), functionHandler(owner, std::move(function)));
        return {m_Handlers->front().number};
    }

    // Removes the last equal handler, if there is one.
    template<class T, class M>
    requires std::is_member_function_pointer_v<M>
    void remove(T* owner, M method)
    {
        Handler wanted = methodHandler(owner, method);
        removeLast([&](const Handler& handler) {
            return !handler.number && handler.self == wanted.self && handler.call == wanted.call &&
                   handler.method == wanted.method;
        });
    }
    void remove(HandlerToken token)
    {
        removeLast([&](const Handler& handler) { return token.number && handler.number == token.number; });
    }
    // Those added by code; authored bindings stay.
    void removeAll() { m_Handlers.reset(); }

    size_t count() const { return (m_Handlers ? m_Handlers->size() : 0) + m_Bindings.size(); }
    explicit operator bool() const { return count() > 0; }

    // An error thrown by a handler ends the raise and reaches the caller.
    void operator()(Args... args) const
    {
        raise(args..., [](auto&& call) { call(); });
    }
    // Logs the error of a handler and goes on, for raisers whose remaining work must not be lost.
    void raiseGuarded(Args... args) const
    {
        raise(args..., [](auto&& call) {
            try {
                call();
            } catch (...) {
                detail::reportHandlerError();
            }
        });
    }
    // Leaves the event without handlers and runs those it had; what is added meanwhile stays for the next time.
    void takeAndRaise(Args... args)
    {
        Event taken;
        taken.m_Handlers = std::move(m_Handlers);
        taken(args...);
    }
    void takeAndRaiseGuarded(Args... args)
    {
        Event taken;
        taken.m_Handlers = std::move(m_Handlers);
        taken.raiseGuarded(args...);
    }

    std::vector<Binding>& bindings() { return m_Bindings; }
    const std::vector<Binding>& bindings() const { return m_Bindings; }

private:
    using Method = std::array<char, 2 * sizeof(void*)>;
    struct Handler {
        void* self = nullptr;
        Method method{};
        void (*call)(const Handler&, Args...) = nullptr;
        Ref<Referable> owner;
        bool owned = false;
        uint64_t number = 0;
        std::shared_ptr<void> keep;
    };
    using Handlers = std::vector<Handler>;

    template<class T, class M>
    static Handler methodHandler(T* owner, M method)
    {
        static_assert(sizeof(M) <= sizeof(Method));
        using Owner = detail::OwnerOf<M>::type;
        Handler handler;
        handler.self = const_cast<void*>(static_cast<const void*>(static_cast<const Owner*>(owner)));
        std::memcpy(handler.method.data(), &method, sizeof(M));
        handler.call = &callMethod<M>;
        if constexpr (std::is_polymorphic_v<T>) {
            if (auto* referable = dynamic_cast<Referable*>(owner)) {
                handler.owner = referable;
                handler.owned = true;
            }
        }
        return handler;
    }
    template<class M>
    static void callMethod(const Handler& handler, Args... args)
    {
        M method;
        std::memcpy(&method, handler.method.data(), sizeof(M));
        (static_cast<detail::OwnerOf<M>::type*>(handler.self)->*method)(args...);
    }
    static Handler functionHandler(Referable* owner, std::function<void(Args...)> function)
    {
        Handler handler;
        handler.keep = std::make_shared<std::function<void(Args...)>>(std::move(function));
        handler.self = handler.keep.get();
        handler.call = [](const Handler& handler, Args... args) {
            (*static_cast<std::function<void(Args...)>*>(handler.self))(args...);
        };
        handler.owner = owner;
        handler.owned = owner;
        handler.number = detail::nextHandlerNumber();
        return handler;
    }

    // The list may be under way in a raise or shared with a copy of this event: then it is copied first.
    Handlers& edit()
    {
        if (!m_Handlers)
            m_Handlers = std::make_shared<Handlers>();
        else if (m_Handlers.use_count() > 1)
            m_Handlers = std::make_shared<Handlers>(*m_Handlers);
        return *m_Handlers;
    }
    template<class P>
    void removeLast(P isWanted)
    {
        if (!m_Handlers) return;
        auto found = std::find_if(m_Handlers->rbegin(), m_Handlers->rend(), isWanted);
        if (found == m_Handlers->rend()) return;
        size_t place = size_t(m_Handlers->rend() - found) - 1;
        edit().erase(edit().begin() + ptrdiff_t(place));
    }

    template<class Guard>
    void raise(Args... args, Guard guard) const
    {
        // The event itself may be gone before its last handler has run.
        std::shared_ptr<Handlers> handlers = m_Handlers;
        if (!m_Bindings.empty()) {
            std::vector<Binding> bindings = m_Bindings;
            for (const Binding& binding : bindings)
                guard([&] {
                    const std::array<Argument, sizeof...(Args)> own{Argument(args)...};
                    binding.run(own);
                });
        }
        if (!handlers) return;
        bool someGone = false;
        for (const Handler& handler : *handlers) {
            if (handler.owned && !handler.owner)
                someGone = true;
            else
                guard([&] { handler.call(handler, args...); });
        }
        if (someGone && handlers.use_count() == 2) // the event's list, in no other raise
            std::erase_if(*handlers, [](const Handler& handler) { return handler.owned && !handler.owner; });
    }

    std::vector<Binding> m_Bindings;
    std::shared_ptr<Handlers> m_Handlers;
};

// One handler or none: set, not added. Calling it when the owner is gone does nothing.
template<class... Args>
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    template<class F>
    requires(std::invocable<F, Args...> && !std::same_as<std::remove_cvref_t<F>, Callback>) Callback(F function)
        : m_Function(std::move(function))
    {
    }
    template<class F>
    requires std::invocable<F, Args...> Callback(Referable* owner, F function)
        : m_Function(std::move(function)), m_Owner(owner), m_Owned(true)
    {
    }
    template<class T, class M>
    requires std::is_member_function_pointer_v<M> Callback(T* owner, M method)
        : m_Function([owner, method](Args... args) { (owner->*method)(args...); }), m_Owner(owner), m_Owned(true)
    {
    }

    explicit operator bool() const { return m_Function && (!m_Owned || m_Owner); }
    void operator()(Args... args) const
    {
        if (!*this) return;
        auto function = m_Function; // the handler may replace the callback that holds it
        function(args...);
    }

private:
    std::function<void(Args...)> m_Function;
    Ref<Referable> m_Owner;
    bool m_Owned = false;
};

template<class... Args>
struct KindOf<Event<Args...>> {
    using Held = Event<Args...>;
    static constexpr const Kind* arguments[sizeof...(Args) + 1] = {&KindOf<std::remove_cvref_t<Args>>::kind...,
                                                                   nullptr};
    static constexpr Kind::EventAccess access{
        [](void* field) { return &static_cast<Held*>(field)->bindings(); },
        [](void* to, const void* from) {
            static_cast<Held*>(to)->bindings() = static_cast<const Held*>(from)->bindings();
        },
        [](const void*) { return false; },
        [](void*) {},
        arguments,
    };
    static constexpr Kind make()
    {
        Kind kind = basicKind<Held>(Shape::Event);
        kind.event = &access;
        return kind;
    }
    static constexpr Kind kind = make();
};

// An event held by pointer may be absent, and one event may be handed to many widgets.
template<class... Args>
struct KindOf<std::shared_ptr<Event<Args...>>> {
    using Held = std::shared_ptr<Event<Args...>>;
    static constexpr Kind::EventAccess access{
        [](void* field) -> std::vector<Binding>* {
            Held& event = *static_cast<Held*>(field);
            return event ? &event->bindings() : nullptr;
        },
        [](void* to, const void* from) {
            const Held& source = *static_cast<const Held*>(from);
            Held& target = *static_cast<Held*>(to);
            target = source ? std::make_shared<Event<Args...>>() : nullptr;
            if (source) target->bindings() = source->bindings();
        },
        [](const void* field) { return !*static_cast<const Held*>(field); },
        [](void* field) { *static_cast<Held*>(field) = std::make_shared<Event<Args...>>(); },
        KindOf<Event<Args...>>::arguments,
    };
    static constexpr Kind make()
    {
        Kind kind = basicKind<Held>(Shape::Event);
        kind.event = &access;
        return kind;
    }
    static constexpr Kind kind = make();
};
