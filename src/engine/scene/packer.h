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

// Turns content into packs. content/bundles.yaml says which files go into which bundle:
//
//     staticdata: [tables]
//     units/heron: [units/heron, sounds/paper]
//
// What lies in Resources/, and what the list names under `Resources`, goes into the pack that comes with the program. Files
// that no pack names go wherever something refers to them. The same input gives the same bytes.
class Packer {
public:
    static constexpr char RESOURCES[] = "Resources";

    explicit Packer(Content& content);
    ~Packer();

    // All packs; problems of the content tell what is wrong, and then nothing here is any good.
    std::vector<PackedBundle> pack();
    // The bytes of a pack that was made.
    const std::string& bytes(const std::string& name) const { return m_Bytes.at(name); }

    // Writes all packs and a report into a folder, unless nothing changed since the last time. False when there are
    // problems; then the folder stays as it was.
    static bool run(const std::vector<std::string>& contentFolders, const std::string& outputFolder, std::vector<Problem>& problems);
    // The report of the last run.
    static std::vector<PackedBundle> readReport(const std::string& outputFolder);

    // "Assets/Resources/ui/Icon.png" for Resources/ui/Icon.png.
    static std::string projectPath(const std::string& file) { return "Assets/" + file; }
    // The same for ever; a part is one of several assets in a file.
    static int64_t fileNumber(std::string_view projectPath, std::string_view part = {});

private:
    struct Job;
    void readList();
    static std::string fileName(const std::string& pack);
    PackedBundle packOne(const std::string& name, const std::vector<std::string>& files);
    std::string addFile(PackWriter& writer, const std::string& file, bool isInner);
    void checkCircles(const std::vector<PackedBundle>& bundles);

    Content& m_Content;
    std::map<std::string, std::vector<std::string>> m_Packs;
    std::map<std::string, std::string> m_Owners; // the first pack that names a file
    std::map<std::pair<std::string, std::string>, std::pair<std::string, std::string>> m_Crossings; // by which files
    std::map<std::string, std::string> m_Bytes;
};
