/*
 * Reads packed templates and assets back into objects. `Pack::read` checks head and sum, then
 * matches the classes and fields named in the pack with those of this program, so that the
 * contents can refer to them by number. PackReader goes over its bytes in two steps: `makeTrees`
 * or `makeRecord` makes the objects, then `fill` reads their fields in the same order, so
 * references can point to objects further on. Fields unknown to this program are skipped, while
 * broken bytes mark the reader as failed, which `fill` reports at the end.
 */
#include "engine/scene/pack.h"

#include "engine/device/log.h"
#include "engine/object/asset.h"
#include "engine/reflect/fill.h"

// Packs name the fields nearly in their order; `next` is where the last search ended.
static const Field* findField(const Type& type, std::string_view name, size_t& next)
{
    constexpr size_t NEAR = 4;
    const auto& fields = type.fields();
    // With `next` at 2, fields 2 to 5 are tried before the type is asked. A hit moves `next` one
    // past it, while the index used is still that of the hit.
    for (size_t i = next; i < std::min(next + NEAR, fields.size()); ++i)
        if (fields[i].name == name) return &fields[(next = i + 1) - 1];
    const Field* found = type.field(name);
    if (found) next = size_t(found - fields.data()) + 1;
    return found;
}

// Decides on the quick paths that write an int32_t straight into a field, so shape and size must
// both fit.
static bool isWhole32(const Kind& kind)
{
    return (kind.shape == Shape::Int || kind.shape == Shape::Enum) && kind.size == sizeof(int32_t);
}

// Without making the text of each form anew.
static bool hasForm(const Kind& kind, std::string_view form)
{
    // Each level takes one character off: "[{Point" fits a list of Point records.
    if (kind.shape == Shape::List) return form.starts_with('[') && hasForm(*kind.element, form.substr(1));
    if (kind.shape == Shape::Record) return form.starts_with('{') && form.substr(1) == kind.record().name();
    // The width is no part of the form. A field that went from 64 to 32 bits still fits, and
    // `readWhole` deals with numbers too large for it.
    if (kind.shape == Shape::Int) return form == "i";
    return packForm(kind) == form;
}

std::shared_ptr<const Pack> Pack::read(std::string_view bytes, std::shared_ptr<const void> owner)
{
    ByteReader head(bytes);
    if (head.plain<uint32_t>() != PACK_MARK || head.plain<uint32_t>() != PACK_FORMAT) return nullptr;
    const uint64_t sum = head.plain<uint64_t>();
    std::string_view body = head.part(head.left());
    // The sum is over everything behind it and is tested before any of that is parsed.
    if (head.failed() || packSum(body) != sum) return nullptr;

    auto pack = std::make_shared<Pack>();
    ByteReader in(body);
    pack->m_Name = in.text();
    pack->m_Classes.resize(in.count());
    for (Class& known : pack->m_Classes) {
        std::string_view name = in.text();
        // A class that this program lacks still keeps its place and its slots, since the contents
        // refer to both by number.
        known.type = Type::find(name);
        if (known.type) pack->m_ByType[known.type] = size_t(&known - pack->m_Classes.data());
        known.slots.resize(in.count());
        size_t next = 0;
        for (Slot& slot : known.slots) {
            std::string_view fieldName = in.text();
            std::string_view form = in.text();
            const Field* field = known.type ? findField(*known.type, fieldName, next) : nullptr;
            // The slot stays without a kind, by which `readFields` knows to skip what is written
            // for it.
            if (!field) continue;
            if (hasForm(*field->kind, form)) {
                slot = {field->kind, nullptr, field, field->offset, isWhole32(*field->kind)};
                continue;
            }
            Log::warning(std::string(name) + "." + std::string(fieldName) + " has another form in " + pack->m_Name +
                         " and keeps its default");
        }
    }
    // Has to wait for all classes, since that of a record can stand further on in the list. Lists
    // are unwrapped, so `part` belongs to the innermost element.
    for (Class& known : pack->m_Classes)
        for (Slot& slot : known.slots) {
            const Kind* kind = slot.kind;
            while (kind && kind->shape == Shape::List) kind = kind->element;
            if (kind && kind->shape == Shape::Record) slot.part = pack->classOf(kind->record());
        }
    pack->m_Links.resize(in.count());
    for (PackLink& link : pack->m_Links) {
        link.pack = in.text();
        link.path = in.text();
        link.part = uint32_t(in.number());
    }
    pack->m_Entries.resize(in.count());
    for (Entry& entry : pack->m_Entries) {
        entry.path = in.text();
        entry.kind = in.text();
        entry.isInner = in.number();
        entry.bytes = in.text();
    }
    // Bytes left over count as broken just like missing ones.
    if (in.failed() || in.left()) return nullptr;
    pack->m_Owner = std::move(owner);
    return pack;
}

const Pack::Class* Pack::classOf(const Type& type) const
{
    auto found = m_ByType.find(&type);
    return found == m_ByType.end() ? nullptr : &m_Classes[found->second];
}

// ---- what stands

const std::vector<SceneObject*>& PackReader::makeTrees()
{
    const size_t count = m_In.count();
    m_Objects.reserve(count);
    m_FirstComponents.reserve(count);
    m_Made.reserve(2 * count);
    for (size_t i = 0; i < count && !m_In.failed(); ++i) {
        const uint64_t parent = m_In.number();
        // 0 means no parent, n means object n - 1. Object 2 may name 0, 1 or 2; a larger number
        // would reach an object that is not made yet.
        if (parent > i) m_In.fail();
        SceneObject& object = SceneObject::makeTemplate(std::string(m_In.text()),
                                                        parent && !m_In.failed() ? m_Objects[parent - 1] : nullptr);
        if (!object.parent()) m_Roots.push_back(&object);
        m_Objects.push_back(&object);
        object.setTag(std::string(m_In.text()));
        const uint64_t layer = m_In.number();
        // Bit 0 tells whether the object is on, the five bits above it are the layer: 11 gives
        // layer 5, on.
        object.setLayer(int(layer >> 1 & 31));
        object.setLocal(m_In.plain<Placement>());
        // The components of all objects lie in one list; `at` needs to know where those of each
        // object start.
        m_FirstComponents.push_back(m_Made.size());
        for (size_t left = m_In.count(); left && !m_In.failed(); --left) {
            const uint64_t number = m_In.number();
            // The lowest bit is the enabled state, the rest the class: 7 is class 3, enabled.
            const Pack::Class* from = m_Pack.classAt(number >> 1);
            if (!from) m_In.fail();
            Component* component = from && from->type && from->type->isA(Component::type()) && from->type->canCreate()
                                       ? &object.add(*from->type)
                                       : nullptr;
            if (component) component->setEnabled(number & 1);
            // Entered even when no component was made, because references and the blocks of fields
            // count it too.
            m_Made.push_back({from, component});
        }
        object.setOn(layer & 1);
    }
    return m_Roots;
}

Ref<Asset> PackReader::makeRecord()
{
    const Pack::Class* from = m_Pack.classAt(m_In.number());
    if (!from) m_In.fail();
    // A number outside the class list fails the reader. A class that is unknown here or is no
    // asset gives none without failing it.
    if (!from || !from->type || !from->type->isA(Asset::type()) || !from->type->canCreate()) return {};
    Ref<Asset> asset(static_cast<Asset*>(static_cast<Referable*>(from->type->create())));
    m_Made.push_back({from, asset.get()});
    return asset;
}

Referable* PackReader::at(size_t object, size_t component) const
{
    // A lone asset has no scene objects and answers to 0, 0 alone.
    if (m_Objects.empty()) return object || component || m_Made.empty() ? nullptr : m_Made[0].target;
    if (object >= m_Objects.size()) return nullptr;
    if (!component) return m_Objects[object];
    // Component 0 is the object itself, so the others count from 1. With starts at 0 and 2,
    // component 2 of object 0 is place 1; component 3 would be place 2, which belongs to the next
    // object, and gives none.
    const size_t place = m_FirstComponents[object] + component - 1;
    const size_t end = object + 1 < m_Objects.size() ? m_FirstComponents[object + 1] : m_Made.size();
    return place < end ? m_Made[place].target : nullptr;
}

// ---- fields

static void readWhole(ByteReader& in, void* field, const Kind& kind)
{
    const int64_t value = in.whole();
    // As unsigned, a negative number becomes huge, so one comparison sorts out both ends of the
    // range.
    if (kind.size == sizeof(int32_t) && uint64_t(value) <= INT32_MAX) { // nearly all of them
        *static_cast<int32_t*>(field) = int32_t(value);
        return;
    }
    if (kind.size == sizeof(int64_t)) {
        *static_cast<int64_t*>(field) = value;
        return;
    }
    // Stores the number and reads it back to see whether it fits: 300 in a field of one byte comes
    // back as 44, so the earlier value is restored.
    const int64_t standard = loadWhole(field, kind);
    storeWhole(field, kind, value);
    if (loadWhole(field, kind) != value) storeWhole(field, kind, standard); // it was wider once
}

// Thousands of records refer to others of exactly the class that the field wants. All that can be referred to is the
// first base of its class, so its address is the same for each of them, and no cast needs to look for it.
static void setReference(void* field, const Kind& kind, Referable* target)
{
    static_assert(sizeof(Ref<Component>) == sizeof(Ref<Referable>));
    if (target && kind.record && &target->concreteType() == &kind.record())
        *static_cast<Ref<Referable>*>(field) = Ref<Referable>(target);
    else
        kind.reference->set(field, target);
}

bool PackReader::fill(const PackTargets& targets)
{
    m_Targets = &targets;
    // Null targets take part as well, since their blocks of fields must be read past. `targets` is
    // kept as a pointer and has to live until this returns.
    for (const Made& made : m_Made) {
        m_Filled = made.target;
        readFields(m_In, made.target, made.from);
    }
    m_Shared.clear();
    return !m_In.failed() && !m_In.left();
}

void PackReader::readFields(ByteReader& all, void* object, const Pack::Class* from)
{
    constexpr int DEEPEST = 100;
    // Records nest, so the depth is bounded to keep broken bytes from using up the stack.
    if (m_Depth == DEEPEST) return all.fail();
    ++m_Depth;
    ByteReader in = all; // one of its own stays in the processor's registers
    for (size_t left = in.count(); left && !in.failed(); --left) {
        const size_t number = in.number();
        // Each value comes with its length, so one with no slot kind or no object can be passed
        // over without being understood.
        const std::string_view bytes = in.text();
        if (!from || number >= from->slots.size()) {
            in.fail();
            break;
        }
        const Pack::Slot& slot = from->slots[number];
        if (!object || !slot.kind) continue;
        char* field = static_cast<char*>(object) + slot.offset;
        // A byte of 84 gives 42. With bit 7 or bit 0 set it is no such small number and goes the
        // long way through `read`.
        if (slot.isWhole32 && bytes.size() == 1 && !(bytes[0] & 0x81)) { // nearly half of all: 0 to 63
            *reinterpret_cast<int32_t*>(field) = bytes[0] >> 1;
            continue;
        }
        // Nested records leave this alone, so that a warning names the field of the object itself.
        if (object == m_Filled) m_Field = slot.field;
        ByteReader value(bytes);
        read(value, field, *slot.kind, slot.part);
        if (value.failed()) in.fail();
    }
    // Hands back the place reached and any failure, which is why the loop above breaks instead of
    // returning.
    all = in;
    --m_Depth;
}

static Value readPackValue(ByteReader& in, int depth = 0)
{
    Value value;
    // At depth 100 no kind is read; 99 matches no case and ends in `default`, which fails the
    // reader.
    switch (depth < 100 ? in.number() : 99) {
    case 0: break;
    case 1: value.data = in.number() != 0; break;
    case 2: value.data = in.whole(); break;
    case 3: value.data = in.plain<double>(); break;
    case 4: value.data = std::string(in.text()); break;
    case 5: {
        Value::List list(in.count());
        for (Value& item : list) item = readPackValue(in, depth + 1);
        value.data = std::move(list);
        break;
    }
    case 6: {
        Value::Map map(in.count());
        for (auto& [key, item] : map) {
            key = in.text();
            item = readPackValue(in, depth + 1);
        }
        value.data = std::move(map);
        break;
    }
    default: in.fail();
    }
    return value;
}

void PackReader::read(ByteReader& in, void* field, const Kind& kind, const Pack::Class* part)
{
    switch (kind.shape) {
    case Shape::Bool: *static_cast<bool*>(field) = in.number(); return;
    case Shape::Int:
    case Shape::Enum: return readWhole(in, field, kind);
    case Shape::Float: return in.raw(field, kind.size);
    case Shape::Text: *static_cast<std::string*>(field) = in.text(); return;
    case Shape::OptionalText: {
        auto& text = *static_cast<std::optional<std::string>*>(field);
        if (in.number())
            text = in.text();
        else
            text.reset();
        return;
    }
    case Shape::Record: return readFields(in, field, part);
    case Shape::SharedRecord: return readShared(in, field, kind);
    case Shape::Reference: return setReference(field, kind, readReference(in));
    case Shape::Event: return readEvent(in, field, kind);
    case Shape::Special:
        if (kind.special->isFloats)
            in.raw(field, kind.size);
        else
            kind.special->read(field, readPackValue(in));
        return;
    case Shape::List: {
        const size_t size = in.count();
        // Emptied first, so that elements of the default value do not show through where the pack
        // leaves fields out.
        if (!kind.list->isFixed) kind.list->resize(field, 0);
        if (!kind.list->resize(field, size)) return; // it had another length once
        if (!size) return;
        // Their elements lie side by side.
        char* at = static_cast<char*>(kind.list->at(field, 0));
        const Kind& element = *kind.element;
        if (isWhole32(element))
            for (size_t i = 0; i < size; ++i) readWhole(in, at + i * element.size, element);
        else
            for (size_t i = 0; i < size && !in.failed(); ++i) read(in, at + i * element.size, element, part);
        return;
    }
    case Shape::Opaque: return in.fail();
    }
}

// 0 is none. An odd number brings a record for the first time, an even one refers back to it: 5
// brings record 2, and 6 means record 2 again.
void PackReader::readShared(ByteReader& in, void* field, const Kind& kind)
{
    const uint64_t number = in.number();
    if (!number) {
        LooseValue none(kind);
        return kind.assign(field, none.data());
    }
    const size_t id = (number - 1) / 2;
    if (number % 2) {
        void* record = kind.shared->make(field);
        // Noted before its fields are read, so that something inside the record can already refer
        // to it.
        auto& known = m_Shared[id] = {&kind, std::make_unique<LooseValue>(kind)};
        kind.assign(known.second->data(), field);
        return readFields(in, record, m_Pack.classOf(kind.record()));
    }
    // Missing when it was first written in a field that this program does not have.
    auto known = m_Shared.find(id);
    // The kinds are compared because the noted value may only be assigned to a field of its own
    // kind; otherwise the field stays as it is.
    if (known != m_Shared.end() && *known->second.first == kind) kind.assign(field, known->second.second->data());
}

// 0 is none, 1 an object of this pack, and from 2 on a link, so 5 is link 3. The numbers of object
// and component follow in both of the latter cases and must be read before they part.
Referable* PackReader::readReference(ByteReader& in)
{
    const uint64_t where = in.number();
    if (!where) return nullptr;
    const size_t object = in.number();
    const size_t component = in.number();
    if (where == 1) return at(object, component);
    if (where - 2 >= m_Pack.links().size()) {
        in.fail();
        return nullptr;
    }
    const PackLink& link = m_Pack.links()[where - 2];
    // A target that is not there leaves the reference none with a warning; it does not fail the
    // pack.
    Referable* target = (*m_Targets)(link, object, component);
    if (!target)
        Log::warning(this->where() + " stays none: " + (link.pack.empty() ? m_Pack.name() : link.pack) +
                     " is closed or has no " + link.path);
    return target;
}

std::string PackReader::where() const
{
    const auto* component = dynamic_cast<const Component*>(m_Filled);
    const std::string name = component  ? component->pathText()
                             : m_Filled ? std::string(m_Filled->concreteType().name())
                                        : "?";
    return name + "." + std::string(m_Field ? m_Field->name : "?");
}

void PackReader::readEvent(ByteReader& in, void* field, const Kind& kind)
{
    // 0 leaves the event untouched. Otherwise the number is one more than that of the bindings: 3
    // brings two, and 1 empties the list.
    uint64_t count = in.number();
    if (!count) return;
    if (kind.event->absent(field)) kind.event->make(field);
    std::vector<Binding>& bindings = *kind.event->bindings(field);
    bindings.clear();
    while (--count && !in.failed()) {
        Binding binding;
        binding.target = readReference(in);
        binding.operation = in.text();
        binding.fixedObject = readReference(in);
        if (in.number()) binding.fixed = readPackValue(in);
        bindings.push_back(std::move(binding));
    }
}
