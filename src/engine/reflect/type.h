#pragma once
#include "engine/reflect/each.h"
#include "engine/reflect/operation.h"

#include <array>
#include <unordered_map>

// One described member of a class.
struct Field {
    enum Mark : uint8_t {
        OPTIONAL = 1,    // authored data may leave it unset
        CLIENT_ONLY = 2, // stays out of JSON
        RUN_TIME = 4,    // neither loaded nor copied with a template
    };
    std::string_view name;
    const Kind* kind;
    uint32_t offset;
    uint8_t marks;

    void* in(void* object) const { return static_cast<char*>(object) + offset; }
    const void* in(const void* object) const { return static_cast<const char*>(object) + offset; }
    bool is(Mark mark) const { return marks & mark; }
};

// The description of a class: its fields and what can be called on it.
//
//     class Lamp : public Component {                  // lamp.cpp:
//         float m_Power = 1;                           // DESCRIBE(Lamp)
//         void Flash(int times);                       // {
//         DESCRIBED(Lamp, Component)                   //     FIELDS(m_Power);
//     };                                               //     OPERATIONS(Flash);
//                                                      // }
class Type {
public:
    static const Type* find(std::string_view name);
    static const Type* find(const std::type_info& id);
    static std::vector<const Type*> all();

    std::string_view name() const { return m_Name; }
    const Type* base() const { return m_Base; }
    const Kind& kind() const { return m_Kind; }
    bool isA(const Type& other) const;
    // 0 for the same class, 1 for its base and so on.
    Distance distanceTo(const Type& other) const;

    // Those of the base classes come first.
    const std::vector<Field>& fields() const { return m_Fields; }
    const Field* field(std::string_view name) const;
    // All operations of this name, those of the class itself before those of its bases.
    std::vector<const Operation*> operations(std::string_view name) const;
    const std::vector<Operation>& ownOperations() const { return m_Operations; }
    // The operation that takes exactly these arguments; of several the closest.
    const Operation* choose(std::string_view name, Arguments arguments) const;
    // Drops none arguments, chooses and calls; false when nothing fits.
    bool call(void* self, std::string_view name, Arguments arguments) const;
    // For names that come from outside the program: reaches only operations that are marked for it.
    bool callRemote(void* self, std::string_view name, Arguments arguments) const;

    // A new object of this class, or none when it is abstract.
    void* create() const { return m_Create ? m_Create() : nullptr; }
    bool canCreate() const { return m_Create != nullptr; }
    const std::vector<const Type& (*)()>& needs() const { return m_Needs; }
    // What the object layer notes about its classes.
    uint32_t extra() const { return m_Extra; }

private:
    friend class Describer;
    std::string_view m_Name;
    const Type* m_Base = nullptr;
    Kind m_Kind{};
    std::vector<Field> m_Fields;
    std::unordered_map<std::string_view, size_t> m_FieldPlaces;
    std::vector<Operation> m_Operations;
    std::vector<const Type& (*)()> m_Needs;
    void* (*m_Create)() = nullptr;
    uint32_t m_Extra = 0;
};

// Lets a floor above note something about the classes that it knows; see the object layer.
template<class T>
struct TypeExtra {
    static constexpr uint32_t value = 0;
};

// What a DESCRIBE block talks to.
class Describer {
public:
    template<class T, class Base>
    static const Type& describe(std::string_view name, void (*describe)(Describer&))
    {
        Describer made;
        made.m_Type->m_Name = name;
        if constexpr (!std::is_void_v<Base>) made.m_Type->m_Base = &Base::type();
        made.m_Type->m_Kind = basicKind<T>(std::derived_from<T, Referable> ? Shape::Opaque : Shape::Record);
        if constexpr (std::is_default_constructible_v<T>) made.m_Type->m_Create = []() -> void* { return new T(); };
        made.m_Type->m_Extra = TypeExtra<T>::value;
        made.begin();
        describe(made);
        return made.finish();
    }

    void field(std::string_view name, const Kind& kind, size_t offset, int marks);
    template<class Self, auto METHOD>
    void operation(std::string_view name, bool remote = false)
    {
        Operation operation = OperationOf<Self, METHOD>::make(name);
        operation.remote = remote;
        add(std::move(operation));
    }
    void needs(const Type& (*type)()) { m_Type->m_Needs.push_back(type); }

private:
    Describer() : m_Type(new Type) {}
    void begin();
    const Type& finish();
    void add(Operation operation);

    Type* m_Type; // types live as long as the program
};

// Makes a class known by name before main() runs, whether or not code mentions it.
class TypeRegistration {
public:
    TypeRegistration(std::string_view name, const std::type_info& id, const Type& (*type)());
};

template<class... Base>
struct FirstOf {
    using type = void;
};
template<class Base, class... Rest>
struct FirstOf<Base, Rest...> {
    using type = Base;
};

// At the end of a class: DESCRIBED(Class, Base), or DESCRIBED(Class) for a record without a described base.
// The class may have a field called Type; many replies do.
#define DESCRIBED(Class, ...)                                                                                          \
public:                                                                                                                \
    using Self = Class;                                                                                                \
    using Super = FirstOf<__VA_ARGS__>::type;                                                                          \
    static const ::Type& type();                                                                                       \
    static void describe(Describer& describer);                                                                        \
    template<class>                                                                                                    \
    friend struct ::TypeExtra;

// In the source file: DESCRIBE(Class) { FIELDS(...); OPTIONAL_FIELDS(...); OPERATIONS(...); }
#define DESCRIBE(Class) DESCRIBE_AS(Class, #Class, __COUNTER__)
#define DESCRIBE_AS(Class, name, number) DESCRIBE_NUMBERED(Class, name, number)
#define DESCRIBE_NUMBERED(Class, name, number)                                                                         \
    static const TypeRegistration s_TypeRegistration##number(name, typeid(Class), &Class::type);                       \
    const Type& Class::type()                                                                                          \
    {                                                                                                                  \
        static const ::Type& type = Describer::describe<Class, Class::Super>(name, &Class::describe);                  \
        return type;                                                                                                   \
    }                                                                                                                  \
    void Class::describe([[maybe_unused]] Describer& describer)

#define FIELDS(...) EACH(FIELD_PLAIN, __VA_ARGS__) static_assert(true)
#define OPTIONAL_FIELDS(...) EACH(FIELD_OPTIONAL, __VA_ARGS__) static_assert(true)
#define CLIENT_ONLY_FIELDS(...) EACH(FIELD_CLIENT_ONLY, __VA_ARGS__) static_assert(true)
#define RUN_TIME_FIELDS(...) EACH(FIELD_RUN_TIME, __VA_ARGS__) static_assert(true)
#define FIELD_PLAIN(name) FIELD(name, 0)
#define FIELD_OPTIONAL(name) FIELD(name, Field::OPTIONAL)
#define FIELD_CLIENT_ONLY(name) FIELD(name, Field::CLIENT_ONLY)
#define FIELD_RUN_TIME(name) FIELD(name, Field::RUN_TIME)
#define FIELD(name, marks) describer.field(#name, kindOf<decltype(Self::name)>(), offsetof(Self, name), marks);

// A member whose authored name is another one: FIELD_NAMED(color, m_Color)
#define FIELD_NAMED(name, member) describer.field(#name, kindOf<decltype(Self::member)>(), offsetof(Self, member), 0)
#define OPTIONAL_FIELD_NAMED(name, member)                                                                             \
    describer.field(#name, kindOf<decltype(Self::member)>(), offsetof(Self, member), Field::OPTIONAL)

#define OPERATIONS(...) EACH(OPERATION_PLAIN, __VA_ARGS__) static_assert(true)
#define REMOTE_OPERATIONS(...) EACH(OPERATION_REMOTE, __VA_ARGS__) static_assert(true)
#define OPERATION_PLAIN(name) describer.operation<Self, &Self::name>(#name);
#define OPERATION_REMOTE(name) describer.operation<Self, &Self::name>(#name, true);
// One of several operations of the same name, with its parameter types: OVERLOAD(onDie, Ref<IAttacker>)
#define OVERLOAD(name, ...) describer.operation<Self, Overload<__VA_ARGS__>{}(&Self::name)>(#name)
// A component class that must stand on the same object.
#define NEEDS(Class) describer.needs(&Class::type)
