/*
 * Creates the units of a cooperative battle and keeps the clients in step about them. The player
 * tasks load a record first, then copy a prefab and fill it in; guests, helpers and enemies are
 * entered in maps under ids, by which they are found later. The host makes the enemies and
 * announces them, and RemoteCreateEnemyUnit builds the same enemy under the same id elsewhere.
 * Hits on enemies go through CountPlayerHit, where the host adds up the damage that
 * GetDamageRankByIndex turns into ranks. Such a hit can also hand the enemy over to the attacker's
 * client.
 */
#include "engine/device/log.h"
#include "engine/navigation/ground.h"
#include "engine/scene/resources.h"
#include "engine/text/format.h"
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_unit_info.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/minds/nl_unit_ai.h"
#include "game/battle/minds/nl_unit_player.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/units/attributes/char_attrib_cpn.h"
#include "game/battle/units/attributes/npc_attrib_cpn.h"
#include "game/battle/units/looks/model_feature.h"
#include "game/battle/units/nl_unit.h"
#include "game/battle/units/unit_team.h"
#include "game/core/util/vector3b.h"
#include "game/net/room/nl_room_manager.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/unit_info.h"

using enum NLHandlerType;

static constexpr float TO_THE_TEAM = 180; // degrees; turned towards the team
static constexpr double FALLEN_STAYS = 1;
static constexpr float ARRIVAL_PROTECTED = 1.2f;

// Gives null when there is no controlled unit or when it is not an NLUnit, so callers have to
// allow for that.
NLUnit* BattleCoopManager::OwnUnit() const { return dynamic_cast<NLUnit*>(m_ControlUnit.get()); }

std::vector<Ref<Unit>> BattleCoopManager::GuestTeamList() const
{
    std::vector<Ref<Unit>> guests;
    // An entry may hold an empty mind, so the list can be shorter than the map.
    for (const auto& [index, mind] : m_NetUnitMap)
        if (mind) guests.push_back(mind->m_NetworkUnit);
    return guests;
}

// ---- players

// Loads a player's unit and pilot. Its record tells whether it worked.
Task BattleCoopManager::LoadPlayer(std::shared_ptr<NLPlayerClient> player)
{
    if (!player->m_UnitInfo || !player->m_UnitInfo->charInfo()) co_return;
    co_await LoadForBattle(player->m_UnitInfo, player->m_PilotInfo);
    co_await Resources::unloadUnused();
}

// LoadPlayer returns nothing to its callers, so they ask this afterwards. The null checks are
// repeated here because LoadPlayer also ends quietly when there is no unit record.
static bool hasCome(const NLPlayerClient& player)
{
    return player.m_UnitInfo && player.m_UnitInfo->charInfo() && player.m_UnitInfo->isLoadResSuccess();
}

// Used for the own player and for guests. A place with yaw 30 gives a unit with yaw 210. The
// prefab must carry an NLUnit, since the cast to a reference throws std::bad_cast otherwise.
static NLUnit& standPlayer(Unit& prefab, const NLPlayerClient& player, const Vector3& position, float yaw)
{
    Unit& unit = SceneObject::copy(prefab, position, Vector3B::EulerYQuaternion(yaw + TO_THE_TEAM));
    CharAttribCPN& attrib = *unit.get<CharAttribCPN>();
    attrib.charUnitInfo = player.m_UnitInfo;
    attrib.charPilotInfo = player.m_PilotInfo;
    return dynamic_cast<NLUnit&>(unit);
}

// The record is taken as a shared_ptr by value, so the coroutine keeps it alive during its waits.
// If loading fails, the task ends before it has changed the team, the controlled unit or the
// damage map.
Task BattleCoopManager::CreateOwnerUnit(int playerUniqueId, std::shared_ptr<NLPlayerClient> playerInfo)
{
    co_await LoadPlayer(playerInfo);
    if (!hasCome(*playerInfo)) co_return;
    const StartPlace place = startPlace(playerUniqueId);
    NLUnit& unit = standPlayer(*m_PlayerUnitPrefab, *playerInfo, place.position, place.yaw);
    unit.InitPlayerDetail(playerUniqueId, playerInfo->m_PlayerName);
    unit.dieEvent.add(this, &BattleCoopManager::OnPlayerDie);
    unit.team = m_PlayerTeam;
    m_PlayerTeam->push_back(&unit);
    m_ControlUnit = &unit;
    // CountPlayerHit adds only to ids that it finds in this map. Without the entry the player's
    // damage would be dropped and his rank would be 0.
    m_NetUnitDamageMap[playerUniqueId] = 0;
    if (auto* hands = dynamic_cast<UnitPlayer*>(unit.unitControllerComponent.get())) hands->InitBattleSceneObject(true);
}

Task BattleCoopManager::CreateGuestUnit(int playerUniqueId, std::shared_ptr<NLPlayerClient> playerInfo)
{
    constexpr float ABOVE_GROUND = 0.05f, PROTECTED = 5;
    co_await LoadPlayer(playerInfo);
    if (!hasCome(*playerInfo)) co_return;
    const StartPlace place = startPlace(playerUniqueId);
    // The guest stands two body radii ahead of the start place, in the direction of its yaw: a
    // radius of 0.6 moves him by 1.2. The same distance is handed to the ground search, which
    // takes position both as its start and as its result.
    const float reach = 2 * playerInfo->m_UnitInfo->charInfo()->bodyRadius;
    Vector3 position = place.position + Vector3B::EulerYVector(place.yaw) * reach;
    Ground::nearest(position, reach, position);
    NLUnit& unit = standPlayer(*m_GuestUnitPrefab, *playerInfo, position + UP * ABOVE_GROUND, place.yaw);
    unit.InitGuestPlayerDetail(playerUniqueId, playerInfo->m_PlayerName);
    // Only the client that owns the unit sends the death, so that it is not told several times.
    // OnGuestDie runs in either case.
    unit.dieEvent.add(this, [this, &unit](IAttacker* attacker) {
        // Players tell of their own machines, the host of those whose players have left.
        if (unit.IsNetworkOwner())
            NLRoomManager::I()->SendMessagePack(NLMessagePack(PLAYER_STATUS_SYNC_DEAD, unit.m_RoomUnitUniqueId));
        OnGuestDie(attacker);
    });
    unit.addProtectFurtherDamage(PROTECTED);
    NLUnitAI& mind = *unit.get<NLUnitAI>();
    mind.setEnablePassiveAction(false);

    // A guest can be created again under an id that is already in use. The old unit must be
    // destroyed before the entry is overwritten, because the map would no longer lead to it
    // afterwards.
    Ref<NLUnitAI>& entry = m_NetUnitMap[playerUniqueId];
    if (entry) entry->object().destroy();
    entry = &mind;
    m_NetUnitDamageMap[playerUniqueId] = 0;
    // Looked up after the waits, as the room may have changed while the unit was loading.
    const auto& players = NLRoomManager::I()->m_RoomPlayerMap;
    const auto player = players.find(playerUniqueId);
    if (player == players.end() || !player->second->m_Connected)
        mind.SwitchToHostControlAI(); // the player has left meanwhile
}

// ---- helpers

Task BattleCoopManager::CreateHelperUnit()
{
    co_await nextFrame();
    while (m_EnemySpawnerRoot && !m_EnemySpawnerRoot->StartupFinish()) co_await nextFrame(); // it brings the programme
    const Ref<EnemySpawnProgramme> programme = m_EnemySpawnerRoot ? m_EnemySpawnerRoot->spawnProgramme : nullptr;
    if (!programme) co_return;
    const Ref<StageInfo> stage = state().battleStageInfo;
    Ref<SceneObject> point = stage ? &stage->object() : &object();
    int id = MIN_HELPER_UNIT_INDEX;
    // Loops over a copy, because the body waits for frames and a change to the programme's list
    // meanwhile would break the iteration.
    for (const std::shared_ptr<NPCSpawnInfo>& info : std::vector(programme->helperInfoArray)) {
        // Counts up before use, so the first helper gets MIN_HELPER_UNIT_INDEX + 1. The remainder
        // lets helpers share points when there are too few: with three points, four helpers take
        // the points 1, 2, 0 and 1. Without points, all stand at the stage object or, failing
        // that, at this one.
        ++id;
        if (const auto& points = programme->helperSpawnPosArray; !points.empty())
            point = points[size_t(id - MIN_HELPER_UNIT_INDEX) % points.size()];
        // Turns the unit itself, not only its model, since walking and attacks depend on it.
        const Ref<Unit> unit = &SceneObject::copy(*m_HelperUnitPrefab, point->position(), point->rotation());
        dynamic_cast<NLUnit&>(*unit).InitEnemyDetail(id, IsHost());
        unit->addProtectFurtherDamage(ARRIVAL_PROTECTED);
        unit->get<NPCAttribCPN>()->npcSpawnInfo = info;
        const Ref<NLUnitAI> mind = unit->get<NLUnitAI>();
        mind->setEnablePassiveAction(false);
        co_await nextFrame();
        // The unit may have gone during the wait. It then stays out of m_NetHelperMap, but its id
        // is not given to the next helper.
        if (!mind) continue;
        if (unit->ModelFeatureComponent())
            unit->ModelFeatureComponent()->ChangeFeatureState(ModelFeatureEnum::Weapon_2, false);
        m_NetHelperMap[id] = mind;
        Log::warning(format("Helper Create: {0}", id));
        unit->dieEvent.add(this, [this, id](IAttacker*) { OnHelperDie(id); });
        co_await nextFrame();
        if (mind) mind->SwitchToHostControlAI();
    }
}

// ---- enemies

NLUnitAI& BattleCoopManager::StandEnemy(int id, bool isOwned, const std::shared_ptr<NPCSpawnInfo>& info,
                                        const Vector3& position)
{
    // Common to both ways of creating an enemy: the host passes isOwned as true, the other clients
    // as false. The caller chooses the id, which must be the same on all clients, since the death
    // message carries nothing else to tell the enemy by.
    Unit& unit = SceneObject::copy(*m_EnemyUnitPrefab, position, Vector3B::EulerYQuaternion(TO_THE_TEAM));
    dynamic_cast<NLUnit&>(unit).InitEnemyDetail(id, isOwned);
    unit.addProtectFurtherDamage(ARRIVAL_PROTECTED);
    unit.get<NPCAttribCPN>()->npcSpawnInfo = info;
    NLUnitAI& mind = *unit.get<NLUnitAI>();
    mind.setEnablePassiveAction(isOwned);
    // Decided once, at creation: a boss stays with his owner, and so does an enemy made without a
    // connection.
    mind.m_CanChangeOwner = info->npcType != NPCType::Boss && NLRoomManager::I()->Connected;
    m_NetEnemyMap[id] = &mind;
    unit.dieEvent.add(this, [this, id](IAttacker*) { OnEnemyDead(id); });
    unit.beingHitEvent.add(this, &BattleCoopManager::OnMobBeingHit);
    return mind;
}

SceneObject* BattleCoopManager::CreateEnemyUnit(const std::shared_ptr<NPCSpawnInfo>& npcSpawnInfo,
                                                const Vector3& unitPos)
{
    // Other clients get null here and wait for the host's message, otherwise each would make
    // enemies of its own.
    if (!IsHost()) return nullptr;
    const int id = m_EnemySpawnId++;
    NLUnitAI& mind = StandEnemy(id, true, npcSpawnInfo, unitPos);
    mind.SetHostAITarget(m_ControlUnit.get(), true);
    const auto enemy = std::make_shared<NLEnemyInfo>();
    enemy->npcSpawnId = id;
    // The programme translates the index before it is sent; the receiver turns the number back
    // into a spawn info with GetNLNPCSpawnInfo.
    enemy->npcSubIndex = m_EnemySpawnerRoot->spawnProgramme->GetNLNPCSpawnIndex(npcSpawnInfo->npcSubIndex);
    enemy->unitPos = unitPos;
    NLRoomManager::I()->SendMessagePack(NLMessagePack(ENEMY_STATUS_SPAWN, id, 0, enemy));
    return &mind.object();
}

// Gives null when there is no programme yet or it has no such entry. The id counter only moves up:
// with the counter at 3, enemy 7 sets it to 8, and a late enemy 5 leaves it at 8.
SceneObject* BattleCoopManager::RemoteCreateEnemyUnit(int enemySpawnId, int npcSubIndex, const Vector3& unitPos)
{
    const EnemySpawnProgramme* programme = m_EnemySpawnerRoot ? m_EnemySpawnerRoot->spawnProgramme.get() : nullptr;
    const std::shared_ptr<NPCSpawnInfo> info = programme ? programme->GetNLNPCSpawnInfo(npcSubIndex, 0) : nullptr;
    if (!info) return nullptr;
    // If this client becomes host, late messages about the old host's enemies must not fit its own.
    m_EnemySpawnId = std::max(m_EnemySpawnId, enemySpawnId + 1);
    SceneObject& enemy = StandEnemy(enemySpawnId, false, info, unitPos).object();
    EnemySpawner::showOnRadar(enemy, info->npcType == NPCType::Boss);
    return &enemy;
}

void BattleCoopManager::OnEnemyDead(int unitUniqueId)
{
    NLRoomManager::I()->SendMessagePack(NLMessagePack(ENEMY_STATUS_SYNC_DEAD, unitUniqueId));
    const auto enemy = m_NetEnemyMap.find(unitUniqueId);
    if (enemy == m_NetEnemyMap.end()) return;
    if (enemy->second) enemy->second->object().destroy(FALLEN_STAYS);
    // The entry goes at once, so a second call for this id finds nothing left to destroy.
    m_NetEnemyMap.erase(enemy);
}

// Hands the enemy to the player who hit it, provided that this client owns it now and the attacker
// is neither the own unit nor led by the host. CountPlayerHit gives null while the clock is held,
// so nothing changes hands then either.
void BattleCoopManager::OnMobBeingHit(Unit* victim, AttackDamageEventArgs* damageArgs)
{
    NLUnit* attacker = CountPlayerHit(*damageArgs);
    if (!attacker || !victim->IsNetworkOwner() || attacker == OwnUnit() || attacker->HostControlOnly()) return;
    if (auto* mind = victim->get<NLUnitAI>()) mind->ChangeNetworkOwner(attacker);
}

// ---- who has dealt how much

NLUnit* BattleCoopManager::CountPlayerHit(const AttackDamageEventArgs& damageArgs)
{
    constexpr int DAMAGE_FOR_ONE = 87;
    if (!isRunning() || m_BattleDurationPause) return nullptr;
    auto* attacker = dynamic_cast<NLUnit*>(damageArgs.attacker.get());
    if (!attacker || !attacker->isOfPlayer()) return nullptr;
    // The totals are kept by the host alone. Other clients still need the attacker, because
    // OnMobBeingHit decides about ownership with it.
    if (!IsHost()) return attacker;
    const int amount = amountOf(damageArgs.damageResult);
    if (attacker == OwnUnit() && damageArgs.skillEvent) {
        const DamageType type = damageArgs.skillEvent->paraDamageType;
        if (type == DamageType::PHY_MELEE) m_PlayerMaxBossDamage = std::max(m_PlayerMaxBossDamage, amount);
        if (type == DamageType::SP_MELEE) m_PlayerMaxBossSkillDamage = std::max(m_PlayerMaxBossSkillDamage, amount);
    }
    // Whole division for each hit, so remainders are not carried over: a hit of 200 adds 2, and
    // one of 86 adds nothing.
    if (const auto entry = m_NetUnitDamageMap.find(attacker->m_RoomUnitUniqueId); entry != m_NetUnitDamageMap.end())
        entry->second += amount / DAMAGE_FOR_ONE;
    return attacker;
}

// With equal damage, the player with the lower place in the room ranks higher.
int BattleCoopManager::GetDamageRankByIndex(int playerIndex) const
{
    // Counts the players ranked ahead and adds one. With totals of 5, 9 and 5 for players 1, 2 and
    // 3, player 3 has two ahead of him and gets rank 3. A player's own entry never counts, and an
    // unknown index gives 0.
    const auto own = m_NetUnitDamageMap.find(playerIndex);
    if (own == m_NetUnitDamageMap.end()) return 0;
    return 1 + int(std::count_if(m_NetUnitDamageMap.begin(), m_NetUnitDamageMap.end(), [&](const auto& other) {
               return other.second > own->second || (other.second == own->second && other.first < playerIndex);
           }));
}
