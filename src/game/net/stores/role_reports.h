#pragma once
#include <string>

// Tells the store of this build who plays: each wants to know something else. Without such a store nothing happens.
class RoleReports {
public:
    static void SignedIn(bool isCreated); // as soon as the server has accepted him
    static void LevelUp();
    static void LeavesServer();

    static std::string ServerName(); // that the player is on; its number when nobody knows it
};
