/*
 * Keeps pages in SQLite, each with its CRC. write() merges rows into m_Unsaved under the mutex and
 * wakes the thread in run(), which takes all that has gathered, stores it in one transaction and
 * then answers those who wait. The thread uses the database without holding the mutex, and read()
 * takes no lock, so reading belongs before the first write().
 */
#include "server/world/row_file.h"

#include "engine/crypto/digest.h"
#include "engine/device/log.h"

#include <sqlite3.h>

// The only table of older versions; the last of them put the checksum in front of each page. An older version that
// opens a newer file finds this table missing, makes it and begins a new world there. Such a table beside others is
// ignored and kept.
static const std::string EARLIER = "entry";

static std::string textOf(sqlite3_stmt* row, int column)
{
    // The value is asked for before its size, the order that SQLite wants. Taking the size from
    // SQLite keeps texts with zero bytes whole.
    const void* bytes = sqlite3_column_blob(row, column);
    return {static_cast<const char*>(bytes), size_t(sqlite3_column_bytes(row, column))};
}

static bool forEachRow(sqlite3* file, const std::string& query, const std::function<bool(sqlite3_stmt*)>& look)
{
    sqlite3_stmt* rows = nullptr;
    if (sqlite3_prepare_v2(file, query.c_str(), -1, &rows, nullptr) != SQLITE_OK) return false;
    int result;
    while ((result = sqlite3_step(rows)) == SQLITE_ROW && look(rows)) {
    }
    // True only if the rows were read to the end and `look` accepted each: when it stops the loop,
    // the result is still SQLITE_ROW. No rows at all is a success.
    return sqlite3_finalize(rows) == SQLITE_OK && result == SQLITE_DONE;
}

static std::vector<std::string> tablesOf(sqlite3* file)
{
    std::vector<std::string> names;
    forEachRow(file, "SELECT name FROM sqlite_schema WHERE type = 'table'",
               [&](sqlite3_stmt* row) { return names.push_back(textOf(row, 0)), true; });
    return names;
}

static bool isOfEarlierVersion(sqlite3* file) { return tablesOf(file) == std::vector{EARLIER}; }

static bool isSound(sqlite3* file)
{
    return std::ranges::all_of(tablesOf(file), [file](const std::string& table) {
        return forEachRow(file, "SELECT * FROM " + table, [&](sqlite3_stmt* row) {
            const std::string page = textOf(row, 1);
            if (table != EARLIER) return crc32(page) == uint32_t(sqlite3_column_int64(row, 2));
            // In 123{"a":1} the start is 3, and 123 must be the checksum of the rest. A page that
            // begins with the brace has no checksum and passes.
            const size_t start = std::min(page.find('{'), page.size());
            return start == 0 || page.substr(0, start) == std::to_string(crc32(page.substr(start)));
        });
    });
}

RowFile::RowFile(const std::string& path) : m_Database(path, "", isSound), m_IsThere(m_Database.file())
{
    if (!m_IsThere) Log::warning("The world cannot be kept: " + path);
    m_Thread = std::thread([this] { run(); });
}

RowFile::~RowFile()
{
    {
        // Set under the mutex, or the thread could miss it between its test and its sleep. It
        // still answers all who wait before it ends.
        std::lock_guard lock(m_Mutex);
        m_IsEnding = true;
    }
    m_Changed.notify_one();
    m_Thread.join();
    if (m_Copying.valid()) m_Copying.wait();
    m_Database.keepCopy();
}

void RowFile::read(const std::string& table, const std::function<void(const std::string&, std::string)>& take)
{
    if (!m_Database.file() || !std::ranges::count(tablesOf(m_Database.file()), table)) return;
    if (table == EARLIER && !isOfEarlierVersion(m_Database.file())) return;
    forEachRow(m_Database.file(), "SELECT * FROM " + table, [&](sqlite3_stmt* row) {
        std::string page = textOf(row, 1);
        if (table == EARLIER) page.erase(0, page.find('{'));
        take(textOf(row, 0), std::move(page));
        return true;
    });
}

void RowFile::write(Rows rows, Then then)
{
    {
        std::lock_guard lock(m_Mutex);
        for (auto& [place, page] : rows) m_Unsaved.insert_or_assign(place, std::move(page));
        // Also waits when it brings no rows but earlier ones are unsaved or being written, as
        // `then` speaks for those too. run() calls it untested, so it must hold a function.
        if (m_IsBusy || !m_Unsaved.empty() || !m_IsThere) m_Waiting.push_back(std::exchange(then, nullptr));
    }
    if (then) return then(true); // nothing to wait for
    m_Changed.notify_one();
}

void RowFile::run()
{
    bool isBroken = false;
    std::unique_lock lock(m_Mutex);
    while (true) {
        m_Changed.wait(lock, [this] { return !m_Waiting.empty() || m_IsEnding; });
        if (m_Waiting.empty()) return;
        Rows rows = std::exchange(m_Unsaved, {});
        const std::vector<Then> waiting = std::exchange(m_Waiting, {});
        m_IsBusy = true;
        lock.unlock();
        const bool isStored = m_Database.makeWritable() && (rows.empty() || store(rows));
        if (!isStored && !isBroken) Log::warning("The world cannot be saved");
        isBroken = !isStored;
        // Only a look, without waiting. Assigning a new std::async future while the old copy is
        // still running would hold up this thread until that is done.
        const bool isCopying =
            m_Copying.valid() && m_Copying.wait_for(std::chrono::seconds()) != std::future_status::ready;
        if (isStored && !isCopying && m_Database.isCopyOld())
            m_Copying = std::async(std::launch::async, [this] { m_Database.keepCopy(); });
        lock.lock();
        m_IsBusy = false;
        m_IsThere = m_Database.file();
        if (!isStored) m_Unsaved.merge(rows); // what was written meanwhile is newer and stays
        // A `then` may call write(), which locks the same mutex.
        lock.unlock();
        for (const Then& then : waiting) then(isStored);
        lock.lock();
    }
}

bool RowFile::store(const Rows& rows)
{
    sqlite3* const file = m_Database.file();
    const auto does = [&](const std::string& command) {
        return sqlite3_exec(file, command.c_str(), nullptr, nullptr, nullptr) == SQLITE_OK;
    };
    // The old table is dropped within the transaction, so a failure brings it back. The rows must
    // therefore hold the whole old world, as RealmFile's first save sees to.
    bool works = does("BEGIN IMMEDIATE") && (!isOfEarlierVersion(file) || does("DROP TABLE " + EARLIER));
    sqlite3_stmt* row = nullptr;
    std::string table;
    for (auto next = rows.begin(); works && next != rows.end(); ++next) {
        const auto& [place, page] = *next;
        // Rows are sorted by table first, so one statement serves all rows of a table. Table names
        // go into the SQL as they are and must be plain words.
        if (std::exchange(table, place.table) != place.table) {
            sqlite3_finalize(std::exchange(row, nullptr));
            works = does("CREATE TABLE IF NOT EXISTS " + table + " (key TEXT PRIMARY KEY, page TEXT, sum INTEGER)") &&
                    sqlite3_prepare_v2(file, ("INSERT OR REPLACE INTO " + table + " VALUES (?, ?, ?)").c_str(), -1,
                                       &row, nullptr) == SQLITE_OK;
        }
        // SQLITE_STATIC makes no copy: the texts belong to `rows`, which outlives the step. A
        // deleted row is stored with an empty page, not removed.
        sqlite3_bind_text(row, 1, place.key.data(), int(place.key.size()), SQLITE_STATIC);
        sqlite3_bind_text(row, 2, page.data(), int(page.size()), SQLITE_STATIC);
        sqlite3_bind_int64(row, 3, crc32(page));
        works = works && sqlite3_step(row) == SQLITE_DONE;
        // A statement that has been stepped takes new values only after a reset.
        sqlite3_reset(row);
    }
    sqlite3_finalize(row);
    works = works && does("COMMIT");
    if (!works) does("ROLLBACK");
    return works;
}
