/*
 * Runs a turn as tasks that keep together by the clock. ExecuteTurnCommand awaits Approach, calls
 * StartAttack and starts a VictimReaction for each living victim, without awaiting those. It then
 * holds the attacker for TurnDuration, while the victims measure the same duration from their own
 * start. Each blow goes through Strike, which takes the health, shows effect and number, and
 * chooses between death and a hit reaction. Places in the formation are markers that the machines
 * hang below, so going home ends at local zero.
 */
#include "engine/animation/clip_player.h"
#include "engine/device/log.h"
#include "engine/math/numbers.h"
#include "engine/physics/character_controller.h"
#include "engine/text/number.h"
#include "engine/time/clocks.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/core/util/vector3b.h"
#include "game/tables/skills/attack_hit_info.h"
#include "game/tables/units/unit_info.h"
#include "game/workbench/demo/bs_battle_manager.h"

// Plays a turn: the attacker moves to the target and strikes, the victims react at the times that the skill sets, and
// the survivors return to their places.

static void standOnMarker(SceneObject& machine)
{
    // Its parent is the marker, so zero is its exact place; this also removes what walking or a
    // hit has shifted.
    machine.setLocalPosition(Vector3(0));
    machine.setLocalRotation(NO_ROTATION);
}

static void turnTo(SceneObject& machine, const Vector3& place)
{
    const float heading = anglesOf(machine.rotation()).y;
    machine.setRotation(Vector3B::EulerYQuaternion(Vector3B::EulerY(machine.position(), place, heading, 0.001f)));
}

Task BSBattleManager::LerpPositionRoutine(Ref<Unit> attackerUnit, Vector3 targetPosition, float closeDelta, bool isRun)
{
    const Vector3 old = attackerUnit->object().position(), way = Vector3B::HDifference(targetPosition, old);
    const bool isAway = Vector3B::HMagnitude(way) >= 0.01f; // without a distance there is no direction to face
    const ActionEnum action = isRun ? ActionEnum::RUN : ActionEnum::WALK;
    const double duration = isRun ? 0.3 : 0.5;
    // `progress` is the share of the way and `closeDelta` where it ends, so the time does not
    // depend on the distance: walking to 0.7 takes about 0.35 seconds. The loop ends before that
    // share is set, so the machine stops a little short of it.
    for (double progress = 0; progress < double(closeDelta); progress += clocks().step() / duration) {
        if (isAway) attackerUnit->setPendingAction(action, Vector3B::HNormalized(way) * attackerUnit->CurMoveSpeedW());
        // The place comes from the blend and overrides whatever the action moves, so the machine
        // arrives in time at any move speed.
        attackerUnit->object().setPosition(blend(old, targetPosition, float(progress)));
        co_await nextFixedStep();
    }
    attackerUnit->setPendingAction(ActionEnum::IDLE);
}

Task BSBattleManager::ExecuteTurnCommand(TurnCommand turnAction)
{
    const BSSkillInfo& skill = *turnAction.skill();
    const Ref<Unit> attacker = turnAction.AttackerUnit->ActionUnit;
    SceneObject& machine = attacker->object();
    // Taken before Approach, which moves the machine away.
    const Vector3 home = machine.position();
    onExecuteTurnEvent(turnAction);
    co_await Approach(turnAction);

    // Attack and reactions begin together after the approach, so the skill's times count from the
    // first moment of the strike and not from the start of the turn.
    StartAttack(turnAction);
    for (const PositionIndex position : skill.GetSkillEffectPosition(turnAction.TargetIndex)) {
        // An empty place gives null, and the dead are not struck again.
        BSBattleUnitAttrib* victim = GetUnitDetail(turnAction.TargetSide, position);
        if (victim && !victim->IsDead()) start(VictimReaction(victim, turnAction.AttackerUnit, turnAction.skill()));
    }
    const Vector3 stand = machine.localPosition(); // whatever the movement does, it strikes from here
    for (double held = 0; held < double(skill.TurnDuration); held += clocks().step()) {
        machine.setLocalPosition(stand);
        co_await nextFixedStep();
    }
    // A ranged attack on a single target only turned on the spot, so there is no way back to run.
    if (skill.TargetType != BSSkillTargetType::SINGLE || skill.AnimationPosition != BSSkillPositionType::RANGED)
        co_await LerpPositionRoutine(attacker, home, 1, true);
    // The run ends just short of home and facing the way it went; this sets both right.
    standOnMarker(machine);
    co_await seconds(0.2);
}

Task BSBattleManager::Approach(TurnCommand turnAction)
{
    // Shares of the way: 0.7 stops in front of the marker, 1 goes up to it.
    constexpr float BEFORE_IT = 0.7f, ON_IT = 1;
    using enum PositionIndex;
    const BSSkillInfo& skill = *turnAction.skill();
    const Ref<Unit> attacker = turnAction.AttackerUnit->ActionUnit;
    SceneObject& machine = attacker->object();
    const auto marker = [&](PositionIndex position) { return GetUnitPosition(turnAction.TargetSide, position); };
    switch (skill.TargetType) {
    case BSSkillTargetType::SINGLE:
        if (skill.AnimationPosition == BSSkillPositionType::RANGED) turnTo(machine, marker(turnAction.TargetIndex));
        if (skill.AnimationPosition == BSSkillPositionType::MELEE)
            co_await LerpPositionRoutine(attacker, marker(turnAction.TargetIndex), BEFORE_IT, false);
        // Leaves without the turn at the end, so an attacker of a single target keeps facing it.
        co_return;
    case BSSkillTargetType::ROW:
        co_await LerpPositionRoutine(attacker, marker(rowOf(turnAction.TargetIndex) == 2 ? CENTER_BACK : CENTER_MIDDLE),
                                     BEFORE_IT, false);
        break;
    case BSSkillTargetType::COLUMN:
        // The column's number itself serves as the position, so the target's row does not matter
        // here.
        co_await LerpPositionRoutine(attacker, marker(PositionIndex(columnOf(turnAction.TargetIndex))), ON_IT, false);
        break;
    case BSSkillTargetType::ALL: co_await LerpPositionRoutine(attacker, marker(CENTER_FRONT), ON_IT, false); break;
    }
    machine.setLocalRotation(NO_ROTATION); // it strikes straight ahead
}

void BSBattleManager::StartAttack(const TurnCommand& turnAction)
{
    Unit& attacker = *turnAction.AttackerUnit->ActionUnit;
    const std::string& name = turnAction.skill()->AnimationName;
    const float heading = anglesOf(attacker.object().rotation()).y;
    // Without a name the first normal melee attack is used, and if there is none the turn goes on
    // without a motion. Otherwise the name must be a number: "2" asks for the skill with index 2.
    // Text that is no number becomes -1.
    if (name.empty()) {
        const WeaponOnHandCategory* motion = attacker.MeleeWeaponMotion();
        if (motion && !motion->normalAttackSeq.empty())
            attacker.setPendingAction(ActionEnum::MELEE_ATTACK, motion->normalAttackSeq[0].get(), heading, 0, 1);
        return;
    }
    const int index = readNumber<int>(name).value_or(-1);
    if (SkillInfo* attack = attacker.skillAttack(index))
        attacker.setPendingAction(ActionEnum::SKILL_ATTACK, attack, heading, index, 1);
    else
        Log::warning("The machine has no skill " + name, turnAction.skill()->pathText());
}

// ---- those who are hit

Task BSBattleManager::VictimReaction(Ref<BSBattleUnitAttrib> targetAttrib, Ref<BSBattleUnitAttrib> attackerAttrib,
                                     Ref<BSSkillInfo> skillInfo)
{
    const Ref<Unit> victim = targetAttrib->ActionUnit;
    // Blows are timed from this fixed moment, so late frames do not add up. With a start delay of
    // 0.4, a blow at 0.3 falls 0.7 seconds after the start; if it comes at 0.72, one at 0.5 waits
    // only 0.18 more.
    const double start = clocks().game(), firstMoment = start + double(skillInfo->EventStartDelay);
    if (skillInfo->TargetType == BSSkillTargetType::SINGLE)
        turnTo(victim->object(), attackerAttrib->object().position());
    co_await seconds(double(skillInfo->EventStartDelay));
    int total = 0;
    for (const BSSkillEvent& blow : skillInfo->SkillEventList) {
        // The list should ascend in time: a blow whose moment has passed strikes at once.
        const double early = firstMoment + double(blow.EventTime) - clocks().game();
        if (early > 0) co_await seconds(early);
        // A percentage of the full health, not of what is left, rounded down: 15 of 1234 gives
        // 185. The product is taken in 64 bits because it can exceed an int.
        const int damage = int(int64_t(targetAttrib->m_MaxHp) * blow.DamageModifier / 100);
        total += damage;
        Strike(*targetAttrib, *attackerAttrib, blow, damage);
        // Later blows are dropped, so the total holds only those that struck.
        if (targetAttrib->IsDead()) break;
    }
    // The skill's number of blows counts here, not how many struck. Blows of 30, 30 and 40 are
    // followed by a 100.
    if (skillInfo->SkillEventList.size() >= 2 && total >= 1) {
        co_await seconds(0.5);
        if (victim) ShowDamage(*victim, total, true);
    }
    // The victim may still be reacting to a hit, so it is put back only when the turn's duration
    // is over. A dead one is left where it fell.
    const double end = start + double(skillInfo->TurnDuration);
    while (clocks().game() < end) co_await nextFrame();
    if (targetAttrib && !targetAttrib->IsDead()) standOnMarker(victim->object());
}

void BSBattleManager::Strike(BSBattleUnitAttrib& target, const BSBattleUnitAttrib& attacker, const BSSkillEvent& blow,
                             int damage)
{
    constexpr double WRECK_STAYS = 1;
    Unit& victim = *target.ActionUnit;
    target.setCurHP(target.CurHP() - damage);
    if (m_LazyHittedEffect) ShowHitEffect(victim, attacker);
    ShowDamage(victim, damage, false);
    if (m_HittedCameraEffect) m_HittedCameraEffect->play("CameraEffectShake");
    if (target.IsDead()) {
        // The blow may take more than was left: 50 from 20 would be -30.
        target.setCurHP(0);
        victim.attrib().setDead(nullptr);
        // The wreck remains for a second, but Leave takes effect at once.
        target.object().destroy(WRECK_STAYS);
        Leave(target);
        return;
    }
    // Only the first hit entry is used. A blow without one takes health but starts no reaction.
    const AttackHitData* reaction = blow.ReactionData ? blow.ReactionData->getHitData(0) : nullptr;
    if (reaction)
        victim.setPendingAction(ActionEnum::BEING_HIT, attacker.ActionUnit.get(), *reaction,
                                victim.object().position() - attacker.object().position());
}

// Where the blow meets the body, a little inside it.
void BSBattleManager::ShowHitEffect(const Unit& victim, const BSBattleUnitAttrib& attacker)
{
    constexpr float HAND_HEIGHT = 1.1f, INSIDE = 0.5f;
    const Vector3 center = victim.object().position();
    // The point on the victim's bounds nearest to a spot 1.1 above the attacker's origin, in the
    // attacker's own space.
    Vector3 point = victim.ClosestPointOnBounds(attacker.object().world().pointToWorld({0, HAND_HEIGHT, 0}));
    const Vector3 inwards = Vector3B::HDifference(center, point);
    // The shift is horizontal and ends at the centre: 0.8 away moves it by 0.5, 0.3 away by 0.3.
    point += limitLength(inwards, INSIDE);
    const float heading =
        Vector3B::EulerY(center - attacker.object().position(), anglesOf(object().rotation()).y, 0.001f);
    SceneObject::copy(*m_LazyHittedEffect, point, Vector3B::EulerYQuaternion(heading));
}

void BSBattleManager::ShowDamage(const Unit& victim, int damage, bool isTotal)
{
    // The total stands half a unit higher than the single numbers, larger and marked as critical,
    // so it can be told from them.
    const float height = victim.charInfo()->bodyHeight + (isTotal ? 0.5f : 0);
    const DamageResult number = isTotal ? damageOf(damage) | DamageResult::CRITICAL : damageOf(damage);
    IAttackedStatic::InstantiateDamageText(victim.damageTextPrefab.get(), victim.object().position() + UP * height,
                                           victim.characterController ? victim.characterController->radius() : 0,
                                           object().rotation(), number, false, isTotal ? 2 : 1, isTotal ? 1.5f : 0.48f);
}
