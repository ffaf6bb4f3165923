#pragma once
#include "engine/data/json.h"
#include "engine/event/event.h"

// One record of the player's account, as the server sends it: a unit, a cleared stage, a mail.
class NetObject {
public:
    virtual ~NetObject() = default;

    // Raised when this record changes. A group that takes the record in replaces the subscribers by its own.
    Event<> infoUpdated;

    // The key in its group; 0 for records that exist once per account.
    virtual int ObjectId() const = 0;
    // Reads the fields that the object has, leaves the others as they are, and raises infoUpdated.
    virtual void ReadFromJson(const Json& jsonObj);
    // A copy of the same class, with the same subscribers, to edit or preview without touching the account.
    std::shared_ptr<NetObject> Clone() const;

protected:
    const Type& recordType() const;
};

template<std::derived_from<NetObject> T>
std::shared_ptr<T> cloneOf(const T& record)
{
    return std::static_pointer_cast<T>(record.Clone());
}
