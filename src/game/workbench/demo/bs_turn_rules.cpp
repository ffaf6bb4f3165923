/*
 * Keeps the rules of the battle: who acts next, who can be aimed at and what a turn costs. Join
 * puts a machine both into m_ActionQueue, which orders the turns, and into its team's array, which
 * is indexed by place. The order rests on TimeDelay alone, so whatever changes a delay has to call
 * SortQueue afterwards.
 */
#include "game/workbench/demo/bs_turn_rules.h"

#include "engine/math/random.h"

#include <algorithm>

static bool isAlive(const Ref<BSBattleUnitAttrib>& unit) { return unit && !unit->IsDead(); }

BSBattleUnitAttrib* BSTurnRules::GetUnitDetail(SideIndex sideIndex, PositionIndex targetIndex) const
{
    if (sideIndex != SideIndex::PLAYER_SIDE && sideIndex != SideIndex::ENEMY_SIDE) return nullptr;
    // Refuses POSITION_COUNT as well as negative values, which the cast makes huge. A free place
    // also gives null.
    if (size_t(targetIndex) >= POSITIONS) return nullptr;
    return (sideIndex == SideIndex::PLAYER_SIDE ? m_PlayerTeam : m_EnemyTeam)[size_t(targetIndex)].get();
}

bool BSTurnRules::IsGameFinish() const
{
    // True for an empty queue, where front() is never reached. A dead machine counts until Leave
    // removes it.
    return std::ranges::all_of(m_ActionQueue, [&](const Ref<BSBattleUnitAttrib>& unit) {
        return unit->SideIndex == m_ActionQueue.front()->SideIndex;
    });
}

std::optional<TurnCommand> BSTurnRules::GenerateAIAction(BSBattleUnitAttrib* attackerUnit) const
{
    if (!attackerUnit) return {};
    const bool isEnemy = attackerUnit->SideIndex != SideIndex::PLAYER_SIDE;
    const Team& opponents = isEnemy ? m_PlayerTeam : m_EnemyTeam;
    const auto first = std::ranges::find_if(opponents, isAlive);
    if (first == opponents.end()) return {};
    // The array index is the place, so the target is the living opponent with the lowest one, and
    // the skill is the first in the list.
    return TurnCommand{attackerUnit, isEnemy ? SideIndex::PLAYER_SIDE : SideIndex::ENEMY_SIDE,
                       PositionIndex(first - opponents.begin()), 0};
}

std::vector<BSBattleUnitAttrib*> BSTurnRules::AllowedTargets(const BSSkillInfo& readySkill) const
{
    std::vector<BSBattleUnitAttrib*> living;
    for (const Ref<BSBattleUnitAttrib>& unit : m_EnemyTeam)
        if (isAlive(unit)) living.push_back(unit.get());
    // These two types ignore TargetLimit altogether.
    const bool reachesFar =
        readySkill.TargetType == BSSkillTargetType::COLUMN || readySkill.TargetType == BSSkillTargetType::ALL;
    if (living.empty() || reachesFar || readySkill.TargetLimit == BSSkillTargetLimit::NONE) return living;
    if (readySkill.TargetLimit == BSSkillTargetLimit::OWN_TEAM) return {};
    const bool isFront = readySkill.TargetLimit == BSSkillTargetLimit::FRONT_ONLY;
    // The living are in order of place, so the first and last mark the outermost occupied rows.
    // With 4, 5 and 7 alive, FRONT_ONLY keeps 4 and 5, BACK_ONLY keeps 7.
    const int row = rowOf((isFront ? living.front() : living.back())->PosIndex);
    std::erase_if(living, [&](const BSBattleUnitAttrib* unit) { return rowOf(unit->PosIndex) != row; });
    return living;
}

// ---- the queue

void BSTurnRules::Join(BSBattleUnitAttrib& unit)
{
    m_ActionQueue.push_back(&unit);
    (unit.SideIndex == SideIndex::PLAYER_SIDE ? m_PlayerTeam : m_EnemyTeam)[size_t(unit.PosIndex)] = &unit;
}

// The team's array still holds the machine, so GetUnitDetail keeps finding it.
void BSTurnRules::Leave(const BSBattleUnitAttrib& unit) { std::erase(m_ActionQueue, &unit); }

void BSTurnRules::SortQueue()
{
    std::ranges::stable_sort(m_ActionQueue, [](const Ref<BSBattleUnitAttrib>& a, const Ref<BSBattleUnitAttrib>& b) {
        return a->CompareTo(*b) < 0;
    });
}

void BSTurnRules::CountPlayerTurn(int cost)
{
    // In auto mode a skill is played without a check of its cost, so the points could otherwise
    // fall below 0.
    CurActionPoint = std::max(CurActionPoint - cost, 0);
    if (++PlayerTurnCount % TURN_TO_ACTION_POINT) return;
    // Grants grow with the battle: a count of 12 gives 4 points, and from 24 on it stays at 6.
    const int grant = std::clamp(PlayerTurnCount / 6 + 2, 0, 6);
    CurActionPoint = std::clamp(CurActionPoint + grant, 0, MOST_ACTION_POINTS);
}

void BSTurnRules::EndTurn(BSBattleUnitAttrib& acted)
{
    // Integer arithmetic: a Speed of 30 and a draw of 115 add 34.
    acted.TimeDelay += acted.UnitInfo->Speed * chance().whole(100, 120) / 100;
    SortQueue();
}

bool BSTurnRules::BringPlayersForward()
{
    if (m_ActionQueue.empty() || m_ActionQueue.front()->SideIndex != SideIndex::PLAYER_SIDE) return false;
    int delay = m_ActionQueue.front()->TimeDelay;
    // Runs from the back so that the player's machines keep their order. Player delays 10, 20, 30
    // with an enemy at 15 become 8, 9, 10, and all three act before it. An enemy also at 10 would
    // still come later, as CompareTo favours the player's side.
    for (size_t i = m_ActionQueue.size(); i-- > 0;)
        if (m_ActionQueue[i]->SideIndex == SideIndex::PLAYER_SIDE) m_ActionQueue[i]->TimeDelay = delay--;
    SortQueue();
    return true;
}
