/*
 * Sorts the files of a content into packs, completes their objects and turns each pack into bytes.
 * The constructor settles who owns which file through readList() and claim(). pack() then calls
 * packOne() for each pack, where addFile() feeds a PackWriter and the writer asks back where
 * references lead; the answers fill the dependencies that checkCircles() walks at the end.
 * Problems are not thrown but gathered in the Content, so a caller looks there before it uses the
 * bytes. run() does all this for a folder, once with bundles and once as a single pack.
 */
#include "engine/scene/packer.h"

#include "engine/device/files.h"
#include "engine/scene/asset_kind.h"
#include "engine/scene/pack_writer.h"
#include "engine/text/unicode.h"

#include <filesystem>

Packer::Packer(Content& content, Mode mode) : m_Content(content), m_Mode(mode) { readList(); }

Packer::~Packer() = default;

// Takes the first eight bytes of the MD5 sum as they lie in memory, so the number may be negative.
// The line break between path and part keeps "ab" with "c" apart from "a" with "bc".
int64_t Packer::fileNumber(std::string_view projectPath, std::string_view part)
{
    const Hash128 hash = md5(std::string(projectPath) + "\n" + std::string(part));
    int64_t number;
    std::memcpy(&number, hash.bytes.data(), sizeof(number));
    return number;
}

// ---- which file goes where

void Packer::claim(const std::string& pack, const std::string& file)
{
    // Without bundles the name of the pack is ignored and every claim lands in RESOURCES. The
    // first claim wins, so a file stands in m_Packs once, however many entries name it.
    const std::string& owner = m_Mode == Mode::ALONE ? RESOURCES : pack;
    if (m_Owners.contains(file)) return;
    m_Packs[owner].push_back(file);
    m_Owners.insert({file, owner});
}

// Gives out the files in three rounds: Resources/ first, then the entries of the list, then the
// folders of EACH_FILE. As claim() keeps the first owner, the list cannot move a file out of
// Resources/.
void Packer::readList()
{
    static constexpr char LIST[] = "bundles.yaml";
    const std::vector<std::string> files = m_Content.files();
    // Makes the pack even if no file falls into it, because run() asks for its bytes and bytes()
    // throws for a pack that was not made.
    m_Packs[RESOURCES];
    for (const std::string& file : files)
        if (file.starts_with("Resources/")) claim(RESOURCES, file);
    // Without a list there are no bundles, and a file outside Resources/ gets into the pack only
    // through a reference.
    if (std::find(files.begin(), files.end(), LIST) == files.end()) return;
    std::map<std::string, std::string> fileNames;
    for (const auto& [pack, paths] : m_Content.authored(LIST)->root.members) {
        if (pack == EACH_FILE) {
            for (const Authored& folder : paths.items) m_EachFileOf.push_back(folder.word + "/");
            continue;
        }
        // fileName() turns slashes into dashes, so the packs units/heron and units-heron would
        // both be written to units-heron.pack.
        auto [known, isNew] = fileNames.insert({fileName(pack), pack});
        if (!isNew)
            m_Content.complain({LIST, paths.line, "\"" + pack + "\" and \"" + known->second + "\" give the same file"});
        for (const Authored& path : paths.items) {
            std::vector<std::string> found = m_Content.findAll(path.word);
            // Only without a direct hit is the path taken as a folder. The added slash keeps
            // units/heron from also taking in units/heron_old.png.
            if (found.empty())
                std::copy_if(files.begin(), files.end(), std::back_inserter(found),
                             [&](const std::string& file) { return file.starts_with(path.word + "/"); });
            if (found.empty()) m_Content.complain({LIST, path.line, "there is no file \"" + path.word + "\""});
            for (const std::string& file : found) claim(pack, file);
        }
    }
    // Comes after the whole list, so that an entry further down can still claim a file by name,
    // wherever EACH_FILE stands.
    for (const std::string& file : files) {
        const std::string pack = m_Owners.contains(file) || m_Content.isOptions(file) ? "" : ownPackOf(file);
        if (pack.empty()) continue;
        auto [known, isNew] = fileNames.insert({fileName(pack), pack});
        // Files that differ only in their ending share a pack, so finding the same pack again is
        // no problem; only another pack with this file name is.
        if (!isNew && known->second != pack)
            m_Content.complain({file, 1, "its pack \"" + pack + "\" and \"" + known->second + "\" give the same file"});
        claim(pack, file);
    }
}

// Empty when its folder has no packs for single files.
std::string Packer::ownPackOf(const std::string& file) const
{
    const auto isAbove = [&](const std::string& folder) { return file.starts_with(folder); };
    if (std::none_of(m_EachFileOf.begin(), m_EachFileOf.end(), isAbove)) return "";
    // Lowers the case of the folders too: Sounds/Paper.wav gives sounds/paper.
    return toLower(file.substr(0, file.rfind('.')));
}

std::string Packer::fileName(const std::string& pack)
{
    std::string name = pack;
    std::replace(name.begin(), name.end(), '/', '-');
    return name + ".pack";
}

// ---- what only the packer knows

static std::vector<std::pair<const Type& (*)(), PackStep::Complete>>& packSteps()
{
    // Built on first use, because PackStep objects can be static in other source files, and the
    // order in which those are set up is not fixed. The type is kept as a function for the same
    // reason and is first asked for in complete().
    static std::vector<std::pair<const Type& (*)(), PackStep::Complete>> steps;
    return steps;
}

PackStep::PackStep(const Type& (*type)(), Complete complete) { packSteps().emplace_back(type, complete); }

// The object itself and every record in it.
static void eachRecord(void* object, const Type& type, const std::function<void(void*, const Type&)>& visit);

// References are not followed, so an object that is merely referred to is not visited from here. A
// shared record held by two fields is visited once for each of them.
static void eachRecordIn(void* field, const Kind& kind, const std::function<void(void*, const Type&)>& visit)
{
    if (kind.shape == Shape::Record) eachRecord(field, kind.record(), visit);
    if (kind.shape == Shape::SharedRecord && kind.shared->get(field))
        eachRecord(kind.shared->get(field), kind.record(), visit);
    // Passes over lists whose elements hold no records without walking them. This leans on the
    // order of Shape: whatever stands before Record there must hold none.
    if (kind.shape != Shape::List || kind.element->shape < Shape::Record || kind.element->shape == Shape::Reference)
        return;
    for (size_t i = 0; i < kind.list->size(field); ++i) eachRecordIn(kind.list->at(field, i), *kind.element, visit);
}

static void eachRecord(void* object, const Type& type, const std::function<void(void*, const Type&)>& visit)
{
    // The object comes before its fields, so a record that a step puts into an authored field is
    // walked as well.
    visit(object, type);
    for (const Field& field : type.fields())
        if (!field.is(Field::RUN_TIME)) eachRecordIn(field.in(object), *field.kind, visit);
}

namespace {
// Copies the function that tells the pack of a file, but only refers to the Content and the set of
// missing files, so both must outlive it. What it adds to the set stays with the Packer.
class PackingOf : public Packing {
public:
    PackingOf(Content& content, const std::function<std::string(const std::string&)>& packOf, bool isAlone,
              std::set<std::string>& missing)
        : m_Content(content), m_PackOf(packOf), m_IsAlone(isAlone), m_Missing(missing)
    {
    }
    bool isAlone() const override { return m_IsAlone; }
    // The answer is also empty for a file that belongs to no pack.
    std::string bundleOf(std::string_view projectPath) const override
    {
        const std::string pack = m_PackOf(fileOf(projectPath));
        return pack == Packer::RESOURCES ? "" : pack;
    }
    bool exists(std::string_view projectPath) const override { return m_Content.has(fileOf(projectPath)); }
    // Tries the root of a tree first, then the first asset. Null alone does not make a file
    // missing: only one that the Content does not have goes into the set.
    Referable* object(std::string_view projectPath) override
    {
        const std::string file = fileOf(projectPath);
        if (SceneObject* root = Content::isTree(file) ? m_Content.object(file) : nullptr) return root;
        const std::vector<Ref<Asset>>& assets = m_Content.assets(file);
        if (!assets.empty()) return assets.front().get();
        if (!m_Content.has(file)) m_Missing.insert(file);
        return nullptr;
    }

private:
    static std::string fileOf(std::string_view projectPath)
    {
        // Cuts everything up to the first slash, whatever it says: "Assets/ui/Icon.png" gives
        // "ui/Icon.png". Without a slash, npos plus one is zero and the text stays whole.
        return std::string(projectPath.substr(projectPath.find('/') + 1));
    }

    Content& m_Content;
    const std::function<std::string(const std::string&)> m_PackOf;
    bool m_IsAlone;
    std::set<std::string>& m_Missing;
};
}

// Changes the objects in place. For each component and each record in it, all steps whose class
// fits are run, in the order in which they were registered.
void Packer::complete(const std::string& file, const std::vector<SceneObject*>& roots)
{
    // The owner that readList() settled counts first. A file that does not exist yet has none, but
    // the folders of EACH_FILE still tell which pack it would get.
    const auto packOf = [this](const std::string& file) {
        const auto owner = m_Owners.find(file);
        return owner != m_Owners.end() ? owner->second : m_Mode == Mode::ALONE ? RESOURCES : ownPackOf(file);
    };
    PackingOf packing(m_Content, packOf, m_Mode == Mode::ALONE, m_Missing);
    auto visit = [&](void* object, const Type& type) {
        for (const auto& [wanted, complete] : packSteps()) {
            if (!type.isA(wanted())) continue;
            const std::string wrong = complete(object, type, packing);
            if (!wrong.empty()) m_Content.complain({file, 1, std::string(type.name()) + ": " + wrong});
        }
    };
    for (SceneObject* root : roots)
        for (Component* component : root->getBelow<Component>())
            eachRecord(component, component->concreteType(), visit);
}

// ---- one pack

// What is known while one pack is written.
struct Packer::Job {
    std::string pack;
    std::vector<std::string> files; // in order; grows with what they refer to
    // Files of this pack, listed or drawn in by a reference.
    std::set<std::string> known;
    std::set<std::string> dependencies;
    // The file being written; whereIs is told only the target of a reference, not where it comes
    // from.
    std::string current;
};

PackedBundle Packer::packOne(const std::string& name, const std::vector<std::string>& files)
{
    Job job{name, files, {files.begin(), files.end()}, {}, {}};
    auto whereIs = [&](const Referable& target) -> std::optional<PackLink> {
        std::optional<Content::Origin> origin = m_Content.originOf(target);
        if (!origin) return {};
        PackLink link{"", projectPath(origin->file), uint32_t(origin->part)};
        auto owner = m_Owners.find(origin->file);
        // Has to come before the look at the owner: listed files are owned by this very pack,
        // which would otherwise depend on itself.
        if (job.known.contains(origin->file)) return link;
        if (owner != m_Owners.end()) {
            link.pack = owner->second;
            // The first pair of files for two packs is kept, which is enough for checkCircles() to
            // point at a place. It is noted together with the dependency, so each dependency has
            // its crossing.
            m_Crossings.insert({{name, link.pack}, {job.current, origin->file}});
            if (link.pack != RESOURCES) job.dependencies.insert(link.pack);
            return link;
        }
        // No pack names this file, so this one takes it in and the loop below reaches it later.
        // m_Owners stays as it is: another pack that refers to the file takes in a copy of its
        // own.
        job.known.insert(origin->file);
        job.files.push_back(origin->file);
        return link;
    };
    PackWriter writer(name, whereIs);
    std::map<std::pair<std::string, std::string>, std::string> names; // by name and kind
    PackedBundle bundle{.name = name, .file = fileName(name)};
    // Goes by index because addFile() can lengthen job.files through whereIs, which would break
    // iterators. The parameter keeps its length: with three listed files, those from index 3 on
    // were drawn in and are written as inner entries.
    for (size_t i = 0; i < job.files.size(); ++i) {
        job.current = job.files[i];
        const std::string kind = addFile(writer, job.current, i >= files.size());
        if (kind.empty()) continue;
        bundle.assets.push_back(projectPath(job.current));
        if (name == RESOURCES || i >= files.size()) continue; // found by path, or not at all
        // The kind is part of the key: a record and a template may share a name within a bundle,
        // but two templates may not, even from different folders.
        auto [other, isNew] = names.insert({{Content::nameOf(job.current), kind}, job.current});
        if (!isNew)
            m_Content.complain({job.current, 1,
                                "the bundle \"" + name + "\" has another " + kind + " of this name: " + other->second});
    }
    // The sums are taken over the finished bytes, before these are moved away. The dependencies
    // come out of a set, so they stand in order of name and not of discovery.
    std::string bytes = writer.finish();
    bundle.size = bytes.size();
    bundle.hash = md5(bytes);
    bundle.crc = crc32(bytes);
    bundle.dependencies.assign(job.dependencies.begin(), job.dependencies.end());
    m_Bytes[name] = std::move(bytes);
    return bundle;
}

// Answers the kind of the asset; empty when the file is none of its own.
std::string Packer::addFile(PackWriter& writer, const std::string& file, bool isInner)
{
    const std::string path = projectPath(file);
    if (Content::isTree(file)) {
        // The members tell what a tree is: "roots" makes a scene and "asset" a record; without
        // either it is a template, unless it holds options.
        std::shared_ptr<const AuthoredFile> source = m_Content.authored(file);
        if (source->root.member("roots")) {
            const std::vector<SceneObject*> roots = m_Content.scene(file);
            // The steps must fill in their fields before the writer reads them, and the roots may
            // be dropped only after that.
            complete(file, roots);
            writer.addTrees(path, PackWriter::SCENE, roots, isInner);
            for (SceneObject* root : roots) root->dropTemplate();
            return "scene";
        }
        if (source->root.member("asset")) {
            // Returns in the first round, so one asset of the file is written and its class is the
            // kind. Without assets, the file adds nothing to the pack.
            for (const Ref<Asset>& asset : m_Content.assets(file)) {
                writer.addRecord(path, *asset, isInner);
                return std::string(asset->concreteType().name());
            }
            return {};
        }
        if (m_Content.isOptions(file)) return {};
        if (SceneObject* root = m_Content.object(file)) {
            complete(file, {root});
            writer.addTrees(path, PackWriter::TEMPLATE, {root}, isInner);
        }
        return "template";
    }
    const AssetKind* kind = m_Content.kindOf(file);
    const std::vector<Ref<Asset>>& assets = m_Content.assets(file);
    // A file of a known ending that gives no assets is passed over in silence; only an unknown
    // ending is a problem.
    if (assets.empty()) {
        if (!kind) m_Content.complain({file, 1, "nobody knows what to do with a file of this ending"});
        return {};
    }
    writer.addFile(path, kind->name, m_Content.packed(file), isInner);
    return std::string(assets.front()->concreteType().name());
}

// ---- all packs

std::vector<PackedBundle> Packer::pack()
{
    std::vector<PackedBundle> bundles;
    // The map is sorted, so the packs come in order of name, whatever the order in the list.
    for (const auto& [name, files] : m_Packs) bundles.push_back(packOne(name, files));
    checkCircles(bundles);
    return bundles;
}

// Walks the dependencies depth first. The way holds the packs from the start to the current one,
// so a dependency that is already on it closes a circle. Finished packs are not walked again,
// which keeps a pack that two others need from being reported twice.
void Packer::checkCircles(const std::vector<PackedBundle>& bundles)
{
    std::map<std::string, const PackedBundle*> byName;
    for (const PackedBundle& bundle : bundles) byName[bundle.name] = &bundle;
    std::set<std::string> finished;
    std::vector<std::string> way;
    std::function<void(const std::string&)> visit = [&](const std::string& name) {
        way.push_back(name);
        // Each name has its bundle in byName: a dependency is the owner of some file, and claim()
        // makes a pack for each owner.
        for (const std::string& next : byName[name]->dependencies) {
            if (std::find(way.begin(), way.end(), next) != way.end()) {
                const auto& [from, to] = m_Crossings[{name, next}];
                const std::string target = to.substr(0, to.rfind('.'));
                std::string text = "with this reference to " + target + " the bundles need each other in a circle:";
                // Starts at the repeated pack, to leave out those that merely lead to the circle.
                // With the way a, b, c and b as next, the text names b, c, b.
                for (auto at = std::find(way.begin(), way.end(), next); at != way.end(); ++at) text += " " + *at + ",";
                m_Content.complain({from, m_Content.lineOf(from, target), text + " " + next});
            } else if (!finished.contains(next))
                visit(next);
        }
        way.pop_back();
        finished.insert(name);
    };
    for (const PackedBundle& bundle : bundles)
        if (!finished.contains(bundle.name)) visit(bundle.name);
}

// ---- the folder of packs

static std::string inQuotes(std::string_view text)
{
    // Within single quotes, YAML needs only the quote itself doubled: it's becomes 'it''s'.
    std::string all = "'";
    for (char letter : text) all += letter == '\'' ? "''" : std::string(1, letter);
    return all + "'";
}

static std::string listOf(const std::vector<std::string>& texts)
{
    std::string all = "[";
    // A size above one means that something follows the bracket, so the first text gets no comma;
    // no texts give "[]".
    for (const std::string& text : texts) all += (all.size() > 1 ? ", " : "") + inQuotes(text);
    return all + "]";
}

// The names of the members must match those in readReport(). Both lists are written even when
// empty, because they are read without asking whether they are there.
static std::string report(const std::vector<PackedBundle>& bundles)
{
    std::string text;
    for (const PackedBundle& bundle : bundles)
        text += "- name: " + inQuotes(bundle.name) + "\n  file: " + inQuotes(bundle.file) +
                "\n  size: " + std::to_string(bundle.size) + "\n  hash: " + inQuotes(bundle.hash.text()) +
                "\n  crc: " + std::to_string(bundle.crc) + "\n  dependencies: " + listOf(bundle.dependencies) +
                "\n  assets: " + listOf(bundle.assets) + "\n";
    return text;
}

std::vector<PackedBundle> Packer::readReport(const std::string& outputFolder)
{
    std::vector<PackedBundle> bundles;
    const auto report = AuthoredFile::read("report.yaml", readFile(outputFolder + "/report.yaml").value_or(""));
    for (const Authored& entry : report->root.items) {
        auto word = [&](const char* name) { return entry.member(name) ? entry.member(name)->word : ""; };
        PackedBundle bundle{.name = word("name"), .file = word("file")};
        // The zero in front turns an absent number into 0 instead of an exception and does not
        // change others: "0123" is read as 123.
        bundle.size = std::stoul("0" + word("size"));
        bundle.hash = Hash128::parse(word("hash")).value_or(Hash128());
        bundle.crc = uint32_t(std::stoul("0" + word("crc")));
        for (const Authored& name : entry.member("dependencies")->items) bundle.dependencies.push_back(name.word);
        for (const Authored& path : entry.member("assets")->items) bundle.assets.push_back(path.word);
        bundles.push_back(std::move(bundle));
    }
    return bundles;
}

// Changes when any file of the content changes, or the program that packs it.
static std::string stampOf(const std::vector<std::string>& contentFolders, const Content& content)
{
    namespace fs = std::filesystem;
    std::string all;
    // Adds path, size and time of change, not the bytes, so nothing is read. A path that is not
    // there adds no line; this happens when a file lies in only one of several folders, and a
    // deleted file changes the stamp in the same way.
    auto add = [&](const fs::path& path) {
        std::error_code error;
        const auto time = fs::last_write_time(path, error);
        if (!error)
            all += path.string() + " " + std::to_string(fs::file_size(path, error)) + " " +
                   std::to_string(time.time_since_epoch().count()) + "\n";
    };
    // On Linux this link leads to the running program, so a newly built packer packs again.
    add(fs::read_symlink("/proc/self/exe"));
    for (const std::string& folder : contentFolders)
        for (const std::string& file : content.files()) add(folder + "/" + file);
    return md5(all).text();
}

bool Packer::run(const std::vector<std::string>& contentFolders, const std::string& outputFolder,
                 std::vector<Problem>& problems)
{
    const std::string stamp = stampOf(contentFolders, Content(contentFolders));
    // An absent stamp equals no text, so the first run always packs. When nothing changed, the
    // problems are left untouched.
    if (readFile(outputFolder + "/stamp") == stamp) return true;

    Content content(contentFolders);
    content.readAhead();
    Packer packer(content);
    const std::vector<PackedBundle> bundles = packer.pack();
    problems = content.problems();
    // The second packer has a Content of its own, because complete() changes objects in place and
    // the steps get other answers here: isAlone() is true and bundleOf() is empty for every path.
    Content contentAlone(&content);
    Packer packerAlone(contentAlone, Mode::ALONE);
    if (problems.empty()) packerAlone.pack();
    if (problems.empty()) problems = contentAlone.problems();
    if (!problems.empty()) return false;

    const std::string aloneFolder = outputFolder + "/alone";
    if (!makeFolder(aloneFolder)) return false;
    // The old stamp goes before the first pack is written and the new one comes last. A run that
    // breaks off in between leaves no stamp, so the next one packs again.
    std::filesystem::remove(outputFolder + "/stamp");
    bool isWritten = writeFile(aloneFolder + "/" + fileName(RESOURCES), packerAlone.bytes(RESOURCES));
    // Unlike &&, this goes on with the other files after a failure and still remembers it.
    for (const PackedBundle& bundle : bundles)
        isWritten &= writeFile(outputFolder + "/" + bundle.file, packer.bytes(bundle.name));
    for (const char* name : PROGRAM_FILES)
        if (const std::optional<std::string> bytes = content.bytes(name))
            isWritten &= writeFile(outputFolder + "/" + name, *bytes);
    std::string missing;
    for (const std::string& file : packer.m_Missing) missing += file + "\n";
    isWritten &= writeFile(outputFolder + "/missing.txt", missing);
    // Here && matters: the stamp is written only when everything before it succeeded.
    return isWritten && writeFile(outputFolder + "/report.yaml", report(bundles)) &&
           writeFile(outputFolder + "/stamp", stamp);
}
