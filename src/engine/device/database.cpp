#include "engine/device/database.h"

#include "engine/device/files.h"
#include "engine/device/log.h"

#include <filesystem>
#include <sqlite3.h>
#include <string_view>

static const char *COPY = ".copy", *DAMAGED = ".damaged";

static bool isWhole(sqlite3* file)
{
    sqlite3_stmt* check = nullptr;
    bool isGood = sqlite3_prepare_v2(file, "PRAGMA quick_check(1)", -1, &check, nullptr) == SQLITE_OK;
    isGood = isGood && sqlite3_step(check) == SQLITE_ROW &&
             std::string_view(reinterpret_cast<const char*>(sqlite3_column_text(check, 0))) == "ok";
    sqlite3_finalize(check);
    return isGood;
}

Database::Database(std::string path, std::string tables, const Check& isSound)
    : m_Path(std::move(path)), m_Tables(std::move(tables))
{
    if (open(isSound) || !m_IsDamaged) return;
    openCopy(isSound);
    if (!m_File) open(isSound);
}

Database::~Database() { sqlite3_close(m_File); }

bool Database::open(const Check& isSound)
{
    constexpr int PATIENCE = 2000; // milliseconds, while another client writes
    std::error_code ignored;
    // What was cut off at its very beginning would pass for a new file.
    const bool isCutOff = std::filesystem::exists(m_Path, ignored) &&
                          std::filesystem::file_size(m_Path, ignored) == 0 &&
                          std::filesystem::exists(m_Path + COPY, ignored);
    m_IsDamaged = isCutOff;
    if (isCutOff) return false;
    // A shared file needs one more file beside it. If the disk is too full for that, this program opens the file alone.
    for (const std::string mode : {"NORMAL", "EXCLUSIVE"}) {
        const std::string start =
            "PRAGMA locking_mode = " + mode + "; PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL;" + m_Tables;
        if (sqlite3_open(m_Path.c_str(), &m_File) == SQLITE_OK) {
            sqlite3_busy_timeout(m_File, PATIENCE);
            if (sqlite3_exec(m_File, start.c_str(), nullptr, nullptr, nullptr) == SQLITE_OK && isWhole(m_File) &&
                isSound(m_File))
                return m_IsRead = true;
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
// Meanwhile an empty file stands there: if the program is killed now, the next start sees that and goes on. Without a
// file it would begin anew.
void Database::openCopy(const Check& isSound)
{
    std::error_code ignored, missing, hasNoLinks;
    std::filesystem::remove(m_Path + DAMAGED, ignored);
    std::filesystem::create_hard_link(m_Path, m_Path + DAMAGED, hasNoLinks);
    if (hasNoLinks) std::filesystem::rename(m_Path, m_Path + DAMAGED, ignored);
    writeFile(m_Path, "");
    for (const char* part : {"-journal", "-wal", "-shm"}) std::filesystem::remove(m_Path + part, ignored);
    std::filesystem::rename(m_Path + COPY, m_Path, missing);
    m_IsRestored = !missing && open(isSound);
    if (m_IsRestored) {
        Log::warning("A file was damaged; its last good copy is opened: " + m_Path);
        return;
    }
    if (!m_IsDamaged) return; // the copy is good, but cannot be opened now
    std::filesystem::remove(m_Path, ignored);
    Log::warning("A file was damaged; it is set aside and begins anew: " + m_Path);
}

bool Database::makeWritable()
{
    const auto isWritable = [this] { return m_File && !sqlite3_db_readonly(m_File, "main"); };
    if (isWritable()) return true;
    std::error_code isMissing;
    if (!m_IsRead && std::filesystem::file_size(m_Path, isMissing) > 0 && !isMissing)
        return false;                              // nobody knows what would be written over
    sqlite3_close(std::exchange(m_File, nullptr)); // first, because what it knows of the lock would be shared
    open([](sqlite3*) { return true; });
    return isWritable();
}

void Database::keepCopy()
{
    using namespace std::chrono;
    constexpr minutes BETWEEN_COPIES{2};
    constexpr int REST = 20; // times as long as a copy takes
    const auto began = steady_clock::now();
    const std::string next = m_Path + COPY + ".new";
    std::error_code ignored;
    std::filesystem::remove(next, ignored);
    sqlite3 *copy = nullptr, *own = nullptr; // a reader of its own holds nobody up
    const auto copyFrom = [&](sqlite3* file) {
        sqlite3_backup* work = sqlite3_backup_init(copy, "main", file, "main");
        const bool isDone = work && sqlite3_backup_step(work, -1) == SQLITE_DONE;
        return sqlite3_backup_finish(work) == SQLITE_OK && isDone;
    };
    const bool isGood = m_File && sqlite3_open(next.c_str(), &copy) == SQLITE_OK &&
                        ((sqlite3_open(m_Path.c_str(), &own) == SQLITE_OK && copyFrom(own)) || copyFrom(m_File)) &&
                        isWhole(copy);
    // Then a damaged log costs no more than a damaged file. At the first copy the log is still short.
    if (isGood && m_NextCopy != std::chrono::steady_clock::time_point()) sqlite3_wal_checkpoint(own, nullptr);
    sqlite3_close(own);
    sqlite3_close(copy);
    if (isGood)
        std::filesystem::rename(next, m_Path + COPY, ignored);
    else
        std::filesystem::remove(next, ignored); // a full disk needs the room
    const auto now = steady_clock::now();
    m_NextCopy = now + std::max<steady_clock::duration>(BETWEEN_COPIES, (now - began) * REST);
}

bool Database::isCopyOld() const { return std::chrono::steady_clock::now() > m_NextCopy; }
