/*
 * Brings outside help into the fight: the ship's skills, orders to the AI of the player's team,
 * and units called by skills. UseShipSkill relies on CanUseShipSkill for its checks, then starts a
 * playback for each learnt skill, begins the shared cool-down and notes the use for the report.
 * Summoning runs as a coroutine, because a character may have to be loaded before it can appear;
 * an NPC comes from the enemy spawner instead.
 */
#include "engine/time/clocks.h"
#include "game/account/roster/net_ship_info.h"
#include "game/account/roster/net_unit_info.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/minds/unit_ai.h"
#include "game/battle/minds/unit_player.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/units/attributes/char_attrib_cpn.h"
#include "game/battle/units/skills/skill_playback.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_team.h"
#include "game/core/util/vector3b.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/skills/summon_npc_param.h"
#include "game/tables/units/npc_ai_info.h"
#include "game/tables/units/unit_info.h"

// ---- the ship overhead

static std::shared_ptr<NetShipInfo> shipOfBattle()
{
    const auto& ships = state().battleShipArray;
    // Only the first ship takes part. Callers get either null or a ship whose shipInfo is there,
    // so they may use it unchecked.
    return !ships.empty() && ships[0] && ships[0]->shipInfo() ? ships[0] : nullptr;
}

static bool isLearnt(const ShipSkillInfo& slot, const NetShipInfo& ship)
{
    // CalcSkillLevel gives 0 or less for a skill that this ship level hasn't reached; such slots
    // are passed over.
    return slot.m_SkillInfo && slot.CalcSkillLevel(ship.Level) > 0;
}

bool BattleManager::CanUseShipSkill() const
{
    const auto ship = shipOfBattle();
    // The expiry time starts at 0, so the first use needs no waiting. At least one learnt skill is
    // required, otherwise the cool-down would be spent on nothing.
    return m_ControlUnit && ship && clocks().game() >= shipSkillCoolDownExpireTime &&
           std::ranges::any_of(ship->shipInfo()->shipSkillInfo,
                               [&](const ShipSkillInfo& slot) { return isLearnt(slot, *ship); });
}

void BattleManager::UseShipSkill()
{
    // Also guards what follows: afterwards both the ship and m_ControlUnit are known to exist.
    if (!CanUseShipSkill()) return;
    const auto ship = shipOfBattle();
    ShipInfo& info = *ship->shipInfo();
    const auto modifiers = GetSKillModifier(info, ship->EquippedShipCaptainInfoId);
    const Placement& place = m_ControlUnit->object().world();
    for (const ShipSkillInfo& slot : info.shipSkillInfo) {
        if (!isLearnt(slot, *ship)) continue;
        // spawnPosition is relative to the controlled unit, so it moves and turns with where that
        // unit stands and faces.
        ShipSkillPlayback& playback =
            SceneObject::copy(*m_ShipSkillPlaybackPrefab, place.pointToWorld(slot.spawnPosition), place.rotation);
        playback.Init(m_ControlUnit->SideId(), ship->Level, *slot.m_SkillInfo, slot.CalcSkillLevel(ship->Level),
                      {modifiers.begin(), modifiers.end()});
        playback.setSkillTargetSelf(m_ControlUnit.get());
        playback.setSkillTargetTeam({m_PlayerTeam->begin(), m_PlayerTeam->end()});
    }
    shipSkillCoolDownDuration = CalcCoolDown(info, ship->Quality, ship->EquippedShipCaptainInfoId);
    // Measured on the game clock, the one CanUseShipSkill reads: used at 100 with a cool-down of
    // 30, the ship is ready again at 130.
    shipSkillCoolDownExpireTime = clocks().game() + double(shipSkillCoolDownDuration);
    // Written only on use, so a report without a ship skill keeps the initial 0.
    m_ShipInfoId = ship->ShipInfoId;
    ++m_ShipSkillUsedCount;
    onShipSkillUsed(&info, shipSkillCoolDownDuration, shipSkillCoolDownDuration);
}

// ---- orders of the stage, for players who let the game play

void BattleManager::ChangePlayerAICommand(CommandEnum commandType, IAttacked* commandTarget, const Vector3& commandPos,
                                          std::shared_ptr<std::vector<Ref<IAttacked>>> alternativeTargets,
                                          bool isAlternativeTargetReferer)
{
    // Walks over a copy, so the loop stays valid even if an order leads to a change in the team.
    for (const Ref<Unit>& unit : std::vector(*m_PlayerTeam)) {
        if (!unit) continue;
        auto* hands = dynamic_cast<UnitPlayer*>(unit->unitControllerComponent.get());
        // A unit with a UnitPlayer takes the order through the AI attached to that controller; if
        // there is none, its own UnitAI is used. Units without either are skipped. All minds share
        // one list of alternative targets.
        UnitAI* mind = hands && hands->aiControllerBase ? hands->aiControllerBase.get() : unit->get<UnitAI>();
        if (mind)
            mind->setBackgroundCommand(commandType, commandTarget, commandPos, alternativeTargets,
                                       isAlternativeTargetReferer);
    }
}

// ---- whom skills call

void BattleManager::SummonNPC(const SummonNPCParam& summonNPCParam, int sideId, bool isNPCAttrib, int charLevel,
                              float lifeTime, const Vector3& spawnerPosition, float eulerY)
{
    start(SummonTask(summonNPCParam, sideId, isNPCAttrib, charLevel, lifeTime, spawnerPosition, eulerY));
}

// Takes the parameter and the position by value, because the references given to SummonNPC may be
// gone by the time loading has finished.
Task BattleManager::SummonTask(SummonNPCParam summonNPCParam, int sideId, bool isNPCAttrib, int charLevel,
                               float lifeTime, Vector3 position, float eulerY)
{
    constexpr double STAYS_AFTERWARDS = 5;
    if (!summonNPCParam.guestCharInfo) co_return;
    SceneObject* summoned = nullptr;
    if (isNPCAttrib) {
        if (m_EnemySpawnerRoot) summoned = m_EnemySpawnerRoot->SummonNPC(summonNPCParam.npcSubIndex, position, eulerY);
    } else {
        const auto record = std::make_shared<NetUnitInfo>();
        record->ForceCharInfo(summonNPCParam.guestCharInfo.get());
        record->Level = charLevel;
        record->Star = summonNPCParam.guestCharParam.Star;
        record->Quality = summonNPCParam.guestCharParam.Quality;
        co_await LoadForBattle(record);
        // A failed load ends the summoning quietly, before any object has been created.
        if (!record->isLoadResSuccess()) co_return;
        summoned = &SceneObject::copy(*m_GuestUnitPrefab, position, Vector3B::EulerYQuaternion(eulerY)).object();
        summoned->get<CharAttribCPN>()->charUnitInfo = record;
        if (NPCAiInfo* temper = summoned->get<NPCAiInfo>()) { // it stays briefly and fights all the while
            temper->paraRec.attackInitiative = 1;
            temper->paraRec.attackKnockDown = true;
        }
    }
    // Still null if there is no spawner or it has delivered nothing.
    if (!summoned) co_return;
    // Replaces the side that came with the prefab or the spawner by the one asked for.
    if (Unit* unit = summoned->get<Unit>()) unit->sideId = sideId;
    // The AI stops at lifeTime and the object goes 5 later: with a lifeTime of 10 the unit stops
    // acting at 10 and is destroyed at 15.
    summoned->destroy(double(lifeTime) + STAYS_AFTERWARDS);
    if (UnitAI* mind = summoned->get<UnitAI>()) mind->callLater(&UnitAI::disable, double(lifeTime));
    // Applies to both kinds of summoned unit, unlike the attack settings above, which only loaded
    // characters get.
    if (NPCAiInfo* temper = summoned->get<NPCAiInfo>()) temper->paraRec.disperseMoveDisable = true;
}
