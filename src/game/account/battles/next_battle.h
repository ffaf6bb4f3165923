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

// The battle in progress, or the one that comes next.
class NextBattle {
public:
    NextBattle();
    ~NextBattle();
    static NextBattle* I(); // the live one, see RuntimeDataManager

    // One unit of a battle.
    struct BattleUnitInfo {
        std::string m_HeaderName; // name above a helper's unit; empty for the player's own
        std::shared_ptr<NetUnitInfo> m_UnitInfo;
        std::shared_ptr<NetPilotInfo> m_PilotInfo;
    };

    Ref<StageInfo> battleStageInfo;
    StageType battleStageType() const;
    const BattleKind& battleKind() const; // the rules of this kind of battle
    int battleStageStartWave = 0;         // both 0: the whole stage
    int battleStageEndWave = 0;
    std::string battleEndLevelName = SceneNames::Main;
    std::shared_ptr<ClientBattleResult> battleRecord;
    std::vector<BattleUnitInfo> battleUnitArray;   // the player controls the first
    std::vector<BattleUnitInfo> battleAIUnitArray; // helpers, controlled by the game
    std::shared_ptr<UnitAttrib> battleUnitAttribBonus;
    std::vector<std::shared_ptr<NetShipInfo>> battleShipArray; // one or none

    // A screen calls one of these before it loads a battle; false: no unit can fight. Send the start command only
    // afterwards: these make a new battleRecord, and the reply puts the server's id of the battle into it.
    bool SetDefaultBattleInfo(); // the current party
    bool SetGuildBattleInfo(const std::vector<UnitPilotObj>& tarvexObjList, int shipID);
    bool SetStarWarBattleInfo(const std::vector<std::shared_ptr<NetFriendInfo>>&
                                  friendHelper); // the player's leader, helped by those of friends
    // Does not make a battleRecord; the caller does.
    bool SetFactionWarBattleInfo(const std::vector<int>& charInfoIds, const std::vector<int>& pilotInfoIds, int shipID);

private:
    void prepareBattle(const InventoryNet& account, int shipId);
};
