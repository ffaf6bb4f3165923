/*
 * Looks up described classes by name or C++ type and calls their operations by name. Registration
 * stores only a function per class; a lookup runs it to get the description. A Describer fills a
 * Type between begin and finish, copying the base's fields but leaving its operations to be found
 * by walking up the bases. A call picks the operation whose parameters lie closest to the
 * arguments.
 */
#include "engine/reflect/type.h"

#include "engine/text/unicode.h"

#include <charconv>
#include <typeindex>

// ---- enumerations

const Enumeration& enumerationOf(...)
{
    // Without entries every value reads as its digits and no name is ever found.
    static const Enumeration nameless;
    return nameless;
}

std::string Enumeration::nameOf(int64_t value) const
{
    for (const Entry& entry : entries)
        if (entry.value == value) return std::string(entry.name);
    return std::to_string(value);
}

std::optional<int64_t> Enumeration::valueOf(std::string_view name, bool ignoreCase) const
{
    // The first match wins: when case is ignored, an earlier entry differing only in case beats a
    // later exact one.
    for (const Entry& entry : entries)
        if (entry.name == name || (ignoreCase && equalIgnoringCase(entry.name, name))) return entry.value;
    return {};
}

// ---- operations

Argument::Argument(const Kind& kind, const void* value) : m_Id(kind.id), m_Data(value)
{
    // Other shapes stay non-objects, so they never count as None, whatever they hold.
    if (kind.shape != Shape::Reference) return;
    m_IsObject = true;
    m_Object = kind.reference->get(value);
}

Distance detail::distanceToClass(const Argument& argument, const Type* wanted, bool (*accepts)(const Referable&))
{
    constexpr int INTERFACE = 100; // any class is closer than an interface
    if (!argument.isObject()) return {};
    // A None argument has no class to measure, so it fits any object parameter, but only at the
    // interface distance.
    if (!argument.object()) return INTERFACE;
    if (!accepts(*argument.object())) return {};
    return wanted ? argument.object()->concreteType().distanceTo(*wanted) : Distance(INTERFACE);
}

Distance Operation::fit(Arguments arguments) const
{
    // There are no default parameters. An exact argument (0) and an object one class below its
    // parameter (1) sum to 1.
    if (arguments.size() != parameters.size()) return {};
    int sum = 0;
    for (size_t i = 0; i < arguments.size(); ++i) {
        Distance distance = parameters[i].distance(arguments[i]);
        if (!distance) return {};
        sum += *distance;
    }
    return sum;
}

// ---- types

namespace {
struct Registry {
    struct Entry {
        std::string_view name;
        const Type& (*type)();
    };
    std::unordered_map<std::string_view, Entry> byName;
    std::unordered_map<std::type_index, Entry> byId;
};

Registry& registry()
{
    // Built on first use, so registrations made during static initialisation find it ready in
    // whatever order they run.
    static Registry registry;
    return registry;
}
}

TypeRegistration::TypeRegistration(std::string_view name, const std::type_info& id, const Type& (*type)())
{
    // insert keeps the first entry of a name. The map holds only a view, so the characters must
    // outlive it.
    registry().byName.insert({name, {name, type}});
    registry().byId.insert({id, {name, type}});
}

const Type* Type::find(std::string_view name)
{
    auto found = registry().byName.find(name);
    return found == registry().byName.end() ? nullptr : &found->second.type();
}

const Type* Type::find(const std::type_info& id)
{
    auto found = registry().byId.find(id);
    return found == registry().byId.end() ? nullptr : &found->second.type();
}

std::vector<const Type*> Type::all()
{
    std::vector<const Type*> types;
    for (const auto& [name, entry] : registry().byName) types.push_back(&entry.type());
    // The map has no dependable order; sorting by name gives the same list every time.
    std::sort(types.begin(), types.end(), [](const Type* a, const Type* b) { return a->name() < b->name(); });
    return types;
}

bool Type::isA(const Type& other) const { return distanceTo(other).has_value(); }

Distance Type::distanceTo(const Type& other) const
{
    int distance = 0;
    // Types are compared by address, so each class must have just one Type object. The class
    // itself gives 0, its direct base 1.
    for (const Type* type = this; type; type = type->m_Base, ++distance)
        if (type == &other) return distance;
    return {};
}

const Field* Type::field(std::string_view name) const
{
    auto found = m_FieldPlaces.find(name);
    return found == m_FieldPlaces.end() ? nullptr : &m_Fields[found->second];
}

std::vector<const Operation*> Type::operations(std::string_view name) const
{
    std::vector<const Operation*> found;
    for (const Type* type = this; type; type = type->m_Base)
        for (const Operation& operation : type->m_Operations)
            if (operation.name == name) found.push_back(&operation);
    return found;
}

const Operation* Type::choose(std::string_view name, Arguments arguments) const
{
    const Operation* best = nullptr;
    int bestDistance = 0;
    for (const Type* type = this; type; type = type->m_Base)
        for (const Operation& operation : type->m_Operations) {
            if (operation.name != name) continue;
            Distance distance = operation.fit(arguments);
            // A tie keeps the operation found first, which is the more derived one: 2 here beats 2
            // in a base, but 1 in a base beats both.
            if (!distance || (best && *distance >= bestDistance)) continue;
            best = &operation;
            bestDistance = *distance;
        }
    return best;
}

bool Type::call(void* self, std::string_view name, Arguments arguments) const
{
    std::vector<Argument> present;
    present.reserve(arguments.size());
    // None arguments go before the count is compared, so a call with 5 and a null object looks for
    // operations of one parameter.
    for (const Argument& argument : arguments)
        if (!argument.isNone()) present.push_back(argument);
    const Operation* operation = choose(name, present);
    if (!operation) return false;
    operation->call(self, present);
    return true;
}

bool Type::callRemote(void* self, std::string_view name, Arguments arguments) const
{
    // None arguments stay here and count as parameters. The remote mark is checked only on the
    // closest fit; no second choice is tried.
    const Operation* operation = choose(name, arguments);
    if (!operation || !operation->remote) return false;
    operation->call(self, arguments);
    return true;
}

// ---- describing

void Describer::begin()
{
    if (!m_Type->m_Base) return;
    // The base must already be finished. Its fields come first, so they keep the same places in
    // every derived class.
    m_Type->m_Fields = m_Type->m_Base->m_Fields;
    m_Type->m_Needs = m_Type->m_Base->m_Needs;
}

void Describer::field(std::string_view name, const Kind& kind, size_t offset, int marks)
{
    m_Type->m_Fields.push_back({name, &kind, uint32_t(offset), uint8_t(marks)});
}

void Describer::add(Operation operation) { m_Type->m_Operations.push_back(std::move(operation)); }

const Type& Describer::finish()
{
    // Runs after all fields are added. A later field of the same name takes over the lookup, so a
    // derived one hides the base's, though both stay in the list.
    for (size_t i = 0; i < m_Type->m_Fields.size(); ++i) m_Type->m_FieldPlaces[m_Type->m_Fields[i].name] = i;
    return *m_Type;
}
