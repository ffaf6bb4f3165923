/*
 * Leads a battle from its preparation to the change of scene. The start launches PrepareGame, a
 * coroutine that runs over many frames: it finds the spawner, creates the team, lets listeners
 * hold up the beginning and then sets the battle running. From then on, frame moves the clock and
 * starts the losing sequence when time is up. Most steps depend on m_GameState for the phase,
 * while m_BattleDurationPause holds the clock on its own. created must come first, as it makes the
 * team that later methods use without a null check.
 */
#include "game/battle/modes/battle_manager.h"

#include "engine/audio/sound_source.h"
#include "engine/device/device.h"
#include "engine/object/static.h"
#include "engine/object/world.h"
#include "engine/render/camera.h"
#include "engine/render/rehearsal.h"
#include "engine/scene/scenes.h"
#include "engine/time/clocks.h"
#include "engine/ui/label.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/effects/battle_camera_controller.h"
#include "game/battle/minds/ui_scene_battle.h"
#include "game/battle/minds/unit_ai.h"
#include "game/battle/modes/displays.h"
#include "game/battle/modes/occupy_mode_data.h"
#include "game/battle/projectiles/bullet.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/skills/skill_playback.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_team.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/config/scene_names.h"
#include "game/core/util/battle_audio_controller.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/widgets/parts.h"

DESCRIBE(BattleManager)
{
    FIELDS(m_PlayerUnitPrefab, m_GuestUnitPrefab, m_ShipSkillPlaybackPrefab, m_BattleStartSound, m_WinningAudioClip,
           m_LosingAudioClip, m_ClickSound, m_CancelSound, m_PauseSound, m_BattleUICam);
    OPTIONAL_FIELDS(m_SwitchPlayerEffectPrefab, m_GetFirstClearGiftSound, m_BossBgm, m_BattleFirstClearPanel,
                    m_StarMissionTips_1, m_StarMissionTips_2, m_StarMissionDashObj, m_StarMissionTipsTitle_1,
                    m_StarMissionCount_1, m_StarMissionTipsTitle_2, m_StarMissionCount_2, m_DashCount);
    OPERATIONS(ExitGame, PauseGame, PlayButtonPositiveSound, PlayButtonNegativeSound, PlayButtonPauseSound);
}

static Static<Ref<BattleManager>> s_Instance;

// Looks the manager up by its path when none is known, so it can be asked for before anything has
// registered it. Gives null if the scene has no such object.
BattleManager* BattleManager::I()
{
    if (!s_Instance->get())
        if (SceneObject* holder = World::current().find("/BattleManager")) s_Instance = holder->get<BattleManager>();
    return s_Instance->get();
}

void BattleManager::created()
{
    rehearseDrawing(); // while the loading screen is still shown
    m_PlayerTeam = std::make_shared<UnitTeam>();
    // Asks I() each time instead of capturing this, so the handler stays valid after this manager
    // is destroyed.
    Unit::controlUnitHandler() = [] { return I() ? I()->m_ControlUnit.get() : nullptr; };
    // Only one manager may remain: one that finds another registered removes its own object.
    if (s_Instance->get() && s_Instance->get() != this) object().destroy();
}

void BattleManager::started()
{
    m_GameState = BattleState::INIT;
    m_AudioControl = BattleAudioController::findInstance();
    m_CameraControl = BattleCameraController::findInstance();
    UISceneBattle& controls = *UISceneBattle::I();
    controls.controlMemberChangedEvent.add(this, &BattleManager::SwitchControlPlayerRetrying);
    controls.shipSkillButtonPressedEvent.add(this, &BattleManager::UseShipSkill);
    controls.exitGamePressedEvent.add(this, &BattleManager::ExitGame);
    Bullet::CacheEnable();
    start(PrepareGame());
    // Called once by hand, because the event below only tells of later edits.
    SetScreenSleepByAutoPlay();
    GameConfigManager::I()->EnableAIPlay.editEvent.add(this, &BattleManager::SetScreenSleepByAutoPlay);
}

void BattleManager::destroyed()
{
    // Cleared only by the registered manager, so that a surplus one cannot unregister the other as
    // it goes.
    if (s_Instance->get() == this) s_Instance = nullptr;
    if (m_CheckingUnitKilled)
        m_CheckingUnitKilled->beingHitEvent.remove(this, &BattleManager::SetLastBossKilledBySkill);
    m_CheckingUnitKilled = nullptr;
    DestroyTeamMember();
    Bullet::CacheDisable();
    // The configuration may already be gone when everything is being closed, and I() must not be
    // used then.
    if (GameConfigManager::IsValid())
        GameConfigManager::I()->EnableAIPlay.editEvent.remove(this, &BattleManager::SetScreenSleepByAutoPlay);
    if (m_GameState != BattleState::INIT) device().screenSleep = Device::AS_THE_SYSTEM_SAYS;
}

void BattleManager::SetScreenSleepByAutoPlay()
{
    device().screenSleep =
        GameConfigManager::I()->EnableAIPlay != AutoPlay::OFF ? Device::NEVER_SLEEPS : Device::AS_THE_SYSTEM_SAYS;
}

// ---- preparation

Task BattleManager::PrepareGame()
{
    m_BattleDurationPause = true;
    m_GameState = BattleState::STARTING;
    // Must exist before battleBeforeStartEvent, whose listeners may call SuspendBattleStart.
    // Without the list their request would be ignored.
    m_BattleStartPenderUIs = std::make_unique<std::vector<Ref<Component>>>();
    if (findSpawner()) {
        m_EnemySpawnerRoot->unitDieEvent.add(this, &BattleManager::OnEnemyDie);
        m_EnemySpawnerRoot->lastUnitDieEvent.add(this, &BattleManager::OnLastEnemyDie);
        m_EnemySpawnerRoot->bossSpawnEvent.add(this, &BattleManager::OnBossSpawn);
        TryInitOccupyMode();
    }
    EnemySpawnEnable(false);
    show(m_BattleUICam, false); // there are no units to show signs for yet
    while (!UISceneBattle::I()) co_await nextFrame();
    while (!StaticResManager::I() || !StaticResManager::I()->loadFinished) co_await nextFrame();
    co_await CreateTeamMembers();
    co_await nextFrame();
    SwitchControlPlayer(0, false);
    show(m_BattleUICam, true);
    battleBeforeStartEvent();
    while (!CanProceedBattleStart()) co_await nextFrame();

    // From here on, SuspendBattleStart and ResumeBattleStart have no effect.
    m_BattleStartPenderUIs.reset();
    m_GameState = BattleState::RUNNING;
    m_BattleDurationPause = false;
    EnemySpawnEnable(true);
    UnitAIEnable(true);
    playStartMusic();
    setBattleDuration(0);
    battleStartEvent();
    // A limit of 0 or less announces no countdown.
    if (battleLimitDuration > 0) battleStartCountDownTimeEvent(battleLimitDuration);
    m_NeedUpdateStarMissionTips = true;
    UpdateMissionTipsObj();
    if (m_IsTeamEmpty) start(LosingProgress());
}

// A scene without the spawner root is allowed: PrepareGame then skips its events, and the methods
// that use the spawner check for null.
bool BattleManager::findSpawner()
{
    SceneObject* root = World::current().find("EnemySpawnRoot");
    m_EnemySpawnerRoot = root ? root->get<EnemySpawner>() : nullptr;
    if (!m_EnemySpawnerRoot) return false;
    m_EnemySpawnerRoot->playerAICommandHandler = [this](CommandEnum type, IAttacked* target, const Vector3& position) {
        ChangePlayerAICommand(type, target, position);
    };
    return true;
}

void BattleManager::playStartMusic()
{
    if (!m_EnemySpawnerRoot || !m_AudioControl) return;
    const SoundSource* music = m_EnemySpawnerRoot->object().get<SoundSource>();
    m_AudioControl->PlayMusic(music ? music->clip : nullptr, true);
    playSound(m_BattleStartSound);
}

void BattleManager::SuspendBattleStart(Component* ui)
{
    if (m_BattleStartPenderUIs) m_BattleStartPenderUIs->push_back(ui);
}

// Removes all entries of this component, so one call ends the delay even if it was asked for
// twice.
void BattleManager::ResumeBattleStart(Component* ui)
{
    if (m_BattleStartPenderUIs) std::erase(*m_BattleStartPenderUIs, ui);
}

// A component that has gone or is marked no longer counts, so it cannot hold up the start forever
// by failing to resume.
bool BattleManager::CanProceedBattleStart() const
{
    return !m_BattleStartPenderUIs || std::ranges::none_of(*m_BattleStartPenderUIs, [](const Ref<Component>& ui) {
        return ui && !ui->isMarked();
    });
}

// ---- clock

void BattleManager::setBattleDuration(float seconds)
{
    m_Duration = int(double(seconds) * TICKS_PER_SECOND);
    m_DurationRest = 0;
}

void BattleManager::frame()
{
    if (isTimeUp()) start(LosingProgress());
}

bool BattleManager::isTimeUp()
{
    if (!isRunning()) return false;
    if (!m_BattleDurationPause) advanceClock();
    if (!isPastLimit()) return false;
    // Takes back what the last frame ran over: with a limit of 180 seconds, a clock at 180.01 is
    // set to exactly 180.
    setBattleDuration(float(battleLimitDuration));
    return true;
}

// Keeps the remainder of a tick for the next frame.
void BattleManager::advanceClock()
{
    // With 0.5 ticks kept and a step of 2.7, the sum is 3.2: the clock moves by 3 and 0.2 is kept.
    // Dropping the fraction each frame would make the clock run slow.
    const double ticks = clocks().step() * TICKS_PER_SECOND + m_DurationRest;
    m_Duration += int(ticks);
    m_DurationRest = ticks - int(ticks);
}

// Inactive units of the team recover, too.
void BattleManager::fixedStep()
{
    for (const Ref<Unit>& unit : *m_PlayerTeam)
        if (unit && !unit->object().isActive() && unit->unitAttribComponent) unit->attrib().onUpdate();
}

void BattleManager::PauseGame(bool pause)
{
    // Pausing works only from RUNNING and resuming only from PAUSED. A repeated call does nothing,
    // and a late resume cannot set a finished battle running again.
    if (m_GameState != (pause ? BattleState::RUNNING : BattleState::PAUSED)) return;
    m_GameState = pause ? BattleState::PAUSED : BattleState::RUNNING;
    // Resuming sets the normal speed, not the one that was in force before the pause.
    clocks().setScale(pause ? 0 : 1);
    for (const Ref<Unit>& unit : std::vector(Unit::livingUnits()))
        if (unit) unit->PauseSound(pause);
}

void BattleManager::RequestChangeTimeScale(float nextTimeScale)
{
    // Relies on the order of BattleState: requests count up to and including RUNNING. Moving a
    // state within the enum changes when the speed may be altered.
    if (m_GameState <= BattleState::RUNNING) clocks().setScale(double(nextTimeScale));
}

void BattleManager::EnemySpawnEnable(bool allowSpawn)
{
    if (!m_EnemySpawnerRoot) return;
    for (EnemySpawner* spawner : m_EnemySpawnerRoot->object().getBelow<EnemySpawner>(false))
        spawner->setEnabled(allowSpawn);
}

void BattleManager::UnitAIEnable(bool allowAttack)
{
    // Goes through a copy, so units that come or go during the calls cannot upset the loop. There
    // is no test for the team: every living unit with a UnitAI is told.
    for (const Ref<Unit>& unit : std::vector(Unit::livingUnits()))
        if (UnitAI* mind = unit ? unit->get<UnitAI>() : nullptr) mind->aiClearTarget(allowAttack);
}

void BattleManager::standStill()
{
    EnemySpawnEnable(false);
    UnitAIEnable(false);
}

void BattleManager::endAs(BattleState as)
{
    m_GameState = as;
    show(m_BattleUICam, false);
}

// ---- the way out

void BattleManager::CleanUpExitGame()
{
    // This is shared state and not part of the manager, so it has to be cleared by hand; the next
    // scene then finds no stage set.
    state().battleStageInfo = nullptr;
    Scenes::current().open(SceneNames::Loading);
}

// ---- sounds

void BattleManager::playSound(const Ref<SoundClip>& clip)
{
    // Checks the clip and the audio control for all callers, so the methods below can pass sounds
    // that were not set.
    if (m_AudioControl && clip) m_AudioControl->PlaySFX(clip);
}

void BattleManager::PlayButtonPositiveSound() { playSound(m_ClickSound); }
void BattleManager::PlayButtonNegativeSound() { playSound(m_CancelSound); }
void BattleManager::PlayButtonPauseSound() { playSound(m_PauseSound); }
void BattleManager::PlayFirstClearGiftSound() { playSound(m_GetFirstClearGiftSound); }
