#pragma once
#include "game/account/claims.h"
#include "game/account/social/invitations.h"
#include "game/core/text/say.h"
#include "game/net/refusal_code.h"
#include "server/world/json_parts.h"
#include "server/world/kept.h"

#include <boost/container/flat_map.hpp>
#include <map>
#include <set>

// Thrown to refuse a command. Screens know what to say to most codes; where they don't, the server names the text:
// `throw Refusal{PopupText::CLOSED_NOW}`.
struct Refusal : RefusalCode {
    static constexpr int TOLD = 1102; // the game shows the text

    Refusal(int code) : code(code) {}
    Refusal(const TextName<>& text) : code(TOLD), popup(text.number) {}

    int code;
    int popup = 0;
};

// A quantity of one resource. `type` is a name of ResourceDataEnum.
struct Gift {
    std::string type;
    int id = 0;
    int qty = 0;
};

// Values by name, kept as texts. A missing one reads as "" or 0.
class Row {
public:
    int number(std::string_view name) const;
    std::string text(std::string_view name) const;
    void set(std::string_view name, std::string value);
    void set(std::string_view name, int value) { set(name, std::to_string(value)); }
    void set(std::initializer_list<std::pair<std::string_view, int>> values)
    {
        for (const auto& [name, value] : values) set(name, value);
    }
    void add(std::string_view name, int value); // stops at the largest number
    // An account has thousands: a std::map of them takes twice the memory.
    using Values = boost::container::flat_map<std::string, std::string, std::less<>>;
    const Values& values() const { return m_Values; }
    template<class Page>
    void keep(Page& page)
    {
        page("cells", m_Values);
    }

private:
    Values m_Values;
};

// The team that a player has set for one kind of fight, such as the defence of the arena. An empty seat is 0.
struct LineUp {
    std::vector<int> units, pilots;
    int ship = 0;

    template<class Page>
    void keep(Page& page)
    {
        page("units", units), page("pilots", pilots), page("ship", ship);
    }
};

// Why a letter comes; see content/texts/MailDesc.txt, which also says what is filled in.
enum class Letter {
    WRITTEN_OUT, // the filling is the whole text
    NEW_VIP_LEVEL,
    ARENA,
    FORTRESS,
    EVENT,
    WORLD_BOSS,
    LAST_HIT,
    SERVER_BOSS,
    FACTION_WON,
    FACTION_LOST,
    GUILD_FRONT,
    GUILD_JOINED,
    GUILD_LEFT,
    MACHINE_LENT,
    RAIDED,
    PURCHASE,
    WELCOME_BACK,
    MAINTENANCE,
    SORRY,
    INVITED_CAME,
    BAGS_FULL,
};

// One player. Rows and records taken with row() and record() count as changed and go out with his next reply.
class Account {
public:
    enum class Bond { ASKED_ME, ASKED, FRIEND };
    Account(int id, const std::string& nickname);
    void takeNumber(int number); // sets the id and the friend code

    int id = 0;
    std::string token;
    uint32_t battle = 0;                // the number of the one in progress; 0: none
    int stage = 0;                      // of that battle
    std::string lastRequest, lastReply; // sent again when the same request comes twice
    int lastNumber = 0;                 // of the latest request since he signed in
    double lastSeen = 0;                // in seconds since 1970; see seen()
    Row notes;                          // what only the server needs to know: scores, tries against bosses
    std::map<std::string, LineUp> lineUps;
    std::map<int, Bond> others;                         // by friend code
    bool isSought = false;                              // his next reply brings friends, requests and guild invitations
    std::map<std::string, std::vector<Json>> histories; // fights (latest first) and private talks
    struct Order {
        int product = 0;
        bool isPaid = false, isCredited = false;
        std::vector<Row> offer; // what he pays for, until it is credited: it may not be sold any more by then

        template<class Page>
        void keep(Page& page)
        {
            page("product", product), page("isPaid", isPaid), page("isCredited", isCredited), page("offer", offer);
        }
    };
    std::map<std::string, Order> payments; // for real money, by the number of the order

    // For changes: a row of a table such as PlayerUnitInfo, made when missing; a single record such as PlayerInfo.
    Row& row(const std::string& table, int key);
    Row& record(const std::string& name);
    const Row& about(const std::string& record) const { return m_Records.at(record); } // to read only
    int own(std::string_view name) const { return about("PlayerInfo").number(name); }  // level, currencies and so on
    int friendCode() const { return FIRST_FRIEND_CODE + id; }
    // 0: nobody's.
    static int idOf(int friendCode) { return std::max(friendCode, FIRST_FRIEND_CODE) - FIRST_FRIEND_CODE; }
    std::string name() const { return about("PlayerInfo").text("Nickname"); }
    double seen() const
    {
        return std::max(lastSeen, notes.number("SeenMinute") * 60.0);
    } // older versions kept it in the notes
    const Row* find(const std::string& table, int key) const;
    bool hasWon(int stage) const;
    bool hasAllFriends() const; // as many as one may have
    const std::map<int, Row>& rows(const std::string& table) const;
    void remove(const std::string& table, int key);

    int holds(const std::string& type, int id = 0) const;
    // Adds the gifts and returns them as a table of resources. Machines, pilots and captains that he has already are
    // given as shards.
    Json give(std::vector<Gift> gifts);
    void pay(const Gift& price); // refuses when there is not enough
    // Sends a letter with a gift. `fillings` go into the text of the reason, separated by ";".
    void post(Letter reason, const std::string& fillings, const Gift& gift, const std::string& date);
    void post(const std::string& letter, const Gift& gift, const std::string& date)
    {
        post(Letter::WRITTEN_OUT, letter, gift, date);
    }
    // Counts for all missions of this type, such as "CHAR_LEVELUP_COUNT", and for the events that count it.
    void did(std::string_view what, int times = 1);
    // The progress of a mission of this type. Some depend on the player's record, not on a count.
    int countOf(const Row& mission, std::string_view type) const;
    // Gives back the energy that time has restored.
    void recover(double now);
    // What he has done and claimed of a feature, in RecordFlag, RewardedFlag and RecordCounter.
    Row& noted(Feature feature) { return row("PlayerRecordSimpleInfo", int(feature)); }
    const Row* findNoted(Feature feature) const { return find("PlayerRecordSimpleInfo", int(feature)); }
    // Adds a step to that list of flags; refuses when it is there already.
    void mark(Feature feature, const std::string& flags, int step);

    Json takeChanges();
    Json everything() const;
    Json tableOf(const std::string& name, const std::set<int>* keys) const; // nullptr: all rows
    void tellEverything() { isSought = m_HasAllChanged = true; } // sends the whole account with the next reply
    template<class Page>
    void keep(Page& page)
    {
        page("token", token), page("battle", battle), page("stage", stage), page("notes", notes);
        page("lineUps", lineUps), page("others", others), page("histories", histories), page("payments", payments);
        page("tables", m_Tables), page("records", m_Records), page("recovered", m_Recovered);
        page.aside("lastRequest", lastRequest), page.aside("lastReply", lastReply);
        page.aside("lastNumber", lastNumber), page.aside("lastSeen", lastSeen);
    }

private:
    void giveOne(const Gift& gift);
    Row& countOf(const std::string& type, int id, std::string& column);

    std::map<std::string, std::map<int, Row>> m_Tables;
    std::map<std::string, Row> m_Records;
    std::map<std::string, double> m_Recovered; // when energy was last restored, by kind; only while some is missing
    std::map<std::string, std::set<int>> m_ChangedRows;
    std::set<std::string> m_ChangedRecords;
    bool m_HasAllChanged = false;
};

Json resources(const std::vector<Gift>& gifts);
Json recordOf(const Row& row);
