#pragma once
#include "engine/device/database.h"

#include <condition_variable>
#include <future>
#include <map>
#include <mutex>
#include <thread>
#include <vector>

// A file of tables with a text ("page") and its checksum for each key. A thread writes to the disk; what arrives while
// it is writing goes together in the next transaction.
class RowFile {
public:
    explicit RowFile(const std::string& path);
    ~RowFile();

    bool isRestored() const { return m_Database.isRestored(); } // the file was damaged and its last good copy is open
    void read(const std::string& table, const std::function<void(const std::string& key, std::string page)>& take);

    struct Place {
        std::string table, key;
        auto operator<=>(const Place&) const = default;
    };
    using Rows = std::map<Place, std::string>; // an empty page marks a deleted one
    using Then = std::function<void(bool isOnDisk)>;
    // Writes all rows or none. `then` is called, on any thread, when these and all earlier rows are on disk, or when
    // that has failed. Failed rows are written again with the next ones.
    void write(Rows rows, Then then);

private:
    void run();
    bool store(const Rows& rows);

    Database m_Database;
    std::future<void> m_Copying;
    std::mutex m_Mutex;
    std::condition_variable m_Changed;
    Rows m_Unsaved;
    std::vector<Then> m_Waiting;
    bool m_IsThere, m_IsBusy = false, m_IsEnding = false;
    std::thread m_Thread;
};
