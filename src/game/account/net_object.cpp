/*
 * Reads and copies account records through the type description of their actual class, so that a
 * subclass can do without code for either.
 */
#include "game/account/net_object.h"

#include "engine/data/records.h"

const Type& NetObject::recordType() const
{
    // Dereferencing makes typeid name the derived class.
    if (const Type* type = Type::find(typeid(*this))) return *type;
    throw std::logic_error("An account record without a description");
}

void NetObject::ReadFromJson(const Json& jsonObj)
{
    readRecord(jsonObj, recordType(), this);
    infoUpdated.raiseGuarded();
}

std::shared_ptr<NetObject> NetObject::Clone() const
{
    const Type& type = recordType();
    std::shared_ptr<NetObject> copy(static_cast<NetObject*>(type.create()));
    type.kind().assign(copy.get(), this);
    return copy;
}
