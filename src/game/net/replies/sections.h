#pragma once
#include "game/account/inventory_net.h"
#include "game/account/packed_records.h"
#include "game/account/runtime_data_manager.h"

// The parts of which the appliers of replies are made: a row of a table says which member a section is, which form it
// must have, and how it is stored.
namespace sections {

enum Form : uint8_t {
    ANYHOW,  // also when it is missing
    PRESENT, // of any form
    OBJECT,
    ROWS,    // an array: a row of names, then rows of values
    OBJECTS, // an array of objects
};

struct Reply {
    const Json& json;
    InventoryNet& account;
    RuntimeDataManager& state;
};

struct Section {
    const char* member;
    Form form;
    void (*store)(const Json& member, const Reply& reply);
};

inline bool fits(const Json& member, Form form)
{
    switch (form) {
    case ANYHOW: return true;
    case PRESENT: return bool(member);
    case OBJECT: return member.isObject();
    default: return member.isArray();
    }
}

template<size_t N>
void apply(const Section (&table)[N], const Reply& reply)
{
    for (const Section& section : table) {
        const Json member = reply.json[section.member];
        if (fits(member, section.form)) section.store(member, reply);
    }
}

// ---- ways of storing in the account; the argument is a member of InventoryNet

// Over a record that there is one of.
template<auto RECORD>
void over(const Json& member, const Reply& reply)
{
    (reply.account.*RECORD).ReadFromJson(member);
}

template<class T>
T recordOf(NetObjectGroup<T> InventoryNet::*);
template<auto GROUP>
using RecordOf = decltype(recordOf(GROUP));

// Things that this version of the game has never heard of are left out.
inline bool isKnown(const NetUnitInfo& unit) { return unit.charInfo(); }
inline bool isKnown(const NetPilotInfo& pilot) { return pilot.pilotInfo(); }
inline bool isKnown(const NetShipInfo& ship) { return ship.shipInfo(); }
inline bool isKnown(const NetShipCaptainInfo& captain) { return captain.shipCaptainInfo(); }
inline bool isKnown(const NetItemInfo& item) { return item.itemInfo(); }

// Into a collection, which tells once for all rows.
template<auto GROUP>
void merge(const Json& member, const Reply& reply)
{
    (reply.account.*GROUP).UpdateNetObject(readShared<RecordOf<GROUP>>(member));
}

// Known things only; the collection tells for each of them.
template<auto GROUP>
void mergeKnown(const Json& member, const Reply& reply)
{
    for (const auto& record : readShared<RecordOf<GROUP>>(member))
        if (isKnown(*record)) (reply.account.*GROUP).UpdateNetObject(record);
}

// Players bring their party along, so they come as objects.
template<auto GROUP>
void mergeObjects(const Json& member, const Reply& reply)
{
    for (const Json& element : member) {
        if (!element.isObject()) continue; // nobody
        const auto record = std::make_shared<RecordOf<GROUP>>();
        record->ReadFromJson(element);
        (reply.account.*GROUP).UpdateNetObject(record);
    }
}

// ---- in the state of the client; the argument is a member of RuntimeDataManager

template<class T, class Part>
T rowOf(std::vector<T> Part::*);

// The new list takes the place of the old one.
template<auto LIST>
void replaceList(const Json& member, const Reply& reply)
{
    reply.state.*LIST = readTable<decltype(rowOf(LIST))>(member);
}

// Over the record that is held.
template<auto RECORD>
void overHeld(const Json& member, const Reply& reply)
{
    readRecord(member, *(reply.state.*RECORD));
}

void serverTime(const Json& member, const Reply& reply);

}
