#pragma once
#include "server/world/realm.h"
#include "server/world/row_file.h"

// Keeps a realm from one start of the program to the next: accounts, guilds and all that there are many of in tables of
// their own, a row for each; the rest by name in the table of the realm.
class RealmFile {
public:
    RealmFile(Realm& realm, const std::string& path); // brings back what is there
    // Writes down what has changed since the last time, and tells when it is on disk; see RowFile::write.
    void save(RowFile::Then then);
    bool save(); // returns when it is there

private:
    class Reader;
    class Writer;

    struct Written {
        size_t changes = 0, all = 0; // what the texts add up to
    };
    Realm& m_Realm;
    RowFile m_File;
    std::map<RowFile::Place, Written> m_Written;
    std::map<std::string, std::vector<int>, std::less<>> m_Lists; // as they were written
};
