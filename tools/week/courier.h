#pragma once
#include "purse.h"
#include "reach.h"

#include <set>
#include <vector>

enum class ShopPanelType;
struct NetPilotInfo;
struct NetUnitInfo;

// A newcomer of average patience: plays the next stage of the road, takes whatever is offered, keeps his best three
// machines in shape and, when the road is too hard, does what makes them stronger. He pays nothing. By file:
//
//     courier.cpp           his visits, and what is told of them
//     courier_gifts.cpp     what he is given, and eggs
//     courier_crew.cpp      how he raises machines, pilots and ships
//     courier_fights.cpp    what he plays, and when he dares
//     courier_outings.cpp   guild, expeditions, shops, and what everybody fights
class Courier {
public:
    // With `roadAlone` he knows only the road, the hangar and the pilots: no gifts, missions, eggs or other modes.
    Courier(LanternReach& reach, bool roadAlone) : m_Reach(reach), m_RoadAlone(roadAlone) {}

    // Sits down for so many minutes, or until there is nothing left to do.
    void visit(int day, double minutes);
    void endDay(int day);

    bool isQuiet = false; // tells nothing of his visits

private:
    void takeGifts();
    void takeMissions();
    void shop();
    void buyForToday();
    template<class Command>
    void buyAt(ShopPanelType type, const char* why);
    void sendExpeditions();
    void helpGuild();
    void openEggs();

    void chooseTeam(const StageInfo* stage = nullptr);
    void improve();
    bool improveMachine(const NetUnitInfo& unit);
    bool improvePilot(const NetPilotInfo& pilot);
    bool improveShip();
    bool improveCaptains();

    // One thing that takes a while; false when only waiting is left.
    bool play();
    bool playRoad();
    bool playNights(bool again); // those that he has never won, or those that bring shards
    bool playRuns();
    bool playFortress();
    bool playArena();
    bool playAgain();
    bool playOutings();
    bool playChallenge();
    // Begins with this command and fights where the server says.
    template<class Command>
    bool outing(const char* what, int stageId, auto fill);
    bool sweep(const StageInfo& stage, const char* why);
    bool sweepAgain();
    bool sweepForTheRoad();
    void useUp();
    bool buyEnergy();
    bool dares(const StageInfo& stage, int percent = 90); // of the strength that is recommended
    bool fight(StageInfo& stage, const char* why);
    static StageInfo* nextOnTheRoad();
    static StageInfo* bestToRepeat();

    // A press or two, and noted in the purse.
    template<class Command>
    bool does(const char* why, auto fill)
    {
        constexpr double SECONDS = 3, ONCE_MORE = 1; // the finger is there already
        m_Purse.note("time");
        if (!m_Reach.ask<Command>(fill)) return false;
        m_Reach.pass(std::exchange(m_LastPress, why) == why ? ONCE_MORE : SECONDS);
        m_Purse.note(why);
        return true;
    }
    void lookRound(); // whether something has come that he has not seen before
    void tellOnce(const std::string& news);
    void waitEnds(); // something new has come
    void tell(const std::string& what, const StageInfo* stage = nullptr);
    void tellReplays();
    double minutesHere() const;
    static int power();

    LanternReach& m_Reach;
    const bool m_RoadAlone;
    Purse m_Purse;
    int m_Day = 0;
    Date m_SatDown;
    std::set<std::string> m_Seen;
    std::vector<std::string> m_News; // since the last line, as the next one
    std::map<std::string, int> m_Replays;
    std::string m_LastPress;
    int m_Repeated = 0; // fights in this visit that he had won before
    std::set<std::string> m_DoneToday;
    bool m_HasGuild = false;
    Date m_LastNews;
    double m_LongestWait = 0;                          // for news, in minutes of this visit
    std::vector<std::pair<std::string, double>> m_Did; // since then, and how long
    std::string m_DidInLongestWait;
    std::map<int, int> m_LostWith; // the power with which a stage was lost last
    std::map<int, int> m_Tries;
    std::string m_Obstacle;      // why the road does not go on
    int m_Fights = 0, m_Won = 0; // today
};
