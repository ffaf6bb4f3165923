#pragma once
#include "engine/object/component.h"
#include "game/account/net_object_group.h"

class ShipCaptainInfo;

struct NetPlayerInfo : NetObject {
    int Id = 0;
    int Level = 1;
    int RankTitle = 0;
    int ObjectId() const override { return Id; }
};

// What the player has made of a unit. Without a level it is only known, not owned.
struct NetUnitInfo : NetObject {
    int CharInfoId = 0;
    int Level = 0;
    int Star = 0;
    int Quality = 0;
    int ObjectId() const override { return CharInfoId; }
    bool isUnlocked() const { return Level > 0; }
};

struct NetPilotInfo : NetObject {
    int PilotInfoId = 0;
    int Level = 0;
    int Star = 0;
    int ObjectId() const override { return PilotInfoId; }
    bool isUnlocked() const { return Level > 0; }
};

struct NetShipCaptainInfo : NetObject {
    int ShipCaptainInfoId = 0;
    int Star = 0;
    int ObjectId() const override { return ShipCaptainInfoId; }
    ShipCaptainInfo* shipCaptainInfo() const;
};

struct NetStageInfo : NetObject {
    int StageId = 0;
    int WinCount = 0;
    int ObjectId() const override { return StageId; }
};

// The player's account, as the server last told it.
class InventoryNet : public Component {
public:
    // The live one; made on first use, and never again once there has been one.
    static InventoryNet* I();

    std::shared_ptr<NetShipCaptainInfo> GetShipCaptainInfo(int captainId) const { return shipCaptainGroup.GetNetObject(captainId); }
    std::shared_ptr<NetStageInfo> GetStageHistory(int stageId) const { return stageHistoryGroup.GetNetObject(stageId); }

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
