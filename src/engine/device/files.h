#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

// Whole files. Paths are absolute or start at the working folder; text is UTF-8, bytes and line ends stay as they are.

// None when there is no such file or it cannot be read.
std::optional<std::string> readFile(const std::string& path);

// A large file of which little is needed at a time: a part is read from the disk when it is used. The old content stays
// valid when `writeFile` replaces the file.
class FileView {
public:
    // None when there is no such file, or nothing in it.
    static std::shared_ptr<const FileView> open(const std::string& path);
    ~FileView();
    FileView(const FileView&) = delete;
    FileView& operator=(const FileView&) = delete;

    std::string_view bytes() const { return m_Bytes; }
    void giveBackMemory() const; // frees what was read; it is read again when it is used

private:
    explicit FileView(std::string_view bytes) : m_Bytes(bytes) {}
    std::string_view m_Bytes;
};

// Replaces the file in one step: whoever reads meanwhile, or after a crash, finds the old or the new one, never a part.
// False, with a line in the log, when it cannot be written.
bool writeFile(const std::string& path, std::string_view bytes);

// The path of a file that the engine needs besides the packs, such as the input table. It is in content/, or in the
// folder of packs if the program has set one; the packer copies these files there.
std::string programFile(std::string_view name);
void keepProgramFilesIn(std::string folder);
inline constexpr const char* PROGRAM_FILES[] = {"settings.yaml", "input.yaml", "layers.yaml"};

// With all folders above it. True also when it is there already.
bool makeFolder(const std::string& path);
