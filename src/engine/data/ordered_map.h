#pragma once
#include <cstddef>
#include <unordered_map>
#include <vector>

// A map that keeps its entries in the order in which their keys first came.
template<class Key, class Value>
class OrderedMap {
public:
    // False when the key is there already; its value stays.
    bool add(const Key& key, Value value)
    {
        if (!m_Places.try_emplace(key, m_Values.size()).second) return false;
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
        auto place = m_Places.find(key);
        return place == m_Places.end() ? nullptr : &m_Values[place->second];
    }
    const Value* find(const Key& key) const { return const_cast<OrderedMap*>(this)->find(key); }

    bool remove(const Key& key)
    {
        auto found = m_Places.find(key);
        if (found == m_Places.end()) return false;
        size_t place = found->second;
        m_Places.erase(found);
        m_Keys.erase(m_Keys.begin() + place);
        m_Values.erase(m_Values.begin() + place);
        for (; place < m_Keys.size(); ++place) m_Places[m_Keys[place]] = place;
        return true;
    }

    void clear()
    {
        m_Places.clear();
        m_Keys.clear();
        m_Values.clear();
    }

    // Both show the map as it is, also after later changes. They are of the same length and order.
    const std::vector<Value>& values() const { return m_Values; }
    const std::vector<Key>& keys() const { return m_Keys; }
    size_t size() const { return m_Values.size(); }
    bool empty() const { return m_Values.empty(); }

private:
    std::unordered_map<Key, size_t> m_Places;
    std::vector<Key> m_Keys;
    std::vector<Value> m_Values;
};
