#pragma once
#include <map>
#include <optional>
#include <set>

// A map that notes which of its things were taken for a change. Only those are saved, and changes can be taken back.
template<class T, class Key = int>
class Shelf {
public:
    using key_type = Key;
    using mapped_type = T;

    auto begin() const { return m_Things.begin(); }
    auto end() const { return m_Things.end(); }
    auto rbegin() const { return m_Things.rbegin(); }
    auto find(const Key& key) const { return m_Things.find(key); }
    bool contains(const Key& key) const { return m_Things.contains(key); }
    size_t size() const { return m_Things.size(); }
    const T& at(const Key& key) const { return m_Things.at(key); }

    // ---- for changes
    T& at(const Key& key) { return notice(key), m_Things.at(key); }
    T& operator[](const Key& key) { return notice(key), m_Things[key]; }
    std::map<Key, T>& all()
    {
        for (const auto& [key, thing] : m_Things) notice(key);
        return m_Things;
    }
    void erase(Key key) { notice(key), m_Things.erase(key); }
    void clear() { all().clear(); }

    // Changes after remember() can be undone with takeBack() until settle().
    void remember() { m_Before.emplace(); }
    void settle() { m_Before.reset(); }
    void takeBack()
    {
        for (auto& [key, before] : *m_Before)
            if (before)
                m_Things.insert_or_assign(key, std::move(*before));
            else
                m_Things.erase(key);
        settle();
    }
    std::set<Key> takeNoticed() { return std::exchange(m_Noticed, {}); }

private:
    void notice(const Key& key)
    {
        m_Noticed.insert(key);
        if (!m_Before || m_Before->contains(key)) return;
        const auto found = m_Things.find(key);
        m_Before->emplace(key, found == m_Things.end() ? std::nullopt : std::optional(found->second));
    }

    std::map<Key, T> m_Things;
    std::set<Key> m_Noticed;
    std::optional<std::map<Key, std::optional<T>>> m_Before; // as they were; without a value: new
};
