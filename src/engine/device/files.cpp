/*
 * Reads files whole or as mapped memory, and replaces them by renaming a finished one over the
 * old. The rename leaves the old file's content alone, so a FileView opened earlier keeps showing
 * it. Failures come back as none, null or false.
 */
#include "engine/device/files.h"

#include "engine/device/log.h"

#include <atomic>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

std::optional<std::string> readFile(const std::string& path)
{
    // Opened at its end, so that the position is the size.
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) return std::nullopt;

    const std::streamoff size = file.tellg();
    std::error_code error;
    // A folder may open like a file on some systems, with a meaningless size.
    if (size < 0 || std::filesystem::is_directory(path, error)) return std::nullopt;

    std::string bytes(size_t(size), '\0');
    file.seekg(0);
    file.read(bytes.data(), size);
    // A file that shrank since it was measured gives none instead of a text padded with zeros. An
    // empty file gives an empty text.
    if (file.gcount() != size) return std::nullopt;
    return bytes;
}

std::shared_ptr<const FileView> FileView::open(const std::string& path)
{
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat found;
    // An empty file cannot be mapped, so it gives null like a missing one.
    const bool isFile = file >= 0 && fstat(file, &found) == 0 && S_ISREG(found.st_mode) && found.st_size > 0;
    const size_t size = isFile ? size_t(found.st_size) : 0;
    void* const bytes = isFile ? mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file, 0) : MAP_FAILED;
    // The mapping outlives the descriptor.
    if (file >= 0) close(file);
    if (bytes == MAP_FAILED) return nullptr;
    return std::shared_ptr<const FileView>(new FileView({static_cast<const char*>(bytes), size}));
}

FileView::~FileView() { munmap(const_cast<char*>(m_Bytes.data()), m_Bytes.size()); }

void FileView::giveBackMemory() const { madvise(const_cast<char*>(m_Bytes.data()), m_Bytes.size(), MADV_DONTNEED); }

bool writeFile(const std::string& path, std::string_view bytes)
{
    // The name is this process's and this call's own, since two clients may share a folder.
    static std::atomic<unsigned> number = 0;
    // In process 41, "a.yaml" is first written as "a.yaml.41.0.new". It lies in the same folder
    // because a rename cannot cross file systems.
    const std::string beside = path + "." + std::to_string(getpid()) + "." + std::to_string(number++) + ".new";

    std::ofstream file(beside, std::ios::binary | std::ios::trunc);
    file.write(bytes.data(), std::streamsize(bytes.size()));
    // Closing writes out what is still buffered, so its failure shows only in the test after it.
    file.close();

    std::error_code error;
    if (file) std::filesystem::rename(beside, path, error);
    if (file && !error) return true;

    std::filesystem::remove(beside, error);
    Log::warning("the file cannot be written: " + path);
    return false;
}

static std::string s_ProgramFiles = "content";

std::string programFile(std::string_view name) { return s_ProgramFiles + "/" + std::string(name); }

void keepProgramFilesIn(std::string folder) { s_ProgramFiles = std::move(folder); }

bool makeFolder(const std::string& path)
{
    std::error_code error;
    std::filesystem::create_directories(path, error);
    // Asks the disk, because create_directories also answers false for a folder that exists.
    return std::filesystem::is_directory(path, error);
}
