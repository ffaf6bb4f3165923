#pragma once
#include "engine/crypto/digest.h"
#include "engine/object/scene_object.h"

class PackContents;

// An open bundle: assets, templates and scenes that came in one file. Everything in it is loaded; asking is cheap and
// gives the same object each time. Only one bundle of a name can be open.
//
//     BundleOpening m_Opening{"https://.../units", BundleVersion{"units", hash, crc}};
//     co_await m_Opening;
//     std::unique_ptr<Bundle> bundle = m_Opening.take();
//     Ref<SceneObject> heron = bundle->find<SceneObject>("PaperHeron");
class Bundle {
public:
    enum class Loaded {
        KEEP,    // what is in use lives on until nobody holds it and `unloadUnused` runs
        DESTROY, // everything that came from here reads as none
    };

    ~Bundle(); // closes it and keeps what is in use
    void close(Loaded loaded);
    bool isOpen() const { return m_Contents != nullptr; }
    const std::string& name() const { return m_Name; }

    // By the name of the file, without folders and ending. Derived kinds count; Referable takes anything.
    template<class T = Referable>
    Ref<T> find(std::string_view assetName) const
    {
        return Ref<T>(dynamic_cast<T*>(find(assetName, kind<T>())));
    }
    // With all that the file holds beside it, the main asset first; of a template every object and component.
    std::vector<Ref<Referable>> findWithParts(std::string_view assetName) const;
    template<class T>
    std::vector<Ref<T>> all() const
    {
        std::vector<Ref<T>> all;
        for (Referable* asset : allOf(kind<T>())) all.push_back(Ref<T>(dynamic_cast<T*>(asset)));
        return all;
    }
    // Project paths: "Assets/scenes/Hub.yaml".
    std::vector<std::string> scenePaths() const;

    // None when its name is open already.
    static std::unique_ptr<Bundle> claim(std::unique_ptr<PackContents> contents);

private:
    explicit Bundle(std::unique_ptr<PackContents> contents);
    template<class T>
    static const Type* kind()
    {
        if constexpr (Described<T>)
            return &T::type();
        else
            return nullptr;
    }
    Referable* find(std::string_view assetName, const Type* kind) const;
    std::vector<Referable*> allOf(const Type* kind) const;

    std::string m_Name;
    std::unique_ptr<PackContents> m_Contents;
};

// Under which name and content a downloaded bundle is kept on the device.
struct BundleVersion {
    std::string name;
    Hash128 hash;
    uint32_t crc = 0; // over the bytes of the file; 0 = no test
};

// A bundle that is being fetched and opened. Dropping this at any time also closes the bundle, unless it was taken.
class BundleOpening {
public:
    BundleOpening() = default;
    BundleOpening(BundleOpening&&) = default;
    BundleOpening& operator=(BundleOpening&&) = default;
    explicit BundleOpening(std::string bytes);
    // Without a version it is fetched each time. A "file:" address is read where it lies.
    explicit BundleOpening(std::string address, std::optional<BundleVersion> version);

    bool done() const;
    // Why the bytes did not arrive; empty when they did, be they a bundle or not.
    const std::string& error() const;
    size_t received() const; // bytes
    float progress() const;  // 0 to 1 of the bytes
    // Once done: none when it failed, was no bundle, or one of its name is open.
    std::unique_ptr<Bundle> take();

    // Once a frame: takes over what has arrived and works for so many seconds.
    static void poll(double seconds);

    struct State;

private:
    std::shared_ptr<State> m_State;
};

// Downloaded bundles, kept on the device.
class BundleCache {
public:
    static void clear(); // open bundles stay usable

    // For openings; any thread.
    explicit BundleCache(std::string folder) : m_Folder(std::move(folder)) {}
    static BundleCache ofDevice();
    std::optional<std::string> read(const BundleVersion& version) const;
    void remove(const BundleVersion& version) const;
    void store(const BundleVersion& version, std::string_view bytes) const;

private:
    std::string fileOf(const BundleVersion& version) const;
    std::string m_Folder;
};
