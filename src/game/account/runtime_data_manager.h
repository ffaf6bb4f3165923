#pragma once
#include "engine/object/component.h"
#include "game/account/battles/contest_state.h"
#include "game/account/battles/next_battle.h"
#include "game/account/events/activity_state.h"
#include "game/account/screen_memory.h"
#include "game/account/server_state.h"
#include "game/account/shop_state.h"
#include "game/account/social/news_state.h"

// What belongs to the running client and not to the account, one part for each subject: the chosen server, what it
// offers just now, the next battle. Whoever needs a single part includes only its header and asks `ShopState::I()`; a
// new field goes into the part of its subject. Whoever reads a record includes the header of that record.
//
// A record is replaced whole when the server sends a newer one; who keeps the pointer keeps the old one. The server
// clock stands still until the server has told its time.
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

    // The live one; made on first use, and after it has gone not before the restart has forgotten it.
    static RuntimeDataManager* I();
    static bool IsDestroy();

    // ---- the server's clock; see server_clock.h
    Date ServerDateTime;
    Span NextResetTimeSpan;   // to the next 03:00; nothing else happens then
    double LastCheckTime = 0; // real time of its last step
    void StartServerTimer();
    // "ServerTime" of a reply: seconds since 1970, UTC.
    void setServerTime(double unixSeconds);

    // The same entries in another order.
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
