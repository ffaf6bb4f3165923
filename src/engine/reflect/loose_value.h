#pragma once
#include "engine/reflect/kind.h"

// A value of which only the kind is known.
class LooseValue {
public:
    explicit LooseValue(const Kind& kind) : m_Kind(kind), m_Room(new char[kind.size]) { kind.construct(m_Room.get()); }
    ~LooseValue() { m_Kind.destroy(m_Room.get()); }
    LooseValue(const LooseValue&) = delete;
    LooseValue& operator=(const LooseValue&) = delete;

    void* data() { return m_Room.get(); }

private:
    const Kind& m_Kind;
    std::unique_ptr<char[]> m_Room;
};
