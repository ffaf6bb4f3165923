#pragma once
#include "engine/scene/asset_kind.h"
#include "engine/scene/pack.h"

// What was made out of one pack. References between packs are followed while their entries are made.
class PackContents {
public:
    explicit PackContents(std::shared_ptr<const Pack> pack);
    // Destroys everything that came from here; every Ref to it reads as none.
    ~PackContents();
    PackContents(const PackContents&) = delete;
    PackContents& operator=(const PackContents&) = delete;

    // Of open packs, in order of opening.
    static std::vector<PackContents*> open();
    const std::shared_ptr<const Pack>& pack() const { return m_Pack; }

    // Decodes what takes long, on any thread.
    static std::vector<AssetKind::Finish> decodeAll(const Pack& pack);
    void take(std::vector<AssetKind::Finish> decoded) { m_Decoded = std::move(decoded); }

    const std::string& name() const { return m_Pack->name(); }
    size_t size() const { return m_Pack->entries().size(); }
    const Pack::Entry& entry(size_t number) const { return m_Pack->entries()[number]; }
    size_t findPath(std::string_view path) const; // one past the end when there is none
    // Every file of this name, without folders and ending, in order.
    std::vector<size_t> findName(std::string_view name);

    // The template's root, then all objects and components in it; or the assets of the file, the main one first. Makes
    // them when they are not there yet.
    std::vector<Referable*> parts(size_t number);
    Referable* main(size_t number);
    std::vector<SceneObject*> makeScene(size_t number); // throws when its bytes make no sense
    // The bytes made no sense somewhere.
    bool isBroken() const { return m_IsBroken; }

    // Closed while something of it is in use: freed when nobody uses it any more.
    bool isKept = false;
    bool loadsOnDemand = false;

    // Frees everything in kept packs, and in those that load on demand, that nobody outside of them holds.
    static void freeUnused();
    static void freeKept();

private:
    struct Item {
        std::unique_ptr<PackReader> reader;
        std::vector<Ref<Asset>> assets;
        bool isMade = false;
        bool isNew = false;
        bool isUsed = false;
        ptrdiff_t innerUses = 0;                                     // references that it holds to itself
        std::map<std::pair<PackContents*, size_t>, ptrdiff_t> holds; // and to other entries
    };
    void make(size_t number);
    void makeNew(size_t number);
    void free(size_t number);
    static ptrdiff_t holders(const Item& item);
    static void fillNew();
    void use(size_t number);
    Referable* follow(size_t from, const PackLink& link, size_t object, size_t component);

    std::shared_ptr<const Pack> m_Pack;
    std::vector<AssetKind::Finish> m_Decoded;
    std::unordered_map<std::string_view, size_t> m_ByPath;
    std::vector<std::pair<std::string_view, size_t>> m_ByName; // sorted, from the first question on
    std::vector<Item> m_Items;
    bool m_IsBroken = false;
    bool m_AllUsed = false;
};
