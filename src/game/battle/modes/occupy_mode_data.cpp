/*
 * Runs a battle in which turrets change sides instead of being lost. TryInitOccupyMode builds the
 * object and begin subscribes it to the battle and to each turret. When a turret falls, a
 * coroutine waits, hands it to the attacker's side at full health, and then followTheFront moves
 * the enemy spawn point and the players' target. Turrets and spawn groups are matched by their
 * index in two lists sorted by name, so the sorting must come before anything that uses an index.
 */
#include "game/battle/modes/occupy_mode_data.h"

#include "engine/object/task.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/stage/cannon2.h"
#include "game/battle/stage/cannon2_attrib_cpn.h"
#include "game/battle/stage/enemy_spawn_point.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/units/unit.h"

#include <algorithm>

// Tests for hostility towards the enemy side rather than for one particular side id.
static bool isPlayersSide(const Cannon2& cannon) { return Unit::isHostileSide(cannon.SideId(), Unit::HOSTILE_SIDEID); }

// ---- at the beginning

std::shared_ptr<OccupyModeData> BattleManager::CreateOccupyModeData()
{
    return std::make_shared<OccupyModeData>(*this);
}

void BattleManager::TryInitOccupyMode()
{
    // The pointer made here is a temporary. If begin returns false before it subscribes, the
    // object is gone at the end of this statement.
    if (SceneObject* cannons = m_EnemySpawnerRoot->FindFirstMapFeatures("MapCannons"))
        CreateOccupyModeData()->begin(*cannons);
}

OccupyModeData::OccupyModeData(BattleManager& manager) : battleManager(&manager) {}

bool OccupyModeData::begin(SceneObject& cannonRoot)
{
    BattleManager& battle = *battleManager;
    CannonRoot = &cannonRoot;
    for (Cannon2* cannon : cannonRoot.getBelow<Cannon2>()) Cannons.push_back(cannon);
    for (SceneObject* group : battle.m_EnemySpawnerRoot->object().children())
        if (group->getFirstBelow<EnemySpawnPoint>()) EnemySpawnGroup.push_back(group);
    if (Cannons.empty() || EnemySpawnGroup.empty()) return false;
    std::ranges::stable_sort(EnemySpawnGroup, {}, [](const Ref<SceneObject>& group) { return group->name(); });
    std::ranges::stable_sort(Cannons, {}, [](const Ref<Cannon2>& cannon) { return cannon->object().name(); });

    // Works only if a shared_ptr already owns the object, so begin can't be called from the
    // constructor.
    const std::shared_ptr<OccupyModeData> self = shared_from_this();
    battle.battleStartEvent.add(self, &OccupyModeData::OnBattleStart);
    for (size_t i = 0; i < Cannons.size(); ++i) {
        InitCannon(*Cannons[i], int(i));
        Cannons[i]->dieEvent.add(self, &OccupyModeData::OnCannonDie);
        Cannons[i]->beingHitEvent.add(self, &OccupyModeData::OnCannonBeingHit);
    }
    battle.battleStartCountDownTimeEvent.add(self, &OccupyModeData::SetOccupyModeDisplay);
    battle.writeBattleResultEvent.add(self, &OccupyModeData::WriteBattleResult);
    return true;
}

void OccupyModeData::OnBattleStart()
{
    Cannon2* first = nullptr; // first turret that is not the player's
    for (const Ref<Cannon2>& cannon : Cannons) {
        if (!cannon) continue;
        // The player's turrets become targets for the enemies, while the first other one becomes
        // the target of the player's team. If the player holds them all, no command is given.
        if (isPlayersSide(*cannon))
            battleManager->m_EnemySpawnerRoot->AddPrimaryTarget(*cannon);
        else if (!first)
            first = cannon.get();
    }
    if (first) sendPlayersTo(*first);
}

void OccupyModeData::sendPlayersTo(Cannon2& cannon)
{
    battleManager->ChangePlayerAICommand(CommandEnum::NORMAL_ATTACK, &cannon, cannon.object().position());
}

// ---- when one has fallen

void OccupyModeData::OnCannonDie(Cannon2* cannon, int attackerSideId)
{
    if (battleManager) battleManager->start(CannonOccupyProgress(cannon, attackerSideId));
}

Task OccupyModeData::CannonOccupyProgress(Ref<Cannon2> cannon, int attackerSideId)
{
    constexpr int ALL = 100; // per cent
    // Keeps the object alive while the coroutine is suspended, whatever happens to the event
    // handlers meanwhile.
    const std::shared_ptr<OccupyModeData> self = shared_from_this();
    co_await seconds(1);
    // The turret may have been destroyed as an object during the wait.
    if (!cannon) co_return;
    // The side changes first, because the target list, the score and the front line below all read
    // it.
    cannon->ChangeSide(attackerSideId, cannon->object().layer());
    cannon->attribComponent->revive(true);
    cannon->attribComponent->sufferHeal(nullptr, 0, ALL, false, true);
    EnemySpawner& spawner = *battleManager->m_EnemySpawnerRoot;
    if (isPlayersSide(*cannon))
        spawner.AddPrimaryTarget(*cannon);
    else
        spawner.RemovePrimaryTarget(cannon.get());
    UpdateOccupyModeScore();
    followTheFront();
}

// The front line is at the first enemy turret next to one of the player's.
void OccupyModeData::followTheFront()
{
    // For place 0, front - 1 wraps around to the largest size_t, which fails the range check, so
    // the ends of the row need no special case.
    const auto has = [this](size_t place, int side) {
        return place < Cannons.size() && Cannons[place] && Cannons[place]->SideId() == side;
    };
    constexpr int PLAYER = Unit::PLAYER_SIDEID, ENEMY = Unit::HOSTILE_SIDEID;
    size_t front = 0;
    // With player, player, enemy, enemy the front is 2, since turret 1 is the player's. With
    // enemy, player, enemy it is 0, because turret 1 lies next to it.
    while (front < Cannons.size() && !(has(front, ENEMY) && (has(front - 1, PLAYER) || has(front + 1, PLAYER))))
        ++front;
    // A front has a player's turret beside it, so defeat can't apply here and the early return may
    // skip the check below.
    if (front < Cannons.size()) {
        if (front < EnemySpawnGroup.size())
            battleManager->m_EnemySpawnerRoot->ChangeSpawnPointGroup(EnemySpawnGroup[front].get());
        return sendPlayersTo(*Cannons[front]);
    }
    // No front is left. If the first turret is the player's, the team patrols; otherwise it heads
    // for the first turret.
    if (has(0, PLAYER))
        battleManager->ChangePlayerAICommand(CommandEnum::PATROL_WORLD, nullptr, Vector3(0));
    else if (Cannons[0])
        sendPlayersTo(*Cannons[0]);
    const bool isHeld =
        std::ranges::any_of(Cannons, [](const Ref<Cannon2>& cannon) { return cannon && cannon->SideId() == PLAYER; });
    // The last turret is lost, so the battle is decided against the player.
    if (!isHeld) battleManager->start(battleManager->Decide(false));
}
