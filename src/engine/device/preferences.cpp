#include "engine/device/preferences.h"

#include "engine/device/log.h"

#include <condition_variable>
#include <filesystem>
#include <mutex>
#include <sqlite3.h>
#include <thread>

// Writes that come this close together go to disk together.
static constexpr std::chrono::milliseconds GATHERING{250};
static constexpr std::chrono::minutes BETWEEN_COPIES{2};
static const char *COPY = ".copy", *DAMAGED = ".damaged";

// Carries what was written to the disk, on a thread of its own.
struct Preferences::Saver {
    explicit Saver(Preferences& owner) : store(owner), thread([this] { run(); }) {}
    ~Saver();

    void write(const Values& values);
    bool finish();
    void run();

    Preferences& store;
    std::mutex mutex;
    std::condition_variable changed, saved;
    Values unsaved;
    bool isUrgent = false, isEnding = false;
    std::thread thread;
};

static bool isWhole(sqlite3* file)
{
    sqlite3_stmt* check = nullptr;
    bool isGood = sqlite3_prepare_v2(file, "PRAGMA quick_check(1)", -1, &check, nullptr) == SQLITE_OK;
    isGood = isGood && sqlite3_step(check) == SQLITE_ROW &&
             std::string_view(reinterpret_cast<const char*>(sqlite3_column_text(check, 0))) == "ok";
    sqlite3_finalize(check);
    return isGood;
}

Preferences::Preferences(std::string path) : Preferences(std::move(path), [](std::string_view) { return true; }) {}

Preferences::Preferences(std::string path, const Check& isSound) : m_Path(std::move(path))
{
    if (m_Path.empty()) return;

    bool isOpen = open(isSound);
    if (!isOpen && m_IsDamaged) {
        openCopy(isSound);
        isOpen = m_File || open(isSound);
    }
    if (isOpen) keepCopy();
    if (isOpen)
        m_Saver = std::make_unique<Saver>(*this);
    else
        Log::warning("The preferences cannot be kept: " + m_Path);
}

Preferences::~Preferences()
{
    m_Saver.reset();
    if (m_File) keepCopy();
    sqlite3_close(m_File);
}

// Writes go ahead into a file of their own, and each reaches the disk before it counts: guests and open payments
// outlive a power cut, too.
bool Preferences::open(const Check& isSound)
{
    constexpr int PATIENCE = 2000; // milliseconds, while another client writes
    std::error_code ignored;
    // What was cut off at its very beginning would pass for a new file.
    const bool isCutOff = std::filesystem::exists(m_Path, ignored) &&
                          std::filesystem::file_size(m_Path, ignored) == 0 &&
                          std::filesystem::exists(m_Path + COPY, ignored);
    m_IsDamaged = isCutOff;
    if (isCutOff) return false;
    // Sharing the file with other clients takes room: on a full disk this one has it alone.
    for (const std::string mode : {"NORMAL", "EXCLUSIVE"}) {
        const std::string start = "PRAGMA locking_mode = " + mode +
                                  "; PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL;"
                                  "CREATE TABLE IF NOT EXISTS entry (key TEXT PRIMARY KEY, value) WITHOUT ROWID";
        m_Values.clear();
        if (sqlite3_open(m_Path.c_str(), &m_File) == SQLITE_OK) {
            sqlite3_busy_timeout(m_File, PATIENCE);
            if (sqlite3_exec(m_File, start.c_str(), nullptr, nullptr, nullptr) == SQLITE_OK && isWhole(m_File) &&
                readAll(isSound))
                return true;
        }
        const int reason = sqlite3_errcode(m_File);
        m_IsDamaged = reason == SQLITE_CORRUPT || reason == SQLITE_NOTADB || (reason == SQLITE_OK && m_File);
        sqlite3_close(m_File);
        m_File = nullptr;
        if (reason != SQLITE_IOERR) break;
    }
    return false;
}

// What cannot be read is set aside, and the copy takes its place; also on a full disk, where no other can be written.
void Preferences::openCopy(const Check& isSound)
{
    std::error_code ignored, missing;
    std::filesystem::rename(m_Path, m_Path + DAMAGED, ignored);
    for (const char* part : {"-journal", "-wal", "-shm"}) std::filesystem::remove(m_Path + part, ignored);
    std::filesystem::rename(m_Path + COPY, m_Path, missing);
    if (!missing && open(isSound)) {
        Log::warning("A file was damaged; its last good copy is opened: " + m_Path);
        return;
    }
    if (!m_IsDamaged) return; // the copy is good, but cannot be opened now
    std::filesystem::remove(m_Path, ignored);
    Log::warning("A file was damaged; it is set aside and begins anew: " + m_Path);
}

// Whole or not at all: it is finished before it takes the place of the one before.
void Preferences::keepCopy()
{
    const std::string next = m_Path + COPY + ".new";
    std::error_code ignored;
    std::filesystem::remove(next, ignored);
    sqlite3* copy = nullptr;
    bool isGood = sqlite3_open(next.c_str(), &copy) == SQLITE_OK;
    if (sqlite3_backup* work = isGood ? sqlite3_backup_init(copy, "main", m_File, "main") : nullptr) {
        isGood = sqlite3_backup_step(work, -1) == SQLITE_DONE;
        isGood = sqlite3_backup_finish(work) == SQLITE_OK && isGood && isWhole(copy);
    } else {
        isGood = false;
    }
    sqlite3_close(copy);
    if (isGood)
        std::filesystem::rename(next, m_Path + COPY, ignored);
    else
        std::filesystem::remove(next, ignored); // a full disk needs the room
    m_CopiedAt = std::chrono::steady_clock::now();
}

bool Preferences::readAll(const Check& isSound)
{
    sqlite3_stmt* rows = nullptr;
    if (sqlite3_prepare_v2(m_File, "SELECT key, value FROM entry", -1, &rows, nullptr) != SQLITE_OK) return false;

    const auto text = [&](int column) {
        const char* bytes = reinterpret_cast<const char*>(sqlite3_column_text(rows, column));
        return std::string(bytes ? bytes : "", size_t(sqlite3_column_bytes(rows, column)));
    };
    int result;
    bool areSound = true;
    while ((result = sqlite3_step(rows)) == SQLITE_ROW) {
        Value& value = m_Values[text(0)];
        switch (sqlite3_column_type(rows, 1)) {
        case SQLITE_INTEGER: value = sqlite3_column_int(rows, 1); break;
        case SQLITE_FLOAT: value = float(sqlite3_column_double(rows, 1)); break;
        default: value = text(1);
        }
        if (const std::string* said = std::get_if<std::string>(&value)) areSound = areSound && isSound(*said);
    }
    sqlite3_finalize(rows);
    return result == SQLITE_DONE && areSound;
}

float Preferences::number(std::string_view key, float missing) const
{
    const auto found = m_Values.find(key);
    if (found == m_Values.end()) return missing;
    if (const int* whole = std::get_if<int>(&found->second)) return float(*whole);
    const float* value = std::get_if<float>(&found->second);
    return value ? *value : missing;
}

int Preferences::integer(std::string_view key, int missing) const
{
    const auto found = m_Values.find(key);
    if (found == m_Values.end()) return missing;
    if (const int* whole = std::get_if<int>(&found->second)) return *whole;
    const float* value = std::get_if<float>(&found->second);
    if (!value) return missing;

    const double nearest = std::nearbyint(double(*value)); // ties go to the even one
    const bool fits = nearest >= INT32_MIN && nearest <= INT32_MAX;
    return fits ? int(nearest) : missing;
}

std::string Preferences::text(std::string_view key, std::string_view missing) const
{
    const auto found = m_Values.find(key);
    const std::string* value = found == m_Values.end() ? nullptr : std::get_if<std::string>(&found->second);
    return value ? *value : std::string(missing);
}

void Preferences::set(const std::map<std::string, std::string>& texts) { write(Values(texts.begin(), texts.end())); }

void Preferences::write(Values values)
{
    if (m_Saver) m_Saver->write(values);
    for (auto& [key, value] : values) m_Values.insert_or_assign(key, std::move(value));
}

bool Preferences::save() { return m_Saver ? m_Saver->finish() : m_Path.empty(); }

Preferences::Saver::~Saver()
{
    {
        std::lock_guard lock(mutex);
        isEnding = true;
    }
    changed.notify_one();
    thread.join();
}

void Preferences::Saver::write(const Values& values)
{
    {
        std::lock_guard lock(mutex);
        for (const auto& [key, value] : values) unsaved.insert_or_assign(key, value);
    }
    changed.notify_one();
}

bool Preferences::Saver::finish()
{
    std::unique_lock lock(mutex);
    isUrgent = true;
    changed.notify_one();
    saved.wait(lock, [this] { return !isUrgent; });
    return unsaved.empty();
}

void Preferences::Saver::run()
{
    bool isBroken = false;
    std::unique_lock lock(mutex);
    while (true) {
        changed.wait(lock, [this] { return !unsaved.empty() || isUrgent || isEnding; });
        changed.wait_for(lock, GATHERING, [this] { return isUrgent || isEnding; });

        Values values;
        values.swap(unsaved);
        lock.unlock();
        const bool isStored = values.empty() || store.store(values);
        if (!isStored && !isBroken) Log::warning("The preferences cannot be saved: " + store.m_Path);
        isBroken = !isStored;
        if (isStored && !values.empty() && std::chrono::steady_clock::now() - store.m_CopiedAt > BETWEEN_COPIES)
            store.keepCopy();
        lock.lock();

        if (isStored && !unsaved.empty()) continue;
        if (!isStored) unsaved.merge(values); // what was written meanwhile is newer and stays
        isUrgent = false;
        saved.notify_all();
        if (isEnding) return;
    }
}

// All of them or none.
bool Preferences::store(const Values& values)
{
    sqlite3_stmt* row = nullptr;
    bool works =
        sqlite3_exec(m_File, "BEGIN IMMEDIATE", nullptr, nullptr, nullptr) == SQLITE_OK &&
        sqlite3_prepare_v2(m_File, "INSERT OR REPLACE INTO entry VALUES (?, ?)", -1, &row, nullptr) == SQLITE_OK;

    for (auto entry = values.begin(); works && entry != values.end(); ++entry) {
        const auto& [key, value] = *entry;
        sqlite3_bind_text(row, 1, key.data(), int(key.size()), SQLITE_STATIC);
        if (const int* whole = std::get_if<int>(&value))
            sqlite3_bind_int(row, 2, *whole);
        else if (const float* number = std::get_if<float>(&value))
            sqlite3_bind_double(row, 2, *number);
        else
            sqlite3_bind_text(row, 2, std::get<std::string>(value).data(), int(std::get<std::string>(value).size()),
                              SQLITE_STATIC);
        works = sqlite3_step(row) == SQLITE_DONE;
        sqlite3_reset(row);
    }
    sqlite3_finalize(row);
    works = works && sqlite3_exec(m_File, "COMMIT", nullptr, nullptr, nullptr) == SQLITE_OK;
    if (!works) sqlite3_exec(m_File, "ROLLBACK", nullptr, nullptr, nullptr);
    return works;
}
