#include "engine/device/files.h"

#include "engine/device/log.h"

#include <atomic>
#include <filesystem>
#include <fstream>
#include <unistd.h>

std::optional<std::string> readFile(const std::string& path)
{
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) return std::nullopt;

    const std::streamoff size = file.tellg();
    std::error_code error;
    if (size < 0 || std::filesystem::is_directory(path, error)) return std::nullopt;

    std::string bytes(size_t(size), '\0');
    file.seekg(0);
    file.read(bytes.data(), size);
    if (file.gcount() != size) return std::nullopt;
    return bytes;
}

bool writeFile(const std::string& path, std::string_view bytes)
{
    // The name is this process's and this call's own, since two clients may share a folder.
    static std::atomic<unsigned> number = 0;
    const std::string beside = path + "." + std::to_string(getpid()) + "." + std::to_string(number++) + ".new";

    std::ofstream file(beside, std::ios::binary | std::ios::trunc);
    file.write(bytes.data(), std::streamsize(bytes.size()));
    file.close();

    std::error_code error;
    if (file) std::filesystem::rename(beside, path, error);
    if (file && !error) return true;

    std::filesystem::remove(beside, error);
    Log::warning("the file cannot be written: " + path);
    return false;
}

bool makeFolder(const std::string& path)
{
    std::error_code error;
    std::filesystem::create_directories(path, error);
    return std::filesystem::is_directory(path, error);
}
