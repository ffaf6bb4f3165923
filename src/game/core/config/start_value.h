#pragma once
#include "engine/device/reset.h"

#include <optional>

// A class-wide value whose beginning depends on the settings of this run; it is worked out when somebody first asks.
// Reads and takes a T; `*value` and `value->` where the compiler needs to be told.
template<class T>
class StartValue {
public:
    explicit StartValue(T (*first)()) : m_First(first), m_Reset([this] { m_Value.reset(); }) {}
    StartValue(const StartValue&) = delete;
    StartValue& operator=(const StartValue&) = delete;
    StartValue& operator=(T value)
    {
        m_Value = std::move(value);
        return *this;
    }
    void restart() { m_Value.reset(); } // from the settings again

    const T& operator*() const
    {
        if (!m_Value) m_Value = m_First();
        return *m_Value;
    }
    const T* operator->() const { return &**this; }
    operator const T&() const { return **this; }

private:
    T (*const m_First)();
    mutable std::optional<T> m_Value;
    OnReset m_Reset;
};
