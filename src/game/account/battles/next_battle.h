#pragma once
#include "engine/reflect/ref.h"
#include "game/core/config/scene_names.h"
#include "game/core/config/unit_pilot_obj.h"

#include <memory>
#include <string>
#include <vector>

class InventoryNet;
class StageInfo;
enum class StageType;
struct BattleKind;
struct ClientBattleResult;
struct NetFriendInfo;
struct NetPilotInfo;
struct NetShipInfo;
struct NetUnitInfo;
struct UnitAttrib;

// The next battle, or the one that runs.
class NextBattle {
public:
    NextBattle();
    ~NextBattle();
    static NextBattle* I(); // the live one, see RuntimeDataManager

    // One unit of a battle.
    struct BattleUnitInfo {
        std::string m_HeaderName; // over a helper's unit; empty for the player's own
        std::shared_ptr<NetUnitInfo> m_UnitInfo;
        std::shared_ptr<NetPilotInfo> m_PilotInfo;
    };

    Ref<StageInfo> battleStageInfo;
    StageType battleStageType() const;
    const BattleKind& battleKind() const; // what this kind of battle has of its own
    int battleStageStartWave = 0;         // both 0: the whole stage
    int battleStageEndWave = 0;
    std::string battleEndLevelName = SceneNames::Main;
    std::shared_ptr<ClientBattleResult> battleRecord;
    std::vector<BattleUnitInfo> battleUnitArray;   // the first is steered by the player
    std::vector<BattleUnitInfo> battleAIUnitArray; // fight beside him by themselves
    std::shared_ptr<UnitAttrib> battleUnitAttribBonus;
    std::vector<std::shared_ptr<NetShipInfo>> battleShipArray; // one or none

    // Screens choose one of these before they load a battle; false: there is nobody to fight. The start command comes
    // afterwards, since its reply brings the record with the server's number of the battle.
    bool SetDefaultBattleInfo(); // the current party
    bool SetGuildBattleInfo(const std::vector<UnitPilotObj>& tarvexObjList, int shipID);
    bool SetStarWarBattleInfo(const std::vector<std::shared_ptr<NetFriendInfo>>& friendHelper); // with friends' leaders
    // Leaves the record to the caller.
    bool SetFactionWarBattleInfo(const std::vector<int>& charInfoIds, const std::vector<int>& pilotInfoIds, int shipID);

private:
    void prepareBattle(const InventoryNet& account, int shipId);
};
