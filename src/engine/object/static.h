#pragma once
#include "engine/device/reset.h"

// A class-wide value. It outlives scenes and restarts, and begins as declared with each new engine:
//
//     static Static<int> s_OpenPanels{0};
template<class T>
class Static {
public:
    explicit Static(T first = {}) : m_First(first), m_Value(std::move(first)), m_Reset([this] { m_Value = m_First; }) {}
    Static(const Static&) = delete;
    Static& operator=(const Static&) = delete;
    Static& operator=(T value)
    {
        m_Value = std::move(value);
        return *this;
    }

    T& operator*() { return m_Value; }
    T* operator->() { return &m_Value; }
    operator const T&() const { return m_Value; }

private:
    const T m_First;
    T m_Value;
    OnReset m_Reset;
};
