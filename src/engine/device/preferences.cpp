/*
 * Keeps all entries in memory for reading and passes written ones to a thread that stores them in
 * SQLite. The caller's side changes m_Values at once and copies the entries into the Saver's
 * unsaved map; run() takes that map whole and hands it to store(), which writes it in one
 * transaction. The mutex guards the unsaved entries and the two flags, not m_Values, which the
 * saving thread leaves alone. The database must exist before the Saver starts and outlive it.
 */
#include "engine/device/preferences.h"

#include "engine/device/log.h"

#include <condition_variable>
#include <mutex>
#include <sqlite3.h>
#include <thread>

// Writes that come this close together go to disk together.
static constexpr std::chrono::milliseconds GATHERING{250};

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
    // The newest value of each key that run() has not yet taken, or could not store.
    Values unsaved;
    bool isUrgent = false, isEnding = false;
    // Declared last, so that the mutex, conditions and flags exist before run() uses them.
    std::thread thread;
};

Preferences::Preferences(std::string path) : m_Path(std::move(path))
{
    if (m_Path.empty()) return;
    m_Database = std::make_unique<Database>(
        m_Path, "CREATE TABLE IF NOT EXISTS entry (key TEXT PRIMARY KEY, value) WITHOUT ROWID",
        [this](sqlite3* file) { return readAll(file); });
    if (m_Database->file())
        m_Database->keepCopy();
    else
        Log::warning("The preferences cannot be kept: " + m_Path);
    // Started even when the file could not be opened: store() asks for a writable database on each
    // attempt, so a later one may succeed.
    m_Saver = std::make_unique<Saver>(*this);
}

Preferences::~Preferences()
{
    // Joins the thread after its last attempt to store, so the copy below includes those writes
    // and nothing else uses the database meanwhile.
    m_Saver.reset();
    if (m_Database) m_Database->keepCopy();
}

bool Preferences::readAll(sqlite3* file)
{
    // A repeated call must not mix in entries from an earlier reading.
    m_Values.clear();
    sqlite3_stmt* rows = nullptr;
    if (sqlite3_prepare_v2(file, "SELECT key, value FROM entry", -1, &rows, nullptr) != SQLITE_OK) return false;

    const auto text = [&](int column) {
        // The text is fetched before its length, since fetching may convert the value. Using the
        // length keeps zero bytes inside a text.
        const char* bytes = reinterpret_cast<const char*>(sqlite3_column_text(rows, column));
        return std::string(bytes ? bytes : "", size_t(sqlite3_column_bytes(rows, column)));
    };
    int result;
    while ((result = sqlite3_step(rows)) == SQLITE_ROW) {
        Value& value = m_Values[text(0)];
        // The value column has no declared type, so SQLite keeps 2 an integer and 2.0 a float, and
        // the kind survives a restart.
        switch (sqlite3_column_type(rows, 1)) {
        case SQLITE_INTEGER: value = sqlite3_column_int(rows, 1); break;
        case SQLITE_FLOAT: value = float(sqlite3_column_double(rows, 1)); break;
        default: value = text(1);
        }
    }
    sqlite3_finalize(rows);
    // Any other result means that reading broke off, so the entries may be incomplete.
    return result == SQLITE_DONE;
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

    // 2.5 gives 2, 3.5 gives 4, and 3e9 gives the default. NaN fails both comparisons and gives
    // the default too.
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
    // The Saver copies the values first, because the loop below moves them out.
    if (m_Saver) m_Saver->write(values);
    for (auto& [key, value] : values) m_Values.insert_or_assign(key, std::move(value));
}

// Without a path there is nothing to bring to disk, which counts as success.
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

// A group enters under one lock, so run() cannot take half of it and split it over two
// transactions.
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
    // run() clears the flag only after a pass that failed or left nothing unsaved, so writes made
    // before this call are covered.
    saved.wait(lock, [this] { return !isUrgent; });
    return unsaved.empty();
}

void Preferences::Saver::run()
{
    bool isBroken = false;
    std::unique_lock lock(mutex);
    while (true) {
        changed.wait(lock, [this] { return !unsaved.empty() || isUrgent || isEnding; });
        // Further writes do not extend this wait: those at 0, 100 and 200 ms are stored together
        // at about 250 ms. After a failure it also spaces the attempts.
        changed.wait_for(lock, GATHERING, [this] { return isUrgent || isEnding; });

        Values values;
        values.swap(unsaved);
        // Unlocked during disk work, so that write() need not wait for it.
        lock.unlock();
        const bool isStored = values.empty() || store.store(values);
        // Warns once per series of failures, not at each attempt.
        if (!isStored && !isBroken) Log::warning("The preferences cannot be saved: " + store.m_Path);
        isBroken = !isStored;
        if (isStored && !values.empty() && store.m_Database->isCopyOld()) store.m_Database->keepCopy();
        lock.lock();

        if (isStored && !unsaved.empty()) continue;
        if (!isStored) unsaved.merge(values); // what was written meanwhile is newer and stays
        isUrgent = false;
        saved.notify_all();
        // Reached even after a failed attempt, so a broken disk cannot hold up the end of the
        // program.
        if (isEnding) return;
    }
}

// All of them or none.
bool Preferences::store(const Values& values)
{
    if (!m_Database->makeWritable()) return false;
    sqlite3* const file = m_Database->file();
    sqlite3_stmt* row = nullptr;
    bool works = sqlite3_exec(file, "BEGIN IMMEDIATE", nullptr, nullptr, nullptr) == SQLITE_OK &&
                 sqlite3_prepare_v2(file, "INSERT OR REPLACE INTO entry VALUES (?, ?)", -1, &row, nullptr) == SQLITE_OK;

    for (auto entry = values.begin(); works && entry != values.end(); ++entry) {
        const auto& [key, value] = *entry;
        // SQLITE_STATIC makes no copy; the bytes belong to values, which outlives the statement.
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
    works = works && sqlite3_exec(file, "COMMIT", nullptr, nullptr, nullptr) == SQLITE_OK;
    // Also needed after a failed COMMIT, which can leave the transaction open and make the next
    // BEGIN fail.
    if (!works) sqlite3_exec(file, "ROLLBACK", nullptr, nullptr, nullptr);
    return works;
}
