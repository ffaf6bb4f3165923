#include "engine/device/memory_device.h"

#include <filesystem>
#include <stdexcept>

static std::string freshFolder()
{
    // mkdtemp replaces the six X in place, so the path must be a writable string.
    std::string path = (std::filesystem::temp_directory_path() / "tarvex-XXXXXX").string();
    if (!mkdtemp(path.data())) throw std::runtime_error("no folder for the test: " + path);
    return path;
}

// The base takes ownership of the transport first; server then refers to the same object.
MemoryDevice::MemoryDevice(StandInTransport* transport)
    : Device(freshFolder(), freshFolder(), "", std::unique_ptr<Transport>(transport), 0), server(*transport)
{
}

MemoryDevice::~MemoryDevice()
{
    // Taking an error code keeps a failed removal from throwing out of the destructor.
    std::error_code ignored;
    std::filesystem::remove_all(userFolder, ignored);
    std::filesystem::remove_all(programFolder, ignored);
}

void MemoryDevice::pass(double length)
{
    seconds += length;
    utc += std::chrono::duration_cast<std::chrono::system_clock::duration>(std::chrono::duration<double>(length));
}

bool MemoryDevice::launch(const std::string& address)
{
    openedAddresses.push_back(address);
    return true;
}
