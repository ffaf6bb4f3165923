#include "engine/device/device.h"

#include "engine/crypto/cipher.h"
#include "engine/device/files.h"
#include "engine/device/log.h"
#include "engine/net/address.h"
#include "engine/net/transport.h"

#include <fcntl.h>
#include <stdexcept>
#include <unistd.h>

static Device* s_Current = nullptr;

Device& device()
{
    if (!s_Current) throw std::logic_error("there is no device");
    return *s_Current;
}

Device::Device(std::string userFolder, std::string programFolder, std::string preferencesFile,
               std::unique_ptr<Transport> transport, int threads)
    : userFolder(std::move(userFolder)), programFolder(std::move(programFolder)),
      preferences(std::move(preferencesFile)), network(std::move(transport)), workers(threads), m_Former(s_Current)
{
    s_Current = this;
}

Device::~Device() { s_Current = m_Former; }

void Device::poll()
{
    followWishes();
    network.poll(secondsSinceStart());
    workers.poll();
}

double Device::shortestFrame() const
{
    constexpr double LOOKING_UP = 0.05;
    if (m_IsPaused) return LOOKING_UP;
    return targetFrameRate > 0 ? 1.0 / targetFrameRate : 0;
}

double Device::backgroundLoadingSeconds() const
{
    constexpr double SECONDS[] = {0.002, 0.004, 0.05};
    return SECONDS[int(backgroundLoading)];
}

bool Device::openAddress(const std::string& address)
{
    const std::string scheme = schemeOf(address);
    if (scheme == "http" || scheme == "https" || scheme == "tel") return launch(address);
    Log::warning("Only web pages and phone numbers open outside the game: " + withoutSecrets(address));
    return false;
}

void Device::setFocused(bool focused)
{
    m_HasFocus = focused;
    tellFocus();
}

void Device::setPaused(bool paused)
{
    if (paused == m_IsPaused) return;
    m_IsPaused = paused;
    // A game in the background has no focus: it loses it before the pause and gets it back after.
    if (paused) tellFocus();
    m_Notices.push_back({Notice::PAUSED, paused});
    if (!paused) tellFocus();
}

void Device::tellFocus()
{
    const bool focused = m_HasFocus && !m_IsPaused;
    if (focused == m_ToldFocus) return;
    m_ToldFocus = focused;
    m_Notices.push_back({Notice::FOCUSED, focused});
}

void Device::deliverNotices(const std::function<void(Notice)>& toComponents)
{
    for (const Notice notice : std::exchange(m_Notices, {})) {
        toComponents(notice);
        // The system may end a game in the background without a word.
        if (notice.kind == Notice::PAUSED && notice.on) preferences.save();
    }
}

std::string Device::protect(std::string_view text)
{
    const std::optional<Bytes> sealed = seal(text, key());
    return sealed ? toBase64(*sealed) : std::string();
}

std::string Device::unprotect(std::string_view protectedText)
{
    const std::optional<Bytes> sealed = fromBase64(protectedText);
    const std::optional<Bytes> text = sealed ? unseal(*sealed, key()) : std::nullopt;
    return text ? textOf(*text) : std::string();
}

// Made on first use, in a file that only the user can read.
const Bytes& Device::key()
{
    constexpr size_t KEY_SIZE = 32;
    if (m_Key.size() == KEY_SIZE) return m_Key;

    const std::string path = userFolder + "/device.key";
    const std::optional<std::string> kept = readFile(path);
    if (kept) m_Key.assign(kept->begin(), kept->end());
    if (m_Key.size() == KEY_SIZE) return m_Key;

    // A cut-off key is of no use to anybody; one that only cannot be read now stays.
    m_Key = randomBytes(KEY_SIZE);
    if (kept) unlink(path.c_str());
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, S_IRUSR | S_IWUSR);
    // On disk before anything that only it can open.
    const bool isKept =
        file >= 0 && write(file, m_Key.data(), m_Key.size()) == ssize_t(m_Key.size()) && fsync(file) == 0;
    if (file >= 0) close(file);
    if (!isKept) Log::warning("The key of this device cannot be kept: " + path);
    return m_Key;
}
