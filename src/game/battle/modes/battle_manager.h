#pragma once
#include "engine/event/event.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"

#include <algorithm>
#include <memory>
#include <vector>

class BattleAudioController;
class BattleCameraController;
class Camera;
class EnemySpawner;
class IAttacked;
class IAttacker;
class IFirstClearGift;
class IHttpCommandBase;
class OccupyModeData;
class ShipInfo;
class ShipSkillPlayback;
class SkillInfo;
class SoundClip;
class StageInfo;
class UILabel;
class Unit;
class UnitSpawned;
class UnitTeam;
enum class CommandEnum;
struct AttackDamageEventArgs;
struct NetPilotInfo;
struct NetShipInfo;
struct NetUnitInfo;
struct StageStarInfo;
struct SummonNPCParam;

enum class BattleState {
    INIT,
    STARTING, // the team appears and the start is announced
    RUNNING,
    PAUSED,
    PRE_WINNING, // the battle is decided; slow motion
    WINNING,
    PRE_LOSING,
    LOSING,
    ENDED,
};
ENUM_NAMES(BattleState, INIT, STARTING, RUNNING, PAUSED, PRE_WINNING, WINNING, PRE_LOSING, LOSING, ENDED)

// Runs a battle: preparation, clock, switching between units, result and report. Each battle scene has one, on the
// object "BattleManager". Battle modes derive from it and override the virtual functions that are listed together
// below. By file:
//
//     battle_manager.cpp          preparation, clock, pause, way out
//     battle_manager_team.cpp     the player's team; switching between its units
//     battle_manager_support.cpp  ship skill, summoned units, orders
//     battle_manager_result.cpp   enemies and bosses, victory, defeat, report
//     battle_manager_stars.cpp    the three stars, and their tips during the fight
//     occupy_mode_data.cpp        turrets that can be captured
class BattleManager : public Component {
public:
    static constexpr float DIE_TEAMMATE_PROTECT_TIME = 3; // seconds

    static BattleManager* I(); // null without a running battle

    // ---- how it stands
    BattleState m_GameState = BattleState::INIT;
    Ref<Unit> m_ControlUnit; // controlled by the player; null until the first one has come
    Ref<EnemySpawner> m_EnemySpawnerRoot;
    const UnitTeam& PlayerTeamList() const { return *m_PlayerTeam; } // in the order of the party, with the dead
    virtual std::vector<Ref<Unit>> GuestTeamList() const { return m_GuestUnits; }
    float m_BattleDuration() const { return float(m_Duration) / TICKS_PER_SECOND; }
    void setBattleDuration(float seconds);
    int battleLimitDuration = 0; // seconds; 0 is no limit
    bool isPastLimit() const { return battleLimitDuration > 0 && m_BattleDuration() >= float(battleLimitDuration); }
    bool continueWhenAllPlayerDie = false;
    bool continueWhenAllEnemyDie = false;

    // ---- what it tells
    Event<Unit*, Unit*> controlUnitChangedEvent;    // old and new unit; the same twice if a guest has joined
    Event<ShipInfo*, float, float> onShipSkillUsed; // remaining and full cool-down in seconds
    Event<> battleBeforeStartEvent;                 // call SuspendBattleStart here to show something before the start
    Event<> battleStartEvent;
    Event<> battleWinEvent;
    Event<> battleLoseEvent;
    Event<int> battleStartCountDownTimeEvent;        // the limit in seconds
    Event<IHttpCommandBase&> writeBattleResultEvent; // the report before it is sent; its class depends on the mode
    Event<> bossSpawnEvent;
    Event<UnitSpawned*> bossUnitSpawnedEvent;
    Event<UnitSpawned*> enemyDieEvent;
    Event<> playerMakeDamageEvent;
    Event<> playerBeingHitEvent;

    // ---- what a mode may replace
    virtual void RequestChangeTimeScale(float nextTimeScale); // for slow motion; ignored in pauses and after the end
    virtual void ExitGame() { CleanUpExitGame(); }
    virtual void DestroyTeamMember();
    virtual Task PrepareGame();
    virtual void TryInitOccupyMode();
    virtual std::shared_ptr<OccupyModeData> CreateOccupyModeData();
    virtual Task WinningProgress();
    virtual Task LosingProgress();
    virtual Task CreateTeamMembers();

    // ---- its course
    void SuspendBattleStart(Component* ui); // delays the start until `ui` resumes it or is destroyed
    void ResumeBattleStart(Component* ui);
    bool CanProceedBattleStart() const;
    void BattleTimerPause(bool pause) { m_BattleDurationPause = pause; }
    void PauseGame(bool pause);
    Task Decide(bool isWon); // ends the battle once; in a pause, after it
    void EnemySpawnEnable(bool allowSpawn);
    void UnitAIEnable(bool allowAttack);
    void CleanUpExitGame();
    void SetScreenSleepByAutoPlay();

    // ---- control. "Retrying" waits for the end of what the present machine does.
    bool SwitchControlPlayer(int index, bool ignoreDyinyFinish = false);
    void SwitchControlPlayerRetrying(int index);
    bool SwitchNextControlPlayer(int increment);
    void OnSwitchNextControlPlayer(int increment) { SwitchNextControlPlayer(increment); }
    void SwitchNextControlPlayerRetrying(int increment);
    bool AIPlayerRequestSwitchControlPlayer();
    void ForceSwitchPlayer(); // replaces a dead unit
    Task CreateGuestUnit();

    // ---- support
    bool CanUseShipSkill() const;
    void UseShipSkill();
    float shipSkillCoolDownDuration = 0;
    double shipSkillCoolDownExpireTime = 0;
    void ChangePlayerAICommand(CommandEnum commandType, IAttacked* commandTarget, const Vector3& commandPos,
                               std::shared_ptr<std::vector<Ref<IAttacked>>> alternativeTargets = nullptr,
                               bool isAlternativeTargetReferer = false);
    void SummonNPC(const SummonNPCParam& summonNPCParam, int sideId, bool isNPCAttrib, int charLevel, float lifeTime,
                   const Vector3& spawnerPosition, float eulerY);

    // ---- stars
    bool CheckStageStarCondition(const StageInfo* stageInfo, const StageStarInfo& stageStarInfo, int curStar,
                                 bool checkGuestUnit) const;
    void UpdateMissionTipsObj();
    void UpdateBossChainDamage(int damage);
    int m_BossMaxChainDamage = 0;

    // ---- sounds, for the buttons of the scene
    void PlayButtonPositiveSound();
    void PlayButtonNegativeSound();
    void PlayButtonPauseSound();
    void PlayFirstClearGiftSound();

    Ref<Camera> m_BattleUICam;

protected:
    static constexpr int TICKS_PER_SECOND = 10000;

    void created() override;
    void started() override;
    void frame() override;
    void fixedStep() override;
    void destroyed() override;

    // ---- what it hears of
    void OnEnemyDie(UnitSpawned* unitSpawned);
    void OnLastEnemyDie(UnitSpawned* unitSpawned, bool lastUnitDieFlag);
    void OnBossSpawn(UnitSpawned* unitSpawned);
    void OnBossBeingHit(Unit* victim, AttackDamageEventArgs* damageArgs);
    void SetLastBossKilledBySkill(Unit* victim, AttackDamageEventArgs* damageArgs);
    void OnPlayerKill(IAttacked*) {}
    void OnPlayerMakeDamage(int damage);
    void OnPlayerBeingHit(Unit* victim, AttackDamageEventArgs* damageArgs);
    void OnPlayerDie(IAttacker* attacker);
    void OnPlayerSkillUsed(SkillInfo* targetSkill, float realCoolDown);

    // ---- steps that modes share
    struct StartPlace {
        Vector3 position{0, 0, 0};
        float yaw = 0;
    };
    StartPlace startPlace(int player = 1) const; // side by side, the first one in the middle
    bool isRunning() const { return m_GameState == BattleState::RUNNING; }
    // Also true in a pause: the frame in which it begins is played to its end, and somebody may fall in it.
    bool isUndecided() const { return isRunning() || m_GameState == BattleState::PAUSED; }
    int wholeSeconds() const { return m_Duration / TICKS_PER_SECOND; }
    int hundredths() const { return m_Duration / (TICKS_PER_SECOND / 100); } // of a second
    bool findSpawner();         // also connects its commands with the team's AI
    void playStartMusic();      // of the map
    bool isTimeUp();            // advances the clock; true at the time limit
    void standStill();          // stops spawning and the AI
    static uint32_t recordId(); // the server's id of this battle
    static int stageId();       // 0 without a stage
    void endAs(BattleState as); // hides the battle's interface for the result
    // Fills the fields that all reports have.
    template<class Report>
    void fillReport(Report& report, bool withGuests = true) const
    {
        report.BattleRecordId = recordId();
        if constexpr (requires { report.StageId; }) report.StageId = stageId();
        report.BattleDuration = wholeSeconds();
        report.MaxBossDamage =
            withGuests ? std::max(m_PlayerMaxBossDamage, m_GuestMaxBossDamage) : m_PlayerMaxBossDamage;
        report.MaxBossSkillDamage =
            withGuests ? std::max(m_PlayerMaxBossSkillDamage, m_GuestMaxBossSkillDamage) : m_PlayerMaxBossSkillDamage;
        report.ShipInfoId = m_ShipInfoId;
        report.ShipSkillUsed = m_ShipSkillUsedCount;
    }
    void leaveTo(const std::string& panel, const std::string& param = {}); // leaves the battle for a screen of the hub
    Task SlowFinish();
    void playSound(const Ref<SoundClip>& clip);
    void showSwitchEffect(Unit& unit);
    // The report has failed: shows a notice and leaves the battle.
    void LeaveWithNotice(int errorCode = 0);
    Task LoadForBattle(std::shared_ptr<NetUnitInfo> unit, std::shared_ptr<NetPilotInfo> pilot = nullptr);

    std::shared_ptr<UnitTeam> m_PlayerTeam;
    std::vector<Ref<Unit>> m_GuestUnits;
    std::vector<std::shared_ptr<NetUnitInfo>> m_UnitToFree;
    std::vector<std::shared_ptr<NetPilotInfo>> m_PilotToFree;
    std::vector<std::shared_ptr<NetShipInfo>> m_ShipToFree;
    Ref<BattleAudioController> m_AudioControl;
    Ref<BattleCameraController> m_CameraControl;
    bool m_BattleDurationPause = false;
    bool m_IsTeamEmpty = false; // no unit could be loaded

    // ---- what stars and reports ask for
    int m_ShipInfoId = 0;
    int m_ShipSkillUsedCount = 0;
    int m_PlayerMaxBossDamage = 0; // highest single hit on a boss
    int m_PlayerMaxBossSkillDamage = 0;
    int m_GuestMaxBossDamage = 0;
    int m_GuestMaxBossSkillDamage = 0;
    bool m_AllEnemyKilled = false;
    bool m_LastBossKilledBySkill = false;
    bool m_LastBossKilledByGuest = false;
    bool m_PlayerSkillUsed = false;
    int m_PlayerHurtCount = 0;
    int m_PlayerSwitchCount = 0;
    int m_PlayerDashCount = 0;
    Ref<Unit> m_CheckingUnitKilled; // dead; the event of the killing hit is still to come
    bool m_NeedUpdateStarMissionTips = true;

    // ---- authored
    Ref<Unit> m_PlayerUnitPrefab;
    Ref<Unit> m_GuestUnitPrefab;
    Ref<SceneObject> m_SwitchPlayerEffectPrefab;
    Ref<ShipSkillPlayback> m_ShipSkillPlaybackPrefab;
    Ref<SoundClip> m_BattleStartSound, m_WinningAudioClip, m_LosingAudioClip, m_ClickSound, m_CancelSound, m_PauseSound;
    Ref<SoundClip> m_GetFirstClearGiftSound, m_BossBgm;
    Ref<IFirstClearGift> m_BattleFirstClearPanel;
    Ref<SceneObject> m_StarMissionTips_1, m_StarMissionTips_2, m_StarMissionDashObj;
    Ref<UILabel> m_StarMissionTipsTitle_1, m_StarMissionCount_1, m_StarMissionTipsTitle_2, m_StarMissionCount_2,
        m_DashCount;

private:
    void advanceClock();
    void joinTeam(Unit& unit);
    void changeOver(Unit* oldUnit, Unit& newUnit);
    void takeControl(Unit& newUnit);
    bool isAnyPlayerAlive() const;
    Task RetrySwitch(int index);
    Task RetrySwitchNext(int increment);
    Task SummonTask(SummonNPCParam summonNPCParam, int sideId, bool isNPCAttrib, int charLevel, float lifeTime,
                    Vector3 position, float eulerY);
    int countStars(const StageInfo& stage) const;
    void reportVictory(int starFlag);
    void keepVictory(const StageInfo& stage, int starFlag);
    void showFirstPassRewards();

    int m_Duration = 0;                                                  // in ticks
    double m_DurationRest = 0;                                           // remainder of a tick
    std::unique_ptr<std::vector<Ref<Component>>> m_BattleStartPenderUIs; // only while STARTING

    DESCRIBED(BattleManager, Component)
};
