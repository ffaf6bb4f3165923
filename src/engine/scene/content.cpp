/*
 * Turns authored files, from folders or from memory, into templates, scenes and assets. `findAll`
 * matches a path to files; trees then go through `authored` and a TreeBuilder, other files through
 * the steps of their AssetKind. Templates and assets are cached by file, and a template or
 * authored asset enters the cache before its references are followed, so that files can refer to
 * each other. Problems are gathered in a list. Nothing here locks: `readAhead` uses threads, but
 * these leave the caches alone.
 */
#include "engine/scene/content.h"

#include "engine/device/files.h"
#include "engine/device/log.h"
#include "engine/object/layers.h"
#include "engine/object/world.h"
#include "engine/scene/asset_kind.h"
#include "engine/scene/suggest.h"
#include "engine/scene/tree_builder.h"

#include <atomic>
#include <filesystem>
#include <thread>

// Cuts at the last dot, unless that belongs to a folder: "a.b/c" stays whole, "x/heron.png.yaml"
// gives "x/heron.png". Without a slash `rfind` gives npos, and adding 1 wraps it to 0, the start
// of the path.
static std::string withoutEnding(const std::string& path)
{
    size_t name = path.rfind('/') + 1;
    size_t dot = path.rfind('.');
    return dot == std::string::npos || dot < name ? path : path.substr(0, dot);
}

static std::string endingOf(const std::string& path)
{
    size_t length = withoutEnding(path).size();
    return length == path.size() ? "" : path.substr(length + 1);
}

std::string Content::nameOf(const std::string& file) { return withoutEnding(file).substr(file.rfind('/') + 1); }

Content::Content(const std::vector<std::string>& folders)
{
    namespace fs = std::filesystem;
    for (const std::string& folder : folders) {
        std::error_code error;
        // With an error code the walk ends instead of throwing, so a folder that does not exist
        // just adds no files.
        for (fs::recursive_directory_iterator at(folder, error), end; at != end; at.increment(error)) {
            const bool isHidden = at->path().filename().string().starts_with('.');
            if (isHidden && at->is_directory()) at.disable_recursion_pending();
            // `insert` leaves an entry that is there already, so when two folders hold the same
            // relative path the earlier folder wins.
            if (!isHidden && at->is_regular_file())
                m_Files.insert({at->path().lexically_relative(folder).generic_string(), {folder, {}}});
        }
    }
    // The map is sorted, so files that differ only in their ending are listed in order here, and
    // `find` gives the first.
    for (const auto& [file, source] : m_Files) m_ByPath[withoutEnding(file)].push_back(file);
    if (auto layers = m_Files.find("layers.yaml"); layers != m_Files.end())
        readLayers(layers->second.folder + "/layers.yaml");
}

// Templates and problems are not taken over. Assets are shared, and their files are noted in
// `m_Shared` so that the destructor leaves them to the other one.
Content::Content(Content* other)
    : m_Files(other->m_Files), m_ByPath(other->m_ByPath), m_Authored(other->m_Authored), m_Assets(other->m_Assets),
      m_Packed(other->m_Packed), m_Origins(other->m_Origins), m_Used(other->m_Used)
{
    for (const auto& [file, assets] : m_Assets) m_Shared.insert(file);
}

Content::~Content()
{
    for (const auto& [path, root] : m_Templates)
        if (root) root->dropTemplate();
    for (const auto& [file, assets] : m_Assets)
        for (const Ref<Asset>& asset : assets)
            if (asset && !m_Shared.contains(file)) asset->destroy();
}

void Content::put(std::string path, std::string bytes)
{
    // Has to come before the file is entered below, or a new one would never get its place in
    // `m_ByPath`.
    if (!m_Files.contains(path)) m_ByPath[withoutEnding(path)].push_back(path);
    m_Files[path] = {"", std::move(bytes)};
}

std::vector<std::string> Content::files() const
{
    std::vector<std::string> files;
    for (const auto& [file, source] : m_Files) files.push_back(file);
    return files;
}

std::vector<std::string> Content::findAll(std::string_view path) const
{
    // The full name comes before the name without ending, and both before Resources/. "heron" can
    // give heron.png and heron.yaml together, while "heron.png" gives that file alone, even beside
    // heron.png.yaml.
    for (const std::string& full : {std::string(path), "Resources/" + std::string(path)}) {
        if (m_Files.contains(full)) return {full};
        if (auto found = m_ByPath.find(full); found != m_ByPath.end()) return found->second;
    }
    return {};
}

std::string Content::find(std::string_view path) const
{
    std::vector<std::string> all = findAll(path);
    return all.empty() ? "" : all.front();
}

std::string Content::suggestFile(std::string_view path) const
{
    std::vector<std::string_view> known;
    for (const auto& [name, files] : m_ByPath) known.push_back(name);
    return suggest(path, known);
}

std::optional<std::string> Content::bytes(const std::string& file) const
{
    auto found = m_Files.find(file);
    if (found == m_Files.end()) return {};
    const Source& source = found->second;
    return source.bytes ? source.bytes : readFile(source.folder + "/" + file);
}

std::shared_ptr<const AuthoredFile> Content::authored(const std::string& file)
{
    auto& read = m_Authored[file];
    if (!read) read = AuthoredFile::read(file, bytes(file).value_or(""));
    // Told on each call, since the file may have been read by `readAhead` or by the Content this
    // was copied from, which leaves nothing in this list. `complain` drops repeats.
    for (const Problem& problem : read->problems) complain(problem);
    return read;
}

void Content::complain(Problem problem)
{
    if (std::find(m_Problems.begin(), m_Problems.end(), problem) == m_Problems.end())
        m_Problems.push_back(std::move(problem));
}

void Content::logNewProblems()
{
    for (; m_Logged < m_Problems.size(); ++m_Logged) Log::error(m_Problems[m_Logged].full());
}

// ---- objects

SceneObject* Content::object(std::string_view path)
{
    for (const std::string& file : findAll(path)) {
        if (!isTree(file)) continue;
        if (auto known = m_Templates.find(file); known != m_Templates.end()) return known->second;
        std::shared_ptr<const AuthoredFile> source = authored(file);
        // An asset or a scene with roots is no template, but the next file of the same path may be
        // one.
        if (source->root.member("asset") || source->root.member("roots")) continue;
        TreeBuilder builder(*this);
        SceneObject& root = builder.add(source, nameOf(file));
        // Files may hold references to each other, so this one is known before its own are followed.
        m_Templates[file] = &root;
        m_Origins[&root] = {file, 0};
        builder.fill(!isUsed(file));
        return &root;
    }
    return nullptr;
}

SceneObject& Content::make(std::string_view path, SceneObject* parent)
{
    SceneObject* source = object(path);
    if (!source) complain({std::string(path), 0, "there is no such file"});
    logNewProblems();
    if (!source) return SceneObject::make(std::string(path), parent);
    return parent ? SceneObject::copy(*source, *parent) : SceneObject::copy(*source);
}

std::vector<SceneObject*> Content::scene(std::string_view path)
{
    std::string file = find(path);
    if (file.empty() || !isTree(file)) return {};
    // Scenes are not cached: each call builds new trees. With `roots` each item becomes a tree;
    // without it the whole file is one tree, named after the file.
    TreeBuilder builder(*this, true);
    std::shared_ptr<const AuthoredFile> source = authored(file);
    if (const Authored* roots = source->root.member("roots"))
        for (const Authored& root : roots->items) builder.add(source, root);
    else
        builder.add(source, nameOf(file));
    builder.fill();
    return builder.roots();
}

// ---- assets

const std::vector<Ref<Asset>>& Content::assets(const std::string& file)
{
    if (auto known = m_Assets.find(file); known != m_Assets.end()) return known->second;
    // The entry is made before anything is read, so a file that fails stays an empty list and is
    // not tried again. The reference stays valid when filling an authored asset loads further
    // files, because a std::map does not move its elements.
    std::vector<Ref<Asset>>& made = m_Assets[file];
    if (isTree(file)) {
        makeAuthoredAsset(file);
        return made;
    }
    const AssetKind* kind = kindOf(file);
    std::optional<std::string> source = kind ? bytes(file) : std::nullopt;
    if (!source) return made;
    try {
        SourceFile input{file, std::move(*source), {}};
        if (m_Files.contains(file + ".yaml")) input.options = authored(file + ".yaml")->root.value();
        // What `pack` makes, or the plain bytes when the kind has no such step, is kept for
        // `packed` and goes to `read` together with a share in its ownership.
        auto packed = std::make_shared<const std::string>(kind->pack ? kind->pack(input) : std::move(input.bytes));
        m_Packed[file] = packed;
        AssetKind::Finish finish = kind->read({*packed, packed});
        if (!finish) throw std::runtime_error("this is no " + kind->name);
        made = finish();
        for (size_t i = 0; i < made.size(); ++i) {
            if (made[i]->name().empty()) made[i]->setName(nameOf(file));
            m_Origins[made[i].get()] = {file, i};
        }
    } catch (const std::exception& error) {
        complain({file, 1, error.what()});
    }
    return made;
}

// asset: Material, then its fields.
void Content::makeAuthoredAsset(const std::string& file)
{
    std::shared_ptr<const AuthoredFile> source = authored(file);
    const Authored* name = source->root.member("asset");
    if (!name) return;
    const Type* type = Type::find(name->word);
    void* made = type && type->isA(Asset::type()) ? type->create() : nullptr;
    if (!made) return complain({file, name->line, "there is no asset class \"" + name->word + "\""});
    // The untyped pointer is taken as one to Referable first; going straight to Asset would skip
    // any adjustment of the address between the two.
    auto* asset = static_cast<Asset*>(static_cast<Referable*>(made));
    asset->setName(nameOf(file));
    m_Assets[file] = {Ref<Asset>(asset)}; // others may refer to it while its fields are filled
    m_Origins[asset] = {file, 0};
    TreeBuilder(*this).fillAsset(source, *asset);
    asset->loaded();
}

Asset* Content::asset(std::string_view path, const Kind& kind)
{
    // A file without assets gives an empty list and the search goes on. Of heron.png and
    // heron.yaml, both found for "heron", the field's kind decides which one serves.
    for (const std::string& file : findAll(path))
        for (const Ref<Asset>& asset : assets(file))
            if (kind.reference->accepts(*asset)) return asset.get();
    return nullptr;
}

// ---- for the packer

void Content::readAhead()
{
    std::vector<std::string> trees;
    for (const std::string& file : files())
        if (isTree(file) && !m_Authored.contains(file)) trees.push_back(file);
    // One slot for each file, so the threads write side by side without a lock. The map is filled
    // after they have ended.
    std::vector<std::shared_ptr<const AuthoredFile>> read(trees.size());
    std::atomic<size_t> next = 0;
    auto work = [&] {
        for (size_t i = next++; i < trees.size(); i = next++)
            read[i] = AuthoredFile::read(trees[i], bytes(trees[i]).value_or(""));
    };
    std::vector<std::jthread> threads;
    // Starts at 1 because this thread works too. `hardware_concurrency` may answer 0, and then
    // this thread does it all.
    for (unsigned i = 1; i < std::thread::hardware_concurrency(); ++i) threads.emplace_back(work);
    work();
    threads.clear(); // waits for them
    for (size_t i = 0; i < trees.size(); ++i) m_Authored[trees[i]] = std::move(read[i]);
}

std::optional<Content::Origin> Content::originOf(const Referable& target) const
{
    auto found = m_Origins.find(&target);
    if (found == m_Origins.end()) return {};
    return found->second;
}

const AssetKind* Content::kindOf(const std::string& file) { return AssetKind::forEnding(endingOf(file)); }

// Empty until the file has gone through `assets`, which fills `m_Packed`.
std::string Content::packed(const std::string& file) const
{
    auto found = m_Packed.find(file);
    return found == m_Packed.end() ? "" : *found->second;
}

bool Content::isOptions(const std::string& file) const
{
    return file.ends_with(".yaml") && m_Files.contains(withoutEnding(file));
}

static void collectUses(const Authored& value, const std::function<void(const std::string&)>& take)
{
    if (const Authored* use = value.member("use")) take(use->word);
    for (const Authored& item : value.items) collectUses(item, take);
    for (const auto& [key, member] : value.members) collectUses(member, take);
}

bool Content::isUsed(const std::string& file)
{
    // Worked out for all files at the first question; later ones only look it up.
    if (!m_Used) {
        m_Used.emplace();
        for (const std::string& other : files()) {
            if (!isTree(other) || bytes(other)->find("use:") == std::string::npos) continue;
            // `find` turns the path as written into the full file name, the form in which `isUsed`
            // is asked.
            collectUses(authored(other)->root, [&](const std::string& path) { m_Used->insert(find(path)); });
        }
    }
    return m_Used->contains(file);
}

int Content::lineOf(const std::string& file, const std::string& word) const
{
    const std::string text = bytes(file).value_or("");
    const size_t at = text.find(word.substr(word.rfind('/') + 1));
    return at == std::string::npos ? 1 : 1 + int(std::count(text.begin(), text.begin() + ptrdiff_t(at), '\n'));
}

// ---- keys of floors above

static std::map<std::string_view, NodeKey::Reader>& nodeKeys()
{
    // Inside a function, because static NodeKey objects of other files may be made before a global
    // map of this file would be.
    static std::map<std::string_view, NodeKey::Reader> keys;
    return keys;
}

// The key is kept as a view, so its text must outlive the map, as a literal does. A second reader
// for the same key replaces the first.
NodeKey::NodeKey(std::string_view key, Reader reader) { nodeKeys()[key] = reader; }

NodeKey::Reader NodeKey::find(std::string_view key)
{
    auto found = nodeKeys().find(key);
    return found == nodeKeys().end() ? nullptr : found->second;
}

std::vector<std::string_view> NodeKey::all()
{
    std::vector<std::string_view> all;
    for (const auto& [key, reader] : nodeKeys()) all.push_back(key);
    return all;
}
