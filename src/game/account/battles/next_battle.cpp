/*
 * Chooses the units, pilots and ship of the next battle from the player's account. Each Set method
 * first empties both unit lists, so after a false nobody is left over from the battle before. Once
 * the units are found, prepareBattle adds the bonus, the ship and the scene to return to; on a
 * false these keep their earlier values. The stage itself is not chosen here.
 */
#include "game/account/battles/next_battle.h"

#include "game/account/battles/client_battle_result.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config_manager.h"
#include "game/tables/stages/battle_kind.h"
#include "game/tables/stages/stage_info.h"

using Unit = NextBattle::BattleUnitInfo;

NextBattle::NextBattle() = default;
NextBattle::~NextBattle() = default;

NextBattle* NextBattle::I() { return RuntimeDataManager::I(); }

StageType NextBattle::battleStageType() const
{
    // Without a stage the type is Normal, so battleKind gives an answer even before one is chosen.
    return battleStageInfo ? battleStageInfo->stageType : StageType::Normal;
}

const BattleKind& NextBattle::battleKind() const { return kindOf(battleStageType()); }

// ---- who fights

// Null for what is not unlocked; the account may have a record with shards of it.
template<class T>
static std::shared_ptr<T> ready(std::shared_ptr<T> record)
{
    return record && record->isUnlocked() ? record : nullptr;
}

// A unit with its pilot. What the player has not unlocked is null.
static Unit seat(const InventoryNet& account, int unitId, int pilotId)
{
    // A seat can have a unit without a pilot or a pilot without a unit. The callers that need
    // somebody to fight test m_UnitInfo only.
    return {"", ready(account.GetUnitInfo(unitId)), ready(account.GetPilotInfo(pilotId))};
}

void NextBattle::prepareBattle(const InventoryNet& account, int shipId)
{
    battleUnitAttribBonus = std::make_shared<UnitAttrib>(account.GetCharCollectionAttrib());
    battleShipArray.clear();
    // A missing or locked ship is no failure: the array stays empty and the preparation goes on.
    if (const auto ship = ready(account.GetShipInfo(shipId))) battleShipArray.push_back(ship);
    // This is set back at each preparation, so a caller that wants another scene must set it after
    // the Set method.
    battleEndLevelName = SceneNames::Main;
}

bool NextBattle::SetDefaultBattleInfo()
{
    battleUnitArray.clear();
    battleAIUnitArray.clear();
    const InventoryNet* account = InventoryNet::I();
    const auto party = account ? account->GetCurrentPartyInfo() : nullptr;
    if (!party) return false;

    const auto units = party->EnumCharInfoId(), pilots = party->EnumPilotInfoId();
    std::vector<Unit> seats;
    bool somebody = false;
    // Units and pilots are paired by index, so both lists must be of the same length. Empty seats
    // keep their places: if only the second unit is unlocked, the array is null, unit, null.
    for (size_t i = 0; i < units.size(); ++i) {
        seats.push_back(seat(*account, units[i], pilots[i]));
        somebody |= seats[i].m_UnitInfo != nullptr;
    }
    if (!somebody) return false;

    battleUnitArray = seats;
    prepareBattle(*account, GameConfigManager::I()->TeamShipId);
    battleRecord = std::make_shared<ClientBattleResult>();
    battleStageStartWave = battleStageEndWave = 0;
    return true;
}

// Locked units leave no gap here: if the first of three chosen is locked, the player controls the
// second and the third becomes a helper.
bool NextBattle::SetGuildBattleInfo(const std::vector<UnitPilotObj>& tarvexObjList, int shipID)
{
    battleUnitArray.clear();
    battleAIUnitArray.clear();
    const InventoryNet* account = InventoryNet::I();
    if (!account) return false;
    // The player controls the first unit that he has.
    for (const UnitPilotObj& chosen : tarvexObjList)
        if (Unit unit = seat(*account, chosen.tarvexId, chosen.pilotId); unit.m_UnitInfo)
            (battleUnitArray.empty() ? battleUnitArray : battleAIUnitArray).push_back(unit);
    if (battleUnitArray.empty()) return false;

    prepareBattle(*account, shipID);
    battleRecord = std::make_shared<ClientBattleResult>();
    battleStageStartWave = battleStageEndWave = 0;
    return true;
}

// The wave range is left as it is, unlike in the other Set methods. Helpers without a leader unit
// are passed over, and the units of friends are taken as they come, without the test for unlocking
// that seat makes.
bool NextBattle::SetStarWarBattleInfo(const std::vector<std::shared_ptr<NetFriendInfo>>& friendHelper)
{
    battleUnitArray.clear();
    battleAIUnitArray.clear();
    const InventoryNet* account = InventoryNet::I();
    const auto party = account ? account->GetCurrentPartyInfo() : nullptr;
    if (!party) return false;
    const Unit leader = seat(*account, party->LeaderCharInfoId, party->LeaderPilotInfoId);
    if (!leader.m_UnitInfo) return false;

    // The leader is the only entry, so he is the one the player controls.
    battleUnitArray.push_back(leader);
    for (const std::shared_ptr<NetFriendInfo>& helper : friendHelper)
        if (helper->LeaderUnit)
            battleAIUnitArray.push_back({helper->Nickname, helper->LeaderUnit, helper->LeaderPilot});
    prepareBattle(*account, GameConfigManager::I()->TeamShipId);
    battleRecord = std::make_shared<ClientBattleResult>();
    return true;
}

bool NextBattle::SetFactionWarBattleInfo(const std::vector<int>& charInfoIds, const std::vector<int>& pilotInfoIds,
                                         int shipID)
{
    battleUnitArray.clear();
    battleAIUnitArray.clear();
    const InventoryNet* account = InventoryNet::I();
    if (!account) return false;
    // There are three seats whatever the lists hold. Two units and one pilot give a pair, a unit
    // looked up with pilot id 0, and an empty seat, so readers must expect a null m_UnitInfo.
    for (size_t i = 0; i < 3; ++i)
        battleUnitArray.push_back(i < charInfoIds.size()
                                      ? seat(*account, charInfoIds[i], i < pilotInfoIds.size() ? pilotInfoIds[i] : 0)
                                      : Unit());
    prepareBattle(*account, shipID);
    battleStageStartWave = battleStageEndWave = 0;
    return true;
}
