#pragma once
struct NetUnitInfo;

// What waits behind the buttons of the home screen. Each answers from the account, the tables and the server's clock,
// and changes nothing.
class HubDots {
public:
    // Of a whole roster. The home screen marks only the first when both hold.
    struct Roster {
        bool canUnlock = false;
        bool canImprove = false;
    };
    static Roster Units();
    static Roster Pilots();
    static Roster Ships();
    static bool CheckTarvexCanUnlock(const NetUnitInfo& unit);
    static bool CheckTarvexIconNew(const NetUnitInfo& unit); // a star, a level, a refit or a gem

    static bool Activities(); // gifts for levels
    static bool Friends();    // a request waits, and the list has room
    static bool Missions();
    static bool SevenDays(); // of a player's first week
    static bool CheckGuildNewIcon();
    static bool CheckEventCenterRedPoint();
    static bool VipGift();

    enum class Mark { NONE, DOT, GLOWING_DOT };
    static Mark Modes();              // of the modes beside the story
    static bool IsOldHandEventOpen(); // for players who have come back
};
