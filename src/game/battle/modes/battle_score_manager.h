#pragma once
#include "game/account/battles/client_battle_result.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_manager.h"
#include "game/net/http_command_executer.h"

class NPCAttribCPN;

// A fight for a score: whether the last enemy falls, time runs out or nobody is left, it ends with the same report.
// Each kind adds what it counts and how it tells.
class BattleScoreManager : public BattleManager {
public:
    Task PrepareGame() override;
    Task WinningProgress() override;
    Task LosingProgress() override;

protected:
    // ---- what a kind of fight adds
    virtual void onBossCame(Unit&, NPCAttribCPN&) {}
    virtual void onEnemyFell(const NPCAttribCPN&) {}
    virtual bool endsSlowly() const { return m_IsAllKilled; }
    virtual void report() = 0; // to the server
    virtual void keep() = 0;   // what is known of it without one

    bool isCounting() const { return isRunning() && !m_BattleDurationPause; }
    static bool isBoss(const NPCAttribCPN& enemy);
    void addDamage(const AttackDamageEventArgs& damageArgs);
    int damageDeal() const; // as much of it as a report can hold
    // Sends the report; `take` puts the reply into the battle's record, then the result is shown.
    template<class Command, class Take>
    void send(std::shared_ptr<Command> command, Take take)
    {
        writeBattleResultEvent(*command);
        const Callback<> ok{this, [this, command, take] { take(command->Result()), finish(); }};
        HttpCommandExecuter::ExcuteCmd(command, ok, {this, &BattleScoreManager::LeaveWithNotice});
    }
    void finish();
    // The battle's record as one of this kind. Without a server nobody may have made it.
    template<class Result>
    static std::shared_ptr<Result> ownRecord()
    {
        auto& record = state().battleRecord;
        auto own = std::dynamic_pointer_cast<Result>(record);
        if (!own) record = own = std::make_shared<Result>();
        return own;
    }
    // Back to the screen of an event, as long as it is open.
    void leaveToEvent(const std::string& panel, const std::string& startTime, const std::string& endTime);

    bool m_IsAllKilled = true; // until time runs out or nobody is left

private:
    void OnBossAppear(UnitSpawned* targetUnit);
    void OnUnitDie(UnitSpawned* targetUnit);

    int64_t m_DamageDeal = 0;

    DESCRIBED(BattleScoreManager, BattleManager)
};
