#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

// The active components of one kind, in the order in which they were switched on.
template<class T>
class Registry {
public:
    void add(T* component)
    {
        m_All.push_back(component);
        ++m_Arrivals;
    }
    void remove(T* component) { std::erase(m_All, component); }
    // How many were ever switched on.
    uint32_t arrivals() const { return m_Arrivals; }
    // A copy, because callbacks may switch components on and off.
    std::vector<T*> running() const
    {
        std::vector<T*> all;
        all.reserve(m_All.size());
        for (T* component : m_All)
            if (component->isActiveAndEnabled()) all.push_back(component);
        return all;
    }

private:
    std::vector<T*> m_All;
    uint32_t m_Arrivals = 0;
};
