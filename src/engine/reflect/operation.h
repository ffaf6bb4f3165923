#pragma once
#include "engine/reflect/kind.h"

#include <span>

// One argument of a call by name. It only looks at the caller's value.
class Argument {
public:
    template<class T>
    Argument(const T& value) : m_Id(&typeid(T)), m_Data(&value)
    {
    }
    template<class T>
    Argument(const Ref<T>& value) : m_Id(&typeid(Ref<T>)), m_Data(&value), m_IsObject(true), m_Object(value.target())
    {
    }
    Argument(Referable* object) : m_Id(&typeid(Referable)), m_IsObject(true), m_Object(object) {}
    Argument(std::nullptr_t) : Argument(static_cast<Referable*>(nullptr)) {}
    Argument(const Kind& kind, const void* value);

    // None arguments are dropped before an operation is chosen.
    bool isNone() const { return m_IsObject && !m_Object; }
    bool isObject() const { return m_IsObject; }
    Referable* object() const { return m_Object; }
    const std::type_info& id() const { return *m_Id; }
    const void* data() const { return m_Data; }

private:
    const std::type_info* m_Id;
    const void* m_Data = nullptr;
    bool m_IsObject = false;
    Referable* m_Object = nullptr;
};

using Arguments = std::span<const Argument>;

// How far an argument is from a parameter: 0 the very type, more for base classes and interfaces, none when it does not
// fit.
using Distance = std::optional<int>;

namespace detail {
Distance distanceToClass(const Argument& argument, const Type* wanted, bool (*accepts)(const Referable&));

template<class P>
struct Parameter {
    using Value = std::remove_cvref_t<P>;
    static Distance distance(const Argument& argument)
    {
        if (argument.id() == typeid(Value)) return 0;
        // Authored data and callers write plain numbers where an enumeration is meant.
        if constexpr (std::is_enum_v<Value>)
            if (argument.id() == typeid(int)) return 1;
        return {};
    }
    static const Value& get(const Argument& argument) { return *static_cast<const Value*>(argument.data()); }
};

template<class T>
struct ObjectParameter {
    static bool accepts(const Referable& target) { return dynamic_cast<const T*>(&target) != nullptr; }
    static Distance distance(const Argument& argument)
    {
        if constexpr (Described<T>)
            return distanceToClass(argument, &T::type(), accepts);
        else
            return distanceToClass(argument, nullptr, accepts);
    }
};

template<class T>
struct Parameter<Ref<T>> : ObjectParameter<T> {
    static Ref<T> get(const Argument& argument) { return Ref<T>(dynamic_cast<T*>(argument.object())); }
};
template<class T>
struct Parameter<const Ref<T>&> : Parameter<Ref<T>> {
};
template<class T>
requires(std::is_polymorphic_v<T>) struct Parameter<T*> : ObjectParameter<T> {
    static T* get(const Argument& argument) { return dynamic_cast<T*>(argument.object()); }
};

template<class P>
requires std::is_enum_v<P>
struct Parameter<P> {
    static Distance distance(const Argument& argument)
    {
        if (argument.id() == typeid(P)) return 0;
        if (argument.id() == typeid(int)) return 1;
        return {};
    }
    static P get(const Argument& argument)
    {
        if (argument.id() == typeid(P)) return *static_cast<const P*>(argument.data());
        return P(*static_cast<const int*>(argument.data()));
    }
};
}

// Something that can be called on an object by its name.
struct Operation {
    struct Parameter {
        const Kind* kind;
        Distance (*distance)(const Argument&);
    };
    std::string_view name;
    std::vector<Parameter> parameters;
    void (*call)(void* self, Arguments arguments);
    bool remote = false; // names that come from outside the program reach only these

    // The sum of all distances when the arguments fit, one for one.
    Distance fit(Arguments arguments) const;
};

// `Self` is the class that is described; the method may come from any of its bases.
template<class Self, auto METHOD>
struct OperationOf;

template<class Self, class C, class R, class... A, R (C::*METHOD)(A...)>
struct OperationOf<Self, METHOD> {
    static Operation make(std::string_view name)
    {
        return {name, {{&kindOf<A>(), &detail::Parameter<A>::distance}...}, [](void* self, Arguments arguments) {
                    call(static_cast<Self*>(self), arguments, std::index_sequence_for<A...>());
                }};
    }
    template<size_t... I>
    static void call(C* self, [[maybe_unused]] Arguments arguments, std::index_sequence<I...>)
    {
        (self->*METHOD)(detail::Parameter<A>::get(arguments[I])...);
    }
};

template<class Self, class C, class R, class... A, R (C::*METHOD)(A...) const>
struct OperationOf<Self, METHOD> {
    static Operation make(std::string_view name)
    {
        return {name, {{&kindOf<A>(), &detail::Parameter<A>::distance}...}, [](void* self, Arguments arguments) {
                    call(static_cast<const Self*>(self), arguments, std::index_sequence_for<A...>());
                }};
    }
    template<size_t... I>
    static void call(const C* self, [[maybe_unused]] Arguments arguments, std::index_sequence<I...>)
    {
        (self->*METHOD)(detail::Parameter<A>::get(arguments[I])...);
    }
};

// Picks one of several operations of a name: `Overload<int>{}(&X::onHit)`.
template<class... A>
struct Overload {
    template<class C, class R>
    constexpr auto operator()(R (C::*method)(A...)) const
    {
        return method;
    }
};
