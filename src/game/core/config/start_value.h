#pragma once
#include "engine/device/reset.h"

#include <optional>

// A static value whose first value depends on the settings, so it is computed when first read. It is used like a plain
// T; where the compiler needs help, write `*value` or `value->`.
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
    void restart() { m_Value.reset(); } // the next read computes it again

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
