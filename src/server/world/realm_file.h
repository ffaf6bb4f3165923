#pragma once
#include "engine/device/preferences.h"
#include "server/world/realm.h"

// Keeps a realm from one start of the program to the next.
class RealmFile {
public:
    RealmFile(Realm& realm, std::string path); // brings back what is there
    bool save();                               // what has changed since; false when it cannot be brought to disk now

private:
    template<class Kept>
    void read(const std::string& page, Kept& kept);

    Realm& m_Realm;
    Preferences m_File;
    std::map<std::string, std::string> m_Pages; // as they were written: one of the realm, and one of each player
    bool m_IsOnDisk = true;
};
