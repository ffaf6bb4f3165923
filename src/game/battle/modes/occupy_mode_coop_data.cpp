/*
 * Adapts the turret battle to a room of several clients. Each turret gets a room id when the
 * battle is set up, and when it falls, the client that owns it tells the others which side
 * destroyed it. The score isn't stored anywhere: the display and the final report both count the
 * turrets' present sides.
 */
#include "game/battle/modes/occupy_mode_coop_data.h"

#include "engine/text/format.h"
#include "engine/ui/label.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "game/battle/stage/cannon2.h"
#include "game/battle/stage/cannon2_controller.h"
#include "game/battle/units/unit.h"
#include "game/net/commands/event_battle_commands.h"
#include "game/net/room/nl_room_manager.h"

#include <algorithm>

std::shared_ptr<OccupyModeData> BattleCoopManager::CreateOccupyModeData()
{
    return std::make_shared<OccupyModeCoopData>(*this);
}

OccupyModeCoopData::OccupyModeCoopData(BattleCoopManager& manager) : OccupyModeData(manager), battleManager(&manager) {}

void OccupyModeCoopData::InitCannon(Cannon2& cannon, int index)
{
    // The index follows the name order made in begin, so clients with the same map give a turret
    // the same id. The third turret gets the minimum plus 2.
    const int id = BattleCoopManager::MIN_CANNON_UNIT_INDEX + index;
    cannon.InitCannonDetail(id, battleManager->IsHost());
    battleManager->m_NetCannonMap[id] = cannon.controllerComponent;
}

void OccupyModeCoopData::OnCannonDie(Cannon2* cannon, int attackerSideId)
{
    // After the end the other clients don't hear of it any more, so the turret counts for nobody.
    if (cannon->IsNetworkOwner() && battleManager->m_GameState > BattleState::PAUSED) return;
    OccupyModeData::OnCannonDie(cannon, attackerSideId);
    // The capture runs on each client that gets here, but only the owner sends, so the room hears
    // of a fall once.
    if (!cannon->IsNetworkOwner()) return;
    const auto fall = std::make_shared<NLOccupyInfo>();
    fall->attackerSideId = attackerSideId;
    NLRoomManager& room = *NLRoomManager::I();
    room.SendMessagePack(
        NLMessagePack(NLHandlerType::ENEMY_STATUS_SYNC_DEAD, cannon->RoomUnitUniqueId(), room.m_RoomId, fall));
}

int OccupyModeCoopData::heldCount() const
{
    // A turret that no longer exists isn't held, yet it stays in Cannons.size() and so counts for
    // the red side.
    return int(std::ranges::count_if(
        Cannons, [](const Ref<Cannon2>& cannon) { return cannon && cannon->SideId() == Unit::PLAYER_SIDEID; }));
}

void OccupyModeCoopData::SetOccupyModeDisplay(int)
{
    if (!battleManager->m_OccupyModeBg) return;
    battleManager->m_OccupyModeBg->setOn(true);
    UpdateOccupyModeScore();
}

void OccupyModeCoopData::UpdateOccupyModeScore()
{
    const int held = heldCount();
    // With five turrets of which two are held, the label reads 2-3.
    if (battleManager->m_OccupyModeScore)
        battleManager->m_OccupyModeScore->setText(format(
            "<color=blue>{0}</color><color=white>-</color><color=red>{1}</color>", held, int(Cannons.size()) - held));
}

void OccupyModeCoopData::WriteBattleResult(IHttpCommandBase& cmd)
{
    // The event passes the command by its base type; other commands stay untouched.
    auto* finish = dynamic_cast<CmdFinishCoopFight*>(&cmd);
    if (!finish) return;
    finish->Data().WaveCount = -1;
    finish->Data().OccupyCount = heldCount();
}

void OccupyModeCoopData::OnCannonBeingHit(Cannon2*, AttackDamageEventArgs* damageArgs)
{
    battleManager->CountPlayerHit(*damageArgs);
}
