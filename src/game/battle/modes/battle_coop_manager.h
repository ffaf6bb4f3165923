#pragma once
#include "game/battle/modes/battle_manager.h"
#include "game/battle/stage/turret_room.h"
#include "game/battle/units/room_ids.h"
#include "game/core/text/say.h"
#include "game/net/room/nl_player_client.h"

#include <map>

class Cannon2Controller;
class NLUnit;
class NLUnitAI;
struct NPCSpawnInfo;
struct ResourceData;
enum class StageType;

// Several players fight one stage together, each on a device of his own and with one machine. One of them is the host:
// his device brings the enemies, counts what everybody deals and says when it is over. Any of them can become host, and
// whoever loses the room is his own and fights on alone. By file:
//
//     battle_coop_manager.cpp   preparation, clock, waves, revival, the end and its report
//     battle_coop_room.cpp      what the room says, and how the fight goes on when somebody is gone
//     battle_coop_units.cpp     who fights, and who has dealt how much
//     occupy_mode_coop_data.h   turrets that change hands
class BattleCoopManager : public BattleManager, public ITurretRoom {
public:
    static constexpr int MIN_CANNON_UNIT_INDEX = RoomIds::FIRST_TURRET;
    static constexpr int MIN_HELPER_UNIT_INDEX = RoomIds::FIRST_HELPER; // the first one that comes has the next id
    static constexpr int MIN_ENEMY_UNIT_INDEX = RoomIds::FIRST_ENEMY;

    // Makes a room without a link for the chosen team, before the battle opens. The player has the first machine; the
    // others fight by themselves, as if their players had left.
    static void EnterAlone();

    // ---- who fights; none of these maps holds the player's own machine
    std::map<int, Ref<NLUnitAI>> m_NetUnitMap; // the other players, by their place in the room
    std::map<int, Ref<NLUnitAI>> m_NetEnemyMap;
    std::map<int, Ref<NLUnitAI>> m_NetHelperMap;
    std::map<int, Ref<Cannon2Controller>> m_NetCannonMap;
    std::map<int, int> m_NetUnitDamageMap;           // what each player has dealt, his own entry too
    int GetDamageRankByIndex(int playerIndex) const; // 1 for the most; 0 for somebody unknown
    std::vector<Ref<Unit>> GuestTeamList() const override;
    NLUnit* OwnUnit() const; // none when it could not be made

    // ---- making them
    virtual Task CreateOwnerUnit(int playerUniqueId, std::shared_ptr<NLPlayerClient> playerInfo);
    Task CreateGuestUnit(int playerUniqueId, std::shared_ptr<NLPlayerClient> playerInfo);
    Task CreateHelperUnit();
    SceneObject* CreateEnemyUnit(const std::shared_ptr<NPCSpawnInfo>& npcSpawnInfo,
                                 const Vector3& unitPos); // on the host only
    SceneObject* RemoteCreateEnemyUnit(int enemySpawnId, int npcSubIndex,
                                       const Vector3& unitPos); // a copy of another's
    void OnEnemyDead(int unitUniqueId);
    void OnMobBeingHit(Unit* victim, AttackDamageEventArgs* damageArgs);
    // Counts a blow for the player who dealt it and answers his machine; none when nobody's or when it does not count.
    NLUnit* CountPlayerHit(const AttackDamageEventArgs& damageArgs);

    // ---- course
    void RequestChangeTimeScale(float) override {} // the others would not slow down
    void DestroyTeamMember() override;
    Task PrepareGame() override;
    std::shared_ptr<OccupyModeData> CreateOccupyModeData() override;
    Task LosingProgress() override; // there are no defeats: what was reached is reported
    virtual Task FinishProgress();
    void DelaySpawn();
    void RestartCountDown(bool isTimeout); // with a time-out 15 seconds are given back
    void OnWaveChange(int newWaveNumber, int totalWave);
    void OnWaveClear(int waveNumber);
    void OnProgramStepChanged(int programStep);
    void OnLastEnemyDie(UnitSpawned* unitSpawned, bool lastUnitDieFlag);
    void OnPlayerDie(IAttacker* attacker);
    void OnGuestDie(IAttacker* attacker);
    void OnHelperDie(int unitUniqueId);
    void PlayerAutoRevive(); // at each wave
    void ReviveControlPlayer();
    void TriggerUIUpdate(); // a display that shows players looks at them again
    void OnBackToNetworkLobbyBtnPress();
    TextName<> WhyOver() const { return m_WhyOver; } // as soon as the result is reported

    // ---- the room
    void NetworkMessageHandler(const NLMessagePack& instPack);
    void NetworkActionMessageHandler(const NLMessagePack& instPack);
    void NetworkDisconnectHandler(bool isNormal);
    Task HostTransferSpawnMon(); // a new host goes on with the programme when the old one's enemies are dead
    void SendEmotion(int emotionId);
    void SendHostStaticRecord();

    // ---- for turrets
    bool IsHost() const override;
    int FrameIndex() const override;
    void sendTurretHp(int roomUnitUniqueId, int curHp) override;

    Ref<SceneObject> m_OccupyModeBg;
    Ref<UILabel> m_OccupyModeScore;

protected:
    void started() override;
    void frame() override;
    void destroyed() override;

private:
    Task PayStart();
    void StartFight();
    void Report();
    TextName<> whyOver() const;
    void ShowResult(int waveCount, int occupyCount, int rank, const std::vector<ResourceData>& rewards);
    void OfferRevival();
    Task PayForRevival();
    void LeaveLostRoom();
    void setHundredths(int time);
    bool hasWave(int waveNumber) const;
    void Forward(const NLMessagePack& pack);
    void OnWaveOfHost(int waveNumber);
    void OnEnemyOfHost(const NLMessagePack& pack);
    void OnStatisticsOfHost(const NLMessagePack& pack);
    void OnHostTransfer(int newHostIndex);
    Task LoadPlayer(std::shared_ptr<NLPlayerClient> player);
    NLUnitAI& StandEnemy(int id, bool isOwned, const std::shared_ptr<NPCSpawnInfo>& info, const Vector3& position);

    Ref<Unit> m_EnemyUnitPrefab;
    Ref<Unit> m_HelperUnitPrefab;

    TaskHandle m_Preparation;
    bool m_PaidEnergy = false; // the server has let the battle begin
    bool m_IsLoadedTold = false;
    bool m_IsStartTold = false; // the others are ready; this client may still prepare
    int m_PaidReviveCount = 0;
    int m_WaveStarted = 0;
    int m_WavePass = 0;
    bool m_IsHelperLost = false;
    bool m_WasTimeUp = false;
    TextName<> m_WhyOver{};
    int m_EnemySpawnId = MIN_ENEMY_UNIT_INDEX; // for the next enemy that is made here

    DESCRIBED(BattleCoopManager, BattleManager)
};
