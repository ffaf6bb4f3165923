/*
 * Stores described records as linked tables: one for each root type and one for each list in it,
 * whose rows repeat the keys of the records around them. serialize adds rows to a tree of nodes,
 * and WriteAllFiles then writes one file for each node. For reading, SetReadFileSource comes
 * first; deserializeUpdate finds the row by the keys already in the object and fills in the rest,
 * loading tables as they are needed. Reading mirrors writing step by step, and both share the
 * layouts and the nodes, so columns and file names agree.
 */
#include "game/core/serial/csv_serializer.h"

#include "engine/data/date.h"
#include "engine/reflect/loose_value.h"
#include "engine/text/format.h"

#include <stdexcept>

// ---- what lies in which column

// An element of a list has no name of its own.
static std::string columnOf(const std::string& path) { return path.empty() ? "item" : path; }

bool CSVSerializer::isSingleValue(const Kind& kind) const
{
    switch (kind.shape) {
    case Shape::Bool:
    case Shape::Int:
    case Shape::Float:
    case Shape::Text:
    case Shape::OptionalText:
    case Shape::Enum: return true;
    default: return kind == kindOf<Date>();
    }
}

bool CSVSerializer::isSerializable(const Kind& kind) const
{
    if (isSingleValue(kind) || customLayout(kind)) return true;
    // A list directly in a list is refused, but a list of records that hold lists is fine. Records
    // are not searched any deeper here, so one that holds a list of its own kind causes no endless
    // recursion.
    if (kind.shape == Shape::List) return kind.element->shape != Shape::List && isSerializable(*kind.element);
    return (kind.shape == Shape::Record || kind.shape == Shape::SharedRecord) && kind.assign && kind.construct;
}

const CSVSerializer::Layout& CSVSerializer::layoutOf(const Type& type)
{
    const auto [layout, isNew] = m_Layouts.try_emplace(&type);
    if (!isNew) return layout->second;
    std::vector<Layout::Column>& columns = layout->second.columns;
    for (const Field& field : type.fields()) {
        if (field.is(Field::RUN_TIME) || !isSerializable(*field.kind)) continue;
        const CSVFieldAttribute* attribute = CSVFieldAttribute::of(type, field.name);
        const std::string_view name = attribute && !attribute->FieldName.empty() ? attribute->FieldName : field.name;
        columns.push_back({std::string(name), field.kind, field.offset, attribute && attribute->isKey});
    }
    // Keys must come first, since they are gathered while the columns are handled in order. If a
    // list stood before the key, its rows would be written and searched without that key.
    std::stable_partition(columns.begin(), columns.end(), [](const Layout::Column& column) { return column.isKey; });
    return layout->second;
}

const CSVSerializer::Layout& CSVSerializer::layoutOf(const Kind& kind)
{
    const Layout* custom = customLayout(kind);
    return custom ? *custom : layoutOf(kind.record());
}

CSVSerializer::Node& CSVSerializer::Node::child(const std::string& path)
{
    if (std::unique_ptr<Node>* present = children.find(path)) return **present;
    // In a node named Stage, the path "drop.items" gives the name "Stage-drop-items", which also
    // becomes the file name.
    std::string dashed = path;
    std::replace(dashed.begin(), dashed.end(), '.', '-');
    // Nodes are held by pointer, so references kept further up in the recursion stay valid when
    // more are added.
    children.add(path, std::make_unique<Node>(name + '-' + dashed));
    return *children.values().back();
}

CSVSerializer::Node& CSVSerializer::rootOf(const Type& type)
{
    if (std::unique_ptr<Node>* present = m_Roots.find(&type)) return **present;
    m_Roots.add(&type, std::make_unique<Node>(std::string(type.name())));
    return *m_Roots.values().back();
}

// ---- writing

void CSVSerializer::serialize(const Type& type, const void* object)
{
    Node& root = rootOf(type);
    writeStruct({root, root.table.newWriteRecord(), ""}, layoutOf(type), object, {}, true);
}

// The keys of a record lead to the lists in it. Those of a record inside a record are nothing but columns.
void CSVSerializer::writeStruct(const Target& to, const Layout& layout, const void* value, Keys keys, bool keysCount)
{
    std::optional<LooseValue> parts;
    if (layout.standIn) {
        layout.lend(parts.emplace(*layout.standIn).data(), value);
        value = parts->data();
    }
    for (const Layout::Column& column : layout.columns) {
        const void* part = static_cast<const char*>(value) + column.offset;
        writeMember(to.member(column.name), *column.kind, part, keys, keysCount && column.isKey);
    }
}

void CSVSerializer::writeMember(const Target& to, const Kind& kind, const void* value, Keys& keys, bool isKey)
{
    if (isSingleValue(kind)) {
        const std::string text = CsvTable::ToCsvFieldStr(value, kind);
        to.node.table.WriteField(to.row, columnOf(to.path), text);
        if (!isKey) return;
        keys.names.push_back(to.path);
        keys.texts.push_back(text);
    } else if (kind.shape == Shape::List) {
        Node& child = to.node.child(to.path);
        const size_t size = kind.list->size(value);
        for (size_t place = 0; place < size; ++place) {
            CsvTable::Row& element = child.table.newWriteRecord();
            // The row starts with the keys of the records around it, by which readList finds it
            // again. If stage 3 holds drop 7 and both numbers are keys, a list inside that drop
            // gets rows that begin with 3 and 7.
            child.table.WriteKeyFieldStr(element, keys.names, keys.texts);
            // The empty path gives a single value the column "item". It also makes writeStruct
            // count the keys of a record element, for the lists inside it.
            writeMember({child, element, ""}, *kind.element, kind.list->at(const_cast<void*>(value), place), keys,
                        false);
        }
        // Without these headers the table might have no key columns, and a search in it would fail
        // instead of finding an empty list.
        if (size == 0) writeHeader(to.node, to.path, kind, keys.names, false);
    } else {
        if (kind.shape == Shape::SharedRecord) value = kind.shared->get(value);
        if (!value) throw std::invalid_argument("a record without its part " + to.path);
        writeStruct(to, layoutOf(kind), value, keys, to.path.empty());
    }
}

// The columns that records would have, for a list without any.
void CSVSerializer::writeHeader(Node& node, const std::string& path, const Kind& kind, CsvTable::Names& keys,
                                bool isKey)
{
    if (isSingleValue(kind)) {
        node.table.WriteHeaderField(columnOf(path));
        if (isKey) keys.push_back(path);
    } else if (kind.shape == Shape::List) {
        Node& child = node.child(path);
        // Headers are already there if an earlier record had elements in this list.
        if (!child.table.fieldHeaders().empty()) return;
        child.table.WriteKeyFieldHeader(keys);
        writeHeader(child, "", *kind.element, keys, false);
    } else {
        const Layout& layout = layoutOf(kind);
        // A record may hold a list of its own kind.
        if (std::count(m_HeadersUnderWay.begin(), m_HeadersUnderWay.end(), &layout)) return;
        // Only layouts further up in the recursion are listed, so two lists of the same kind side
        // by side both get their headers.
        m_HeadersUnderWay.push_back(&layout);
        CsvTable::Names own = keys;
        for (const Layout::Column& column : layout.columns)
            writeHeader(node, joined(path, column.name), *column.kind, own, path.empty() && column.isKey);
        m_HeadersUnderWay.pop_back();
    }
}

void CSVSerializer::WriteAllFiles(const std::string& filePrefix, const std::string& fileExt,
                                  const CreateText& create) const
{
    const std::function<void(const Node&)> writeTree = [&](const Node& node) {
        const std::string fileName = filePrefix + node.name + fileExt;
        // A failure ends the whole run, and files written before it remain.
        if (!create(fileName, node.table.WriteFile())) throw std::runtime_error("cannot write " + fileName);
        for (const std::unique_ptr<Node>& child : node.children.values()) writeTree(*child);
    };
    for (const std::unique_ptr<Node>& root : m_Roots.values()) writeTree(*root);
}

// ---- reading

void CSVSerializer::SetReadFileSource(std::string filePrefix, std::string fileExt, OpenText open)
{
    // Tables that are already filled stay as they are; the new source counts for those not loaded
    // yet.
    m_ReadPrefix = std::move(filePrefix);
    m_ReadExt = std::move(fileExt);
    m_Open = std::move(open);
}

std::vector<const CsvTable::Row*> CSVSerializer::search(Node& node, const Keys& keys)
{
    // A table is loaded at its first search. One that serialize has filled is searched in memory,
    // without opening a file. If opening fails, the table stays unread and the next search tries
    // again.
    if (!node.table.hasWrittenOrRead()) {
        const std::string fileName = m_ReadPrefix + node.name + m_ReadExt;
        const std::optional<std::string> text = m_Open(fileName);
        if (!text) throw std::runtime_error("cannot read " + fileName);
        node.table.ReadFile(*text);
    }
    try {
        return node.table.SearchAllRecords(keys.names, keys.texts);
    } catch (const std::exception&) {
        // The original exception stays nested inside, so the exact cause is not lost.
        std::throw_with_nested(std::out_of_range(format("key field(s) missing in {0}.csv", m_ReadPrefix + node.name)));
    }
}

static std::string listed(const CsvTable::Row& texts)
{
    std::string list;
    for (const CsvTable::Cell& text : texts) list.append(list.empty() ? "" : ",").append(text.value_or(""));
    return list;
}

void CSVSerializer::deserializeUpdate(const Type& type, void* object)
{
    if (!m_Open) throw std::logic_error("call SetReadFileSource before call");
    Node& root = rootOf(type);
    const Layout& layout = layoutOf(type);
    Keys keys;
    // The caller must have set the key fields. They become text by the same conversion as in
    // writing, so that equal values give equal cells.
    for (const Layout::Column& column : layout.columns) {
        if (!column.isKey) continue;
        keys.names.push_back(column.name);
        keys.texts.push_back(CsvTable::ToCsvFieldStr(static_cast<char*>(object) + column.offset, *column.kind));
    }

    const std::vector<const CsvTable::Row*> found = search(root, keys);
    if (found.empty()) {
        const std::string names = listed(CsvTable::Row(keys.names.begin(), keys.names.end()));
        throw std::out_of_range(format("record not found in {0}.csv key fields [{1}], value [{2}]",
                                       m_ReadPrefix + root.name, names, listed(keys.texts)));
    }
    // If several rows share the keys, the first one counts. The keys start empty here because
    // readStruct gathers them again from the row. Values go straight into the object, so an
    // exception in a later column leaves earlier ones already changed.
    readStruct({root, *found.front(), ""}, layout, object, {}, true);
}

void CSVSerializer::readStruct(const Source& from, const Layout& layout, void* value, Keys keys, bool keysCount)
{
    std::optional<LooseValue> parts;
    if (layout.standIn) layout.lend(parts.emplace(*layout.standIn).data(), value);
    char* at = static_cast<char*>(parts ? parts->data() : value);
    for (const Layout::Column& column : layout.columns)
        readMember(from.member(column.name), *column.kind, at + column.offset, keys, keysCount && column.isKey);
    if (parts) layout.take(value, parts->data());
}

void CSVSerializer::readMember(const Source& from, const Kind& kind, void* value, Keys& keys, bool isKey)
{
    if (isSingleValue(kind)) {
        CsvTable::Cell text;
        // Without such a column the value stays as it was.
        if (!from.node.table.ReadField(from.row, columnOf(from.path), text)) return;
        CsvTable::ParseCsvFieldStr(text, kind, value);
        if (!isKey) return;
        keys.names.push_back(from.path);
        keys.texts.push_back(text);
        return;
    }

    // Only a whole new value takes the place of the old one.
    LooseValue made(kind);
    // Each part is read into the new value, so an exception on the way leaves the old list or
    // record untouched.
    if (kind.shape == Shape::List) {
        readList(from.node.child(from.path), kind, made.data(), keys);
    } else {
        // A shared record needs an object to read into, which make creates and ties to the new
        // pointer.
        void* record = kind.shape == Shape::SharedRecord ? kind.shared->make(made.data()) : made.data();
        if (!record) throw std::invalid_argument("nothing can be made for the part " + from.path);
        readStruct(from, layoutOf(kind), record, keys, from.path.empty());
    }
    kind.assign(value, made.data());
}

void CSVSerializer::readList(Node& node, const Kind& kind, void* list, const Keys& keys)
{
    const std::vector<const CsvTable::Row*> rows = search(node, keys);
    size_t size = rows.size();
    // A list that cannot be resized keeps its length: of five rows, an array of three takes the
    // first three, and with two rows its last element is not read.
    if (!kind.list->resize(list, size)) size = std::min(size, kind.list->size(list));
    // readMember wants keys that it may extend. Elements are read with isKey false, so they add
    // nothing to this copy, and each row starts from the same keys.
    Keys own = keys;
    for (size_t place = 0; place < size; ++place)
        readMember({node, *rows[place], ""}, *kind.element, kind.list->at(list, place), own, false);
}
