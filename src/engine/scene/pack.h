#pragma once
#include "engine/object/scene_object.h"
#include "engine/reflect/loose_value.h"
#include "engine/scene/pack_writer.h"

// The index of a pack: what is in it, and which of its classes and fields this program knows. May be read on any
// thread.
class Pack {
public:
    struct Entry {
        std::string_view path;
        std::string_view kind;
        std::string_view bytes;
        bool isInner; // only for those that refer to it
    };
    struct Class;
    // A field as it is read. Few bytes side by side: thousands of records go through them.
    struct Slot {
        const Kind* kind = nullptr;  // none when the program has no such field, or one of another form
        const Class* part = nullptr; // of the record, or the list of them, in it
        const Field* field = nullptr;
        uint32_t offset = 0;
        bool isWhole32 = false; // the most frequent ones
    };
    struct Class {
        const Type* type = nullptr; // none when the program has no such class
        std::vector<Slot> slots;
    };

    // None for bytes that are no pack, or one of a newer format. They stay as long as somebody keeps the owner.
    static std::shared_ptr<const Pack> read(std::string_view bytes, std::shared_ptr<const void> owner);

    const std::string& name() const { return m_Name; }
    // Keeps the bytes of all entries.
    const std::shared_ptr<const void>& owner() const { return m_Owner; }
    const std::vector<Entry>& entries() const { return m_Entries; }
    const std::vector<PackLink>& links() const { return m_Links; }
    const Class* classAt(size_t number) const { return number < m_Classes.size() ? &m_Classes[number] : nullptr; }
    const Class* classOf(const Type& type) const;

private:
    std::shared_ptr<const void> m_Owner;
    std::string m_Name;
    std::vector<Class> m_Classes;
    std::unordered_map<const Type*, size_t> m_ByType;
    std::vector<PackLink> m_Links;
    std::vector<Entry> m_Entries;
};

// Finds what a link of the pack leads to; none when it is not there any more.
using PackTargets = std::function<Referable*(const PackLink& link, size_t object, size_t component)>;

// Makes the objects of one entry, or fills one asset. All objects are made before any field is filled.
class PackReader {
public:
    PackReader(const Pack& pack, const Pack::Entry& entry) : m_Pack(pack), m_In(entry.bytes) {}

    // Templates; whoever calls this drops them.
    const std::vector<SceneObject*>& makeTrees();
    Ref<Asset> makeRecord();
    // False when the bytes make no sense.
    bool fill(const PackTargets& targets);

    const std::vector<SceneObject*>& roots() const { return m_Roots; }
    // The component with the number 0 is the object itself.
    Referable* at(size_t object, size_t component) const;

private:
    struct Made {
        const Pack::Class* from;
        Referable* target; // none for a class that the program does not know
    };
    void readFields(ByteReader& all, void* object, const Pack::Class* from);
    void read(ByteReader& in, void* field, const Kind& kind, const Pack::Class* part);
    void readShared(ByteReader& in, void* field, const Kind& kind);
    Referable* readReference(ByteReader& in);
    void readEvent(ByteReader& in, void* field, const Kind& kind);
    std::string where() const;

    const Pack& m_Pack;
    ByteReader m_In;
    std::vector<SceneObject*> m_Roots;
    std::vector<SceneObject*> m_Objects;
    std::vector<size_t> m_FirstComponents; // of each object
    std::vector<Made> m_Made;
    std::unordered_map<size_t, std::pair<const Kind*, std::unique_ptr<LooseValue>>> m_Shared;
    int m_Depth = 0; // of records in records
    const PackTargets* m_Targets = nullptr;
    // What is being filled, for the log.
    const Referable* m_Filled = nullptr;
    const Field* m_Field = nullptr;
};
