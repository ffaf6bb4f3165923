#pragma once
#include "engine/data/ordered_map.h"
#include "engine/object/component.h"

class ShipCaptainInfo;

struct NetPlayerInfo {
    int Level = 1;
    int RankTitle = 0;
};

// What the player has made of a unit. Without a level it is only known, not owned.
class NetUnitInfo {
public:
    int CharInfoId = 0;
    int Level = 0;
    int Star = 0;
    int Quality = 0;

    bool isUnlocked() const { return Level > 0; }
};

class NetPilotInfo {
public:
    int PilotInfoId = 0;
    int Level = 0;
    int Star = 0;

    bool isUnlocked() const { return Level > 0; }
};

class NetShipCaptainInfo {
public:
    int ShipCaptainInfoId = 0;
    int Star = 0;

    ShipCaptainInfo* shipCaptainInfo() const;
};

class NetStageInfo {
public:
    int StageId = 0;
    int WinCount = 0;
};

// The records of one kind in the account, by id.
template<class T>
class NetObjectGroup {
public:
    const std::vector<std::shared_ptr<T>>& GetNetObjectList() const { return m_Objects.values(); }
    T* GetNetObject(int id) const
    {
        const std::shared_ptr<T>* found = m_Objects.find(id);
        return found ? found->get() : nullptr;
    }
    void AddNetObject(int id, std::shared_ptr<T> object) { m_Objects.set(id, std::move(object)); }

private:
    OrderedMap<int, std::shared_ptr<T>> m_Objects;
};

// The player's account, as the server last told it.
class InventoryNet : public Component {
public:
    // The live one; made on first use, and never again once there has been one.
    static InventoryNet* I();

    NetShipCaptainInfo* GetShipCaptainInfo(int captainId) const { return shipCaptainGroup.GetNetObject(captainId); }
    NetStageInfo* GetStageHistory(int stageId) const { return stageHistoryGroup.GetNetObject(stageId); }

    NetPlayerInfo playerInfo;
    NetObjectGroup<NetUnitInfo> unitGroup;
    NetObjectGroup<NetPilotInfo> pilotGroup;
    NetObjectGroup<NetShipCaptainInfo> shipCaptainGroup;
    NetObjectGroup<NetStageInfo> stageHistoryGroup;

protected:
    void created() override;
    void destroyed() override;

private:
    DESCRIBED(InventoryNet, Component)
};
