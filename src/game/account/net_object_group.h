#pragma once
#include "engine/data/ordered_map.h"
#include "game/account/net_object.h"

// The records of one kind, by key. Whoever changes it tells the screens that show it; an error in one of them is logged
// and keeps neither the others nor the account from going on.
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
    // In the order in which the keys first came; a view of the collection as it is.
    const std::vector<std::shared_ptr<T>>& GetNetObjectList() const { return m_InfoList.values(); }
    int GetNetObjectCount() const { return int(m_InfoList.size()); }
    template<class Counts>
    int CountIf(Counts counts) const
    {
        return int(std::ranges::count_if(
            GetNetObjectList(), [&](const std::shared_ptr<T>& record) { return std::invoke(counts, *record); }));
    }

    // Tells nobody. False when the key is there already; then nothing changes.
    bool AddNetObject(std::shared_ptr<T> netObj)
    {
        T& added = *netObj;
        if (!m_InfoList.add(added.ObjectId(), std::move(netObj))) return false;
        if (infoUpdated || added.infoUpdated) added.infoUpdated = infoUpdated;
        return true;
    }
    // Tells nobody either. With room for so many new ones.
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
    // All or nothing.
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
