#pragma once
#include "server/world/realm.h"
#include "server/world/row_file.h"

// Saves a realm to a file and reads it back. Accounts, guilds and the like have a table each, with a row for each of
// them; everything else is in the table "realm".
class RealmFile {
public:
    RealmFile(Realm& realm, const std::string& path); // reads what the file has
    // Writes what has changed since the last call; see RowFile::write about `then`.
    void save(RowFile::Then then);
    bool save(); // waits for the disk

private:
    class Reader;
    class Writer;

    struct Written {
        size_t changes = 0, all = 0; // hashes: of the part that counts as a change, and of the whole text
    };
    Realm& m_Realm;
    RowFile m_File;
    std::map<RowFile::Place, Written> m_Written;
    std::map<std::string, std::vector<int>, std::less<>> m_Lists; // as they are in the file
};
