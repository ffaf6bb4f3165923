#pragma once
#include "engine/data/byte_stream.h"
#include "engine/object/asset.h"
#include "engine/object/scene_object.h"
#include "engine/reflect/loose_value.h"

#include <map>
#include <set>

// Where the target of a reference lies, when it is not in the same tree.
struct PackLink {
    std::string pack; // empty for the same pack
    std::string path;
    uint32_t part = 0; // of several assets in one file

    auto operator<=>(const PackLink&) const = default;
};

// Writes objects and assets by their descriptions into one pack. Only what differs from a new object of the class is
// written, so the class may still change what it says about itself.
class PackWriter {
public:
    // Asked for the root object of a template or for an asset; none when it is in no pack.
    using WhereIs = std::function<std::optional<PackLink>(const Referable& target)>;
    PackWriter(std::string name, WhereIs whereIs) : m_Name(std::move(name)), m_WhereIs(std::move(whereIs)) {}
    ~PackWriter();

    static constexpr std::string_view TEMPLATE = "template";
    static constexpr std::string_view SCENE = "scene";
    static constexpr std::string_view RECORD = "record";

    // An inner entry is only there for those that refer to it; nobody finds it by name.
    void addTrees(const std::string& path, std::string_view kind, const std::vector<SceneObject*>& roots,
                  bool isInner = false);
    void addRecord(const std::string& path, const Asset& asset, bool isInner = false);
    void addFile(const std::string& path, std::string_view kind, std::string bytes, bool isInner = false);
    std::string finish();

private:
    struct Entry {
        std::string path;
        std::string kind;
        std::string bytes;
        bool isInner;
    };
    struct Described {
        const Type* type;
        std::map<std::string_view, size_t> fields; // those that were written
        std::vector<const Field*> order;
    };

    size_t typeNumber(const Type& type);
    size_t fieldNumber(size_t type, const Field& field);
    const void* defaults(const Type& type);
    void writeFields(ByteWriter& out, const void* object, const void* standard, const Type& type);
    void write(ByteWriter& out, const void* field, const void* standard, const Kind& kind);
    void writeShared(ByteWriter& out, const void* field, const Kind& kind);
    void writeReference(ByteWriter& out, const Referable* target);
    void writeEvent(ByteWriter& out, const void* field, const Kind& kind);

    std::string m_Name;
    WhereIs m_WhereIs;
    std::vector<Entry> m_Entries;
    std::vector<Described> m_Types;
    std::map<const Type*, size_t> m_TypeNumbers;
    std::vector<PackLink> m_Links;
    std::map<PackLink, size_t> m_LinkNumbers;
    std::map<const Type*, std::unique_ptr<LooseValue>> m_Records;
    std::map<const Type*, Component*> m_Components;
    std::map<const Type*, Ref<Asset>> m_Assets;

    // Of the tree that is being written.
    std::map<const Referable*, std::pair<size_t, size_t>> m_Places;
    std::map<std::pair<const void*, const std::type_info*>, size_t> m_Shared;
};

// The form of a field in a pack: a field of another form in the program keeps its default.
std::string packForm(const Kind& kind);
void writePackValue(ByteWriter& out, const Value& value);
// Every object of the trees, parents first; the order in which packs number them.
std::vector<SceneObject*> inPackOrder(const std::vector<SceneObject*>& roots);
// Guards a pack against what happens to files: quick, and no help against an attacker.
uint64_t packSum(std::string_view bytes);

inline constexpr uint32_t PACK_MARK = 0x4b505654; // "TVPK"
inline constexpr uint32_t PACK_FORMAT = 1;
