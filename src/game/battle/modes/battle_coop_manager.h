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

// A cooperative battle: each player controls one unit on his own device. The host's client spawns the enemies, counts
// the damage and decides the end. Any player can become host. A client that loses its connection to the room becomes
// its own host and continues alone. By file:
//
//     battle_coop_manager.cpp   preparation, clock, waves, revival, the end and its report
//     battle_coop_room.cpp      messages of the room, and what happens when somebody leaves
//     battle_coop_units.cpp     units, and the damage that players have dealt
//     occupy_mode_coop_data.h   turrets that can be captured
class BattleCoopManager : public BattleManager, public ITurretRoom {
public:
    static constexpr int MIN_CANNON_UNIT_INDEX = RoomIds::FIRST_TURRET;
    static constexpr int MIN_HELPER_UNIT_INDEX = RoomIds::FIRST_HELPER; // ids of helpers begin after it
    static constexpr int MIN_ENEMY_UNIT_INDEX = RoomIds::FIRST_ENEMY;

    // Creates a room without a connection, so that one player can fight alone. He controls the first unit of his team;
    // the AI controls the others. Call it before the scene is opened.
    static void EnterAlone();

    // ---- who fights; none of these maps holds the player's own machine
    std::map<int, Ref<NLUnitAI>> m_NetUnitMap; // the other players, by their place in the room
    std::map<int, Ref<NLUnitAI>> m_NetEnemyMap;
    std::map<int, Ref<NLUnitAI>> m_NetHelperMap;
    std::map<int, Ref<Cannon2Controller>> m_NetCannonMap;
    std::map<int, int> m_NetUnitDamageMap;           // damage dealt by each player, including this one
    int GetDamageRankByIndex(int playerIndex) const; // 1 is the highest damage; 0 if unknown
    std::vector<Ref<Unit>> GuestTeamList() const override;
    NLUnit* OwnUnit() const; // null if it could not be created

    // ---- making them
    virtual Task CreateOwnerUnit(int playerUniqueId, std::shared_ptr<NLPlayerClient> playerInfo);
    Task CreateGuestUnit(int playerUniqueId, std::shared_ptr<NLPlayerClient> playerInfo);
    Task CreateHelperUnit();
    // On the host only.
    SceneObject* CreateEnemyUnit(const std::shared_ptr<NPCSpawnInfo>& npcSpawnInfo, const Vector3& unitPos);
    // A unit of another client.
    SceneObject* RemoteCreateEnemyUnit(int enemySpawnId, int npcSubIndex, const Vector3& unitPos);
    void OnEnemyDead(int unitUniqueId);
    void OnMobBeingHit(Unit* victim, AttackDamageEventArgs* damageArgs);
    // Adds damage to the player who dealt it and returns his unit; null if it does not count for any player.
    NLUnit* CountPlayerHit(const AttackDamageEventArgs& damageArgs);

    // ---- course
    void RequestChangeTimeScale(float) override {} // time must pass equally for all players
    void DestroyTeamMember() override;
    Task PrepareGame() override;
    std::shared_ptr<OccupyModeData> CreateOccupyModeData() override;
    Task LosingProgress() override; // also a lost battle is reported with what was reached
    virtual Task FinishProgress();
    void DelaySpawn();
    void RestartCountDown(bool isTimeout); // after a time-out, 15 seconds are added
    void OnWaveChange(int newWaveNumber, int totalWave);
    void OnWaveClear(int waveNumber);
    void OnProgramStepChanged(int programStep);
    void OnLastEnemyDie(UnitSpawned* unitSpawned, bool lastUnitDieFlag);
    void OnPlayerDie(IAttacker* attacker);
    void OnGuestDie(IAttacker* attacker);
    void OnHelperDie(int unitUniqueId);
    void PlayerAutoRevive(); // at each wave
    void ReviveControlPlayer();
    void TriggerUIUpdate(); // updates the displays of players
    void OnBackToNetworkLobbyBtnPress();
    TextName<> WhyOver() const { return m_WhyOver; } // set when the result is reported

    // ---- the room
    void NetworkMessageHandler(const NLMessagePack& instPack);
    void NetworkActionMessageHandler(const NLMessagePack& instPack);
    void NetworkDisconnectHandler(bool isNormal);
    Task HostTransferSpawnMon(); // a new host continues the spawn programme once the enemies of the old one are dead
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
    bool m_PaidEnergy = false; // the server has accepted the start
    bool m_IsLoadedTold = false;
    bool m_IsStartTold = false; // the start was reported, although this client may still prepare
    int m_PaidReviveCount = 0;
    int m_WaveStarted = 0;
    int m_WavePass = 0;
    bool m_IsHelperLost = false;
    bool m_WasTimeUp = false;
    TextName<> m_WhyOver{};
    int m_EnemySpawnId = MIN_ENEMY_UNIT_INDEX; // for the next enemy that is made here

    DESCRIBED(BattleCoopManager, BattleManager)
};
