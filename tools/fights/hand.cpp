/*
 * Steers the controlled machine of a running battle by calling the handlers of the battle's stick
 * and buttons. Each call of play() looks at the living units afresh, chooses the nearest enemy
 * and, for the skilled person, a dangerous one, and from these settles movement, attack, dash,
 * skill and change of machine. Between frames it remembers only whether attack is held and when
 * the next skill may come.
 */
#include "hand.h"

#include "engine/time/clocks.h"
#include "game/battle/effects/battle_camera_controller.h"
#include "game/battle/minds/ui_scene_battle.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_team.h"
#include "game/core/util/vector3b.h"
#include "game/tables/skills/skill_info.h"

#include <algorithm>

namespace {

constexpr float ARMS_LENGTH = 6;
constexpr float REACTION_TIME = 0.35f; // after a warning
constexpr float MINDS_WARNINGS_WITHIN = 12, MINDS_SKILLS_WITHIN = 8;
constexpr double BETWEEN_SKILLS = 2;

float between(const Unit& one, const Unit& other)
{
    return Vector3B::HDistance(one.object().position(), other.object().position());
}

int health(const Unit& unit) // in per cent
{
    // The factor is a long long because 30,000,000 hit points times 100 would not fit an int. The
    // result is cut off, so 349 of 1000 is 34, and a maximum of 0 is divided as 1.
    return int(unit.attrib().CurHp() * 100LL / std::max(unit.attrib().CurAttrib().hpMax, 1));
}

bool isEnemy(const Unit* unit) { return unit && unit->SideId() == Unit::HOSTILE_SIDEID && !unit->attrib().IsDead(); }

}

void Hand::play()
{
    BattleManager* battle = BattleManager::I();
    UISceneBattle* controls = UISceneBattle::I();
    if (!battle || !controls || !battle->m_ControlUnit || battle->m_GameState != BattleState::RUNNING) return;
    if (m_IsStill) return hold(*controls, true);
    Unit& own = *battle->m_ControlUnit;
    const Unit* enemy = nearestEnemy(own);
    const Unit* danger = m_IsSkilled ? whoIsDangerous(own) : nullptr;
    const float away = enemy ? between(own, *enemy) : 0;
    const bool isAtHand = enemy && away < ARMS_LENGTH;
    // The order of the cases matters: danger wins over being close enough to attack, so the hand
    // backs off even from an enemy within reach. Danger implies an enemy, as both searches use
    // isEnemy() on the same units.
    const Vector3 way = !enemy     ? Vector3(0)
                        : danger   ? own.object().position() - danger->object().position()
                        : isAtHand ? Vector3(0)
                                   : enemy->object().position() - own.object().position();
    controls->OnJoystickValueChanged(towards(way));
    hold(*controls, isAtHand && !danger);
    if (!m_IsSkilled) return;
    // Dashes only while the skill is announced; from one being performed the hand just walks away.
    // The sum turns the way by 45 degrees: (1, 0, 0) becomes (1, 0, -1). No new drag is sent
    // during a dash.
    if (danger && danger->LatestActionEnum() == ActionEnum::SKILL_ATTACK_AI) {
        // Aside and away: out of lanes and of rings.
        if (own.LatestActionEnum() != ActionEnum::DASH_STEP)
            controls->OnJoystickQuickDrag(towards({way.x + way.z, 0, way.z - way.x}));
    } else if (isAtHand && !danger && clocks().game() > m_NextSkillTime) {
        useSkill(*controls, own);
    }
    // Switches to a healthy machine when the own one is badly hurt.
    constexpr int BADLY_HURT = 35, WELL = 60;
    const auto& team = battle->PlayerTeamList();
    // Below 35 the own machine can't pass the test for more than 60, so it never picks itself.
    // With members at 60 and 61 the second is taken, and if a switch is turned down the next one
    // is tried.
    for (int member = 0; health(own) < BADLY_HURT && member < int(team.size()); ++member)
        if (team[size_t(member)] && health(*team[size_t(member)]) > WELL && battle->SwitchControlPlayer(member)) return;
}

bool Hand::seesEnemy()
{
    return std::ranges::any_of(Unit::livingUnits(), [](const Ref<Unit>& unit) { return isEnemy(unit.get()); });
}

Unit* Hand::nearestEnemy(const Unit& own)
{
    Unit* nearest = nullptr;
    for (const Ref<Unit>& unit : Unit::livingUnits())
        if (isEnemy(unit.get()) && (!nearest || between(own, *unit) < between(own, *nearest))) nearest = unit.get();
    return nearest;
}

// An enemy who has been announcing a skill for longer than the reaction time, or who performs one close by.
Unit* Hand::whoIsDangerous(const Unit& own)
{
    for (const Ref<Unit>& unit : Unit::livingUnits()) {
        if (!isEnemy(unit.get())) continue;
        const ActionEnum action = unit->LatestActionEnum();
        const bool warns = action == ActionEnum::SKILL_ATTACK_AI && unit->CurActionPlayedTime() > REACTION_TIME;
        // Takes the first match in the order of the list, not the nearest. At a distance of 10 an
        // enemy who warns counts, but one who already performs his skill does not.
        if ((warns && between(own, *unit) < MINDS_WARNINGS_WITHIN) ||
            (action == ActionEnum::SKILL_ATTACK && between(own, *unit) < MINDS_SKILLS_WITHIN))
            return unit.get();
    }
    return nullptr;
}

// Direction of the stick for a way in the world; the stick is relative to the camera.
Vector2 Hand::towards(const Vector3& way)
{
    // Turning by the negative heading takes the camera's own turn out of the way; x and z then
    // become the two axes of the stick.
    const Vector3 turned = Vector3B::EulerYQuaternion(-BattleCameraController::heading()) * Vector3B::HNormalized(way);
    return {turned.x, turned.z};
}

void Hand::hold(UISceneBattle& controls, bool attack)
{
    // Tells the controls only about changes: false, true, true, false gives one press and one
    // release.
    if (std::exchange(m_HoldsAttack, attack) != attack) controls.OnAttackButtonPressed(attack);
}

void Hand::useSkill(UISceneBattle& controls, Unit& own)
{
    using Press = void (UISceneBattle::*)(bool);
    constexpr Press BUTTONS[] = {&UISceneBattle::OnBtnSkillOnePressed, &UISceneBattle::OnBtnSkillTwoPressed,
                                 &UISceneBattle::OnBtnSkillThreePressed};
    // Tries the last slot first and uses one skill per call. A slot without a skill gets level 0
    // and is passed over. If none can be paid for, the waiting time stays as it is and the next
    // frame may try again.
    for (int slot = 2; slot >= 0; --slot) {
        SkillInfo* skill = own.skillAttack(slot);
        const int level = skill ? own.attrib().getSkilllevel(slot, skill) : 0;
        if (level < 1 || !own.canPaySkillCost(ActionEnum::SKILL_ATTACK, skill, slot, level)) continue;
        (controls.*BUTTONS[slot])(true);
        (controls.*BUTTONS[slot])(false);
        m_NextSkillTime = clocks().game() + BETWEEN_SKILLS;
        return;
    }
}
