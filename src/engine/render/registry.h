#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

// The running components of one kind, in the order in which they came alive.
template<class T>
class Registry {
public:
    void add(T* component)
    {
        m_All.push_back(component);
        ++m_Arrivals;
    }
    void remove(T* component) { std::erase(m_All, component); }
    // How many ever came alive.
    uint32_t arrivals() const { return m_Arrivals; }
    // A copy: callbacks may switch others on and off meanwhile.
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
