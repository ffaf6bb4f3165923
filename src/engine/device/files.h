#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

// Whole files. Paths are absolute or start at the working folder; text is UTF-8, bytes and line ends stay as they are.

// None when there is no such file or it cannot be read.
std::optional<std::string> readFile(const std::string& path);

// A large file of which little is needed at a time: what somebody looks at comes from the disk then. It stays as it is
// when `writeFile` replaces it.
class FileView {
public:
    // None when there is no such file, or nothing in it.
    static std::shared_ptr<const FileView> open(const std::string& path);
    ~FileView();
    FileView(const FileView&) = delete;
    FileView& operator=(const FileView&) = delete;

    std::string_view bytes() const { return m_Bytes; }
    void giveBackMemory() const; // until somebody looks again

private:
    explicit FileView(std::string_view bytes) : m_Bytes(bytes) {}
    std::string_view m_Bytes;
};

// Replaces the file in one step: whoever reads meanwhile, or after a crash, finds the old or the new one, never a part.
// False, with a line in the log, when it cannot be written.
bool writeFile(const std::string& path, std::string_view bytes);

// Where a file lies that the engine needs beside the packs, such as the input table: in content/, until the program
// says in which folder its players have it. The packer puts them there.
std::string programFile(std::string_view name);
void keepProgramFilesIn(std::string folder);
inline constexpr const char* PROGRAM_FILES[] = {"settings.yaml", "input.yaml", "layers.yaml"};

// With all folders above it. True also when it is there already.
bool makeFolder(const std::string& path);
