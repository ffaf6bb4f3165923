#pragma once
#include "engine/reflect/each.h"
#include "engine/reflect/ref.h"
#include "engine/reflect/value.h"

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class Type;
struct Enumeration;
struct Binding;

// What a field holds, without its C++ type: enough to fill, read, copy and search it.
enum class Shape : uint8_t {
    Bool,
    Int,          // 8 to 64 bits, signed or not
    Float,        // 32 or 64 bits
    Text,         // std::string
    OptionalText, // std::optional<std::string>
    Enum,
    Record,       // a described class by value
    SharedRecord, // std::shared_ptr to one
    Reference,    // Ref<T>
    List,         // std::vector or std::array
    Event,        // handlers, of which the authored ones are data
    Special,      // a value with an authored form of its own: vectors, colours, dates ...
    Opaque,       // something that only code can fill; operations may take it
};

struct Kind {
    struct ListAccess {
        size_t (*size)(const void* list);
        bool (*resize)(void* list, size_t size); // false when the size is fixed
        void* (*at)(void* list, size_t place);
        bool isFixed = false;
    };
    struct ReferenceAccess {
        Referable* (*get)(const void* field);
        bool (*set)(void* field, Referable* target); // false when the target is of another class
        bool (*accepts)(const Referable& target);
    };
    struct SharedAccess {
        void* (*get)(const void* field);
        void* (*make)(void* field); // a new record with its defaults
        void (*clone)(void* field); // a copy of the record in place of a share in it
    };
    struct EventAccess {
        std::vector<Binding>* (*bindings)(void* field);
        void (*copyBindings)(void* to, const void* from);
        bool (*absent)(const void* field); // an event held by pointer may be missing
        void (*make)(void* field);
        const Kind* const* arguments; // ends with none
    };
    struct SpecialAccess {
        bool (*read)(void* field, const Value& value); // false when the value does not fit
        Value (*write)(const void* field);
        bool isFloats; // nothing but a row of floats in memory
    };

    Shape shape;
    bool isSigned = false;
    uint16_t size = 0;
    const std::type_info* id = nullptr;
    void (*assign)(void* to, const void* from) = nullptr;
    void (*construct)(void* at) = nullptr;
    void (*destroy)(void* at) = nullptr;
    const Type& (*record)() = nullptr; // Record, SharedRecord; for a Reference none when it is an interface
    const Enumeration& (*enumeration)() = nullptr;
    const Kind* element = nullptr;
    const ListAccess* list = nullptr;
    const ReferenceAccess* reference = nullptr;
    const SharedAccess* shared = nullptr;
    const EventAccess* event = nullptr;
    const SpecialAccess* special = nullptr;

    bool operator==(const Kind& other) const { return *id == *other.id; }
};

// Names of an enumeration's values. Values without a name are legal.
struct Enumeration {
    struct Entry {
        std::string_view name;
        int64_t value;
    };
    std::string_view name;
    std::vector<Entry> entries;

    std::string nameOf(int64_t value) const; // its digits when it has no name
    std::optional<int64_t> valueOf(std::string_view name, bool ignoreCase = false) const;
};

// Gives an enumeration its names: `ENUM_NAMES(WeaponType, NONE, SABER, RIFLE)` after its declaration.
#define ENUM_NAMES(Enum, ...)                                                                                          \
    inline const Enumeration& enumerationOf(Enum)                                                                      \
    {                                                                                                                  \
        using Named = Enum;                                                                                            \
        static const Enumeration names{#Enum, {EACH(ENUM_ENTRY, __VA_ARGS__)}};                                        \
        return names;                                                                                                  \
    }
#define ENUM_ENTRY(entry) {#entry, int64_t(Named::entry)},

const Enumeration& enumerationOf(...); // any other enumeration: no names

template<class T>
std::string nameOf(T value) requires std::is_enum_v<T>
{
    return enumerationOf(value).nameOf(int64_t(value));
}

// The kind of a C++ type. A folder gives its own value types a kind by specialising `KindOf`.
template<class T>
struct KindOf;

template<class T>
const Kind& kindOf()
{
    return KindOf<std::remove_cvref_t<T>>::kind;
}

template<class T>
constexpr Kind basicKind(Shape shape)
{
    Kind kind{.shape = shape, .size = sizeof(T), .id = &typeid(T)};
    if constexpr (std::is_copy_assignable_v<T>)
        kind.assign = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    if constexpr (std::is_default_constructible_v<T>) kind.construct = [](void* at) { ::new (at) T(); };
    if constexpr (std::is_destructible_v<T>) kind.destroy = [](void* at) { static_cast<T*>(at)->~T(); };
    return kind;
}

template<class T>
concept Described = requires
{
    T::type();
};

template<class T>
struct KindOf {
    static constexpr Kind make()
    {
        if constexpr (std::same_as<T, bool>) return basicKind<T>(Shape::Bool);
        if constexpr (std::is_integral_v<T>) {
            Kind kind = basicKind<T>(Shape::Int);
            kind.isSigned = std::is_signed_v<T>;
            return kind;
        }
        if constexpr (std::is_floating_point_v<T>) return basicKind<T>(Shape::Float);
        if constexpr (std::is_enum_v<T>) {
            Kind kind = basicKind<T>(Shape::Enum);
            kind.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
            kind.enumeration = []() -> const Enumeration& { return enumerationOf(T()); };
            return kind;
        }
        if constexpr (Described<T> && !std::derived_from<T, Referable>) {
            Kind kind = basicKind<T>(Shape::Record);
            kind.record = &T::type;
            return kind;
        }
        return basicKind<T>(Shape::Opaque);
    }
    static constexpr Kind kind = make();
};

template<>
struct KindOf<std::string> {
    static constexpr Kind kind = basicKind<std::string>(Shape::Text);
};

template<>
struct KindOf<std::optional<std::string>> {
    static constexpr Kind kind = basicKind<std::optional<std::string>>(Shape::OptionalText);
};

template<class T>
struct KindOf<Ref<T>> {
    static constexpr Kind::ReferenceAccess access{
        [](const void* field) { return static_cast<const Ref<T>*>(field)->target(); },
        [](void* field, Referable* target) {
            T* fitting = dynamic_cast<T*>(target);
            if (target && !fitting) return false;
            *static_cast<Ref<T>*>(field) = Ref<T>(fitting);
            return true;
        },
        [](const Referable& target) {
            if constexpr (std::same_as<T, Referable>)
                return true;
            else
                return dynamic_cast<const T*>(&target) != nullptr;
        },
    };
    static constexpr Kind make()
    {
        Kind kind = basicKind<Ref<T>>(Shape::Reference);
        if constexpr (Described<T>) kind.record = &T::type;
        kind.reference = &access;
        return kind;
    }
    static constexpr Kind kind = make();
};

template<class T>
struct KindOf<std::shared_ptr<T>> {
    static constexpr Kind::SharedAccess access{
        [](const void* field) -> void* {
            return const_cast<void*>(static_cast<const void*>(static_cast<const std::shared_ptr<T>*>(field)->get()));
        },
        [](void* field) -> void* {
            auto& shared = *static_cast<std::shared_ptr<T>*>(field);
            if constexpr (std::is_default_constructible_v<T>) shared = std::make_shared<T>();
            return const_cast<std::remove_const_t<T>*>(shared.get());
        },
        [](void* field) {
            auto& shared = *static_cast<std::shared_ptr<T>*>(field);
            if constexpr (std::is_copy_constructible_v<T>)
                if (shared) shared = std::make_shared<T>(*shared);
        },
    };
    static constexpr Kind make()
    {
        if constexpr (!Described<T>) return basicKind<std::shared_ptr<T>>(Shape::Opaque);
        Kind kind = basicKind<std::shared_ptr<T>>(Shape::SharedRecord);
        if constexpr (Described<T>) kind.record = &T::type;
        kind.shared = &access;
        return kind;
    }
    static constexpr Kind kind = make();
};

template<class T>
struct KindOf<std::vector<T>> {
    static constexpr Kind::ListAccess access{
        [](const void* list) { return static_cast<const std::vector<T>*>(list)->size(); },
        [](void* list, size_t size) {
            static_cast<std::vector<T>*>(list)->resize(size);
            return true;
        },
        [](void* list, size_t place) -> void* { return &(*static_cast<std::vector<T>*>(list))[place]; },
    };
    static constexpr Kind make()
    {
        Kind kind = basicKind<std::vector<T>>(Shape::List);
        kind.element = &KindOf<T>::kind;
        kind.list = &access;
        return kind;
    }
    static constexpr Kind kind = make();
};

template<class T, size_t N>
struct KindOf<std::array<T, N>> {
    static constexpr Kind::ListAccess access{
        [](const void*) { return N; },
        [](void*, size_t size) { return size == N; },
        [](void* list, size_t place) -> void* { return &(*static_cast<std::array<T, N>*>(list))[place]; },
        true,
    };
    static constexpr Kind make()
    {
        Kind kind = basicKind<std::array<T, N>>(Shape::List);
        kind.element = &KindOf<T>::kind;
        kind.list = &access;
        return kind;
    }
    static constexpr Kind kind = make();
};

// For a value type with an authored form of its own: `static bool read(T&, const Value&)` and `static Value write(const
// T&)`.
template<class T, class Form>
struct SpecialKind {
    static constexpr Kind::SpecialAccess access{
        [](void* field, const Value& value) { return Form::read(*static_cast<T*>(field), value); },
        [](const void* field) { return Form::write(*static_cast<const T*>(field)); }, requires {Form::IS_FLOATS;
},
}
;
static constexpr Kind make()
{
    Kind kind = basicKind<T>(Shape::Special);
    kind.special = &access;
    return kind;
}
static constexpr Kind kind = make();
}
;
