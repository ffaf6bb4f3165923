/*
 * Decides in each step of a fight whether the unit strikes, with what, or moves instead. While an
 * action runs, onUpdateTarget can only extend a combo, turn or note that the unit was hit; once
 * the unit accepts actions, it estimates the target's next blow, picks a normal attack, a skill or
 * a burst, and filters and delays that wish. What launch does not start ends in moveInFight. The
 * steps share nextSkillId with its expiry time, and delayAttackFlag with delayAttackTime, so
 * choices and delays outlast a single update. launch relies on its caller: it needs a non-empty
 * combo for a normal attack and a nextSkillId of at least 0 otherwise.
 */
#include "engine/math/random.h"
#include "engine/math/rotation.h"
#include "engine/time/clocks.h"
#include "game/battle/minds/unit_ai.h"
#include "game/battle/units/actions/action.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/core/util/vector3b.h"
#include "game/tables/skills/learn_skill.h"
#include "game/tables/skills/skill_event_info.h"
#include "game/tables/units/unit_info.h"
#include "game/tables/units/weapon_on_hand.h"

// When the AI attacks, and with which attack.

namespace {

constexpr float COMBO_MAX_TURN = 45;
constexpr double NO_COMBO_DELAY_TIME = 0.6;
constexpr float READY_SKILL_EXTRA_DIST = 1.5f;
constexpr float ATTACK_AREA_ERROR = 0.2f;
constexpr float ATTACK_AREA_PREVENT_ADVANCE = 0.5f;
constexpr float MAX_LOCOMOTION_SPEED_Z = 3;

// A probability of 0 never succeeds, because the comparison is strict.
bool drawn(float probability) { return probability > chance().real(0, 1); }

}

const std::vector<Ref<SkillInfo>>& UnitAI::combo() const
{
    // Gives units without a weapon motion something to return by reference; callers test for empty
    // before they index.
    static const std::vector<Ref<SkillInfo>> NONE;
    const WeaponOnHandCategory* motion = unit().MeleeWeaponMotion();
    return motion ? motion->normalAttackSeq : NONE;
}

void UnitAI::onUpdateTarget()
{
    const double now = clocks().game();
    Vector3 toTarget = curTarget->object().position() - object().position();
    float away = Vector3B::HMagnitude(toTarget);

    if (!unit().isAcceptingAction()) {
        if (unit().isAcceptingBufferedAction())
            continueCombo(toTarget, away);
        else if (unit().LatestActionEnum() == ActionEnum::SKILL_ATTACK_AI)
            turnTowards(toTarget, TURN_SPEED);
        else
            noteReeling();
    } else {
        const Vector3 ahead = object().rotation() * FORWARD;
        // May change toTarget and away: against a dashing target, the rest of this step plans with
        // the place where the dash ends.
        const Threat threat = readTarget(toTarget, away);
        bool normal =
            !combo().empty() && away <= normalAttackRange + curTargetBodyRadius + threat.advance && isOpenToBlows(away);
        bool skill = false, burst = false;
        if (!skillAttackRange.empty() && aiPara.canUseSkillCount >= 1 && !disableSkillAction) {
            // A choice stays until it expires, so the random draws are not repeated in each
            // update.
            if (now >= nextSkillIdExpireTime) chooseSkill(away);
            skill = nextSkillId >= 0 && away <= skillRange(nextSkillId) + curTargetBodyRadius;
        }
        // A burst replaces both ordinary attacks and skips the checks and the reaction time below.
        // It ends early as soon as no usable skill is found.
        if (fullSkillLaunchUseSkillCount >= 1) {
            normal = skill = false;
            burst = nextSkillId >= 0;
            if (!burst) fullSkillLaunchUseSkillCount = 0;
        }

        // No attack if the target is behind it, out of sight or already reeling, or if its attack would hit first.
        if ((normal || skill) && away > bodyRadius && glm::dot(ahead, toTarget) < 0) normal = skill = false;
        if (normal || skill) {
            const bool isReeling = curTargetUnit && curTargetUnit->LatestActionEnum() == ActionEnum::BEING_HIT;
            // Units that shoot are held back only by a blocked line of fire, the others only by a
            // reeling target, and these not if attackKnockDown is set.
            if (isNormalAttackBullet ? !lineOfSightTest() : isReeling && !aiPara.attackKnockDown)
                normal = skill = false;
        }
        // Holds back a blow that would land too late. With 0.7 m left to the target's reach and
        // its hit due in 0.2 s, 0.7 - 3 * 0.2 = 0.1 is below 0.2, so it waits; with 1 m left, 0.4
        // remains and it may strike.
        if (normal && threat.isPredicted && threat.hitTime < normalAttackDelay &&
            threat.distance - MAX_LOCOMOTION_SPEED_Z * threat.hitTime < ATTACK_AREA_ERROR)
            normal = false;
        if ((normal || skill) && !aiPara.noDelayAttack)
            waitBeforeAttack(normal, skill);
        else
            delayAttackFlag = AttackDelay::NONE;

        // A skill takes precedence over a normal attack if both are still possible.
        if (!((normal || skill || burst) && launch(normal && !skill && !burst, burst, toTarget)))
            moveInFight(threat, toTarget, away);
    }

    const ActionEnum latest = unit().LatestActionEnum();
    if (latest != ActionEnum::MELEE_ATTACK && latest != ActionEnum::SKILL_ATTACK) return;
    const float turning = (aiPara.attackingAngularSpeed + unit().CurActionAllowMove().turningLimit.y) / 2;
    // Uses the present position, since toTarget may point to the end of a dash.
    if (curTarget && turning > 0) turnTowards(curTarget->object().position() - object().position(), turning);
    // waitBeforeAttack reads this to react more slowly just after an attack.
    lastAttackingTime = now;
}

void UnitAI::noteReeling()
{
    if (unit().LatestActionEnum() != ActionEnum::BEING_HIT) return;
    // Lets the next attack outside a burst face the target at once, without the turning limit in
    // launch.
    allowWakeupTurn = true;
    if (unit().isWakingUp()) lastWakeupTime = clocks().game();
}

void UnitAI::continueCombo(const Vector3& toTarget, float away)
{
    const double now = clocks().game();
    const auto& blows = combo();
    if (unit().PendingAction()) return; // the next attack is chosen already
    if (unit().BufferedActionEnum() != ActionEnum::NONE || blows.empty() ||
        unit().LatestActionEnum() != ActionEnum::MELEE_ATTACK)
        return;
    // Without this pause a failed draw would be repeated in each update, and the combo would go on
    // almost regardless of its probability.
    if (delayAttackFlag == AttackDelay::PAUSE && now <= delayAttackTime) return;
    const size_t next = size_t(unit().CurNormalAttackSeq() + 1);
    // Beyond the end of the array the probability is 0, which ends the combo there.
    const float probability = next < aiPara.comboProbArray.size() ? aiPara.comboProbArray[next] : 0;
    if (away >= bodyRadius && away <= normalAttackRange + curTargetBodyRadius && drawn(probability)) {
        const float yaw = moveTowardsAngle(heading(), Vector3B::EulerY(toTarget), COMBO_MAX_TURN);
        // The blows repeat in a circle while the sequence number goes on: with 3 blows, number 4
        // uses blow 1.
        unit().setBufferedAction(ActionEnum::MELEE_ATTACK, blows[next % blows.size()].get(), yaw, int(next), 1);
        return;
    }
    delayAttackFlag = AttackDelay::PAUSE;
    delayAttackTime = now + NO_COMBO_DELAY_TIME;
}

// The target's next attack, if this AI analyses its actions.
UnitAI::Threat UnitAI::readTarget(Vector3& toTarget, float& away) const
{
    Threat threat{away - curTargetNormalAttackRange, curTargetNormalAttackDelay};
    const Unit* target = curTargetUnit.get();
    if (!aiPara.analyzeAction || !target) return threat;
    if (target->isAcceptingAction()) {
        // Half the cosine of the angle between the target's view and the direction to this unit:
        // 0.5 m if it faces this unit, 0.25 at 60 degrees, 0 if it looks away. The check of the
        // distance also prevents a division by zero.
        if (away > curTargetBodyRadius)
            threat.advance = std::max(-glm::dot(target->object().rotation() * FORWARD, toTarget), 0.0f) / 2 / away;
        return threat;
    }
    switch (target->LatestActionEnum()) {
    // The target cannot strike before its dash is over, so the remaining time is added to its
    // attack delay.
    case ActionEnum::DASH_STEP: {
        float rest;
        toTarget = target->calcSkillEndPosition(rest) - object().position();
        away = Vector3B::HMagnitude(toTarget);
        threat.hitTime += rest;
        threat.distance = away - curTargetNormalAttackRange;
        return threat;
    }
    case ActionEnum::MELEE_ATTACK:
        if (const SkillEvent* blow = target->getNextAttackEvent()) {
            Vector3 direction;
            threat.isPredicted = true;
            threat.hitTime = target->getEventTimeFromNow(blow->eventTime);
            threat.distance = getDistFromAttackEvent(*target, *blow, direction);
        }
        return threat;
    // isPredicted stays false here, so these values neither hold back an attack nor stop the
    // approach.
    default: threat.hitTime = threat.distance = 1; return threat;
    }
}

// ---- skills

void UnitAI::startBurst(float away)
{
    UnitAttribCPN& attrib = unit().attrib();
    const auto& limits = aiPara.fullSkillLaunchHpPercent;
    if (away > maxSkillAttackRange + curTargetBodyRadius || size_t(fullSkillLaunchStep) >= limits.size()) return;
    // Multiplies in 64 bits instead of dividing, so nothing is rounded or overflows. With a limit
    // of 50 and 1000 hpMax, the burst begins at 499, not at 500.
    if (int64_t(attrib.CurHp()) * 100 >= int64_t(attrib.CurAttrib().hpMax) * limits[size_t(fullSkillLaunchStep)])
        return;
    const int skills = std::min(attrib.usableSkillCount(), aiPara.canUseSkillCount);
    if (skills < 1) return;
    // Moves on to the next limit, so one limit does not start burst after burst while health stays
    // low.
    ++fullSkillLaunchStep;
    fullSkillLaunchUseSkillCount = skills;
    // Cancels the one second set by chooseSkill: if no skill turns out to be usable, the next
    // update may choose again.
    nextSkillIdExpireTime = clocks().game();
    // Must come before chooseSkill collects its candidates, so that cooldowns do not rule them
    // out.
    attrib.clearAllSkillCoolDownTime();
    fullSkillLaunchEvent();
}

// Healing skills are not used if everybody is well.
bool UnitAI::healsNobody(const SkillInfo& skill) const
{
    constexpr int WELL = 75; // per cent
    const auto needsHelp = [](const Unit& one) {
        UnitAttribCPN& attrib = one.attrib();
        return int64_t(attrib.CurHp()) * 100 < int64_t(attrib.CurAttrib().hpMax) * WELL;
    };
    const SkillEventInfo* info = skill.getEventInfo();
    if (!info) return false;
    // The first healing event decides for the whole skill. Skills without one return false and
    // stay usable.
    for (const SkillEvent& event : info->events) {
        if (event.skillEventType != SkillEventEnum::HEAL_SINGLE &&
            event.skillEventType != SkillEventEnum::HEAL_MULTIPLE)
            continue;
        if (skill.targetMask == SkillTargetEnum::SELF) return !needsHelp(unit());
        // For other target masks, somebody below 75 per cent must be within the event's range,
        // which is read from paraEulerAngles.z.
        return std::ranges::none_of(Unit::livingUnits(), [&](const Ref<Unit>& other) {
            return other && other->isTargetType(&unit(), unit().SideId(), skill.targetMask) && needsHelp(*other) &&
                   distance(other->object().position(), object().position()) <= event.paraEulerAngles.z;
        });
    }
    return false;
}

void UnitAI::chooseSkill(float away)
{
    const double now = clocks().game();
    nextSkillId = -1;
    // If nothing is chosen, the next try comes a second later, so skillAttackProb acts about once
    // a second rather than once an update.
    nextSkillIdExpireTime = now + 1;
    if (fullSkillLaunchUseSkillCount <= 0) startBurst(away);
    // In a burst, skills are used at any distance.
    if (fullSkillLaunchUseSkillCount <= 0 &&
        (away > maxSkillAttackRange + curTargetBodyRadius + READY_SKILL_EXTRA_DIST || !drawn(aiPara.skillAttackProb)))
        return;
    UnitAttribCPN& attrib = unit().attrib();
    std::array<int, 32> candidates;
    int count = 0;
    for (int slot = 0; slot < std::min({attrib.usableSkillCount(), aiPara.canUseSkillCount, int(candidates.size())});
         ++slot) {
        const ILearnSkill* skill = attrib.usableSkill(slot);
        if (!skill || !skill->skillInfo() || skill->skilllevel() < 1) continue;
        if (fullSkillLaunchUseSkillCount <= 0 && away > skillRange(slot) + curTargetBodyRadius) continue;
        if (!healsNobody(*skill->skillInfo()) &&
            unit().canPaySkillCost(ActionEnum::SKILL_ATTACK, skill->skillInfo(), slot, skill->skilllevel()))
            candidates[size_t(count++)] = slot;
    }
    if (count == 0) return;
    nextSkillId = candidates[size_t(chance().whole(0, count))];
    // Keeps the choice for two seconds, in which the unit can come into range; onUpdateTarget
    // tests the range again before using it.
    nextSkillIdExpireTime = now + 2;
}

// ---- striking

// Adds a reaction time: the first wish to attack starts a delay, during which it does not attack.
void UnitAI::waitBeforeAttack(bool& normal, bool& skill)
{
    const double now = clocks().game();
    if (delayAttackFlag != AttackDelay::REACTION) {
        delayAttackFlag = AttackDelay::REACTION;
        // Falls from 0.5 right after an attack to 0 a second later.
        const float calm = float(std::clamp(lastAttackingTime + 1 - now, 0.0, 1.0)) / 2;
        const float slowness = 1.01f - aiPara.attackInitiative;
        // With an attackInitiative of 0.51, slowness is 0.5: an analysing unit waits 0.05 to 0.45
        // s right after an attack, and at most 0.2 s once a second has passed. Without analysis
        // the first range is 0.1 to 0.6 s.
        const float delay = aiPara.analyzeAction ? chance().real(slowness * 0.1f, slowness * (calm + 0.2f) + 0.1f)
                                                 : chance().real(slowness * 0.2f, slowness * (calm + 0.3f) + 0.2f);
        delayAttackTime = now + double(delay);
        if (normal && skill && !drawn(aiPara.skillAttackProb)) {
            nextSkillId = -1;
            // No new skill is chosen until shortly after the delay, so that the normal attack gets
            // its turn.
            nextSkillIdExpireTime = delayAttackTime + 0.1;
            skill = false;
        }
    }
    // The flag stays at REACTION, so later updates wait for the same time. Bursts and units with
    // noDelayAttack do not come here and so ignore regularAttackPeriod as well.
    if (now < delayAttackTime || now < regularAttackTime) normal = skill = false;
}

bool UnitAI::launch(bool normal, bool burst, const Vector3& toTarget)
{
    const double now = clocks().game();
    std::vector<const void*> others; // a player's unit can be in the list twice
    for (const Ref<IAttacker>& attacker : curTarget->TargetByList()) {
        const auto* other = dynamic_cast<const Unit*>(attacker.get());
        if (!other || other == &unit() || std::find(others.begin(), others.end(), other) != others.end()) continue;
        const ActionEnum latest = other->LatestActionEnum();
        if (latest == ActionEnum::MELEE_ATTACK || latest == ActionEnum::SKILL_ATTACK_AI) others.push_back(other);
    }
    if (!others.empty() && !aiPara.noDelayAttack && !burst &&
        aiPara.attackInitiative <= float(others.size()) * chance().real(0, 1)) {
        // Set to REACTION so that waitBeforeAttack keeps this time instead of drawing its own.
        delayAttackFlag = AttackDelay::REACTION;
        delayAttackTime = now + double(chance().real(0.5f, 1));
        return false;
    }

    float yaw = Vector3B::EulerY(toTarget);
    // At 60 updates a second this allows 6 degrees. A burst turns fully and, as it is tested
    // first, leaves allowWakeupTurn for a later attack.
    if (!burst && !std::exchange(allowWakeupTurn, false))
        yaw = moveTowardsAngle(heading(), yaw, TURN_SPEED * float(clocks().step()));
    if (normal) {
        unit().setPendingAction(ActionEnum::MELEE_ATTACK, combo()[0].get(), yaw, 0);
    } else {
        const int slot = nextSkillId;
        SkillInfo* skill = unitCharInfo->skillAttacks[size_t(slot)].get();
        unit().setPendingAction(skill->useReadySkill ? ActionEnum::SKILL_ATTACK_AI : ActionEnum::SKILL_ATTACK, skill,
                                yaw, slot, unit().attrib().getSkilllevel(slot, skill));
        nextSkillId = -1;
        // A burst chooses its next skill at once. Otherwise the pause is 10 s at a skillAttackProb
        // of 0 and 5 s at 1.
        nextSkillIdExpireTime = burst ? now : now + double(10 / (aiPara.skillAttackProb + 1));
        if (burst) --fullSkillLaunchUseSkillCount;
    }
    delayAttackFlag = AttackDelay::NONE;
    regularAttackTime = now + double(aiPara.regularAttackPeriod);
    return true;
}

// ---- getting there

void UnitAI::moveInFight(const Threat& threat, const Vector3& toTarget, float away)
{
    if (lastDispersedPosFlag && lastDispersedNeedDash && clocks().game() < lastDispersedExpireTime) {
        // Cleared even if the unit cannot dash now, so the dash is tried once and the detour is
        // then walked.
        lastDispersedNeedDash = false;
        if (canDash()) {
            lastDispersedPosFlag = false;
            unit().setPendingAction(ActionEnum::DASH_STEP, stepSkillInfo.get(),
                                    Vector3B::EulerY(lastDispersedMyPos, lastDispersedPos), 0);
            return;
        }
    }
    // A walking unit goes closer than a standing one needs to be, which avoids stopping and
    // starting at the limit. With a range of 2 and a target radius of 0.5, it sets off beyond 2.5
    // and walks on until 2.
    const float reach = isMoving() ? normalAttackRange : normalAttackRange + curTargetBodyRadius;
    const bool isSafe = !threat.isPredicted || threat.distance > ATTACK_AREA_PREVENT_ADVANCE;
    const bool wishesCloser = away > reach || !isOpenToBlows(away);
    if (unit().CurMoveSpeedW() > 0 && isSafe && wishesCloser) {
        if (isNormalAttackBullet && isExpectMoveAndFail()) stepBackFromPile(toTarget);
        return closeIn(toTarget);
    }
    turnOrSnap(toTarget);
    standStill();
}

void UnitAI::closeIn(const Vector3& toTarget)
{
    constexpr float TOUCH = 1;
    Vector3 way = toTarget;
    // A unit that touches its target needs no path.
    const bool isAtThing = !curTargetUnit && Vector3B::HMagnitude(toTarget) <= bodyRadius + curTargetBodyRadius + TOUCH;
    // Close to a target that is not a unit, with no path active and the last move failed, it keeps
    // the straight way instead of seeking another.
    if (!isAtThing || pathMoveEnable || !isExpectMoveAndFail())
        chooseWay(curTarget->object().position(), curTarget.get(), way);
    // Tested after chooseWay, which may have changed it. If the path yields no step, the unit
    // walks along way, an offset from its own position.
    if (pathMoveEnable &&
        onUpdatePathMove(unit().CurMoveSpeedW() * float(clocks().step()), &UnitAI::walkWayPointAction))
        return;
    walkWayPointAction(object().position() + way);
}
