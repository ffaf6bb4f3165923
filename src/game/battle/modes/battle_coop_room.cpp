/*
 * Applies the room's messages to the battle of this client and keeps the battle going when a
 * player, the host or the connection is lost. NetworkMessageHandler() first drops what does not
 * fit the state or the role of this client, then handles the course of the battle itself and
 * passes news of single units to Forward(), which finds the unit by the range of its id. When an
 * owner is gone, units are switched to the AI under the host's control. A client that becomes host
 * waits in HostTransferSpawnMon() before its own spawner takes over.
 */
#include "engine/device/log.h"
#include "engine/text/format.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/minds/nl_unit_ai.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "game/battle/stage/cannon2_controller.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/units/nl_unit.h"
#include "game/net/room/nl_room_manager.h"

#include <cmath>

using enum NLHandlerType;

// Finds the unit with this id. Destroyed ones are removed from the list.
template<class Controller>
static Controller* livingEntry(std::map<int, Ref<Controller>>& controllers, int id)
{
    const auto entry = controllers.find(id);
    if (entry == controllers.end()) return nullptr;
    // The Ref of a destroyed object gives null while its entry is still in the map. The pointer is
    // taken before the entry is erased, so the result does not depend on it.
    Controller* controller = entry->second.get();
    if (!controller) controllers.erase(entry);
    return controller;
}

template<class Controller>
static void putUnderHost(const std::map<int, Ref<Controller>>& controllers)
{
    // Runs over a copy, so that a switch which changes the map can't break the loop.
    for (const auto& [id, controller] : std::map(controllers))
        if (controller) controller->SwitchToHostControlAI();
}

// ---- what the others say. A message names no sender: that only the host says what the host decides is up to the
// server, and nobody tells the host.

static bool isWordOfHost(NLHandlerType type)
{
    // Depends on the order of NLHandlerType: a type inserted between these two ends becomes a word
    // of the host as well.
    return (type >= SYS_GAME_WAVE_START && type <= PLAYER_STATUS_STATISTIC) || type == ENEMY_STATUS_SPAWN;
}

void BattleCoopManager::NetworkMessageHandler(const NLMessagePack& instPack)
{
    if (m_GameState > BattleState::PAUSED) return;
    // A client that is still preparing also drops the host's words, since its spawner is not
    // hooked up before StartFight().
    if (isWordOfHost(instPack.MsgType) && (IsHost() || m_GameState < BattleState::RUNNING)) return;
    switch (instPack.MsgType) {
    case SYS_PLAYER_LEAVE:
        if (NLUnitAI* left = livingEntry(m_NetUnitMap, instPack.Para1)) left->SwitchToHostControlAI();
        return putUnderHost(m_NetEnemyMap); // all of them, since units without an owner can't die
    case SYS_GAME_START:
        // Kept for PrepareGame(), which reads it if this client has not loaded yet. The test for
        // STARTING below keeps a repeated message from starting the fight twice.
        m_IsStartTold = true;
        if (m_IsLoadedTold && m_GameState == BattleState::STARTING) StartFight();
        return;
    case SYS_GAME_WAVE_START: return OnWaveOfHost(instPack.Para1);
    case SYS_GAME_WAVE_CLEAR:
        // Also makes sure that there is a spawner, which the next line uses without a test.
        if (!hasWave(instPack.Para1)) return;
        m_EnemySpawnerRoot->onWaveCleared(instPack.Para1);
        m_WavePass = instPack.Para1;
        return Log::info(format("On Wave Clear {0}", instPack.Para1));
    case SYS_GAME_WAVE_PROGRAMSTEP:
        if (m_EnemySpawnerRoot) m_EnemySpawnerRoot->onProgramStep(instPack.Para1);
        return setHundredths(instPack.Para2);
    case SYS_GAME_END:
        // Without this part the client keeps its own counts of waves.
        if (const auto* waves = instPack.nested<NLEndGameExtra>()) {
            m_WaveStarted = waves->waveStarted;
            m_WavePass = waves->waveCleared;
        }
        // Must come before FinishProgress(), which decides by this clock whether the time was up.
        setHundredths(instPack.Para2);
        start(FinishProgress());
        return;
    case PLAYER_STATUS_STATISTIC: return OnStatisticsOfHost(instPack);
    case PLAYER_BATTLE_HOST_TRANSFER: return OnHostTransfer(instPack.Para2);
    case PLAYER_SENT_EMOTION:
        if (NLUnitAI* caller = livingEntry(m_NetUnitMap, instPack.Para1)) caller->ShowEmotion(instPack.Para2);
        return;
    case PLAYER_STATUS_SYNC_DEAD:
        if (instPack.Para1 < MIN_CANNON_UNIT_INDEX) Forward(instPack);
        return;
    case ENEMY_STATUS_TARGET_CHANGE:
        if (!OwnUnit() || instPack.Para2 != OwnUnit()->m_RoomUnitUniqueId) return; // the request is for another player
        [[fallthrough]];
    case ENEMY_STATUS_SYNC_DEAD:
        if (instPack.Para1 < MIN_ENEMY_UNIT_INDEX && IsHost()) return; // turrets and helpers always belong to the host
        // The type is tested again because a change of target falls through to here. The flag is
        // set for whyOver(), even if the helper's object is already gone.
        if (instPack.MsgType == ENEMY_STATUS_SYNC_DEAD && m_NetHelperMap.contains(instPack.Para1))
            m_IsHelperLost = true;
        // Lower ids are players, whose deaths come as PLAYER_STATUS_SYNC_DEAD.
        if (instPack.Para1 >= MIN_CANNON_UNIT_INDEX) Forward(instPack);
        return;
    case ENEMY_STATUS_SPAWN: return OnEnemyOfHost(instPack);
    default: return;
    }
}

void BattleCoopManager::NetworkActionMessageHandler(const NLMessagePack& instPack)
{
    // Actions count only in a running battle; unlike the messages above, they are also dropped
    // during a pause.
    if (isRunning()) Forward(instPack);
}

static TurretNews turretNews(const NLMessagePack& pack)
{
    // If the nested part is missing, the news keeps its default value.
    TurretNews news{.FrameIndex = pack.FrameIndex};
    if (pack.MsgType == UNIT_STATUS_SYNC_ACTION) {
        news.kind = TurretNews::Kind::HIT_POINTS;
        if (const auto* state = pack.nested<NLPendingActionSnapShot>()) news.value = state->curHp;
    } else if (pack.MsgType == ENEMY_STATUS_SYNC_DEAD) {
        news.kind = TurretNews::Kind::DESTROYED;
        if (const auto* fall = pack.nested<NLOccupyInfo>()) news.value = fall->attackerSideId;
    }
    return news;
}

// Passes the message to its unit.
void BattleCoopManager::Forward(const NLMessagePack& pack)
{
    const int id = pack.Para1;
    // Each range begins with its own constant: the id MIN_HELPER_UNIT_INDEX is a helper, and the
    // one before it is still a turret.
    if (id >= MIN_CANNON_UNIT_INDEX && id < MIN_HELPER_UNIT_INDEX) {
        if (Cannon2Controller* cannon = livingEntry(m_NetCannonMap, id)) cannon->ReceiveMessagePack(turretNews(pack));
        return;
    }
    auto& units = id >= MIN_ENEMY_UNIT_INDEX    ? m_NetEnemyMap
                  : id >= MIN_HELPER_UNIT_INDEX ? m_NetHelperMap
                                                : m_NetUnitMap;
    // livingEntry() removes a destroyed unit, so a smaller map afterwards means that a player has
    // gone and the displays must follow.
    const size_t count = units.size();
    if (NLUnitAI* unit = livingEntry(units, id)) return unit->ReceiveMessagePack(pack);
    if (&units == &m_NetUnitMap && units.size() < count) TriggerUIUpdate(); // updates the display of players
}

// ---- what only the host says

void BattleCoopManager::setHundredths(int time)
{
    constexpr int A_DAY = 86400 * 100;
    // 12345 becomes 123.45 seconds. The number comes from a message, so a negative one becomes 0
    // and one beyond a day becomes a day.
    setBattleDuration(float(std::clamp(time, 0, A_DAY)) / 100);
}

bool BattleCoopManager::hasWave(int waveNumber) const
{
    // Waves count from 1 up to and including the total, so 0 is refused.
    const bool isThere = m_EnemySpawnerRoot && waveNumber >= 1 && waveNumber <= m_EnemySpawnerRoot->TotalWave();
    if (!isThere) Log::warning(format("The room told of wave {0}, which this stage has not.", waveNumber));
    return isThere;
}

void BattleCoopManager::OnWaveOfHost(int waveNumber)
{
    if (!hasWave(waveNumber)) return;
    // The spawner and later steps find the wave here; DestroyTeamMember() sets it back to 0 for
    // the next battle.
    state().battleStageStartWave = waveNumber;
    m_EnemySpawnerRoot->onWaveStart(waveNumber);
    m_WaveStarted = waveNumber;
    RestartCountDown(false);
    PlayerAutoRevive();
}

static bool isPossible(const NLEnemyInfo& enemy, const EnemySpawnProgramme& programme)
{
    const Vector3& place = enemy.unitPos;
    // The cast turns a negative index into a huge one, so -1 fails the same comparison as an index
    // past the end. A position that is not finite is refused as well.
    return enemy.npcSpawnId >= BattleCoopManager::MIN_ENEMY_UNIT_INDEX &&
           size_t(enemy.npcSubIndex) < programme.spawnNPCInfoTable.size() && std::isfinite(place.x) &&
           std::isfinite(place.y) && std::isfinite(place.z);
}

void BattleCoopManager::OnEnemyOfHost(const NLMessagePack& pack)
{
    const auto* enemy = pack.nested<NLEnemyInfo>();
    if (!m_EnemySpawnerRoot || !m_EnemySpawnerRoot->spawnProgramme) return;
    if (!enemy || !isPossible(*enemy, *m_EnemySpawnerRoot->spawnProgramme))
        return Log::warning("The room told of an enemy that cannot be.");
    // An id that is told twice replaces the earlier enemy; otherwise that one would stay in the
    // scene with no entry to reach it.
    if (NLUnitAI* former = livingEntry(m_NetEnemyMap, enemy->npcSpawnId)) former->object().destroy();
    m_NetEnemyMap.erase(enemy->npcSpawnId);
    RemoteCreateEnemyUnit(enemy->npcSpawnId, enemy->npcSubIndex, enemy->unitPos);
}

void BattleCoopManager::OnStatisticsOfHost(const NLMessagePack& pack)
{
    const auto* statistics = pack.nested<NLStatistics>();
    if (!statistics) return;
    // The figures are totals and replace the old ones. Players that are not in the map are
    // skipped, not added.
    for (const NLStatusPack& row : statistics->statList)
        if (const auto entry = m_NetUnitDamageMap.find(row.m_PlayerIndex); entry != m_NetUnitDamageMap.end())
            entry->second = row.m_DamageDeal;
    TriggerUIUpdate();
}

void BattleCoopManager::SendHostStaticRecord()
{
    const auto statistics = std::make_shared<NLStatistics>();
    // Whole totals are sent, not increases, so the next message makes up for a lost one.
    for (const auto& [player, dealt] : m_NetUnitDamageMap) statistics->statList.push_back({player, dealt});
    room().SendMessagePack(NLMessagePack(PLAYER_STATUS_STATISTIC, 0, 0, statistics));
    TriggerUIUpdate();
}

void BattleCoopManager::SendEmotion(int emotionId)
{
    room().SendMessagePack(NLMessagePack(PLAYER_SENT_EMOTION, room().m_PlayerIndex, emotionId));
}

// ---- when somebody is gone

void BattleCoopManager::OnHostTransfer(int newHostIndex)
{
    // Each client switches enemies and turrets, but only the new host takes over helpers and the
    // units of players who are gone.
    putUnderHost(m_NetEnemyMap);
    putUnderHost(m_NetCannonMap);
    if (IsHost()) {
        putUnderHost(m_NetHelperMap);
        const auto& players = room().m_RoomPlayerMap;
        for (const auto& [index, unit] : std::map(m_NetUnitMap)) {
            const auto player = players.find(index);
            // A unit is taken over if its player has left the room's list or is listed without a
            // connection. The others keep control of theirs.
            if (unit && (player == players.end() || !player->second->m_Connected)) unit->SwitchToHostControlAI();
        }
    }
    // Done by all clients, so that they give back the same time for the moment without a host.
    RestartCountDown(true);
    if (IsHost()) {
        Log::info("Host Assign");
        start(HostTransferSpawnMon());
        OnGuestDie(nullptr); // checks the end: the last one may have died while there was no host
    } else {
        Log::info(format("Host Change To {0}", newHostIndex));
        EnemySpawnEnable(false);
    }
}

// The connection is lost: this client becomes its own host, and the AI takes over the other players' units.
void BattleCoopManager::NetworkDisconnectHandler(bool)
{
    if (m_GameState > BattleState::PAUSED || RuntimeDataManager::IsDestroy()) return;
    if (m_GameState == BattleState::INIT) {
        Log::warning("Disconnected: Direct Quit");
        // Stopped before the notice is shown; otherwise the preparation would go on creating units
        // and pay for a battle that the player is leaving.
        stop(m_Preparation);
        return LeaveLostRoom();
    }
    const bool isBegun = m_GameState >= BattleState::RUNNING;
    // Past the limit the battle ends now, since the count-down below would give time back to a
    // battle that is already over.
    if (isBegun && isPastLimit()) {
        start(FinishProgress());
        return;
    }
    if (!isBegun && !m_PaidEnergy) return; // checked again after the start is paid
    Log::warning(isBegun ? "Disconnected: Single Play Mode" : "Disconnected: Start Now");
    if (isBegun) putUnderHost(m_NetEnemyMap);
    putUnderHost(m_NetUnitMap);
    putUnderHost(m_NetHelperMap);
    putUnderHost(m_NetCannonMap);
    if (!isBegun) return StartFight();
    OnGuestDie(nullptr); // checks the end: the last one may have died before the loss was noticed
    // The second test catches a battle which the check above has just ended.
    if (room().m_IsHost || m_GameState > BattleState::PAUSED) return; // it was host already, so its spawner goes on
    RestartCountDown(true);
    start(HostTransferSpawnMon());
}

// Waits until the former host's enemies are dead, since this spawner does not count them.
Task BattleCoopManager::HostTransferSpawnMon()
{
    const auto isAnybodyLeft = [this] {
        // Destroyed enemies leave empty entries behind. If these were not erased, the map would
        // never become empty and the wait would not end.
        std::erase_if(m_NetEnemyMap, [](const auto& enemy) { return !enemy.second; });
        return !m_NetEnemyMap.empty();
    };
    while (isAnybodyLeft()) co_await nextFrame();
    // Many frames may have passed: the role may have gone to another client, or the battle may be
    // over. A paused battle still goes on.
    if (!IsHost() || !m_EnemySpawnerRoot || (!isRunning() && m_GameState != BattleState::PAUSED)) co_return;
    EnemySpawner& spawner = *m_EnemySpawnerRoot;
    const bool isOver = spawner.isProgrammeEnd();
    const size_t wave = size_t(spawner.CurWaveNumber());
    // isOver is tested first, because a finished programme has no current step to look up.
    // Otherwise the wave is over if the current step is the one that changes the wave.
    const bool isWaveOver =
        isOver || spawner.isChangeWaveNumber(spawner.spawnProgramme->spawnEvents[size_t(spawner.ProgrammeStep())]);
    // Its enemies are gone but were not counted here, so a wave that is still marked as started is
    // closed by hand.
    if (isWaveOver && wave < spawner.Waves().size() &&
        spawner.Waves()[wave].executeState == EnemySpawner::WaveStateEnum::STARTED)
        spawner.onWaveCleared(spawner.CurWaveNumber());
    // An unfinished programme goes on with its next step and a looping one starts again. Any other
    // has no enemies left to send, so it is treated as the fall of the last enemy, and spawning
    // stays off.
    if (!isOver)
        spawner.HostChangeTriggerNextStep();
    else if (spawner.spawnProgramme && spawner.spawnProgramme->looping)
        spawner.restart();
    else
        co_return OnLastEnemyDie(nullptr, true);
    EnemySpawnEnable(true);
}

// ---- turrets

bool BattleCoopManager::IsHost() const { return room().IsHost(); }
int BattleCoopManager::FrameIndex() const { return room().m_FrameIndex; }

void BattleCoopManager::sendTurretHp(int roomUnitUniqueId, int curHp)
{
    const auto state = std::make_shared<NLPendingActionSnapShot>();
    // The receivers' turretNews() takes just the hit points from this snapshot.
    state->curHp = curHp;
    room().SendMessagePack(NLMessagePack(UNIT_STATUS_SYNC_ACTION, roomUnitUniqueId, room().m_RoomId, state));
}
