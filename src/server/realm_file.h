#pragma once
#include "engine/device/preferences.h"
#include "realm.h"

// Keeps a realm from one start of the program to the next.
class RealmFile {
public:
    RealmFile(Realm& realm, std::string path); // brings back what is there
    void save();                               // what has changed since; returns when it is on disk

private:
    template<class Kept>
    void read(const std::string& page, Kept& kept);

    Realm& m_Realm;
    Preferences m_File;
    std::map<std::string, std::string> m_Pages; // as they are on disk: one of the realm, and one of each player
};
