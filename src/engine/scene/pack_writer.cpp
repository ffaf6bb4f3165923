/*
 * Turns object trees, assets and ready-made files into the bytes of one pack. While entries are
 * added, the classes, fields and links in them get their numbers, so finish() has to come after
 * the last entry to write those tables complete. writeFields() and write() call each other down
 * through nested records and lists, and leave out fields whose bytes equal those of a standard
 * object. The numbers of objects and shared records count within one entry and begin anew with the
 * next tree or record.
 */
#include "engine/scene/pack_writer.h"

#include "engine/reflect/fill.h"

// A pack: mark, format, sum over the rest; name; classes with the names and forms of their fields; links to other
// files; entries with path, kind and bytes.

std::string packForm(const Kind& kind)
{
    switch (kind.shape) {
    case Shape::Bool: return "b";
    case Shape::Int: return "i";
    case Shape::Float: return kind.size == sizeof(float) ? "f" : "d";
    case Shape::Text: return "t";
    case Shape::OptionalText: return "o";
    case Shape::Enum: return "e";
    case Shape::Record: return "{" + std::string(kind.record().name());
    case Shape::SharedRecord: return "&" + std::string(kind.record().name());
    case Shape::Reference: return "r";
    case Shape::List: return "[" + packForm(*kind.element);
    case Shape::Event: return "!";
    case Shape::Special: return kind.special->isFloats ? "s" + std::to_string(kind.size) : "v";
    case Shape::Opaque: return "?";
    }
    return "?";
}

void writePackValue(ByteWriter& out, const Value& value)
{
    // The index says which alternative follows, so at most one of the branches below writes
    // something. Changing the order of the alternatives in Value would change the meaning of packs
    // that exist.
    out.number(value.data.index());
    if (auto flag = value.as<bool>()) out.number(*flag);
    if (auto whole = value.as<int64_t>()) out.whole(*whole);
    if (auto real = value.as<double>()) out.plain(*real);
    if (auto text = value.as<std::string>()) out.text(*text);
    if (auto list = value.as<Value::List>()) {
        out.number(list->size());
        for (const Value& item : *list) writePackValue(out, item);
    }
    if (auto map = value.as<Value::Map>()) {
        out.number(map->size());
        for (const auto& [key, item] : *map) {
            out.text(key);
            writePackValue(out, item);
        }
    }
}

static void collect(SceneObject& object, std::vector<SceneObject*>& all)
{
    all.push_back(&object);
    for (size_t i = 0; i < object.childCount(); ++i) collect(*object.child(i), all);
}

// Parents come before their children, depth first: A with the children B and D, and C below B,
// gives A, B, C, D. The place in this list is the object's number in references, so addTrees() and
// writeReference() have to use the same order.
std::vector<SceneObject*> inPackOrder(const std::vector<SceneObject*>& roots)
{
    std::vector<SceneObject*> all;
    for (SceneObject* root : roots) collect(*root, all);
    return all;
}

// Both halves of the product, so that every bit counts.
static uint64_t mixed(uint64_t a, uint64_t b)
{
    const unsigned __int128 product = static_cast<unsigned __int128>(a) * b;
    return uint64_t(product) ^ uint64_t(product >> 64);
}

uint64_t packSum(std::string_view bytes)
{
    constexpr uint64_t FACTOR = 0x9e3779b97f4a7c15;
    constexpr size_t BLOCK = 64;
    auto add = [](std::array<uint64_t, 4>& sums, const char* block) {
        std::array<uint64_t, 8> words;
        std::memcpy(words.data(), block, BLOCK);
        // Four sums side by side, so that the processor need not wait for one product after the other.
        sums[0] = mixed(words[0] ^ FACTOR, words[1] ^ sums[0]);
        sums[1] = mixed(words[2] ^ FACTOR, words[3] ^ sums[1]);
        sums[2] = mixed(words[4] ^ FACTOR, words[5] ^ sums[2]);
        sums[3] = mixed(words[6] ^ FACTOR, words[7] ^ sums[3]);
    };
    // The length goes into the start, because the rest is padded with zeros: without it, bytes
    // that differ just by zeros at their end could give the same sum.
    std::array<uint64_t, 4> sums{1, 2, 3, bytes.size()};
    size_t at = 0;
    for (; at + BLOCK <= bytes.size(); at += BLOCK) add(sums, bytes.data() + at);
    char rest[BLOCK] = {};
    std::memcpy(rest, bytes.data() + at, bytes.size() - at);
    // Added even when nothing is left over: 130 bytes make two blocks and a rest of 2, 64 bytes
    // make one block and a rest of zeros.
    add(sums, rest);
    return mixed(sums[0] ^ FACTOR, sums[1]) ^ mixed(sums[2] ^ FACTOR, sums[3]);
}

PackWriter::~PackWriter()
{
    // The components from defaults() sit on templates that belong to nobody else, so they are
    // dropped here.
    for (const auto& [type, component] : m_Components) component->object().dropTemplate();
}

size_t PackWriter::typeNumber(const Type& type)
{
    // The present size is the next free number and is stored only if the type is new. Numbers thus
    // run from 0 in order of first use and match the places in m_Types. That list may move when it
    // grows, so callers keep the number and no reference.
    auto [known, isNew] = m_TypeNumbers.insert({&type, m_Types.size()});
    if (isNew) m_Types.push_back({&type, {}, {}});
    return known->second;
}

size_t PackWriter::fieldNumber(size_t type, const Field& field)
{
    Described& described = m_Types[type];
    auto [known, isNew] = described.fields.insert({field.name, described.order.size()});
    // Just fields that are written somewhere get here, so the table of a class in the pack can be
    // shorter than the class.
    if (isNew) described.order.push_back(&field);
    return known->second;
}

// ---- entries

void PackWriter::addFile(const std::string& path, std::string_view kind, std::string bytes, bool isInner)
{
    m_Entries.push_back({path, std::string(kind), std::move(bytes), isInner});
}

void PackWriter::addTrees(const std::string& path, std::string_view kind, const std::vector<SceneObject*>& roots,
                          bool isInner)
{
    const std::vector<SceneObject*> objects = inPackOrder(roots);
    m_Places.clear();
    m_Shared.clear();
    ByteWriter out;
    out.number(objects.size());
    for (size_t i = 0; i < objects.size(); ++i) {
        SceneObject& object = *objects[i];
        m_Places[&object] = {i, 0};
        // A parent stands before its children; 0 for a root.
        auto parent = m_Places.find(object.parent());
        // The place plus one: a child of the first object writes 1. A parent outside of these
        // trees is not in m_Places, so its child becomes a root.
        out.number(parent == m_Places.end() ? 0 : parent->second.first + 1);
        out.text(object.name());
        out.text(object.tag());
        // The lowest bit is the switch: layer 3 and on gives 7. The type number of a component
        // below shares its number with isEnabled() in the same way.
        out.number(uint64_t(object.layer()) << 1 | object.isOn());
        out.plain(object.local());
        const std::vector<Component*> components = object.components();
        out.number(components.size());
        for (size_t place = 0; place < components.size(); ++place) {
            m_Places[components[place]] = {i, place + 1};
            out.number(typeNumber(components[place]->concreteType()) << 1 | components[place]->isEnabled());
        }
    }
    // A second pass, because a field may refer to an object further down, and m_Places must know
    // all of them by then. Otherwise such a reference would be taken for one to another file.
    for (SceneObject* object : objects)
        for (Component* component : object->components()) {
            const Type& type = component->concreteType();
            writeFields(out, component, defaults(type), type);
        }
    addFile(path, kind, std::move(out.bytes), isInner);
}

void PackWriter::addRecord(const std::string& path, const Asset& asset, bool isInner)
{
    // The asset has the place 0, 0, so a reference to itself needs no link.
    m_Places = {{&asset, {0, 0}}};
    m_Shared.clear();
    ByteWriter out;
    out.number(typeNumber(asset.concreteType()));
    writeFields(out, &asset, defaults(asset.concreteType()), asset.concreteType());
    addFile(path, RECORD, std::move(out.bytes), isInner);
}

std::string PackWriter::finish()
{
    ByteWriter out;
    out.text(m_Name);
    out.number(m_Types.size());
    for (const Described& described : m_Types) {
        out.text(described.type->name());
        out.number(described.order.size());
        for (const Field* field : described.order) {
            out.text(field->name);
            out.text(packForm(*field->kind));
        }
    }
    out.number(m_Links.size());
    for (const PackLink& link : m_Links) {
        out.text(link.pack);
        out.text(link.path);
        out.number(link.part);
    }
    out.number(m_Entries.size());
    for (const Entry& entry : m_Entries) {
        out.text(entry.path);
        out.text(entry.kind);
        out.number(entry.isInner);
        out.text(entry.bytes);
    }
    // The head is made last, as its sum needs the finished rest. The sum covers the name and all
    // tables, but not the mark and the format.
    ByteWriter head;
    head.plain(PACK_MARK);
    head.plain(PACK_FORMAT);
    head.plain(packSum(out.bytes));
    return head.bytes + out.bytes;
}

// ---- fields

// A new object of the class, to compare with.
const void* PackWriter::defaults(const Type& type)
{
    if (type.isA(Component::type())) {
        Component*& component = m_Components[&type];
        // A component needs an object to live on, so it gets a template of its own. It is made
        // once per type and serves all later comparisons.
        if (!component) component = &SceneObject::makeTemplate("").add(type);
        return component;
    }
    if (type.isA(Asset::type())) {
        Ref<Asset>& asset = m_Assets[&type];
        if (!asset) asset = Ref<Asset>(static_cast<Asset*>(static_cast<Referable*>(type.create())));
        return asset.get();
    }
    auto& record = m_Records[&type];
    if (!record) record = std::make_unique<LooseValue>(type.kind());
    return record->data();
}

static bool isOpaque(const Kind& kind)
{
    return kind.shape == Shape::List ? isOpaque(*kind.element) : kind.shape == Shape::Opaque;
}

void PackWriter::writeFields(ByteWriter& out, const void* object, const void* standard, const Type& type)
{
    const size_t number = typeNumber(type);
    // The count stands in front but is known last, so the fields are collected here first.
    ByteWriter fields;
    size_t count = 0;
    for (const Field& field : type.fields()) {
        if (field.is(Field::RUN_TIME) || isOpaque(*field.kind)) continue;
        ByteWriter value, usual;
        const size_t shared = m_Shared.size();
        write(value, field.in(object), field.in(standard), *field.kind);
        // If the value brought in a new shared record, the standard is not written: usual stays
        // empty and the field counts as changed. Otherwise both are written by the same code and
        // compared byte by byte.
        if (m_Shared.size() == shared) write(usual, field.in(standard), field.in(standard), *field.kind);
        if (value.bytes == usual.bytes) continue;
        ++count;
        fields.number(fieldNumber(number, field));
        fields.text(value.bytes);
    }
    out.number(count);
    out.bytes += fields.bytes;
}

void PackWriter::write(ByteWriter& out, const void* field, const void* standard, const Kind& kind)
{
    switch (kind.shape) {
    case Shape::Bool: return out.number(*static_cast<const bool*>(field));
    case Shape::Int:
    case Shape::Enum: return out.whole(loadWhole(field, kind));
    case Shape::Float: return out.raw(field, kind.size);
    case Shape::Text: return out.text(*static_cast<const std::string*>(field));
    case Shape::OptionalText: {
        const auto& text = *static_cast<const std::optional<std::string>*>(field);
        // The flag keeps an absent text apart from an empty one.
        out.number(text.has_value());
        if (text) out.text(*text);
        return;
    }
    case Shape::Record: return writeFields(out, field, standard, kind.record());
    case Shape::SharedRecord: return writeShared(out, field, kind);
    case Shape::Reference: return writeReference(out, kind.reference->get(field));
    case Shape::Event: return writeEvent(out, field, kind);
    case Shape::Special:
        if (kind.special->isFloats) return out.raw(field, kind.size);
        return writePackValue(out, kind.special->write(field));
    case Shape::List: {
        const size_t size = kind.list->size(field);
        out.number(size);
        // The places of a list that cannot grow keep what the class put there; those of others begin anew.
        for (size_t i = 0; i < size; ++i) {
            const Kind& element = *kind.element;
            const void* usual = nullptr;
            // In a fixed list of three records where the second differs from the class's standard,
            // the first and third write a count of 0 fields. A record in a list that can grow is
            // compared with a new record of its own class instead. Either way it gets a standard,
            // which writeFields() needs.
            if (kind.list->isFixed && standard)
                usual = kind.list->at(const_cast<void*>(standard), i);
            else if (element.shape == Shape::Record)
                usual = defaults(element.record());
            write(out, kind.list->at(const_cast<void*>(field), i), usual, element);
        }
        return;
    }
    case Shape::Opaque: return;
    }
}

// 0 for none, odd numbers for a new record, even ones for a record that was written before.
void PackWriter::writeShared(ByteWriter& out, const void* field, const Kind& kind)
{
    const void* record = kind.shared->get(field);
    if (!record) return out.number(0);
    // The first record writes 1 and, when met again, 2; the second one 3 and then 4. It is entered
    // before its fields are written, so a record that leads back to itself ends with an even
    // number instead of an endless recursion. The kind is part of the key, so one address under
    // two kinds counts as two records.
    auto [known, isNew] = m_Shared.insert({{record, kind.id}, m_Shared.size()});
    out.number(2 * known->second + (isNew ? 1 : 2));
    if (isNew) writeFields(out, record, defaults(kind.record()), kind.record());
}

// 0 for none, 1 for this tree, else a link; then object and component.
void PackWriter::writeReference(ByteWriter& out, const Referable* target)
{
    if (!target) return out.number(0);
    auto put = [&](size_t where, std::pair<size_t, size_t> place) {
        out.number(where);
        out.number(place.first);
        out.number(place.second);
    };
    if (auto own = m_Places.find(target); own != m_Places.end()) return put(1, own->second);

    const Referable* whole = target;
    std::pair<size_t, size_t> place{0, 0};
    const auto* component = dynamic_cast<const Component*>(target);
    const auto* object = component ? &component->object() : dynamic_cast<const SceneObject*>(target);
    if (object) {
        SceneObject& root = const_cast<SceneObject*>(object)->root();
        const std::vector<SceneObject*> objects = inPackOrder({&root});
        // The target lies in another file, so its place is counted in the whole tree from its
        // root. The second component of the third object gets 2, 2, as component 0 stands for the
        // object itself.
        place.first = size_t(std::find(objects.begin(), objects.end(), object) - objects.begin());
        const std::vector<Component*> components = object->components();
        if (component)
            place.second = size_t(std::find(components.begin(), components.end(), component) - components.begin()) + 1;
        whole = &root;
    }
    std::optional<PackLink> link = m_WhereIs(*whole);
    // A target whose file is not known is written like an empty reference.
    if (!link) return out.number(0);
    auto [known, isNew] = m_LinkNumbers.insert({*link, m_Links.size()});
    if (isNew) m_Links.push_back(*link);
    // 0 and 1 are taken, so the first link is written as 2. Equal links share one number and one
    // row in the table.
    put(known->second + 2, place);
}

// 0 for an absent event, else one more than there are calls.
void PackWriter::writeEvent(ByteWriter& out, const void* field, const Kind& kind)
{
    const std::vector<Binding>* bindings = kind.event->bindings(const_cast<void*>(field));
    if (!bindings) return out.number(0);
    // An event without calls writes 1 and one with two calls 3, so an empty event stays different
    // from an absent one.
    out.number(bindings->size() + 1);
    for (const Binding& binding : *bindings) {
        writeReference(out, binding.target.target());
        out.text(binding.operation);
        writeReference(out, binding.fixedObject.target());
        out.number(binding.fixed.has_value());
        if (binding.fixed) writePackValue(out, *binding.fixed);
    }
}
