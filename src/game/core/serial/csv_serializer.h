#pragma once
#include "engine/data/ordered_map.h"
#include "game/core/serial/csv_field_attribute.h"
#include "game/core/serial/csv_table.h"

// Lays records out as tables that spreadsheets can edit, and fills records from them.
//
//     CSVSerializer tables;                                // Hero { id (a key), name, place { x, y }, scores }
//     for (const Hero& hero : heroes) tables.Serialize(hero);
//     tables.WriteAllFiles("out/", ".csv", writeFile);     // out/Hero.csv:        id  name  place.x  place.y
//                                                          // out/Hero-scores.csv: id  item
//     CSVSerializer changed;
//     changed.SetReadFileSource("out/", ".csv", readFile);
//     changed.DeserializeUpdate(hero);                     // the record with the id that this hero has
//
// References, events and lists of lists stay out. After an error while writing, the tables hold half a record: drop
// them.
class CSVSerializer {
public:
    using CreateText = std::function<bool(const std::string& fileName, std::string_view text)>;
    using OpenText = std::function<std::optional<std::string>(const std::string& fileName)>;

    CSVSerializer() = default;
    CSVSerializer(const CSVSerializer&) = delete;
    virtual ~CSVSerializer() = default;

    template<Described T>
    void Serialize(const T& object)
    {
        serialize(typeOf(object), &object);
    }
    void WriteAllFiles(const std::string& filePrefix, const std::string& fileExt, const CreateText& create) const;

    void SetReadFileSource(std::string filePrefix, std::string fileExt, OpenText open);
    // Fields without a column keep their values. Throws when there is no record with the keys of this object.
    template<Described T>
    void DeserializeUpdate(T& object)
    {
        deserializeUpdate(typeOf(object), &object);
    }

protected:
    // The columns of a structure, keys first.
    struct Layout {
        struct Column {
            std::string name;
            const Kind* kind;
            uint32_t offset;
            bool isKey = false;
        };
        std::vector<Column> columns;
        // For a structure with private fields: another one with public fields, and how to copy from and to it.
        const Kind* standIn = nullptr;
        void (*lend)(void* standIn, const void* value) = nullptr;
        void (*take)(void* value, const void* standIn) = nullptr;
    };

    // For structures that have no description of their own.
    virtual const Layout* customLayout(const Kind&) const { return nullptr; }
    virtual bool isSingleValue(const Kind& kind) const;

private:
    struct Keys {
        CsvTable::Names names;
        CsvTable::Row texts;
    };
    // The table of a record or of a list in it, and those of the lists in its records.
    struct Node {
        explicit Node(std::string name) : name(std::move(name)) {}
        Node& child(const std::string& path);

        const std::string name; // of its file
        CsvTable table;
        OrderedMap<std::string, std::unique_ptr<Node>> children;
    };
    // Where a value is: a column of a record, or all columns whose names begin with `path`.
    template<class Row>
    struct PlaceIn {
        Node& node;
        Row& row;
        std::string path; // empty for an element of a list

        PlaceIn member(const std::string& name) const { return {node, row, joined(path, name)}; }
    };
    using Target = PlaceIn<CsvTable::Row>;
    using Source = PlaceIn<const CsvTable::Row>;
    static std::string joined(const std::string& path, const std::string& name)
    {
        return path.empty() ? name : path + '.' + name;
    }

    template<class T>
    static const Type& typeOf(const T& object)
    {
        if constexpr (std::derived_from<T, Referable>)
            return object.concreteType();
        else
            return T::type();
    }
    bool isSerializable(const Kind& kind) const;
    const Layout& layoutOf(const Type& type);
    const Layout& layoutOf(const Kind& kind);
    Node& rootOf(const Type& type);

    void serialize(const Type& type, const void* object);
    void writeStruct(const Target& to, const Layout& layout, const void* value, Keys keys, bool keysCount);
    void writeMember(const Target& to, const Kind& kind, const void* value, Keys& keys, bool isKey);
    void writeHeader(Node& node, const std::string& path, const Kind& kind, CsvTable::Names& keys, bool isKey);

    void deserializeUpdate(const Type& type, void* object);
    void readStruct(const Source& from, const Layout& layout, void* value, Keys keys, bool keysCount);
    void readMember(const Source& from, const Kind& kind, void* value, Keys& keys, bool isKey);
    void readList(Node& node, const Kind& kind, void* list, const Keys& keys);
    std::vector<const CsvTable::Row*> search(Node& node, const Keys& keys);

    std::unordered_map<const Type*, Layout> m_Layouts;
    OrderedMap<const Type*, std::unique_ptr<Node>> m_Roots;
    std::vector<const Layout*> m_HeadersUnderWay;
    std::string m_ReadPrefix, m_ReadExt;
    OpenText m_Open;
};
