#pragma once
#include "server/with_server.h"

#include "game/account/events/timed_activity.h"
#include "game/account/resource_data.h"

#include <functional>
#include <random>

struct ItemmallData;

using Things = std::map<std::string, int>; // how many of each, by its name in replies: "ITEM 3001", "CASH 0"

inline Things& operator+=(Things& things, const Things& more)
{
    for (const auto& [thing, qty] : more) things[thing] += qty;
    return things;
}
inline Things of(const std::string& type, int id, int qty) { return {{type + " " + std::to_string(id), qty}}; }
inline Things of(const ResourceData& row) { return of(row.ResourceType, row.ResourceId, row.Qty); }
template<std::ranges::range Rows>
Things of(const Rows& rows)
{
    Things things;
    for (const ResourceData& row : rows) things += of(row);
    return things;
}
inline Things coins(int qty) { return of("PIBOCOIN", 0, qty); }
inline Things cash(int qty) { return of("CASH", 0, qty); }
inline Things items(int id, int qty) { return of("ITEM", id, qty); }

// To walk over while commands change what the account holds.
template<class T>
std::vector<T> copyOf(const std::vector<T>& list)
{
    return list;
}
template<class Group>
auto copyOf(const Group& group)
{
    return copyOf(group.GetNetObjectList());
}

// Players who take turns at one game, and the laws that hold for them whatever they do. life.cpp begins with the laws.
class Life : public WithServer {
protected:
    static constexpr int PLAYERS = 30;

    Life();
    static int setting(const char* name, int usual); // of the environment
    int any(int count) { return int(random() % unsigned(std::max(count, 1))); }
    bool chance(int percent) { return any(100) < percent; }
    template<class T>
    const T* anyOf(const std::vector<T>& all)
    {
        return all.empty() ? nullptr : &all[size_t(any(int(all.size())))];
    }

    // ---- coming and going
    void comesSomebody();
    void leaves();
    void goesOn();             // signs in again when a new day has begun
    void pass(double seconds); // the next command may come on another day
    void wait();               // minutes, or into the next day

    // ---- commands

    // What he pays, and what the card or the letter says that he gets. Where it says nothing, the reply does.
    struct Deal {
        std::optional<Things> price = Things(); // none: nobody has told him
        Things card = {};
        bool isOffered = true; // or he only tries
    };
    template<class Command>
    using DataOf = std::remove_cvref_t<decltype(std::declval<Command&>().Data())>;
    // None when it was refused.
    template<class Command>
    std::shared_ptr<Command> does(const std::function<void(DataOf<Command>&)>& fill = {}, const Deal& deal = {})
    {
        const auto command = std::make_shared<Command>();
        if (fill) fill(command->Data());
        return isDone(command, deal) ? command : nullptr;
    }
    // A prize that there is once in each season; without a season, once for ever.
    template<class Command>
    bool claims(int DataOf<Command>::*field, int step, const std::string& season = {})
    {
        const auto take = [&](auto& data) { data.*field = step; };
        const auto command = does<Command>(take);
        if (!command) return false;
        isFirst(command->CtrlName() + command->MethodName() + " " + std::to_string(step) + " " + season);
        if (chance(10) && tries(command)) broken("Each prize comes once", command->MethodName());
        return true;
    }
    bool tries(const std::shared_ptr<IHttpCommandBase>& command)
    {
        return isDone(command, {.price = {}, .isOffered = false});
    }
    bool canPay(const Things& price) const;
    void count(const std::string& what, int much); // for events
    void followDots();

    // ---- the mall
    Things cardOf(const ItemmallData& product) const;
    bool isBoughtOut(const ItemmallData& product);
    void credit(const std::vector<std::string>& orders, const std::function<bool(const Deal&)>& ask);

    struct Somebody {
        std::string name;
        int id = 0;
        double cameFirst = 0, awayUntil = 0;
        int day = 0; // on which he was seen last
        std::vector<std::string> deeds;
        Things owned;                    // as he left
        std::map<std::string, int> paid; // orders that are to be credited: the product
        std::map<int, int> bought;       // of each product

        struct Count {
            double time;
            std::string what;
            int much;
        };
        std::vector<Count> counts;
        int did(const std::string& what, double since) const;
        std::set<std::string> taken;                           // prizes that come once
        std::map<std::string, std::pair<double, Things>> owed; // by event: until when, and what he has not taken
        Things mailed;                                         // about events that are over
        int letter = 0;                                        // the last that was looked at
        int round = 0;                                         // of the contest that he fights in
        std::map<std::string, std::pair<int, double>> refused; // how often in a row, and since when
    };
    Somebody& me() { return *m_Me; }
    const Account& mine() const { return *std::as_const(server.realm).account(m_Me->id); }
    std::mt19937 random{unsigned(setting("SEED", 7))};

private:
    struct Event {
        const char* name;
        bool hasDot = false;
        double start = 0, end = 0;
        std::vector<PrizeTier> open = {}; // reached and not taken
        std::function<bool(int step)> take = {};
        const char* what = ""; // it counts
        int count = 0;
    };
    struct Dot {
        const char* name;
        std::function<bool()> isLit, follow;
    };

    // ---- the laws
    void ownsWhatHeGot(const Things& expected);
    void getsWhatWasPromised(const Things& got, const Things& promised);
    void isFirst(const std::string& prize);
    void isPlacedRight(Somebody& one, const std::string& contest, int prize);
    void isOnlyWinner(const Somebody& one, const std::string& place);
    void beginsClean();
    void getsWhatHeLeft();
    void isNotRefusedForEver(const std::string& command, const std::string& outcome);
    void broken(const std::string& law, const std::string& why = {});

    bool isDone(const std::shared_ptr<IHttpCommandBase>& command, const Deal& deal);
    void signInAs(Somebody& one);
    void noteScore(const std::string& contest, const std::string& method, const Json& reply);
    void noteDay();
    void noteOwed();
    void readPost();
    std::vector<Event> events();
    std::vector<Dot> dots();
    bool improve();
    bool improvePilot();
    bool improveShip();

    std::vector<Somebody> m_People;
    Somebody* m_Me = nullptr;
    bool m_IsNextDay = false;
    Request m_Request;
    std::string m_Reply;
    std::map<std::string, std::map<int, std::map<int, int>>> m_Scores; // by contest, round and player
    std::map<std::string, std::string> m_Winners;                      // by place
};
