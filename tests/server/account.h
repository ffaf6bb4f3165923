#pragma once
#include "json_parts.h"

#include <map>
#include <set>

// The server says no. Screens know what these codes mean.
struct Refusal {
    int code;
};

// So much of one thing, by the name of its kind.
struct Gift {
    std::string type;
    int id = 0;
    int qty = 0;
};

// Values by name, as texts. What was never set is empty, or 0.
class Row {
public:
    int number(std::string_view name) const;
    std::string text(std::string_view name) const;
    void set(std::string_view name, const std::string& value) { m_Values[std::string(name)] = value; }
    void set(std::string_view name, int value) { set(name, std::to_string(value)); }
    void add(std::string_view name, int value) { set(name, number(name) + value); }
    const std::map<std::string, std::string>& values() const { return m_Values; }

private:
    std::map<std::string, std::string> m_Values;
};

// One player. Whatever is touched goes out with the next reply.
class Account {
public:
    Account(int id, const std::string& nickname);

    const int id;
    std::string token;
    uint32_t battle = 0; // the one in progress

    // A row of a table such as PlayerUnitInfo, new when there is none; a single record such as PlayerInfo.
    Row& row(const std::string& table, int key);
    Row& record(const std::string& name);
    int own(std::string_view name) const
    {
        return m_Records.at("PlayerInfo").number(name);
    } // level, currencies and so on
    const Row* find(const std::string& table, int key) const;
    const std::map<int, Row>& rows(const std::string& table) const;
    void remove(const std::string& table, int key);

    // Adds what was won, and answers it as a table of resources.
    Json give(const std::vector<Gift>& gifts);
    void pay(const std::string& currency, int amount); // refuses when there is not enough
    // Notes that a step of a feature is done or rewarded; refuses the second time.
    void mark(int feature, const std::string& flags, int step);

    Json takeChanges();
    Json everything() const;

private:
    void giveOne(const Gift& gift);
    Json tableOf(const std::string& name, const std::set<int>* keys) const;

    std::map<std::string, std::map<int, Row>> m_Tables;
    std::map<std::string, Row> m_Records;
    std::map<std::string, std::set<int>> m_ChangedRows;
    std::set<std::string> m_ChangedRecords;
};

Json resources(const std::vector<Gift>& gifts);
