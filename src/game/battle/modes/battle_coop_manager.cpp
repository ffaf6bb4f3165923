#include "game/battle/modes/battle_coop_manager.h"

#include "engine/ui/label.h"
#include "game/battle/units/unit.h"
#include "game/net/room/nl_room_manager.h"

DESCRIBE(BattleCoopManager)
{
    FIELDS(m_EnemyUnitPrefab, m_HelperUnitPrefab);
    OPTIONAL_FIELDS(m_OccupyModeBg, m_OccupyModeScore);
    OPERATIONS(OnBackToNetworkLobbyBtnPress);
}

static NLRoomManager& room() { return *NLRoomManager::I(); }

void BattleCoopManager::SendEmotion(int emotionId)
{
    room().SendMessagePack(NLMessagePack(NLHandlerType::PLAYER_SENT_EMOTION, room().m_PlayerIndex, emotionId));
}
void BattleCoopManager::OnBackToNetworkLobbyBtnPress() { leaveTo("NetworkLobbyAutoPanel"); }

bool BattleCoopManager::IsHost() const { return room().IsHost(); }
int BattleCoopManager::FrameIndex() const { return room().m_FrameIndex; }
void BattleCoopManager::sendTurretHp(int, int) {}

void BattleCoopManager::started() { BattleManager::started(); }
void BattleCoopManager::frame() { BattleManager::frame(); }
void BattleCoopManager::destroyed() { BattleManager::destroyed(); }
void BattleCoopManager::DestroyTeamMember() { BattleManager::DestroyTeamMember(); }
Task BattleCoopManager::PrepareGame() { return BattleManager::PrepareGame(); }
std::shared_ptr<OccupyModeData> BattleCoopManager::CreateOccupyModeData() { return BattleManager::CreateOccupyModeData(); }
Task BattleCoopManager::LosingProgress() { return FinishProgress(); }
Task BattleCoopManager::FinishProgress() { return BattleManager::WinningProgress(); }
