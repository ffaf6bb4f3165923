#pragma once
#include "engine/crypto/digest.h"
#include "engine/scene/content.h"

class PackWriter;

// What came out for one pack; tables of bundles are written from this.
struct PackedBundle {
    std::string name;
    std::string file; // below the output folder
    size_t size = 0;
    Hash128 hash; // MD5 of the file
    uint32_t crc = 0;
    std::vector<std::string> dependencies; // bundles that must be open before
    std::vector<std::string> assets;       // project paths, in order
};

// What a `PackStep` may ask.
class Packing {
public:
    virtual ~Packing() = default;
    // Everything lies in the one pack that comes with the program, and no bundle will be there.
    virtual bool isAlone() const = 0;
    // The bundle in which a file lies or will lie, by its project path; empty for the pack that comes with the program.
    virtual std::string bundleOf(std::string_view projectPath) const = 0;
    virtual bool exists(std::string_view projectPath) const = 0;
    // What the file holds: a template's root, or the main asset. None for scenes, and when there is no such file; then
    // it goes into the list of what is still to be made.
    virtual Referable* object(std::string_view projectPath) = 0;
};

// Lets a class complete its authored fields with what only the packer knows, such as the bundle of a path:
//
//     static const PackStep s_Complete(&AssetPath::type, [](void* record, const Type& type, Packing& packing) ->
//     std::string { ... });
//
// Runs for every component and record of the class or a derived one, and answers what is wrong or an empty text.
class PackStep {
public:
    using Complete = std::string (*)(void* object, const Type& type, Packing& packing);
    PackStep(const Type& (*type)(), Complete complete);
};

// Turns content into packs. content/bundles.yaml says which files go into which bundle:
//
//     staticdata: [tables]
//     units/heron: [units/heron, sounds/paper]
//     each file: [pictures]      # pictures/units/Heron.png goes into the bundle pictures/units/heron
//
// What lies in Resources/, and what the list names under `Resources`, goes into the pack that comes with the program.
// Files that no pack names go wherever something refers to them. The same input gives the same bytes.
class Packer {
public:
    static constexpr char RESOURCES[] = "Resources";
    static constexpr char EACH_FILE[] = "each file";

    enum class Mode {
        BUNDLES, // as the list says
        ALONE,   // everything in the pack that comes with the program, for runs without bundles
    };
    explicit Packer(Content& content, Mode mode = Mode::BUNDLES);
    ~Packer();

    // All packs; problems of the content tell what is wrong, and then nothing here is any good.
    std::vector<PackedBundle> pack();
    // The bytes of a pack that was made.
    const std::string& bytes(const std::string& name) const { return m_Bytes.at(name); }
    // Takes the steps of packing for objects of this file, which can then be used without a pack.
    void complete(const std::string& file, const std::vector<SceneObject*>& roots);

    // Writes all packs, the program's files and a report into a folder, and into `alone/` the pack for runs without
    // bundles, unless nothing changed since the last time. False when there are problems; then the folder stays as it
    // was. `missing.txt` names the files that records speak of and nobody has made yet.
    static bool run(const std::vector<std::string>& contentFolders, const std::string& outputFolder,
                    std::vector<Problem>& problems);
    // The report of the last run.
    static std::vector<PackedBundle> readReport(const std::string& outputFolder);

    // "Assets/Resources/ui/Icon.png" for Resources/ui/Icon.png.
    static std::string projectPath(const std::string& file) { return "Assets/" + file; }
    // The same for ever; a part is one of several assets in a file.
    static int64_t fileNumber(std::string_view projectPath, std::string_view part = {});

private:
    struct Job;
    void readList();
    void claim(const std::string& pack, const std::string& file);
    std::string ownPackOf(const std::string& file) const;
    static std::string fileName(const std::string& pack);
    PackedBundle packOne(const std::string& name, const std::vector<std::string>& files);
    std::string addFile(PackWriter& writer, const std::string& file, bool isInner);
    void checkCircles(const std::vector<PackedBundle>& bundles);

    Content& m_Content;
    Mode m_Mode;
    std::map<std::string, std::vector<std::string>> m_Packs;
    std::map<std::string, std::string> m_Owners; // the first pack that names a file
    std::vector<std::string> m_EachFileOf;       // folders
    std::map<std::pair<std::string, std::string>, std::pair<std::string, std::string>> m_Crossings; // by which files
    std::map<std::string, std::string> m_Bytes;
    std::set<std::string> m_Missing;
};
