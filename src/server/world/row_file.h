#pragma once
#include "engine/device/database.h"

#include <condition_variable>
#include <future>
#include <map>
#include <mutex>
#include <thread>
#include <vector>

// Tables of pages, each under its key and beside its checksum. A thread of its own carries them to the disk: whatever
// comes while it is on its way goes together the next time.
class RowFile {
public:
    explicit RowFile(const std::string& path);
    ~RowFile();

    bool isRestored() const { return m_Database.isRestored(); } // what came after its last good copy is lost
    void read(const std::string& table, const std::function<void(const std::string& key, std::string page)>& take);

    struct Place {
        std::string table, key;
        auto operator<=>(const Place&) const = default;
    };
    using Rows = std::map<Place, std::string>; // an empty page stands for what is gone
    using Then = std::function<void(bool isOnDisk)>;
    // Whatever happens, all of them are on disk or none. `then` hears, on any thread, when these and all earlier ones
    // are there, or that they cannot be brought there now: they go along with the next.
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
    bool m_IsBusy = false, m_IsEnding = false;
    std::thread m_Thread;
};
