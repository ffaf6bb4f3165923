#pragma once
#include <chrono>
#include <functional>
#include <string>

struct sqlite3;

// A file of SQLite in which each change reaches the disk before it counts. Its last good copy lies beside it and takes
// its place when it is found damaged.
class Database {
public:
    // SQLite notices only some kinds of damage. This further test answers whether the data makes sense.
    using Check = std::function<bool(sqlite3* file)>;
    // `tables` are the SQL commands that create missing tables.
    Database(std::string path, std::string tables, const Check& isSound);
    ~Database();

    sqlite3* file() const { return m_File; }         // none when it cannot be opened
    bool isRestored() const { return m_IsRestored; } // it was damaged, and this is its copy
    // Opens the file again if it was locked at the start, or there was no room to make it. Whoever writes calls it
    // first.
    bool makeWritable();
    // Renews the copy. If that fails, the old copy stays. Others may write meanwhile.
    void keepCopy();
    bool isCopyOld() const;

private:
    bool open(const Check& isSound);
    void openCopy(const Check& isSound);

    const std::string m_Path, m_Tables;
    sqlite3* m_File = nullptr;
    bool m_IsRead = false, m_IsDamaged = false, m_IsRestored = false;
    std::chrono::steady_clock::time_point m_NextCopy;
};
