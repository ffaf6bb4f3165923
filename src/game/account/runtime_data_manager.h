#pragma once
#include "engine/object/component.h"
#include "game/account/battles/contest_state.h"
#include "game/account/battles/next_battle.h"
#include "game/account/events/activity_state.h"
#include "game/account/screen_memory.h"
#include "game/account/server_state.h"
#include "game/account/shop_state.h"
#include "game/account/social/news_state.h"

// State of the running client that is not part of the account: the chosen server, what it offers now, the next battle.
// Each subject has a base class; a new field goes there. Code that needs only one of them includes its header and
// calls, for example, `ShopState::I()`. These headers only declare the records, so include the header of a record to
// read it.
//
// A newer record from the server replaces the whole record, so a pointer that you keep shows old values. The clock
// stands still until the server has sent its time.
class RuntimeDataManager : public Component,
                           public ServerState,
                           public NextBattle,
                           public ScreenMemory,
                           public NewsState,
                           public ShopState,
                           public ActivityState,
                           public ContestState {
public:
    RuntimeDataManager();
    ~RuntimeDataManager() override;

    // Made on first use. Once it is destroyed this is null until the game restarts; see Single::once.
    static RuntimeDataManager* I();
    static bool IsDestroy();

    // ---- the server's clock; see server_clock.h
    Date ServerDateTime;
    Span NextResetTimeSpan;   // time left until the next 03:00
    double LastCheckTime = 0; // real time at which the clock was last moved on
    void StartServerTimer();
    // "ServerTime" of a reply: seconds since 1970, UTC.
    void setServerTime(double unixSeconds);

    // A copy in random order.
    template<class T>
    static std::vector<T> ShuffleList(const std::vector<T>& list)
    {
        std::vector<T> shuffled;
        for (size_t place : shuffledPlaces(list.size())) shuffled.push_back(list[place]);
        return shuffled;
    }

protected:
    void created() override;
    void destroyed() override;

private:
    Task UpdateServerTime();
    static std::vector<size_t> shuffledPlaces(size_t count);

    TaskHandle m_ServerTimer;

    DESCRIBED(RuntimeDataManager, Component)
};

inline RuntimeDataManager& state() { return *RuntimeDataManager::I(); }
