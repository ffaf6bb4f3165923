#pragma once
#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <vector>

// A map that keeps its entries in the order in which their keys first came.
template<class Key, class Value>
class OrderedMap {
public:
    // False when the key is there already; its value stays.
    bool add(const Key& key, Value value)
    {
        if (m_Keys.size() * 2 >= m_Places.size()) spread(m_Places.size() * 2);
        uint32_t& place = m_Places[slotOf(key)];
        if (place != NONE) return false;
        place = uint32_t(m_Keys.size());
        m_Keys.push_back(key);
        m_Values.push_back(std::move(value));
        return true;
    }

    // A value that takes the place of another one stands where that one stood.
    void set(const Key& key, Value value)
    {
        if (Value* held = find(key))
            *held = std::move(value);
        else
            add(key, std::move(value));
    }

    Value* find(const Key& key)
    {
        const uint32_t place = m_Keys.empty() ? NONE : m_Places[slotOf(key)];
        return place == NONE ? nullptr : &m_Values[place];
    }
    const Value* find(const Key& key) const { return const_cast<OrderedMap*>(this)->find(key); }

    bool remove(const Key& key)
    {
        const Value* found = find(key);
        if (!found) return false;
        const ptrdiff_t place = found - m_Values.data();
        m_Keys.erase(m_Keys.begin() + place);
        m_Values.erase(m_Values.begin() + place);
        spread(m_Places.size());
        return true;
    }

    void reserve(size_t count)
    {
        m_Keys.reserve(count);
        m_Values.reserve(count);
        if (count * 2 >= m_Places.size()) spread(std::bit_ceil(count * 2 + 1));
    }
    void clear()
    {
        m_Places.assign(m_Places.size(), NONE);
        m_Keys.clear();
        m_Values.clear();
    }

    // Both show the map as it is, also after later changes. They are of the same length and order.
    const std::vector<Value>& values() const { return m_Values; }
    const std::vector<Key>& keys() const { return m_Keys; }
    size_t size() const { return m_Values.size(); }
    bool empty() const { return m_Values.empty(); }

private:
    static constexpr uint32_t NONE = UINT32_MAX;

    // Where the place of this key is noted, or would be: the first free slot from its own one on.
    size_t slotOf(const Key& key) const
    {
        // Most keys are ids that follow each other; so do their slots, which keeps them in the cache.
        const size_t mask = m_Places.size() - 1, hash = std::hash<Key>()(key);
        size_t slot = (hash + (hash >> 8) + (hash >> 16)) & mask;
        while (m_Places[slot] != NONE && !(m_Keys[m_Places[slot]] == key)) slot = (slot + 1) & mask;
        return slot;
    }
    void spread(size_t slots)
    {
        m_Places.assign(std::max<size_t>(slots, 8), NONE);
        for (uint32_t place = 0; place < m_Keys.size(); ++place) m_Places[slotOf(m_Keys[place])] = place;
    }

    std::vector<uint32_t> m_Places; // a power of two, at most half full
    std::vector<Key> m_Keys;
    std::vector<Value> m_Values;
};
