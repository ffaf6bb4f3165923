#pragma once
#include "engine/device/device.h"
#include "engine/event/event.h"

// A setting that this device remembers for the player: a bool, int, float or text. It is used like a plain T:
//
//     if (settings->EnableAIPlay == 2) settings->EnableAIPlay = 0;
//
// It is read from the preferences once, and each assignment is saved at once.
template<class T>
class GCValue {
public:
    GCValue(std::string_view key, T missing) : m_Key(key), m_Value(std::move(missing))
    {
        const Preferences& kept = device().preferences;
        if constexpr (std::is_same_v<T, std::string>)
            m_Value = kept.text(key, m_Value);
        else if constexpr (std::is_same_v<T, int>)
            m_Value = kept.integer(key, m_Value);
        else
            m_Value = T(kept.number(key, m_Value));
    }
    GCValue(const GCValue&) = delete;
    GCValue& operator=(const GCValue&) = delete;

    const T& operator*() const { return m_Value; }
    const T* operator->() const { return &m_Value; }
    operator const T&() const { return m_Value; }

    // Raises editEvent even if the value stays the same.
    GCValue& operator=(T value)
    {
        m_Value = std::move(value);
        if constexpr (std::is_same_v<T, std::string>)
            device().preferences.set(m_Key, m_Value);
        else
            device().preferences.set(m_Key, float(m_Value)); // all numbers are kept in this form
        editEvent();
        return *this;
    }

    Event<> editEvent;

private:
    const std::string_view m_Key; // always a literal
    T m_Value;
};
