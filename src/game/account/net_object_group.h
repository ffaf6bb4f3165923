#pragma once
#include "engine/data/ordered_map.h"
#include "game/account/net_object.h"

// The records of one kind, by key. Changes raise infoUpdated, unless noted. An exception in one subscriber is logged;
// the others are still called.
template<class T>
class NetObjectGroup {
public:
    explicit NetObjectGroup(bool canRemove = false) : canRemoveObject(canRemove) {}

    Event<> infoUpdated;
    bool canRemoveObject;

    std::shared_ptr<T> GetNetObject(int infoId) const
    {
        const std::shared_ptr<T>* found = m_InfoList.find(infoId);
        return found ? *found : nullptr;
    }
    // In the order in which the keys were first added. Not a copy: it changes with the group.
    const std::vector<std::shared_ptr<T>>& GetNetObjectList() const { return m_InfoList.values(); }
    int GetNetObjectCount() const { return int(m_InfoList.size()); }
    template<class Counts>
    int CountIf(Counts counts) const
    {
        return int(std::ranges::count_if(
            GetNetObjectList(), [&](const std::shared_ptr<T>& record) { return std::invoke(counts, *record); }));
    }

    // Does not raise infoUpdated. Returns false and changes nothing when the key is already there.
    bool AddNetObject(std::shared_ptr<T> netObj)
    {
        T& added = *netObj;
        if (!m_InfoList.add(added.ObjectId(), std::move(netObj))) return false;
        if (infoUpdated || added.infoUpdated) added.infoUpdated = infoUpdated;
        return true;
    }
    // Removes all records and reserves memory for new ones. Does not raise infoUpdated.
    void InitList(size_t expected = 0)
    {
        m_InfoList.clear();
        m_InfoList.reserve(expected);
    }
    void TriggerInfoUpdated() { infoUpdated.raiseGuarded(); }

    // Adds or replaces. A record that replaces another keeps its own subscribers.
    void UpdateNetObject(std::shared_ptr<T> netObj)
    {
        store(std::move(netObj));
        TriggerInfoUpdated();
    }
    void UpdateNetObject(const std::vector<std::shared_ptr<T>>& netObjList)
    {
        for (const std::shared_ptr<T>& netObj : netObjList) store(netObj);
        TriggerInfoUpdated();
    }

    bool RemoveNetObject(int infoId)
    {
        if (!canRemoveObject || !m_InfoList.remove(infoId)) return false;
        TriggerInfoUpdated();
        return true;
    }
    // Removes all of them, or none when one is missing.
    bool RemoveNetObject(const std::vector<int>& infoIdList)
    {
        auto isHeld = [this](int infoId) { return m_InfoList.find(infoId) != nullptr; };
        if (!canRemoveObject || !std::all_of(infoIdList.begin(), infoIdList.end(), isHeld)) return false;
        for (int infoId : infoIdList) m_InfoList.remove(infoId);
        TriggerInfoUpdated();
        return true;
    }

private:
    void store(std::shared_ptr<T> netObj)
    {
        if (!AddNetObject(netObj)) m_InfoList.set(netObj->ObjectId(), netObj);
    }

    OrderedMap<int, std::shared_ptr<T>> m_InfoList;
};
