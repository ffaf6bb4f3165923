/*
 * Runs a cooperative battle on each client, from preparation to the reported result. started()
 * hooks the room's events and starts PrepareGame(), which creates the units, pays for the start
 * and tells the room that this client has loaded; StartFight() follows once the room has reported
 * the start too. From then on the spawner, the clock and the deaths of units drive the battle
 * until FinishProgress(). m_GameState orders all this: handlers compare it with PAUSED, and
 * whatever comes after the end has begun is ignored.
 */
#include "game/battle/modes/battle_coop_manager.h"

#include "engine/device/device.h"
#include "engine/device/log.h"
#include "engine/scene/resources.h"
#include "engine/text/format.h"
#include "engine/ui/label.h"
#include "game/account/battles/client_battle_result.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/effects/battle_camera_controller.h"
#include "game/battle/minds/nl_unit_ai.h"
#include "game/battle/minds/ui_scene_battle.h"
#include "game/battle/modes/occupy_mode_coop_data.h"
#include "game/battle/projectiles/bullet.h"
#include "game/battle/stage/cannon2_controller.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/nl_unit.h"
#include "game/core/config/game_config.h"
#include "game/core/util/battle_audio_controller.h"
#include "game/net/commands/event_battle_commands.h"
#include "game/net/room/nl_room_manager.h"
#include "game/net/sending.h"
#include "game/tables/stages/battle_kind.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

using enum NLHandlerType;

DESCRIBE(BattleCoopManager)
{
    FIELDS(m_EnemyUnitPrefab, m_HelperUnitPrefab);
    OPTIONAL_FIELDS(m_OccupyModeBg, m_OccupyModeScore);
    OPERATIONS(OnBackToNetworkLobbyBtnPress);
}

// Without a stage the limit is 0, and RestartCountDown() then also holds the clock at 0.
static int stageLimit()
{
    const Ref<StageInfo> stage = state().battleStageInfo;
    return stage ? stage->timeLimit : 0;
}
// 0 stands for a battle without an event.
static int eventId()
{
    const auto event = state().CoopBattleEventData;
    return event ? event->Id : 0;
}

void BattleCoopManager::EnterAlone()
{
    auto& players = room().m_RoomPlayerMap;
    // Must come first: the empty map marks the first member as the player himself, who gets the
    // account's nickname.
    players.clear();
    for (const RuntimeDataManager::BattleUnitInfo& member : state().battleUnitArray) {
        const auto player = std::make_shared<NLPlayerClient>();
        player->m_PlayerName = players.empty() ? account().playerInfo.Nickname : member.m_HeaderName;
        player->m_UnitInfo = member.m_UnitInfo;
        player->m_PilotInfo = member.m_PilotInfo;
        // The size is read before the entry is inserted, so three members get the places 0, 1 and
        // 2.
        players[int(players.size())] = player;
    }
}

// ---- preparation

void BattleCoopManager::started()
{
    m_GameState = BattleState::INIT;
    device().screenSleep = Device::NEVER_SLEEPS;
    m_AudioControl = BattleAudioController::findInstance();
    m_CameraControl = BattleCameraController::findInstance();
    // A lost room has no players, but a room made for one player alone does.
    if (!room().Connected && room().m_RoomPlayerMap.empty()) return LeaveLostRoom();
    battleLimitDuration = stageLimit();
    UISceneBattle::I()->exitGamePressedEvent.add(this, &BattleManager::ExitGame);
    // Hooked before the preparation starts, because the room may report the start or a loss while
    // this client is still loading. DestroyTeamMember() removes all three handlers.
    room().serverDisconnectedEvent.add(this, &BattleCoopManager::NetworkDisconnectHandler);
    room().syncHandlerEvent.add(this, &BattleCoopManager::NetworkMessageHandler);
    room().syncActionHandlerEvent.add(this, &BattleCoopManager::NetworkActionMessageHandler);
    ITurretRoom::enter(this);
    Bullet::CacheEnable();
    // The handle is kept so that NetworkDisconnectHandler() can stop the preparation.
    m_Preparation = start(PrepareGame());
}

void BattleCoopManager::LeaveLostRoom()
{
    popups().ConfirmOnlyOKBtn(say(UIText::COOP_ROOM_LOST), {this, &BattleManager::ExitGame});
}

Task BattleCoopManager::PrepareGame()
{
    m_GameState = BattleState::INIT;
    if (findSpawner()) {
        // The spawner hands over what to spawn and where, and gets back the object that was
        // created, so that enemies are made by the same class that keeps their ids.
        m_EnemySpawnerRoot->spawnUnitExternalHandler = [this](const std::shared_ptr<NPCSpawnInfo>& info,
                                                              const Vector3& position) {
            return CreateEnemyUnit(info, position);
        };
        m_EnemySpawnerRoot->disableSpawnHelper = true;
        // Spawning stays off on all clients until DelaySpawn() or HostTransferSpawnMon() turns it
        // on.
        EnemySpawnEnable(false);
        TryInitOccupyMode();
    }
    // OnGuestDie(), OnLastEnemyDie() and whyOver() depend on these two flags, so they are set
    // before the battle can run.
    continueWhenAllPlayerDie = state().battleKind().fallenWait;
    continueWhenAllEnemyDie = state().battleKind().goesOnWithoutEnemies;
    while (!StaticResManager::I() || !StaticResManager::I()->loadFinished) co_await nextFrame();

    const auto players = room().m_RoomPlayerMap; // a copy, since losing the room empties it
    for (const auto& [index, player] : players) {
        if (index == room().m_PlayerIndex)
            co_await CreateOwnerUnit(index, player);
        else
            co_await CreateGuestUnit(index, player);
    }
    if (!m_ControlUnit) { // the player has no unit: leave before energy is paid
        // A room without a connection has none to close, so the handler is called directly. The
        // state is still INIT, which makes it show the notice of the lost room.
        if (room().Connected)
            room().Disconnect();
        else
            NetworkDisconnectHandler(false);
        co_return;
    }
    co_await CreateHelperUnit();
    co_await Resources::unloadUnused();
    TriggerUIUpdate();

    // From here on a lost connection no longer leads out of the battle. While the payment is under
    // way the handler does nothing, and the connection is checked again below.
    m_GameState = BattleState::STARTING;
    co_await PayStart();
    if (!m_PaidEnergy) co_return LeaveLostRoom();
    // Also the way into a battle for one player: with the energy paid and the state STARTING, the
    // handler puts the other units under the AI and calls StartFight().
    if (!room().Connected) co_return NetworkDisconnectHandler(false);
    room().SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_LOADED));
    // The report of the start may come before or after this point. Whichever of the two flags is
    // set second leads to StartFight(), so neither order loses the start.
    m_IsLoadedTold = true;
    if (m_IsStartTold) StartFight();
}

Task BattleCoopManager::PayStart()
{
    Sending<CmdStartCoopStage> begin;
    begin->StageId = stageId();
    const auto party = account().GetCurrentPartyInfo();
    // Only the first of three places is filled, with 0 if there is no party.
    begin->CharInfoIds = {party ? party->LeaderCharInfoId : 0, 0, 0};
    begin->PilotInfoIds = {party ? party->LeaderPilotInfoId : 0, 0, 0};
    co_await begin.send([] { state().battleRecord = std::make_shared<NetBattleResult>(); });
    // Set after the answer, so a connection lost during the payment still finds it false.
    m_PaidEnergy = !begin.failed();
}

// Called when all players are ready, or when there are no others.
void BattleCoopManager::StartFight()
{
    // Hooked on all clients, since each may become host later. The handlers for waves and steps
    // return by themselves on a client that is not host.
    if (m_EnemySpawnerRoot) {
        m_EnemySpawnerRoot->waveNumberChanged.add(this, &BattleCoopManager::OnWaveChange);
        m_EnemySpawnerRoot->waveNumberClear.add(this, &BattleCoopManager::OnWaveClear);
        m_EnemySpawnerRoot->programmeStepChanged.add(this, &BattleCoopManager::OnProgramStepChanged);
        m_EnemySpawnerRoot->lastUnitDieEvent.add(this, &BattleCoopManager::OnLastEnemyDie);
    }
    if (IsHost()) callLater(&BattleCoopManager::DelaySpawn, 3);
    setBattleDuration(0);
    // Set before the events, so that their listeners find a running battle. It also opens
    // NetworkMessageHandler() to the host's messages about waves and enemies.
    m_GameState = BattleState::RUNNING;
    playStartMusic();
    battleBeforeStartEvent();
    battleStartEvent();
    TriggerUIUpdate();
}

void BattleCoopManager::DelaySpawn() { EnemySpawnEnable(true); }
// The unit has not changed; the event is raised with no former unit to make the displays read
// their values again.
void BattleCoopManager::TriggerUIUpdate() { controlUnitChangedEvent(nullptr, m_ControlUnit.get()); }

// ---- clock

// Only the host ends the battle at the time limit. On other clients the clock stops until the host reports it.
void BattleCoopManager::frame()
{
    // If this holds for several frames, further calls return at once, because FinishProgress()
    // first tests the state.
    if (isTimeUp() && IsHost()) start(FinishProgress());
}

void BattleCoopManager::RestartCountDown(bool isTimeout)
{
    constexpr float GIVEN_BACK = 15;
    const int limit = stageLimit();
    // The clock counts upwards, so setting it back gives time: at 175 of 180 seconds it goes to
    // 160, which leaves 20 instead of 5. At 10 it stops at 0. For a new wave it restarts only if
    // the limit is meant for each wave; otherwise it runs on.
    if (isTimeout)
        setBattleDuration(std::clamp(m_BattleDuration() - GIVEN_BACK, 0.0f, float(limit)));
    else if (state().battleKind().limitIsForWave)
        setBattleDuration(0);
    battleLimitDuration = limit;
    battleStartCountDownTimeEvent(limit);
}

// ---- waves, as the host's spawner tells them

// The event is raised for every spawned group, not only for a new wave.
void BattleCoopManager::OnWaveChange(int newWaveNumber, int)
{
    // Without the comparison with m_WaveStarted, each group of a wave would restart the count-down
    // and heal the players again.
    if (!IsHost() || m_GameState > BattleState::PAUSED || newWaveNumber == m_WaveStarted) return;
    // The other clients do the same steps in OnWaveOfHost() when this arrives.
    room().SendMessagePack(NLMessagePack(SYS_GAME_WAVE_START, newWaveNumber));
    m_WaveStarted = newWaveNumber;
    RestartCountDown(false);
    PlayerAutoRevive();
}

void BattleCoopManager::OnWaveClear(int waveNumber)
{
    if (!IsHost() || m_GameState > BattleState::PAUSED) return;
    room().SendMessagePack(NLMessagePack(SYS_GAME_WAVE_CLEAR, waveNumber));
    // Kept apart from m_WaveStarted, because the report uses one or the other, depending on the
    // stage type.
    m_WavePass = waveNumber;
    Log::info(format("On Wave Clear {0}", waveNumber));
}

void BattleCoopManager::OnProgramStepChanged(int programStep)
{
    if (!IsHost() || m_GameState > BattleState::PAUSED) return;
    // The host's clock travels with each step, and the others set theirs by it.
    room().SendMessagePack(NLMessagePack(SYS_GAME_WAVE_PROGRAMSTEP, programStep, hundredths()));
    SendHostStaticRecord();
}

// ---- falling and getting up

void BattleCoopManager::OnPlayerDie(IAttacker* attacker)
{
    // Only the owner of the unit reports its death; the others learn it from this message.
    if (const NLUnit* own = OwnUnit(); own && own->IsNetworkOwner())
        room().SendMessagePack(NLMessagePack(PLAYER_STATUS_SYNC_DEAD, own->m_RoomUnitUniqueId));
    // The end is checked before the offer, since OfferRevival() offers nothing once
    // FinishProgress() has changed the state.
    OnGuestDie(attacker);
    OfferRevival();
}

void BattleCoopManager::OnGuestDie(IAttacker*)
{
    // The attacker is not used, so callers may pass null just to check for the end. Where fallen
    // players wait for the next wave, their deaths never end the battle here.
    if (!isRunning() || !IsHost() || continueWhenAllPlayerDie) return;
    if (!Unit::isAlive(m_ControlUnit) && std::ranges::none_of(GuestTeamList(), Unit::isAlive)) start(FinishProgress());
}

void BattleCoopManager::OnHelperDie(int unitUniqueId)
{
    constexpr double FALLEN_STAYS = 1;
    if (!isRunning()) return;
    // whyOver() reads this later on each client, so it is set before the test for the host.
    m_IsHelperLost = true;
    Log::info(format("Helper Die: {0}", unitUniqueId));
    if (const auto helper = m_NetHelperMap.find(unitUniqueId); helper != m_NetHelperMap.end()) {
        if (helper->second) helper->second->object().destroy(FALLEN_STAYS);
        // Removed from the map at once, although the object stays a little longer, so that later
        // messages no longer reach the fallen helper.
        m_NetHelperMap.erase(helper);
    }
    if (!IsHost()) return;
    // Helpers use the message of enemies; receivers tell them apart by the id.
    room().SendMessagePack(NLMessagePack(ENEMY_STATUS_SYNC_DEAD, unitUniqueId));
    start(FinishProgress());
}

static constexpr float PROTECTED_FOR = 3;

static void heal(Unit& unit, int perCent) { unit.attrib().sufferHeal(nullptr, 0, perCent, false, true); }

static void hideQuestion()
{
    PopupPanel* popups = PopupPanel::Instance();
    PopupBase* question = popups ? popups->GetConfirmPanel() : nullptr;
    if (question && question->IsDisplay()) question->Hide();
}

void BattleCoopManager::PlayerAutoRevive()
{
    constexpr int HALF = 50;
    std::vector<Ref<Unit>> units = GuestTeamList();
    // The list of guests does not hold the player's own unit.
    units.push_back(m_ControlUnit);
    for (const Ref<Unit>& unit : units) {
        // Each client revives the units it owns. The others do so for theirs when the message of
        // the new wave reaches them.
        if (!unit || !unit->IsNetworkOwner()) continue;
        // Protection is only for those who were down; the healing below is also for the living.
        if (unit->attrib().IsDead() && unit->attrib().revive(true)) unit->addProtectFurtherDamage(PROTECTED_FOR);
        heal(*unit, HALF);
    }
    // A question still open would offer to pay for what the wave has just given.
    hideQuestion();
}

void BattleCoopManager::OfferRevival()
{
    constexpr int PRICE = GameConfig::PIBO_TO_COOPBATTLE_REVIVE;
    // Just one paid revival per battle is offered, and exactly the price is enough to get the
    // offer.
    if (m_GameState > BattleState::PAUSED || m_PaidReviveCount > 0 || player().Pibocoin < PRICE) return;
    // The test for a started wave keeps a stage with 0 waves from counting as being in its last
    // one. The last wave has a text of its own, as no later wave will revive the player.
    const bool isLastWave = m_EnemySpawnerRoot && m_WaveStarted > 0 && m_WaveStarted == m_EnemySpawnerRoot->TotalWave();
    popups().ConfirmOk(say(isLastWave ? PopupText::COOP_REVIVE_LAST : PopupText::COOP_REVIVE, PRICE),
                       {this, [this] { start(PayForRevival()); }});
}

Task BattleCoopManager::PayForRevival()
{
    // Checked when the player agrees, since a new wave may have revived him while the question was
    // open. Nothing is paid then.
    if (!m_ControlUnit || !m_ControlUnit->attrib().IsDead()) {
        popups().Confirm(say(PopupText::COOP_REVIVED_ALREADY));
        co_return;
    }
    Sending<CmdCoopRevive> revive;
    revive->EventId = eventId();
    revive->BattleRecordId = recordId();
    // Numbered from 1: the first revival is sent as 1 while the counter is still 0.
    revive->ReviveCount = m_PaidReviveCount + 1;
    co_await revive.send([] {});
    if (revive.failed()) {
        if (revive.code()) popups().Confirm(say(PopupText::COOP_REVIVE_FAILED));
        co_return;
    }
    // Counted after success only, so a failed payment does not use up the revival.
    ++m_PaidReviveCount;
    ReviveControlPlayer();
}

// The player may have been revived by a new wave while he paid. He gets full hit points all the same.
void BattleCoopManager::ReviveControlPlayer()
{
    constexpr int ALL = 100;
    // The unit may have been destroyed while the payment was under way.
    if (!m_ControlUnit) return;
    m_ControlUnit->attrib().revive(true);
    heal(*m_ControlUnit, ALL);
    m_ControlUnit->addProtectFurtherDamage(PROTECTED_FOR);
}

// ---- the end

void BattleCoopManager::OnLastEnemyDie(UnitSpawned*, bool lastUnitDieFlag)
{
    // HostTransferSpawnMon() passes no unit, so the first parameter must not be relied on.
    if (!isRunning()) return;
    m_AllEnemyKilled = lastUnitDieFlag;
    if (!continueWhenAllEnemyDie) start(FinishProgress());
}

// Every client sees the last turret fall, but only the host ends the battle.
Task BattleCoopManager::LosingProgress()
{
    if (IsHost()) co_await FinishProgress();
}

Task BattleCoopManager::FinishProgress()
{
    if (m_GameState > BattleState::PAUSED) co_return;
    // Set before the first wait, so that a second call ends at the test above, however many causes
    // come together.
    m_GameState = BattleState::PRE_WINNING;
    // Remembered now, because whyOver() asks for it only after the slow finish.
    m_WasTimeUp = isPastLimit();
    hideQuestion();
    standStill();
    if (IsHost()) {
        // The statistics must go before the end: once the others begin to finish, they ignore
        // further messages, and their rank would rest on old damage.
        SendHostStaticRecord();
        const auto waves = std::make_shared<NLEndGameExtra>();
        waves->waveStarted = m_WaveStarted;
        // With both counts in the message, each client reports the host's waves and not its own.
        waves->waveCleared = m_WavePass;
        room().SendMessagePack(NLMessagePack(SYS_GAME_END, 0, hundredths(), waves));
    }
    co_await SlowFinish();
    co_await seconds(0.5);
    standStill(); // includes units that came meanwhile
    endAs(BattleState::WINNING);
    Report();
}

// The host does not send the reason, so every client derives it.
TextName<> BattleCoopManager::whyOver() const
{
    // The order of the tests decides: if the time runs out while all players are down, the reason
    // given is the time.
    if (m_WasTimeUp) return UILabelText::TIME_IS_UP;
    const bool areTurretsLost = continueWhenAllEnemyDie; // only the loss of all turrets ends this kind early
    if (m_IsHelperLost || areTurretsLost) return UILabelText::CHARGE_LOST;
    // Being all down is a reason only where it can end the battle. Where the fallen wait for the
    // next wave, the enemies were beaten.
    const bool areAllDown = !Unit::isAlive(m_ControlUnit) && std::ranges::none_of(GuestTeamList(), Unit::isAlive);
    return areAllDown && !continueWhenAllPlayerDie ? UILabelText::ALL_OF_US_DOWN : UILabelText::ENEMIES_BEATEN;
}

void BattleCoopManager::Report()
{
    const auto cmd = std::make_shared<CmdFinishCoopFight>();
    FinishCoopFightData& report = cmd->Data();
    fillReport(report, false);
    report.EventId = eventId();
    // With wave 5 started and wave 4 cleared, a NetworkTargetStage reports 5 and other stages
    // report 4.
    report.WaveCount = state().battleStageType() == StageType::NetworkTargetStage ? m_WaveStarted : m_WavePass;
    report.OccupyCount = -1;
    // Read before the room is left below; a player who finished without a connection has rank 0.
    report.CoopRank = room().Connected ? GetDamageRankByIndex(room().m_PlayerIndex) : 0;
    writeBattleResultEvent(*cmd);
    // Set before ShowResult(), whose event lets the screens ask WhyOver().
    m_WhyOver = whyOver();
    Log::info(
        format("The fight in the room is over after {0} of {1} waves: {2}", m_WavePass, m_WaveStarted, say(m_WhyOver)));
    if (GameConfig::EnableOnlineMode) {
        // The callback holds the command, so its result still exists when the answer arrives. The
        // server's figures are shown, not the ones sent.
        const Callback<> ok{this, [this, cmd] {
                                const FinishCoopFightResult& result = cmd->Result();
                                ShowResult(result.WaveCount, result.OccupyCount, result.CoopRank,
                                           result.RewardItemArray);
                            }};
        HttpCommandExecuter::ExcuteCmd(cmd, ok, {this, &BattleCoopManager::LeaveWithNotice});
    } else {
        ShowResult(report.WaveCount, report.OccupyCount, report.CoopRank, {});
    }
    // The end has already begun, so NetworkDisconnectHandler() does not take this for a loss and
    // go on alone. The answer to the report does not need the room.
    room().Disconnect();
}

void BattleCoopManager::ShowResult(int waveCount, int occupyCount, int rank, const std::vector<ResourceData>& rewards)
{
    // Without a record of this type the figures are dropped, but the event is still raised.
    if (const auto record = std::dynamic_pointer_cast<NetBattleResult>(state().battleRecord)) {
        record->waveClear = waveCount;
        record->OccupyCount = occupyCount;
        record->rankNumber = rank;
        record->rewardData = rewards;
        record->isFinished = true;
    }
    battleWinEvent();
}

// ---- the way out

void BattleCoopManager::OnBackToNetworkLobbyBtnPress() { leaveTo("NetworkLobbyAutoPanel"); }

void BattleCoopManager::DestroyTeamMember()
{
    if (!NLRoomManager::IsDestroy()) {
        // The handlers go before the connection is closed; otherwise closing it could make this
        // battle continue alone while it is being taken down.
        room().serverDisconnectedEvent.remove(this, &BattleCoopManager::NetworkDisconnectHandler);
        room().syncHandlerEvent.remove(this, &BattleCoopManager::NetworkMessageHandler);
        room().syncActionHandlerEvent.remove(this, &BattleCoopManager::NetworkActionMessageHandler);
        room().Disconnect();
    }
    const auto destroyAll = [](auto& controllers) {
        // The map is emptied before anything is destroyed, so whatever looks into it meanwhile
        // finds no dying units, and the loop is not disturbed.
        for (const auto& [id, controller] : std::exchange(controllers, {}))
            if (controller) controller->object().destroy();
    };
    destroyAll(m_NetEnemyMap);
    destroyAll(m_NetUnitMap);
    destroyAll(m_NetCannonMap);
    BattleManager::DestroyTeamMember();
    if (!RuntimeDataManager::IsDestroy())
        state().battleStageStartWave = 0; // else the next battle would start at this wave
}

void BattleCoopManager::destroyed()
{
    BattleManager::destroyed();
    // Another room may have entered already, and it must not be removed.
    if (ITurretRoom::current() == this) ITurretRoom::enter(nullptr);
    device().screenSleep = Device::AS_THE_SYSTEM_SAYS;
}
