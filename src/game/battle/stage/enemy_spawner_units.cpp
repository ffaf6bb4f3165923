/*
 * Carries out spawn events: picks a spawn point near the player, then makes units, chests and
 * further spawners there. executeSpawnEvent gathers what the units of one event share in an
 * Arrival and passes it to spawnUnit, which fills a UnitSpawned marker before it reports the unit.
 * Summoned units and helpers take simpler ways of their own. The functions for spawn point groups
 * edit the same spawnPointCollection that choosePoint and RandomSpawnPoint read, and then tell the
 * extra spawners below this object.
 */
#include "engine/device/log.h"
#include "engine/math/random.h"
#include "engine/object/scene_object.h"
#include "engine/physics/colliders.h"
#include "engine/physics/physics_world.h"
#include "engine/text/format.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/effects/battle_camera_controller.h"
#include "game/battle/minds/unit_ai.h"
#include "game/battle/stage/chest.h"
#include "game/battle/stage/chest_spawned.h"
#include "game/battle/stage/enemy_spawn_point.h"
#include "game/battle/stage/enemy_spawner_extra.h"
#include "game/battle/stage/unit_spawned.h"
#include "game/battle/units/attributes/npc_attrib_cpn.h"
#include "game/battle/units/fight_sign.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_team.h"
#include "game/core/util/vector3b.h"

#include <algorithm>

void EnemySpawner::executeSpawnEvent(const EnemySpawnEvent& event)
{
    const int heads = event.headCount + event.headCount2;
    // An event without units, chest or programme ends here and leaves the wave number and the heat
    // as they were.
    if (heads < 1 && !event.spawnChest && !event.extraProgramme) return;
    const Unit* player = Unit::controlUnit();
    const Vector3 playerPosition = player ? player->object().position() : Vector3(0);
    EnemySpawnPoint* point = choosePoint(playerPosition, event.preferSpawnHotRate);
    // Without a point the whole event is dropped, including its extra spawner.
    if (!point) return;
    if (isSceneSpawner && event.waveNumber >= 1) waveNumberChanged(event.waveNumber, totalWave);
    // A used point gets hotter, which choosePoint weighs next time: by 1 for up to one unit, by 2
    // for more, so 3 + 2 heads add 2.
    point->setSpawnHotRate(point->SpawnHotRate() + (heads < 2 ? 1 : 2));

    // Shared by both groups. The target is the one nearest to the spawn point, not to the player.
    // The extra spawner has to exist before the units, since their markers link to it.
    const Arrival arrival{*point, playerPosition, heads >= 2 ? std::make_shared<UnitTeam>() : nullptr,
                          nearestTarget(point->object().position()),
                          event.extraProgramme ? startExtraSpawner(*event.extraProgramme) : nullptr};
    // The first group has to be complete before the second starts: a boss in it changes which die
    // event the second group gets.
    bool bossCame = false;
    // With a short-circuiting || in place of |= the loop would stop making units after the first
    // boss.
    for (int i = 0; i < event.headCount; ++i)
        bossCame |=
            spawnUnit(arrival, event.spawnNPCIndex, event.assignEnemyWeight, event.npcDieEventEnum, false, false);
    for (int i = 0; i < event.headCount2; ++i)
        spawnUnit(arrival, event.spawnNPCIndex2, event.assignEnemyWeight2, event.npcDieEventEnum, true, bossCame);
    if (event.spawnChest) placeChest(*point, event.spawnChestInfo.get());
}

// Chooses a spawn point just out of sight: outside a box around the player that turns with the camera, and not used a
// moment ago.
EnemySpawnPoint* EnemySpawner::choosePoint(const Vector3& playerPosition, float preferSpawnHotRate) const
{
    // Measures in half-widths of the box, so 1 is its border on either axis.
    const Placement box{playerPosition,
                        Vector3B::EulerYQuaternion(BattleCameraController::heading()),
                        {SPAWN_POINT_DIST_X, 1, SPAWN_POINT_DIST_Z}};
    EnemySpawnPoint* best = nullptr;
    float bestScore = 0;
    for (const Ref<EnemySpawnPoint>& point : *spawnPointCollection) {
        if (!point) continue;
        const Vector3 inBox = box.pointToLocal(point->object().position());
        const float across = std::abs(inBox.x) - 1;
        const float along = std::abs(inBox.z) - 1;
        // Inside, each axis costs 2 at the border and up to 10 at the centre, squared and summed 8
        // to 200. Outside, the band between 1 and 2 is free and the cost grows beyond it: a point
        // at x = 4, z = 0 gives dx = 2 and costs 4.
        const bool isInside = across <= 0 && along <= 0;
        const float dx = isInside ? 2 - 8 * across : std::max(across - 1, 0.0f);
        const float dz = isInside ? 2 - 8 * along : std::max(along - 1, 0.0f);
        // Squared below, so points colder than preferred lose as much as hotter ones: a difference
        // of 2 costs 6. The random part of up to 1 decides between points that are nearly equal.
        const float heat = point->SpawnHotRate() - preferSpawnHotRate;
        const float score = dx * dx + dz * dz + 1.5f * heat * heat + chance().real(0, 1); // the lowest wins
        if (best && score >= bestScore) continue;
        best = point.get();
        bestScore = score;
    }
    return best;
}

// Null if the list is empty or the drawn entry has lost its point, so callers have to check.
EnemySpawnPoint* EnemySpawner::RandomSpawnPoint() const
{
    const SpawnPointList& points = *spawnPointCollection;
    return points.empty() ? nullptr : points[size_t(chance().whole(0, int(points.size())))].get();
}

EnemySpawnerExtra* EnemySpawner::startExtraSpawner(EnemySpawnProgramme& programme)
{
    if (!spawnerExtraPrefab) {
        Log::warning(
            format("{0}: there is no template for the spawner that {1} asks for", pathText(), programme.pathText()));
        return nullptr;
    }
    EnemySpawnerExtra& extra = SceneObject::copy(*spawnerExtraPrefab, object());
    extra.parentSpawner = this;
    extra.spawnPointCollection = spawnPointCollection;
    extra.mapFeatures = mapFeatures;
    extra.primaryTargets = primaryTargets;
    extra.primaryTargetGameObjects = primaryTargetGameObjects;
    extra.spawnUnitExternalHandler = spawnUnitExternalHandler;
    extra.disableSpawnHelper = disableSpawnHelper;
    extra.spawnProgramme = &programme;
    extra.totalWave = totalWave;
    // One more than the number of waves, so that wave numbers can serve as indices: 3 waves give
    // entries 0 to 3. Has to come before the current wave is marked, as it resets the entries.
    extra.waveData.assign(size_t(totalWave) + 1, {});
    extra.curWaveNumber = curWaveNumber;
    if (WaveData* current = extra.wave(curWaveNumber)) current->executeState = WaveStateEnum::STARTED;
    // Keeps executeSpawnEvent of the copy from announcing wave numbers a second time.
    extra.isSceneSpawner = false;
    return &extra;
}

// Null if no target is left. Of two equally near targets the earlier one in the list stays.
IAttacked* EnemySpawner::nearestTarget(const Vector3& position) const
{
    IAttacked* nearest = nullptr;
    float nearestDistance = 0;
    for (const Ref<IAttacked>& target : *primaryTargets) {
        if (!target) continue;
        const float distance = Vector3B::HSqrDistance(target->object().position(), position);
        if (nearest && distance >= nearestDistance) continue;
        nearest = target.get();
        nearestDistance = distance;
    }
    return nearest;
}

// Returns whether a boss was made, so false covers both an ordinary unit and a failure.
bool EnemySpawner::spawnUnit(const Arrival& arrival, const std::string& npcIndex, int weight,
                             EnemyDieEventEnum dieEvent, bool isSecondGroup, bool afterBoss)
{
    const std::shared_ptr<NPCSpawnInfo> info = spawnProgramme->GetNPCSpawnInfo(npcIndex);
    if (!info) {
        Log::warning(format("{0}: nobody is called {1}", spawnProgramme->pathText(), npcIndex));
        return false;
    }
    // Drawn anew for each unit, so that a group spreads around the point.
    const Vector3 position = arrival.point.RandomPos() + SPAWN_FOR_LANDING;
    // Faces the player unless the point says otherwise; swapping the two arguments turns the unit
    // away. Without a player, playerPosition is the origin and takes the player's part.
    float heading = Vector3B::EulerY(position, arrival.playerPosition);
    if (arrival.point.spawnDirectionType == EnemySpawnPoint::SpawnDirectionEnum::BACKWARDS_PLAYER)
        heading = Vector3B::EulerY(arrival.playerPosition, position);
    else if (arrival.point.spawnDirectionType == EnemySpawnPoint::SpawnDirectionEnum::TRANSFORM_DIRECTION)
        heading = anglesOf(arrival.point.object().rotation()).y;
    // The external handler gets no heading, so the one worked out above counts just for copies of
    // npcUnitPrefab. It may also return null, which is checked next.
    SceneObject* created = spawnUnitExternalHandler
                               ? spawnUnitExternalHandler(info, position)
                               : &SceneObject::copy(*npcUnitPrefab, position, Vector3B::EulerYQuaternion(heading));
    if (!created) {
        Log::warning(format("{0}: {1} could not be made", spawnProgramme->pathText(), npcIndex));
        return false;
    }
    if (NPCAttribCPN* attrib = created->get<NPCAttribCPN>()) attrib->npcSpawnInfo = info;

    const bool isBoss = info->npcType == NPCType::Boss;
    UnitSpawned* marker = created->get<UnitSpawned>();
    if (!marker) marker = &created->add<UnitSpawned>();
    // If the first group brought a boss, ordinary units of the second group get NONE. With a boss
    // and 3 guards the event is thus tied to the boss alone; without a boss all units of both
    // groups carry it.
    marker->init(*this, curWaveNumber, weight, npcIndex, afterBoss && !isBoss ? EnemyDieEventEnum::NONE : dieEvent);
    if (Unit* unit = created->get<Unit>(); unit && arrival.team) {
        unit->team = arrival.team;
        arrival.team->push_back(unit);
    }
    sendToAttack(*created, arrival.objective);
    // Dialog goes to the first group only.
    if (!isSecondGroup)
        if (const NPCDialogParam* dialog = spawnProgramme->GetNPCDialogParam(npcIndex))
            marker->npcDialogParam = *dialog;
    if (arrival.extraSpawner) marker->setExtraSpawner(*arrival.extraSpawner);
    // Reported last, when team, command, dialog and extra spawner are set, so that listeners find
    // a complete marker. A boss is reported twice, first as a unit.
    unitSpawnEvent(marker);
    if (isBoss) bossSpawnEvent(marker);
    showOnRadar(*created, isBoss);
    return isBoss;
}

// Does nothing for an object without a UnitAI or when nearestTarget found nothing.
void EnemySpawner::sendToAttack(SceneObject& unit, IAttacked* objective)
{
    UnitAI* mind = unit.get<UnitAI>();
    if (mind && objective) mind->setBackgroundCommand(CommandEnum::NORMAL_ATTACK, objective, primaryTargets, false);
}

void EnemySpawner::showOnRadar(SceneObject& unit, bool isBoss)
{
    if (auto* sign = unit.get<IFightSign>()) sign->Init(isBoss);
}

// Tries up to 4 random places around the point and puts the chest at the first free one. If all
// are taken, no chest appears and nothing is reported.
void EnemySpawner::placeChest(EnemySpawnPoint& point, ChestInfo* chestInfo)
{
    // The marker is required here because the copy's ChestSpawned is used below without another
    // check.
    if (!chestPrefab || !chestPrefab->get<ChestSpawned>()) {
        Log::warning(format("{0}: there is no chest to place that reports its end", pathText()));
        return;
    }
    constexpr int TRIES = 4;
    constexpr float RADIUS = 0.71f; // of the length of its box
    const BoxCollider* box = chestPrefab->get<BoxCollider>();
    for (int i = 0; i < TRIES; ++i) {
        const Vector3 position = point.RandomPos();
        // A box of 1 x 1 x 1 has a diagonal of 1.73, so other chests must stay out of a radius of
        // 1.23. A prefab without a box takes the first place untested.
        if (box && !physics().inSphere(position, RADIUS * length(box->size()), Chest::allChestsLayerMask()).empty())
            continue;
        SceneObject& placed =
            SceneObject::copy(*chestPrefab, position, Vector3B::EulerYQuaternion(chance().real(0, 360)));
        if (Chest* chest = placed.get<Chest>(); chest && chestInfo) chest->init(*chestInfo);
        ChestSpawned& marker = *placed.get<ChestSpawned>();
        marker.init(*this);
        showOnRadar(placed, false);
        // A chest that is a unit as well takes the same info as its drop list and loses its own
        // chestPrefab.
        if (Unit* unit = placed.get<Unit>(); unit && chestInfo) {
            unit->dropList = chestInfo;
            unit->chestPrefab = nullptr;
        }
        chestSpawnEvent(&marker);
        return;
    }
}

// Unlike spawnUnit it sets no marker or team, raises no spawn event and uses the given position
// without an offset. Null if the programme, the index or the prefab is missing.
SceneObject* EnemySpawner::SummonNPC(const std::string& spawnNPCIndex, const Vector3& npcPos, float spawnDirection)
{
    const std::shared_ptr<NPCSpawnInfo> info =
        spawnProgramme ? spawnProgramme->GetNPCSpawnInfo(spawnNPCIndex) : nullptr;
    if (!info || !npcUnitPrefab) return nullptr;
    SceneObject& created = SceneObject::copy(*npcUnitPrefab, npcPos, Vector3B::EulerYQuaternion(spawnDirection));
    if (NPCAttribCPN* attrib = created.get<NPCAttribCPN>()) attrib->npcSpawnInfo = info;
    sendToAttack(created, nearestTarget(npcPos));
    showOnRadar(created, info->npcType == NPCType::Boss);
    return &created;
}

// ---- allies of the stage

Task EnemySpawner::HelperSpawnRoutine()
{
    // Checked once: if something is missing at the start, the routine ends for good.
    if (!spawnProgramme || spawnProgramme->helperInfoArray.empty() || !helperUnitPrefab) co_return;
    constexpr float PROTECTED_FOR = 3;
    constexpr double GONE_AFTER = 1;
    // Shared with the death handlers, which may still run after this routine and its locals are
    // gone.
    const auto living = std::make_shared<int>(0);
    while (true) {
        // A new round starts when the last helper of the previous one has died. Of 3 helpers, two
        // deaths leave the count at 1 and nothing happens; the third brings all 3 back. Without a
        // usable point the count stays 0 and the next frame tries again.
        if (isEnabled() && *living == 0)
            for (const std::shared_ptr<NPCSpawnInfo>& info : spawnProgramme->helperInfoArray) {
                const EnemySpawnPoint* point = RandomSpawnPoint();
                if (!point) continue;
                const float heading = anglesOf(point->object().rotation()).y;
                SceneObject& helper = SceneObject::copy(*helperUnitPrefab, point->RandomPos() + SPAWN_FOR_LANDING,
                                                        Vector3B::EulerYQuaternion(heading));
                if (NPCAttribCPN* attrib = helper.get<NPCAttribCPN>()) attrib->npcSpawnInfo = info;
                Unit& unit = *helper.get<Unit>();
                // Counts down at death, not at removal, so new helpers can arrive while the old
                // bodies still lie there.
                unit.dieEvent.add(&unit, [living, &unit](IAttacker*) {
                    --*living;
                    unit.object().destroy(GONE_AFTER);
                });
                unit.addProtectFurtherDamage(PROTECTED_FOR);
                ++*living;
            }
        // Has to be reached in each round, also when nobody was made, or the loop would never give
        // control back.
        co_await nextFrame();
    }
}

// ---- groups of spawn points

SceneObject* EnemySpawner::spawnPointGroup(const std::string& name) const
{
    // A child without spawn points below it does not count as a group, so a wrong name leaves the
    // current points in use.
    SceneObject* group = object().findChild(name);
    return group && group->getFirstBelow<EnemySpawnPoint>() ? group : nullptr;
}

void EnemySpawner::ChangeSpawnPointGroup(const std::string& spawnPointGroupName)
{
    if (SceneObject* group = spawnPointGroup(spawnPointGroupName)) ChangeSpawnPointGroup(group);
}

// Replaces the points by those of the new group and, if asked, moves the living units there. A
// null group leaves the list empty.
void EnemySpawner::ChangeSpawnPointGroup(SceneObject* groupRoot, bool respawnUnitPos)
{
    SpawnPointList& points = *spawnPointCollection;
    // The old group is known just as the parent of the first point, so this has to come before
    // clear(). The spawner's own object is spared, since switching it off would stop the spawner.
    // If old and new group are the same, AddSpawnPointGroup switches it on again.
    if (!points.empty() && points.front())
        if (SceneObject* oldGroup = points.front()->object().parent(); oldGroup && oldGroup != &object())
            oldGroup->setOn(false);
    points.clear();
    AddSpawnPointGroup(groupRoot);
    if (!respawnUnitPos || points.empty()) return;

    // Shuffles a copy, so that units get different points while there are enough: with 4 points
    // and 6 units, the fifth and sixth share the first two.
    SpawnPointList shuffled = points;
    for (size_t i = 0; i + 1 < shuffled.size(); ++i)
        std::swap(shuffled[i], shuffled[size_t(chance().whole(int(i), int(shuffled.size())))]);
    size_t next = 0;
    // Walks over a copy, which stays valid if the list of living units changes meanwhile.
    for (const Ref<Unit>& unit : std::vector(Unit::livingUnits())) {
        if (!unit) continue;
        unit->object().setPosition(shuffled[next++ % shuffled.size()]->RandomPos() + UP);
        IAttackedStatic::notifyTargetLost(*unit);
    }
}

void EnemySpawner::AddSpawnPointGroup(SceneObject* groupRoot)
{
    if (groupRoot) {
        groupRoot->setOn(true);
        for (EnemySpawnPoint* point : groupRoot->getBelow<EnemySpawnPoint>()) {
            // A point known already is not added twice, which would raise its chance in
            // RandomSpawnPoint.
            if (std::ranges::find_if(*spawnPointCollection, [point](const auto& known) {
                    return known.get() == point;
                }) == spawnPointCollection->end())
                spawnPointCollection->push_back(point);
            // The point stays in the list while its object is off; its position is still read.
            point->object().setOn(false);
        }
    }
    tellSpawnPointsChanged();
}

void EnemySpawner::RemoveSpawnPointGroup(SceneObject* groupRoot)
{
    if (groupRoot) {
        std::erase_if(*spawnPointCollection, [groupRoot](const Ref<EnemySpawnPoint>& point) {
            // Lost references go as well; testing them first keeps the other two conditions from
            // using a null point.
            return !point || &point->object() == groupRoot || point->object().isBelow(*groupRoot);
        });
        groupRoot->setOn(false);
    }
    tellSpawnPointsChanged();
}

void EnemySpawner::tellSpawnPointsChanged()
{
    // This spawner may be an extra one itself and then must not notify itself.
    for (EnemySpawnerExtra* extra : object().getBelow<EnemySpawnerExtra>())
        if (extra != this) extra->SpawnPointChanged();
}
