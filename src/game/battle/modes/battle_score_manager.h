#pragma once
#include "game/account/battles/client_battle_result.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_manager.h"
#include "game/net/http_command_executer.h"

class NPCAttribCPN;

// Base of battles for a score. They end with the same report, however they end. Derived classes add their score and
// report.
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
    virtual void keep() = 0;   // the result in a game without a server

    bool isCounting() const { return isUndecided() && !m_BattleDurationPause; }
    static bool isBoss(const NPCAttribCPN& enemy);
    void addDamage(const AttackDamageEventArgs& damageArgs);
    int damageDeal() const; // limited to the report's largest value
    // Sends the report. `take` copies the reply into the battle's record; then the result is shown.
    template<class Command, class Take>
    void send(std::shared_ptr<Command> command, Take take)
    {
        writeBattleResultEvent(*command);
        const Callback<> ok{this, [this, command, take] { take(command->Result()), finish(); }};
        HttpCommandExecuter::ExcuteCmd(command, ok, {this, &BattleScoreManager::LeaveWithNotice});
    }
    void finish();
    // The battle's record as type Record. Creates it if there is none, as in a game without a server.
    template<class Result>
    static std::shared_ptr<Result> ownRecord()
    {
        auto& record = state().battleRecord;
        auto own = std::dynamic_pointer_cast<Result>(record);
        if (!own) record = own = std::make_shared<Result>();
        return own;
    }
    // Returns to the event's screen if the event is still open.
    void leaveToEvent(const std::string& panel, const std::string& startTime, const std::string& endTime);

    bool m_IsAllKilled = true; // false once the time is over or the team is dead

private:
    void OnBossAppear(UnitSpawned* targetUnit);
    void OnUnitDie(UnitSpawned* targetUnit);

    int64_t m_DamageDeal = 0;

    DESCRIBED(BattleScoreManager, BattleManager)
};
