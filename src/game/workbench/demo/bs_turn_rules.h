#pragma once
#include "game/workbench/demo/bs_battle_unit_attrib.h"

#include <array>
#include <optional>

// The rules of the turn-based battle: the order of turns, targets and costs, without any display. All living machines
// wait in one queue; the first one acts and is queued again.
class BSTurnRules {
public:
    static constexpr int TURN_TO_ACTION_POINT = 5; // turns of the player from one grant to the next
    static constexpr int GAME_START_ACTION_POINT = 3;
    static constexpr int MOST_ACTION_POINTS = 9;

    using Queue = std::vector<Ref<BSBattleUnitAttrib>>;
    using Team = std::array<Ref<BSBattleUnitAttrib>, POSITIONS>;

    const Queue& GetActionQueue() const { return m_ActionQueue; }
    // The machine at this place, dead or alive; none after its wreck is gone.
    BSBattleUnitAttrib* GetUnitDetail(SideIndex sideIndex, PositionIndex targetIndex) const;
    bool IsGameFinish() const; // only one side is left

    // What the enemy does, and the player's machines when they fight by themselves: the first skill, at the first
    // living opponent.
    std::optional<TurnCommand> GenerateAIAction(BSBattleUnitAttrib* attackerUnit) const;
    // At which living enemies the player may aim the skill.
    std::vector<BSBattleUnitAttrib*> AllowedTargets(const BSSkillInfo& readySkill) const;

    int CurActionPoint = 0; // shared by the player's team
    int PlayerTurnCount = 0;

    Team m_PlayerTeam, m_EnemyTeam;
    Queue m_ActionQueue;

protected:
    void Join(BSBattleUnitAttrib& unit);
    void Leave(const BSBattleUnitAttrib& unit);
    void SortQueue();
    // Counts a turn of the player: pays the skill's cost and grants new action points when they are due.
    void CountPlayerTurn(int cost);
    void EndTurn(BSBattleUnitAttrib& acted);
    // The player's machines come first, in their present order; false when it is not their turn.
    bool BringPlayersForward();
};
