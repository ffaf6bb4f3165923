#pragma once
#include "engine/object/asset.h"
#include "engine/scene/authored.h"

#include <map>
#include <set>

class SceneObject;
struct AssetKind;

// The files of a content folder as people write them. The packer reads them through this; so do tests, and the game
// while it is being made. How the files are written: docs/content.md.
//
//     Content content;
//     SceneObject& panel = content.make("screens/StagePanel", &canvas);
//
// It must live as long as what is made from it: templates and assets go with it.
//
// Paths start at the folder, or at Resources/ in it, and need no ending. Further folders hold what tools have made.
class Content {
public:
    explicit Content(std::string folder = "content") : Content(std::vector{std::move(folder)}) {}
    explicit Content(const std::vector<std::string>& folders);
    // The same files with what was read of them so far, for templates of its own. The other one must live as long.
    explicit Content(Content* other);
    ~Content();
    Content(const Content&) = delete;
    Content& operator=(const Content&) = delete;

    // A file that exists in memory only, for tests.
    void put(std::string path, std::string bytes);

    // A new live copy of what a file describes; an empty object when there is no such file.
    SceneObject& make(std::string_view path, SceneObject* parent = nullptr);
    // The template itself, the same one each time; none when there is no such file.
    SceneObject* object(std::string_view path);
    // The first asset of this path that the field takes.
    Asset* asset(std::string_view path, const Kind& kind);
    // All assets of one file, the main one first.
    const std::vector<Ref<Asset>>& assets(const std::string& file);
    // New trees for a scene; empty when there is no such file.
    std::vector<SceneObject*> scene(std::string_view path);

    // What was wrong in the files that were read so far. `make` also writes it into the log.
    const std::vector<Problem>& problems() const { return m_Problems; }
    void complain(Problem problem);
    void logNewProblems();

    // ---- for the packer
    // Reads all authored files at once, on all processors.
    void readAhead();
    static bool isTree(const std::string& file) { return file.ends_with(".yaml") || file.ends_with(".json"); }
    static std::string nameOf(const std::string& file);
    // Which file something came from: the root of a template, or an asset.
    struct Origin {
        std::string file;
        size_t part = 0;
    };
    std::optional<Origin> originOf(const Referable& target) const;
    static const AssetKind* kindOf(const std::string& file);
    std::string packed(const std::string& file) const; // what its kind makes of it
    bool isOptions(const std::string& file) const;     // belongs to the file beside it
    // Some other file uses this one, so that it need not be complete by itself.
    bool isUsed(const std::string& file);
    int lineOf(const std::string& file, const std::string& word) const;
    // Paths of all files, in order.
    std::vector<std::string> files() const;
    // The one file of this path, with its ending; empty when there is none. Of several the first.
    std::string find(std::string_view path) const;
    std::vector<std::string> findAll(std::string_view path) const;
    // For messages: which file may be meant by a path that leads nowhere.
    std::string suggestFile(std::string_view path) const;
    bool has(const std::string& file) const { return m_Files.contains(file); }
    std::optional<std::string> bytes(const std::string& file) const;
    std::shared_ptr<const AuthoredFile> authored(const std::string& file);

private:
    void makeAuthoredAsset(const std::string& file);

    struct Source {
        std::string folder;
        std::optional<std::string> bytes; // of those in memory
    };
    std::map<std::string, Source> m_Files;
    std::map<std::string, std::vector<std::string>, std::less<>> m_ByPath; // without ending
    std::map<std::string, std::shared_ptr<const AuthoredFile>> m_Authored;
    std::map<std::string, SceneObject*> m_Templates;
    std::map<std::string, std::vector<Ref<Asset>>> m_Assets;
    std::map<std::string, std::shared_ptr<const std::string>> m_Packed;
    std::map<const Referable*, Origin> m_Origins;
    std::optional<std::set<std::string>> m_Used;
    std::set<std::string> m_Shared; // files whose assets belong to another one
    std::vector<Problem> m_Problems;
    size_t m_Logged = 0;
};

// Lets a floor above own a key of the nodes in authored files:
//
//     static const NodeKey s_Rect("rect", [](SceneObject& node, const Value& value) -> std::string { ... });
//
// It is called before the node's components are made and answers what is wrong with the value, or an empty text. What
// it sets must be described fields or the placement: only they are packed and copied.
class NodeKey {
public:
    using Reader = std::string (*)(SceneObject& node, const Value& value);
    NodeKey(std::string_view key, Reader reader);
    static Reader find(std::string_view key);
    static std::vector<std::string_view> all();
};

// A component that knows more about what its authors must not forget than its fields tell.
class IAuthoredCheck {
public:
    virtual ~IAuthoredCheck() = default;
    // What is wrong, or an empty text; asked once all fields of the whole file are filled.
    virtual std::string whatIsWrong() const = 0;
};

// A component with fields that nobody writes: they are worked out from the rest of the file once it is filled.
class IWorkedOut {
public:
    virtual ~IWorkedOut() = default;
    // What is wrong, or an empty text.
    virtual std::string workOut(const std::vector<SceneObject*>& roots) = 0;
};
